/** Text on a page that is hard to read: each with its ratio, where WCAG AA asks for 4.5, or 3 for large text. */
import type { Page } from 'playwright-core';

export const weakTexts = (page: Page, among = '.panel *, .bubble *, .undo-toast *'): Promise<string[]> =>
  page.evaluate((among) => {
    const canvas = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })!;
    /** Any CSS colour as red, green, blue and opacity, whatever notation the browser gives back. */
    const rgba = (color: string) => {
      // The pixel is wiped first because fillRect paints over what is there: a half-transparent
      // colour would otherwise mix with the one read before it.
      canvas.clearRect(0, 0, 1, 1);
      canvas.fillStyle = color;
      canvas.fillRect(0, 0, 1, 1);
      const [r, g, b, a] = canvas.getImageData(0, 0, 1, 1).data;
      return [r!, g!, b!, a! / 255] as const;
    };
    type Rgb = [number, number, number];
    const over = ([r, g, b, a]: ReturnType<typeof rgba>, [x, y, z]: Rgb): Rgb => [
      r * a + x * (1 - a),
      g * a + y * (1 - a),
      b * a + z * (1 - a),
    ];
    const light = (rgb: Rgb) => {
      const [r, g, b] = rgb.map((v) => (v / 255 <= 0.04045 ? v / 255 / 12.92 : ((v / 255 + 0.055) / 1.055) ** 2.4)) as Rgb;
      return 0.2126 * r + 0.7152 * g + 0.0722 * b;
    };
    const ground = (element: Element | null): Rgb => {
      if (!element) return [255, 255, 255];
      const color = rgba(getComputedStyle(element).backgroundColor);
      // A see-through background is mixed with whatever lies under it, parent by parent, until an
      // opaque one ends the climb; above the root, white is taken.
      return color[3] === 1 ? [color[0], color[1], color[2]] : over(color, ground(element.parentElement));
    };

    const weak: string[] = [];
    for (const element of document.querySelectorAll<HTMLElement>(among)) {
      // Only elements with text of their own count, so a wrapper isn't reported for words that
      // belong to its children.
      const own = [...element.childNodes].some((node) => node.nodeType === Node.TEXT_NODE && node.textContent!.trim());
      if (!own || !element.checkVisibility({ opacityProperty: true }) || element.closest(':disabled, .unseen, [aria-hidden="true"]'))
        continue;
      const style = getComputedStyle(element);
      const behind = ground(element);
      // Translucent text is blended with its ground before it is measured. Black on white gives
      // lightness 0 and 1, so 1.05 / 0.05 = 21.
      const [a, b] = [light(over(rgba(style.color), behind)), light(behind)];
      const ratio = (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);
      const size = Number.parseFloat(style.fontSize);
      // In CSS pixels 24 is 18 pt and 18.66 about 14 pt, the sizes from which WCAG calls plain and
      // bold text large.
      const large = size >= 24 || (size >= 18.66 && Number(style.fontWeight) >= 700);
      if (ratio < (large ? 3 : 4.5))
        weak.push(`${ratio.toFixed(2)} ${element.className || element.tagName}: ${element.textContent!.slice(0, 30)}`);
    }
    return weak;
  }, among);

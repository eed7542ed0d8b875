/** Colours and pixel buffers for the drawings that are made pixel by pixel. */

export type Colour = string; // "#rrggbb"
/** One opaque or half-clear pixel a number, in the byte order of a canvas (ABGR). */
export type Pixels = Uint32Array<ArrayBuffer>;

const channels = (colour: Colour) => [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16));

function remember<T>(make: (key: string) => T): (key: string) => T {
  const known = new Map<string, T>();
  return (key) => {
    let value = known.get(key);
    if (value === undefined) {
      value = make(key);
      known.set(key, value);
    }
    return value;
  };
}

const mixed = remember((key) => {
  const [a, b, t] = key.split(' ') as [Colour, Colour, string];
  const from = channels(a);
  const parts = channels(b).map((to, i) => Math.round(from[i]! + (to - from[i]!) * Number(t)));
  return `#${parts.map((part) => part.toString(16).padStart(2, '0')).join('')}`;
});
export const mix = (a: Colour, b: Colour, t: number): Colour => mixed(`${a} ${b} ${t}`);

/** The pixel of a colour, opaque. */
export const ink = remember((colour) => {
  const [r, g, b] = channels(colour) as [number, number, number];
  return ((255 << 24) | (b << 16) | (g << 8) | r) >>> 0;
});
export const fade = (pixel: number, opacity: number) => ((Math.round(255 * opacity) << 24) | (pixel & 0xffffff)) >>> 0;

/** Calls `put` for each cell of a drawing in text rows that isn't clear. */
export function stamp(rows: readonly string[], x: number, y: number, put: (x: number, y: number, cell: string) => void): void {
  rows.forEach((row, dy) => {
    [...row].forEach((cell, dx) => {
      if (cell !== '.') put(x + dx, y + dy, cell);
    });
  });
}

export function surface(width: number, height: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  return canvas;
}

export function show(canvas: HTMLCanvasElement, pixels: Pixels): void {
  canvas.getContext('2d')!.putImageData(new ImageData(new Uint8ClampedArray(pixels.buffer), canvas.width, canvas.height), 0, 0);
}

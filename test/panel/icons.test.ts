/*
 * Checks that pixel icons stay sharp and that their paths draw exactly the art they are made from.
 */
import { expect, test } from 'vitest';
import { pixelArtPath, pixelArtSize } from '../../panel/icons/icon.tsx';
import { PIXEL_ART } from '../../panel/icons/pixel-icons.ts';

// The 12 cells must each cover whole screen pixels. 15 at ratio 2 is 30 pixels, which rounds to 36
// and is 18 again in page units; 3 is raised to one pixel a cell.
test.each([
  [15, 1, 12],
  [18, 1, 24],
  [15, 2, 18],
  [18, 1.5, 16],
  [3, 1, 12],
])('pixel art of %s px at a ratio of %s covers whole screen pixels', (size, ratio, shown) => {
  expect(pixelArtSize(size, ratio)).toBe(shown);
});

test('each drawing fills its grid, and its path has just its ink', () => {
  for (const [name, art] of Object.entries(PIXEL_ART)) {
    expect(art, name).toMatch(/^[#.]{144}$/);
    const ink = new Array(144).fill('.');
    // Each piece is a run one row high, and \3 demands that it goes back as far as it came. Row
    // times 12 plus column finds its place in the text.
    for (const [, x, y, width] of pixelArtPath(name as keyof typeof PIXEL_ART).matchAll(/M(\d+) (\d+)h(\d+)v1h-\3z/g))
      ink.fill('#', Number(y) * 12 + Number(x), Number(y) * 12 + Number(x) + Number(width));
    expect(ink.join(''), name).toBe(art);
  }
});

/** One icon set in two looks: line drawings, and pixel art while the page root is `retro`. */
import { LINE_ICONS, type Shape } from './line-icons.ts';
import { PIXEL_ART } from './pixel-icons.ts';

export type IconName = keyof typeof LINE_ICONS | keyof typeof PIXEL_ART;

/**
 * Read from the page root at each call and not watched: an icon takes the other look at its next
 * render.
 */
export const isRetro = () => document.documentElement.classList.contains('retro');
const pixelRatio = () => globalThis.devicePixelRatio || 1;
const round = (n: number) => Math.floor(n + 0.5);

export function Icon({ name, size = 15, color }: { name: IconName; size?: number; color?: string }) {
  const lines = (LINE_ICONS as Record<string, Shape[] | undefined>)[name];
  const ratio = pixelRatio();
  // Hand-drawn art wins, then the line drawing put on a coarse grid. An empty path, from a failed
  // build or no ink, falls through to the plain line icon.
  if (isRetro()) {
    if (name in PIXEL_ART)
      return <PixelIcon path={pixelArtPath(name as keyof typeof PIXEL_ART)} grid={12} size={pixelArtSize(size)} color={color} />;
    // One cell is about two screen pixels: size 15 at ratio 1 gives 8 cells, at ratio 2 it gives
    // 15. Below 7 cells the grid stops shrinking.
    const grid = Math.max(7, round((size * ratio) / 2));
    const path = lines && pixelIconPath(name, lines, grid);
    if (path) return <PixelIcon path={path} grid={grid} size={size} color={color} />;
  }
  return <LineIcon shapes={lines ?? []} size={size} color={color} />;
}

export function LineIcon({ shapes, size, color }: { shapes: readonly Shape[]; size: number; color?: string }) {
  return (
    <svg className="icon" width={size} height={size} viewBox="0 0 24 24" style={{ color }} aria-hidden="true">
      {shapes.map(({ kind: Kind, ...attributes }) => (
        <Kind key={JSON.stringify(attributes)} {...attributes} />
      ))}
    </svg>
  );
}

function PixelIcon({ path, grid, size, color }: { path: string; grid: number; size: number; color?: string }) {
  return (
    <svg className="icon pixel" width={size} height={size} viewBox={`0 0 ${grid} ${grid}`} style={{ color }} aria-hidden="true">
      <path d={path} />
    </svg>
  );
}

/** Each art pixel covers whole screen pixels, so the shown size snaps. */
export function pixelArtSize(size: number, ratio = pixelRatio()): number {
  // Size 15 at ratio 1 snaps to 12; at ratio 2, 30 screen pixels round to three per art pixel, so
  // 36 / 2 = 18.
  return (12 * Math.max(1, round((size * ratio) / 12))) / ratio;
}

// ---------------------------------------------------------------- pixel paths, each built once

const PIXEL_ICONS = new Map<string, string>();
function once(key: string, build: () => string): string {
  let path = PIXEL_ICONS.get(key);
  if (path === undefined) {
    try {
      path = build();
    } catch {
      // A failure is kept as an empty path, so a drawing that can't be built is tried once and not
      // at each render.
      path = '';
    }
    PIXEL_ICONS.set(key, path);
  }
  return path;
}

/** One closed rectangle for each horizontal run of ink. */
function runs(grid: number, ink: (x: number, y: number) => boolean): string {
  let path = '';
  for (let y = 0; y < grid; y++) {
    for (let x = 0; x < grid; x++) {
      if (!ink(x, y)) continue;
      const start = x;
      // Leaves `x` one past the run; the outer `x++` then skips only that cell, already known to
      // be blank or off the grid.
      while (x < grid && ink(x, y)) x++;
      // Ink in cells 2 to 4 of row 3 gives `M2 3h3v1h-3z`.
      path += `M${start} ${y}h${x - start}v1h${start - x}z`;
    }
  }
  return path;
}

export const pixelArtPath = (name: keyof typeof PIXEL_ART) =>
  once(`art|${name}`, () => runs(12, (x, y) => PIXEL_ART[name][y * 12 + x] === '#'));

/** A line drawing on a grid of its own; empty where the page can't draw. */
const pixelIconPath = (name: string, shapes: readonly Shape[], grid: number) =>
  once(`${name}|${grid}`, () => {
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = grid;
    const draw = canvas.getContext('2d')!;
    draw.scale(grid / 24, grid / 24);
    // In drawing units, at least 1.05 cells wide, so that thin strokes still leave ink: 3.15 on a
    // grid of 8. From 14 cells up the usual 1.8 holds.
    draw.lineWidth = Math.max(1.8, (24 / grid) * 1.05);
    draw.lineCap = draw.lineJoin = 'round';
    for (const shape of shapes) {
      if (shape.kind === 'path') {
        const path = new Path2D(shape.d);
        draw.stroke(path);
        if (shape.fill && shape.fill !== 'none') draw.fill(path);
        continue;
      }
      draw.beginPath();
      if (shape.kind === 'circle') draw.arc(shape.cx, shape.cy, shape.r, 0, 2 * Math.PI);
      else draw.roundRect(shape.x, shape.y, shape.width, shape.height, shape.rx ?? 0);
      draw.stroke();
    }
    const { data } = draw.getImageData(0, 0, grid, grid);
    // Reads only the alpha byte, the fourth of each pixel: a cell is ink from 90 of 255, about a
    // third covered.
    return runs(grid, (x, y) => data[(y * grid + x) * 4 + 3]! >= 90);
  });

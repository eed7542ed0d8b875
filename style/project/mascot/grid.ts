/** Drawings as rows of characters, one character a pixel: "." is clear, every other one names a colour. */
import { stamp } from '../../../panel/pets/pixel/raster.ts';

export type Rows = readonly string[];
export type Grid = string[][];
export type Point = readonly [x: number, y: number];
export type Segment = readonly [x1: number, y1: number, x2: number, y2: number];

export const blankGrid = (w: number, h: number): Grid => Array.from({ length: h }, () => Array<string>(w).fill('.'));
export const toRows = (grid: Grid): string[] => grid.map((row) => row.join(''));

/** What lies outside the grid is dropped. */
export function put(grid: Grid, points: readonly Point[], key: string): void {
  for (const [x, y] of points) if (grid[y]?.[x]) grid[y][x] = key;
}

export const stampSub = (grid: Grid, part: Rows, ox: number, oy: number): void =>
  stamp(part, ox, oy, (x, y, cell) => put(grid, [[x, y]], cell));

export function segDist(px: number, py: number, [x1, y1, x2, y2]: Segment): number {
  const [sx, sy] = [x2 - x1, y2 - y1];
  const along = ((px - x1) * sx + (py - y1) * sy) / (sx * sx + sy * sy || 1);
  const t = Math.min(1, Math.max(0, along));
  return Math.hypot(px - x1 - t * sx, py - y1 - t * sy);
}

/** A rounded stroke, shaded at its lower right edge. */
export function capsule(grid: Grid, segment: Segment, r: number, tone: string, shade: string): void {
  const [x1, y1] = segment;
  paint(grid, (x, y) => {
    const far = segDist(x, y, segment);
    if (far > r) return '';
    return far > r - 1.2 && x + y > x1 + y1 ? shade : tone;
  });
}

export const blob = (grid: Grid, bx: number, by: number, rx: number, ry: number, key: string): void =>
  paint(grid, (x, y) => (((x - bx) / rx) ** 2 + ((y - by) / ry) ** 2 <= 1 ? key : ''));

/** Sets each cell for which `pick` names a key. */
export function paint(grid: Grid, pick: (x: number, y: number) => string): void {
  grid.forEach((row, y) => {
    row.forEach((_, x) => {
      const key = pick(x, y);
      if (key) row[x] = key;
    });
  });
}

/** Where a picture of the page isn't see-through, as rectangles that a window can be cut to. */
import { inflateSync } from 'node:zlib';
import type { Bounds } from './shell.ts';

const SOLID = 225; // of 255: what lies behind a fainter pixel is white

/** One flag a pixel, from a PNG with 8-bit colours and transparency. */
export function solidPixels(png: Buffer): { width: number; height: number; solid: Uint8Array } {
  const width = png.readUInt32BE(16);
  const height = png.readUInt32BE(20);
  const channels = { 2: 3, 6: 4 }[png[25]!];
  if (png[24] !== 8 || !channels || png[28]) throw new Error('Not the kind of PNG that a browser writes');
  const solid = new Uint8Array(width * height).fill(1);
  if (channels === 3) return { width, height, solid };
  const parts: Buffer[] = [];
  for (let at = 8; at < png.length; at += 12 + png.readUInt32BE(at))
    if (png.toString('latin1', at + 4, at + 8) === 'IDAT') parts.push(png.subarray(at + 8, at + 8 + png.readUInt32BE(at)));
  const data = inflateSync(Buffer.concat(parts));
  // a pixel's transparency depends only on that of its neighbours, so the colours needn't be decoded
  let above = new Uint8Array(width);
  for (let y = 0; y < height; y++) {
    const start = y * (width * 4 + 1);
    const filter = data[start]!;
    const row = new Uint8Array(width);
    for (let x = 0; x < width; x++) {
      const left = x ? row[x - 1]! : 0;
      const up = above[x]!;
      const corner = x ? above[x - 1]! : 0;
      const guess = [0, left, up, (left + up) >> 1, filter === 4 ? nearest(left, up, corner) : 0][filter]!;
      row[x] = data[start + x * 4 + 4]! + guess;
      solid[y * width + x] = row[x]! >= SOLID ? 1 : 0;
    }
    above = row;
  }
  return { width, height, solid };
}

function nearest(left: number, up: number, corner: number) {
  const guess = left + up - corner;
  const [a, b, c] = [Math.abs(guess - left), Math.abs(guess - up), Math.abs(guess - corner)];
  return a <= b && a <= c ? left : b <= c ? up : corner;
}

/** Runs of solid pixels; equal runs in rows that follow each other make one rectangle. */
export function outline({ width, height, solid }: { width: number; height: number; solid: Uint8Array }, scale = 1): Bounds[] {
  const done: Bounds[] = [];
  let open = new Map<string, Bounds>();
  for (let y = 0; y < height; y++) {
    const next = new Map<string, Bounds>();
    for (let x = 0; x < width; x++) {
      if (!solid[y * width + x]) continue;
      const from = x;
      while (x < width && solid[y * width + x]) x++;
      const key = `${from} ${x}`;
      const run = open.get(key) ?? { x: from, y, width: x - from, height: 0 };
      run.height++;
      open.delete(key);
      next.set(key, run);
    }
    done.push(...open.values());
    open = next;
  }
  return [...done, ...open.values()].map((r) => ({
    x: r.x * scale,
    y: r.y * scale,
    width: r.width * scale,
    height: r.height * scale,
  }));
}

/** Where the pet and its window stand. The anchor is the pet's corner of the screen; all else follows from it. */
import type { PetLayout, Point } from '../bridge/records/page.ts';
import type { Bounds, Display } from '../shell/shell.ts';

export const MARGIN = 14; // between the pet and the edge of the screen, and between the anchor and the window's corner
export const FW = 430;
export const FH = 780; // the panel's height and the pet below it
export const PET_BOX = 133 + MARGIN; // what the pet alone needs
export const FULL = { width: FW, height: FH };
export const SMALL = { width: 320, height: 500 }; // the pet and its balloon

export type Size = typeof FULL;

export function defaultPetAnchor(displays: Display[]): Point {
  const area = displays[0]!.workArea;
  return { x: area.x + area.width - MARGIN, y: area.y + area.height - MARGIN };
}

/** Keeps the pet alone on the screen: the panel turns to the side that has room. */
export function clampPetAnchor(point: Point, displays: Display[]): Point {
  const { x, y } = isPoint(point) ? point : defaultPetAnchor(displays);
  const wanted = { x: Math.round(x), y: Math.round(y) };
  const area = nearest(wanted, displays).workArea;
  return {
    x: Math.max(area.x + Math.min(PET_BOX, area.width), Math.min(wanted.x, area.x + area.width - MARGIN)),
    y: Math.max(area.y + Math.min(PET_BOX, area.height), Math.min(wanted.y, area.y + area.height - MARGIN)),
  };
}

/** The panel opens to the side where less of it would lie off the screen; left and above when it is the same. */
export function layoutForAnchor(at: Point, displays: Display[]): PetLayout {
  const area = nearest(at, displays).workArea;
  const missing = (needed: number, room: number) => Math.max(0, needed - room);
  const left = missing(FW - MARGIN, at.x - area.x);
  const right = missing(FW - PET_BOX, area.x + area.width - at.x);
  const above = missing(FH - MARGIN, at.y - area.y);
  const below = missing(FH - PET_BOX, area.y + area.height - at.y);
  return { horizontal: right < left ? 'right' : 'left', vertical: below < above ? 'below' : 'above' };
}

/** A window of this size with the pet at the anchor. */
export function positionForSize({ width, height }: Size, anchor: Point, displays: Display[]): Bounds {
  const { horizontal, vertical } = layoutForAnchor(anchor, displays);
  return {
    x: horizontal === 'right' ? anchor.x - PET_BOX : anchor.x - width + MARGIN,
    y: vertical === 'below' ? anchor.y - PET_BOX : anchor.y - height + MARGIN,
    width,
    height,
  };
}

/** The part of the window that fits on the pet's screen, from top to bottom; the panel in it gets shorter. */
export function fitToScreen(b: Bounds, anchor: Point, displays: Display[]): Bounds {
  const area = nearest(anchor, displays).workArea;
  const y = Math.max(b.y, area.y);
  return { ...b, y, height: Math.min(b.y + b.height, area.y + area.height) - y };
}

export const isPoint = (p: unknown): p is Point => Number.isFinite((p as Point)?.x) && Number.isFinite((p as Point)?.y);

function nearest(p: Point, displays: Display[]): Display {
  const away = ({ bounds: b }: Display) =>
    Math.hypot(Math.max(b.x - p.x, 0, p.x - b.x - b.width), Math.max(b.y - p.y, 0, p.y - b.y - b.height));
  return displays.reduce((best, d) => (away(d) < away(best) ? d : best));
}

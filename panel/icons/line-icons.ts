/** One stroke of a drawing on the 24 × 24 grid; the members are named like the SVG attributes of the element `kind`. */
export type Shape =
  | { kind: 'path'; d: string; fill?: string }
  | { kind: 'circle'; cx: number; cy: number; r: number }
  | { kind: 'rect'; x: number; y: number; width: number; height: number; rx?: number };

/**
 * Sets no `fill`, so the pixel version only strokes it. The member names matter: `LineIcon`
 * spreads them onto the SVG element as attributes, and the pixel version reads them by name to
 * draw on its canvas. A dot is written as a segment of almost no length, such as `M12 16.6v.01`:
 * the round caps swell it to a spot as wide as the stroke, and with other caps it would all but
 * vanish.
 */
const path = (d: string): Shape => ({ kind: 'path', d });
/**
 * Takes the centre and the radius of the middle of the stroke, so the ink reaches half a stroke
 * further. `circle(12, 12, 8)` runs from 4 to 20 on each axis, and with a stroke of 1.8 its ink
 * runs from 3.1 to 20.9, still inside the 24 units. A larger radius must leave that margin or the
 * edge is cut off.
 */
const circle = (cx: number, cy: number, r: number): Shape => ({ kind: 'circle', cx, cy, r });
/**
 * Takes the top left corner and then the size, not the opposite corner: `rect(4, 6, 16, 14, 2.5)`
 * ends at 20 across and 20 down. `rx` rounds all four corners alike in both looks, since SVG uses
 * it for the vertical radius too when `ry` is left out.
 */
const rect = (x: number, y: number, width: number, height: number, rx: number): Shape => ({ kind: 'rect', x, y, width, height, rx });

/** A cog of eight short teeth round its hole. */
const COG = [
  circle(12, 12, 3),
  path(
    'M10.2 5.2l.6-2.2h2.4l.6 2.2 1.7.7 2-1.1 1.7 1.7-1.1 2 .7 1.7 2.2.6v2.4l-2.2.6-.7 1.7 1.1 2-1.7 1.7-2-1.1-1.7.7-.6 2.2h-2.4l-.6-2.2-1.7-.7-2 1.1-1.7-1.7 1.1-2-.7-1.7-2.2-.6v-2.4l2.2-.6.7-1.7-1.1-2 1.7-1.7 2 1.1z',
  ),
];

/** The panel's line icons: no fill, a stroke 1.8 wide in the icon's colour, round caps and joins. */
export const LINE_ICONS = {
  closest: [circle(12, 12, 8), circle(12, 12, 3.4)],
  unblocks: [path('M9 12h6M9 7H8a5 5 0 0 0 0 10h1M15 7h1a5 5 0 0 1 0 10h-1')],
  deadline: [circle(12, 12, 8), path('M12 8v4.3l3 1.7')],
  stalled: [path('M7 5h10M7 19h10M8 5v1.5c0 4.5 8 6.5 8 11V19M16 5v1.5c0 4.5-8 6.5-8 11V19')],
  deep: [path('M12 4l4 4q-1.1 6.4-4 12-2.9-5.6-4-12zM8 8h8')],
  waiting: [circle(12, 12, 8), path('M10 9v6M14 9v6')],
  check: [path('M5 12.5 9.5 17 19 7')],
  spark: [path('M12 3v6M12 15v6M3 12h6M15 12h6M6.8 6.8l1 1M16.2 16.2l1 1M17.2 6.8l-1 1M7.8 16.2l-1 1')],
  sunrise: [path('M5 18h14M5 18a9 9 0 0 1 14 0M12 10V4M9.2 6.8 12 4l2.8 2.8M4.8 11 6 12.4M19.2 11 18 12.4')],
  sun: [
    circle(12, 12, 4),
    path('M12 2.9v1.6M12 19.5v1.6M2.9 12h1.6M19.5 12h1.6M5.6 5.6l1.1 1.1M17.3 17.3l1.1 1.1M18.4 5.6l-1.1 1.1M6.7 17.3l-1.1 1.1'),
  ],
  moon: [path('M10.2 4.2a8 8 0 1 0 9.6 9.6 7 7 0 0 1-9.6-9.6z')],
  arrow: [path('M5 12h14M13 6l6 6-6 6')],
  home: [path('M4 11l8-6.5 8 6.5M6.2 9.4V17a2 2 0 0 0 2 2h7.6a2 2 0 0 0 2-2V9.4M10 19v-5h4v5')],
  pen: [path('M4 20l1.2-4.8L16 4.4a1.9 1.9 0 0 1 2.7 0l.9.9a1.9 1.9 0 0 1 0 2.7L8.8 18.8zM5.2 15.2l3.6 3.6')],
  review: [rect(4.5, 4.5, 15, 15, 3), path('M8.4 12.3l2.6 2.6 4.7-5.4')],
  gear: COG,
  play: [path('M8 6l10 6-10 6z')],
  monitor: [rect(3.5, 4.5, 17, 11.5, 2), path('M12 16v3.5M8.5 19.5h7')],
  calendar: [rect(4, 6, 16, 14, 2.5), path('M8.5 3.8v4M15.5 3.8v4M4 10h16')],
  lock: [rect(5, 10.5, 14, 9.5, 2.5), path('M8.5 10.5V7.7a3.5 3.5 0 0 1 7 0v2.8M12 14.4v1.7')],
  news: [path('M12 3.9l2.6 5.2 5.8.9-4.1 4.1.9 5.7-5.2-2.6-5.2 2.6.9-5.7L3.6 10l5.8-.9z')],
  help: [circle(12, 12, 8.5), path('M9.5 9.8a2.5 2.5 0 1 1 3.9 2c-.9.6-1.4 1-1.4 2M12 16.6v.01')],
  chat: [path('M8 5h8a3 3 0 0 1 3 3v4a3 3 0 0 1-3 3h-4l-5 4v-4.2A3 3 0 0 1 5 12V8a3 3 0 0 1 3-3zM8.7 10h.01M12 10h.01M15.3 10h.01')],
  chevron: [path('M9 6l6 6-6 6')],
  back: [path('M15 6l-6 6 6 6')],
  search: [circle(11, 11, 6), path('M15.3 15.3 20 20')],
  park: [rect(4, 5, 16, 4, 1.5), path('M5.5 9v7.5A2.5 2.5 0 0 0 8 19h8a2.5 2.5 0 0 0 2.5-2.5V9M10 13h4')],
  bell: [path('M5 18h14c-1.5-1.5-2-3.2-2-6.2a5 5 0 0 0-10 0c0 3-.5 4.7-2 6.2zM10 20.5h4')],
  tune: [path('M4 7h10M18 7h2M4 17h4M12 17h8'), circle(16, 7, 2), circle(10, 17, 2)],
};

/** The hover ring's line icons: as above, with a stroke 2 wide. */
export const RING_ICONS = {
  today: [path('M9.5 6H20M9.5 12H20M9.5 18H20M4.6 6h.01M4.6 12h.01M4.6 18h.01')],
  dump: [path('M4 20l1.2-4.8L16 4.4a1.9 1.9 0 0 1 2.7 0l.9.9a1.9 1.9 0 0 1 0 2.7L8.8 18.8zM13.6 6.8l3.6 3.6')],
  mic: [rect(9, 3, 6, 11, 3), path('M5 11a7 7 0 0 0 14 0M12 18v3')],
  focus: [circle(12, 13.5, 7), path('M12 9.8v3.7l2.3 1.4M10 3h4M12 3v3.5')],
  hide: [
    path(
      'M5.7 15.7C4.6 14.7 3.6 13.5 2.8 12 4.9 8.2 8.1 6 12 6c1 0 1.9.1 2.8.4M18.3 8.3c1.1 1 2.1 2.2 2.9 3.7-2.1 3.8-5.3 6-9.2 6-1 0-1.9-.1-2.8-.4M9.6 11.3a2.5 2.5 0 0 1 1.7-1.7M14.4 12.7a2.5 2.5 0 0 1-1.7 1.7M5 19.5 19 4.5',
    ),
  ],
  video: [rect(3, 6.5, 12, 11, 2.5), path('M15 10.8l6-3.3v9l-6-3.3')],
  gear: COG,
  back: [path('M15 6l-6 6 6 6')],
};

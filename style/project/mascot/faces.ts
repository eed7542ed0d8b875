/** The mascot's faces, those of the larger styles put together from eyes and mouths. */
import { sheet } from '../pets.ts';
import { blankGrid, type Rows, stampSub, toRows } from './grid.ts';

/**
 * The keys name the faces in the code and the values are the labels on screen; buildCard makes one
 * chip per entry, in this order.
 */
export const EXPRS = { calm: 'calmo', wide: 'atento', happy: 'feliz', focus: 'foco', blink: 'piscando' } as const;
export type Expression = keyof typeof EXPRS;
/**
 * Requires a drawing for each expression, so adding one to EXPRS makes the tables below fail to
 * compile until they have it.
 */
export type Faces = Record<Expression, Rows>;

type Placed = readonly [part: Rows, x: number, y: number];
/**
 * Fixes the grid size first and returns the function that fills it. Each call starts from a new
 * blank grid, so faces share no cells.
 */
const composed = (w: number, h: number) => (parts: readonly Placed[]) => {
  const grid = blankGrid(w, h);
  // Parts are stamped in order, so where two overlap the later one is laid over the earlier.
  for (const [part, x, y] of parts) stampSub(grid, part, x, y);
  return toRows(grid);
};
/**
 * The sizes match the eye positions used below, leaving equal margins: 7-wide eyes at 1 and 19
 * fill columns 1 to 7 and 19 to 25 of 27, with one column free on either side.
 */
export const face32 = composed(27, 18);
export const face64 = composed(35, 17);
export const face128 = composed(52, 26);

/** The same eye twice, and a mouth. */
const pair = (eye: Rows, left: number, right: number, y: number, ...mouth: Placed): Placed[] => [[eye, left, y], [eye, right, y], mouth];

/**
 * At this size each face is drawn whole, 13 by 9, with no parts to place. The columns are named by
 * the heading row, so a new face needs its name there and in Expression.
 */
export const FACES_16 = sheet<Expression>(`
  calm          wide          happy         focus         blink
  ............. .kk.......kk. ............. ............. .............
  .kk.......kk. kkkk.....kkkk .kk.......kk. ............. .............
  kkkk.....kkkk kwwk.....kwwk k..k.....k..k kkkk.....kkkk .............
  kwkk.....kwkk kwkk.....kwkk ............. kwkk.....kwkk kkkk.....kkkk
  kkkk.....kkkk kkkk.....kkkk ............. kkkk.....kkkk .............
  .kk.......kk. .kk.......kk. ..k.......k.. ............. .............
  ............. ............. ..kk.....kk.. ............. .............
  ...k.....k... .....kkk..... ...kkkkkkk... ............. ...k.....k...
  ....kkkkk.... .....kkk..... .....kkk..... ....kkkkk.... ....kkkkk....`);

/**
 * Parts differ in height, and a dash fills the column below a shorter one. The names here are
 * those of parts, not expressions: 'smile' serves both calm and blink.
 */
const P32 = sheet<'open' | 'wide' | 'happy' | 'focus' | 'blink' | 'smile' | 'o' | 'big' | 'flat'>(`
  open    wide    happy   focus   blink   smile     o    big           flat
  ..kkk.. ..kkk.. ..kkk.. kkkkkkk kk...kk k.......k .kk. kk.........kk kkkkkkk
  .kkkkk. .kkkkk. .kk.kk. kwwkkkk .kk.kk. kk.....kk kkkk .kkkkkkkkkkk. -
  kwwkkkk kwwkkkk kk...kk kkkkkkk ..kkk.. .kkkkkkk. kkkk .kkkkkkkkkkk. -
  kwwkkkk kwwkkkk -       kkwwwkk -       -         .kk. ..kkkkkkkkk.. -
  kkkkkkk kkkkkkk -       .kkkkk. -       -         -    ...kkkkkkk... -
  kkkkkkk kkkkkkk -       -       -       -         -    ....kkkkk.... -
  kkwwwkk kkkkkkk -       -       -       -         -    -             -
  .kkkkk. kkwwwkk -       -       -       -         -    -             -
  ..kkk.. .kkkkk. -       -       -       -         -    -             -
  -       ..kkk.. -       -       -       -         -    -             -`);

/**
 * The y values make up for the different heights. The open eye has 9 rows and starts at 2, the
 * wide one has 10 and starts at 1, so both end on row 10 and the eye seems to grow upwards.
 */
export const FACES_32: Faces = {
  calm: face32(pair(P32.open, 1, 19, 2, P32.smile, 9, 13)),
  wide: face32(pair(P32.wide, 1, 19, 1, P32.o, 12, 13)),
  happy: face32(pair(P32.happy, 1, 19, 4, P32.big, 7, 11)),
  focus: face32(pair(P32.focus, 1, 19, 4, P32.flat, 10, 14)),
  blink: face32(pair(P32.blink, 1, 19, 5, P32.smile, 9, 13)),
};

/**
 * Capital K is a separate palette key from k. paintRows leaves a pixel alone when its key has no
 * colour, so a face palette for these needs both.
 */
const P64 = sheet<'open' | 'wide' | 'soft' | 'focus' | 'blink' | 'calm' | 'flat' | 'arc' | 'wow' | 'o'>(`
  open  wide  soft  focus blink calm  flat arc     wow   o
  .kkk. .kkk. .kkk. KKKKK KkkkK k...k kkk  k.....k kkkkk ..kk..
  kkkkk kkkkk kkkkk kkkkk -     .kkk. -    .k...k. kwwkk .k..k.
  kwkkk kwkkk kwkkk kkkkk -     -     -    ..kkk.. kwwkk .k..k.
  kkkkk kkkkk kkkkk .kkk. -     -     -    -       kkkkk ..kk..
  kkkkk kkkkk .kkk. -     -     -     -    -       kkkkk -
  kkkkk kkkkk -     -     -     -     -    -       .kkk. -
  .kkk. kkkkk -     -     -     -     -    -       -     -
  -     .kkk. -     -     -     -     -    -       -     -`);

/**
 * Open, wide, soft and focus eyes have 7, 8, 5 and 4 rows and start at 3, 2, 5 and 6, so they
 * share a bottom edge on row 9. Changing a part's height means moving its y as well.
 */
export const FACES_64: Faces = {
  calm: face64(pair(P64.open, 6, 24, 3, P64.calm, 15, 12)),
  wide: face64(pair(P64.wide, 6, 24, 2, P64.flat, 16, 12)),
  happy: face64(pair(P64.soft, 6, 24, 5, P64.arc, 14, 11)),
  focus: face64(pair(P64.focus, 6, 24, 6, P64.flat, 16, 13)),
  blink: face64(pair(P64.blink, 6, 24, 6, P64.calm, 15, 12)),
};
/**
 * Kept outside FACES_64 because Expression has no key for it. The eyes sit one column further out
 * on each side than in the other faces, at 5 and 25.
 */
export const WOW_64 = face64(pair(P64.wow, 5, 25, 3, P64.o, 14, 11));

/**
 * Calm, flat and arc are mouths of 7, 5 and 9 columns; placed at 22, 23 and 21 below, they share
 * the middle column 25.
 */
const P128 = sheet<'open' | 'wide' | 'soft' | 'focus' | 'blink' | 'calm' | 'flat' | 'arc'>(`
  open     wide     soft     focus    blink    calm    flat  arc
  ..kkkk.. ..kkkk.. ..kkkk.. KKKKKKKK KkkkkkkK k.....k kkkkk k.......k
  .kkkkkk. .kkkkkk. .kkkkkk. kkkkkkkk -        .k...k. -     .k.....k.
  kwwkkkkk kwwkkkkk kwwkkkkk kkkkkkkk -        ..kkk.. -     ..kkkkk..
  kwwkkkkk kwwkkkkk kkkkkkkk kkkkkkkk -        -       -     -
  kkkkkkkk kkkkkkkk .kkkkkk. .kkkkkk. -        -       -     -
  kkkkkkkk kkkkkkkk ..kkkk.. -        -        -       -     -
  kkkkkkkk kkkkkkkk -        -        -        -       -     -
  .kkkkkk. kkkkkkkk -        -        -        -       -     -
  ..kkkk.. .kkkkkk. -        -        -        -       -     -
  -        ..kkkk.. -        -        -        -       -     -`);

/**
 * Eyes 8 wide at 8 and 36 leave 8 columns free on either side of the 52. Open, wide and focus end
 * on row 12, while the soft eye of the happy face ends one row higher.
 */
export const FACES_128: Faces = {
  calm: face128(pair(P128.open, 8, 36, 4, P128.calm, 22, 19)),
  wide: face128(pair(P128.wide, 8, 36, 3, P128.flat, 23, 19)),
  happy: face128(pair(P128.soft, 8, 36, 6, P128.arc, 21, 17)),
  focus: face128(pair(P128.focus, 8, 36, 8, P128.flat, 23, 20)),
  blink: face128(pair(P128.blink, 8, 36, 9, P128.calm, 22, 19)),
};

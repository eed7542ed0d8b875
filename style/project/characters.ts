/**
 * The drafts' companions. A capital letter is the second tone of the part that its small letter names;
 * "h" is a highlight. The order is that of every picker.
 */
export interface Character {
  /**
   * The name that people read. It need not match the key in PETS: ufo is labelled "Saucer" and
   * cometstreak "Comet II". A label can therefore be reworded without touching the key by which
   * the entry is found.
   */
  label: string;
  /**
   * One short sentence about the companion. draw passes it on untouched, and neither the map nor
   * the palette depends on it.
   */
  blurb: string;
  /**
   * Chosen against the tone around the face and kept apart from the palette, so no letter in the
   * map stands for it. Light bodies take a dark face, as zalmir does with INK; those with a dark
   * middle, such as eyeofzalmir, cupring, blackhole and eclipse, take a pale one.
   */
  face: string; // colour
  /**
   * Read as a column and a row counted from zero, it falls on the body: for eyeofzalmir, 5 and 5
   * land on a k in the row "gg.kkkkkkk.GG". It is given by hand and not worked out from the map,
   * so a drawing that gains rows at the top or columns at the left needs a new position too.
   */
  facePos: { x: number; y: number };
  /**
   * Maps a single letter of the map to its colour. Case matters, since o and O are two entries.
   * Letters belong to their own character and mean nothing across them: c is the glowing core of
   * the comet but the dome of the ufo. The dot has no entry, for it marks an empty cell.
   */
  pal: Record<string, string>;
  /**
   * One string for each row, from the top down, and one letter for each cell. Sizes differ: zalmir
   * is 15 wide and 11 high, ufo 14 by 8, so code that draws one has to take the size from the map
   * itself. Keep the rows of one character equally long; a dot lost at the start of a row moves
   * the rest of that row one cell to the left.
   */
  map: readonly string[];
}

/**
 * The gold body shared by several characters. zalmir, sun, radiant and spokedwheel spread it into
 * palettes of their own and add letters, while star uses this very object, so a change made to
 * star's palette at run time would change the constant. eyeofzalmir and shipofheaven write the
 * same two tones out by hand and won't follow an edit made here.
 */
const GOLD = { o: '#f2bf4e', O: '#c98a26', h: '#ffe9a8' };
/**
 * The dark brown face of the seven characters with light or golden bodies, among them star, rocket
 * and shipofheaven; a new value here changes them together. The others name their face colour in
 * their own entry.
 */
const INK = '#3a2405';

/**
 * Turns the drawing, written as one block of text, into rows. The text starts with a line break,
 * so without trim the split would give an empty first row and push the picture down by one. Any
 * run of white space ends a row: the indentation is free, but an empty cell must be a dot, because
 * a space would cut the row in two. For star this gives ten strings, the first being
 * "......oo......". Nothing checks that the letters have colours or that the rows match in length.
 */
const draw = (label: string, blurb: string, face: string, x: number, y: number, pal: Character['pal'], rows: string): Character => ({
  ...{ label, blurb, face, facePos: { x, y }, pal },
  map: rows.trim().split(/\s+/),
});

/**
 * The order of the entries carries meaning, and JavaScript keeps it for keys like these; a key
 * made only of digits would jump to the front. To add a companion, write one more entry where it
 * should appear, with a colour for each letter its rows use. Shading is done by letters alone:
 * zalmir's seventh row alternates R and r across the full 15 cells to draw the ring, while the
 * body stays two cells in from either side.
 */
export const PETS: Record<string, Character> = {
  zalmir: draw(
    'Zalmir',
    'A small world with a ring of its own.',
    INK,
    5,
    4,
    { ...GOLD, r: '#e8d29a', R: '#a88443' },
    `
    .....ooooo.....
    ...oohhooooo...
    ..ohhooooooOo..
    ..ohoooooooOO..
    ..ooooooooooO..
    ..ooooooooooO..
    RrRrRrRrRrRrRrR
    ..ooooooooooO..
    ..oooooooooOO..
    ...ooooooOOO...
    .....OOOOO.....`,
  ),
  blob: draw(
    'Blob',
    'Soft, and in no hurry.',
    '#123a2c',
    4,
    4,
    { b: '#6fcf9f', B: '#3f9a72', h: '#c3f2d9' },
    `
    .....bbbb.....
    ...bbbbbbbb...
    ..bhhbbbbbbB..
    .bhhbbbbbbbbB.
    .bhbbbbbbbbbB.
    bbbbbbbbbbbbBB
    bbbbbbbbbbbbBB
    bbbbbbbbbbbBBB
    bbbbbbbbbbBBBB
    .BBBBBBBBBBBB.`,
  ),
  comet: draw(
    'Comet',
    'Always on its way.',
    '#4a1808',
    5,
    4,
    { c: '#ffd27a', f: '#f58b3c', t: '#e0623a', T: '#9c3a3a' },
    `
    ...........TT.
    .........TtT..
    .....fffttT..T
    ...ffffffttTT.
    ..ffccccffftT.
    ..fccccccfft..
    ..fccccccfft..
    ..ffccccfff...
    ...ffffffff...
    .....ffff.....`,
  ),
  guardian: draw(
    'Guardian',
    'Stands watch, arms raised.',
    '#1c2a4a',
    4,
    1,
    { g: '#8fb4e8', G: '#5577b5', d: '#f2bf4e' },
    `
    ...ggggggg...
    ...ggggggG...
    d..ggggggG..d
    gg.ggggggG.gG
    .gg.ggggG.gG.
    ..gggggggGG..
    ....ggggG....
    ....ggggG....
    ...ggg.gGG...
    ..ggg...gGG..
    ..gg.....GG..`,
  ),
  moon: draw(
    'Moon',
    'Leaves room for the night.',
    '#4b4a7a',
    4,
    5,
    { m: '#e6e1f7', M: '#a9a3cf', h: '#ffffff' },
    `
    ....mmmmmm....
    ..mhhmmmM.....
    .mhhmmM.......
    .mhmmM........
    mhmmM.........
    mhmmM.........
    mmmmM.........
    .mmmmM......M.
    ..mmmmMMMMMM..
    ....MMMMMM....`,
  ),
  star: draw(
    'Star',
    'One spark is enough.',
    INK,
    5,
    4,
    GOLD,
    `
    ......oo......
    ......ho......
    .....hhoo.....
    oooohhooooooOO
    .oohhooooooOO.
    ..oooooooooO..
    ...oooooooO...
    ..oooooooooO..
    ..ooooO.oooO..
    .ooO......oOO.`,
  ),
  sun: draw(
    'Sun',
    'Up before you, and glad of it.',
    INK,
    5,
    4,
    { ...GOLD, y: '#f8d66d' },
    `
    .y....yy....y.
    ....oooooo....
    ...ohhooooO...
    ..ohhoooooOO..
    y.ohoooooooO.y
    y.oooooooooO.y
    ..ooooooooOO..
    ...ooooooOO...
    ....OOOOOO....
    .y....yy....y.`,
  ),
  rocket: draw(
    'Rocket',
    'Ready when you are.',
    INK,
    4,
    3,
    { o: '#efe6da', O: '#b7a795', h: '#ffffff', a: '#d9574a', f: '#ffb13d', F: '#f2662e' },
    `
    .....aa.....
    ....aaaa....
    ...hhoooO...
    ...hooooO...
    ...hooooOO..
    ...hooooOO..
    ..ahooooOa..
    .aahooooOaa.
    .aa.oooO.aa.
    ....ffFF....
    .....fF.....`,
  ),
  ufo: draw(
    'Saucer',
    'Just passing by to help.',
    '#12333a',
    5,
    2,
    { c: '#9be8e8', C: '#5fb5bd', o: '#b9b3d9', O: '#7d76a8', h: '#eafcff', l: '#ffd75e' },
    `
    .....cccc.....
    ...chhccccc...
    ...hccccccc...
    ..ccccccccccO.
    .oooooooooooO.
    ooooooooooooOO
    ..OOOOOOOOOO..
    ...l..ll..l...`,
  ),
  planet: draw(
    'Planet',
    'Turns at its own pace.',
    '#2c1238',
    5,
    4,
    { o: '#d99ad0', O: '#a0629c', h: '#f6d3ef', b: '#bd79b6' },
    `
    ....oooooo....
    ..oohhooooOO..
    .obbbbbbbbbbO.
    .ohhoooooooOO.
    oohoooooooooOO
    oooooooooooOOO
    .bbbbbbbbbbbO.
    .oooooooooOOO.
    ..bbbbbbbbOO..
    ....OOOOOO....`,
  ),
  eyeofzalmir: draw(
    'Eye of Zalmir',
    'Sees what matters.',
    '#ffe9a8',
    5,
    5,
    { h: '#fff3c9', g: '#d8b25c', G: '#94702c', R: '#6b4f1d', r: '#b98e3e', o: '#f2bf4e', O: '#c98a26', k: '#241a3d' },
    `
    ....ggggg....
    ..gghhgggGG..
    .gg.......GG.
    .g..rrrrr..G.
    gg.rkkkkkr.GG
    gg.kkkkkkk.GG
    gg.kkkkkkk.GG
    .g.rkkkkkr.G.
    .gg.ooOOO.GG.
    ..ggGGGGGGG..
    ....GGGGG....`,
  ),
  worldpillar: draw(
    'World Pillar',
    'Three rings, one axis.',
    '#2a1245',
    4,
    5,
    { p: '#b48be0', P: '#7d55ab', t: '#f0d9ff', T: '#c6a3e8', h: '#ffffff' },
    `
    .....tt.....
    ..pphhppPP..
    .phpppppppP.
    ..pPPPPPPP..
    .....tT.....
    .pphhppppPP.
    phpppppppppP
    ppppppppppPP
    .PPPPPPPPPP.
    .....tT.....
    ..pphhppPP..
    .phpppppppP.
    ..PPPPPPPP..`,
  ),
  shipofheaven: draw(
    'Ship of Heaven',
    'Carries its light across the dark.',
    INK,
    6,
    5,
    { c: '#8fc9e8', C: '#5590bd', D: '#2f5c86', o: '#f2bf4e', O: '#c98a26', k: '#ffe08a', h: '#e6f7ff' },
    `
    ..cc.........
    .hc....kkk...
    .hc...koooo..
    hcC..koooooO.
    hcC..ooooooOO
    hcC..ooooooOO
    hccC.ooooooOO
    .hccC.ooooOO.
    .hcccC.OOO.CD
    ..ccccCCCCCD.
    ....CCCDDD...`,
  ),
  squatter: draw(
    'Squatting Man',
    'An old sign for a strong sky.',
    '#3a1712',
    5,
    3,
    { g: '#e08a6b', G: '#b35c46', S: '#7d3a2f', d: '#f2bf4e', D: '#c98a26' },
    `
    ....ggggggg..
    dD.ggggggg.dD
    gG.ggggggg.gG
    gG.ggggggg.gG
    gggggggggggGG
    .ggggggggggG.
    ...ggggggGG..
    ..ggggggggGG.
    .gGG..gG..GGS
    .gG...gG...GS
    ..GSS.GS.SSG.`,
  ),
  radiant: draw(
    'Radiant',
    'Warm in every direction.',
    INK,
    5,
    4,
    { ...GOLD, y: '#f8d66d', Y: '#c9a040' },
    `
    y.....y.....y
    ..y.ooooo.y..
    ...ohhoooO...
    .yohhoooooOy.
    y.ohooooooO.y
    .yoooooooOOy.
    ...ooooooO...
    ..y.OOOOO.y..
    y.....y.....y`,
  ),
  spokedwheel: draw(
    'Spoked Wheel',
    'Keeps the day turning.',
    INK,
    5,
    4,
    { ...GOLD, k: '#7d4f16' },
    `
    ....ookoo....
    ..hho.o.ooO..
    .ho.o.o.o.oO.
    .o.ooooooo.O.
    ooohoooooOoOO
    k.ohoooooOO.k
    ooooooooOOoOO
    .o.oooooOO.O.
    .oo.o.o.O.OO.
    ..ooO.O.OOO..
    ....OOkOO....`,
  ),
  cupring: draw(
    'Cup & Ring',
    'Carved in stone, still here.',
    '#ffe3c2',
    5,
    4,
    { o: '#c9a58a', O: '#8f6d58', h: '#ecd3bf', k: '#35231d' },
    `
    ....ooooo....
    ..hhoooooOO..
    .ho.......OO.
    .h..kkkkk..O.
    oo.kkkkkkk.OO
    oo.kkkkkkk.OO
    oo.kkkkkkk.OO
    .o..kkkkk..O.
    .oo.......OO.
    ..oooOOOOOO..
    ....OOOOO....`,
  ),
  zpinch: draw(
    'Z-Pinch',
    'Plasma, held together.',
    '#1b1450',
    5,
    5,
    { p: '#8f9bff', P: '#5a60cf', t: '#dfe4ff', a: '#7ff0ff' },
    `
    ....ppppP....
    a..ptttppP..a
    .a..pptpP..a.
    .....ptP.....
    ...pppppppP..
    ..ptttppppPP.
    a.ptppppppPPa
    ..pppppppPPP.
    .....ptP.....
    .a..pptpP..a.
    a..ptttppP..a
    ....ppPPP....`,
  ),
  galaxy: draw(
    'Galaxy',
    'Many small lights, one turn.',
    '#2b1a4d',
    4,
    3,
    { s: '#9d86e0', S: '#6650a8', c: '#ffe3b0', h: '#ffffff' },
    `
    ...sssssss...
    .sss....SSss.
    ss..hccccc.SS
    s..hcccccccSS
    ss.ccccccccSS
    sSScccccccSS.
    .sSS....SSS..
    ...SSSSSSS...`,
  ),
  blackhole: draw(
    'Black Hole',
    'Keeps what you let go of.',
    '#ffd9b0',
    4,
    3,
    { r: '#ffb45e', R: '#d9652f', b: '#1a1426', B: '#0c0914', h: '#fff0cf' },
    `
    ....hhrrr....
    ..hhrrrrrRR..
    .hrbbbbbbbRR.
    .rbbbbbbbbBR.
    rrbbbbbbbbBRR
    rrbbbbbbbBBRR
    .rRbbbbbBBRR.
    ..rrRBBBRRR..
    ....RRRRR....`,
  ),
  asteroid: draw(
    'Asteroid',
    'Rough outside, patient inside.',
    '#241f1c',
    4,
    4,
    { g: '#b3a597', G: '#7b6e63', h: '#dccfc2', c: '#5b5048' },
    `
    ...hhggg.....
    ..hhggggggG..
    .hggccggggGG.
    hgggcgggggggG
    hgggggggggGGG
    gggggggggggGG
    .ggggggggggG.
    .GgggccgGGG..
    ...GGGGGG....`,
  ),
  nebula: draw(
    'Nebula',
    'Where new ideas begin.',
    '#3d1040',
    4,
    3,
    { p: '#e58fd0', P: '#a65aa5', h: '#ffd6f3', l: '#8fb4ff' },
    `
    ....pppp..l..
    ..phhppppp...
    .phhpppppppP.
    pphppppppppPP
    ppppppppppPPl
    .ppppppppPPl.
    l.pPPPPPP.ll.
    .ll..PP..l...`,
  ),
  aurora: draw(
    'Aurora',
    'A quiet light over the cold.',
    '#0c3a33',
    4,
    2,
    { g: '#79e6b4', G: '#3fae8d', c: '#7fc6f2', h: '#f0fff8' },
    `
    .h...h....h..
    ..gggggggggg.
    .gggggggggggG
    cgggggggggGGc
    cggggggggggGc
    cgGggGgggGgGc
    c.Gg.GcgG.gc.
    ..c..c.c..c..`,
  ),
  eclipse: draw(
    'Eclipse',
    'The light is still there.',
    '#ffe3b0',
    4,
    3,
    { c: '#ffcf70', C: '#d98f35', d: '#2a2340', D: '#17122a', h: '#fff6da' },
    `
    c...hhccc...c
    ..hhccccccC..
    .hcdddddddCC.
    .cdddddddddC.
    ccdddddddddCC
    .cddddddddDC.
    .ccddddddDCC.
    ..ccCDDDCCC..
    C...CCCCC...C`,
  ),
  meteor: draw(
    'Meteor',
    'Here before you finish the wish.',
    '#4a1808',
    3,
    4,
    { c: '#ffd27a', f: '#f58b3c', t: '#e0623a', T: '#9c3a3a' },
    `
    TT...........
    .TtT.........
    T.Tttffff....
    .TTtfffffff..
    ..tffccccfff.
    ..tfccccccff.
    ..ffccccccff.
    ...ffccccff..
    ....ffffff...`,
  ),
  pulsar: draw(
    'Pulsar',
    'Keeps perfect time.',
    '#0e2a4a',
    5,
    4,
    { o: '#8fd0ff', O: '#4f8fc9', h: '#ffffff', b: '#d0f0ff' },
    `
    b...........b
    .b..ooooo..b.
    ..bohhoooOb..
    ..ohhoooooO..
    ..ohooooooO..
    ..oooooooOO..
    ..booooooOb..
    .b..OOOOO..b.
    b...........b`,
  ),
  ringworld: draw(
    'Ringworld',
    'Room for everything, in its place.',
    '#12333a',
    5,
    4,
    { o: '#7fd6c9', O: '#3f9a92', h: '#d3fff6', r: '#f2d79a', R: '#b38b45' },
    `
    ....ooooo....
    ..ohhooooOO..
    ..hhoooooOO..
    rrrrrrrrrrrrr
    ..ohooooooO..
    ..oooooooOO..
    RRRRRRRRRRRRR
    ..ooooooOOO..
    ....OOOOO....`,
  ),
  cometstreak: draw(
    'Comet II',
    'Cool head, bright trail.',
    '#10304f',
    4,
    4,
    { c: '#e3f8ff', f: '#9adcf7', d: '#5ba6d6', t: '#7f9fe0', s: '#ffffff' },
    `
    s..t.........
    ..t.s........
    .t.tfffff....
    s.tffccfffd..
    .t.fccccfffd.
    ..ffccccfffd.
    ..fffccffffd.
    ...fffffffd..
    .....dddd....`,
  ),
};

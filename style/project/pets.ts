/** Draws the drafts' companions: each pixel is one small square element. */
import { stamp } from '../../panel/pets/pixel/raster.ts';
import { PETS } from './characters.ts';

export type Rows = readonly string[];
export type Face = 'calm' | 'wide' | 'happy' | 'focus' | 'blink';
export type Band = 'calm' | 'settled' | 'stirring' | 'charged' | 'imminent';

export { PETS };
export const PET_LIST = Object.keys(PETS);

/** Drawings side by side under their names; "-" where one has fewer rows than its neighbours. */
export function sheet<Name extends string>(text: string): Record<Name, Rows> {
  const [names, ...rows] = text
    .trim()
    .split('\n')
    .map((line) => line.trim().split(/ +/)) as [Name[], ...string[][]];
  const drawings = names.map((name, i) => [name, rows.map((row) => row[i]!).filter((row) => row !== '-')]);
  return Object.fromEntries(drawings);
}

/** "e" is drawn in the character's face colour. */
export const FACES = sheet<Face>(`
  calm  wide  happy focus blink
  e...e e...e e...e ee.ee eeeee
  ..... e...e ..... ..... .....
  .eee. .eee. eeeee ..e.. ..e..`);

export const URGENCY_FACE: Record<Band, Face> = { calm: 'calm', settled: 'calm', stirring: 'wide', charged: 'wide', imminent: 'focus' };

/** An unknown character is the hero, an unknown mood is calm. */
export function renderSprite(host: HTMLElement, petKey: string, mood: string, px = 6): { w: number; h: number } {
  const { map, pal, face, facePos } = PETS[petKey] ?? PETS.zalmir!;
  const cell = px || 6;
  const [w, h] = [Math.max(...map.map((row) => row.length)), map.length];
  const squares = document.createDocumentFragment();
  const square = (x: number, y: number, colour: string | undefined) => {
    if (!colour) return;
    const { style } = squares.appendChild(document.createElement('i'));
    style.cssText = `position: absolute; left: ${x * cell}px; top: ${y * cell}px; width: ${cell}px; height: ${cell}px; background: ${colour}`;
  };
  stamp(map, 0, 0, (x, y, key) => square(x, y, pal[key]));
  stamp(FACES[mood as Face] ?? FACES.calm, facePos.x, facePos.y, (x, y) => square(x, y, face));
  host.style.cssText = `position: relative; width: ${w * cell}px; height: ${h * cell}px; image-rendering: pixelated`;
  host.replaceChildren(squares);
  return { w, h };
}

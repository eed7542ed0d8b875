/** The drawn pets on a page become pictures of the live one, taken once and then left alone. */
import type {} from '../../panel/pets/globals.ts';
import { L3D_HOUR } from '../../panel/pets/luna/light.ts';
import { lunaHour, luzDaLua } from '../../panel/pets/sky.ts';
import type { PetKind } from './site-pet.ts';

const WIDTH = 137; // px, of the largest drawn pet
const ASPECT = 0.8046;

/** Only the pet that shows now: a page may not need the other. Where it can't be drawn live, the drawings stay. */
export async function drawnPetsComeAlive(kind: PetKind): Promise<void> {
  const look = kind === 'luna' ? 'night' : 'day';
  const drawings = [...document.querySelectorAll<SVGElement>(`.pet[data-lights] svg.${look}`)];
  if (!drawings.length) return;
  const width = Math.round(WIDTH * Math.min(2, devicePixelRatio || 1));
  const height = Math.round(width * ASPECT);
  const canvas = Object.assign(document.createElement('canvas'), { width: kind === 'luna' ? height : width, height });
  const studio = kind === 'luna' ? lunaStudio(canvas) : zalmirStudio(canvas);
  if (!studio) return;
  try {
    await studio.ready;
    const pictures = new Map<string, string>();
    for (const drawing of drawings) {
      const lights = drawing.parentElement!.dataset.lights!;
      if (!pictures.has(lights)) {
        studio.draw(Number(lights));
        pictures.set(lights, canvas.toDataURL());
      }
      drawing.replaceWith(Object.assign(document.createElement('img'), { src: pictures.get(lights), alt: '', className: look }));
    }
  } catch {
    // a texture is missing
  } finally {
    canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
  }
}

function zalmirStudio(canvas: HTMLCanvasElement) {
  const renderer = globalThis.ZalmirGL?.create(canvas, '/assets/pevanto3d/');
  return renderer && { ready: renderer.ready, draw: (lit: number) => renderer.draw({ lit, radius: 0.293 }) };
}

function lunaStudio(canvas: HTMLCanvasElement) {
  const renderer = globalThis.LunaGL?.create(canvas, '/assets/luna3d/');
  const phase = luzDaLua(globalThis.LUNA64?.phaseFraction() ?? 0.5);
  const draw = () => renderer!.draw({ face: 'neutral', phase, tint: L3D_HOUR[lunaHour()], disc: 0.3225 });
  return renderer && { ready: renderer.ready, draw };
}

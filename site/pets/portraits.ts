/** The drawn pets beside the live one become pictures of it, made once and then left alone. */
import type {} from '../../panel/pets/globals.ts';
import { L3D_HOUR } from '../../panel/pets/luna/light.ts';
import { lunaHour, luzDaLua } from '../../panel/pets/sky.ts';

type Renderer = { ready: Promise<unknown> };
const SHARPEST = 2;
const LARGEST = 137; // px, the width of a drawn pet

export function drawnPetsComeAlive(): void {
  const drawn = [...document.querySelectorAll<HTMLElement>('.pet[data-lights]')];
  if (!drawn.length) return;
  const width = LARGEST * Math.min(SHARPEST, devicePixelRatio || 1);

  portraits(
    width,
    0.8046,
    (canvas) => globalThis.ZalmirGL?.create(canvas, '/assets/pevanto3d/'),
    (renderer, shoot) => {
      for (const lights of new Set(drawn.map((pet) => pet.dataset.lights))) {
        renderer.draw({ face: 'neutral', lit: Number(lights), radius: 0.293 });
        shoot(
          drawn.filter((pet) => pet.dataset.lights === lights),
          'day',
        );
      }
    },
  );
  portraits(
    width * 0.8046,
    1,
    (canvas) => globalThis.LunaGL?.create(canvas, '/assets/luna3d/'),
    (renderer, shoot) => {
      const phase = luzDaLua(globalThis.LUNA64?.phaseFraction() ?? 0.5);
      renderer.draw({ face: 'neutral', phase, tint: L3D_HOUR[lunaHour()], disc: 0.42 }); // alone in her frame
      shoot(drawn, 'night');
    },
  );
}

/** Where the live pet can't be drawn, the drawings stay. */
async function portraits<R extends Renderer>(
  width: number,
  aspect: number,
  create: (canvas: HTMLCanvasElement) => R | null | undefined,
  draw: (renderer: R, shoot: (pets: HTMLElement[], look: string) => void) => void,
): Promise<void> {
  const canvas = Object.assign(document.createElement('canvas'), { width: Math.round(width), height: Math.round(width * aspect) });
  const renderer = create(canvas);
  if (!renderer) return;
  try {
    await renderer.ready;
    draw(renderer, (pets, look) => {
      const src = canvas.toDataURL();
      for (const pet of pets) {
        const picture = Object.assign(document.createElement('img'), { src, alt: '', className: look });
        pet.querySelector(`.${look}`)?.replaceWith(picture);
      }
    });
  } catch {
    // a texture is missing
  } finally {
    canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
  }
}

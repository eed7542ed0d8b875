/** The pixel Luna's renderer and the lunar phase, as the page, the phone and the settings use them. */
import type { PetLook } from '../contract.ts';
import { show, surface } from '../pixel/raster.ts';
import { CX, CY, fullness, type Moon, paintLuna, R } from './luna-paint.ts';
import { GLOW, H, W } from './luna-palette.ts';
import { phaseFraction, phaseName } from './phase.ts';

/** Of the real Moon, or of another that is given. */
export function createLuna64(moon?: Moon) {
  let body: HTMLCanvasElement | undefined;

  /** `phase` as the person sees it: mirrored south of the equator. */
  function renderBody(canvas: HTMLCanvasElement | null | undefined, phase: number, expression: string, look?: PetLook): void {
    if (!canvas) return;
    if (canvas.width !== W) Object.assign(canvas, { width: W, height: H });
    const ctx = canvas.getContext('2d')!;
    ctx.clearRect(0, 0, W, H);
    const full = fullness(phase);
    if (full > 0.05) {
      const glow = ctx.createRadialGradient(CX, CY, 0.8 * R, CX, CY, 1.55 * R);
      glow.addColorStop(0, `rgba(${GLOW}, ${0.2 * full})`);
      glow.addColorStop(1, `rgba(${GLOW}, 0)`);
      ctx.fillStyle = glow;
      ctx.fillRect(0, 0, W, H);
    }
    body ??= surface(W, H);
    show(body, paintLuna(phase, expression, look, moon));
    ctx.drawImage(body, 0, 0);
  }

  /** A calm Luna, facing front, as a PNG data URL; "" when it can't be made. */
  function composePNG(phase: number): string {
    try {
      const canvas = surface(W, H);
      renderBody(canvas, phase, 'calm');
      return canvas.toDataURL('image/png');
    } catch {
      return '';
    }
  }

  return { W, H, phaseFraction, phaseName, renderBody, composePNG };
}

export const LUNA64 = createLuna64();

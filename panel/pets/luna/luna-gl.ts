/** The Moon drawn live: one frame whenever a caller asks, nothing in between. */
import { createQuad, loadInTurn, loadTexture } from '../3d/gl.ts';
import { rotation } from '../3d/rotation.ts';
import { LUNA_FRAME } from './luna-shader.ts';

export interface LunaDrawState {
  face: string; // one of FACES; any other name draws the neutral one
  phase: number; // as drawn: 0 new, 0.5 full
  disc: number; // her radius as a fraction of the frame's side
  tint?: readonly [number, number, number]; // the light of the hour
  yaw?: number; // degrees: toward the viewer's right, up, tipped to the right
  pitch?: number;
  lean?: number;
}
export interface LunaRenderer {
  /** Settles once she can be drawn with the face that she wears first. */
  drawable: Promise<void>;
  /** Settles once every texture is in. Both reject as soon as one can't be had. */
  ready: Promise<void>;
  /** False, with nothing drawn, until her surface is loaded. */
  draw(state: LunaDrawState): boolean;
}

const NAME = 'LunaGL';
export const FACES = ['neutral', 'happy', 'joy', 'sleepy', 'blink', 'wink', 'focus', 'shout', 'yay'] as const;
const KEY = [-0.8, -0.3, 0.52].map((v) => v / Math.hypot(0.8, 0.3, 0.52)) as [number, number, number];

interface PartRenderer extends LunaRenderer {
  draw(state: LunaDrawState, inputs?: Record<string, number>): boolean;
}
/** The photo layers are made here too, by a `main` of their own that takes further inputs. */
export function createLuna(
  canvas: HTMLCanvasElement | null,
  dir = 'assets/luna3d/',
  main = LUNA_FRAME,
  wears = 'neutral',
): PartRenderer | null {
  const quad = createQuad(canvas, NAME, main);
  if (!canvas || !quad) return null;
  const { gl, at } = quad;
  for (const [unit, name] of ['uSurf', 'uFace', 'uBlush'].entries()) gl.uniform1i(at(name), unit);

  const textures = new Map<string, WebGLTexture>();
  let again: (() => void) | undefined; // the last frame, when its face wasn't in yet
  const load = (name: string) =>
    loadTexture(gl, NAME, dir, `gl-${name}.png`, false).then((texture) => {
      textures.set(name, texture);
      again?.();
    });

  return {
    ...loadInTurn(gl, load, { body: ['surface', 'blush'], faces: FACES, wears }),
    draw(state, inputs = {}) {
      const surface = textures.get('surface');
      if (!surface) return false;
      const { face, phase, disc, tint = [1, 1, 1], yaw = 0, pitch = 0, lean = 0 } = state;
      again = textures.has(`face-${face}`) ? undefined : () => this.draw(state, inputs);
      const [x, y, z] = KEY;
      gl.uniform1f(at('uSize'), canvas.width);
      gl.uniform1f(at('uDisc'), disc);
      gl.uniformMatrix3fv(at('uMt'), false, rotation(yaw, pitch, lean).flat()); // rows read as columns: the way back
      gl.uniform3f(at('uKey'), Math.sin(2 * Math.PI * phase) > 0 ? -x : x, y, z); // the lit side faces the real Sun
      gl.uniform1f(at('uPhase'), phase);
      gl.uniform3f(at('uTint'), ...tint);
      for (const [name, value] of Object.entries(inputs)) gl.uniform1f(at(name), value);
      quad.draw([surface, textures.get(`face-${face}`) ?? textures.get('face-neutral'), textures.get('blush')]);
      return true;
    },
  };
}

export const LunaGL = {
  FACES,
  create: (canvas: HTMLCanvasElement | null, dir?: string, wears?: string) => createLuna(canvas, dir, undefined, wears),
};

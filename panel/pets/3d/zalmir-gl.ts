/** The ringed pet drawn live: one frame whenever a caller asks, nothing in between. */
import { columns, createQuad, loadInTurn, loadTexture } from './gl.ts';
import { rotation } from './rotation.ts';
import { ZALMIR_FRAME } from './zalmir-shader.ts';

export interface ZalmirDrawState {
  face?: string; // one of FACES; any other name draws the neutral one
  lit?: number; // capsules lit, from the viewer's left
  fresh?: number; // the capsule that just lit or just went out, -1 for none
  flash?: number; // how bright its flare still is, 1 to 0
  focus?: boolean; // the whole ring burns
  cx?: number; // the planet's centre as fractions of the canvas
  cy?: number;
  radius?: number; // as a fraction of the canvas's width
  yaw?: number; // degrees: toward the viewer's right, up, tipped to the right
  pitch?: number;
  lean?: number;
}
export interface ZalmirRenderer {
  /** Settles once it can be drawn with the face that it wears first; rejects when there are no bands to draw. */
  drawable: Promise<void>;
  /** Settles once every texture is in or has failed; rejects as `drawable` does. */
  ready: Promise<void>;
  /** False, with nothing drawn, until the bands are loaded. */
  draw(state: ZalmirDrawState): boolean;
  face(name: string): WebGLTexture | undefined;
}

const NAME = 'ZalmirGL';
const FACES = ['neutral', 'happy', 'focus', 'surprise', 'blink', 'wink', 'tired'] as const;
const LIGHTS = 6;
const KEY = [-0.55, -0.6, 0.58].map((v) => v / Math.hypot(0.55, 0.6, 0.58));

interface PartRenderer extends ZalmirRenderer {
  draw(state: ZalmirDrawState, inputs?: Record<string, number>): boolean;
}
/** The photo layers are made here too, by a `main` of their own that takes further inputs. */
export function createZalmir(
  canvas: HTMLCanvasElement | null,
  dir = 'assets/pevanto3d/',
  main = ZALMIR_FRAME,
  wears = 'neutral',
): PartRenderer | null {
  const quad = createQuad(canvas, NAME, main);
  if (!canvas || !quad) return null;
  const { gl, at } = quad;
  gl.uniform3fv(at('uKey'), KEY);
  gl.uniform1i(at('uSurf'), 0);
  gl.uniform1i(at('uFace'), 1);

  const textures = new Map<string, WebGLTexture>();
  let again: (() => void) | undefined; // the last frame, when its face wasn't in yet
  const face = (name: string) => textures.get(`face-${name}`) ?? textures.get('face-neutral');
  const load = (name: string) =>
    loadTexture(gl, NAME, dir, `zal-${name}.png`, true).then(
      (texture) => {
        textures.set(name, texture);
        again?.();
      },
      (error) => name === 'bands' && Promise.reject(error), // for a face the neutral one stands in
    );

  return {
    ...loadInTurn(gl, load, { body: ['bands'], faces: FACES, wears }),
    face,
    draw(state, inputs = {}) {
      const bands = textures.get('bands');
      if (!bands) return false;
      const { lit = 0, fresh = -1, flash = 0, focus = false, cx = 0.5, cy = 0.5, radius = 0.29, yaw = 0, pitch = 0, lean = 0 } = state;
      const worn = face(state.face ?? 'neutral');
      again = textures.has(`face-${state.face ?? 'neutral'}`) ? undefined : () => this.draw(state, inputs);
      gl.uniformMatrix3fv(at('uM'), false, columns(rotation(yaw, pitch, lean)));
      gl.uniformMatrix3fv(at('uMr'), false, columns(rotation(yaw, 0, 0)));
      gl.uniform2f(at('uCanvas'), canvas.width, canvas.height);
      gl.uniform3f(at('uBody'), canvas.width * cx, canvas.height * cy, canvas.width * radius);
      gl.uniform1f(at('uLit'), focus ? LIGHTS : Math.min(LIGHTS, lit));
      gl.uniform1f(at('uFocus'), focus ? 1 : 0);
      gl.uniform1f(at('uFresh'), fresh);
      gl.uniform1f(at('uFlash'), flash);
      gl.uniform1f(at('uHasFace'), worn ? 1 : 0);
      for (const [name, value] of Object.entries(inputs)) gl.uniform1f(at(name), value);
      quad.draw([bands, worn]);
      return true;
    },
  };
}

export const ZalmirGL = {
  CELLS: LIGHTS,
  create: (canvas: HTMLCanvasElement | null, dir?: string, wears?: string) => createZalmir(canvas, dir, undefined, wears),
};

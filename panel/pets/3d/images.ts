/** The photo layers of the ringed pet by name, for screens of every density. */
import type {} from '../globals.ts';

export const Z3D_DIR = 'assets/pevanto3d/';
export const Z3D_DENSITIES = ['1x', '1.25x', '1.5x', '2x'] as const;

export const z3dTurns = (): readonly string[] => globalThis.ZALMIR3D?.turns ?? ['neutral'];
export const z3dRows = (): readonly string[] => globalThis.ZALMIR3D?.rows ?? [''];
export const z3dCells = () => globalThis.ZALMIR3D?.cells ?? 0;
export const z3dPose = (turn: string, row: string) => (row ? `${turn}-${row}` : turn);

export const z3dSrc = (name: string, dir = Z3D_DIR) => ({
  src: `${dir}${name}.2x.webp`,
  srcSet: Z3D_DENSITIES.map((density) => `${dir}${name}.${density}.webp ${density}`).join(', '),
});

/** The density whose file the page picks for this screen. */
export function z3dDensity(ratio = globalThis.devicePixelRatio || 1): string {
  return Z3D_DENSITIES.find((density) => Number.parseFloat(density) >= ratio - 0.01) ?? '2x';
}

export const PHOTO_FACES = ['blink', 'happy', 'wink', 'surprise', 'tired', 'focus'] as const;
export const FOCUS_LAYERS = ['back-focus', 'glow-focus', 'fx-focus', 'cloud'] as const;

/** Every layer there is, in the order in which they are likely to be needed. */
export function z3dLayers(): string[] {
  const poses = z3dRows().flatMap((row) => z3dTurns().map((turn) => z3dPose(turn, row)));
  const lights = Array.from({ length: z3dCells() }, (_, k) => k);
  return [
    ...PHOTO_FACES.map((face) => `front-${face}`),
    ...poses.flatMap((pose) => [`front-${pose}`, `back-${pose}`, `glow-${pose}`]),
    ...FOCUS_LAYERS,
    ...poses.flatMap((pose) => lights.map((k) => `light-${pose}-${k}`)),
  ];
}

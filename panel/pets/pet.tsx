/** The companion on the desktop: one component for each look, all given the same properties. */
import type { ComponentType } from 'react';
import { Zalmir3DPet } from './3d/zalmir3d-pet.tsx';
import type { PetKind, PetProps } from './contract.ts';
import type {} from './globals.ts';
import { Luna3DPet } from './luna/luna3d-pet.tsx';
import { Luna64Pet } from './luna/luna64-pet.tsx';
import { Zalmir64Pet } from './pixel/zalmir64-pet.tsx';

/** The looks beside the pixel Zalmir, and whether their script is on the page. */
const LOOKS: { [K in PetKind]?: { loaded: () => boolean; Look: ComponentType<PetProps> } } = {
  luna3d: { loaded: () => Boolean(globalThis.LUNA3D), Look: Luna3DPet },
  luna: { loaded: () => Boolean(globalThis.LUNA64), Look: Luna64Pet },
  pevanto3d: { loaded: () => Boolean(globalThis.ZALMIR3D), Look: Zalmir3DPet },
};

export function Pet({ kind = 'pevanto', ...properties }: PetProps) {
  const look = Object.hasOwn(LOOKS, kind) ? LOOKS[kind] : undefined;
  if (look?.loaded()) return <look.Look {...properties} />;
  return globalThis.ZALMIR64 && kind !== 'luna' ? <Zalmir64Pet {...properties} /> : null;
}

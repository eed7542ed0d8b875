/** The pictures of the pet picker. */
import { useEffect, useState } from 'react';
import { lunaStill, zalmirStill } from './3d/still.ts';
import type { PetKind } from './contract.ts';
import type {} from './globals.ts';
import { luzDaLua } from './sky.ts';

const PHOTOS: { [K in PetKind]?: string[] } = {
  luna3d: ['luna3d/day-neutral'],
  pevanto3d: ['pevanto3d/back-neutral', 'pevanto3d/front-neutral'],
};
const STILLS: { [K in PetKind]?: (side: number) => Promise<string> } = { luna3d: lunaStill, pevanto3d: zalmirStill };
const photosOf = (kind: PetKind) => {
  const set = kind === 'luna3d' ? globalThis.LUNA3D : globalThis.ZALMIR3D;
  return set && 'photos' in set && set.photos ? PHOTOS[kind] : undefined;
};

export function PetPreview({ kind }: { kind: PetKind }) {
  const photos = photosOf(kind);
  const live = usePicture(kind, () => (photos ? '' : (STILLS[kind]?.(112) ?? '')));
  if (!photos && !live) return <PetPreviewPixel kind={kind.startsWith('luna') ? 'luna' : 'pevanto'} />;
  return (
    <span className="pet-preview">
      {photos ? photos.map((name) => <img key={name} src={`assets/${name}.1x.webp`} alt="" />) : <img src={live} alt="" />}
    </span>
  );
}

/** Zalmir with three lights on, to show what they mean; Luna as she is tonight. */
export function PetPreviewPixel({ kind }: { kind: PetKind }) {
  const { LUNA64, ZALMIR64 } = globalThis;
  const picture = usePicture(kind, () =>
    kind === 'luna' ? LUNA64?.composePNG(luzDaLua(LUNA64.phaseFraction())) : ZALMIR64?.composePNG(3),
  );
  return picture ? <img className="pet-preview-pixel" src={picture} alt="" /> : null;
}

/** Made when it is first shown, and anew for another kind. */
function usePicture(kind: PetKind, make: () => string | undefined | Promise<string>): string {
  const [made, setMade] = useState({ kind, picture: '' });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the picture goes by its kind alone
  useEffect(() => {
    let current = true;
    Promise.resolve(make()).then((picture = '') => current && setMade({ kind, picture }));
    return () => {
      current = false;
    };
  }, [kind]);
  return made.kind === kind ? made.picture : '';
}

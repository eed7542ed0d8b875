/** The pictures of the pet picker. */
import { useEffect, useState } from 'react';
import type { PetKind } from './contract.ts';
import type {} from './globals.ts';
import { luzDaLua } from './sky.ts';

const PHOTOS: { [K in PetKind]?: string[] } = {
  luna3d: ['luna3d/day-neutral'],
  pevanto3d: ['pevanto3d/back-neutral', 'pevanto3d/front-neutral'],
};

export function PetPreview({ kind }: { kind: PetKind }) {
  const [missing, setMissing] = useState('');
  const photos = PHOTOS[kind];
  if (!photos || missing === kind) return <PetPreviewPixel kind={kind.startsWith('luna') ? 'luna' : 'pevanto'} />;
  return (
    <span className="pet-preview">
      {photos.map((name) => (
        <img key={name} src={`assets/${name}.1x.webp`} alt="" onError={() => setMissing(kind)} />
      ))}
    </span>
  );
}

/** Zalmir with three lights on, to show what they mean; Luna as she is tonight. */
export function PetPreviewPixel({ kind }: { kind: PetKind }) {
  const [picture, setPicture] = useState('');
  useEffect(() => {
    const { LUNA64, ZALMIR64 } = globalThis;
    setPicture((kind === 'luna' ? LUNA64?.composePNG(luzDaLua(LUNA64.phaseFraction())) : ZALMIR64?.composePNG(3)) ?? '');
  }, [kind]);
  return picture ? <img className="pet-preview-pixel" src={picture} alt="" /> : null;
}

import { useEffect, useRef } from 'react';
import type { HourBand } from '../sky.ts';
import { paintLunaPhase, phaseLayers } from './paint-phase.ts';

/** The Moon painted over her photos: once for each change, as soon as its layers are there. */
export function PaintedMoon({ pose, phase, light }: { pose: string; phase: number; light: HourBand }) {
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    let current = true;
    Promise.all(phaseLayers(pose, phase).map((image) => image.decode())).then(
      () => current && paintLunaPhase(canvas.current, pose, phase, light),
      () => {}, // a missing layer: the last pose stays
    );
    return () => {
      current = false;
    };
  }, [pose, phase, light]);
  return <canvas ref={canvas} className="l3d-layer l3d-moon" />;
}

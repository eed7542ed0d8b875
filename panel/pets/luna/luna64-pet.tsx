/** The Moon in her pixel look: one canvas, painted only when something on it changes. She never blinks: it read as a flicker. */
import { memo, useCallback, useEffect, useRef, useState } from 'react';
import { tr } from '../../page/globals.ts';
import { type PetMood, type PetProps, pixelLook } from '../contract.ts';
import { PixelCanvas } from '../pixel/pixel-canvas.tsx';
import { pixelHop, usePixelPlay, usePixelTurn } from '../pixel/pixel-motion.ts';
import { luzDaLua } from '../sky.ts';
import { usePhase } from './use-phase.ts';

/**
 * `wide` shares the calm face, and no mood leads to `wow`: that one comes only from `useAmazed`,
 * which outranks the mood while it lasts.
 */
export const L64_MOOD: Record<PetMood, string> = { calm: 'calm', wide: 'calm', happy: 'happy', focus: 'focus' };

export const Luna64Pet = memo(function Luna64Pet({ mood, px, look, playPulse }: PetProps) {
  const { LUNA64 } = globalThis;
  const canvas = useRef<HTMLCanvasElement>(null);
  // A missing or zero `px` counts as 6, which gives a box of 90 pixels.
  const side = (px || 6) * 15;
  const phase = usePhase();
  const amazed = useAmazed(canvas, side);
  const expression = amazed ? 'wow' : (L64_MOOD[mood] ?? 'calm');
  const turn = usePixelTurn(pixelLook(look, amazed || expression === 'focus'));

  // The function's identity is the signal to redraw: `PixelCanvas` paints again when it gets a new
  // one. So whatever the drawing depends on must be in the list, or she keeps her old picture.
  const paint = useCallback(
    (drawing: HTMLCanvasElement) => globalThis.LUNA64?.renderBody(drawing, luzDaLua(phase), expression, turn),
    [phase, expression, turn],
  );
  usePixelPlay(canvas, playPulse);

  // From 0.4 to 0.6, a fifth of the cycle: about six days around full moon.
  const full = Math.abs(phase - 0.5) <= 0.1;
  return (
    <span
      className={`sprite l64${full ? ' full' : ''}`}
      title={LUNA64 && tr(LUNA64.phaseName(phase))}
      style={{ width: side, height: side }}
    >
      <span className="l64-aura" />
      <PixelCanvas canvas={canvas} side={side} paint={paint} />
    </span>
  );
});

/** A task was just done. */
function useAmazed(canvas: { current: HTMLCanvasElement | null }, side: number): boolean {
  const [amazed, setAmazed] = useState(false);
  useEffect(() => {
    let calm: ReturnType<typeof setTimeout>;
    const cheer = () => {
      // A second task restarts the 1.8 seconds. With events at 0 and 1000 ms she calms at 2800,
      // where the first timer would have ended it at 1800.
      clearTimeout(calm);
      setAmazed(true);
      // At a side of 90 she rises 7.65 pixels. Under reduced motion `pixelHop` does nothing, and
      // the face alone shows the cheer.
      pixelHop(canvas.current, side * 0.085, true);
      calm = setTimeout(() => setAmazed(false), 1800);
    };
    addEventListener('z64done', cheer);
    return () => {
      removeEventListener('z64done', cheer);
      clearTimeout(calm);
    };
  }, [canvas, side]);
  return amazed;
}

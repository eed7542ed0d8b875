/** The ringed planet in its pixel look: one canvas, painted only when something on it changes. */
import { memo, useCallback, useEffect, useRef, useState } from 'react';
import { useBlink } from '../3d/life.ts';
import { type PetMood, type PetProps, pixelLook, z64Open } from '../contract.ts';
import { pixelReducedMotion } from '../page-state.ts';
import { PixelCanvas } from './pixel-canvas.tsx';
import { pixelHop, usePixelPlay, usePixelTurn } from './pixel-motion.ts';
import type { Expression } from './zalmir-palette.ts';
import type { LayerSet } from './zalmir64.ts';

/**
 * "blink" and "wow" are missing here because they come from the blink and from a finished task,
 * not from a mood.
 */
export const Z64_MOOD: Record<PetMood, Expression> = { calm: 'calm', wide: 'calm', happy: 'happy', focus: 'focus' };

export const Zalmir64Pet = memo(function Zalmir64Pet({ mood, px, done = 0, total = 0, look, playPulse }: PetProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const layers = useRef<LayerSet>(undefined);
  const side = (px || 6) * 15;
  const { lit, flash } = useLights(z64Open(done, total));
  const blinking = useBlink(0) !== null;
  const passing = usePassingFace(canvas, { done, total, side });
  const settled = Z64_MOOD[mood] ?? 'calm';
  // A blink goes before a passing face, and that before the mood's own.
  const expression = blinking ? 'blink' : (passing ?? settled);
  const turn = usePixelTurn(pixelLook(look, settled === 'focus' || passing !== null));

  const paint = useCallback(
    (drawing: HTMLCanvasElement) => {
      const renderer = globalThis.ZALMIR64!;
      // The layer canvases are made at the first paint and kept in the ref, so later paints reuse
      // them.
      layers.current ??= renderer.newLayers();
      renderer.render(layers.current, lit, expression, flash, turn);
      renderer.composite(drawing.getContext('2d')!, layers.current);
    },
    [lit, flash, expression, turn],
  );
  usePixelPlay(canvas, playPulse);

  return (
    <span className="sprite z64" data-lights={lit} style={{ width: side, height: side }}>
      <span className="z64-aura" />
      <PixelCanvas canvas={canvas} side={side} paint={paint} />
    </span>
  );
});

/** New lights come on one by one, each after a white flash; a finished task's light goes out at once. */
function useLights(target: number): { lit: number; flash: number } {
  // Starts at the target, so lights that are already earned appear without a flash. A flash of −1
  // matches no segment.
  const [lights, setLights] = useState({ lit: target, flash: -1 });
  // The count on show outlives a change of target: if that comes halfway, the next run goes on
  // from here instead of starting over.
  const shown = useRef(target);

  useEffect(() => {
    const show = (lit: number, flash: number) => {
      shown.current = lit;
      // Returning the same object lets React skip a render when nothing has changed.
      setLights((last) => (last.lit === lit && last.flash === flash ? last : { lit, flash }));
    };
    if (target <= shown.current || pixelReducedMotion()) {
      show(target, -1);
      return;
    }
    let white: ReturnType<typeof setTimeout>;
    let next: ReturnType<typeof setTimeout>;
    // From 3 to 5 lights: the fourth comes on white at 0 ms and takes its colour at 120, the fifth
    // follows at 140 and settles at 260. Since 120 is less than 140, one flash ends before the
    // next begins, and a single `white` timer is enough.
    const light = () => {
      const lit = shown.current + 1;
      show(lit, lit - 1);
      white = setTimeout(() => show(lit, -1), 120);
      if (lit < target) next = setTimeout(light, 140);
    };
    light();
    return () => {
      clearTimeout(white);
      clearTimeout(next);
    };
  }, [target]);
  return lights;
}

/** A hop and a glad face for each finished task, more of it for the day's last one. */
function usePassingFace(canvas: { current: HTMLCanvasElement | null }, day: { done: number; total: number; side: number }) {
  const [face, setFace] = useState<Expression | null>(null);
  // Holds the newest counts for the listener, which then needn't be added anew at each change.
  const latest = useRef(day);
  latest.current = day;

  useEffect(() => {
    let timers: ReturnType<typeof setTimeout>[] = [];
    const cheer = () => {
      // Without this, the timer of an earlier task would take the face away in the middle of a new
      // cheer.
      timers.forEach(clearTimeout);
      // The event comes before the new counts.
      const { done, total, side } = latest.current;
      // So the task just finished is added here: with 2 of 3 done so far, it is the last.
      const last = total > 0 && done + 1 >= total;
      setFace(last ? 'wow' : 'happy');
      pixelHop(canvas.current, side * (last ? 0.1 : 0.065));
      // The day's last task shows "wow" for 900 ms, then "happy" until 3100; any other shows
      // "happy" for 1500.
      timers = [setTimeout(() => setFace(null), last ? 3100 : 1500)];
      if (last) timers.push(setTimeout(() => setFace('happy'), 900));
    };
    addEventListener('z64done', cheer);
    return () => {
      removeEventListener('z64done', cheer);
      timers.forEach(clearTimeout);
    };
  }, [canvas]);
  return face;
}

/** How the pixel pets move: one-off animations of their canvas, and a turn that glides toward where they look. */
import { useEffect, useRef, useState } from 'react';
import { clamp, lookAt, type PetLook, type PlayPulse } from '../contract.ts';
import { petResting, pixelReducedMotion } from '../page-state.ts';

type Canvas = HTMLCanvasElement | null | undefined;

export function pixelHop(canvas: Canvas, height: number, brighten = false): void {
  if (!canvas || pixelReducedMotion()) return;
  const easing = 'cubic-bezier(.34, 1.5, .5, 1)';
  canvas.animate(
    [
      { transform: 'none', easing },
      { offset: 0.4, transform: `translateY(${-height}px)`, easing },
      { offset: 0.75, transform: 'translateY(2px) scaleY(.97)', easing },
      { transform: 'none' },
    ],
    { duration: 850 },
  );
  if (brighten) canvas.animate({ filter: ['brightness(1)', 'brightness(1.3)', 'brightness(1)'] }, { duration: 800 });
}

/** Degrees by which a wheel turn rocks a pet. */
export function rockAngle(turn: unknown): number {
  const t = clamp(Number(turn) || 0, -48, 48);
  return Math.sign(t) * Math.min(9, 3 + Math.abs(t) / 8);
}

export function pixelRock(canvas: Canvas, turn: unknown): void {
  const angle = rockAngle(turn);
  if (!canvas || !angle || pixelReducedMotion()) return;
  const easing = 'cubic-bezier(.34, 1.4, .5, 1)';
  const at = (degrees: number, offset: number) => ({ offset, transform: `rotate(${degrees}deg)`, easing });
  canvas.animate([at(0, 0), at(angle, 0.35), at(-0.35 * angle, 0.7), at(0, 1)], { duration: 620 });
}

/** Rocks the canvas once for each new wheel gesture; one from before the pet was shown is over. */
export function usePixelPlay(canvas: { current: Canvas }, pulse: PlayPulse | null | undefined): void {
  const played = useRef(pulse);
  useEffect(() => {
    if (pulse && pulse !== played.current) pixelRock(canvas.current, pulse.turn);
    played.current = pulse;
  }, [canvas, pulse]);
}

const GLIDE = 130; // ms in which two thirds of the way are done
const NEAR = 0.2; // degrees

/** The look to draw now, on its way to the target; it changes by half degrees, so that few pictures are drawn. */
export function usePixelTurn({ yaw, pitch }: PetLook): PetLook {
  const [shown, setShown] = useState(() => lookAt(yaw, pitch));
  const at = useRef({ yaw, pitch });

  useEffect(() => {
    let frame = 0;
    let before = performance.now();
    const move = (share: number) => {
      const here = at.current;
      here.yaw += (yaw - here.yaw) * share;
      here.pitch += (pitch - here.pitch) * share;
      const arrived = Math.abs(yaw - here.yaw) <= NEAR && Math.abs(pitch - here.pitch) <= NEAR;
      if (arrived) at.current = { yaw, pitch };
      const next = lookAt(at.current.yaw, at.current.pitch);
      setShown((last) => (last.yaw === next.yaw && last.pitch === next.pitch ? last : next));
      return arrived;
    };
    const step = (now: number) => {
      const share = 1 - Math.exp(-clamp(now - before, 0, 64) / GLIDE);
      before = now;
      if (!move(share)) frame = requestAnimationFrame(step);
    };
    if (at.current.yaw === yaw && at.current.pitch === pitch) return;
    if (pixelReducedMotion() || petResting()) move(1);
    else frame = requestAnimationFrame(step);
    return () => cancelAnimationFrame(frame);
  }, [yaw, pitch]);
  return shown;
}

/** What the 3D pets do by themselves or when a task is done; each pet says how it looks then. */
import { useEffect, useRef, useState } from 'react';
import { doneDetail, type PlayPulse } from '../contract.ts';
import { petRock } from '../motion.ts';
import { petResting, z3dReducedMotion } from '../page-state.ts';
import { type HourBand, lunaHour } from '../sky.ts';

const MINUTE = 60_000;
type Timer = ReturnType<typeof setTimeout>;

export function useHour(): HourBand {
  const [hour, setHour] = useState(lunaHour);
  useEffect(() => {
    const timer = setInterval(() => setHour(lunaHour()), 10 * MINUTE);
    return () => clearInterval(timer);
  }, []);
  return hour;
}

/** Now and then a short blink, or a wink in its place; none while nobody can see the pet. */
export function useBlink(winks = 1 / 6): 'blink' | 'wink' | null {
  const [blink, setBlink] = useState<'blink' | 'wink' | null>(null);
  useEffect(() => {
    let next: Timer;
    let open: Timer;
    const wait = () => {
      next = setTimeout(close, 2800 + Math.random() * 3200);
    };
    const close = () => {
      if (!petResting()) {
        const wink = Math.random() < winks;
        setBlink(wink ? 'wink' : 'blink');
        open = setTimeout(() => setBlink(null), wink ? 650 : 140);
      }
      wait();
    };
    wait();
    return () => {
      clearTimeout(next);
      clearTimeout(open);
    };
  }, [winks]);
  return blink;
}

export interface Done {
  a: number; // how strongly to answer, above 0
  dayDone: boolean;
  /** A step of the answer; the next completed task ends those that are still to come. */
  later(ms: number, step: () => void): void;
}
export function useTaskDone(answer: (done: Done) => void): void {
  const latest = useRef(answer);
  latest.current = answer;
  useEffect(() => {
    let timers: Timer[] = [];
    const hear = (event: WindowEventMap['z64done']) => {
      const { a, dayDone } = doneDetail(event);
      if (!a) return;
      timers.forEach(clearTimeout);
      timers = [];
      latest.current({ a, dayDone, later: (ms, step) => void timers.push(setTimeout(step, ms)) });
    };
    addEventListener('z64done', hear);
    return () => {
      removeEventListener('z64done', hear);
      timers.forEach(clearTimeout);
    };
  }, []);
}

const toward = (at: number, target: number) => at + Math.sign(target - at);

/** Walks one step at a time toward the target, while `walking`. */
export function useSteps(target: number, ms: number, walking: boolean, next = toward): number {
  const [at, setAt] = useState(0);
  useEffect(() => {
    if (!walking || at === target) return;
    const timer = setTimeout(() => setAt(next(at, target)), z3dReducedMotion() ? 0 : ms);
    return () => clearTimeout(timer);
  }, [at, target, ms, walking, next]);
  return at;
}

/** Each new turn of the wheel rocks the pet once, while it `plays`. */
export function useRock(stack: { current: HTMLElement | null }, pulse: PlayPulse | null | undefined, plays: boolean): void {
  const last = useRef(pulse);
  useEffect(() => {
    if (pulse && pulse !== last.current && plays) petRock(stack.current, pulse.turn);
    last.current = pulse;
  }, [stack, pulse, plays]);
}

/** The Moon in her 3D look: drawn live, painted over her photos where the graphics card can't, and in pixels without either. */
import { memo, useEffect, useRef, useState } from 'react';
import { tr } from '../../page/globals.ts';
import { useHour, useRock, useSteps, useTaskDone } from '../3d/life.ts';
import { useLive } from '../3d/use-live.ts';
import { aimAt, useView } from '../3d/view.ts';
import { type CursorLook, clamp, type PetProps } from '../contract.ts';
import { petGlow, petHop } from '../motion.ts';
import { usePetTest, z3dReducedMotion } from '../page-state.ts';
import { useWholePixels } from '../screen-pixels.ts';
import { luzDaLua } from '../sky.ts';
import { l3dSrc, preloadLuna3D } from './layers.ts';
import { L3D_HOUR } from './light.ts';
import { lunaFace } from './luna-face.ts';
import { Luna64Pet } from './luna64-pet.tsx';
import { PaintedMoon } from './painted-moon.tsx';
import { usePhase } from './use-phase.ts';

const FRAME = 105;
/**
 * Her radius as a fraction of FRAME: about 34 of the 105 pixels.
 */
const DISC = 0.3225;

/**
 * Two ways of turning meet here. With a renderer, `aim` turns her by angles; without one, the
 * cursor becomes a numbered step and each step a photo pose. Both end in `pose`, which the live
 * drawing and the painted photos share.
 */
export const Luna3DPet = memo(function Luna3DPet(properties: PetProps) {
  const { px, done = 0, total = 0, look, alert = false, playPulse } = properties;
  const { LunaGL, LUNA3D, LUNA64 } = globalThis;
  const side = (px || 6) * 15;
  const stack = useRef<HTMLSpanElement>(null);
  // The callback reads `pose`, declared further down, so it must not run before this render has
  // passed that line. It names the face to load first.
  const { canvas, edition, ratio, renderer, loading } = useLive((on) => LunaGL?.create(on, undefined, pose), FRAME, FRAME);
  useWholePixels(stack, ratio);

  const test = usePetTest();
  const moon = usePhase();
  // With ?? a held phase of 0, the new moon, still counts; the same goes for a held `night` of
  // false below.
  const phase = test.phase ?? moon;
  const hour = useHour();
  const night = test.night ?? hour === 'rest';
  const light = night ? 'rest' : hour;
  const mood = test.mood ?? properties.mood;
  const focus = mood === 'focus';
  const { cheer, joy } = useCheer(stack);

  // While she focuses or laughs she faces front, whatever the cursor does.
  const toward = focus || cheer ? null : look;
  const aim = aimAt(toward);
  const step = useSteps(photoStep(toward), 60, !renderer, nextStep);
  const turn = renderer ? '' : (TURNS[step] ?? '');
  const swoosh = useSwoosh(renderer ? 0 : step);
  const face = lunaFace({ mood, cheer, joy, turn, alert, night, hour, done, open: total - done });
  // Never empty: lunaFace returns '' only when `turn` is set.
  const pose: string = face || turn;
  const caption = useCaption(focus);

  useView(renderer, aim, `${pose} ${phase} ${light} ${ratio}`, (now) => {
    // luzDaLua is applied only for drawing; the title, the pool and data-phase use the phase as it
    // is. She tips with the turn: a yaw of 20 degrees leans her 7.5.
    renderer?.draw({ ...now, face: pose, phase: luzDaLua(phase), tint: L3D_HOUR[light], disc: DISC, lean: 0.375 * now.yaw });
  });
  useEffect(() => {
    if (!loading) preloadLuna3D();
  }, [loading]);
  useRock(stack, playPulse, true);

  const photos = Boolean(LUNA3D?.photos);
  // While loading, neither pixels nor photos show. The stack is only hidden, not removed, so the
  // canvas and its refs stay in place.
  const standIn = !renderer && !loading && !photos;
  // Looking up also raises the photo: 2 px at step 3, 4 px at step 4.
  const lift = turn[0] === 'u' ? 2 * (step - 2) : 0;
  // Negative when the box is smaller than the stack: the default 90 px gives −7, so she reaches
  // past its edges.
  const at = Math.round((side - FRAME) / 2);
  const fullness = 0.5 - 0.5 * Math.cos(2 * Math.PI * phase);
  return (
    <span className="sprite l3d" title={LUNA64 ? tr(LUNA64.phaseName(phase)) : 'Luna'} style={{ width: side, height: side }}>
      {standIn && <Luna64Pet {...properties} />}
      <span
        ref={stack}
        className="l3d-stack"
        hidden={standIn}
        data-pose={pose}
        data-phase={phase.toFixed(2)}
        data-live={renderer ? '1' : ''}
        data-yaw={Math.round(aim.yaw)}
        data-pitch={Math.round(aim.pitch)}
        style={{ width: FRAME, height: FRAME, left: at, top: at - lift }}
      >
        <span className="l3d-pool" style={{ opacity: (0.18 + 0.62 * fullness).toFixed(2) }} />
        {focus && <Layer name="swirl-back" kind="swirl-back" />}
        <canvas key={edition} ref={canvas} className={`l3d-layer${renderer ? ' l3d-moon' : ''}`} hidden={!renderer} />
        {photos && !renderer && !loading && <PaintedMoon pose={pose} phase={luzDaLua(phase)} light={light} />}
        {night && !focus && !cheer && <Layer name="fx-zz" />}
        {(face === 'joy' || face === 'yay') && <Layer name="fx-joy" />}
        {swoosh && <Layer name={`fx-swoosh-${swoosh}`} />}
        {caption && <Layer name="fx-letsfocus" />}
        {focus && <Layer name="swirl-front" kind="swirl-front" />}
        {focus && <Layer name="fx-focus" />}
        {cheer && <Layer name="fx-yay" />}
      </span>
    </span>
  );
});

const Layer = ({ name, kind = 'fx' }: { name: string; kind?: string }) => (
  <img className={`l3d-layer l3d-${kind}`} {...l3dSrc(name)} alt="" draggable={false} />
);

/** The photo poses by step: to the sides, and looking up. Looking down has no photo. */
const TURNS: Record<number, string> = { [-2]: 'l10', [-1]: 'l5', 1: 'r5', 2: 'r10', 3: 'u5', 4: 'u10' };

/**
 * Looking up wins over the sides, and down counts as level. With `up` at 0, x = 4 gives step 1 and
 * x = 5 gives step 2; an `up` of 3 is held to step 4.
 */
function photoStep(look: CursorLook | null | undefined): number {
  const up = clamp(Math.round(look?.up ?? 0), 0, 2);
  return up ? 2 + up : clamp(Math.round((look?.x ?? 0) / 3), -2, 2);
}

/** From a side to looking up the way leads over the front, and back the same way. */
function nextStep(at: number, target: number): number {
  // Steps 3 and 4 are the upward poses, and 3 borders on 0, not on 2. From 2 to 4 the way is 2, 1,
  // 0, 3, 4; from 4 to −1 it is 4, 3, 0, −1.
  const [up, wantsUp] = [at > 2, target > 2];
  if (up === wantsUp) return at + Math.sign(target - at);
  if (up) return at === 4 ? 3 : 0;
  return at === 0 ? 3 : at - Math.sign(at);
}

/** A laugh for each finished task; for the day's last one she stays glad a little longer. */
function useCheer(stack: { current: HTMLElement | null }) {
  // One state for both, so the laugh gives way to joy in a single render with no plain face
  // between. The laugh runs from 80 to 1300 ms; joy follows until 2800 ms if the day is done.
  const [state, setState] = useState({ cheer: false, joy: false });
  useTaskDone(({ a, dayDone, later }) => {
    later(60, () => petHop(stack.current, a, dayDone));
    later(80, () => setState({ cheer: true, joy: false }));
    later(1300, () => setState({ cheer: false, joy: dayDone }));
    if (!dayDone) return;
    later(2800, () => setState({ cheer: false, joy: false }));
    petGlow(stack.current, a);
  });
  return state;
}

/** The small sign at the start of a block of work. */
function useCaption(focus: boolean): boolean {
  const [read, setRead] = useState(false);
  useEffect(() => {
    if (!focus) return;
    const timer = setTimeout(() => setRead(true), 3000);
    // Leaving focus stops the timer and resets `read`, so the next block shows its sign for a full
    // 3 seconds.
    return () => {
      clearTimeout(timer);
      setRead(false);
    };
  }, [focus]);
  return focus && !read;
}

/** Movement lines while a photo turn goes outward to a side. */
function useSwoosh(step: number): 'l' | 'r' | '' {
  const [swoosh, setSwoosh] = useState<'l' | 'r' | ''>('');
  const before = useRef(step);
  const ends = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    // Steps above 2 look up and get no lines. From 0 to −1 counts as outward, from 2 to 1 doesn't.
    const outward = Math.abs(step) > Math.abs(before.current) && step <= 2;
    // Stored before the early return, so that inward steps and reduced motion also move the point
    // of comparison.
    before.current = step;
    if (!outward || z3dReducedMotion()) return;
    clearTimeout(ends.current);
    setSwoosh(step < 0 ? 'l' : 'r');
    ends.current = setTimeout(() => setSwoosh(''), 450);
  }, [step]);
  // Apart from the effect above on purpose: cleared on each step, the timer would be lost on an
  // inward step, which starts no new one, and the lines would stay.
  useEffect(() => () => clearTimeout(ends.current), []);
  return swoosh;
}

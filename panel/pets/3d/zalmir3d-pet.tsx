/** The ringed planet in its 3D look: drawn live, from photo layers where the graphics card can't, and in pixels without either. */
import { memo, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { clamp, type PetProps, z64Open } from '../contract.ts';
import { petGlow, petHop } from '../motion.ts';
import { usePetTest, z3dReducedMotion } from '../page-state.ts';
import { Zalmir64Pet } from '../pixel/zalmir64-pet.tsx';
import { useWholePixels } from '../screen-pixels.ts';
import { z3dCells, z3dPose, z3dRows, z3dTurns } from './images.ts';
import { useBlink, useHour, useRock, useSteps, useTaskDone } from './life.ts';
import { Photo, ZalmirPhotos } from './photos.tsx';
import { preloadZalmir3D } from './preload.ts';
import { useLive } from './use-live.ts';
import { aimAt, useView } from './view.ts';
import { zalmirFace } from './zalmir-face.ts';

/**
 * Face, lit count and look are worked out once here and feed both ways of drawing: the renderer
 * gets them as draw inputs, the photos as layer names. Photos already stand in while the renderer
 * loads, but the pixel pet waits until loading has ended without one.
 */
export const Zalmir3DPet = memo(function Zalmir3DPet(properties: PetProps) {
  const { px, done = 0, total = 0, look, alert = false, playPulse } = properties;
  const { ZalmirGL, ZALMIR3D } = globalThis;
  // A `px` of 0 or none counts as 6: side 90, width 108 and height 87, unless ZALMIR3D sets its
  // own width or aspect.
  const side = (px || 6) * 15;
  const width = ZALMIR3D?.width || Math.round(side * 1.2);
  const height = Math.round(width * (ZALMIR3D?.aspect ?? 0.8046));

  const stack = useRef<HTMLSpanElement>(null);
  // `face` is declared further down, which works only because useLive calls this function in a
  // layout effect, after the whole render has run. Calling it during render would throw.
  const { canvas, edition, ratio, renderer, loading } = useLive((on) => ZalmirGL?.create(on, undefined, face), width, height);
  useWholePixels(stack, ratio);
  const test = usePetTest();
  const mood = test.mood ?? properties.mood;
  const focus = mood === 'focus';
  const hour = useHour();
  const blink = useBlink();
  const { cheer, sweep } = useCheer(stack);
  const cells = renderer ? (ZalmirGL?.CELLS ?? 0) : z3dCells();
  const { shown, fresh } = useLights(Math.min(cells, z64Open(done, total)));
  // A sweep of 0 is a real value, the ring gone dark, so `??` must not become `||`.
  const lit = sweep ?? shown;

  const toward = focus || cheer ? null : look;
  const aim = aimAt(toward);
  // Whole steps choose a photo pose; the live pet turns smoothly through `aim` instead, so both
  // counts matter only without a renderer.
  const turn = useSteps(clamp(Math.round(toward?.x ?? 0), -6, 6), 60, !renderer);
  const lean = useSteps(clamp(Math.round(toward?.up ?? 0), -1, 3), 70, !renderer);
  const pose = renderer ? 'neutral' : poseAt(turn, lean);

  const settled = zalmirFace({ mood, cheer, alert, night: test.night ?? hour === 'rest', hour, done, open: total - done });
  const front = pose === 'neutral' || focus ? settled : pose; // the turned photos wear the neutral face
  // A blink replaces only the neutral face, so a smile or a turned photo is never interrupted.
  const face: string = front === 'neutral' ? (blink ?? front) : front;

  // The string has to name what changes the picture outside a turn or flare. `ratio` is in it
  // because resizing a canvas empties it. The head tips with the turn: a yaw of 20 degrees gives a
  // lean of 6.
  const view = useView(renderer, aim, `${face} ${lit} ${focus} ${ratio}`, (now) => {
    if (!renderer?.draw({ ...now, face, lit, fresh, focus, radius: 0.293, lean: 0.3 * now.yaw })) return;
    if (stack.current) stack.current.dataset.view = now.yaw.toFixed(1);
  });
  useLayoutEffect(() => {
    if (renderer && fresh >= 0) view.flare();
  }, [renderer, fresh, view]);
  useEffect(() => {
    if (!loading) preloadZalmir3D();
  }, [loading]);
  useRock(stack, playPulse, !focus);

  const photos = Boolean(ZALMIR3D?.photos);
  return (
    <span className={`sprite z3d${focus ? ' focus' : ''}`} style={{ width: side, height: side }}>
      {!renderer && !loading && !photos && <Zalmir64Pet {...properties} />}
      <span
        ref={stack}
        className="z3d-stack"
        data-live={renderer ? '1' : ''}
        data-face={face}
        data-yaw={aim.yaw}
        data-pitch={aim.pitch}
        data-lit={lit}
        data-cells={cells}
        style={{ width, height, left: Math.round((side - width) / 2), top: Math.round((side - height) / 2) - (renderer ? 0 : 2 * lean) }}
      >
        <canvas key={edition} ref={canvas} className="z3d-layer z3d-live" hidden={!renderer} />
        {photos && !renderer && <ZalmirPhotos pose={pose} face={face} focus={focus} lit={lit} fresh={fresh} staying={!loading} />}
        {renderer && focus && <Photo place="fx" name="fx-focus" />}
      </span>
    </span>
  );
});

/**
 * Steps are counted from the middle entry of each list. With 'neutral' at index 3, a turn of -2
 * takes index 1, while -5 falls off the list and gives 'neutral' again.
 */
function poseAt(turn: number, lean: number): string {
  const [turns, rows] = [z3dTurns(), z3dRows()];
  return z3dPose(turns[turns.indexOf('neutral') + turn] ?? 'neutral', rows[rows.indexOf('') + lean] ?? '');
}

/** The lights on the ring follow the open tasks one at a time; the one that changed last is fresh for a moment. */
function useLights(target: number): { shown: number; fresh: number } {
  const [lights, setLights] = useState({ shown: 0, fresh: -1 });
  const { shown, fresh } = lights;
  useEffect(() => {
    if (shown === target) return;
    const next = shown + Math.sign(target - shown);
    // Capsules count from 0, so the lower number is the one that changed: going from 2 to 3 lights
    // capsule 2, and going from 3 to 2 puts out the same one.
    const step = () => setLights({ shown: next, fresh: Math.min(shown, next) });
    // If the target moves before the timer fires, the cleanup drops that step and the next starts
    // from what is shown now.
    const timer = setTimeout(step, z3dReducedMotion() ? 0 : next > shown ? 130 : 60);
    return () => clearTimeout(timer);
  }, [shown, target]);
  useEffect(() => {
    if (fresh < 0) return;
    // As long as the flare in turning.ts lasts; clearing `fresh` sooner would cut it off.
    const timer = setTimeout(() => setLights((lights) => ({ ...lights, fresh: -1 })), 900);
    return () => clearTimeout(timer);
  }, [fresh]);
  return lights;
}

/** A smile and a hop for each finished task; for the day's last one the ring lights up all around and goes out. */
function useCheer(stack: { current: HTMLElement | null }) {
  const [cheer, setCheer] = useState(false);
  const [sweep, setSweep] = useState<number | null>(null);
  useTaskDone(({ a, dayDone, later }) => {
    // Drops what an earlier sweep left behind, so the ring shows the real count again.
    setSweep(null);
    later(60, () => petHop(stack.current, a, dayDone));
    later(80, () => setCheer(true));
    later(dayDone ? 2600 : 1300, () => setCheer(false));
    if (!dayDone || z3dReducedMotion()) return;
    petGlow(stack.current, a);
    const cells = globalThis.ZalmirGL?.CELLS ?? 6;
    // With six cells the count reaches 1 at about 493 ms and 6 at 860, stays full until 1135, then
    // falls to 0 by about 1456. The null at 1570 hands the ring back to useLights, so it must come
    // last.
    for (let i = 1; i <= cells; i++) later(420 + (i * 440) / cells, () => setSweep(i));
    for (let i = 1; i <= cells; i++) later(1135 + ((i - 1) * 385) / cells, () => setSweep(cells - i));
    later(1570, () => setSweep(null));
  });
  return { cheer, sweep };
}

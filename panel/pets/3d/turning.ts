/** Where a live pet looks and how brightly its newest light flares. Asks for a frame at each step, and for none once it is still. */
const GLIDE = 110; // ms in which two thirds of the way are done
const NEAR = 0.05; // degrees
const FLARE = 900; // ms

export interface ViewState {
  yaw: number;
  pitch: number;
  flash: number; // of a fresh light, 1 to 0
}
export type View = ReturnType<typeof createView>;

export function createView(draw: (now: ViewState) => void, reducedMotion: () => boolean) {
  const view = { yaw: 0, pitch: 0, flash: 0 };
  let target = { yaw: 0, pitch: 0 };
  let flareFrom: number | null = null;
  let frame = 0;
  let before = 0;

  const turned = () => view.yaw === target.yaw && view.pitch === target.pitch;
  const step = (now: number) => {
    const share = 1 - Math.exp(-Math.min(64, Math.max(0, now - before)) / GLIDE);
    before = now;
    view.yaw += (target.yaw - view.yaw) * share;
    view.pitch += (target.pitch - view.pitch) * share;
    if (Math.abs(target.yaw - view.yaw) <= NEAR && Math.abs(target.pitch - view.pitch) <= NEAR) Object.assign(view, target);
    if (flareFrom !== null) view.flash = Math.min(1, Math.max(0, 1 - (now - flareFrom) / FLARE));
    if (!view.flash) flareFrom = null;
    draw(view);
    frame = turned() && flareFrom === null ? 0 : requestAnimationFrame(step);
  };
  const wake = () => {
    if (frame) return;
    before = performance.now();
    frame = requestAnimationFrame(step);
  };

  return {
    now: view as Readonly<ViewState>,
    aim(yaw: number, pitch: number) {
      target = { yaw, pitch };
      if (turned()) return;
      if (!reducedMotion()) return wake();
      Object.assign(view, target);
      draw(view);
    },
    /** A light came on or went out: it flares once. */
    flare() {
      if (reducedMotion()) return;
      view.flash = 1;
      flareFrom = performance.now();
      wake();
    },
    stop() {
      cancelAnimationFrame(frame);
      frame = 0;
      flareFrom = null;
      view.flash = 0;
    },
  };
}

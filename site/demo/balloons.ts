/** Where the balloons stand over the pet, and how a mouse moves the pet about the desk. */
const NARROW = 721;
/**
 * When `low` exceeds `high`, as on a desk narrower than its balloon, `low` wins.
 */
const clamp = (value: number, low: number, high: number) => Math.max(low, Math.min(value, high));

export function placeBalloons(desk: HTMLElement, dock: HTMLElement, balloons: HTMLElement[]): void {
  const narrow = innerWidth < NARROW;
  // Drops the place a drag has left, before the dock is measured.
  if (narrow) dock.removeAttribute('style');
  const middle = dock.offsetLeft + dock.offsetWidth / 2;
  for (const balloon of balloons) {
    balloon.removeAttribute('style');
    if (narrow) continue; // the style sheet places them across the desk
    // A hidden balloon measures 0, so 240 stands in for its width.
    const width = balloon.offsetWidth || 240;
    // With the pet's middle at 500, a width of 240 and a desk of 600, 430 is cut to 352. The tail
    // then sits at 500 - 352 - 7 = 141, still under the pet.
    const left = clamp(middle - 70, 8, desk.clientWidth - width - 8);
    Object.assign(balloon.style, { left: `${left}px`, bottom: `${desk.clientHeight - dock.offsetTop + 6}px` });
    balloon.style.setProperty('--tail', `${clamp(middle - left - 7, 14, width - 28)}px`);
  }
}

const SLIP = 5; // px that a click may move
const EDGE = 6;
const TASKBAR = 40;

/** Gives a question to ask at the click that follows: did this press move the pet? */
export function watchDrag(
  desk: HTMLElement,
  dock: HTMLElement,
  handle: HTMLElement,
  moved: () => void,
  dropped: () => void,
): () => boolean {
  let from: { x: number; y: number; right: number; bottom: number } | null = null;
  let dragged = false;

  handle.addEventListener('pointerdown', (event) => {
    dragged = false;
    if (event.pointerType !== 'mouse' || event.button !== 0) return;
    // The dock is placed by its right and bottom, so the start is kept as distances from those
    // edges.
    const right = desk.clientWidth - dock.offsetLeft - dock.offsetWidth;
    const bottom = desk.clientHeight - dock.offsetTop - dock.offsetHeight;
    from = { x: event.clientX, y: event.clientY, right, bottom };
    // Keeps the moves coming when the mouse outruns the pet.
    handle.setPointerCapture(event.pointerId);
  });
  handle.addEventListener('pointermove', ({ clientX, clientY }) => {
    if (!from) return;
    const [dx, dy] = [clientX - from.x, clientY - from.y];
    // A move of (3, 3) is 4.2 px and stays a click; (3, 4) is 5 and starts a drag. Once begun,
    // coming back near the start doesn't undo it.
    if (!dragged && Math.hypot(dx, dy) < SLIP) return;
    dragged = true;
    dock.classList.add('dragging');
    // Moving right makes the distance from the right edge smaller, hence the minus.
    const right = clamp(from.right - dx, EDGE, desk.clientWidth - dock.offsetWidth - EDGE);
    const bottom = clamp(from.bottom - dy, TASKBAR, desk.clientHeight - dock.offsetHeight - EDGE);
    Object.assign(dock.style, { right: `${right}px`, bottom: `${bottom}px` });
    moved();
  });
  const end = () => {
    // Presses that began no drag, such as touch, end here too. `dragged` stays set, since the
    // click comes after pointerup.
    if (!from) return;
    from = null;
    dock.classList.remove('dragging');
    if (dragged) dropped();
  };
  handle.addEventListener('pointerup', end);
  handle.addEventListener('pointercancel', end);

  return () => {
    const was = dragged;
    // Asking clears the answer, so a later click from the keyboard isn't taken for a drag.
    dragged = false;
    return was;
  };
}

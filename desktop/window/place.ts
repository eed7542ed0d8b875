/** The pet's place on the screen: kept in the settings, moved by the person's hand. */
import type { App } from '../app/app.ts';
import type { Point } from '../bridge/records/page.ts';
import { errorText } from '../files/error-text.ts';
import { clampPetAnchor, FULL, fitToScreen, isPoint, layoutForAnchor, positionForSize, type Size, SMALL } from './geometry.ts';

export function createPlace(app: App) {
  const displays = () => app.shell.displays();
  let petAnchor: Point | null = null; // as the person left it, also while its screen is away
  let toldLayout = '';
  let winFull = app.platform !== 'linux' || app.shot; // always, but on Linux
  let drag: { from: Point; anchor: Point; size: Size } | null = null;

  /** On one of the screens that there are now: the pet goes home when its own is back. */
  function currentPetAnchor(): Point {
    if (!petAnchor) {
      const { x, y } = app.settings.read().pet_anchor ?? {};
      petAnchor = { x: Number(x ?? Number.NaN), y: Number(y ?? Number.NaN) };
    }
    return clampPetAnchor(petAnchor, displays());
  }
  const petLayout = () => layoutForAnchor(currentPetAnchor(), displays());
  const boundsFor = (size: Size) => positionForSize(size, currentPetAnchor(), displays());
  /** Where the window belongs now, and no larger than the pet's screen: the panel's tabs are at its edge. */
  const ownBounds = () => fitToScreen(boundsFor(winFull ? FULL : SMALL), currentPetAnchor(), displays());

  function notifyPetLayout() {
    if (!app.win) return;
    const layout = petLayout();
    const words = `${layout.horizontal} ${layout.vertical}`;
    if (words === toldLayout) return;
    toldLayout = words;
    app.push('pet-layout', layout);
  }

  function persistPetAnchor() {
    if (!isPoint(petAnchor)) return;
    try {
      app.settings.write({ ...app.settings.read(), pet_anchor: { ...petAnchor } });
    } catch (e) {
      app.log('pet position save ERRO', errorText(e));
    }
  }

  /**
   * On Linux no click passes through a window, so a closed panel leaves a small one. Its size follows the panel's state
   * alone: measuring what the page shows and resizing by that would swing between the two for ever.
   */
  function applyPanelBounds(force = false) {
    if (!app.win || app.platform !== 'linux' || (winFull === app.panelOpen && !force)) return;
    winFull = app.panelOpen;
    const b = ownBounds();
    app.log('window bounds ->', winFull ? 'full' : 'small', { x: b.x, y: b.y, w: b.width, h: b.height });
    app.win.setBounds(b);
  }

  return {
    currentPetAnchor,
    petLayout,
    ownBounds,
    notifyPetLayout,
    applyPanelBounds,
    dragging: () => !!drag,
    /** Whether a drag began: it owns the mouse until its end. */
    dragStart(at: Point): boolean {
      if (!app.win || !isPoint(at)) return false;
      drag = { from: at, anchor: currentPetAnchor(), size: ownBounds() };
      app.win.ignoreMouse(false);
      return true;
    },
    dragMove(at: Point) {
      if (!app.win || !drag || !isPoint(at)) return;
      const { from, anchor } = drag;
      petAnchor = clampPetAnchor({ x: anchor.x + at.x - from.x, y: anchor.y + at.y - from.y }, displays());
      // a window that changes its size flickers; but Linux pushes back one that leaves the screen, and the pet with it
      app.win.setBounds(app.platform === 'linux' ? ownBounds() : boundsFor(drag.size));
      notifyPetLayout();
    },
    dragEnd() {
      if (!drag) return;
      drag = null;
      app.win?.setBounds(ownBounds());
      persistPetAnchor();
      app.log('pet position', petAnchor);
    },
  };
}
export type Place = ReturnType<typeof createPlace>;

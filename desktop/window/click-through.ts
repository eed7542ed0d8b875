/** Outside the pet and its panel, clicks belong to whatever lies below the window. */
import type { App } from '../app/app.ts';
import type { PetRegion, Point } from '../bridge/records/page.ts';
import { errorText } from '../files/error-text.ts';
import type { Place } from './place.ts';

export function createClickThrough(app: App, place: Place) {
  const trace = app.env.PEVANTO_DIAG_INPUT === '1' ? app.log : () => {};
  let region: PetRegion = { x: 0, y: 0, w: 0, h: 0 };
  let passes: boolean | undefined; // as the window was last told
  let watching = false;
  let sent: Point | null = null;

  /** Only a change is told on: this runs eight times a second. */
  function poll() {
    if (!app.win?.isVisible() || place.dragging()) return; // before there is a window, the host may not know its screens
    const cursor = app.shell.cursor();
    if (!cursor) return;
    const window = app.win.getBounds();
    const at = { x: cursor.x - window.x, y: cursor.y - window.y };
    if (watching && !app.shot && (sent?.x !== at.x || sent.y !== at.y)) {
      sent = at;
      app.push('pet-cursor', at);
    }
    const inside = at.x >= region.x && at.x <= region.x + region.w && at.y >= region.y && at.y <= region.y + region.h;
    const wanted = region.w > 0 && !inside;
    if (wanted === passes) return;
    passes = wanted;
    trace('click-through', wanted, cursor, at, region);
    try {
      app.win.ignoreMouse(wanted);
    } catch (e) {
      app.log('click-through ERRO', errorText(e));
    }
  }

  return {
    start() {
      if (app.platform !== 'linux') setInterval(poll, 120);
    },
    /** The next poll tells the window anew. */
    forget() {
      passes = undefined;
    },
    takesMouse() {
      passes = false;
    },
    setRegion(next: PetRegion) {
      if (!next) return;
      if (JSON.stringify(next) !== JSON.stringify(region)) trace('region', next);
      region = next;
    },
    watchCursor(on: boolean) {
      watching = on;
      sent = null;
    },
  };
}

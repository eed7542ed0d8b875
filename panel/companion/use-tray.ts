/** The tray shows the chosen pet; the main pet in pixels also how much is open. */
import { useEffect } from 'react';
import type { TrayIconSet } from '../../desktop/bridge/records/page.ts';
import { brain } from '../page/globals.ts';
import { luna3DTrayPNG, zalmir3DTrayPNG } from '../pets/3d/tray.ts';
import type { PetKind } from '../pets/contract.ts';
import type {} from '../pets/globals.ts';
import { pageStands } from '../pets/page-stands.ts';
import { luzDaLua } from '../pets/sky.ts';

type Picture = string | TrayIconSet | null | undefined;
const PICTURES: { [K in PetKind]?: (open: number) => Picture | Promise<Picture> } = {
  pevanto: (open) => globalThis.ZALMIR64?.trayIcons(open),
  pevanto3d: zalmir3DTrayPNG,
  luna3d: luna3DTrayPNG,
  luna: () => globalThis.LUNA64?.composePNG(luzDaLua(globalThis.LUNA64.phaseFraction())),
};
const MOST_LIGHTS = 12;
const MOON_MOVES = 6 * 3_600_000;

export function useTray(kind: PetKind, openCount: number): void {
  const lights = kind === 'pevanto' ? Math.min(MOST_LIGHTS, openCount) : 0;
  useEffect(() => {
    const { setTrayIcon } = brain;
    if (!setTrayIcon) return;
    let stopped = false;
    const send = async () => {
      await pageStands(); // a second picture of the pet takes as long as the pet itself
      const picture = stopped ? null : await PICTURES[kind]?.(lights);
      if (picture && !stopped) setTrayIcon(picture);
    };
    send();
    const again = kind.startsWith('luna') ? setInterval(send, MOON_MOVES) : undefined;
    return () => {
      stopped = true;
      clearInterval(again);
    };
  }, [kind, lights]);
}

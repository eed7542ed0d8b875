/**
 * A browser's window is never see-through: it is cut to what the page shows. Things may still be moving, so it looks
 * again for a while. A pet that hops keeps the room that it hops in until it stands.
 */
import { outline, solidPixels } from './outline.ts';
import type { Bounds } from './shell.ts';

const LOOKS_AGAIN_AFTER = [120, 250, 500, 1000];

interface CutterOptions {
  visible: () => boolean;
  picture: () => Promise<Buffer>;
  width: () => number; // of the window
  cutTo: (parts: Bounds[]) => Promise<void>;
}

export function createCutter({ visible, picture, width, cutTo }: CutterOptions) {
  let turn = 0; // of the latest call, which ends the ones before
  let next: NodeJS.Timeout | undefined;

  return {
    async cut(): Promise<void> {
      clearTimeout(next);
      const own = ++turn;
      let seen: ReturnType<typeof solidPixels> | undefined;
      async function look([wait, ...more]: number[]): Promise<void> {
        if (!visible()) return cutTo([]);
        const png = await picture();
        if (own !== turn || !visible()) return;
        const now = solidPixels(png);
        if (wait && seen?.width === now.width) for (let i = 0; i < seen.solid.length; i++) now.solid[i]! |= seen.solid[i]!;
        seen = now;
        await cutTo(outline(now, width() / now.width));
        if (wait) next = setTimeout(() => look(more).catch(() => {}), wait);
      }
      await look(LOOKS_AGAIN_AFTER);
    },
    stop: () => clearTimeout(next),
  };
}

/** What the page may count by itself, and nothing else. */
import type { Context, RequestHandlers } from './context.ts';

const named = (prefix: string, names: string) => names.split(' ').map((name) => prefix + name);
export const RENDERER_COUNTS = new Set([
  ...named('done_', 'box row menu focus'),
  ...named('tab_', 'hoje despejar revisar ajustes'),
  ...named('', 'day_complete palette_used sprint_started sprint_finished tour_done tour_skipped'),
  ...named('ring_', 'hide dump mic focus today join gear'),
  ...named('sec_', 'appearance calendar feedback help phone privacy release'),
  ...named('look_', 'pevanto_3d pevanto_pixel luna_3d luna_pixel'),
]);

export function countRequests({ count }: Context) {
  return {
    count(name) {
      if (RENDERER_COUNTS.has(name)) count(name);
    },
    'note-see-all': () => count('see_all_used'),
  } satisfies Partial<RequestHandlers>;
}

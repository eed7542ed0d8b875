/** The unsent dump is kept in browser storage: neither a reload, an update nor a change of the pet's look loses it. */
import type { Place } from './routes.ts';
import type { State } from './state.ts';
import { forget, read, write } from './storage.ts';

const KEY = 'zalmir.draft';

export function keepDraft(place: State<Place>): void {
  let kept = read(KEY) ?? '';
  place.set({ draft: kept });
  place.subscribe(() => {
    const { draft } = place.get();
    if (draft === kept) return;
    kept = draft;
    if (draft) write(KEY, draft);
    else forget(KEY);
  });
}

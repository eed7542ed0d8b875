/** Where the panel stands: open or closed, its tab, and what a tab was asked to show. */
import { countUse } from './day-texts.ts';
import type { State } from './state.ts';
import { takeKept } from './storage.ts';

export type View = 'now' | 'capture' | 'commitments' | 'settings';
export type SettingsArea = 'menu' | 'appearance' | 'calendar' | 'privacy' | 'phone' | 'release' | 'help' | 'feedback';

export interface Place {
  open: boolean;
  view: View;
  shown: number; // grows whenever somebody goes to a tab, also to the one they are on
  area: SettingsArea;
  task: string; // one that Hoje is to bring into view
  palette: boolean;
  draft: string; // the unsent dump: it outlives its tab
  listen: number; // grows when Despejar is to switch its microphone on; 0 once used
  disclosure: boolean; // phone: the Accessibility disclosure
}

const FIRST_PLACE: Place = {
  open: false,
  view: 'now',
  shown: 0,
  area: 'menu',
  task: '',
  palette: false,
  draft: '',
  listen: 0,
  disclosure: false,
};

/** A change of language loads the page again; the person stays in the area where they made it. */
export function firstPlace(mobile: boolean): Place {
  const area = takeKept<SettingsArea>('area');
  return area ? { ...FIRST_PLACE, open: true, view: 'settings', area } : { ...FIRST_PLACE, open: mobile };
}

export type Routes = ReturnType<typeof createRoutes>;

/** Whether somebody has this tab before them. */
export const sees = (place: State<Place>, view: View) => place.get().open && place.get().view === view;

interface RoutesOptions {
  place: State<Place>;
  mobile: boolean;
  /** Whether a dump that was too big for the day waits for the person's choice. */
  choiceWaits: () => boolean;
  recordOverPet: () => void;
}

export function createRoutes({ place, mobile, choiceWaits, recordOverPet }: RoutesOptions) {
  const routes = {
    /** On the tab that was last open, unless Hoje has something to ask. */
    open: () => place.set({ open: true, ...(choiceWaits() && { view: 'now' }) }),
    /** The phone's panel is the whole screen: it never closes. */
    close: () => place.set({ open: mobile }),
    toggle: () => (place.get().open ? routes.close() : routes.open()),
    show: (view: View) => place.set({ open: true, view, shown: place.get().shown + 1 }),
    showArea: (area: SettingsArea) => place.set({ open: true, view: 'settings', area }),
    showTask: (id: string) => place.set({ open: true, view: 'now', task: id }),
    taskShown: () => place.set({ task: '' }),
    /** The palette lies over whatever the panel shows. */
    palette(on = !place.get().palette) {
      if (on) countUse('palette_used');
      place.set({ open: true, palette: on });
    },
    /** Despejar with its microphone on. */
    listen: () => place.set({ open: true, view: 'capture', listen: place.get().listen + 1 }),
    /** A recording over the pet, without the panel. */
    speakNow() {
      routes.close();
      recordOverPet();
    },
    /** New words go under what is being typed. */
    addWords(text: string) {
      const typed = place.get().draft.trimEnd();
      place.set({ draft: typed ? `${typed}\n${text}` : text });
    },
    /** Words that weren't organised come back, and are shown. */
    returnWords(text: string) {
      routes.addWords(text);
      routes.show('capture');
    },
  };
  return routes;
}

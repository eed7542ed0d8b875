/** Which pet, in which look, and the colours that go with them. */
import type { PetKind } from '../pets/contract.ts';
import type { BalloonLeader, PetChoice } from './companion-props.ts';
import { outside } from './globals.ts';
import { createState, type State } from './state.ts';
import { read, write } from './storage.ts';
import type { Tweaks } from './tweaks.ts';

export const PET_THEME_ACCENTS: Record<PetChoice, string> = { pevanto: '#e8b24e', luna: '#aaa8e8' };
export type Theme = 'light' | 'dark';

export interface Preferences {
  pet: PetChoice;
  leader: BalloonLeader;
  tips: boolean;
  systemTheme: Theme;
}
export interface Look {
  kind: PetKind;
  pet3d: boolean;
  pixelWish: boolean; // what the person chose, also where a 3D look can't be shown
  theme: Theme;
  themeMode: Tweaks['theme'];
  follows: boolean; // the colours follow the pet
  accent: string;
}

/**
 * Names the tweak that holds this pet's look. Each pet has its own, so `lookOf` reads and
 * `choosePet` writes through this one mapping.
 */
const styleOf = (pet: PetChoice) => (pet === 'luna' ? 'lunaStyle' : 'zalmirStyle');

export function lookOf({ pet, systemTheme }: Preferences, tweaks: Tweaks): Look {
  const pixelWish = tweaks[styleOf(pet)] === 'pixel';
  // Any style but 'pixel' counts as a wish for 3D, granted only if that pet's 3D global is set.
  // Without it `pet3d` is false while `pixelWish` stays false too, and `kind` is plain 'luna'
  // rather than 'luna3d'.
  const pet3d = !pixelWish && Boolean(pet === 'luna' ? outside.LUNA3D : outside.ZALMIR3D);
  const themeMode = ['system', 'light', 'dark'].includes(tweaks.theme) ? tweaks.theme : 'dark';
  // Only an explicit false stops the following. Then an empty `tweaks.accent` falls back to
  // pevanto's colour, even for luna.
  const follows = tweaks.followPetTheme !== false;
  return {
    kind: pet3d ? `${pet}3d` : pet,
    pet3d,
    pixelWish,
    theme: themeMode === 'system' ? systemTheme : themeMode,
    themeMode,
    follows,
    accent: follows ? PET_THEME_ACCENTS[pet] : tweaks.accent || PET_THEME_ACCENTS.pevanto,
  };
}

export function createPreferences(tweaks: State<Tweaks>) {
  const light = matchLight();
  // A stored value that isn't a number counts as 0. Without a stored 'on' or 'off', tips show
  // while this is below 5: counts 0 to 4, the first five starts.
  const opens = Number(read('zalmir.opens', '0')) || 0;
  const tips = read('zalmir.tips');
  const leader = read('zalmir.balloon');
  const state = createState<Preferences>({
    pet: read('zalmir.pet') === 'luna' ? 'luna' : 'pevanto',
    leader: leader === 'task' || leader === 'meeting' ? leader : 'smart',
    tips: tips === 'on' || (tips !== 'off' && opens < 5),
    systemTheme: light?.matches ? 'light' : 'dark',
  });
  // Stored after `tips` was decided from the old count, so this start doesn't count against
  // itself.
  write('zalmir.opens', String(opens + 1));
  light?.addEventListener('change', () => state.set({ systemTheme: light.matches ? 'light' : 'dark' }));

  return {
    get: state.get,
    subscribe: state.subscribe,
    /** The look goes along: who left a pixel pet meets a pixel pet. */
    choosePet(choice: string) {
      const pet: PetChoice = choice === 'luna' ? 'luna' : 'pevanto';
      const before = state.get().pet;
      // Going from a pixel pevanto to luna sets `lunaStyle` to 'pixel', replacing luna's earlier
      // style. Choosing the same pet again leaves the tweaks alone.
      if (pet !== before) tweaks.set({ [styleOf(pet)]: tweaks.get()[styleOf(before)] === 'pixel' ? 'pixel' : '3d' });
      state.set({ pet });
      write('zalmir.pet', pet);
    },
    chooseBalloon(leader: BalloonLeader) {
      state.set({ leader });
      write('zalmir.balloon', leader);
    },
    setTips(tips: boolean) {
      state.set({ tips });
      write('zalmir.tips', tips ? 'on' : 'off');
    },
  };
}

/**
 * On null the system theme is taken as dark and no change is listened for.
 */
function matchLight(): MediaQueryList | null {
  try {
    return matchMedia('(prefers-color-scheme: light)');
  } catch {
    return null;
  }
}

/** Display preferences that the page keeps in its own storage. */
import { createState, type State } from './state.ts';
import { read, write } from './storage.ts';

export interface Tweaks {
  accent: string;
  followPetTheme: boolean;
  crackle: boolean;
  reward: number; // 0 to 10
  theme: 'system' | 'light' | 'dark';
  zalmirStyle: '3d' | 'pixel';
  lunaStyle: '3d' | 'pixel';
  ringMic: 'here' | 'panel';
}

export const TWEAK_DEFAULTS: Tweaks = {
  accent: '#9a78c8',
  followPetTheme: true,
  crackle: true,
  reward: 10,
  theme: 'dark',
  zalmirStyle: '3d',
  lunaStyle: '3d',
  ringMic: 'here',
};

export function loadTweaks(defaults: Tweaks): Tweaks {
  try {
    const stored: unknown = JSON.parse(read('zalmir.tweaks') ?? '{}');
    return stored && typeof stored === 'object' && !Array.isArray(stored) ? { ...defaults, ...stored } : defaults;
  } catch {
    return defaults;
  }
}

/** Every change is written whole, so that keys of another version stay. */
export function createTweaks(): State<Tweaks> {
  const state = createState(loadTweaks(TWEAK_DEFAULTS));
  return {
    ...state,
    set(edits) {
      state.set(edits);
      write('zalmir.tweaks', JSON.stringify(state.get()));
    },
  };
}

/*
 * Checks how settings are read from storage, changed, written back and turned into a look.
 * `createTweaks` holds the style record, `createPreferences` works on top of it, and `lookOf`
 * joins both. Storage is a `Map` behind a stubbed `localStorage`, so a test can plant a value
 * first and read what was written afterwards.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { createPreferences, lookOf } from '../../panel/page/look.ts';
import { createTweaks, TWEAK_DEFAULTS } from '../../panel/page/tweaks.ts';

let kept: Map<string, string>;
beforeEach(() => {
  kept = new Map();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
  });
});

// The first three are valid JSON but no plain record; the last does not parse at all.
test.each([['[]'], ['null'], ['7'], ['{']])('a stored record of %s gives the defaults', (stored) => {
  kept.set('zalmir.tweaks', stored);
  expect(createTweaks().get()).toEqual(TWEAK_DEFAULTS);
});

test('a change is written whole and keeps what another version stored', () => {
  kept.set('zalmir.tweaks', '{"theme":"light","extra":1}');
  const tweaks = createTweaks();
  tweaks.set({ accent: '#4fa6a0' });
  // The second change must not undo the first, and `extra`, which has no default here, must
  // survive both.
  tweaks.set({ followPetTheme: false });
  const stored = { ...TWEAK_DEFAULTS, theme: 'light', extra: 1, accent: '#4fa6a0', followPetTheme: false };
  expect(JSON.parse(kept.get('zalmir.tweaks')!)).toEqual(stored);
  expect(lookOf(createPreferences(tweaks).get(), tweaks.get())).toMatchObject({ theme: 'light', accent: '#4fa6a0', follows: false });
});

test('a chosen pet takes the look of the one before', () => {
  kept.set('zalmir.tweaks', '{"zalmirStyle":"pixel"}');
  const tweaks = createTweaks();
  const preferences = createPreferences(tweaks);
  preferences.choosePet('luna');
  expect([tweaks.get().lunaStyle, kept.get('zalmir.pet')]).toEqual(['pixel', 'luna']);
  expect(lookOf(preferences.get(), tweaks.get())).toMatchObject({ kind: 'luna', accent: '#aaa8e8', theme: 'dark' });
});

// The stored count is the one before this opening: 4 makes this the fifth, which still shows tips,
// and 5 the sixth, which doesn't. An explicit choice beats the count.
test.each([
  ['4', undefined, true],
  ['5', undefined, false],
  ['5', 'on', true],
  ['0', 'off', false],
])('hover tips after %s openings, set to %s: %s', (opens, tips, shown) => {
  kept.set('zalmir.opens', opens);
  if (tips) kept.set('zalmir.tips', tips);
  expect(createPreferences(createTweaks()).get().tips).toBe(shown);
  expect(kept.get('zalmir.opens')).toBe(String(Number(opens) + 1));
});

test('without storage everything has its default', () => {
  // With the global undefined, calling a method on it throws, and that must not reach the caller.
  vi.stubGlobal('localStorage', undefined);
  expect(createPreferences(createTweaks()).get()).toEqual({ pet: 'pevanto', leader: 'smart', tips: true, systemTheme: 'dark' });
});

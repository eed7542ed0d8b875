/*
 * Checks how time on marked sites adds up to a warning, and how the site list and the minute limit
 * are cleaned. The helper aWatch gives the detector a clock of its own and feeds it an observation
 * for every two seconds, so hours pass at once. A warning comes out of ingest only if the onDrift
 * callback allows it.
 */
import { expect, test } from 'vitest';
import {
  FocusDriftDetector,
  normalizeMinutes,
  normalizeSites,
  SITE_CATALOG,
  safeSite,
  siteLabel,
} from '../../../desktop/focus/focus-sentinel.ts';

test('the marked sites and the limit, whatever the settings hold', () => {
  // Every plain object inherits toString, so a careless lookup by name would take it for a site.
  expect([safeSite('YouTube'), safeSite('toString'), siteLabel('x'), siteLabel('')]).toEqual(['youtube', '', 'X (Twitter)', '']);
  // Missing settings get the default sites, but an empty list is a choice and stays empty.
  expect(normalizeSites(undefined)).toEqual(['youtube', 'instagram', 'tiktok', 'reddit', 'x', 'facebook']);
  expect(normalizeSites([])).toEqual([]);
  // The result follows the catalogue's order, not the input's, and drops unknown names and
  // repeats.
  expect(normalizeSites(['reddit', 'YOUTUBE', 'elsewhere', 'reddit'])).toEqual(['youtube', 'reddit']);
  expect([normalizeMinutes(45), normalizeMinutes(7), SITE_CATALOG.length]).toEqual([45, 30, 10]);
});

function aWatch(allowed = () => true) {
  let now = Date.parse('2026-03-10T10:00');
  const asked: number[] = [];
  const detector = new FocusDriftDetector({
    thresholdMs: 60_000,
    sites: ['youtube', 'instagram'],
    now: () => now,
    // Records refused requests too, so asked can be longer than the list of warnings.
    onDrift({ activeMs }) {
      asked.push(activeMs);
      return allowed();
    },
  });
  /** One observation every two seconds; answers the sites of the warnings. */
  function watch(site: string, seconds: number, { idleSeconds = 1, kind = 'potential-detour' } = {}) {
    const warned: string[] = [];
    for (let s = 0; s < seconds; s += 2) {
      now += 2000;
      const warning = detector.ingest({ kind, site, idleSeconds });
      if (warning) warned.push(warning.site);
    }
    return warned;
  }
  const pause = (ms: number) => {
    now += ms;
  };
  return { detector, watch, pause, asked };
}

test('active time on marked sites adds up to one warning', () => {
  const { watch, detector, asked } = aWatch();
  expect(watch('youtube', 50)).toEqual([]);
  expect(watch('youtube', 12)).toEqual(['youtube']);
  // The 62 seconds are 31 observations. The first has nothing before it to measure from, so 30
  // gaps of two seconds give exactly 60,000, and the warning sets the sum back to 0.
  expect([asked, detector.activeMs()]).toEqual([[60_000], 0]);
  watch('instagram', 30);
  watch('', 10, { kind: 'other' });
  expect(watch('youtube', 34)).toEqual(['youtube']); // a glance elsewhere starts nothing over
});

test.each([
  ['a video left playing', 'youtube', { idleSeconds: 120 }],
  ['another window', 'youtube', { kind: 'other' }],
  ['a site that is not marked', 'reddit', {}],
])('%s counts for nothing', (_, site, more) => {
  const { watch, detector } = aWatch();
  expect([watch(site, 300, more), detector.activeMs()]).toEqual([[], 0]);
});

test('what the person answers gives them quiet', () => {
  const { watch, detector } = aWatch();
  watch('youtube', 62);
  detector.respond('youtube', 'work');
  // Answering work quiets that site alone, since the other one still warns.
  expect([watch('youtube', 120), watch('instagram', 62)]).toEqual([[], ['instagram']]);
  detector.respond('instagram', 'break');
  expect(watch('instagram', 25 * 60)).toEqual([]);
  // The break covers at least 25 minutes and is over within the next seven.
  expect(watch('instagram', 7 * 60).length).toBeGreaterThan(0);
});

test('a warning that may not be shown now comes later, with its time kept', () => {
  let allowed = false;
  const { watch, asked } = aWatch(() => allowed);
  // The limit is passed at 60 seconds and the remaining observations do not ask again, so a
  // refusal is followed by some quiet.
  expect([watch('youtube', 70), asked.length]).toEqual([[], 1]);
  allowed = true;
  // Another 32 seconds are too few for a new warning, so the earlier time must have been kept.
  expect([watch('youtube', 32), asked.length]).toEqual([['youtube'], 2]);
});

test('a pause adds seconds, not hours, and old time is forgotten', () => {
  const { watch, pause, detector } = aWatch();
  watch('youtube', 50);
  pause(2 * 60 * 60_000);
  // The long gap counts as 5 seconds and the nine gaps after it as 18, which makes 23,000. The 48
  // seconds from before the pause are gone, or the sum would have passed the limit.
  expect([watch('youtube', 20), detector.activeMs()]).toEqual([[], 23_000]);
});

/** "Ajustes": one snapshot of everything it shows, one small patch for each change. */

import type { PlanningMode, SettingsPatch, SettingsSnapshot } from '../bridge/records/settings.ts';
import { feedsToStore } from '../calendars/feeds.ts';
import { errorText } from '../files/error-text.ts';
import type { Settings } from '../files/settings-file.ts';
import { normalizeMinutes, normalizeSites, SITE_CATALOG } from '../focus/sites.ts';
import type { Context, RequestHandlers } from './context.ts';

/**
 * Reads the settings into one snapshot and applies patches to them; any stored mode but
 * 'daily-dump' counts as 'passive'. A patch first passes through `STORED`, which checks each
 * field's type and names its key in the file. Only after the write are the calendars, the radar
 * and the focus watch refreshed, started or stopped, and only those whose fields the patch holds.
 */
export const planningMode = (settings: Settings): PlanningMode => (settings.planning_mode === 'daily-dump' ? 'daily-dump' : 'passive');

export function settingsRequests(c: Context) {
  const { app, calendars, day, focus, log, radar } = c;

  /** Writes what the patch holds, the key file first; throws when it can't. */
  function store(patch: SettingsPatch) {
    // A blank key counts as not given, so a patch can replace the stored key but never erase it.
    const key = typeof patch.key === 'string' ? patch.key.trim() : '';
    if (key) app.modelKey.write(key);
    // A field whose `take` gives undefined adds no pair. `{ shareData: false, planningMode: 'x' }`
    // leaves just `['share_data', false]`: the false is kept, the unknown mode is not.
    const changes = Object.entries(STORED).flatMap(([field, [name, take]]) => {
      const value = take(patch[field as keyof SettingsPatch], c.clock());
      return value === undefined ? [] : [[name, value]];
    });
    // A patch with nothing but a key ends here, and the settings file isn't rewritten.
    if (!changes.length) return;
    // Merged over a fresh read, so that keys the patch doesn't name stay in the file.
    const settings = { ...c.settings.read(), ...Object.fromEntries(changes) };
    // A list of calendars, even an empty one, replaces the single `ics_url`, which goes in the
    // same write.
    if (Array.isArray(patch.calendars)) delete settings.ics_url;
    c.settings.write(settings);
  }

  return {
    'get-settings'(): SettingsSnapshot {
      // One read serves the whole snapshot, so its consents all come from the same state of the
      // file.
      const settings = c.settings.read();
      return {
        hasKey: app.modelKey.exists(),
        calendars: calendars.readCalendars(),
        accounts: calendars.accounts(),
        oauthAvailable: { google: calendars.canConnect('google'), microsoft: calendars.canConnect('microsoft') },
        shareData: settings.share_data === true,
        usageCounts: c.settings.usageCountsOn(settings),
        captureConsent: settings.capture_consent === true,
        radarConsent: radar.isOn(settings),
        radarAnyApp: settings.radar_any_app === true,
        radarAnyAppAvailable: !app.installed,
        radarAvailable: radar.available,
        focusGuardConsent: c.settings.consentOn(settings, 'focus_guard_consent'),
        focusGuardAvailable: focus.available,
        focusGuardSites: normalizeSites(settings.focus_guard_sites),
        focusGuardMinutes: normalizeMinutes(settings.focus_guard_minutes),
        focusGuardCatalog: SITE_CATALOG,
        planningMode: planningMode(settings),
        taskLearning: day.getLearningSummary(),
        openAtLogin: settings.open_at_login !== false,
        anonId: app.anonId(),
        platform: app.platform,
        shortcuts: { capture: app.captureShortcut },
        calendarHelpVideo: app.hasCalendarHelp(),
      };
    },

    async 'save-settings'(patch) {
      const given = patch ?? {};
      try {
        store(given);
      } catch (error) {
        // Leaves before any service is touched: after a failed write nothing is started or stopped
        // on settings that weren't stored.
        return { ok: false, error: errorText(error) };
      }
      const { calendars: feeds, openAtLogin, radarAnyApp, radarConsent, focusGuardConsent } = given;
      if (isFlag(openAtLogin)) app.startAtLogin(openAtLogin);
      // Awaited, because the event and link counts in the answer are taken after it. A failed
      // refresh doesn't fail the request, since the settings are already stored.
      if (Array.isArray(feeds)) await calendars.refreshAndTell(true).catch(() => {});

      // A consent in the patch decides alone. Without one, a change of `radarAnyApp` restarts the
      // radar only if it is running, so this flag by itself never turns it on.
      if (isFlag(radarConsent)) {
        if (radarConsent) radar.start();
        else {
          radar.stop();
          // What still waited for a verdict goes too, once the consent is withdrawn.
          radar.forgetWaiting();
        }
      } else if (isFlag(radarAnyApp) && radar.running()) {
        log('radar qualquer app', { ligado: radarAnyApp });
        radar.stop(); // it learns what to read only when it starts
        radar.start();
      }

      // The same order as for the radar: consent first, and only without it do new sites or
      // minutes restart the watch.
      if (isFlag(focusGuardConsent)) {
        if (focusGuardConsent) focus.start();
        else focus.stop();
      } else if (Array.isArray(given.focusGuardSites) || typeof given.focusGuardMinutes === 'number') {
        focus.stop();
        focus.start();
      }

      if (typeof given.planningMode === 'string') app.push('data-changed');
      // Links are counted only when the patch brought calendars. With 0 the answer has no `failed`
      // field at all; with 2 it has `failed: 2`.
      const failed = Array.isArray(feeds) ? calendars.unreadLinks() : 0;
      return { ok: true, hasKey: app.modelKey.exists(), events: calendars.events().length, ...(failed && { failed }) };
    },

    'reset-task-learning': () => ({ ok: day.resetLearning(), summary: day.getLearningSummary() }),
  } satisfies Partial<RequestHandlers>;
}

/**
 * Tests the type and not the truth, so that false is a value to store and act on, while a missing
 * field changes nothing.
 */
const isFlag = (value: unknown): value is boolean => typeof value === 'boolean';
const flag = (value: unknown) => (isFlag(value) ? value : undefined);

/** Each field of a patch: its key in the settings file, and the value to keep; one of another type is passed over. */
const STORED: Record<Exclude<keyof SettingsPatch, 'key'>, [name: string, take: (value: any, now: number) => unknown]> = {
  openAtLogin: ['open_at_login', flag],
  calendars: ['calendars', (feeds, now) => (Array.isArray(feeds) ? feedsToStore(feeds, now) : undefined)],
  shareData: ['share_data', flag],
  usageCounts: ['usage_counts', flag],
  captureConsent: ['capture_consent', flag],
  radarConsent: ['radar_consent', flag],
  radarAnyApp: ['radar_any_app', flag],
  focusGuardConsent: ['focus_guard_consent', flag],
  focusGuardSites: ['focus_guard_sites', (sites) => (Array.isArray(sites) ? normalizeSites(sites) : undefined)],
  focusGuardMinutes: ['focus_guard_minutes', (minutes) => (typeof minutes === 'number' ? normalizeMinutes(minutes) : undefined)],
  planningMode: ['planning_mode', (mode) => (mode === 'passive' || mode === 'daily-dump' ? mode : undefined)],
};

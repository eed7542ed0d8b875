/** Asks "is this work?" over the pet when it may, and takes the person's answer. */
import type { App } from '../app/app.ts';
import { createRestarts, hasHelper, type StartHelper } from '../app/outside-helper.ts';
import type { Task } from '../bridge/records/day.ts';
import { errorText } from '../files/error-text.ts';
import { isRecord } from '../files/is-record.ts';
import { consentOn, type Settings } from '../files/settings-file.ts';
import { MINUTE } from '../time/durations.ts';
import type { Drift } from './detector.ts';
import { FOCUS_HELPER, type FocusHelperHandle, startFocusSentinel } from './helper.ts';
import { normalizeMinutes, normalizeSites, safeSite, siteLabel } from './sites.ts';

/**
 * Runs the helper while the settings allow it and decides whether a drift becomes a warning in the
 * page. start launches it with offerFocusReturn as its callback; that asks heldBack for a reason
 * to wait and otherwise pushes a nudge. answer then gives the decision to the detector and saves
 * it in the statistics. These functions share the variables of one createFocusWatch call, where
 * focusSentinel is both the handle and the sign that a helper runs.
 */
export interface FocusWatch {
  available: boolean;
  running(): boolean;
  start(): void; // does nothing when it can't run, is off, has no site to watch or runs already
  stop(): void;
  /** The person's answer to a warning; the one on screen when no site is named. */
  answer(decision: string, site?: string): void;
  /** Whether a focus block runs in the page. */
  setSession(active: boolean): void;
}

interface FocusWatchOptions {
  tasks: () => Task[]; // today's
  /** False around a meeting. */
  isReceptiveNow: () => boolean;
  clock?: () => number;
  startHelper?: StartHelper;
}

/**
 * Counted from the last warning for any site, on top of the quiet times the detector keeps.
 */
const BETWEEN_WARNINGS = 45 * MINUTE;
const ANSWERS = ['work', 'break', 'return'];

export function createFocusWatch(app: App, { tasks, isReceptiveNow, clock = Date.now, startHelper }: FocusWatchOptions): FocusWatch {
  const { log, count, settings } = app;
  const available = () => app.platform === 'win32' && hasHelper(FOCUS_HELPER);
  const focusLigado = (known: Settings) => consentOn(known, 'focus_guard_consent');

  let focusSentinel: FocusHelperHandle | null = null;
  let startedAt = 0;
  let inFocusBlock = false;
  let shownSite = ''; // of the warning on the screen
  let heldBy = ''; // the reason last logged
  let warnedAt = 0;
  const restarts = createRestarts(start, clock);

  function start() {
    const known = settings.read();
    const sites = normalizeSites(known.focus_guard_sites);
    // The check of focusSentinel keeps a second start, by hand or by a restart, from running two
    // helpers at once.
    if (!available() || focusSentinel || !focusLigado(known) || !sites.length) return;
    startedAt = clock();
    const mine: FocusHelperHandle = startFocusSentinel({
      log,
      clock,
      platform: app.platform,
      start: startHelper,
      sites,
      thresholdMs: normalizeMinutes(known.focus_guard_minutes) * MINUTE,
      onDrift: offerFocusReturn,
      onExit(code) {
        if (mine !== focusSentinel) return; // its end was wanted
        focusSentinel = null;
        app.refreshTray();
        // The settings are read again, since consent may have been withdrawn while the helper ran.
        if (app.isQuitting || !focusLigado(settings.read())) return;
        const restart = restarts.schedule(startedAt);
        if (restart) log('focus sentinel restart agendado', { tentativa: restart.tentativa, emMs: restart.emMs, code });
      },
    });
    focusSentinel = mine;
    app.refreshTray();
  }

  function stop() {
    // Comes before the early return: after a crash no helper runs, but a restart may be waiting.
    restarts.cancel();
    if (!focusSentinel) return;
    const mine = focusSentinel;
    // Cleared before mine.stop(), because onExit compares handles; otherwise a wanted end would
    // look like a crash and schedule a restart.
    focusSentinel = null;
    mine.stop();
    shownSite = '';
    app.refreshTray();
  }

  const openTodayCount = () => tasks().filter((task) => task.mine && !task.done && !task.isMeeting).length;

  /** Why the person is left alone now, the first reason that holds; "" when they may be asked. */
  function heldBack(known: Settings): string {
    const now = clock();
    if (!focusLigado(known)) return 'desligado';
    if (!app.win?.isVisible()) return 'pet escondido';
    if (app.panelOpen) return 'painel aberto';
    if (inFocusBlock) return 'foco em andamento';
    if (!focusGuardWorkHours(known, new Date(now))) return 'fora do horario';
    if (!isReceptiveNow()) return 'reuniao';
    // warnedAt starts at 0, so the first warning isn't held back. After one at 10:00, 10:44 is
    // still too early and 10:45 is not.
    if (now - warnedAt < BETWEEN_WARNINGS) return 'aviso recente';
    return openTodayCount() ? '' : 'nenhuma tarefa aberta';
  }

  function offerFocusReturn({ site, activeMs }: Drift): boolean {
    const activeMinutes = Math.round(activeMs / MINUTE);
    const motivo = heldBack(settings.read());
    if (motivo) {
      // After a refusal the detector asks again every 30 seconds while the site stays in front, so
      // a reason is logged when it changes, not each time.
      if (motivo !== heldBy) log('focus return adiado', { motivo, site, activeMinutes });
      heldBy = motivo;
      // false makes the detector keep its samples, so the warning can come soon after the reason
      // has passed.
      return false;
    }
    heldBy = '';
    warnedAt = clock();
    shownSite = site;
    const [minutes, open] = [Math.max(1, activeMinutes), openTodayCount()];
    log('focus return offered', { site, activeMinutes: minutes, open });
    count('focus_warned');
    try {
      app.push('nudge', { kind: 'focus-drift', site, label: siteLabel(site), minutes, open });
      return true;
    } catch {
      return false; // the page is gone
    }
  }

  function answer(choice: string, given?: string) {
    const decision = String(choice ?? '').toLowerCase();
    // A named site wins; an unknown or missing one falls back to the warning on screen, which may
    // be "" as well.
    const site = safeSite(given) || shownSite;
    // Leaves before anything changes, so an unknown decision doesn't clear the warning's site.
    if (![...ANSWERS, 'ignored'].includes(decision)) return;
    focusSentinel?.respond(site, decision);
    // "ignored" is counted and reaches the detector, but stays out of the saved statistics.
    if (decision !== 'ignored') recordFocusChoice(site || 'other', decision);
    count(`focus_${decision}`);
    log('focus return choice', { site: site || 'other', decision });
    shownSite = '';
  }

  function recordFocusChoice(site: string, decision: string) {
    try {
      const known = settings.read();
      const stats = recordOf(known.focus_guard_stats);
      const ofSite = recordOf(stats[site]);
      // Adds one to this decision and keeps the rest: { work: 2, break: 1 } after "work" becomes {
      // work: 3, break: 1 }. A missing or unreadable number starts from 0.
      const more = { ...ofSite, [decision]: (Number(ofSite[decision]) || 0) + 1 };
      settings.write({ ...known, focus_guard_stats: { ...stats, [site]: more } });
    } catch (error) {
      // A failed save ends here, so answer still counts the choice and clears shownSite.
      log('focus choice stats save error', errorText(error));
    }
  }

  return {
    get available() {
      return available();
    },
    running: () => focusSentinel !== null,
    start,
    stop,
    answer,
    setSession(active) {
      inFocusBlock = active === true;
    },
  };
}

/** Any hour unless both are set; 22 and 2 mean from 22:00 to 01:59. */
export function focusGuardWorkHours({ focus_guard_start_hour, focus_guard_end_hour }: Settings, now = new Date()): boolean {
  // Number(null) and Number('') are 0, which would pass for midnight; NaN marks the hour as not
  // set.
  const hourOf = (value: unknown) => (value === undefined || value === null || value === '' ? Number.NaN : Number(value));
  const [start, end, hour] = [hourOf(focus_guard_start_hour), hourOf(focus_guard_end_hour), now.getHours()];
  if (!Number.isFinite(start) || !Number.isFinite(end) || start === end) return true;
  // The end hour is left out: 9 and 18 mean 9:00 to 17:59. When the start is later than the end,
  // the span crosses midnight and either half is enough.
  return start < end ? hour >= start && hour < end : hour >= start || hour < end;
}

const recordOf = (value: unknown) => (isRecord(value) ? value : {});

/** The phone as the request handlers see it. */
import type { Notices } from '../../desktop/bridge/contract.ts';
import { getAnonId } from '../../desktop/cloud/service-address.ts';
import { errorText } from '../../desktop/files/error-text.ts';
import {
  consentOn,
  getProblem,
  readSettingsFile,
  type Settings,
  usageCountsOn,
  writeSettingsFile,
} from '../../desktop/files/settings-file.ts';
import { healthIssues } from '../../desktop/health/health.ts';
import { planoDoDespejo } from '../../desktop/osterlo/despejo/plano-local.ts';
import { FROM_RADAR } from '../../desktop/promises/promises.ts';
import type { Context } from '../../desktop/requests/context.ts';
import { withoutServices } from '../../desktop/requests/services.ts';
import { getLang, tr } from '../../panel/i18n.ts';
import { createCalendars } from './calendars.ts';
import { linhasDoDespejo } from './dump-lines.ts';
import type { PhoneModel } from './modelo.ts';
import type { NativePart, PhoneState } from './native.ts';
import { DATA_DIR } from './paths-mobile.ts';
import { GRUPO_DO_CANAL } from './radar-channels.ts';
import { postByFetch } from './usage.ts';

/**
 * Assembles the context that the desktop's request handlers expect, out of the phone's own pieces:
 * stores and counters made by the caller, the Android part, the phone's model and the calendars
 * built here. Whatever a phone lacks comes from `withoutServices` or from a fixed answer. State
 * that changes later, such as settings, disk trouble and load problems, is asked for at each call,
 * while the app version is read once, when the context is made.
 */
export interface PhoneContext extends Pick<Context, 'day' | 'ledger' | 'count' | 'log' | 'clock'> {
  native: NativePart;
  estado: Partial<PhoneState>;
  model: Pick<PhoneModel, 'disponivel' | 'despejar'>;
  agenda: string; // the file that keeps the last meetings
  max(gauge: string, value: number): void;
  diskFails(): boolean;
  push<K extends keyof Notices>(name: K, value?: Notices[K]): void;
  reload(): void;
}

/** The phone's disk refuses what was changed. */
export const NOT_SAVING = { kind: 'write-failed', file: 'disco' } as const;

/**
 * A decision becomes part of a counter's name, so only these four are counted.
 */
const FOCUS_CHOICES = ['work', 'break', 'return', 'ignored'];

/** The phone's model reads Portuguese only: in English the radar is on once the person asks for it. */
export const radarLigado = (settings: Settings): boolean =>
  settings.radar_consent === true || (consentOn(settings, 'radar_consent') && getLang() !== 'en');

export function createContext({ day, ledger, count, log, clock, native, estado, model, push, ...o }: PhoneContext): Context {
  const settings: Context['settings'] = {
    read: readSettingsFile,
    usageCountsOn,
    consentOn,
    // The log gets the technical reason, cut short; the caller gets a translated sentence that can
    // be shown as it is.
    write(changed) {
      try {
        writeSettingsFile(changed);
      } catch (error) {
        log('ajustes nao gravados', errorText(error, 80));
        throw new Error(tr('não consegui salvar os ajustes'));
      }
    },
  };
  const calendars = createCalendars({
    file: o.agenda,
    settings,
    log,
    clock,
    native,
    // Meetings read by the calendar service reach the page as the 'calendar' notice.
    push: (events) => push('calendar', events),
    max: o.max,
  });
  return {
    ...withoutServices,
    day,
    ledger,
    settings,
    count,
    log,
    clock,
    calendars,
    dumps: {
      available: () => getLang() !== 'en' && model.disponivel(),
      // The model's answer isn't used raw: planoDoDespejo turns it into the plan, with the same
      // `today` the model was given.
      read: async (dump, today) => planoDoDespejo(await model.despejar(dump, today), today),
      lines: linhasDoDespejo,
    },
    // it runs in the Android part, which reads the settings itself
    radar: {
      ...withoutServices.radar,
      available: true,
      isOn: radarLigado,
      // Counts only promises that came from the radar and whose channel has a group: with a group
      // `x`, a kept one bumps `radar_ok_x` and a refused one `radar_no_x`. The group, not the
      // channel, goes into the name.
      countVerdict(promise, kept) {
        const group = promise?.origin === FROM_RADAR && GRUPO_DO_CANAL.get(promise.channel ?? '');
        if (group) count(`radar_${kept ? 'ok' : 'no'}_${group}`);
      },
    },
    focus: {
      ...withoutServices.focus,
      available: true,
      // A decision outside the list still goes to the Android part, just uncounted. The call isn't
      // waited for, and its failure is swallowed so that no rejection is left unhandled.
      answer(decisao) {
        if (FOCUS_CHOICES.includes(decisao)) count(`focus_${decisao}`);
        native.escolhaDoFoco({ decisao: String(decisao ?? '') }).catch(() => {});
      },
      setSession: (ativa) => void native.sessaoDeFoco({ ativa }).catch(() => {}),
    },
    // Gathered anew at each call, so a disk that works again drops out of the answer. The nulls
    // stand for sources without a problem.
    health: () =>
      healthIssues({
        dataProblems: [o.diskFails() ? NOT_SAVING : null, day.getLoadProblem(), ledger.getLoadProblem(), getProblem()],
        calendarIssues: calendars.issues(),
      }),
    shell: { openExternal: async () => {}, openFolder: async () => false },
    post: postByFetch,
    app: {
      version: estado.versao ?? '',
      platform: 'android',
      installed: true,
      shot: false,
      dataFolder: DATA_DIR,
      inboxAutoParked: 0,
      update: { ready: false, version: '' },
      captureShortcut: '',
      petLayout: () => ({ horizontal: 'left', vertical: 'above' }),
      anonId: () => getAnonId(DATA_DIR),
      hasCalendarHelp: () => false,
      languages: () => [estado.idioma || 'pt'],
      modelKey: { exists: () => false, write() {} },
      startAtLogin() {},
      // The shared contract passes the value as a rest argument; the phone's push takes at most
      // one, hence the first.
      push: (name, ...value) => push(name, value[0]),
      refreshTray() {},
      reloadPage: o.reload,
    },
  };
}

/**
 * The phone's main process, inside the page: the desktop's stores and the desktop's request handlers, over the folder in
 * memory and the Android part. Only what a phone answers otherwise stands here.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { LoadProblem } from '../../desktop/bridge/records/health.ts';
import type { SettingsPatch } from '../../desktop/bridge/records/settings.ts';
import { TODAY_CAP } from '../../desktop/day/state.ts';
import { createTaskStore } from '../../desktop/day/task-store.ts';
import { setWriteFailListener } from '../../desktop/files/safe-json.ts';
import { SETTINGS_FILE, setProblemListener } from '../../desktop/files/settings-file.ts';
import { healthIssues } from '../../desktop/health/health.ts';
import { reportWriteFailures } from '../../desktop/health/write-failures.ts';
import { createLedger } from '../../desktop/promises/ledger.ts';
import { createRequests } from '../../desktop/requests/index.ts';
import { decideLanguage } from '../../desktop/requests/language.ts';
import { turnTheDay } from '../../desktop/start/minute-jobs.ts';
import { createCounters } from '../../desktop/usage/counters.ts';
import { getLang, setLang, tr } from '../../panel/i18n.ts';
import { createContext, NOT_SAVING, type PhoneContext, radarLigado } from './context.ts';
import { _usar } from './diag-mobile.ts';
import type { WriteThrough } from './gravacoes.ts';
import type { WidgetSummary } from './native.ts';
import { DATA_DIR } from './paths-mobile.ts';
import { createPendingDump } from './pending-dump.ts';
import { createPromises } from './promises.ts';
import { createUsage } from './usage.ts';
import { _aoGravar, _carregar, _ilegivel, type WriteHook } from './vfs.ts';
import { voiceRequests } from './voice.ts';

/**
 * Starts the phone's core and hands back what the page and the Android part call. The data files
 * are first loaded into the in-memory folder, then the stores, counters and context are built over
 * it, and last the shared request handlers, some of them replaced by phone versions. Changes live
 * in memory first and reach the disk through `writes`, so requests whose result must survive
 * outside the page wait for it. `diskFails` is the one flag that ties the disk's state to the
 * health answer.
 */
export interface Start extends Pick<PhoneContext, 'native' | 'estado' | 'model' | 'log' | 'push' | 'reload'> {
  arquivos: Record<string, string>; // every data file, as it lies on the phone
  ilegiveis: string[];
  persistir: WriteHook;
  writes: WriteThrough;
  clock?: () => number;
}
export type Core = ReturnType<typeof boot>;

const file = (name: string) => join(DATA_DIR, name);
const TEXTS_SHOWN = 6;
const LONGEST_TEXT = 80;

/**
 * The order matters. Files are loaded before the write hook is set, so loading isn't taken for a
 * change to persist, and both come before the stores, which work on that folder. Unreadable paths
 * are marked before anything could write to them.
 */
export function boot({ arquivos, ilegiveis, persistir, writes, clock = Date.now, ...o }: Start) {
  const { native, log, push } = o;
  _carregar(arquivos);
  for (const path of ilegiveis) _ilegivel(path); // not a missing file: nothing may be written over it
  _aoGravar(persistir);
  _usar(log);

  const day = createTaskStore({ file: file('brivane.json'), clock });
  const ledger = createLedger({ file: file('commitments.json'), clock });
  const counters = createCounters({ file: file('signals-days.json'), log });
  // Each count carries the injected clock's time, so a test clock also decides the day it falls
  // on.
  const count = (name: string, by?: number) => counters.bump(name, by, clock());
  setWriteFailListener(reportWriteFailures({ log, count }));
  // Read through a function in the context, because discoFalhou changes it long after the context
  // is made.
  let diskFails = false;
  const context = createContext({
    ...o,
    day,
    ledger,
    count,
    clock,
    max: counters.max,
    agenda: file('agenda-cache.json'),
    diskFails: () => diskFails,
  });
  const { settings } = context;

  // Takes the name first and gives back a listener, so one function serves both the stores asked
  // once below and the settings, which report through a listener. A null problem is ignored.
  const tellProblem = (nome: string) => (problem: LoadProblem | null) => {
    if (!problem) return;
    log('dados: problema ao ler', { nome, tipo: problem.kind });
    count('data_problems');
  };
  tellProblem('tarefas')(day.getLoadProblem());
  tellProblem('compromissos')(ledger.getLoadProblem());
  setProblemListener(tellProblem('ajustes'));
  decideLanguage(context);
  count('app_started');

  const promises = createPromises({
    ...context,
    file: file('radar-recebidas.json'),
    dataFiles: [file('brivane.json'), file('commitments.json')],
    isOn: () => radarLigado(settings.read()),
    native,
    writes,
    // The page is told to reload its data before it hears of the single promises, so a notice
    // doesn't arrive ahead of what it speaks of.
    tell(notices) {
      push('data-changed');
      for (const notice of notices) push('commitment-detected', notice);
    },
  });
  const pending = createPendingDump({ file: file('despejo-pendente.json'), clock, savedAt: day.getCapturedAt, writes });
  const shared = createRequests(context);

  /** The Android part reads the settings from the disk: a choice holds once it is there, else all is as before. */
  async function onDisk<A extends { ok: boolean }>(answering: A | Promise<A>): Promise<A | { ok: false; error: string }> {
    // A refused request has nothing to wait for. After a yes, all writes under way must end before
    // naoSalvo can tell how the settings fared.
    const answer = await answering;
    if (!answer.ok) return answer;
    await writes.terminadas();
    if (!writes.naoSalvo(SETTINGS_FILE)) return answer;
    // Puts memory back in step with the disk: the text this run last saved, else the one the app
    // started with, else an empty object. If A was saved and B then failed, A returns.
    writeFileSync(SETTINGS_FILE, writes.noDisco(SETTINGS_FILE) ?? arquivos[SETTINGS_FILE] ?? '{}');
    return { ok: false, error: tr('não consegui salvar os ajustes') };
  }

  const requests = {
    ...shared,
    ...voiceRequests({ native, count, log, clock }),
    // The text is handed to `pending` around the shared capture, so the dump can be asked for
    // again through 'despejo-pendente'.
    capture: (text: string) => pending.during(String(text ?? ''), async () => shared.capture(text)),
    'despejo-pendente': pending.text,
    'despejo-pendente-visto': pending.seen,
    'get-settings': async () => ({
      ...(await shared['get-settings']()),
      openAtLogin: false,
      ...(await native.estado().catch(() => ({}))),
    }),
    'save-settings': (patch: SettingsPatch) => onDisk(shared['save-settings'](forPhone(patch ?? {}))),
    'radar-aviso-visto': (choice: string) => onDisk(shared['radar-aviso-visto'](choice)),
    /** The page loads anew, and what isn't on the disk by then would be gone. */
    async 'set-language'(lang: string) {
      // Remembered because the shared handler may already have switched the language by the time
      // the disk refuses; setLang then goes back to it.
      const before = getLang();
      await writes.terminadas();
      if (writes.quantosNaoSalvos()) return { ok: false, error: healthIssues({ dataProblems: [NOT_SAVING] })[0]!.text };
      const answer = await onDisk(shared['set-language'](lang));
      if (!answer.ok) setLang(before);
      return answer;
    },
    'open-public-page': (pagina: string) =>
      native.abrirPagina({ pagina: String(pagina) }).then(
        () => ({ ok: true }),
        () => ({ ok: false }),
      ),
    /** The Accessibility disclosure's answer; the native radar does nothing before there was a yes. */
    async 'a11y-consent'(agreed: boolean) {
      // Both answers are counted, but only a yes is stored, as the time it was given. If
      // settings.write throws, its translated message becomes the answer.
      count(agreed ? 'a11y_consent_yes' : 'a11y_consent_no');
      try {
        if (!agreed) return { ok: true };
        settings.write({ ...settings.read(), acessibilidade_aceita_em: clock() });
        return onDisk({ ok: true });
      } catch (error) {
        return { ok: false, error: (error as Error).message };
      }
    },
  };

  return {
    requests,
    count,
    refreshCalendars: context.calendars.refreshAndTell,
    collectPromises: promises.collect,
    usage: createUsage(context, counters, native),
    gravarContagens: counters.flush,
    // Reads the settings at each call, so a change of consent counts at once.
    radarLigado: () => radarLigado(settings.read()),
    minuto: () => turnTheDay(context),
    /** Whether every change still reaches the phone's disk. */
    discoFalhou(fails: boolean) {
      // Only a change of state goes on: three failures in a row count one data problem and push
      // one notice. The return to health pushes too, so the page can drop the warning.
      if (fails === diskFails) return;
      diskFails = fails;
      if (fails) count('data_problems');
      push('data-changed');
    },
    /** For the widget and the floating pet. */
    resumo(): WidgetSummary {
      // Meetings are left out of both numbers. With ten own tasks, three of them done, abertas is
      // 7 and feitas 3, while textos holds the first six open ones, each cut to 80 characters.
      const own = day.getTasks().filter((task) => !task.isMeeting);
      const open = own.filter((task) => !task.done);
      return {
        abertas: open.length,
        feitas: own.length - open.length,
        entrada: day.getInbox().length,
        teto: TODAY_CAP,
        textos: open.slice(0, TEXTS_SHOWN).map(({ text }) => text.slice(0, LONGEST_TEXT)),
      };
    },
  };
}

/**
 * A choice missing from this list never reaches the shared handler from the phone. forPhone gives
 * all of these names, undefined where the patch had none.
 */
const PHONE_CHOICES = [
  'calendars',
  'usageCounts',
  'radarConsent',
  'focusGuardConsent',
  'focusGuardSites',
  'focusGuardMinutes',
  'planningMode',
] as const;
/** The rest of a patch is about a computer. */
const forPhone = (patch: SettingsPatch): SettingsPatch => Object.fromEntries(PHONE_CHOICES.map((name) => [name, patch[name]]));

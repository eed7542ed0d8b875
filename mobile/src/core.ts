/**
 * The phone's main process, inside the page: the desktop's stores and the desktop's request handlers, over the folder in
 * memory and the native part. Only what a phone answers otherwise stands here.
 */
import { join } from 'node:path';
import type { CommitmentNotice, LoadProblem, Notices, SettingsPatch } from '../../desktop/contract.ts';
import { errorText } from '../../desktop/error-text.ts';
import { healthIssues } from '../../desktop/health.ts';
import { createLedger } from '../../desktop/ledger/ledger.ts';
import { turnTheDay } from '../../desktop/minute-jobs.ts';
import { planoDoDespejo } from '../../desktop/osterlo/plano-local.ts';
import type { Context } from '../../desktop/requests/context.ts';
import { createRequests } from '../../desktop/requests/index.ts';
import { decideLanguage } from '../../desktop/requests/language.ts';
import { withoutServices } from '../../desktop/requests/services.ts';
import { setWriteFailListener } from '../../desktop/safe-json.ts';
import { getAnonId } from '../../desktop/service-address.ts';
import {
  consentOn,
  getProblem,
  readSettingsFile,
  type Settings,
  setProblemListener,
  usageCountsOn,
  writeSettingsFile,
} from '../../desktop/settings-file.ts';
import { createCounters } from '../../desktop/signals/counters.ts';
import { TODAY_CAP } from '../../desktop/store/state.ts';
import { createTaskStore } from '../../desktop/store/task-store.ts';
import { reportWriteFailures } from '../../desktop/write-failures.ts';
import { getLang, tr } from '../../panel/i18n.ts';
import { createCalendars } from './calendars.ts';
import { _usar } from './diag-mobile.ts';
import type { WriteThrough } from './gravacoes.ts';
import type { PhoneModel } from './modelo.ts';
import type { NativePart, PhoneState, WidgetSummary } from './native.ts';
import { DATA_DIR } from './paths-mobile.ts';
import { createPendingDump, linhasDoDespejo } from './pending-dump.ts';
import { createPromises } from './promises.ts';
import { GRUPO_DO_CANAL } from './radar-channels.ts';
import { createUsage, postByFetch } from './usage.ts';
import { _aoGravar, _carregar, _ilegivel, type WriteHook } from './vfs.ts';
import { voiceRequests } from './voice.ts';

export interface Start {
  arquivos: Record<string, string>; // every data file, as it lies on the phone
  ilegiveis: string[];
  persistir: WriteHook;
  writes: WriteThrough;
  estado: Partial<PhoneState>;
  native: NativePart;
  model: Pick<PhoneModel, 'disponivel' | 'despejar'>;
  log(...parts: unknown[]): void;
  push<K extends keyof Notices>(name: K, value?: Notices[K]): void;
  reload(): void;
  clock?: () => number;
}
export type Core = ReturnType<typeof boot>;

const file = (name: string) => join(DATA_DIR, name);
const TEXTS_SHOWN = 6;
const LONGEST_TEXT = 80;

/** The phone's model reads Portuguese only: in English the radar is on once the person asks for it. */
export const radarLigado = (settings: Settings): boolean =>
  settings.radar_consent === true || (consentOn(settings, 'radar_consent') && getLang() !== 'en');

export function boot({ native, model, log, push, writes, clock = Date.now, ...o }: Start) {
  _carregar(o.arquivos);
  for (const path of o.ilegiveis) _ilegivel(path); // not a missing file: nothing may be written over it
  _aoGravar(o.persistir);
  _usar(log);

  const day = createTaskStore({ file: file('brivane.json'), clock });
  const ledger = createLedger({ file: file('commitments.json'), clock });
  const counters = createCounters({ file: file('signals-days.json'), log });
  const count = (name: string, by?: number) => counters.bump(name, by, clock());
  setWriteFailListener(reportWriteFailures({ log, count }));
  let diskFails = false;

  const settings: Context['settings'] = {
    read: readSettingsFile,
    usageCountsOn,
    consentOn,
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
    file: file('agenda-cache.json'),
    settings,
    log,
    clock,
    native,
    push: (events) => push('calendar', events),
    max: counters.max,
  });

  const context: Context = {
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
      read: async (dump, today) => planoDoDespejo(await model.despejar(dump, today)),
      lines: linhasDoDespejo,
    },
    radar: {
      ...withoutServices.radar,
      available: true,
      isOn: radarLigado,
      countVerdict(promise, kept) {
        const group = promise?.origin === 'commitment-radar' && GRUPO_DO_CANAL.get(promise.channel ?? '');
        if (group) count(`radar_${kept ? 'ok' : 'no'}_${group}`);
      },
    },
    focus: {
      ...withoutServices.focus,
      available: true,
      answer(decisao) {
        if (['work', 'break', 'return', 'ignored'].includes(decisao)) count(`focus_${decisao}`);
        native.escolhaDoFoco({ decisao: String(decisao ?? '') }).catch(() => {});
      },
      setSession: (ativa) => void native.sessaoDeFoco({ ativa }).catch(() => {}),
    },
    health: () =>
      healthIssues({
        dataProblems: [
          day.getLoadProblem(),
          ledger.getLoadProblem(),
          getProblem(),
          diskFails ? { kind: 'write-failed', file: 'disco' } : null,
        ],
        calendarIssues: calendars.issues(),
      }),
    shell: { openExternal: async () => {}, openFolder: async () => false },
    post: postByFetch,
    app: {
      version: o.estado.versao ?? '',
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
      languages: () => [o.estado.idioma || 'pt'],
      modelKey: { exists: () => false, write() {} },
      startAtLogin() {},
      push: (name, ...value) => push(name, value[0]),
      refreshTray() {},
      reloadPage: o.reload,
    },
  };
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
    tell(notices: CommitmentNotice[]) {
      push('data-changed');
      for (const notice of notices) push('commitment-detected', notice);
    },
  });
  const usage = createUsage(context, counters, native);
  const pending = createPendingDump(file('despejo-pendente.json'), clock);
  const shared = createRequests(context);

  const requests = {
    ...shared,
    ...voiceRequests({ native, count, log, clock }),
    capture: (text: string) => pending.during(String(text ?? ''), async () => shared.capture(text)),
    'despejo-pendente': pending.text,
    'despejo-pendente-visto': pending.forget,
    'get-settings': async () => ({
      ...(await shared['get-settings']()),
      openAtLogin: false,
      ...(await native.estado().catch(() => ({}))),
    }),
    'save-settings': (patch: SettingsPatch) => shared['save-settings'](forPhone(patch)),
    'open-public-page': (pagina: string) =>
      native.abrirPagina({ pagina: String(pagina) }).then(
        () => ({ ok: true }),
        () => ({ ok: false }),
      ),
    /** The Accessibility disclosure's answer; the native radar does nothing before there was a yes. */
    'a11y-consent'(agreed: boolean) {
      count(agreed ? 'a11y_consent_yes' : 'a11y_consent_no');
      try {
        if (agreed) settings.write({ ...settings.read(), acessibilidade_aceita_em: clock() });
        return { ok: true };
      } catch (error) {
        return { ok: false, error: (error as Error).message };
      }
    },
  };

  return {
    requests,
    calendars,
    usage,
    count,
    collectPromises: promises.collect,
    gravarContagens: counters.flush,
    radarLigado: () => radarLigado(settings.read()),
    minuto: () => turnTheDay(context),
    /** Whether every change still reaches the phone's disk. */
    discoFalhou(fails: boolean) {
      if (fails === diskFails) return;
      diskFails = fails;
      if (fails) count('data_problems');
      push('data-changed');
    },
    /** For the widget and the floating pet. */
    resumo(): WidgetSummary {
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

/** The rest of a patch is about a computer. */
const forPhone = ({
  calendars,
  usageCounts,
  radarConsent,
  focusGuardConsent,
  focusGuardSites,
  focusGuardMinutes,
  planningMode,
}: SettingsPatch) => ({
  calendars,
  usageCounts,
  radarConsent,
  focusGuardConsent,
  focusGuardSites,
  focusGuardMinutes,
  planningMode,
});

/**
 * Starts the phone's page: the data is read from the phone before any store loads, and the screens come once there is a first
 * record to draw. Then it carries requests to the core, and the native side's events to the screens.
 */
import { createBridge, pageGlobals } from '../../desktop/bridge/bridge.ts';
import { createListeners } from '../../desktop/bridge/page-listeners.ts';
import { errorText } from '../../desktop/files/error-text.ts';
import { dayKey } from '../../desktop/time/day-key.ts';
import { MINUTE } from '../../desktop/time/durations.ts';
import { errorReport } from '../../desktop/window/page-error.ts';
import { getLang, tr } from '../../panel/i18n.ts';
import { PHONE_BACK, PHONE_DISCLOSURE, PHONE_TODAY } from '../../panel/page/dom-names.ts';
import { boot, type Core } from './core.ts';
import { showFailure } from './failure-page.ts';
import { criarGravacoes } from './gravacoes.ts';
import { createModel } from './modelo.ts';
import type { PhoneState } from './native.ts';
import { createPageLog } from './page-log.ts';
import { createPageStorage } from './page-storage.ts';
import { DATA_DIR } from './paths-mobile.ts';
import { Pevanto } from './plugin.ts';
import { createWidget } from './widget.ts';

const LONGEST_WAIT_MS = 3000; // for the promises, before the first screen
const LOG_FILE = `${DATA_DIR}/diagnostico.log`;

const world = globalThis as typeof globalThis & { PEVANTO_VELHO?: number; PEVANTO_SCRIPTS?: string[] };
const startedAt = Date.now();
const ignored = () => {};
const announce = (name: string) => dispatchEvent(new Event(name));

let core: Core | undefined;
const { log, carryOn, flush: flushLog } = createPageLog((text) => void writes.gravarArquivo(LOG_FILE, text));
const writes = criarGravacoes({
  gravar: (caminho, texto) => Pevanto.gravar({ caminho, texto }),
  apagar: (caminho) => Pevanto.apagar({ caminho }),
  aoFalhar: () => core?.discoFalhou(true),
  aoVoltar: () => core?.discoFalhou(false),
  calado: (path) => path === LOG_FILE,
  log,
});
const { atualizarWidget, fotoDoPet } = createWidget({
  native: Pevanto,
  summary: () => ({ resumo: core!.resumo(), radar: core!.radarLigado() }),
});

const listeners = createListeners();
function push(name: string, value?: unknown) {
  listeners.push(name, value);
  if (name === 'data-changed') atualizarWidget();
}

/** What concerns this page or its phone, beside the core's own answers. */
function requestsOf(started: Core): Record<string, (...args: any[]) => unknown> {
  return {
    ...started.requests,
    'radar-aviso': () => radarAviso(started),
    async 'radar-aviso-visto'(choice: string) {
      const answer = await started.requests['radar-aviso-visto'](choice);
      const isOff = choice === 'desligar';
      if (isOff && !answer.ok) return answer; // it still reads, and is asked about again
      localStorage.setItem('zalmir.radarAvisoDia', dayKey());
      if (!isOff) announce(PHONE_DISCLOSURE);
      return answer;
    },
    'report-error'(report: unknown) {
      started.count('renderer_errors');
      log('tela ERRO', errorReport(report));
    },
    'set-tray-icon': fotoDoPet, // the person chose another pet or look
    'pet-leve-estado': () => null,
    'install-update': () => false,
    'watch-pet-cursor': ignored,
    'snooze-pet': ignored,
    'set-pet-leve': ignored,
  };
}

/** While the radar is on in the app and something on the phone still keeps it from reading; once a day. */
async function radarAviso(started: Core): Promise<boolean> {
  if (!started.radarLigado() || localStorage.getItem('zalmir.radarAvisoDia') === dayKey()) return false;
  const state = await Pevanto.estado().catch(() => null);
  return state !== null && !(state.acessibilidade && state.consentiu);
}

function brainOf(started: Core) {
  const requests = requestsOf(started);
  const answerTo = (name: string, args: unknown[]) => {
    const answer = requests[name];
    if (!answer) throw new Error(`sem handler: ${name}`);
    return answer(...args);
  };
  const bridge = createBridge(
    {
      // a copy, as if it had come from another process: the stores go on changing their own records
      async ask(name, args) {
        const answer = structuredClone(await answerTo(name, structuredClone(args)));
        atualizarWidget();
        return answer;
      },
      tell: (name, args) => void answerTo(name, args),
      hear: listeners.hear,
    },
    reload,
  );
  return Object.assign(bridge.brain, {
    onOpenSettings: thenHear('open-settings', hearOpening),
    onNudge: thenHear('nudge', () => Pevanto.addListener('foco', (nudge) => push('nudge', nudge))),
    despejoPendente: async () => started.requests['despejo-pendente'](),
    despejoPendenteVisto: started.requests['despejo-pendente-visto'],
    estadoDoCelular: () => Pevanto.estado(),
    abrirAcessibilidade: async () => void announce(PHONE_DISCLOSURE), // never the system's settings unasked
    async respostaAcessibilidade(ok: boolean) {
      log('acessibilidade: aviso', { concordou: ok });
      const answer = await started.requests['a11y-consent'](ok);
      if (ok) await Pevanto.abrirAcessibilidade().catch(ignored);
      return answer;
    },
    bolha: (ligada: boolean) => void Pevanto.bolha({ ligada }).catch(ignored),
    adicionarWidget: () => Pevanto.adicionarWidget(),
    sair: () => void Pevanto.sair().catch(ignored),
  });
}

async function iniciar(): Promise<void> {
  const estado: Partial<PhoneState> = await Pevanto.estado().catch(() => ({ versao: '', idioma: 'pt' }));
  const { arquivos, ilegiveis = [] } = await Pevanto.lerArquivos();
  carryOn(arquivos[LOG_FILE]);
  const started = boot({
    arquivos,
    ilegiveis,
    persistir(path, text) {
      void writes.gravarArquivo(path, text);
      writes.tentarNaoSalvos(path); // the phone may be writing again
    },
    writes,
    estado,
    native: Pevanto,
    model: createModel(),
    log,
    push,
    reload,
  });
  core = started;
  log('inicio', { versao: estado.versao, arquivos: Object.keys(arquivos).length, ms: Date.now() - startedAt });
  const storage = { value: createPageStorage(`${DATA_DIR}/pagina.json`) };
  Object.defineProperties(world, { localStorage: storage, sessionStorage: storage });

  void started.usage.takeNativeCounts();
  const collected = started.collectPromises(); // those found while the app was closed are on the first screen
  await Promise.race([collected, new Promise((done) => setTimeout(done, LONGEST_WAIT_MS))]);
  started.minuto(); // the app was closed for days: what waited too long isn't asked about again
  void started.refreshCalendars(true);
  Object.assign(world, pageGlobals({ brain: brainOf(started), petAPI: {} as never }, await started.requests['get-data']()));
  atualizarWidget();
  hearPhone(started);
  keepTime(started);

  for (const script of world.PEVANTO_SCRIPTS ?? []) await load(script);
  await new Promise((done) => setTimeout(done));
  if (!document.getElementById('root')?.childElementCount) throw new Error(tr('a tela não montou'));
  Pevanto.pronta().catch(ignored); // from now on Android's back key comes here
}

/** The page goes on as it is until all that was changed is on the disk. */
async function reload(): Promise<void> {
  core?.gravarContagens();
  await writes.tudoSalvo();
  location.reload();
}

/** The phone keeps what was pressed outside the app until it is heard: that must not be before the screens are there. */
const thenHear = (name: string, hearPhone: () => void) => (heard: (value: any) => void) => {
  const stop = listeners.hear(name, heard);
  hearPhone();
  return stop;
};

function hearOpening() {
  Pevanto.addListener('abrir', (asked) => {
    if (asked?.tela === 'ajustes') push('open-settings');
    if (asked?.tela === 'hoje') announce(PHONE_TODAY);
  });
}

function hearPhone(started: Core) {
  Pevanto.addListener('promessas', () => void started.collectPromises());
  Pevanto.addListener('retomou', () => {
    started.count('panel_opened');
    void started.usage.takeNativeCounts();
    void started.usage.enviarSinais();
    void started.collectPromises();
    void started.refreshCalendars(false);
    started.minuto();
    push('data-changed');
  });
  Pevanto.addListener('voltar', () => announce(PHONE_BACK));
  Pevanto.addListener('vozProgresso', (progress) => push('voice-progress', progress));
}

function keepTime(started: Core) {
  setInterval(() => {
    try {
      if (!document.hidden) started.count('app_open_min');
      started.minuto();
    } catch (error) {
      log('minuto ERRO', errorText(error));
    }
  }, MINUTE);
  setTimeout(() => void started.usage.enviarSinais(), MINUTE);
  // not in the background: that is the person's mobile data
  setInterval(() => document.hidden || void started.refreshCalendars(true), 5 * MINUTE);
}

/** Each sets what the next ones read. */
function load(src: string): Promise<void> {
  return new Promise((done, failed) => {
    const script = Object.assign(document.createElement('script'), { src, onload: () => done() });
    script.onerror = () => failed(new Error(tr('não carregou {a}', { a: src })));
    document.body.append(script);
  });
}

Object.assign(world, { PEVANTO_MOBILE: true });
document.addEventListener('visibilitychange', () => {
  push('pet-rest', document.hidden);
  if (document.hidden) {
    flushLog();
    core?.gravarContagens();
  }
  writes.tentarNaoSalvos();
});
if (!world.PEVANTO_VELHO)
  iniciar().catch((error) => {
    const isEnglish = core ? getLang() === 'en' : !/^pt/i.test(navigator.language);
    showFailure(error, isEnglish ? 'en' : 'pt');
  });

/** Plays the Android part where there is no phone: for the tests, and to try the page in a browser. */
import type { NativePart, PhoneEvents, PhoneRadarEntry, PhoneState } from '../src/native.ts';

/** What outlives the page. */
export interface Disk {
  files: Record<string, string>;
  promises: PhoneRadarEntry[]; // stored and not yet confirmed
  full?: boolean; // nothing can be written
}
export interface StandIn extends NativePart {
  /** Every call with its record, in order. */
  calls: [method: string, given: any][];
  state: PhoneState;
  fire<K extends keyof PhoneEvents>(event: K, value?: PhoneEvents[K]): void;
}
export type Answers = { [M in keyof NativePart]?: (given: any) => unknown };

const PHONE: PhoneState = {
  versao: '0.1.0',
  idioma: 'pt-BR',
  acessibilidade: false,
  consentiu: false,
  bolha: false,
  widget: false,
  modelo: false,
  depuracao: true,
  emulador: true,
};
const VOICE = { supported: true, modelReady: false, modelBytes: 487_601_967, downloading: null, transcribing: false };

/** What the phone keeps until a page hears it. */
const KEPT = ['abrir', 'foco', 'promessas'];

let promises = 0;
/** What the phone's radar found in a message. */
export const foundPromise = (about: Partial<PhoneRadarEntry> = {}): PhoneRadarEntry => ({
  id: `p${++promises}`,
  promessa: true,
  confianca: 0.9,
  tarefas: [{ tarefa: 'Mandar a planilha' }],
  mensagem: 'mando a planilha amanhã',
  pacote: 'com.whatsapp',
  app: 'WhatsApp',
  conversa: 'Telma  Prado',
  em: Date.now(),
  ...about,
});

/** `answers` replace its own; one that throws makes the call fail. `kept` hears of every change of the disk. */
export function createStandIn(disk: Disk, answers: Answers = {}, kept = () => {}): StandIn {
  const calls: StandIn['calls'] = [];
  const state = { ...PHONE };
  const listeners = new Map<string, Set<(value: any) => void>>();
  const unheard = new Map<string, unknown>();

  const own: { [M in keyof NativePart]?: (given: any) => unknown } = {
    estado: () => ({ ...state }),
    lerArquivos: () => ({ arquivos: { ...disk.files }, ilegiveis: [] }),
    gravar({ caminho, texto }) {
      if (disk.full) throw new Error('ENOSPC');
      disk.files[caminho] = texto;
      kept();
    },
    apagar({ caminho }) {
      delete disk.files[caminho];
      kept();
    },
    pegarPromessas: () => ({ lista: structuredClone(disk.promises) }),
    confirmarPromessas({ ids }) {
      disk.promises = disk.promises.filter(({ id }) => !ids.includes(id));
      kept();
    },
    tirarContagens: () => ({ dias: {} }),
    abrirReuniao: () => ({ ok: true }),
    abrirAcessibilidade() {
      state.acessibilidade = true;
      state.consentiu = true;
    },
    bolha({ ligada }) {
      state.bolha = ligada;
    },
    adicionarWidget: () => ({ ok: false }),
    vozEstado: () => VOICE,
    vozCancelar: () => true,
    vozApagar: () => ({ ok: true, status: VOICE }),
    vozBaixar: () => ({ ok: false, reason: 'rede' }),
    vozTranscrever: () => ({ ok: false, reason: 'sem-modelo' }),
  };

  let last: Promise<unknown> = Promise.resolve(); // the phone runs one call at a time, in their order
  const call = (method: string) => (given: unknown) => {
    calls.push([method, given]);
    const answer = last.then(() => (answers[method as keyof Answers] ?? own[method as keyof Answers])?.(given));
    last = answer.catch(() => {});
    return answer;
  };
  const part = {
    calls,
    state,
    fire: (event: string, value?: unknown) => {
      if (KEPT.includes(event) && !listeners.has(event)) unheard.set(event, value);
      for (const heard of listeners.get(event) ?? []) heard(value);
    },
    async addListener(event: string, heard: (value: any) => void) {
      listeners.set(event, (listeners.get(event) ?? new Set()).add(heard));
      if (unheard.has(event)) heard(unheard.get(event));
      unheard.delete(event);
      return { remove: async () => void listeners.get(event)!.delete(heard) };
    },
  };
  return new Proxy(part, {
    get: (known, name: string) => (name in known ? known[name as keyof typeof known] : name === 'then' ? undefined : call(name)),
  }) as unknown as StandIn;
}

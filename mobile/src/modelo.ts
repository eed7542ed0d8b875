/**
 * The phone's language model. The readers are the desktop's and run in this page; only the model itself runs on the native
 * side, which gets each window of text as one request and answers when it has read it.
 */

import { criarDespejoNeural } from '../../desktop/osterlo/despejo/despejo-neural.ts';
import type { DumpResult } from '../../desktop/osterlo/despejo/resultado.ts';
import { contextoParaModelo, type ReadMessage } from '../../desktop/osterlo/index.ts';
import { criarLeitor } from '../../desktop/osterlo/leitor.ts';
import type { ModelSession, Runtime, Saida } from '../../desktop/osterlo/sessao.ts';
import { MINUTE } from '../../desktop/time/durations.ts';
import { phone } from './native.ts';
import { _carregar } from './vfs.ts';

export const MODEL_DIR = '/modelo';
const FILES = ['tokenizer.json', 'verbos.json'];
const HEAD = 'cabeca.json'; // how dumps are marked: a model without it reads messages only
const INFO = 1;
const RODAR = 2;
/** The first answer waits for the model to be loaded, on a slow phone for long. */
const LIMIT_MS = MINUTE;

interface Info {
  pronto: boolean;
  entradas: string[];
  saidas: string[];
  erro?: string;
}
interface TensorData {
  data: ArrayLike<bigint>;
  dims: number[];
}
const fault = (text: string) => new Error(`osterlo: ${text}`);

class Tensor implements TensorData {
  constructor(
    readonly type: string,
    readonly data: BigInt64Array,
    readonly dims: number[],
  ) {}
}
/** The readers never open a model of their own here. */
const ort: Runtime = {
  Tensor,
  InferenceSession: { create: () => Promise.reject(new Error('use a sessão nativa')) },
};

export function createModel({ native = () => phone.PevantoNativo, limitMs = LIMIT_MS, world = globalThis as any } = {}) {
  const waiting = new Map<string, (answer: string) => void>();
  let asked = 0;

  async function request<T>(tipo: number, body: object): Promise<T> {
    const part = native();
    if (!part) throw fault('sem ponte nativa');
    world.__pevantoModelo ??= (id: string, answer: string) => waiting.get(id)?.(answer);
    const id = `m${++asked}`;
    try {
      const answer = await new Promise<string>((done, failed) => {
        const late = setTimeout(() => failed(fault('sem resposta')), limitMs);
        waiting.set(id, (text) => {
          clearTimeout(late);
          done(text);
        });
        part.pedir(id, tipo, JSON.stringify(body));
      });
      return JSON.parse(answer);
    } finally {
      waiting.delete(id);
    }
  }

  const session = once(async (): Promise<ModelSession> => {
    const info = await request<Info>(INFO, {});
    if (!info.pronto) throw fault(`modelo indisponível ${info.erro ?? ''}`.trim());
    return {
      inputNames: info.entradas,
      outputNames: info.saidas,
      async run(inputs: Record<string, TensorData>, wanted = info.saidas) {
        const feed = Object.fromEntries(Object.entries(inputs).map(([name, { data }]) => [name, Array.from(data, Number)]));
        const { dims } = Object.values(inputs)[0]!;
        const { erro, ...outputs } = await request<Record<string, Saida> & { erro?: string }>(RODAR, { feed, dims, saidas: wanted });
        if (erro) throw fault(String(erro));
        return Object.fromEntries(
          Object.entries(outputs as Record<string, Saida>).map(([name, o]) => [name, { ...o, data: Float32Array.from(o.data) }]),
        );
      },
    };
  });

  const asset = (name: string) => native()?.asset(`osterlo/${name}`) || '';

  /** The small files that the readers open. */
  const files = once(async () => {
    const texts = [...FILES, HEAD].map((name) => [name, asset(name)] as const);
    const missing = texts.find(([name, text]) => !text && name !== HEAD);
    if (missing) throw fault(`faltou ${missing[0]}`);
    _carregar(Object.fromEntries(texts.filter(([, text]) => text).map(([name, text]) => [`${MODEL_DIR}/${name}`, text])));
  });

  const radarReader = once(async () => {
    await files();
    return criarLeitor(MODEL_DIR, { ort, sessao: await session() });
  });
  const dumpReader = once(async () => {
    await files();
    return criarDespejoNeural(MODEL_DIR, { ort, sessao: await session() });
  });

  return {
    /** Whether dumps can be read; asked anew each time. */
    disponivel(): boolean {
      try {
        return JSON.parse(native()!.modeloExiste()).existe === true && asset(HEAD) !== '';
      } catch {
        return false;
      }
    },
    ler: (async (mensagem, conversa = []) =>
      (await radarReader()).ler(String(mensagem ?? ''), contextoParaModelo(conversa))) satisfies ReadMessage,
    async despejar(texto: string, hojeISO: string): Promise<DumpResult> {
      return (await dumpReader()).despejar(texto, { hoje: noonOf(hojeISO) });
    },
    files,
  };
}
export type PhoneModel = ReturnType<typeof createModel>;

/** Noon, so that the day never shifts; now, when no day was given. */
function noonOf(day: string): Date {
  const [, year, month, date] = /^(\d{4})-(\d{2})-(\d{2})$/.exec(day) ?? [];
  return year ? new Date(Number(year), Number(month) - 1, Number(date), 12) : new Date();
}

/** Made at the first call and kept, unless it fails. */
function once<T>(make: () => Promise<T>): () => Promise<T> {
  let made: Promise<T> | undefined;
  return () => {
    made ??= make().catch((error) => {
      made = undefined;
      throw error;
    });
    return made;
  };
}

/** The model as the readers see it: any object that runs it, on this computer or on a phone. */
import type { PairEncoding } from './tokenizer.ts';

export interface Saida {
  dims: readonly number[];
  data: ArrayLike<number>; // row-major
}
export interface ModelSession {
  inputNames: readonly string[];
  outputNames: readonly string[];
  run(entrada: Record<string, any>, saidas: string[]): Promise<Record<string, Saida>>;
  release?(): Promise<void> | void;
}
/** What is used of the inference runtime. */
export interface Runtime {
  Tensor: new (tipo: 'int64', valores: BigInt64Array, dims: number[]) => unknown;
  InferenceSession: { create(arquivo: string, opcoes: object): Promise<ModelSession> };
}

// A name in a variable: a bundle for the phone, which brings its own runtime, must not follow this import.
const RUNTIME = 'onnxruntime-node';
export const runtimePadrao = async (): Promise<Runtime> => {
  process.env.ORT_DISABLE_TELEMETRY = '1'; // else it tells its maker of every start, with a lasting id of this computer
  const modulo = await import(RUNTIME);
  return modulo.default ?? modulo;
};

/** Memory before speed: the full optimisation level would widen the model's half-precision weights at load. */
export const abrirModelo = (ort: Runtime, arquivo: string): Promise<ModelSession> =>
  ort.InferenceSession.create(arquivo, {
    executionProviders: ['cpu'],
    intraOpNumThreads: 1,
    interOpNumThreads: 1,
    enableCpuMemArena: false,
    graphOptimizationLevel: 'basic',
  });

/** The encoding as tensors, only those that the model declares. */
export function entradas(ort: Runtime, sessao: ModelSession, e: PairEncoding): Record<string, unknown> {
  const listas = { input_ids: e.ids, attention_mask: e.attention, token_type_ids: e.typeIds };
  const prontas: Record<string, unknown> = {};
  for (const [nome, lista] of Object.entries(listas)) {
    if (sessao.inputNames.includes(nome)) {
      prontas[nome] = new ort.Tensor('int64', BigInt64Array.from(lista, BigInt), [1, lista.length]);
    }
  }
  return prontas;
}

/** The rows of an output of shape [1, n, k]. */
export function linhas(saida: Saida): number[][] {
  const k = saida.dims[2]!;
  const valores = Array.from(saida.data);
  return Array.from({ length: valores.length / k }, (_, i) => valores.slice(i * k, i * k + k));
}
/** The place of the largest value, the first of equals. */
export const maior = (valores: readonly number[]): number => {
  let melhor = 0;
  for (let i = 1; i < valores.length; i++) if (valores[i]! > valores[melhor]!) melhor = i;
  return melhor;
};
export const softmax = (valores: readonly number[]): number[] => {
  const teto = Math.max(...valores);
  const exps = valores.map((v) => Math.exp(v - teto));
  const soma = exps.reduce((a, b) => a + b, 0);
  return exps.map((e) => e / soma);
};
export const tresCasas = (n: number): number => Math.round(n * 1000) / 1000;

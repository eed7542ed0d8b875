/**
 * The model runs in a process of its own, at low priority, and only while there is something to read.
 * A process that hangs or dies is replaced, and what it was reading is tried once more.
 */
import type { DumpResult } from './despejo/resultado.ts';
import { arquivosProntos, despejoPronto, type RadarReading } from './leitor.ts';

export interface OsterloOptions {
  dir: string;
  log?: (frase: string, dados: Record<string, string | number>) => void;
  ociosoMs?: number; // quiet time after which the process ends
  limiteMs?: number; // for a message; a dump has three times as long
  fork: StartProcess;
}
export interface OsterloHandle {
  disponivel(): boolean;
  despejoDisponivel(): boolean;
  ler(mensagem: string, conversa?: readonly string[]): Promise<RadarReading & { ms: number }>;
  despejar(texto: string, hoje: string): Promise<DumpResult & { ms: number }>;
  /** Ends the process; what waits on it is read again in a fresh one. */
  parar(): void;
  /** The program quits: ends the process and starts no other. */
  encerrar(): void;
  ativo(): boolean;
}

export type OsterloRequest = { id: number; dir: string } & Pedido;
type Pedido = { tipo?: undefined; msg: string; ctx: string[] } | { tipo: 'despejar'; texto: string; hoje: string };
export type OsterloReply =
  { id: number; ok: true; resultado: object; ms: number; cargaMs: number } | { id: number; ok: false; erro: string };

export interface ModelProcess {
  readonly pid?: number;
  postMessage(pedido: OsterloRequest): void;
  kill(): unknown;
  on(evento: 'message', f: (resposta: OsterloReply) => void): unknown;
  on(evento: 'exit', f: (codigo: number | null) => void): unknown;
}
export type StartProcess = (opcoes: { serviceName: string }) => ModelProcess;

interface Espera {
  processo: ModelProcess;
  prazo: NodeJS.Timeout;
  resolve(resultado: any): void;
  reject(erro: Error): void;
}

const MAX_DESPEJO = 8000;
const SEM_RESPOSTA = 'sem resposta';
const SAIU = 'processo saiu';
const erro = (texto: string) => new Error(`osterlo: ${texto}`);

export function criarOsterlo({ dir, log = () => {}, ociosoMs = 3 * 60_000, limiteMs = 20_000, fork }: OsterloOptions): OsterloHandle {
  let atual: ModelProcess | null = null;
  let ocioso: NodeJS.Timeout | undefined;
  let contador = 0;
  let encerrado = false;
  const esperando = new Map<number, Espera>();

  function retirar(id: number): Espera | undefined {
    const espera = esperando.get(id);
    clearTimeout(espera?.prazo);
    esperando.delete(id);
    return espera;
  }

  function iniciar(): ModelProcess {
    const processo = fork({ serviceName: 'Pevanto Osterlo' });
    const desde = Date.now();
    let leituras = 0;
    processo.on('message', (resposta: OsterloReply) => {
      const espera = retirar(resposta.id);
      if (!espera) return; // it came too late
      if (!resposta.ok) return espera.reject(erro(resposta.erro));
      leituras++;
      if (resposta.cargaMs) log('osterlo carregado', { cargaMs: resposta.cargaMs });
      espera.resolve({ ...resposta.resultado, ms: resposta.ms });
    });
    processo.on('exit', (codigo) => {
      log('osterlo encerrado', { codigo: codigo ?? -1, leituras, vivoMin: Math.round((Date.now() - desde) / 60_000) });
      if (atual === processo) atual = null;
      for (const [id, espera] of esperando) if (espera.processo === processo) retirar(id)!.reject(erro(SAIU));
    });
    return processo;
  }

  /** From here on a request gets a fresh process, even while this one is still exiting. */
  function largar(processo: ModelProcess | null): void {
    if (atual === processo) atual = null;
    try {
      processo?.kill();
    } catch {} // already gone
  }

  function contarOcio(): void {
    clearTimeout(ocioso);
    ocioso = setTimeout(() => {
      if (esperando.size) contarOcio();
      else largar(atual);
    }, ociosoMs);
    ocioso.unref?.();
  }

  function pedir(pedido: Pedido, limite: number): Promise<any> {
    if (encerrado) return Promise.reject(erro(SAIU));
    atual ??= iniciar();
    const processo = atual;
    contarOcio();
    const id = ++contador;
    return new Promise((resolve, reject) => {
      const prazo = setTimeout(() => {
        retirar(id);
        log('osterlo sem resposta', { limiteMs: limite });
        largar(processo); // a stuck process gets no other request
        reject(erro(SEM_RESPOSTA));
      }, limite);
      esperando.set(id, { processo, prazo, resolve, reject });
      processo.postMessage({ id, dir, ...pedido });
    });
  }

  async function insistir(tipo: 'radar' | 'despejar', pedido: Pedido, limite: number): Promise<any> {
    try {
      return await pedir(pedido, limite);
    } catch (e) {
      const motivo = [SEM_RESPOSTA, SAIU].find((texto) => (e as Error).message === `osterlo: ${texto}`);
      if (!motivo || encerrado) throw e;
      log('osterlo nova tentativa', { tipo, motivo });
      return pedir(pedido, limite);
    }
  }

  function parar(): void {
    clearTimeout(ocioso);
    largar(atual);
  }

  return {
    disponivel: () => arquivosProntos(dir),
    despejoDisponivel: () => despejoPronto(dir),
    async ler(mensagem, conversa = []) {
      if (!arquivosProntos(dir)) throw erro('modelo não instalado');
      return insistir('radar', { msg: String(mensagem ?? ''), ctx: Array.isArray(conversa) ? [...conversa] : [] }, limiteMs);
    },
    async despejar(texto, hoje) {
      if (!despejoPronto(dir)) throw erro('despejo não instalado');
      const pedido = { tipo: 'despejar', texto: String(texto ?? '').slice(0, MAX_DESPEJO), hoje: String(hoje ?? '') } as const;
      return insistir('despejar', pedido, limiteMs * 3);
    },
    parar,
    encerrar() {
      encerrado = true;
      parar();
    },
    ativo: () => atual !== null,
  };
}

/** Reads a brain dump: the model marks its words, the steps make things of them, and those are put into words. */
import { join } from 'node:path';
import { CABECA, lerJson } from '../leitor.ts';
import { semAcento } from '../palavras.ts';
import { iso } from '../quando/calendario.ts';
import { abrirModelo, entradas, linhas, type ModelSession, type Runtime, runtimePadrao } from '../sessao.ts';
import { carregarTokenizador, type Trecho } from '../tokenizer.ts';
import { formaDe } from '../verbos.ts';
import { ditosDe } from './ditos.ts';
import { dizer } from './dizer.ts';
import { _janelas, comLetrasEmLinhas, comoARedeVe, metades } from './janelas.ts';
import { INGLES, PORTUGUES } from './lingua.ts';
import { lugares } from './lugares.ts';
import { type Peca, palavrasMarcadas } from './palavras-marcadas.ts';
import { lerCoisas } from './passos.ts';
import type { DumpResult } from './resultado.ts';
import { semVoltas } from './voltou-atras.ts';

export { _janelas } from './janelas.ts';

export interface DumpReader {
  /**
   * Only the local calendar day of hoje counts; its time of day is dropped, and without it today
   * is used.
   */
  despejar(texto: string, opcoes?: { hoje?: Date }): Promise<DumpResult>;
  fechar(): Promise<void>;
}
interface DumpReaderOptions {
  ort?: Runtime;
  /**
   * File name inside dir, unused when sessao is given.
   */
  modelo?: string;
  cabeca?: string;
  sessao?: ModelSession; // stays its owner's
}

/**
 * Counted in the ids of an encoded window, not in characters.
 */
const CABEM = 192;

export async function criarDespejoNeural(dir: string, opcoes: DumpReaderOptions = {}): Promise<DumpReader> {
  // A head file without duvida gives Infinity, and any lang but "en" is read as Portuguese.
  const { tags, lang, duvida = Number.POSITIVE_INFINITY } = lerJson(dir, CABECA) as { tags: string[]; lang?: string; duvida?: number };
  const lingua = lang === 'en' ? INGLES : PORTUGUES;
  const tokenizador = carregarTokenizador(join(dir, 'tokenizer.json'));
  const verbos = lerJson(dir, 'verbos.json');
  const infinitivo = (palavra: string) => lingua.infinitivo(palavra, verbos);
  // Wider than infinitivo: a form that formaDe finds in verbos.json, looked up without its
  // accents, counts too.
  const verbo = (palavra: string) => infinitivo(palavra) || formaDe(verbos, semAcento(palavra)) !== '';
  const ort = opcoes.ort ?? (await runtimePadrao());
  const sessao = opcoes.sessao ?? (await abrirModelo(ort, join(dir, opcoes.modelo ?? 'osterlo.onnx')));
  // An older model gives its hidden states to a second file, which holds the dump's head.
  const cabeca = sessao.outputNames.includes('despejo') ? null : await abrirModelo(ort, join(dir, opcoes.cabeca ?? 'cabeca.onnx'));

  /** The word pieces of a window with their numbers; a window that is too long is halved. */
  async function lerJanela(texto: string, janela: Trecho): Promise<Peca[]> {
    const [inicio, fim] = janela;
    // One character for one, so the offsets still fit the text.
    const dentro = texto.slice(inicio, fim).replaceAll('\n', '|'); // the model sees no blanks, but a line's end says much
    // Encoded without a limit first, as a cut encoding would hide that the window is too long.
    const par = tokenizador.encodePar('', dentro, Number.POSITIVE_INFINITY);
    const partes = par.ids.length > CABEM ? metades(texto, janela) : null;
    // Left half before right keeps the pieces in text order; each half may be halved again.
    if (partes) return [...(await lerJanela(texto, partes[0])), ...(await lerJanela(texto, partes[1]))];
    // Reached with too many ids only when metades finds no place to split; encodePar then applies
    // its default limit.
    const cabe = par.ids.length > CABEM ? tokenizador.encodePar('', dentro) : par;

    const nome = cabeca ? 'ocultos' : 'despejo';
    let saida = (await sessao.run(entradas(ort, sessao, cabe), [nome]))[nome]!;
    if (cabeca) saida = (await cabeca.run({ ocultos: saida }, ['tags'])).tags!;
    return linhas(saida).flatMap((valores, i) => {
      const [ini, ate] = cabe.offsets[i]!;
      // Sequence 1 is the window, as the first of the pair is empty; pieces of no width go too.
      // Offsets count from the window's start: in one that begins at 300, a piece at 4 to 9
      // becomes 304 to 309.
      return cabe.seq[i] === 1 && ate > ini ? [{ ini: ini + inicio, fim: ate + inicio, valores }] : [];
    });
  }

  return {
    async despejar(dito, { hoje = new Date() } = {}) {
      const dia = new Date(hoje.getFullYear(), hoje.getMonth(), hoje.getDate());
      const cru = comLetrasEmLinhas(String(dito ?? ''));
      const achados = lingua.acharQuandos(cru); // the slowest look at a text
      const texto = semVoltas(cru, lingua, dia, achados);
      const pecas: Peca[] = [];
      const visto = comoARedeVe(texto);
      // The windows are measured on texto but cut out of visto, so both need the same positions.
      for (const janela of _janelas(texto)) pecas.push(...(await lerJanela(visto, janela)));
      const palavras = palavrasMarcadas(texto, pecas, tags);
      // The achados hold positions in cru. Once semVoltas has changed the text they no longer fit,
      // and undefined makes ditosDe search again. It also marks palavras in place, so it must run
      // before lerCoisas.
      const ditos = ditosDe(texto, palavras, lingua, dia, texto === cru ? achados : undefined);
      const despejo = { texto, palavras, ditos, lugar: lugares(texto), lingua, verbos, hoje: iso(dia), duvida, infinitivo, verbo };
      return dizer(lerCoisas(despejo), despejo);
    },
    async fechar() {
      // A session passed in is left open for its owner; the head was opened here, so it is
      // released either way.
      if (!opcoes.sessao) await sessao.release?.();
      await cabeca?.release?.();
    },
  };
}

/** Reads a brain dump: the model marks tasks, deadlines and durations, the rules only do the arithmetic and tidy the text. */
import { join } from 'node:path';
import { CABECA, lerJson } from '../leitor.ts';
import { semAcento } from '../palavras.ts';
import { abrirModelo, entradas, linhas, type ModelSession, maior, type Runtime, runtimePadrao } from '../sessao.ts';
import { carregarTokenizador, type Trecho } from '../tokenizer.ts';
import { formaDe } from '../verbos.ts';
import { comApartes } from './apartes.ts';
import { comDuvidosos, quaseTarefa } from './duvidas.ts';
import { completar, separarMinhas } from './emendas.ts';
import { _janelas, metades, semInterrogacao } from './janelas.ts';
import { juntar } from './juntar.ts';
import { INGLES, PORTUGUES } from './lingua.ts';
import { type Marcado, semPontas } from './marcas.ts';
import { montarDespejo } from './montar-despejo.ts';
import { darPrazos } from './prazos-do-despejo.ts';
import type { DumpResult } from './resultado.ts';
import { comRotulos } from './rotulos.ts';
import { _trechos, porPalavra, semSobras } from './trechos.ts';
import { semVoltas } from './voltou-atras.ts';

export { _janelas } from './janelas.ts';

export interface DumpReader {
  despejar(texto: string, opcoes?: { hoje?: Date }): Promise<DumpResult>;
  fechar(): Promise<void>;
}
interface DumpReaderOptions {
  ort?: Runtime;
  modelo?: string;
  cabeca?: string;
  sessao?: ModelSession; // stays its owner's
}

const CABEM = 192;
interface Cabeca {
  tags: string[];
  lang?: string;
  duvida?: number; // from here on an unmarked clause is a task after all; a model without it is never doubted
}

export async function criarDespejoNeural(dir: string, opcoes: DumpReaderOptions = {}): Promise<DumpReader> {
  const { tags, lang, duvida } = lerJson(dir, CABECA) as Cabeca;
  const lingua = lang === 'en' ? INGLES : PORTUGUES;
  const tokenizador = carregarTokenizador(join(dir, 'tokenizer.json'));
  const verbos = lerJson(dir, 'verbos.json');
  const infinitivo = (palavra: string) => lingua.infinitivo(palavra, verbos);
  const ehVerbo = (palavra: string) => infinitivo(palavra) || formaDe(verbos, semAcento(palavra)) !== '';
  const ort = opcoes.ort ?? (await runtimePadrao());
  const sessao = opcoes.sessao ?? (await abrirModelo(ort, join(dir, opcoes.modelo ?? 'osterlo.onnx')));
  // An older model gives its hidden states to a second file, which holds the dump's head.
  const cabeca = sessao.outputNames.includes('despejo') ? null : await abrirModelo(ort, join(dir, opcoes.cabeca ?? 'cabeca.onnx'));

  /** The word pieces of a window with their tags; two lists when it had to be halved. */
  async function lerJanela(texto: string, janela: Trecho): Promise<Marcado[][]> {
    const [inicio, fim] = janela;
    const dentro = texto.slice(inicio, fim).replaceAll('\n', '|'); // the model sees no blanks, but a line's end says much
    const par = tokenizador.encodePar('', dentro, Number.POSITIVE_INFINITY);
    const partes = par.ids.length > CABEM ? metades(texto, janela) : null;
    if (partes) return [...(await lerJanela(texto, partes[0])), ...(await lerJanela(texto, partes[1]))];
    const cabe = par.ids.length > CABEM ? tokenizador.encodePar('', dentro) : par;

    const nome = cabeca ? 'ocultos' : 'despejo';
    let saida = (await sessao.run(entradas(ort, sessao, cabe, 'despejo'), [nome]))[nome]!;
    if (cabeca) saida = (await cabeca.run({ ocultos: saida }, ['tags'])).tags!;
    const marcados = linhas(saida).flatMap((valores, i) => {
      const [ini, ate] = cabe.offsets[i]!;
      const tag = tags[maior(valores)] ?? 'O';
      const corte = tag.startsWith('B-') ? Math.max(...valores) - valores[tags.indexOf(`I-${tag.slice(2)}`)]! : 0;
      const peca = { ini: ini + inicio, fim: ate + inicio, tag, corte, duvida: quaseTarefa(tags, valores) };
      return cabe.seq[i] === 1 && ate > ini && texto[ini + inicio] !== '\n' ? [peca] : [];
    });
    return [marcados];
  }

  return {
    async despejar(dito, { hoje = new Date() } = {}) {
      const dia = new Date(hoje.getFullYear(), hoje.getMonth(), hoje.getDate());
      const texto = semVoltas(String(dito ?? ''), lingua, dia);
      const pecas: Marcado[][] = [];
      const afirmado = semInterrogacao(texto);
      for (const janela of _janelas(texto)) pecas.push(...(await lerJanela(afirmado, janela)));
      const marcados = pecas
        .flatMap((janela) => semSobras(texto, _trechos(texto, porPalavra(texto, janela, ehVerbo))))
        .flatMap((t) => semPontas(texto, t))
        .sort((a, b) => a.ini - b.ini);
      const lidos = duvida === undefined ? marcados : comDuvidosos(texto, pecas.flat(), marcados, duvida, infinitivo);
      const tarefas = comRotulos(texto, separarMinhas(texto, juntar(texto, lidos, infinitivo)), lingua, infinitivo);
      const trechos = completar(texto, comApartes(texto, tarefas, ehVerbo), lingua);
      darPrazos(texto, trechos, lingua, dia);
      return montarDespejo(texto, trechos, lingua, verbos, dia);
    },
    async fechar() {
      if (!opcoes.sessao) await sessao.release?.();
      await cabeca?.release?.();
    },
  };
}

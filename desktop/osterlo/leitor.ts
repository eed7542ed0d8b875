/** Whether a model folder can be used, and the reader of sent messages on it. */
import { readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { interpretar, type LeituraPt, TAGS } from './montagem.ts';
import { interpretar as interpretarEn, type LeituraEn } from './montagem-en.ts';
import { type AskedWords, pedidoDito } from './pedido-dito.ts';
import { prepararLeitura } from './preparar.ts';
import { abrirModelo, entradas, linhas, type ModelSession, type Runtime, runtimePadrao } from './sessao.ts';
import { carregarTokenizador } from './tokenizer.ts';

/**
 * Used only as filler scores in `lerJanela`, for a model that lacks the `pedido` or `citado`
 * output.
 */
const NENHUM = 9; // surely nothing there
export const ARQUIVOS = { modelo: 'osterlo.onnx', tokenizador: 'tokenizer.json', verbos: 'verbos.json' };
export const CABECA = 'cabeca.json';

/** One message as read; the reading rules around the model add more. */
export type RadarReading = ((LeituraPt & { lingua: 'pt' }) | (LeituraEn & { lingua: 'en' })) & Partial<AskedWords>;
export interface RadarReader {
  lingua: 'pt' | 'en';
  ler(mensagem: string, conversa?: readonly string[]): Promise<RadarReading>;
  fechar(): Promise<void>;
}
interface ReaderOptions {
  ort?: Runtime;
  sessao?: ModelSession; // stays its owner's
}

/**
 * An empty file counts as absent, and so does one that `statSync` can't reach, since its error
 * becomes false.
 */
const temConteudo = (dir: string, nome: string): boolean => {
  try {
    return statSync(join(dir, nome)).size > 0;
  } catch {
    return false;
  }
};
// Asked at every use: a model may be installed or removed while the program runs.
export const arquivosProntos = (dir: string): boolean => Object.values(ARQUIVOS).every((nome) => temConteudo(dir, nome));
/**
 * Dumps also need `cabeca.json`; messages can be read without it, because `lerCabeca` falls back
 * to an empty description.
 */
export const despejoPronto = (dir: string): boolean => arquivosProntos(dir) && temConteudo(dir, CABECA);

export const abrirSessao = async (dir: string, ort?: Runtime): Promise<ModelSession> =>
  abrirModelo(ort ?? (await runtimePadrao()), join(dir, ARQUIVOS.modelo));

/**
 * Throws on a missing or malformed file. For the verbs that stops `criarLeitor`; `lerCabeca`
 * catches it.
 */
export const lerJson = (dir: string, nome: string) => JSON.parse(readFileSync(join(dir, nome), 'utf8'));

/**
 * The tokenizer and verbs load before the session opens, so a failure in either leaves no session
 * behind to release.
 */
export async function criarLeitor(dir: string, opcoes: ReaderOptions = {}): Promise<RadarReader> {
  const ort = opcoes.ort ?? (await runtimePadrao());
  const tokenizador = carregarTokenizador(join(dir, ARQUIVOS.tokenizador));
  const verbos = lerJson(dir, ARQUIVOS.verbos);
  const cabeca = lerCabeca(dir);
  // Anything but exactly "en", a missing `lang` included, is read as Portuguese.
  const lingua = cabeca.lang === 'en' ? 'en' : 'pt';
  const sessao = opcoes.sessao ?? (await abrirSessao(dir, ort));

  async function lerJanela(ctxTxt: string, msg: string): Promise<RadarReading> {
    const par = tokenizador.encodePar(ctxTxt, msg);
    // Only outputs that the model names are requested. `promessa` and `tags` must be among them,
    // as they are used below without a fallback.
    const saidas = ['promessa', 'tags', 'pedido', 'citado'].filter((nome) => sessao.outputNames.includes(nome));
    const saida = await sessao.run(entradas(ort, sessao, par), saidas);
    const janela = {
      ctxTxt,
      msg,
      offsets: par.offsets,
      seq: par.seq,
      logitPromessa: Array.from(saida.promessa!.data),
      logitTags: linhas(saida.tags!),
      logitPedido: saida.pedido ? Array.from(saida.pedido.data) : par.ids.map((_, i) => (i ? 0 : NENHUM)), // an older model
      logitCitado: saida.citado ? Array.from(saida.citado.data) : par.ids.map(() => -NENHUM),
      verbos,
    };
    if (lingua === 'pt') return { ...interpretar(janela), ...pedidoDito(janela, TAGS), lingua };
    const tagNames = cabeca.radar_tags;
    // A `limiar` that is missing, zero or not a number becomes 0.5, while "0.62" as text still
    // counts as 0.62.
    const lida = interpretarEn({ ...janela, tagNames, limiar: Number(cabeca.limiar) || 0.5 });
    return { ...lida, ...pedidoDito(janela, tagNames), lingua };
  }

  return {
    lingua,
    async ler(mensagem, conversa = []) {
      const { ctxTxt, janelas } = prepararLeitura(mensagem, conversa);
      let melhor = await lerJanela(ctxTxt, janelas[0]!);
      // Windows are read one after another and one reading wins whole; nothing is merged. On a tie
      // the earlier stays: with 0.41, 0.87 and 0.87 the second is returned.
      for (const janela of janelas.slice(1)) {
        const lida = await lerJanela(ctxTxt, janela);
        if (lida.confianca > melhor.confianca) melhor = lida;
      }
      return melhor;
    },
    // A session passed in through `opcoes` stays open, since its owner may still be using it.
    async fechar() {
      if (!opcoes.sessao) await sessao.release?.();
    },
  };
}

/** A folder without a readable description holds a Portuguese reader of messages. */
function lerCabeca(dir: string): { lang?: unknown; limiar?: unknown; radar_tags?: any } {
  try {
    // The `??` covers a file that holds just `null`, which parses without an error but would break
    // `cabeca.lang`.
    return lerJson(dir, CABECA) ?? {};
  } catch {
    return {};
  }
}

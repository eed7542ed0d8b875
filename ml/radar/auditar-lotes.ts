// What training batches of sent messages cover, and whether several were made from one plan:
// `node scripts/run.mjs ml/radar/auditar-lotes.ts batch.jsonl [...]`.
import { readFileSync } from 'node:fs';
import { basename } from 'node:path';
import { normalizar } from '../../scripts/regua/parecidas.ts';

/**
 * Prints how varied each batch of training rows is, then whether batches in the same language
 * follow one plan. Each file is parsed into rows, and its path decides the language, which in turn
 * picks the field names and the habit words. The counting helpers all work on those parsed rows
 * and share one way of splitting a message into words. Rows stay grouped by language until the
 * end, because plans are compared row by row across files.
 */
const CAMPOS = {
  pt: { promessa: 'promessa', itens: 'itens', objeto: 'objeto', pessoa: 'pessoa', onde: 'onde' },
  en: { promessa: 'promise', itens: 'items', objeto: 'object', pessoa: 'person', onde: 'where' },
};
type Lingua = keyof typeof CAMPOS;

/**
 * Needs whitespace after the word, so "em casa" counts and a bare "em" doesn't.
 */
const PREPOSICAO = /^(?:em|no|na|nos|nas|com|se|pra|pro|para|de|do|da|sobre|why|whether|with|to|into|toward|about|if)\s/i;
const ARTIGO = /^(?:o|a|os|as|the|my|our|his|her)\s/;
const HABITO = {
  pt: /(?<![a-z0-9])(?:sempre|todo dia|toda semana|costumo|costuma|geralmente|tudo que da|tudo o que da)(?![a-z0-9])/,
  en: /(?<![a-z0-9])(?:always|usually|every day|every week|every monday|normally|tend to)(?![a-z0-9])/,
};

/**
 * "ingles" counts anywhere in the path, but "radar" only in the file's own name. Otherwise each
 * batch kept under ml/radar would be taken for English.
 */
const linguaDo = (arquivo: string): Lingua => (arquivo.includes('ingles') || basename(arquivo).includes('radar') ? 'en' : 'pt');
const lista = (valor: unknown): any[] => (Array.isArray(valor) ? valor : []);
const palavrasDe = (linha: any) =>
  normalizar(linha.msg ?? '')
    .split(' ')
    .filter(Boolean);
const lerLote = (arquivo: string): any[] =>
  readFileSync(arquivo, 'utf8')
    .split(/\r?\n/)
    .filter(Boolean)
    .map((linha) => JSON.parse(linha));

export function main(arquivos: string[], { log = console.log as (linha: string) => unknown } = {}) {
  const lotes: Record<Lingua, any[][]> = { pt: [], en: [] };
  for (const arquivo of arquivos) {
    const linhas = lerLote(arquivo);
    const lingua = linguaDo(arquivo);
    lotes[lingua].push(linhas);
    const todas = linhas.flatMap(palavrasDe);
    log(
      `${basename(arquivo).padEnd(16)} ${JSON.stringify(contar(linhas, lingua))} | mesmas 3 primeiras palavras (>2x): ${aberturasRepetidas(linhas)} | pares quase iguais: ${paresIguais(linhas)} | vocabulário: ${new Set(todas).size}/${todas.length}`,
    );
  }
  for (const grupo of Object.values(lotes)) {
    if (grupo.length < 2) continue;
    const [primeiro = [], ...outros] = grupo.map((linhas) => linhas.map(esqueleto));
    // Batches are compared only as far as the shortest goes: with 40 and 50 rows, the first 40. A
    // row counts when all the other batches have the same form at the same index, so inserting one
    // row shifts everything after it.
    const comparadas = Math.min(...grupo.map((linhas) => linhas.length));
    const iguais = primeiro.slice(0, comparadas).filter((forma, i) => outros.every((lote) => lote[i] === forma)).length;
    log(`mesmo esqueleto na mesma linha em ${grupo.length} lotes: ${iguais} de ${comparadas} (lotes escritos à parte: perto de 0)`);
  }
}

function contar(linhas: any[], lingua: Lingua) {
  const campo = CAMPOS[lingua];
  const quantas = (vale: (linha: any) => unknown) => linhas.filter(vale).length;
  const itens = linhas.flatMap((linha) => lista(linha[campo.itens]));
  const quantos = (vale: (item: any) => unknown) => itens.filter(vale).length;
  const promete = (linha: any) => linha[campo.promessa] === true;
  const curtaComCtx = (linha: any) => palavrasDe(linha).length <= 4 && lista(linha.ctx).length > 0;
  // A missing mark isn't counted. One that is there counts unless its place is exactly 'msg', so a
  // mark without a place counts too.
  const foraDaMensagem = (marca: any) => marca && marca[campo.onde] !== 'msg';
  return {
    linhas: linhas.length,
    promessas: quantas(promete),
    comCtx: quantas((linha) => lista(linha.ctx).length),
    curtaAPedido: quantas((linha) => curtaComCtx(linha) && promete(linha)),
    curtaNaoPromessaComCtx: quantas((linha) => curtaComCtx(linha) && !promete(linha)),
    objComPreposicao: quantos((item) => PREPOSICAO.test(item?.[campo.objeto]?.t ?? '')),
    pessoaMinuscula: quantos((item) => {
      // A lowercase start suggests a description rather than a name, but "my boss" or "o chefe" is
      // let through for its article.
      const pessoa = item?.[campo.pessoa]?.t ?? '';
      return /^[a-zà-ú]/.test(pessoa) && !ARTIGO.test(pessoa);
    }),
    habito: quantas((linha) => HABITO[lingua].test(normalizar(linha.msg ?? ''))),
    acaoOuObjetoNoCtx: quantos((item) => foraDaMensagem(item?.[campo.objeto]) || foraDaMensagem(item?.acao ?? item?.action)),
  };
}

function aberturasRepetidas(linhas: any[]): number {
  const vezes = new Map<string, number>();
  for (const linha of linhas) {
    const abertura = palavrasDe(linha).slice(0, 3).join(' ');
    vezes.set(abertura, (vezes.get(abertura) ?? 0) + 1);
  }
  // Adds up rows, not openings: openings seen 3, 2 and 5 times give 8. Messages without words
  // share the empty opening.
  return [...vezes.values()].filter((quantas) => quantas > 2).reduce((soma, quantas) => soma + quantas, 0);
}

function paresIguais(linhas: any[]): number {
  const conjuntos = linhas.map((linha) => new Set(palavrasDe(linha))).filter(({ size }) => size >= 5);
  let pares = 0;
  for (const [i, a] of conjuntos.entries())
    for (const b of conjuntos.slice(i + 1)) {
      const comuns = [...a].filter((palavra) => b.has(palavra)).length;
      // Measured against the smaller set, so a short message contained in a long one is a pair.
      // With 5 and 9 distinct words the limit is 3.5, and 4 shared words are enough.
      if (comuns > 0.7 * Math.min(a.size, b.size)) pares++;
    }
  return pares;
}

/** The form of a line without its words. */
const esqueleto = (linha: any) =>
  [
    linha.promessa ?? linha.promise ?? '',
    linha.jeito || linha.shape,
    linha.estilo || linha.style,
    lista(linha.ctx).length,
    lista(linha.itens ?? linha.items).length,
  ].join('|');

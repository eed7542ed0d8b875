/** Portuguese: from the model's tag for each token to pieces of text, one list a role. */
import { corridas, palavrasInteiras } from '../corridas.ts';
import { aparar, conjunto, pares, semAcento } from '../palavras.ts';
import type { PairEncoding, Trecho } from '../tokenizer.ts';

export const PAPEIS = ['acao', 'objeto', 'pessoa', 'prazo'] as const;
type Papel = (typeof PAPEIS)[number];
/** In the order of the model's output. */
export const TAGS = ['O', ...PAPEIS.flatMap((papel) => [`B-${papel}`, `I-${papel}`])];

export interface TaskPieces extends Record<Papel, string[]> {
  falante: string[]; // names that open a conversation line
  palpite?: string[]; // what the conversation seems to be about
}

export const ARTIGOS = conjunto('o a os as um uma de do da dos das no na');
export const POSSESSIVOS = conjunto('nossa nosso nossas nossos minha meu minhas meus sua seu suas seus tua teu tuas teus dele dela');
export const PRONOMES = conjunto(
  'isso isto essa esse esta este ela ele td tudo aquilo nisso disso dessa desse nessa nesse essas esses elas eles',
);
const VOCE = conjunto('ti tu vc vcs voce voces');
const CONTRACAO = pares('do:o da:a dos:os das:as no:o na:a nos:os nas:as');
/** What stands before a person, and how the task says it: "pra Telma" → "para a Telma". */
const RELACAO = pares('pra:para_a pro:para_o pros:para_os pras:para_as');
const RELACAO_COMO_ESTA = conjunto('com para ao à');
const ARTIGO_DE_NOME = conjunto('o a os as');

export function pedacos(
  offsets: readonly Trecho[],
  seq: PairEncoding['seq'],
  tags: readonly number[],
  ctxTxt: string,
  msg: string,
): TaskPieces {
  const p: TaskPieces = { acao: [], objeto: [], pessoa: [], prazo: [], falante: [] };
  const nomes = tags.map((id) => TAGS[id]);
  const daMensagemAntes = corridas(offsets, seq, nomes).sort((a, b) => b.seq - a.seq || a.ini - b.ini);
  for (const c of daMensagemAntes) {
    const texto = c.seq ? msg : ctxTxt;
    const [ini, fim] = palavrasInteiras(texto, [c.ini, c.fim]);
    if (c.papel === 'objeto' && /^(?:por|via)$/i.test(palavraAntes(texto, ini)?.texto ?? '')) continue; // "mando por e-mail"
    let pedaco = aparar(texto.slice(ini, fim), /[ ,.;:]/);
    if (c.papel === 'pessoa' && VOCE.has(semAcento(pedaco))) continue; // "dois convites pra ti"
    if (c.papel === 'pessoa') {
      if (/^tod[oa]s?$/i.test(pedaco)) pedaco += /^ (?:mundo|n[óo]s|eles|elas|voc[êe]s|vcs)(?!\p{L})/iu.exec(texto.slice(fim))?.[0] ?? ''; // "pra todo [mundo]"
      const relacao = relacaoAntes(texto, ini);
      if (relacao)
        pedaco = `${PRONOMES.has(semAcento(pedaco)) || /^tod/i.test(pedaco) ? relacao.replace(/ [oa]s?$/, '') : relacao} ${pedaco}`; // "pra ele"
      else if (!c.seq && abreLinha(texto, fim)) p.falante.push(pedaco);
      else if (!c.seq) pedaco = comArtigoDeNome(pedaco, palavraAntes(texto, ini)?.texto ?? '');
    }
    const antes = palavraAntes(texto, ini)?.texto.toLowerCase() ?? '';
    if (c.papel === 'objeto' && /^(?:sobre|se)$/.test(antes)) pedaco = `${antes} ${pedaco}`; // "vou ver se [tem vaga]"
    p[c.papel as Papel].push(pedaco);
  }
  return p;
}

/** The things that the conversation talks about, the surest first, for a message that names none. */
export function palpitesObjeto(
  offsets: readonly Trecho[],
  seq: PairEncoding['seq'],
  chances: readonly number[],
  ctxTxt: string,
  limiar = 0.2,
): string[] {
  const achados: { ini: number; fim: number; soma: number }[] = [];
  let aberto = false;
  for (const [i, chance] of chances.entries()) {
    const [ini, fim] = offsets[i]!;
    const atual = aberto ? achados.at(-1) : undefined;
    aberto = seq[i] === 0 && fim > ini && chance >= limiar;
    if (!aberto) continue;
    if (atual && !ctxTxt.slice(atual.fim, ini).includes('|')) {
      atual.fim = fim;
      atual.soma += chance;
    } else achados.push({ ini, fim, soma: chance });
  }

  const lista: string[] = [];
  for (const c of achados.sort((a, b) => b.soma - a.soma)) {
    const [ini, fim] = palavrasInteiras(ctxTxt, [c.ini, c.fim], (i) => ctxTxt.charAt(i) === '-');
    if (abreLinha(ctxTxt, fim)) continue;
    const coisa = comArtigo(aparar(ctxTxt.slice(ini, fim), /[ ,.;:?!]/), ctxTxt, ini);
    const dizAlgo = semAcento(coisa)
      .split(/\s+/)
      .some((w) => w && !ARTIGOS.has(w) && !POSSESSIVOS.has(w) && !PRONOMES.has(w));
    if (dizAlgo && !lista.includes(coisa)) lista.push(coisa);
  }
  return lista;
}

/** Moves each start past the blanks that some tokenizers count to a token; ours never does. */
export const semEspacoNaFrente = (offsets: readonly Trecho[], seq: PairEncoding['seq'], ctxTxt: string, msg: string): Trecho[] =>
  offsets.map(([ini, fim], i) => {
    const texto = seq[i] ? msg : ctxTxt;
    let de = ini;
    if (seq[i] !== null) while (de < fim && /\s/.test(texto.charAt(de))) de++;
    return [de, fim];
  });

/** "o contrato" for a run "contrato" after "no", or for a run "do contrato". */
function comArtigo(coisa: string, texto: string, ini: number): string {
  const [primeira = '', ...resto] = coisa.split(/\s+/);
  const artigo = CONTRACAO.get(primeira.toLowerCase());
  if (artigo && resto.length) return artigo + coisa.slice(primeira.length);
  const antes = CONTRACAO.get(palavraAntes(texto, ini)?.texto.toLowerCase() ?? '');
  return antes && !/^(?:o|a|os|as|um|uma)(?![\p{L}\p{N}_])/iu.test(coisa) ? `${antes} ${coisa}` : coisa;
}

/** "o cliente" in "o cliente da Orion reclamou" */
const comArtigoDeNome = (nome: string, antes: string): string =>
  ARTIGO_DE_NOME.has(antes.toLowerCase()) ? `${antes.toLowerCase()} ${nome}` : nome;

/** The word that ends right before a place, with blanks between them. */
function palavraAntes(texto: string, posicao: number): { texto: string; ini: number } | null {
  let fim = posicao;
  while (fim > 0 && /\s/.test(texto.charAt(fim - 1))) fim--;
  let ini = fim;
  while (ini > 0 && /[\p{L}\p{N}_]/u.test(texto.charAt(ini - 1))) ini--;
  return fim < posicao && ini < fim ? { texto: texto.slice(ini, fim), ini } : null;
}

function relacaoAntes(texto: string, ini: number): string {
  const uma = palavraAntes(texto, ini);
  if (!uma) return '';
  const relacao = (w: string) => RELACAO.get(w.toLowerCase()) ?? (RELACAO_COMO_ESTA.has(w.toLowerCase()) ? w : '');
  const direta = relacao(uma.texto);
  if (direta || !ARTIGO_DE_NOME.has(uma.texto.toLowerCase())) return direta;
  const outra = palavraAntes(texto, uma.ini);
  const longe = outra ? relacao(outra.texto) : '';
  return longe && RELACAO_COMO_ESTA.has(longe.toLowerCase()) ? `${longe} ${uma.texto}` : longe;
}

const abreLinha = (texto: string, fim: number): boolean => {
  let i = fim;
  while (/\s/.test(texto.charAt(i))) i++;
  return texto.charAt(i) === ':';
};

/** What the model passed over without being sure of it is kept: one line too many is better than a task lost. */
import { palavrasInteiras } from '../corridas.ts';
import { ANTES, DEPOIS } from '../palavras.ts';
import { type DumpSpan, type Marcado, semPontas } from './marcas.ts';

const COM_PRAZO = 0.5; // how much sooner a clause with a deadline is believed
const TAREFAS = /-(?:HOJE|OUTRA|DATA)$/;
/** The best number of a task's tags less that of "outside". */
export const quaseTarefa = (tags: readonly string[], valores: readonly number[]): number =>
  Math.max(...valores.filter((_, i) => TAREFAS.test(tags[i] ?? ''))) - valores[tags.indexOf('O')]!;

/** "já botei o feijão de molho", "[x] pagar o IPVA" */
const JA_FEITO = new RegExp(
  `^\\W{0,4}(?:\\[x\\]|[☑✅✔])|${ANTES}(?:(?:t[áa]|est[áa]|ficou) pront[oa]s?|já (?:\\p{L}+(?:ei|ou|eu|iu|i|aram|eram|iram)|fiz|foi)|already)${DEPOIS}`,
  'iu',
);
/** "that's fine", "a gente toca", "por que será": told or asked, rather than to do */
const COMENTARIO = new RegExp(
  `^\\W*(?:${[
    "(?:i|i['’]?(?:ve|m|ll|d)|we|you|he|she|they)(?! (?:need|have to|gotta|got to|should|must|want)) ",
    "it(?:['’]?s)? |that['’]?s |(?:it|that|this)['’]?ll |there(?:['’]?s)? |who |what |why |how |if |because |cos |no |thank|sort of|kind of|later$|not |\\d+ (?:days|weeks|months|years) |(?:first|second|third|last) (?:one|time) |(?!need|feed|weed)\\p{L}{2,}ed (?:the|an?|my|it|all|to) ",
    "but (?!.*(?:need|have to|must|should|gotta))|(?:would|it[’']?d) be |(?:paid|took|got|went|had|made|sent|bought|found|told|gave) (?:the|an?|my|it|all|to) ",
    'mas (?!.*(?:falta|precis|tenho|tem que))|t[áô] (?!faltando|acabando|vencend|sem )|(?:\\p{L}{2,}ei|\\p{L}+(?:[ae]bi|[er]di|ati|enti)) ', // "gastei 400 conto"
    'eu (?!preciso|tenho|devo|vou)|a gente (?!precisa|tem que)|quem |por ?qu[eê] |pq |se |que |q |n[ãa]o (?!esque)|todo mundo|diz |ah$|pera$|querid[oa] |(?:primeira|segunda|terceira) vez',
  ].join('|')})`,
  'iu',
);
/** "a vacina do Tom venceu ontem", "the dishwasher is leaking again": what is late or broken waits for somebody, whatever the model thinks. */
const PENDENTE = new RegExp(
  `^\\W*(?:${[
    '(?:o|a|os|as|meus?|minhas?) (?!(?:[ôo]nibus|trem|voo|metr[ôo]|dia|gente|chefe) ).*\\s(?:atrasad[oa]s?|vencid[oa]s?|vence(?:u|ram)?|quebr(?:ou|ad[oa])|queim(?:ou|ad[oa])|entupi(?:u|d[oa])|vazando|parou de funcionar)',
    "(?:the|my|our) (?!(?:bus|train|flight|day) ).*\\s(?:overdue|expire[sd]?|(?:is|are|[’']s) (?:leaking|broken|clogged|blocked|down|dead|running out))",
  ].join('|')})(?!\\p{L})`,
  'iu',
);
/** "50 minutos na linha com um robô", "VA called", "a viagem eu desisti": how it went */
const CONTADO =
  /^\W*\d+ (?:min|h)\p{L}* (?:n[ao] (?:linha|fila|telefone|trânsito)|esperando|on (?:hold|the phone)|in (?:traffic|the queue)|waiting)(?!\p{L})|^(?:\p{L}+ ){1,2}(?:called|rang|phoned|ligou)$|(?<!\p{L})eu (?!esquec|perd)\p{L}+(?:ei|i)$/iu;
/** "do they care", "have I eaten" */
const PERGUNTA = /^(?:do|have) (?:i|you|we|they|he|she|it|people) /i;
const PARECE = 1; // how much sooner what looks like a task is believed
const ENTRE = new RegExp(
  `[\\r\\n]+| / |[.!?;,:]+(?=\\s|$)|[()]|${ANTES}(?:e depois|e também|e aí|e|aí|depois|também|and then|and|then|also|so|então)${DEPOIS}`,
  'giu',
);

/**
 * The spans with what the model half saw: words right beside a task, and whole clauses in which it marked none.
 * A clause that begins with an infinitive is always one.
 */
export function comDuvidosos(
  texto: string,
  pecas: readonly Marcado[],
  trechos: readonly DumpSpan[],
  limite: number,
  infinitivo: (palavra: string) => boolean,
): DumpSpan[] {
  const lista = trechos.map((t) => ({ ...t }));
  let [i, j] = [0, 0];
  for (const oracao of oracoes(texto)) {
    const dentro: Marcado[] = [];
    while (j < pecas.length && pecas[j]!.fim <= oracao.fim) {
      if (pecas[j]!.ini >= oracao.ini) dentro.push(pecas[j]!);
      j++;
    }
    while (i < trechos.length && lista[i]!.fim <= oracao.ini) i++;
    if (!dentro.length) continue;
    const marcados: DumpSpan[] = [];
    for (let k = i; k < trechos.length && lista[k]!.ini < oracao.fim; k++) {
      marcados.push(lista[k]!);
      if (lista[k]!.tarefa) alargar(texto, lista[k]!, lista[k - 1]?.fim ?? 0, dentro, limite);
    }
    if (marcados.some((t) => t.tarefa)) continue;
    // "vence dia 10 o IPVA": a deadline says that there is something to do
    const soltas = dentro.filter((p) => !marcados.some((t) => t.ini <= p.ini && p.fim <= t.fim));
    if (!soltas.length || JA_FEITO.test(texto.slice(oracao.ini, oracao.fim))) continue;
    const [ini, fim] = [soltas[0]!.ini, soltas.at(-1)!.fim];
    const media = soltas.reduce((soma, p) => soma + p.duvida!, 0) / soltas.length;
    const [, primeira = ''] = /^(?:(?:(?:um|algum) dia|talvez|maybe|perhaps) )*(\p{L}+)(?=\s+\p{L})/iu.exec(texto.slice(ini, fim)) ?? [];
    const rotulo = texto.charAt(oracao.fim) === ':'; // "Theo: dentista"
    const pendente = PENDENTE.test(texto.slice(oracao.ini, oracao.fim));
    const comentario =
      [COMENTARIO, CONTADO].some((padrao) => padrao.test(texto.slice(oracao.ini, oracao.fim))) || PERGUNTA.test(texto.slice(ini, fim));
    const verbo = infinitivo(primeira);
    if (!/\s/.test(texto.slice(ini, fim)) && !entreCoisas(texto, ini)) continue; // "troco", "now"
    if (!pendente && (comentario || (rotulo && !verbo))) continue;
    if (media < limite - (pendente || verbo ? PARECE : 0) - (marcados.length ? COM_PRAZO : 0)) continue;
    lista.push({ tipo: marcados.length && !pendente ? 'DATA' : 'HOJE', ini, fim, tarefa: true, comoEsta: !verbo });
  }
  return lista.flatMap((t) => semPontas(texto, t)).sort((a, b) => a.ini - b.ini);
}

/** "leite" on a line among other single things; the first line may be their heading. */
function entreCoisas(texto: string, ini: number): boolean {
  const i = texto.slice(0, ini).split('\n').length - 1;
  const vizinhas = texto.split('\n').slice(i - 1, i + 2);
  return i > 0 && vizinhas.every((linha) => COISA.test(linha.trim()));
}
const COISA = /^(?:[-*•] )?\p{L}+(?: \p{L}+)?$/u;

/** "ligar pra minha esposa [a carga] já foi liberada" */
const JA_SE_FEZ = /^ *(?:já|already)(?!\p{L})/iu;

function alargar(texto: string, tarefa: DumpSpan, desde: number, pecas: readonly Marcado[], limite: number): void {
  const junta = (p: Marcado) => p.tag === 'O' && p.duvida! >= limite && texto[p.ini] !== ']';
  const dita = tarefa.fim;
  for (const p of pecas.filter(({ ini }) => ini >= dita)) {
    if (!junta(p)) break;
    tarefa.fim = p.fim;
  }
  if (JA_SE_FEZ.test(texto.slice(tarefa.fim))) tarefa.fim = dita;
  for (const p of pecas.filter(({ ini, fim }) => ini >= desde && fim <= tarefa.ini).reverse()) {
    if (!junta(p)) break;
    tarefa.ini = p.ini;
  }
  // "R$ 312,90"
  [tarefa.ini, tarefa.fim] = palavrasInteiras(texto, [tarefa.ini, tarefa.fim], (i) => /^\d[.,:/-]\d/.test(texto.slice(i - 1, i + 2)));
}

function* oracoes(texto: string): Generator<{ ini: number; fim: number }> {
  let de = 0;
  for (const m of [...texto.matchAll(ENTRE), { 0: '', index: texto.length }]) {
    const dentro = texto.slice(de, m.index);
    const ini = de + dentro.length - dentro.trimStart().length;
    if (dentro.trim()) yield { ini, fim: ini + dentro.trim().length };
    de = m.index + m[0].length;
  }
}

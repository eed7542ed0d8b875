/**
 * A second reader of Portuguese brain dumps, to compare the program's with: rules decide what is a task, and the reader
 * of messages is asked only for what they can't tell.
 */

import type { DumpResult, TarefaDeHoje } from '../../desktop/osterlo/despejo/resultado.ts';
import type { RadarReading } from '../../desktop/osterlo/leitor.ts';
import { ANTES, aparar, conjunto, DEPOIS, maiuscula, palavra, semAcento, separar } from '../../desktop/osterlo/palavras.ts';
import { acharTempo } from '../../desktop/osterlo/portugues/duracoes.ts';
import { acharPrazo, dataDoPrazo } from '../../desktop/osterlo/portugues/prazos.ts';
import { imperativo } from '../../desktop/osterlo/portugues/tarefa.ts';
import { iso } from '../../desktop/osterlo/quando/calendario.ts';
import type { TempoAchado } from '../../desktop/osterlo/quando/frases.ts';
import { infinitivosDe, type Verbos } from '../../desktop/osterlo/verbos.ts';
import { comecaAcao, comecaComVerbo, comOuSem, cortar, type DumpPiece, FINITO, INFINITIVO, limpar, pediu } from './despejo-cortes.ts';

/** "já paguei a luz" */
const FEITO =
  /^(?:[✅✔☑]|\[x\]|(?:eu\s+)?(?:j[áa]\s+)?(?:(?!(?:vou|vamos|estou|estamos|sou|sei|precisamos|oi|ai|aí|aqui|ali)\s)\p{L}+(?:ei|ou|i|amos))\s)/iu;
/**
 * Tested before any task is looked for: "não preciso mais ir ao banco" would otherwise still offer
 * its words as something to do.
 */
const NAO_MAIS = palavra(comOuSem('não (?:preciso|precisa|vou|tenho que) mais|desisti|cancelei|não dá pra'));
/**
 * Tells a name by its capital. It works because `OUTRA_PESSOA` is compiled without the `i` flag,
 * under which `\p{Lu}` would match small letters too; hence the spelled-out pairs such as `[Oo]`
 * there.
 */
const GRANDE = '\\p{Lu}[\\p{L}.]*';
/** "o contador ficou de ver o imposto" */
const OUTRA_PESSOA = new RegExp(
  [
    `^(?:(?:[OoAa]|[Oo][Ss]|[Aa][Ss]|[Mm]eus?|[Mm]inhas?|[Ss]eu|[Ss]ua|[Nn]oss[oa])\\s+\\S+(?:\\s+${GRANDE})?|${GRANDE}(?:\\s+${GRANDE})?|[Ee]l[ea]s?)`,
    '\\s+(?:vai|v[ãa]o|ficou de|ficaram de|precisa|tem que|deve|disse que vai|prometeu)(?:\\s+(?:me|te|nos))?',
    `\\s+(?!(?:ser|estar|ter|ficar)${DEPOIS})\\p{L}*[aeio]r${DEPOIS}`,
  ].join(''),
  'u',
);
/**
 * "ver se a Ana respondeu" begins with a verb, but the action is someone else's, so it must be
 * caught before the verb rule in `escolher`.
 */
const ESPERAR = new RegExp(
  `^(?:esperar|aguardar|v(?:er|ê|e) se|conferir se|checar se)\\s+(?:[oa]s?\\s+)?\\S+\\s+(?:\\S+\\s+)?(?:responder|mandar|mandou|enviar|enviou|respondeu|fez|fazer|pagar|pagou|assinar|assinou)${DEPOIS}`,
  'iu',
);
const NAO_ABRE_NOTA = new RegExp(
  `^(?:se|quando|que|porque|pq|como|caso|mas|nada|nenhuma?|tudo|isso|isto|aquilo|eu|ele|ela|n[ãa]o|ok|ah|oh|eh|ai+|ui|bom|blz|beleza|enfim|pronto|kk+|haha*|rs+|nossa|putz|vish|affs?|afe|ufa|argh|ugh|hum+|hmm+)${DEPOIS}`,
  'iu',
);
/**
 * Once the day is cut from "amanhã no dentista", "no dentista" is left; this takes off the "no".
 */
const PEDACO_DE_TAREFA = /^(?:d[eao]|pr[ao]|para|com|n[oa])\s+/i;
/**
 * "tenho reunião" is an appointment, "tenho que ligar" an obligation, which `limpar` handles.
 */
const COMPROMISSO = new RegExp(`^(?:eu\\s+)?tenho\\s+(?!(?:que|q)${DEPOIS})(?=\\p{L})`, 'iu');
/** "colocar tudo aqui": about the dump itself. */
const SO_O_DESPEJO = new RegExp(
  `^\\S+(?:\\s+(?:${comOuSem('tudo|isso|isto|aqui|aí|lá|as coisas|umas coisas|a cabeça|as ideias|a lista|mesmo|pra não esquecer')}))+$`,
  'iu',
);
const URGENTE = new RegExp(`${ANTES}(?:urgente|urg[êe]ncia|vital|prioridade|importante)${DEPOIS}|!{2,}`, 'iu');
/**
 * Small words that may surround a duration. Global, so that `soTempo` strips each of them: "uns 30
 * min" without its time leaves "uns", then nothing.
 */
const JUNTO_DO_TEMPO = palavra('uns|umas?|um|tipo|cerca de|mais ou menos|no|nisso|nisto|disso|pra isso|para isso', 'gi');
const SOLTA_NO_FIM = conjunto('até ate na no pra pro para');

interface RuleReaderOptions {
  ler(clausula: string, conversa: string[]): Promise<RadarReading>;
  verbos?: Verbos;
  hoje?: Date;
}

/**
 * Walks the clauses in the order written, which matters because `ultima`, the last task put in
 * `hoje`, can still be changed by the next clause: it may receive a duration or one more item. A
 * clause that does neither is set aside as done, left to another person, or turned into a task;
 * what yields no task goes to `ignorados`.
 */
export async function despejar(texto: string, { ler, verbos, hoje = new Date() }: RuleReaderOptions): Promise<DumpResult> {
  const infinitivos = infinitivosDe(verbos);
  const dia = new Date(hoje.getFullYear(), hoje.getMonth(), hoje.getDate());
  const clausulas = cortar(String(texto ?? ''), infinitivos);
  // Sentences with at least one clause that opens with a verb. Gathered before the loop, since
  // that clause may come after the one it helps to become a note.
  const comAcao = new Set(clausulas.filter((c) => comecaComVerbo(limpar(c.texto), c.texto, infinitivos)).map((c) => c.grupo));
  const r: DumpResult = { hoje: [], guardadas: [], ignorados: [] };
  const dadas = new Set<string>();
  let ultima: TarefaDeHoje | null = null;

  for (const c of clausulas) {
    const tempo = acharDuracao(c.texto);
    if (tempo && ultima && soTempo(sem(c.texto, tempo))) {
      // `ultima` is the same object that `r.hoje` holds, so "comprar pão, uns 20 min" sets 20 on
      // the task already listed.
      ultima.timebox_min = tempo.min;
      continue;
    }
    if (c.feito || FEITO.test(c.texto) || NAO_MAIS.test(c.texto)) {
      r.ignorados.push({ text: c.texto, por: 'feito ou cancelado' });
      continue;
    }
    if (OUTRA_PESSOA.test(c.texto) || ESPERAR.test(c.texto)) {
      r.guardadas.push({ text: maiuscula(limpar(c.texto)), por: 'outra pessoa', due: '' });
      // Forgotten, so that a following "leite" or "20 min" isn't attached to a task from before
      // the stored one.
      ultima = null;
      continue;
    }
    // "comprar pão, leite, ovos" stays one task, "Comprar pão, leite, ovos". After a note nothing
    // is joined: each item of a bare list stands for itself.
    if (ultima && ultima.fonte !== 'nota' && ehMaisUm(c, infinitivos)) {
      ultima.text += `, ${c.texto}`;
      continue;
    }

    // Urgency, duration and deadline are cut in this order, each from what the previous cut left.
    // "urgente pagar a luz amanhã 30 min" shrinks to "pagar a luz amanhã" for the reader and to
    // "pagar a luz" in `limpo`. The positions in `prazo` fit `semTempo` alone.
    const calmo = juntar(c.texto.replace(URGENTE, ' '));
    const duracao = acharDuracao(calmo);
    const semTempo = tirar(calmo, duracao);
    const prazo = acharPrazo(semTempo);
    const limpo = aparar(limpar(tirar(semTempo, prazo)).replace(PEDACO_DE_TAREFA, ''), /\s/, /[\s,;:.]/);
    const marcado = prazo !== null && COMPROMISSO.test(limpo);
    const lida = await ler(semTempo, []);
    const anotavel = c.linha || duracao !== null || prazo !== null || pediu(c.texto) || comAcao.has(c.grupo);
    const tarefa = escolher({ c, limpo: marcado ? limpo.replace(COMPROMISSO, '') : limpo, marcado, anotavel, lida, infinitivos });
    if (!tarefa) {
      r.ignorados.push({ text: c.texto, por: 'comentário' });
      continue;
    }
    const text = semPontaSolta(tarefa.text);
    const chave = semAcento(text).replace(/[^a-z0-9 ]+/g, '');
    if (dadas.has(chave)) continue;
    dadas.add(chave);

    // The deadline found by rule wins; the reader's own is used only where it took the clause for
    // Portuguese.
    const dito = prazo?.texto ?? (lida.lingua === 'pt' ? lida.partes.prazo[0] : '') ?? '';
    const { due, ateh } = dataDoPrazo(dito, dia);
    // ISO days compare as text in date order: 2026-10-01 is after 2026-09-30, so it is stored. An
    // empty `due` is smaller than any day and stays in `hoje`.
    if (due > iso(dia) && !ateh) {
      r.guardadas.push({ text, por: 'data', due, prazo: dito });
      ultima = null;
    } else {
      // Tested on the original clause, because `calmo` has already lost the urgent words.
      const importance = URGENTE.test(c.texto) ? 5 : 3;
      ultima = { text, prazo: dito, due, timebox_min: duracao?.min ?? 0, importance, fonte: tarefa.fonte };
      r.hoje.push(ultima);
    }
  }
  return r;
}

interface Escolha {
  c: DumpPiece;
  limpo: string;
  marcado: boolean; // an appointment: "amanhã tenho reunião"
  anotavel: boolean;
  lida: RadarReading;
  infinitivos: ReadonlySet<string>;
}
/** The task of a clause, by the first rule that finds one. */
function escolher({ c, limpo, marcado, anotavel, lida, infinitivos }: Escolha): { text: string; fonte: string } | null {
  if (SO_O_DESPEJO.test(limpo)) return null;
  const quantas = separar(limpo).length;
  if (comecaComVerbo(limpo, c.texto, infinitivos)) {
    // An infinitive stays as written; otherwise what `imperativo` returns replaces the first word
    // and the rest is kept.
    const pedido = new RegExp(`^${INFINITIVO}`, 'iu').test(limpo) ? '' : imperativo(limpo, infinitivos);
    return { text: maiuscula(pedido ? limpo.replace(/^\S+/, pedido) : limpo), fonte: 'verbo' };
  }
  if (marcado && quantas <= 8) return { text: maiuscula(limpo), fonte: 'compromisso' };
  if (lida.promessa && lida.tarefa) return { text: lida.tarefa.replace(/\s*\([^()]*\)\s*$/, ''), fonte: 'modelo' };
  // The last resort, for bare things like "ração do gato". `FINITO` is tested on the whole clause,
  // since cleaning may have removed the conjugated verb that marks a comment.
  const nota = anotavel && quantas <= 6 && /\p{L}{3}/u.test(limpo) && !FINITO.test(c.texto) && !NAO_ABRE_NOTA.test(limpo);
  return nota ? { text: maiuscula(limpo), fonte: 'nota' } : null;
}

/** "ovos" after "comprar pão, leite" */
const ehMaisUm = (c: DumpPiece, infinitivos: ReadonlySet<string>): boolean =>
  c.virgula && separar(c.texto).length <= 3 && !comecaAcao(limpar(c.texto), infinitivos) && !FINITO.test(c.texto);

/** "às 14h" tells when, not how long. */
function acharDuracao(texto: string): TempoAchado | null {
  const [tempo, prazo] = [acharTempo(texto), acharPrazo(texto)];
  // The two spans overlap when each starts before the other ends; spans that merely touch don't.
  return tempo && prazo && tempo.ini < prazo.fim && prazo.ini < tempo.fim ? null : tempo;
}

const soTempo = (resto: string): boolean => /^[\s,;.]*$/.test(resto.replace(JUNTO_DO_TEMPO, ''));
const juntar = (texto: string): string => texto.replace(/\s+/g, ' ').trim();
/**
 * Leaves a blank in place of the cut, so that the words on both sides don't merge.
 */
const sem = (texto: string, { ini, fim }: { ini: number; fim: number }): string => `${texto.slice(0, ini)} ${texto.slice(fim)}`;
const tirar = (texto: string, achado: { ini: number; fim: number } | null): string => (achado ? juntar(sem(texto, achado)) : texto);

function semPontaSolta(texto: string): string {
  const lista = separar(texto);
  // Drops one dangling word at most, and never the only one.
  return lista.length > 1 && SOLTA_NO_FIM.has(lista.at(-1)!.toLowerCase()) ? lista.slice(0, -1).join(' ') : texto;
}

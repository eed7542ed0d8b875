/** Compares what a reader made of one dump with what it should have made. */

import { planoDoDespejo } from '../../desktop/osterlo/despejo/plano-local.ts';
import type { DumpResult } from '../../desktop/osterlo/despejo/resultado.ts';
import { iso } from '../../desktop/osterlo/quando/calendario.ts';
import { horaDoPrazo } from '../../desktop/osterlo/quando/hora.ts';
import { DIA_DE_REFERENCIA, type DumpProofCase, dobrar, type KeyList, type Quando } from './despejos.ts';

/**
 * Mostly pairs of what was expected and what was met. `lugarErrado`, `nada`, `perdidas` and
 * `inventadas` have no partner, since they count errors. A caller can pass one object through many
 * cases, as `pontuar` only adds to it.
 */
export const novosTotais = () => ({
  hoje: 0,
  hojeOk: 0,
  guardar: 0,
  guardarOk: 0,
  dueTot: 0,
  dueOk: 0,
  qualquer: 0,
  qualquerOk: 0,
  lugarErrado: 0,
  nada: 0,
  tempo: 0,
  tempoOk: 0,
  hora: 0,
  horaOk: 0,
  dias: 0, // named by the writer, and still with their thing
  diasOk: 0,
  horas: 0,
  horasOk: 0,
  perdidas: 0, // their words stand in no task at all
  inventadas: 0,
});
export type DumpTotals = ReturnType<typeof novosTotais>;

/** Adds one case to the totals and gives its errors; a task meets one expectation only. */
export function pontuar(caso: DumpProofCase, lido: DumpResult, totais: DumpTotals): string[] {
  const erros: string[] = [];
  // Copies from which each matched task is taken out; `lido` itself stays whole, because
  // durations, hours and days are looked up in it again further down.
  const hoje = new Set(lido.hoje);
  const guardadas = new Set(lido.guardadas);
  // Each word may stand anywhere in the folded text, even inside another word. The key isn't
  // folded, so it must be written that way.
  const tem = (chave: KeyList) => (tarefa: { text: string }) => chave.every((palavra) => dobrar(tarefa.text).includes(palavra));
  function pegar<T extends { text: string }>(lista: Set<T>, chave: KeyList): T | undefined {
    const achada = [...lista].find(tem(chave));
    if (achada) lista.delete(achada);
    return achada;
  }

  // Kept from before any task is taken. A missing thing is thus `perdidas` only if no task holds
  // its words, not when another expectation has already used up the one that did.
  const tudo = [...hoje, ...guardadas];
  function faltou(chave: KeyList, erro: string) {
    if (!tudo.some(tem(chave))) totais.perdidas++;
    erros.push(`${erro}: ${chave}`);
  }

  // The order of these loops matters, as each sees only what the earlier ones left: today's
  // things, then those to keep, then those that may stand in either list, then those that should
  // be no task.
  for (const chave of caso.hoje) {
    totais.hoje++;
    if (pegar(hoje, chave)) totais.hojeOk++;
    else if (pegar(guardadas, chave)) {
      totais.lugarErrado++;
      erros.push(`em Hoje, saiu nas guardadas: ${chave}`);
    } else faltou(chave, 'faltou em Hoje');
  }
  for (const { chave, por, due } of caso.guardar) {
    totais.guardar++;
    const item = pegar(guardadas, chave);
    if (item) {
      // Only "somebody else's" is told apart from the rest; any two other reasons count as the
      // same.
      if ((por === 'outra') === (item.por === 'outra pessoa')) totais.guardarOk++;
      else erros.push(`guardada pelo motivo errado: ${chave} (${item.por})`);
      // A day is scored only for a thing found among the kept ones, so `dueTot` may be lower than
      // the number of days in the case.
      if (!due) continue;
      totais.dueTot++;
      if (item.due === due) totais.dueOk++;
      else erros.push(`data ${chave}: ${item.due || 'nenhuma'} (esperado ${due})`);
    } else if (pegar(hoje, chave)) {
      totais.lugarErrado++;
      erros.push(`nas guardadas, saiu em Hoje: ${chave}`);
    } else faltou(chave, 'faltou nas guardadas');
  }
  for (const chave of caso.qualquer) {
    totais.qualquer++;
    // The kept tasks are searched only when today has none, so one expectation never takes two
    // tasks.
    if (pegar(hoje, chave) ?? pegar(guardadas, chave)) totais.qualquerOk++;
    else faltou(chave, 'faltou (hoje ou guardadas)');
  }
  for (const chave of caso.nada) {
    // The task is taken out here too, so it is reported as unwanted and not a second time as
    // invented.
    if (!(pegar(hoje, chave) ?? pegar(guardadas, chave))) continue;
    totais.nada++;
    erros.push(`virou tarefa e não devia: ${chave}`);
  }
  for (const { chave, min } of caso.tempo) {
    totais.tempo++;
    // Looks in the whole list of today without taking anything, so one task can meet this and the
    // checks above. A thing that went to the kept ones fails here.
    const tarefa = lido.hoje.find(tem(chave));
    if (tarefa?.timebox_min === min) totais.tempoOk++;
    else erros.push(`tempo ${chave}: ${tarefa?.timebox_min ?? '-'} (esperado ${min})`);
  }
  for (const { chave, before } of caso.hora) {
    totais.hora++;
    const lida = horaDoPrazo(lido.hoje.find(tem(chave))?.prazo ?? '');
    if (lida === before) totais.horaOk++;
    else erros.push(`hora ${chave}: ${lida || '-'} (esperado ${before})`);
  }
  const esteDia = iso(DIA_DE_REFERENCIA());
  const { today, parked } = planoDoDespejo(lido, esteDia);
  const itens: Item[] = [...today.map((item) => ({ ...item, due: item.due || esteDia })), ...parked]; // what stands in today is today's
  for (const quando of caso.quando) {
    const daCoisa = itens.filter(tem(quando.chave));
    const { palavras, dia, hora } = quando;
    if (dia) {
      totais.dias++;
      // The day is right if the plan has it, or if the writer's own words for it are still there
      // to read. One matching item is enough.
      if (daCoisa.some((item) => item.due === dia || dizAinda(item, palavras))) totais.diasOk++;
      else erros.push(`dia ${quando.chave}: "${palavras}" (esperado ${dia})`);
    }
    if (hora) {
      totais.horas++;
      if (daCoisa.some((item) => guardaHora(item, quando))) totais.horasOk++;
      else erros.push(`hora de ${quando.chave}: "${palavras}" (esperado ${hora})`);
    }
  }
  // Whatever no expectation took is counted as invented, so this must come after all the loops
  // that take tasks.
  totais.inventadas += hoje.size + guardadas.size;
  for (const { text } of hoje) erros.push(`inventada em Hoje: "${text}"`);
  for (const { text } of guardadas) erros.push(`inventada nas guardadas: "${text}"`);
  return erros;
}

/** What the person gets to see of a task, for today or for later. */
interface Item {
  text: string;
  deadline_text?: string;
  before?: string;
  due?: string;
}
/**
 * Folded in the same way as the words it is compared with.
 */
const dito = ({ text, deadline_text = '' }: Item) => dobrar(`${text} ${deadline_text}`);
/**
 * All the words must be there, in any order; each may be part of a longer one.
 */
const dizAinda = (item: Item, palavras: string) =>
  dobrar(palavras)
    .split(/\s+/)
    .every((palavra) => dito(item).includes(palavra));

/** What each hour of the clock is called, from twelve on. */
const HORAS_FALADAS =
  'twelve/doze one/uma two/duas three/tres four/quatro five/cinco six/seis seven/sete eight/oito nine/nove ten/dez eleven/onze'.split(' ');
/**
 * Digits and letters are parted: "14h30" gives "14", "h" and "30". It expects folded text, as an
 * accented letter would break a word.
 */
const partes = (texto: string): string[] => texto.match(/\d+|[a-z]+/g) ?? [];
/**
 * Tries the exact hour and the full words first, then settles for the hour alone. For "2 da tarde"
 * and 14:00, an item that says only "2" passes: 14 % 12 is 2, and "2" is in both texts.
 */
function guardaHora(item: Item, { palavras, hora }: Quando): boolean {
  if (item.before === hora || horaDoPrazo(dito(item)) === hora || dizAinda(item, palavras)) return true;
  // Twelve and midnight both give 0, which is why the spoken hours start at twelve.
  const doze = Number(hora.slice(0, 2)) % 12;
  const ehHora = (parte: string) => (/\d/.test(parte) ? Number(parte) % 12 === doze : HORAS_FALADAS[doze]!.split('/').includes(parte));
  const ditas = partes(dito(item));
  // The hour must come back in the form the writer used: "duas" in the note isn't met here by a
  // "2" in the item.
  return partes(dobrar(palavras)).some((parte) => ehHora(parte) && ditas.includes(parte));
}

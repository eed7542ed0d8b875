/**
 * Which deadline and duration belongs to which task of a dump, and what a title says of the tasks below it:
 *
 *     sexta:
 *     dentista 14h           → "sexta 14h"
 *     ler o contrato 30 min  → "sexta", 30 minutes
 */
import { iso } from '../quando/calendario.ts';
import { horaDoPrazo } from './hora.ts';
import type { Lingua } from './lingua.ts';
import { type Lugares, lugares } from './lugares.ts';
import type { DumpSpan } from './marcas.ts';
import { lerPrazos, type Solto, type Titulo } from './prazos-ditos.ts';

type DizDia = (t?: string) => boolean;

export function darPrazos(texto: string, trechos: readonly DumpSpan[], lingua: Lingua, hoje: Date): void {
  const tarefas = trechos.filter((t) => t.tarefa);
  const lugar = lugares(texto);
  const dizDia: DizDia = (t) => !!t && lingua.dataDoPrazo(t, hoje).due !== '';
  const { titulos, soltos } = lerPrazos(texto, trechos, lingua, lugar);
  for (const solto of soltos) entregar(solto, tarefas, lugar, dizDia);
  for (const titulo of titulos) aplicarTitulo(titulo, tarefas, lugar, dizDia);
  const abremFrase = soltos.filter((s) => s.tipo === 'prazo' && (s.depois || !s.antes) && lingua.dataDoPrazo(s.t, hoje).due > iso(hoje));
  herdarDias(abremFrase, tarefas, lugar, dizDia);
}

/** To the task after it, or the nearest of its clause; words that find no task without a deadline join the nearest one's. */
function entregar(s: Solto, tarefas: readonly DumpSpan[], lugar: Lugares, dizDia: DizDia): void {
  const perto = maisPerto(tarefas, s, lugar);
  /** "sexta reunião às 14h": a day and its hour */
  const completa = (t?: DumpSpan) =>
    s.tipo === 'prazo' && t?.prazo !== undefined && dizDia(t.prazo) !== dizDia(s.t) && !(horaDoPrazo(t.prazo) && horaDoPrazo(s.t));
  const dona = completa(s.antes) ? s.antes : s.naFrente ? s.depois : perto[0];
  if (!dona) return;
  const livre = perto.find((tarefa) => !tarefa[s.tipo] && lugar.oracao(tarefa.ini) === lugar.oracao(s.ini));
  const dela = dona[s.tipo];
  if (!dela || s.t.includes(dela) || AGORA.test(dela)) {
    dona[s.tipo] = s.t;
    if (s.tipo === 'prazo') dona.aoLado = dona === s.antes || dona === s.depois;
  } else if (livre && !completa(dona)) livre[s.tipo] = s.t;
  // "hoje e, se não der, amanhã" is for today
  else if (s.tipo === 'prazo' && !(HOJE.test(dela) && dizDia(s.t)))
    dona.prazo = dizDia(s.t) && !dizDia(dela) ? `${s.t} ${dela}` : `${dela} ${s.t}`;
}

/** It holds for the tasks after it that name no day of their own: "sexta" over "dentista 14h" gives "sexta 14h". */
function aplicarTitulo(titulo: Titulo, tarefas: readonly DumpSpan[], lugar: Lugares, dizDia: DizDia): void {
  for (const tarefa of tarefas) {
    if (tarefa.ini <= titulo.ini || tarefa.ini >= titulo.ate || dizDia(tarefa.prazo)) continue;
    // "amanhã: lavar o carro, feira. Agora só falta jantar"
    if (titulo.soNaLinha && tarefa.tipo === 'HOJE' && lugar.frase(titulo.ini) !== lugar.frase(tarefa.ini)) continue;
    tarefa.aoLado = true;
    tarefa.prazo = tarefa.prazo ? `${titulo.t} ${tarefa.prazo}` : titulo.t;
  }
}

/** "amanhã levo a Ana, o bolo e as cadeiras": what is for a later day, but names none, shares the last one named in its sentence. */
function herdarDias(dias: readonly Solto[], tarefas: readonly DumpSpan[], lugar: Lugares, dizDia: DizDia): void {
  for (const tarefa of tarefas) {
    if (tarefa.tipo !== 'DATA' || dizDia(tarefa.prazo)) continue;
    const dia = dias.findLast((s) => s.ini < tarefa.ini && lugar.frase(s.ini) === lugar.frase(tarefa.ini));
    if (dia) tarefa.prazo = tarefa.prazo ? `${dia.t} ${tarefa.prazo}` : dia.t;
  }
}

/** "my appointment is now [October 20]" */
const AGORA = /^(?:now|agora)$/i;
const HOJE = /^(?:hoje|hj|today)(?!\p{L})/iu;
const VIZINHAS = 4;
/** The tasks around it on its line, those of its clause first, then by their distance. */
function maisPerto(tarefas: readonly DumpSpan[], s: Solto, lugar: Lugares): DumpSpan[] {
  const longe = (tarefa: DumpSpan): number => {
    const [de, ate] = tarefa.ini < s.ini ? [tarefa.fim, s.ini] : [s.fim, tarefa.ini];
    const outraOracao = ate > de && lugar.oracao(de) !== lugar.oracao(ate);
    const outraFrase = outraOracao && lugar.frase(de) !== lugar.frase(ate);
    // a duration comes behind its task: "post the forms, recorded delivery, 10 mins if there's no queue"
    return Math.max(0, ate - de) + (outraOracao ? 1e6 : 0) + (outraFrase ? 1e6 : 0) + (s.tipo === 'tempo' && tarefa.ini > s.ini ? 1e7 : 0);
  };
  const aqui = tarefas.findIndex((tarefa) => tarefa.ini > s.ini);
  const meio = aqui < 0 ? tarefas.length : aqui;
  return tarefas
    .slice(Math.max(0, meio - VIZINHAS), meio + VIZINHAS)
    .filter((tarefa) => lugar.linha(tarefa.ini) === lugar.linha(s.ini))
    .sort((a, b) => longe(a) - longe(b));
}

/**
 * Which deadline and duration belongs to which task of a dump, and what a title says of the tasks below it:
 *
 *     sexta:
 *     dentista 14h           → "sexta 14h"
 *     ler o contrato 30 min  → "sexta", 30 minutes
 */
import { palavra } from '../palavras.ts';
import { iso } from '../quando/calendario.ts';
import { ehEspera, horaDoPrazo } from './hora.ts';
import type { Lingua } from './lingua.ts';
import { type Lugares, lugares } from './lugares.ts';
import type { DumpSpan } from './trechos.ts';

export function darPrazos(texto: string, trechos: readonly DumpSpan[], lingua: Lingua, hoje: Date): void {
  const tarefas = trechos.filter((t) => t.tarefa);
  const lugar = lugares(texto);
  const { titulos, soltos } = lerPrazos(texto, trechos, lingua, lugar);
  const dizDia = (t?: string) => !!t && lingua.dataDoPrazo(t, hoje).due !== '';
  for (const solto of soltos) entregar(solto, tarefas, lugar, dizDia);
  aplicarTitulos(texto, titulos, tarefas, lugar, lingua, hoje);
  herdarDias(
    tarefas,
    soltos.filter((s) => s.tipo === 'prazo' && (s.aoLado[1] || !s.aoLado[0]) && lingua.dataDoPrazo(s.t, hoje).due > iso(hoje)),
    lugar,
    dizDia,
  );
}

interface Titulo {
  ini: number;
  t: string;
  soNaLinha: boolean; // for the rest of its line, or for the lines below
}
interface Solto {
  ini: number;
  fim: number;
  t: string;
  tipo: 'prazo' | 'tempo';
  aoLado: (DumpSpan | undefined)[]; // the tasks that it touches
  seguinte?: DumpSpan; // the task after it, on a line that puts the hours first: "8h academia 9h30 reunião"
}

/** The titles of a dump, and the deadlines and durations that are none. */
function lerPrazos(texto: string, trechos: readonly DumpSpan[], lingua: Lingua, lugar: Lugares): { titulos: Titulo[]; soltos: Solto[] } {
  const titulos = diasSozinhos(texto, lingua);
  const soltos: Solto[] = [];
  let [oracao, horaNaFrente] = [-1, false];
  for (const [i, s] of trechos.entries()) {
    const t = texto.slice(s.ini, s.fim).trim();
    const dizQuando = /\d/.test(t) || (/\p{L}/u.test(t) && !lingua.soFuncional(t)); // a mere "-" or "o" doesn't
    if (s.tarefa || !dizQuando || titulos.some(({ ini, t }) => ini <= s.ini && s.ini < ini + t.length)) continue;
    const antes = vizinha(texto, trechos[i - 1], s, ATE_O_PRAZO);
    const depois = vizinha(texto, s, trechos[i + 1], ATE_A_TAREFA);
    const tipo = tipoCerto(s.tipo, t, lingua, antes && texto.slice(antes.ini, antes.fim), depois !== undefined);
    const titulo = tipo === 'prazo' && tituloEm(texto, s, t);
    if (titulo) {
      titulos.push(titulo);
      continue;
    }
    const naOracao = antes && lugar.oracao(antes.fim) === lugar.oracao(s.ini);
    if (lugar.oracao(s.ini) !== oracao) [oracao, horaNaFrente] = [lugar.oracao(s.ini), !naOracao && depois !== undefined];
    const deOutra = antes && DE_OUTRA_ORACAO.test(texto.slice(antes.ini, antes.fim));
    soltos.push({
      ini: s.ini,
      fim: s.fim,
      t,
      tipo,
      aoLado: [deOutra ? undefined : antes, depois],
      seguinte: horaNaFrente ? depois : undefined,
    });
  }
  return { titulos, soltos };
}

/** To the task after it, or the nearest of its clause; words that find no task without a deadline join the nearest one's. */
function entregar(s: Solto, tarefas: readonly DumpSpan[], lugar: Lugares, dizDia: (t?: string) => boolean): void {
  const perto = maisPerto(tarefas, s, lugar);
  /** "sexta reunião às 14h": a day and its hour */
  const completa = (t?: DumpSpan) => s.tipo === 'prazo' && t?.prazo !== undefined && dizDia(t.prazo) !== dizDia(s.t);
  const dona = completa(s.aoLado[0]) ? s.aoLado[0] : (s.seguinte ?? perto[0]);
  if (!dona) return;
  const livre = perto.find((tarefa) => !tarefa[s.tipo] && lugar.oracao(tarefa.ini) === lugar.oracao(s.ini));
  const dela = dona[s.tipo];
  if (!dela) {
    dona[s.tipo] = s.t;
    if (s.tipo === 'prazo') dona.aoLado = s.aoLado.includes(dona);
  } else if (livre && !completa(dona)) livre[s.tipo] = s.t;
  else if (s.tipo === 'prazo') dona.prazo = dizDia(s.t) && !dizDia(dela) ? `${s.t} ${dela}` : `${dela} ${s.t}`;
}

/** "amanhã levo a Ana, o bolo e as cadeiras": what is for a later day, but names none, shares the last one named in its sentence. */
function herdarDias(tarefas: readonly DumpSpan[], dias: readonly Solto[], lugar: Lugares, dizDia: (t?: string) => boolean): void {
  for (const tarefa of tarefas) {
    if (tarefa.tipo !== 'DATA' || dizDia(tarefa.prazo)) continue;
    const dia = dias.findLast((s) => s.ini < tarefa.ini && lugar.frase(s.ini) === lugar.frase(tarefa.ini));
    if (dia) tarefa.prazo = tarefa.prazo ? `${dia.t} ${tarefa.prazo}` : dia.t;
  }
}

function aplicarTitulos(texto: string, titulos: Titulo[], tarefas: readonly DumpSpan[], lugar: Lugares, lingua: Lingua, hoje: Date): void {
  titulos.sort((a, b) => a.ini - b.ini);
  for (const [i, titulo] of titulos.entries()) {
    const fim = titulo.soNaLinha ? fimDaLinhaDe(texto, titulo.ini) : fimDaLista(texto, titulo);
    const ate = Math.min(fim, titulos[i + 1]?.ini ?? fim);
    for (const tarefa of tarefas) {
      if (tarefa.ini <= titulo.ini || tarefa.ini >= ate) continue;
      // "amanhã: lavar o carro, feira. Agora só falta jantar"
      if (titulo.soNaLinha && tarefa.tipo === 'HOJE' && lugar.frase(titulo.ini) !== lugar.frase(tarefa.ini)) continue;
      if (!lingua.dataDoPrazo(tarefa.prazo ?? '', hoje).due) tarefa.aoLado = true;
      if (!tarefa.prazo) tarefa.prazo = titulo.t;
      else if (!lingua.dataDoPrazo(tarefa.prazo, hoje).due) tarefa.prazo = `${titulo.t} ${tarefa.prazo}`;
    }
  }
}

function fimDaLinhaDe(texto: string, posicao: number): number {
  const quebra = texto.slice(posicao).search(/[\r\n]/);
  return quebra < 0 ? texto.length : posicao + quebra;
}
/** The list below a title ends at an empty line. */
function fimDaLista(texto: string, { ini, t }: Titulo): number {
  const lista = ini + t.length + /^[^\r\n]*\s*/.exec(texto.slice(ini + t.length))![0].length;
  const vazia = texto.slice(lista).search(/\n[^\S\n]*\n/);
  return vazia < 0 ? texto.length : lista + vazia;
}

/** "dentista, [amanhã]", "a prova é [sexta]" */
const ATE_O_PRAZO = /^[ \t]*(?:[,(–-][ \t]*)?(?:(?:é|eh|is|on|at|n[ao]|em)[ \t]+)?$/i;
/** "friday I've to [phone]", "30 min de [esteira]" */
const ATE_A_TAREFA =
  /^[ \t]*(?:(?:eu |i ?)?(?:tenho (?:que|q)|tem(?: que)?|preciso|vou|d[aeo]|need to|have to|['’]?ve (?:got )?to|gotta|got to|must|am|['’]?m|of)[ \t]+)?$/i;
/** The one of two neighbours that is a task, when next to nothing stands between them. */
function vizinha(texto: string, a: DumpSpan | undefined, b: DumpSpan | undefined, entre: RegExp): DumpSpan | undefined {
  return a && b && entre.test(texto.slice(a.fim, b.ini)) ? [a, b].find((s) => s.tarefa) : undefined;
}
/** "avisar que ela não vai amanhã" */
const DE_OUTRA_ORACAO = /\s(?:que|q|se|that|if|eu|ele|ela|i['’]?m?|he|she|they)(?:\s|$)/i;

const MAIS_QUE_TRABALHO = 480; // "até 18h" is never 18 hours of work
const MAIS_QUE_TRABALHO_NA_FRENTE = 300; // "lavar o carro 8h", but "8h academia"
/** "reunião 8h": nobody says of these how long they take. */
const COMPROMISSO = palavra(
  'reuni[ãa]o|call|dentista|m[ée]dic[oa]|consulta|exame|aula|treino|academia|entrevista|voo|v[ôo]o|terapia|psic[óo]log[oa]|vacina|escola|jantar|almo[çc]o|culto|missa|ensaio|plant[ãa]o',
);

/** The model may take one for the other: "10 min" is a duration, "amanhã" and "até 18h" are deadlines. */
function tipoCerto(tipo: string, t: string, lingua: Lingua, antes: string | undefined, antesDaTarefa: boolean): 'prazo' | 'tempo' {
  const minutos = lingua.minutos(t);
  const demais = antesDaTarefa ? MAIS_QUE_TRABALHO_NA_FRENTE : MAIS_QUE_TRABALHO;
  if (lingua.ehRelogio(t) || minutos > demais || (antes && /^\d{1,2}h$/i.test(t) && COMPROMISSO.test(antes))) return 'prazo';
  const achado = lingua.acharQuandos(t).length > 0;
  if (tipo === 'PRAZO') return minutos > 0 && !achado && !ehEspera(t) ? 'tempo' : 'prazo';
  return ehEspera(t) || (!minutos && (achado || horaDoPrazo(t))) ? 'prazo' : 'tempo';
}

const SO_MARCADOR =
  /^[\s\-*•·\d.)[\]]*(?:(?:\p{Extended_Pictographic}|\p{Emoji_Modifier}|\u{FE0F}|\u{200D}|\u{20E3})\s*)*(?:(?:ok|okay|right|so|and|then|well|bom|ent[ãa]o|e|a[íi])[\s,]+){0,2}$/iu;
const MARCA_DE_TITULO = /[^\S\r\n]*(?:\([^)\r\n]*\)[^\S\r\n]*)?[:\-–]([^\S\r\n]*[\r\n])?/y;

function tituloEm(texto: string, s: DumpSpan, t: string): Titulo | null {
  const antes = texto
    .slice(Math.max(0, s.ini - 60), s.ini)
    .split(/[\r\n]|[.!?]\s/)
    .at(-1)!;
  MARCA_DE_TITULO.lastIndex = s.fim;
  const marca = MARCA_DE_TITULO.exec(texto);
  return marca && SO_MARCADOR.test(antes) ? { ini: s.ini, t, soNaLinha: !marca[1] } : null;
}

/** A line with nothing but a day, "# Quinta" or "Sat 16/1", is a title too. */
function diasSozinhos(texto: string, lingua: Lingua): Titulo[] {
  const linhas = texto.matchAll(/^([^\S\r\n]*(?:#{1,3}[^\S\r\n]*)?)([\p{L}\d][\p{L}\d ,/-]{1,30}?)[^\S\r\n]*[\r\n]/gmu);
  return Array.from(linhas, ({ index, 1: marca = '', 2: t = '' }) => ({ ini: index + marca.length, t, soNaLinha: false })).filter(({ t }) =>
    soDizQuando(t, lingua),
  );
}
function soDizQuando(t: string, lingua: Lingua): boolean {
  const resto = lingua.acharQuandos(t).reduceRight((r, { ini, fim }) => r.slice(0, ini) + r.slice(fim), t);
  return resto !== t && !/[\p{L}\d]/u.test(resto);
}

const VIZINHAS = 4;
/** The tasks around it on its line, those of its clause first, then by their distance. */
function maisPerto(tarefas: readonly DumpSpan[], s: Solto, lugar: Lugares): DumpSpan[] {
  const longe = (tarefa: DumpSpan): number => {
    const [de, ate] = tarefa.ini < s.ini ? [tarefa.fim, s.ini] : [s.fim, tarefa.ini];
    const outraOracao = ate > de && lugar.oracao(de) !== lugar.oracao(ate);
    // a duration comes behind its task: "post the forms, recorded delivery, 10 mins if there's no queue"
    return Math.max(0, ate - de) + (outraOracao ? 1e6 : 0) + (s.tipo === 'tempo' && tarefa.ini > s.ini ? 1e7 : 0);
  };
  const aqui = tarefas.findIndex((tarefa) => tarefa.ini > s.ini);
  const meio = aqui < 0 ? tarefas.length : aqui;
  return tarefas
    .slice(Math.max(0, meio - VIZINHAS), meio + VIZINHAS)
    .filter((tarefa) => lugar.linha(tarefa.ini) === lugar.linha(s.ini))
    .sort((a, b) => longe(a) - longe(b));
}

/** What a dump says of days, hours and lengths: titles such as "amanhã:", and words beside a task. */
import { palavra } from '../palavras.ts';
import { ehEspera, horaDoPrazo } from './hora.ts';
import type { Lingua } from './lingua.ts';
import type { Lugares } from './lugares.ts';
import type { DumpSpan } from './marcas.ts';

export interface Titulo {
  ini: number;
  ate: number; // it holds until there
  t: string;
  soNaLinha: boolean; // for the rest of its line, not for the lines below
}
export interface Solto {
  ini: number;
  fim: number;
  t: string;
  tipo: 'prazo' | 'tempo';
  antes?: DumpSpan; // the task that it touches before it, and behind it
  depois?: DumpSpan;
  naFrente: boolean; // its clause puts the hours first: "8h academia 9h30 reunião"
}

/** The titles of a dump, and the deadlines and durations that are none. */
export function lerPrazos(
  texto: string,
  trechos: readonly DumpSpan[],
  lingua: Lingua,
  lugar: Lugares,
): { titulos: Titulo[]; soltos: Solto[] } {
  const titulos = diasSozinhos(texto, lingua);
  const soltos: Solto[] = [];
  let [oracao, horaNaFrente] = [-1, false];
  for (const [i, s] of trechos.entries()) {
    const t = texto.slice(s.ini - (VENCE.exec(texto.slice(Math.max(0, s.ini - 20), s.ini))?.[0].length ?? 0), s.fim).trim();
    const dizQuando = /\d/.test(t) || (/\p{L}/u.test(t) && !lingua.soFuncional(t)); // a mere "-" or "o" doesn't
    if (s.tarefa || !dizQuando || titulos.some(({ ini, t }) => ini <= s.ini && s.ini < ini + t.length)) continue;
    const antes = vizinha(texto, trechos[i - 1], s, ATE_O_PRAZO);
    const depois = vizinha(texto, s, trechos[i + 1], lingua.minutos(t) ? ATE_O_TRABALHO : ATE_A_TAREFA);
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
      antes: deOutra ? undefined : antes,
      depois,
      naFrente: horaNaFrente && depois !== undefined,
    });
  }
  titulos.sort((a, b) => a.ini - b.ini);
  for (const [i, titulo] of titulos.entries()) titulo.ate = Math.min(titulo.ate, titulos[i + 1]?.ini ?? titulo.ate);
  return { titulos, soltos };
}

/** "o seguro [vence] dia 15", "passport ([expires] 14 november)": the work comes before that day. */
const VENCE = /(?<!\p{L})(?:vence|fecha|expira|encerra|termina|expires?|renews?|runs out|ends|closes?|is due|due) (?:(?:em|no|on|in) )?$/iu;

/** "dentista, [amanhã]", "a prova é [sexta]" */
const ATE_O_PRAZO = /^[ \t]*(?:[,(~–-][ \t]*){0,2}(?:(?:é|eh|is|on|at|n[ao]|em)[ \t]+)?$/i;
/** "friday I've to [phone]", "30 min de [esteira]" */
const ATE_A_TAREFA =
  /^[ \t]*(?:(?:eu |i ?)?(?:tenho (?:que|q)|tem(?: que)?|preciso|vou|d[aeo]|need to|have to|['’]?ve (?:got )?to|gotta|got to|must|am|['’]?m|of)[ \t]+)?$/i;
/** "quero 1h pra [estudar]", "20 mins to [look at the budget]" */
const ATE_O_TRABALHO = new RegExp(`${ATE_A_TAREFA.source}|^[ \\t]*(?:pr[ao]|para|to)[ \\t]+$`, 'i');
/** The one of two neighbours that is a task, when next to nothing stands between them. */
function vizinha(texto: string, a: DumpSpan | undefined, b: DumpSpan | undefined, entre: RegExp): DumpSpan | undefined {
  return a && b && entre.test(texto.slice(a.fim, b.ini)) ? [a, b].find((s) => s.tarefa) : undefined;
}
/** "avisar que ela não vai amanhã" */
const DE_OUTRA_ORACAO = /\s(?:que|q|se|that|if|eu|ele|ela|i['’]?m?|he|she|they)(?:\s|$)/i;

const MAIS_QUE_TRABALHO = 480; // "até 18h" is never 18 hours of work
const MAIS_QUE_TRABALHO_NA_FRENTE = 300; // "lavar o carro 8h", but "8h academia"
/** "reunião 8h", "buscar a Lia 7h": nobody says of these how long they take. */
const COMPROMISSO = palavra(
  'reuni[ãa]o|call|dentista|m[ée]dic[oa]|consulta|exame|aula|treino|academia|entrevista|voo|v[ôo]o|terapia|psic[óo]log[oa]|vacina|escola|jantar|almo[çc]o|culto|missa|ensaio|plant[ãa]o|rem[ée]dio|insulina|[ôo]nibus|bus[ãa]o|trem|acordar|sair|chegar|buscar|levar|tomar|abrir|ligar',
);

/** "8h" and "8h e 20h"; "academia, 1h" is its length */
const HORA_CHEIA = /^(?![12]h)\d{1,2}h(?: e \d{1,2}h)*$/i;

/** The model may take one for the other: "10 min" is a duration, "amanhã" and "até 18h" are deadlines. */
function tipoCerto(tipo: string, t: string, lingua: Lingua, antes: string | undefined, antesDaTarefa: boolean): 'prazo' | 'tempo' {
  const minutos = lingua.minutos(t);
  const demais = antesDaTarefa ? MAIS_QUE_TRABALHO_NA_FRENTE : MAIS_QUE_TRABALHO;
  if (lingua.ehRelogio(t) || minutos > demais || (antes && HORA_CHEIA.test(t) && COMPROMISSO.test(antes))) return 'prazo';
  const achado = lingua.acharQuandos(t).length > 0;
  if (tipo === 'PRAZO') return minutos > 0 && !achado && !ehEspera(t) ? 'tempo' : 'prazo';
  return ehEspera(t) || (!minutos && (achado || horaDoPrazo(t))) ? 'prazo' : 'tempo';
}

const SO_MARCADOR =
  /^[\s\-*•·\d.)[\]]*(?:(?:\p{Extended_Pictographic}|\p{Emoji_Modifier}|\u{FE0F}|\u{200D}|\u{20E3})\s*)*(?:(?:ok|okay|right|so|and|then|well|bom|ent[ãa]o|e|a[íi])[\s,]+){0,2}$/iu;
const MARCA_DE_TITULO = /[^\S\r\n]*(?:\([^)\r\n]*\)[^\S\r\n]*)?[:\-–]([^\S\r\n]*[\r\n])?/y;

/** "Clientes [amanhã:]" over a list */
const NOME_DA_LISTA = /^\W*\p{L}+(?: \p{L}+){0,2} $/u;
function tituloEm(texto: string, s: DumpSpan, t: string): Titulo | null {
  const antes = texto
    .slice(Math.max(0, s.ini - 60), s.ini)
    .split(/[\r\n]|[.!?]\s/)
    .at(-1)!;
  MARCA_DE_TITULO.lastIndex = s.fim;
  const marca = MARCA_DE_TITULO.exec(texto);
  const soNaLinha = !marca?.[1];
  if (!marca || !(SO_MARCADOR.test(antes) || (!soNaLinha && NOME_DA_LISTA.test(antes)))) return null;
  return { ini: s.ini, t, soNaLinha, ate: soNaLinha ? fimDaLinha(texto, s.ini) : fimDaLista(texto, s.ini + t.length) };
}

/** A line with nothing but a day, "# Quinta" or "Sat 16/1", is a title too. */
function diasSozinhos(texto: string, lingua: Lingua): Titulo[] {
  const linhas = texto.matchAll(/^([^\S\r\n]*(?:#{1,3}[^\S\r\n]*)?)([\p{L}\d][\p{L}\d ,/-]{1,30}?)[^\S\r\n]*[\r\n]/gmu);
  return Array.from(linhas).flatMap(({ index, 1: marca = '', 2: t = '' }) => {
    const ini = index + marca.length;
    return soDizQuando(t, lingua) ? [{ ini, t, soNaLinha: false, ate: fimDaLista(texto, ini + t.length) }] : [];
  });
}
function soDizQuando(t: string, lingua: Lingua): boolean {
  const resto = lingua.acharQuandos(t).reduceRight((r, { ini, fim }) => r.slice(0, ini) + r.slice(fim), t);
  return resto !== t && !/[\p{L}\d]/u.test(resto);
}

function fimDaLinha(texto: string, posicao: number): number {
  const quebra = texto.slice(posicao).search(/[\r\n]/);
  return quebra < 0 ? texto.length : posicao + quebra;
}
/** The list below a title ends at an empty line. */
function fimDaLista(texto: string, fimDoTitulo: number): number {
  const lista = fimDoTitulo + /^[^\r\n]*\s*/.exec(texto.slice(fimDoTitulo))![0].length;
  const vazia = texto.slice(lista).search(/\n[^\S\n]*\n/);
  return vazia < 0 ? texto.length : lista + vazia;
}

/** What a dump says of days, hours and lengths, wherever it says it. */
import { palavras as lista, palavra } from '../palavras.ts';
import { contadoDe, iso } from '../quando/calendario.ts';
import type { Achado } from '../quando/frases.ts';
import { ehEspera, horaDoPrazo } from '../quando/hora.ts';
import { cruza, type Dito, ehCoisa, numeroDaLista, type Palavra, primeiraDesde } from './coisa.ts';
import type { Lingua } from './lingua.ts';
import { comQuantoLeva } from './quanto-leva.ts';

type Lugar = Pick<Achado, 'ini' | 'fim'>;

/** All of them in their order; the words that they take are marked as theirs. */
export function ditosDe(
  texto: string,
  palavras: readonly Palavra[],
  lingua: Lingua,
  hoje: Date,
  achados = lingua.acharQuandos(texto),
): Dito[] {
  const livre = (outros: readonly Lugar[]) => (lugar: Lugar) => !outros.some((outro) => cruza(outro, lugar));
  const repetem = Array.from(texto.matchAll(CADA_TANTO), ({ 0: dito, index }) => ({ texto: dito, ini: index, fim: index + dito.length }));
  const tempos = comQuantoLeva(texto, lingua.acharTempos(texto)).filter((t) => !ehEspera(t.texto) && livre(repetem)(t));
  const daRede = marcados(texto, palavras, [...achados, ...tempos]);
  const dizem = [...quandosDe(texto, tempos, achados.filter(livre(repetem))), ...repetem].sort((a, b) => a.ini - b.ini);
  const quandos = unidos(texto, inteiros(texto, dizem, daRede), (dele) => lingua.dataDoPrazo(dele, hoje).due);

  const dito = ({ ini, fim }: Lugar, min = 0): Dito => {
    const dele = texto.slice(ini, fim).trim();
    const { due, ateh } = min || REPETE.test(dele) ? { due: '', ateh: false } : lingua.dataDoPrazo(dele, hoje);
    const antes = texto.slice(Math.max(0, ini - 12), ini);
    const passaAqui = (/^by /i.test(dele) && PASSA.test(antes)) || MARCADO.test(antes);
    return { ini, fim, texto: dele, due, ateh: ateh && !passaAqui, hora: min ? '' : horaDoPrazo(dele), min };
  };
  const duracoes = tempos.filter(livre(quandos)).map((t) => {
    const as = /(?:^|\s)(?:à|às|as) $/i.exec(texto.slice(Math.max(0, t.ini - 4), t.ini))?.[0].trimStart().length ?? 0; // "à 1h"
    return dito({ ini: t.ini - as, fim: t.fim }, as ? 0 : lingua.minutos(t.texto));
  });
  const ditos = [...quandos.map((q) => dito(q)), ...duracoes].filter((d) => !dentroDaCoisa(texto, d, palavras));
  ditos.push(...maisMinutos(texto, duracoes));
  ditos.push(
    ...daRede
      .filter(
        (lugar) =>
          livre(ditos)(lugar) &&
          !numeroDaLista(texto, lugar.fim) &&
          !numeraALinha(texto, lugar) &&
          !(SO_NUMERO.test(texto.slice(lugar.ini, lugar.fim)) && QUANTAS.test(texto.slice(lugar.fim, lugar.fim + 10))) &&
          !(
            SO_NUMERO.test(texto.slice(lugar.ini, lugar.fim)) &&
            NUMERADO.test(/(\p{L}+) (?:\d+ (?:and|e|&) )?$/u.exec(texto.slice(Math.max(0, lugar.ini - 20), lugar.ini))?.[1] ?? '')
          ) &&
          !DA_COISA.test(texto.slice(Math.max(0, lugar.ini - 20), lugar.ini)) &&
          !VERBO_TER.test(texto.slice(Math.max(0, lugar.ini - 8), lugar.fim)),
      )
      .map((lugar) => {
        const lido = dito(lugar);
        return lido.due ? dito({ ...lugar, ini: lugar.ini - queVence(texto, lugar.ini) }) : lido; // "my card [runs out] on the fifteenth"
      })
      .filter(({ texto, due, hora }) => due || hora || SO_NUMERO.test(texto) || DIZ_QUANDO.test(texto)),
  );
  ditos.sort((a, b) => a.ini - b.ini);
  outroDia(ditos);
  marcar(texto, palavras, ditos, daRede);
  return ditos.filter((d) => !SO_LIGA.test(d.texto));
}

/** "remédio [de 8 em 8 horas]", "antibiotic [every 8 hours]" */
const CADA_TANTO =
  /(?<!\p{L})(?:de (\S{1,9}) em \1|(?:a )?cada \S{1,9}|every \S{1,9}) ?(?:h|hrs?|hours?|horas?|min(?:ute|uto)?s?)(?!\p{L})/giu;
/** "the plumber is coming [by tuesday at 9]": no limit */
/** "está marcado [para terça às 11h]" */
const MARCADO = /(?:marcad|agendad)[oa]s? $|(?:booked|scheduled) $/i;
const PASSA = /\s(?:comes|coming|drops|dropping|popping|stops|stopping) $/i;

function quandosDe(texto: string, tempos: readonly Lugar[], crus: readonly Achado[]): Achado[] {
  const achados = crus.flatMap((q) => {
    if (tempos.some((t) => t.ini <= q.ini && q.fim <= t.fim && (t.ini < q.ini || POUCAS_HORAS.test(q.texto)))) return [];
    const antes = texto.slice(Math.max(0, q.ini - 20), q.ini);
    if (/^['’]s \p{Ll}/u.test(texto.slice(q.fim, q.fim + 5)) && !ASSIM_SERA.test(texto.slice(q.fim, q.fim + 40))) return []; // "tomorrow's presentation"
    const vem = /['’]s $|\s(?:is|are|guy|man|people) $/i.test(antes) ? (/^coming /i.exec(q.texto)?.[0].length ?? 0) : 0; // "the plumber's coming tuesday"
    const toda = TODA_SEMANA.test(q.texto) ? (TODA.exec(antes)?.[0].length ?? 0) : 0; // "[toda] quinta 14h" is the next one
    if (!toda && (DA_COISA.test(antes) || (/^das (?!.* [àa]s )/i.test(q.texto) && FAZ.test(texto.slice(Math.max(0, q.ini - 50), q.ini)))))
      return [];
    const dura = ehEspera(q.texto) ? 0 : (SO_DURA.exec(q.texto)?.index ?? 0);
    return [{ ...q, ini: q.ini + vem - (toda || queVence(texto, q.ini)), fim: dura ? q.ini + dura : q.fim }];
  });
  for (const m of texto.matchAll(OUTRO_DIA)) {
    const lugar = { texto: m[0], ini: m.index, fim: m.index + m[0].length };
    if (!achados.some((q) => cruza(q, lugar))) achados.push(lugar);
  }
  for (const { ini, fim } of tempos) {
    const lugar = { texto: texto.slice(ini, fim), ini, fim };
    if (HORA_CHEIA.test(lugar.texto) && !achados.some((q) => cruza(q, lugar))) achados.push(lugar);
  }
  return achados.sort((a, b) => a.ini - b.ini);
}
/** "Friday['s going to be mental:] clinic at 9", "semana que vem [é puxada:]" */
export const ASSIM_SERA = /^(?:['’]s| is| é| eh| t[áa]| está| vai ser)(?: [\p{L}'’]+){1,5}:(?=\s)/iu;
/** "remarcar a noiva [das 14h]", but "missa das sete" */
const FAZ = /(?:^|[\n,.;:] ?)\p{L}+[aei]r [^,.;:\n]*$/iu;
/** "estudar 1h30" says how long. */
const POUCAS_HORAS = /^[1-5]h[0-5]?\d?$/i;
/** "hoje 2 horas", "até sexta, 6 horas" too */
const SO_DURA = /(?<!vinte e),? (?:[1-6]|uma|duas|três|tres|quatro|cinco|seis) horas?(?: no máximo)?$/i;
/** "14h monitoria", "buscar o mano 18h": nothing takes so long. */
const HORA_CHEIA = /^(?:[7-9]|1\d|2[0-3])h(?:[0-5]\d)?$/i;
/** "a reunião de sexta", "every monday": such days say which one, not when something is due. */
const DA_COISA =
  /(?<![\p{L}\p{N}])(?:confirm(?:ar?|ando|ing)?|d[aeo]s?|tod[ao]s?(?: [ao]s?)?|cada|desde|of|the|about|every|each|since|last|this|past|than|or|ou|(?<!(?:moved|changed|pushed|shifted|bumped|postponed|back|forward)(?: me| us| it)? )to)\s+$/iu;
/** "o seguro [vence] dia 15", "passport ([expires] 14 november)": the work comes before that day. */
const VENCE =
  /(?<!\p{L})(?:(?:(?:it|that|el[ea]) )?(?:vencem?|renova|fecha|expira|encerra|termina|acaba|vai (?:vencer|acabar|expirar)|expires|renews|runs out|lapses|ends|closes)|expire|renew|(?<=\p{L} )close|is due|due(?: back)?|needs? to be (?:back|in|done)|(?:(?<!['’]s )last da(?:y|te)|latest|(?<!(?:^|\s)(?:a|um) )(?:deadline|cut-?off|prazo)|[úu]ltimo dia)(?: is|['’]s| é)?) (?:(?:em|no|on|in) )?$/iu;
const queVence = (texto: string, ini: number): number => VENCE.exec(texto.slice(Math.max(0, ini - 25), ini))?.[0].length ?? 0;
/** "every day this week" begins today. */
const CADA = '(?:every|each|tod[ao]s?(?: [ao]s)?|cada) ';
const NOME_DO_DIA = '(?:mon|tue|wed|thu|fri|sat|sun|seg|ter[çc]|qua|qui|sex|s[áa]b|dom)';
const REPETE = palavra(`${CADA}(?!${NOME_DO_DIA}).*`);
const TODA = new RegExp(`(?:^|(?<=\\s))${CADA}$`, 'i');
const TODA_SEMANA = new RegExp(`^${NOME_DO_DIA}`, 'i');

/** "at ten [in the morning]", "saturday [week]": the network knows more of their words. */
const inteiros = (texto: string, quandos: readonly Achado[], daRede: readonly Lugar[]): Achado[] =>
  quandos.map((q, i) => {
    const dela = daRede.findLast((lugar) => cruza(q, lugar));
    const [antes, mais] = dela
      ? [texto.slice(dela.ini, q.ini), texto.slice(q.fim, Math.min(dela.fim, quandos[i + 1]?.ini ?? texto.length))]
      : ['', ''];
    const ini =
      /^(?:at[ée]|antes d\p{L}+|depois d\p{L}+|by|before|after|from)(?: [aà]s?| the)? $/iu.test(antes) &&
      !/^(?:at|by|from|on|[àa]s) /i.test(q.texto)
        ? dela!.ini
        : q.ini;
    const fim =
      SO_DURA.test(mais) || /^,? ?[1-6] ?h(?!\d)/i.test(mais) || OUTRA_COISA.test(mais) || (/\d/.test(mais) && NUMERADO.test(mais))
        ? q.fim
        : q.fim + mais.replace(/\s+(?:d[aeo]|n[ao]|com|pr[ao]|e|and|to|of|for|the|with|in|at|on)?\s*$/i, '').length;
    return { ...q, ini, fim: fim - numeroDaLista(texto, fim) };
  });

const OUTRA_COISA =
  /^,? ?(?:e(?! meia| quinze| \d\d$)|a[íi]|ent[ãa]o|then|so|and|or|ou|re|with|com|pr[ao]|for|about|é|eh|is)(?!\p{L})|\p{Lu}/u;

/** "Tuesday 6 October", "sexta, dia 9", "na terça, 14h15": one day in several words */
function unidos(texto: string, quandos: readonly Achado[], dia: (dito: string) => string): Achado[] {
  const mesmoDia = (um: string, outro: string) => !DESTE_DIA.test(um) || !dia(outro) || dia(um) === dia(outro); // "hoje à noite, sexta 15h ensaio"
  // "Saturday October 17, 6:15 am"
  const diaEHora = (um: string, outra: string) =>
    /\d/.test(outra) && (!/\d/.test(um) || !(horaDoPrazo(um) || dia(outra))) && mesmoDia(um, outra);
  // "the 9th, Friday, 6pm"
  const daSemana = (dito: string) => contadoDe(dia(dito)).semana;
  const eODiaDela = (um: string, outra: string) =>
    /\d/.test(um) && !horaDoPrazo(um) && TODA_SEMANA.test(outra) && daSemana(um) === daSemana(outra);
  const lista: Achado[] = [];
  for (const q of quandos) {
    const antes = lista.at(-1);
    const entre = antes ? texto.slice(antes.fim, q.ini) : '.';
    const duasHoras =
      /^ (?:e|and) $/i.test(entre) && /^\P{L}*(?:[àa]s|pras|at)? ?\d{1,2}(?:h\d*|:\d\d)?$/iu.test(q.texto) && /\d/.test(antes!.texto); // "às 8h e às 20h"
    const doisDias = /^ (?:e|and|&) $/i.test(entre) && !/\d/.test(antes!.texto + q.texto) && SO_O_DIA.test(antes!.texto); // "quinta e sexta plantão"
    const limite = antes && ATE.test(antes.texto) && TODA_SEMANA.test(q.texto) && dia(antes.texto) !== dia(q.texto);
    const outraCoisa = limite || (ABRE_OUTRA.test(texto.slice(q.fim, q.fim + 10)) && !SO_O_DIA.test(antes?.texto ?? ''));
    if (
      antes &&
      !outraCoisa &&
      (duasHoras ||
        doisDias ||
        /^ *$/.test(entre) ||
        (/^, ?$/.test(entre) && (diaEHora(antes.texto, q.texto) || eODiaDela(antes.texto, q.texto))))
    ) {
      antes.fim = Math.max(antes.fim, q.fim);
      antes.texto = texto.slice(antes.ini, antes.fim);
    } else lista.push({ ...q });
  }
  return lista;
}

/** "a cerveja até quinta [no sábado] tem casamento", "a Célia às 8 [amanhã] é a Regina" */
const ABRE_OUTRA = /^ (?:é|eh|tem|vai ter|eu|vou|there['’]?s|i['’]?ve) /i;
/** "paga até sexta [sábado] a gente toca": no limit has two days. */
const ATE = /^(?:at[ée]|by|until|till) \S+$/i;
/** Unlike "sexta, 9/10", these leave no doubt. */
const DESTE_DIA = /^(?:hoje|hj|amanh[ãa]|today|tonight|tomorrow)(?!\p{L})/iu;
const SO_O_DIA =
  /^(?:n[ao] |on )?(?:segunda|ter[çc]a|quarta|quinta|sexta|s[áa]bado|domingo|(?:mon|tues?|wed(?:nes)?|thu(?:rs)?|fri|sat(?:ur)?|sun)(?:day)?)$/i;

/** "20 min de piano e [10] de alongamento" */
function maisMinutos(texto: string, duracoes: readonly Dito[]): Dito[] {
  return duracoes.flatMap((d) => {
    const [tudo, min] = /^ (?:de|of) [^,.;\n]{2,30} (?:e|and) (\d{1,2})(?= (?:de|of) \p{L})/iu.exec(texto.slice(d.fim, d.fim + 50)) ?? [];
    if (!tudo || !min || !d.min) return [];
    const fim = d.fim + tudo.length;
    return [{ ...d, ini: fim - min.length, fim, texto: `${min} min`, min: Number(min) }];
  });
}

/** "exam Tuesday. print the map [the night before]": a day told by the one before it. */
const OUTRO_DIA =
  /(?<!\p{L})(?:(?:the )?same (?:day|evening|night)|that (?:morning|afternoon|evening|night|day)|(?:the |an? |one |two )?(?:day|night|week)s? before(?: that(?!\p{L})|(?! (?:\p{L}|\d)))|(?:the )?(?:next|following) day|the day after(?! (?:\p{L}|\d))|n[oe]sse dia|no mesmo dia|no dia seguinte|na v[ée]spera|(?:uma?|duas|dois) (?:dia|semana)s? antes(?! d))(?!\p{L})/giu;
function outroDia(ditos: readonly Dito[]): void {
  let dia = '';
  for (const d of ditos) {
    const [dito] = d.due ? [] : (d.texto.match(OUTRO_DIA) ?? []);
    const dias = /next|following|after|seguinte/i.test(dito ?? '') ? 1 : /before|v[ée]spera|antes/i.test(dito ?? '') ? -1 : 0;
    const vezes = (/week|semana/i.test(dito ?? '') ? 7 : 1) * (/^(?:two|duas|dois)/i.test(dito ?? '') ? 2 : 1);
    if (dito && dia) d.due = iso(contadoDe(dia).em(dias * vezes));
    else dia = d.due || dia;
  }
}

const SO_NUMERO = /^\d{1,2}(?:-\d{1,2})?$/;
/** "amanhã vai [ter] prova": no Tuesday */
const VERBO_TER = /(?:^|\s)(?:vai|v[ãa]o|vou|vamos|deve|pode|quero|de|sem|por) ter$/i;
/** "20 week scan", "23 doors" */
const QUANTAS = /^ (?:weeks?|months?|days?|years?|hours?|pages?|doors?|people|kids|semanas?|meses|dias|anos|p[áa]ginas|pessoas)(?!\p{L})/iu;
/** "reliever for room 6", "backfill trench 3": no hours */
export const NUMERADO = palavra(
  '(?:room|screen|period|track|ch|lane|aisle|seat|desk|badge|table|flat|unit|year|class|grade|gate|bay|stall|lot|trench|hive|terminal|ward|chapter|page|slide|line|level|floor|platform|pitch|court|week|day|no|number|route|bus|plot|section|group|part|step|' +
    'sala|mesa|apto?|apartamento|turma|loja|casa|bloco|quadra|lote|port[ãa]o|cap[íi]tulo|p[áa]gina|andar|linha|fase|parte|leito|quarto|box|vaga|plataforma|etapa|trecho)s?',
);

/** What names no day, but tells when: "antes de ir", "in an hour", "asap". */
const DIZ_QUANDO = palavra(
  `${lista(`
    antes depois quando logo cedo cedinho tarde noite manhã manha madrugada agora já ja volta fim almoço ainda hora semana mês ano urgente
    before b4 after until till when while once soon later now morning afternoon evening night hour lunch asap urgent every week month year
    spring summer autumn winter next way daqui vence fecha expira due closes expires renews`).join(
    '|',
  )}|assim que|at[ée](?! \\d+ \\p{L}{2})`,
);

const SO_LIGA = /^(?:ainda|still|yet|at[ée]|antes|depois|quando|before|after|until|till|when|while)$/i;

/** "4 spelling test" and below it "[5] PE kit" */
const numeraALinha = (texto: string, { ini, fim }: Lugar): boolean =>
  texto[ini - 1] === '\n' &&
  /^\d{1,2} /m.exec(texto)?.[0] === '1 ' &&
  new RegExp(`(?:^|\\n)${Number(texto.slice(ini, fim)) - 1} [^\\n]*\\n$`).test(texto.slice(Math.max(0, ini - 200), ini));

/** "ask whether she can come on tuesday": the network takes such a day for a part of the thing. */
function dentroDaCoisa(texto: string, d: Dito, palavras: readonly Palavra[]): boolean {
  const i = primeiraDesde(palavras, d.ini);
  let j = i;
  while (j < palavras.length && palavras[j]!.ini < d.fim) if (!ehCoisa(palavras[j++]!.tipo)) return false;
  const [abre, segue] = [palavras[i], palavras[j]];
  if (i === j || abre!.abre >= 1 || (d.due && (d.hora || /(?:at|[àa]s) \S+$/i.test(d.texto)))) return false; // "ligar no hospital às nove na segunda sobre o exame"
  const noFim = !segue || !ehCoisa(segue.tipo) || segue.abre >= 1 || /^[,.;\n]/.test(texto.slice(d.fim, d.fim + 1));
  return !(noFim && (d.min || d.hora || abre!.tipo === 'DATA'));
}

const COISA = /^(?!(?:days?|weeks?|months?|years?|dias?|semanas?|m[eê]s|meses|anos?)$)\p{L}{2}/iu;

/** Runs of words that the network took for a day or a length. */
function marcados(texto: string, palavras: readonly Palavra[], achados: readonly Lugar[]): Lugar[] {
  const lugares: Lugar[] = [];
  for (const p of palavras) {
    if (p.tipo !== 'PRAZO' && p.tipo !== 'TEMPO') continue;
    if (/^\d+(?:(?:st|nd|rd|th) time| more| other| mais| outr[oa]s)(?!\p{L})/iu.test(texto.slice(p.ini, p.fim + 9))) continue; // "due weds, [2] more pages"
    const antes = lugares.at(-1);
    const soHora = antes && /^\d{1,2}(?:[.:-]\d{1,2})?$/.test(texto.slice(antes.ini, antes.fim));
    if (soHora && COISA.test(texto.slice(p.ini, p.fim)) && !achados.some((q) => cruza(q, p)))
      p.tipo = 'HOJE'; // "6 [parents evening]"
    else if (antes && /^[ \t]*$/.test(texto.slice(antes.fim, p.ini))) antes.fim = p.fim;
    else lugares.push({ ini: p.ini, fim: p.fim });
  }
  return lugares;
}

/** "the eye doctor [on the twelfth]", "call [Hendricks] 4pm": what names no day that we know stays with its thing. */
function marcar(texto: string, palavras: readonly Palavra[], ditos: readonly Dito[], daRede: readonly Lugar[]): void {
  const nelas = ({ ini, fim }: Lugar) => {
    const lista: number[] = [];
    for (let i = primeiraDesde(palavras, ini); i < palavras.length && palavras[i]!.ini < fim; i++) lista.push(i);
    return lista;
  };
  for (const i of ditos.flatMap(nelas)) palavras[i]!.dita = true;
  for (const lugar of daRede) {
    const sobra = !ditos.some((d) => cruza(d, lugar));
    for (const i of nelas(lugar)) {
      const [p, antes] = [palavras[i]!, palavras[i - 1]];
      if (!p.dita) [p.tipo, p.abre] = [antes && !antes.dita && (sobra || /^\p{Lu}/u.test(texto.slice(p.ini, p.fim))) ? antes.tipo : '', 0];
    }
  }
}

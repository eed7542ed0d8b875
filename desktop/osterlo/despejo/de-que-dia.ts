/** Whose day is this? "sexta: dentista 14h, levar a Ana" gives both the Friday, and the hour to the dentist. */
import { palavra } from '../palavras.ts';
import { contadoDe, iso } from '../quando/calendario.ts';
import { horaDoPrazo } from '../quando/hora.ts';
import { soDia } from '../quando/sem-dia.ts';
import { POR_QUE, QUER_ISSO, SO_QUER } from './apartes.ts';
import { type Coisa, type Despejo, type Dito, inicioDaOracao } from './coisa.ts';
import { ASSIM_SERA, NUMERADO } from './ditos.ts';
import { SEM_DIA } from './titulos.ts';

export function comQuando(coisas: Coisa[], d: Despejo): Coisa[] {
  const titulos = d.ditos.flatMap((dito) => tituloDe(dito, d));
  // "MONDAY", "TUESDAY" and then "WEDNESDAY", written on a Wednesday: the next one
  for (const [i, { dito }] of titulos.entries())
    if (dito.due === d.hoje && NOME_DE_DIA.test(dito.texto) && titulos.slice(0, i).some((outro) => outro.dito.due > d.hoje))
      dito.due = iso(contadoDe(dito.due).em(7));
  const negado = (dito: Dito) => /(?:^|\s)(?:not|n[ãa]o) $/i.test(d.texto.slice(Math.max(0, dito.ini - 5), dito.ini)); // "not [today]: the gutters"
  const soltos = d.ditos.filter((dito) => !negado(dito) && !titulos.some((titulo) => titulo.dito === dito));
  // "they're shut Thursday so I'll ring the vet [on Friday]": a day right beside its thing comes first
  const aoLado = (dito: Dito) => {
    const [antes, depois] = vizinhas(dito, coisas, d);
    return /^(?: is|['’]s| é)?[ ,(–-]{0,3}$/.test(d.texto.slice(antes?.fim ?? 0, dito.ini)) || nesseDiaTem(dito, depois, d);
  };
  const emOrdem = soltos.map((dito) => ({ dito, depois: Number(!dito.due || !aoLado(dito)) })).sort((a, b) => a.depois - b.depois);
  const restam = emOrdem.filter(({ dito }) => !dar(dito, naOracao(dito, coisas, d), d)).map(({ dito }) => dito);
  for (const dito of restam) dar(dito, naFrase(dito, coisas, d), d);
  for (const c of coisas) {
    const titulo = titulos.findLast(
      // "amanhã: lavar o carro, feira. Agora só falta jantar"
      ({ dito, ate, naLinha }) =>
        dito.ini < c.ini && c.ini < ate && !(naLinha && c.tipo !== 'DATA' && d.lugar.frase(c.ini) !== d.lugar.frase(dito.ini)),
    )?.dito;
    // "next week: vet on monday"
    if (titulo && SEMANA_QUE_VEM.test(titulo.texto))
      for (const q of c.quando) if (q.due) q.due = iso(contadoDe(titulo.due).proximo(contadoDe(q.due).semana));
    // "amanhã levo a Ana, o bolo e [as cadeiras]", "qui 6h Ana / 7h [Rui]"
    const mesma = (s: Dito) => d.lugar.frase(s.ini) === d.lugar.frase(c.ini) || /^[^\n.]* \/ [^\n./]*$/.test(d.texto.slice(s.fim, c.ini));
    const daFrase = () =>
      c.tipo === 'DATA' && !(ENTAO.test(d.texto.slice(Math.max(0, c.ini - 30), c.ini)) && !LA.test(d.texto.slice(c.ini, c.fim)))
        ? soltos.findLast((s) => s.due && s.ini < c.ini && mesma(s))
        : undefined;
    const dia = c.quando.some(({ due }) => due) ? undefined : (titulo ?? daFrase());
    // "sexta às 9h30: contação, lanche": the first thing behind it takes the hour as well
    const comHora = dia === titulo && coisas.find(({ ini }) => ini > (dia?.ini ?? 0)) === c && !c.quando.some(({ hora }) => hora);
    if (dia) c.quando.unshift({ ...dia, ...(!comHora && { texto: dia.hora ? soDia(dia.texto) : dia.texto, hora: '' }), junto: true });
    aCertaHora(c, d);
  }
  return coisas;
}

/** "sexta o veterinário vem então tem que [buscar sal]": before that day */
const ENTAO =
  /(?:^|\s)(?:ent[ãa]o|por isso|so) (?:(?:eu|a gente|i|we) )?(?:(?:tem|tenho|temos) (?:que|q|de)|preciso|need to|have to|gotta) $/i;
/** "sábado é a festa então tenho que [levar um bolo]": on that day */
const LA =
  /^(?:levar|trazer|estar|chegar|sair|acordar|levantar|vestir|usar|bring|take|be|wear|leave|get (?:up|there)|wake|arrive)(?!\p{L})/iu;
const NOME_DE_DIA = /^(?:mon|tue|wed|thu|fri|sat|sun|seg|ter|qua|qui|sex|s[áa]b|dom)/i;
const SEMANA_QUE_VEM = /^(?:ne?xt w|(?:a )?(?:semana que vem|pr[óo]xima semana|outra semana))/i;

/** Gives words to the thing, if it has none of their kind: one takes one day, one hour and one length. */
function dar(dito: Dito, c: Coisa | undefined, d: Despejo): boolean {
  if (!c) return false;
  const junto = estaJunto(dito, c, d);
  if (dito.min) c.leva ??= dito;
  else {
    // "corri 8km hoje, [longão] domingo": the nearer day
    c.quando = c.quando.filter((q) => !(q.due && dito.due && junto && !q.junto));
    c.quando.push({ ...dito, junto });
  }
  return true;
}
const cabe = (dito: Dito, c: Coisa): boolean =>
  dito.min ? !c.leva : !c.quando.some((q) => (q.due && dito.due && q.junto) || (dizHora(q) && dizHora(dito)));
/** "at 10" may be either half of the day, but it is an hour. */
const dizHora = ({ hora, due, min, texto }: Dito): boolean => hora !== '' || (!due && !min && /\d|(?:at|[àa]s) \p{L}/iu.test(texto));

function estaJunto(dito: Dito, c: Coisa, { texto }: Despejo): boolean {
  const entre = c.fim <= dito.ini ? texto.slice(c.fim, dito.ini) : texto.slice(dito.fim, c.ini);
  const deOutra = c.fim <= dito.ini && DE_OUTRA_ORACAO.test(texto.slice(c.ini, c.fim));
  return !deOutra && !/\p{L}{3}/u.test(entre.replace(LIGA, '')) && !/[.;!?]/.test(entre);
}
/** "sexta [eu tenho que] entregar", "friday I've got the exam" */
const LIGA = /(?<!\p{L})(?:tenho|preciso|vou|need|have|got|gotta|must|the|que|tem)(?!\p{L})/giu;
/** "avisar que ela não vem [amanhã]" */
const DE_OUTRA_ORACAO = /\s(?:que|q|se|that|if|whether)\s/i;

/** The things before and behind some words, on their line. */
function vizinhas(dito: Dito, coisas: readonly Coisa[], { lugar }: Despejo): [antes?: Coisa, depois?: Coisa] {
  const i = coisas.findIndex((c) => c.ini >= dito.ini);
  const naLinha = (c?: Coisa) => (c && lugar.linha(c.ini) === lugar.linha(dito.ini) ? c : undefined);
  return [naLinha(coisas[(i < 0 ? coisas.length : i) - 1]), i < 0 ? undefined : naLinha(coisas[i])];
}

function naOracao(dito: Dito, coisas: readonly Coisa[], d: Despejo): Coisa | undefined {
  const [antes, depois] = vizinhas(dito, coisas, d);
  if (depois && nesseDiaTem(dito, depois, d) && cabe(dito, depois)) return depois;
  const dentro = antes && dito.fim <= antes.fim; // "ligar no hospital às nove na segunda sobre o exame"
  // "o vôlei [é] hj às 6 e tenho que …", with an "e" for the "é"
  const eQuando =
    antes && /^ e $/.test(d.texto.slice(antes.fim, dito.ini)) && /^(?: e |[,.;\n]|$)/.test(d.texto.slice(dito.fim, dito.fim + 3));
  const daOracao = antes && (dentro || eQuando || d.lugar.oracao(antes.fim) === d.lugar.oracao(dito.ini)) && cabe(dito, antes);
  const dela = daOracao && !PASSOU.test(d.texto.slice(antes.fim, dito.ini)) ? antes : undefined;
  const toca = !dito.min || (depois && /^ *(?:d[eo]|of|pr[ao]|para|to|for)? ?$/i.test(d.texto.slice(dito.fim, depois.ini))); // "twenty minutes if [I'm quick]"
  const seguinte = toca && depois && d.lugar.oracao(depois.ini) === d.lugar.oracao(dito.fim) && cabe(dito, depois) ? depois : undefined;
  // "8h academia [9h30] reunião": the clause puts its hours first
  const naFrente = dela?.quando.some((q) => q.hora && !q.due && q.ini < dela.ini);
  return naFrente && seguinte ? seguinte : (dela ?? seguinte);
}

/** "consertar a balança [domingo meio-dia] tem almoço", "fix the tyre [saturday noon] there's a barbecue" */
function nesseDiaTem({ due, ini, fim }: Dito, depois: Coisa | undefined, { texto, ditos }: Despejo): boolean {
  const tem = due && depois && depois.ini < fim + PERTO ? TEM.exec(texto.slice(fim, fim + 2 * PERTO)) : null;
  if (!tem || depois!.ini > fim + tem[0].length + UM_ARTIGO || QUE.test(texto.slice(Math.max(0, ini - 8), ini))) return false;
  const temDia = () => ditos.some((q) => q.due && q.ini >= depois!.fim && q.ini <= depois!.fim + 1);
  return !/eu /i.test(tem[0]) || !temDia(); // "sexta eu preciso separar as vacinas [hoje]"
}
const PERTO = 20;
const UM_ARTIGO = 4;
const TEM =
  /^ (?:(?:(?:j[áa]|eu|a gente) )?(?:tem|tenho|vai ter) (?!que |q |de )|(?:eu (?:quero|preciso|tenho que)|(?:eu )?(?:vou|faço|levo|busco|pego|almoço|viajo|atendo|entrego|carrego|recebo|trabalho|saio)) |(?:é|eh) (?=\p{L})(?![^,.;]* (?:que|q) )|there(?:['’]?s| is) |(?:i|we)(?:['’]?ve(?: got)?| have| got) (?!to )|is (?=(?:the|my|our|\p{L}+['’]s) ))/iu;
/** "ligar pra Cidinha que [hoje] é aniversário dela" */
const QUE = /(?:^|\s)(?:que|q|pois|porque|pq|cos|because) $/i;
/** "pay the plumber, he was here on monday" */
const PASSOU = palavra('was|were|came|turned|foi|veio|esteve|fez');

function naFrase(dito: Dito, coisas: readonly Coisa[], d: Despejo): Coisa | undefined {
  const [antes, depois] = vizinhas(dito, coisas, d);
  const nela = (c: Coisa | undefined) => (c && d.lugar.frase(c.ini) === d.lugar.frase(dito.ini) && cabe(dito, c) ? c : undefined);
  // "procurar a receita e, no sábado às 16h, [ir ao batizado]"
  if (/(?:^|\s)(?:e|and),? $/i.test(d.texto.slice(Math.max(0, dito.ini - 5), dito.ini)) && nela(depois)) return depois;
  const oracao = d.texto.slice(inicioDaOracao(d, dito.ini), dito.ini);
  if (POR_QUE.test(oracao) || PASSOU.test(oracao)) return;
  if (/(?:^|\s)(?:not|n[ãa]o)(?: \S+)? $/i.test(d.texto.slice(Math.max(0, dito.ini - 12), dito.ini))) return; // "I wanted to go, but not [this week]"
  return (
    nela(antes) ??
    (abreOracao(dito, d) ? nela(depois) : undefined) ??
    (antes && cabe(dito, antes) && soDizQuando(dito, d) ? antes : undefined)
  );
}

/** "sexta, levar a Ana", but not "tinha uma live às 20h e o microfone chiando" */
const abreOracao = (dito: Dito, d: Despejo): boolean =>
  !/\p{L}{3}/u.test(d.texto.slice(inicioDaOracao(d, dito.ini), dito.ini).replace(LIGA, ''));

/** "não fiz o imposto. [É até dia 31]", "abstract. [tonight, 23:00]", "the invoice thing. [10 mins max]": a sentence with nothing else in it */
function soDizQuando(dito: Dito, { texto }: Despejo): boolean {
  const antes = texto.slice(Math.max(0, dito.ini - 40), dito.ini).split(/[.!?]\s/);
  const depois = texto.slice(dito.fim, dito.fim + 20).split(/[.!?;\n]/)[0]!;
  const nada = QUER_ISSO.test(antes.at(-1)!) || SO_QUER.test(antes.at(-1)!.trim()) || !/\p{L}{3}/u.test(antes.at(-1)!.replace(SO_LIGA, ''));
  return antes.length > 1 && nada && /^\W*(?:max|no máximo|$|, |if |se |(?:on|at|in|n[ao]|em) \p{L}+\W*$)/iu.test(depois);
}
const SO_LIGA =
  /(?<!\p{L})(?:has|needs|must|to|be|done|prazo|deadline|got|moved|changed|mudou|now|agora|isso|that['’]?s|it['’]?s|due|são|uns|umas|takes|leva)(?!\p{L})/giu;

/** What a day makes of an hour, and the thing of both. */
function aCertaHora(c: Coisa, { texto, hoje }: Despejo): void {
  // "sexta: pilates 6h", "acordar 6h"
  const marcada = c.quando.some(({ due }) => due > hoje) || TEM_HORA.test(texto.slice(c.ini, c.fim));
  if (c.leva && /^[3-6]h(?:[0-5]\d)?$/i.test(c.leva.texto) && marcada) {
    c.quando.push({ ...c.leva, min: 0, hora: `0${c.leva.texto[0]}:${c.leva.texto.slice(2) || '00'}` });
    c.leva = undefined;
  }
  // "amanhã faxina na dona Regina oito horas": by the clock
  if (
    c.leva &&
    marcada &&
    HORA_DITA.test(c.leva.texto) &&
    !c.quando.some(dizHora) &&
    !DURA.test(texto.slice(Math.max(0, c.leva.ini - 12), c.leva.ini))
  ) {
    c.quando.push({ ...c.leva, min: 0, hora: horaDoPrazo(c.leva.texto) });
    c.leva = undefined;
  }
  // "monday: dentist 9", but not "reliever for room 6"
  const [, nome = '', numero = ''] = /(\p{L}+) (1[0-2]|[1-9])$/u.exec(texto.slice(Math.max(c.ini, c.fim - 30), c.fim)) ?? [];
  if (numero && !NUMERADO.test(nome) && c.tipo === 'DATA' && c.quando.length && !c.quando.some(({ hora }) => hora)) {
    c.fim -= numero.length + 1;
    c.quando.push({
      ini: c.fim,
      fim: c.fim,
      texto: numero,
      due: '',
      ateh: false,
      hora: '',
      min: 0,
    });
  }
  // nobody wakes up in the afternoon, or has dinner in the morning
  const coisa = texto.slice(c.ini, c.fim);
  const parte = CEDO.test(coisa) ? ' am' : DE_NOITE.test(coisa) ? ' pm' : JANTAR.test(coisa) ? ' da noite' : '';
  for (const q of c.quando) {
    const [antes, depois] = [texto.slice(Math.max(0, q.ini - 12), q.ini), texto.slice(q.fim, q.fim + 8)];
    const dela = /^ (?:start|set ?up)(?!\p{L})/iu.test(depois) ? ' am' : /(?:kick[ -]?off|doors) (?:at )?$/i.test(antes) ? ' pm' : parte;
    if (dela && HORA_ABERTA.test(q.texto)) q.texto += dela;
    else if (/^(?:acordar|levantar)(?!\p{L})/iu.test(coisa) && /(?:[3-6]|três|quatro|cinco|seis)(?: e meia|h\d*)?$/i.test(q.texto))
      q.texto += ' da manhã';
  }
}
const HORA_DITA = /^(?:sete|oito|nove|dez|onze|quatorze|quinze|dezesseis|dezessete|dezoito|dezenove|vinte|[7-9]|1[0-9]|20) horas$/i;
/** "plantão [de] doze horas", "dormir [umas] oito horas" */
const DURA = /(?:^|\s)(?:de|por|durante|umas|uns|quase|mais|dormir|estudar|trabalhar|leva|s[ãa]o)[ ,]*$/i;
/** Nobody says of these how long they take. */
const TEM_HORA = palavra(
  'acordar|levantar|sair|chegar|voo|v[ôo]o|[ôo]nibus|trem|rem[ée]dio|academia|treino|missa|culto|reuni[ãa]o|consulta|buscar|levar|passar (?:n[oa]|em|a[íi]|l[áa])',
);
const CEDO = /^(?:wake|get) up|^open(?:ing)? (?:up|the )|^(?:set )?(?:an |the |my )?alarm|^flight|^early /i;
const DE_NOITE = palavra(
  'dinner|supper|drinks|pub|gig|concert|cinema|film|movies?|theatre|babysit\\p{L}*|evening|curry|book club|choir|rehearsal',
);
const JANTAR = palavra('jantar|janta|happy hour|barzinho|balada|pizza|teatro');
/** "at 7", "7:30", "half eight", "às 8": either half of the day */
const HORA_ABERTA = /(?:^|\s|@)(?:[4-9]|1[01]|(?:half |às |as )?(?:seven|eight|nine|ten|sete|oito|nove|dez))(?:[:.h][0-5]\d|h| e meia)?$/i;

/** A day alone before a colon holds for its line, alone in a line for the lines below it, to the next empty one. */
function tituloDe(dito: Dito, { texto }: Despejo): { dito: Dito; ate: number; naLinha: boolean }[] {
  const linha = texto
    .slice(Math.max(0, dito.ini - 60), dito.ini)
    .split(/[\r\n]/)
    .at(-1)!;
  const antes = linha.split(/[.!?]\s| \/ /).at(-1)!;
  const adiante = texto.slice(dito.fim, dito.fim + 80);
  const [marca, sinal] =
    /^[^\S\n]*(?:\([^)\n]*\)[^\S\n]*|(?:n[oa]|at|in) (?:the )?[^\s:\d]+(?=:))?(?:!+(?=\n)|((?:(?: is| é)? (?:packed|busy|full|off|free|cheio|corrido|lotado|livre|(?:de )?folga))?(?:\.|!+)(?= )|[:–-](?= |\n)|(?=\n)))/i.exec(
      adiante,
    ) ?? [ASSIM_SERA.exec(adiante)?.[0], ':'];
  if (marca === undefined || !dito.due || (dito.hora && /[.!]$/.test(sinal ?? ''))) return []; // "interview! [thursday 2pm]."
  const depois = dito.fim + marca.length;
  const daLinha = texto.slice(depois, depois + 80).split('\n', 1)[0]!;
  const gritada = /^ \p{Lu}[\p{Lu} ]+$/u.test(daLinha) && !/\p{Ll}/u.test(dito.texto); // "SATURDAY - CAMP" over its lines
  const naLinha = !!sinal && /\S/.test(daLinha) && !gritada;
  if (!SO_MARCADOR.test(antes) && (naLinha || !sinal || !NOME_DA_LISTA.test(antes))) return [];
  if (!naLinha && antes !== linha) return []; // "convite da prima. [até domingo]"
  const fim = texto.slice(depois).search(naLinha ? /\n| \/ / : ATE_AQUI);
  return [{ dito, naLinha, ate: fim < 0 ? texto.length : depois + fim + 1 }];
}
/** An empty line, or a title that names no day: "WHENEVER", "sem data", "." */
const ATE_AQUI = new RegExp(`\\S[^\\S\\n]*\\n(?=[^\\S\\n]*(?:(?:${SEM_DIA})[^\\S\\n]*:?|\\.|-+)?[^\\S\\n]*\\n)`, 'i');
/** "Clientes [amanhã:]" over a list */
const NOME_DA_LISTA = /^\W*\p{L}+(?: \p{L}+){0,2} $/u;
const SO_MARCADOR =
  /^[\s\-*•·#\d.)[\]]*(?:(?:\p{Extended_Pictographic}|\p{Emoji_Modifier}|\u{FE0F}|\u{200D}|\u{20E3})\s*)*(?:(?:ok|okay|right|so|and|then|well|bom|ent[ãa]o|e|a[íi])[\s,]+){0,2}$/iu;

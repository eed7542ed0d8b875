/** English: how far a deed, a thing and a day go in what somebody wrote, and what of that is worth keeping. */
import { conjunto, letras, separar } from '../palavras.ts';
import type { Verbos } from '../verbos.ts';
import { _lema, DETERMINANTE, strip, words } from './palavras.ts';
import type { MarkedSpan } from './pedacos.ts';

/** Where another sentence begins, or why and when; the commas of "milk, eggs and bread" end nothing. */
const ACABA = new RegExp(
  `(?<!(?<!\\p{L})(?:mrs?|ms|dr|st|prof|rev))\\.|[!?;:|\\n\\p{Extended_Pictographic}]|,(?!\\d| (?:and|or) |(?: [\\p{L}'’-]+){1,3}(?:,(?: [\\p{L}'’-]+){1,3})* and )|\\s(?:[-–—]|(?:${[
    "when|if|whether|because|cause|cos|cuz|since|unless|but|so|while|before|after|until|asap|please|pls|plz|don['’]?t|thanks|thx|it['’]s|i['’]?m|(?:will|would|can) you",
    "and (?:i|we|you|u|it|then|will|let)(?:['’]?ll)?|or (?:(?:it|they|he|she)|(?:will|shall|should|do|can|am) i|i|is|are|have|did|what|not|something)|no (?:problem|probs|worries)",
  ].join('|')})(?!\\p{L}))`,
  'iu',
);
/** "dress the kids [she outside]", "open the door [its raining]": people run on without a mark. */
const CORRE =
  /(?<!\s(?:for|to|with|of|on|in|at|from|thank|where|what|who|how))\s(?:i|you|u|he|she|it(?= (?:is|was|has|will|just|needs|looks|goes|says|keeps|makes)(?!\p{L}))|we|they|its|theres|im|ur|is|are|was|were|has|have|not|will|can)(?![\p{L}'’])|\s\p{L}+['’](?:s\s(?:not|the|an?|\p{L}+ing)|re|ll|ve|m)(?!\p{L})/giu;
/** What still belongs to a deed behind the last thing marked in it: "the panel [back up]", "the crockpot [to church]", but neither "pet" nor "with pleasure". */
const SEGUE = new RegExp(
  [
    '^(?:\\s+(?:back|up|out|off|down|over|round|away|home|apart|together|again|ready|done|sorted|(?:in|on)(?=$)|\\p{L}{3,}ed)(?!\\p{L}))*',
    '(?:\\s+(?:to|from|in|on|at|for|with|under|into|onto|by|of|about)\\s+(?!pleasure|a change|me |us |and |& |n |then )\\p{L}\\S*(?:\\s+\\S+){0,4})?',
  ].join(''),
  'iu',
);
/** "milk[, eggs and bread]": a list that somebody makes of their own deed is marked by its head now and then. */
const LISTA = /^(?:,\s[^,]{1,30})*(?:,?\s(?:and|&|n)\s\S+(?:\s\S+){0,2}$)?/iu;
/** Words that hang loose at the end. */
const SOLTA = conjunto(`
  to for with of in on at by from about and or the a an my your me us again too also yet now then myself promise sorry x xx xxx tho though eh yeah ok lol haha`);
/** "I'll mow it grandpa", but "call your grandma" and "ring mum" */
const CHAMADA = conjunto(
  'hun love mate babe bro dear darling mum mom dad gran grandma grandad grandpa nan nana papa ma sir boss chef sergeant coach pastor',
);
const LIGA = conjunto('to for with of about and or the my your ur his her our call ring text tell ask email help');

/** How far the sentence goes that a place stands in. */
export function ateOFim(texto: string, desde: number): number {
  const acaba = ACABA.exec(texto.slice(desde));
  return acaba ? desde + acaba.index : texto.length;
}

/** How far a deed goes from its verb on: to the end of the sentence; where that runs on, to the last thing marked in it. */
export function fimDoFeito(
  texto: string,
  desde: number,
  marcadas: readonly MarkedSpan[],
  verbos: Verbos | null | undefined,
  propria: boolean,
): number {
  const fim = ateOFim(texto, desde);
  const [isso = ''] = /^\s+(?:it|them|him|her|['’]?em)(?![\p{L}'’])/iu.exec(texto.slice(desde, fim)) ?? []; // "renew it [its in your name]"
  const marcada = Math.max(0, ...marcadas.filter((s) => s.ini >= desde && s.ini < fim).map((s) => s.fim));
  const ultima = marcada || (isso && desde + isso.length);
  if (!ultima || ultima >= fim) return fim;
  const corre = [...texto.slice(0, fim).matchAll(CORRE)].find((m) => m.index >= ultima)?.index ?? fim;
  const outro = [...texto.slice(0, fim).matchAll(/\s(?:and|n|&)\s+(\p{L}+)/giu)].find(
    ({ 1: w = '', index }) => marcada && index >= ultima && !DETERMINANTE.has(w) && _lema(w, verbos),
  );
  const ate = Math.min(corre, outro?.index ?? fim);
  if (!marcada && ate === fim) return fim;
  const lista = propria && ate === fim ? (LISTA.exec(texto.slice(ultima, ate))?.[0].length ?? 0) : 0;
  return ultima + lista + (SEGUE.exec(texto.slice(ultima + lista, ate))?.[0].length ?? 0);
}

/** A stretch of text without the marked pieces that say when. */
export const semQuando = (texto: string, ini: number, fim: number, prazos: readonly MarkedSpan[]): string =>
  prazos
    .filter((p) => p.ini >= ini && p.ini < fim)
    .toReversed()
    .reduce((resto, p) => `${resto.slice(0, p.ini - ini)} ${resto.slice(p.fim - ini).replace(OUTRO_FAZ, '')}`, texto.slice(ini, fim));
/** "I'll make dinner tonight you rest" */
const OUTRO_FAZ = /^\s+(?:you|u|i|we|he|she|they|so)\s.*$/isu;

/** Single blanks between the words, no loose ones at the end, and none that only calls somebody: "do it Pastor", "mow it grandpa". */
export function enxuto(texto: string, chamados: ReadonlySet<string>): string {
  const lista = separar(
    strip(texto)
      .replace(/\s+,/g, ',')
      .replace(/ this time$/i, ''),
  );
  const chama = () => {
    const [antes = '', ultima = ''] = lista.slice(-2).map((w) => w.toLowerCase());
    return lista.length > 1 && (CHAMADA.has(ultima) || chamados.has(ultima)) && !LIGA.has(antes) && !/^\p{Lu}/u.test(lista.at(-2)!);
  };
  while (chama() || (SOLTA.has(letras(lista.at(-1))) && !/^(?:in|on)$/i.test(lista.at(-1)!))) lista.pop();
  return lista.join(' ');
}

const SOBRA =
  /^(?:in|on|over|round|back|up|off|at (?:school|home|work|church))\s+(?=(?:tomorrow|today|tonight|at|on|by|in|this|next)(?!\p{L}))/iu;
/** "until you are" goes on with " back on your feet", "on your" with " way back". */
const QUANDO_ALGUEM =
  /^(?:when|until|till|before|b4|after|once|while|as soon as)(?:\s+(?:i|you|u|he|she|we|they|it)(?:['’]?\p{L}+)?(?:\s+\p{L}+){0,2})?$/iu;
const SEGUE_QUANDO = /^(?:\s+(?!(?:and|but|so|or|then|please|xx?)(?!\p{L}))[\p{L}\p{N}'’-]+){1,6}/iu;
const SEGUE_CAMINHO = /^\s+away(?!\p{L})|^(?:\s+(?:your|ur|my|the))?\s+way(?:\s+(?:back|home|in|over|there))?(?!\p{L})/iu;
const DURA =
  /^(?:about |around |under )?(?:\d+|an?|half an|two|three|four|five|six|ten|a couple of|a few) (?:min(?:ute)?|hour|day|week|month)s?$/i;
/** A marked deadline to its end. */
export function prazoInteiro({ seg, ini, fim, t }: MarkedSpan, texto: string): MarkedSpan {
  const depois = texto.slice(fim);
  const segue = (/(?:^|\s)(?:on|my|your|ur|the|straight)$/i.test(t) ? SEGUE_CAMINHO : QUANDO_ALGUEM.test(t) ? SEGUE_QUANDO : null)?.exec(
    depois,
  );
  const liga = DURA.test(t) ? /(?<!\p{L})in $/iu : /(?<!\p{L})(?:on|by|at|until|till|before|after|for|just(?=\s$)) $/iu;
  const antes = liga.exec(texto.slice(0, ini))?.[0].length ?? 0; // "on [the way]", "in [about six weeks]"
  const de = ini - antes + (SOBRA.exec(t)?.[0].length ?? 0); // "screw it back [on at the weekend]"
  const solta = /(?:\s(?:to|and|for|with|then|i|i['’]?m))+$/iu.exec(t)?.[0].length ?? 0; // "pop over [after work to] get it"
  const ate = fim + (segue?.[0].length ?? -solta);
  return { seg, ini: de, fim: ate, t: strip(texto.slice(de, ate)) };
}

const BORDA = conjunto('of for to with on in at and or by from about if whether');
const ARTIGO_ANTES =
  /(?<![\p{L}'’])(?:the|an?|my|your|our|his|her|their|(?:(?:mrs?|ms|miss|dr|aunt|auntie|uncle)\.? )?(?!(?:it|that|what|there|here|where|who|how|he|she|let|\p{L}+(?:one|body))['’])\p{L}+['’]s)\s+(?:[\p{L}-]+\s+){0,2}$/iu;
/** "bathroom" goes on with " tap" in "bathroom tap won't stop dripping". */
const COMPOSTO =
  /^\s+(?!(?:is|are|has|have|still|just|never|keeps?|won|isn|hasn|doesn|needs?)(?!\p{L}))[\p{L}-]+(?=['’]s\s|\s+(?:is|isn['’]?t|has|hasn['’]?t|won['’]?t|doesn['’]?t|needs?|keeps|broke|died|stopped)(?!\p{L}))/iu;
/** "a copy of ur" goes on with " safe pass". */
const DE_QUEM = /(?<!\p{L})(?:the|my|your|ur|our|his|her|their)$/iu;
const NOME =
  /^(?:\s+(?!(?:is|are|was|has|of|for|to|with|on|in|at|and|or|by|from|about|before|after|when|back|please|pls|today|tonight|tomorrow|tmrw|if|so|then|now)(?!\p{L}))[\p{L}-]+){1,2}/iu;
const NEGA = /^(?:is|has|does|did|was|are|have|wo|ca)n(?:['’]?t)?$/i; // "my laptop hasn't turned on"
/** A marked thing with the article that stands before it, and without what hangs loose: "report" in "where's the site visit report?" */
export function coisaInteira({ ini, fim, t, seg }: MarkedSpan, texto: string): string {
  const antes = seg || DETERMINANTE.has(words(t)[0] ?? '') ? '' : (ARTIGO_ANTES.exec(texto.slice(Math.max(0, ini - 40), ini))?.[0] ?? '');
  const segue = words(antes)
    .slice(1)
    .some((w) => BORDA.has(w) || /^(?:is|are|has|have|needs?)$/.test(w));
  const depois = seg ? '' : (COMPOSTO.exec(texto.slice(fim))?.[0] ?? '');
  const falta = DE_QUEM.test(t) ? (NOME.exec(texto.slice(fim))?.[0] ?? '') : '';
  const lista = separar(strip((segue ? '' : antes) + t + falta + depois).replace(/['’]s$/, '')); // "my bike's got a puncture"
  while (lista.length && (BORDA.has(letras(lista.at(-1))) || DETERMINANTE.has(letras(lista.at(-1))) || NEGA.test(lista.at(-1)!)))
    lista.pop();
  while (BORDA.has(letras(lista[0])) || /^(?:ve|re|ll|no)$/i.test(lista[0] ?? '')) lista.shift(); // "we've no [dishwasher tablets]"
  return comArtigo(lista.join(' '));
}
/** "The bins" → "the bins" */
export const comArtigo = (coisa: string): string =>
  coisa.replace(/^(?:The|An?|My|Your|Our|His|Her|That|This|Those|These)(?= )/, (artigo) => artigo.toLowerCase());

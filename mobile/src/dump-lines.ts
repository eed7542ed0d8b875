/** Without a model each line of a dump is a task; what is spoken comes as one paragraph, so each of its sentences is one too. */

const words = (text: string) => new Set(text.trim().split(/\s+/));

/** Something always follows: "ligar pro Dr. Paulo", "Av. Paulista", "e.g. the blue one". */
const BEFORE_MORE = words(`
  dr dra drs sr sra srta prof profa av apto tel obs pág aprox
  mr mrs ms st apt approx vs e.g i.e`);
/** Only a number follows these: "sala no. 12"; "say no. call back" are two sentences. */
const BEFORE_NUMBER = words('no nº n° nos pp');
/** They may end a sentence too: "até as 5 p.m. comprar pão", but "5 p.m. Friday" and "recibos, etc. para o contador". */
const ANYWHERE = words('etc a.m p.m am pm jr cia ltda inc');
const GOES_ON = words(`
  e ou mas com sem para pra pro de do da em no na a ao à por pelo pela sobre antes depois até se quando que hoje amanhã
  and or but with without for to from of in on at by about before after until if when that today tonight tomorrow sharp`);
const DAYS = words(`
  segunda terça quarta quinta sexta sábado domingo segunda-feira terça-feira quarta-feira quinta-feira sexta-feira
  monday tuesday wednesday thursday friday saturday sunday`);

const END = /(?<=[.!?;])\s+(?=\S)/;

export const linhasDoDespejo = (dump: string): string[] =>
  dump
    .split(/[\r\n]+/)
    .flatMap((line) => sentences(line.trim()))
    .filter(Boolean);

function sentences(line: string): string[] {
  const found: string[] = [];
  let begun = '';
  const pieces = line.split(END);
  for (const [i, piece] of pieces.entries()) {
    begun = begun ? `${begun} ${piece}` : piece;
    const next = pieces[i + 1];
    if (next !== undefined && goesOn(begun, next)) continue;
    if (bare(begun).length < 2)
      found.push([found.pop(), begun].filter(Boolean).join(' ')); // "x" alone is no task
    else found.push(bare(begun));
    begun = '';
  }
  return found;
}

function goesOn(said: string, next: string): boolean {
  if (bare(said).length < 2 || /^\d+\.$/.test(said)) return true; // "A. comprar pão", "10. comprar pão"
  const short = shortWord(said);
  if (!short) return false;
  if (BEFORE_NUMBER.has(short)) return /^\d/.test(next);
  const [word] = /^[\p{L}-]*/u.exec(next)!;
  return !ANYWHERE.has(short) || GOES_ON.has(word) || DAYS.has(word.toLowerCase());
}

/** The abbreviation at the end, without its full stop; an initial is one: "J. Prado". */
function shortWord(said: string): string {
  const word = /(?:^|[\s(])([^\s(]+)\.$/.exec(said)?.[1]?.toLowerCase() ?? '';
  return /^\p{L}$/u.test(word) || [BEFORE_MORE, BEFORE_NUMBER, ANYWHERE].some((all) => all.has(word)) ? word : '';
}

const bare = (text: string) => (ANYWHERE.has(shortWord(text)) ? text : text.replace(/[.;\s]+$/, ''));

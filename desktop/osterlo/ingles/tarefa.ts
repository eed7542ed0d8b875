/** English: a stretch of a dump as a to-do line. */
import { aparar, conjunto, maiuscula } from '../palavras.ts';
import { formaDe, type Verbos } from '../verbos.ts';

const MARCADOR = /^(?:[\s\-–—*•·,;:.>]|\[ ?\]|\d{1,2}[.)](?=\s))+/;
const ENCHIMENTO = new RegExp(
  `^(?:${[
    'oh|uh|um|ugh|eh',
    "is|are|it['’]?s|oh and|and then|and also|also|and|then|maybe|perhaps|pls|plz|please|oh|ok so|okay so|so|ok|okay",
    '(?:to do|todo|to-do):?',
    '(?:(?:i )?(?:really|still|also|definitely|seriously) |i )?(?:need to|have to|must|should|gotta|got to|ought to|want to|wanna)',
    "(?:i['’]?)?ve (?:got to|gotta|got)|(?:the )?only thing left is|i['’]ll|i will|(?:i )?would(?! like)|(?:i['’]m|i am|im) (?:going to|gonna)|going to|gonna|to",
    "(?:don['’]?t|do not) forget to|remember to|remind me to|only(?= the)|(?:i )?want(?= (?:my|the|our))|still (?:don['’]?t|do not)",
  ]
    .join('|')
    .replaceAll(' ', '\\s+')})[\\s,:!]+(?=\\S)`,
  'i',
);

/** "buying the tickets" is a deed, "heating oil" and "broken chair" are things. */
const FAZENDO =
  /^(?!meeting|wedding|briefing|viewing|hearing|fitting|opening|screening|training|christening|booking|outing|parking|evening|morning)\p{L}+ing\s+(?:(?:the|an?|my|your|his|her|our|their|some|this|that|it|them|up|out|off|with|to|for|in|on|at|about)\s|\p{Lu})/u;

/** "i need to renew the car insurance." → "Renew the car insurance" */
export function comoTarefa(texto: string, verbos?: Verbos | null): string {
  let t = aparar(texto.trim().replace(MARCADOR, ''), /\s/, /[\s,;:.!?(\-–—]/);
  for (let vez = 0; vez < 6; vez++) {
    const sem = t.replace(ENCHIMENTO, '');
    if (sem === t) break;
    t = sem;
  }
  t = t.replace(/(?<=\S)\s+(?:is|are|tho|though)$/i, ''); // "rent is [due on the 1st]"
  const [primeira = ''] = /^[\p{L}'’]+/u.exec(t) ?? [];
  const base = FAZENDO.test(t.charAt(0).toLowerCase() + t.slice(1)) ? formaDe(verbos, primeira.toLowerCase()) : '';
  return maiuscula(base ? base + t.slice(primeira.length) : t);
}

const FUNCIONAL = conjunto(`
  a an the my your his her its our their it this that these those and or but nor so yet to for with of in on at by from up off out as into
  onto about i me he she we they you him us them mine yours ours theirs just also too ok okay yes no not then than if when while because
  though it's i'm that's there here what which who whom whose um uh em er erm hmm oh ah well like very really some any all each still`);
/** "Our" alone is a broken fragment, never a task, nor is what only leads to an hour. */
export function soFuncional(texto: string): boolean {
  const lista =
    texto
      .toLowerCase()
      .replaceAll('’', "'")
      .match(/\p{L}+(?:'\p{L}+)?/gu) ?? [];
  return (lista.length === 1 && FUNCIONAL.has(lista[0]!)) || SO_QUANDO.has(lista.join(' '));
}
/** "the gutter man is coming friday, [some time] after two" */
const SO_QUANDO = new Set(['some time', 'sometime', 'start', 'starts', 'starting']);

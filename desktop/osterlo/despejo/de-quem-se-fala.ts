/** "the gas bill is wrong and I have to [dispute it]": a task that only points at its thing says what was said before it, too. */
import { aparar, separar } from '../palavras.ts';

const APONTA = new RegExp(
  [
    '^\\p{L}+(?: (?!que|if|that)\\p{L}{2,4})? (?:it|them|her|him|one(?= from| for|$)|ele|ela|eles|elas|isso)(?!\\p{L})',
    '\\s(?:pr[ao]|com|at|to|for|with) (?:it|them|her|him|ele|ela|eles|elas)(?!\\p{L})',
  ].join('|'),
  'iu',
);
/** Words between two clauses, which belong to neither. */
const LIGA =
  "(?:and|but|so|then|also|now|just|meanwhile|ok|i|we|i['’](?:ve|d|ll|m)|need|have|got|gotta|must|to|e|mas|a[íi]|ent[ãa]o|tamb[ée]m|eu|tenho|tem|que|q|preciso|vou|falta|agora)";
const NO_FIM = new RegExp(`(?:(?:^|[\\s,]+)${LIGA})+$`, 'i');
const NO_COMECO = new RegExp(`^(?:${LIGA}[\\s,]+)+`, 'i');
const ENTRE_ORACOES = /[.;!?,]\s+|\s(?:and|but|e|mas) (?=(?:i|eu) )/i;
const PERTO = 120;
const CABEM = 12;

/** The last words of the clause before; none when the task names its thing. */
export function ditoAntes(texto: string, ini: number, tarefa: string): string {
  if (!APONTA.test(tarefa)) return '';
  const naLinha = texto
    .slice(Math.max(0, ini - PERTO), ini)
    .split('\n')
    .at(-1)!;
  const oracao = aparar(aparar(naLinha, /\s/).replace(NO_FIM, ''), /[\s,.;:!?–-]/)
    .split(ENTRE_ORACOES)
    .at(-1)!;
  const palavras = separar(oracao.replace(NO_COMECO, ''));
  return palavras.length > 1 || /^\p{Lu}/u.test(palavras[0] ?? '') ? palavras.slice(-CABEM).join(' ') : '';
}

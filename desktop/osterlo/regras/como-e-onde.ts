/** "deixo na portaria", after "esqueci a mochila aí": the thing is the conversation's, but where, how and whom the message says. Portuguese only. */
import { conjunto, letras, palavra, separar } from '../palavras.ts';
import { acharPrazo } from '../portugues/prazos.ts';
import { restoDaFrase } from './frase.ts';
import type { PartReading } from './leitura.ts';
import { dentroDe, ENCHE_FIM, ehPronome, NAO_E_COISA, PESSOA_FIM, semPrazo } from './listas.ts';

const ONDE = conjunto('no na nos nas num numa em por pelo pela dentro fora do da sem com ao');
/** They take whom they are about first: "Avisar a TI sobre o projetor". */
const SOBRE_ALGO = conjunto('avisar cobrar lembrar chamar');
/** "avisar a TI", "jogo soda", "deixo pronto"; not "pago tranquilo" */
const COISA = /^(?:[oa]s?|uma?|uns|umas|(?!.*(?:inho|inha|mente|ndo|quilo|eto|unto)$)\p{Ll}{4,})$/u;
/** "te mando 20", after "o táxi deu 40, racha?" */
const DINHEIRO = /^(?:r\$ ?)?\d+(?:,\d\d)?(?: (?:reais|real|conto|pila))?$/i;
const PAGAR = conjunto('mandar passar pagar transferir enviar');
/**
 * Words too vague to count as news. A sentence with nothing else leaves the task alone, and so
 * does one that opens with such a word, unless ONDE has that word.
 */
const NAO_DIZ = conjunto(
  'dois duas tres quatro cinco dez vinte outro outra outros outras mais antes depois assim tudo todo toda todos todas voce vc voces vcs senhor senhora gente mim eu',
);
const NA_HORA = palavra(
  'n[ao] (?:hora|caminho|volta|ida|sequ[êe]ncia)|em (?:breve|seguida)|num (?:minuto|instante)|com (?:prazer|certeza|calma)',
  '',
);

/**
 * Sets what the sentence says after its verb against what the task already holds: an amount
 * replaces the thing, a place or manner joins it, another thing takes its place. The deadline is
 * cut off first and put back last.
 */
export function comOndeEComo<T extends PartReading>(lida: T, frase: string): T {
  if (!lida.promessa || !lida.contextLines || lida.lingua === 'en') return lida;
  const { texto, prazo } = semPrazo(lida.tarefa);
  const [verbo = '', ...coisa] = separar(texto);
  const depois = restoDaFrase(frase, verbo, dentroDe(prazo));
  const inicio = depois.findIndex((w) => !ENCHE_FIM.has(letras(w)) && letras(w) !== 'mais');
  const resto = inicio < 0 ? [] : depois.slice(inicio);
  const dito = resto.join(' ');
  const pessoa = PESSOA_FIM.exec(texto)?.[0] ?? '';
  // Stands before the checks below, so a bare amount need not pass them: "Mandar" with "20" gives
  // "Mandar 20".
  if (DINHEIRO.test(dito) && PAGAR.has(letras(verbo))) return { ...lida, tarefa: `${verbo} ${dito}${pessoa}${prazo}` };

  const ditas = resto.map(letras).filter((w) => w.length > 1 && !NAO_E_COISA.has(w) && !ehPronome(w) && !NAO_DIZ.has(w));
  if (!ditas.length || acharPrazo(dito) || NA_HORA.test(dito)) return lida;
  const naTarefa = coisa.map(letras);
  // Without a person the end must be undefined, since slice(0, -0) would leave an empty string.
  const deles = coisa.join(' ').slice(0, pessoa ? -pessoa.length : undefined);
  // One word shared with the task is enough to keep it as it is. Otherwise "a mochila" and "na
  // portaria" give "a mochila na portaria", but a thing that starts with "sobre" goes last.
  if (ONDE.has(letras(resto[0])))
    return ditas.some((w) => naTarefa.includes(w))
      ? lida
      : { ...lida, tarefa: juntar(verbo, ...(deles.startsWith('sobre ') ? [dito, deles] : [deles, dito]), pessoa.trim()) + prazo };
  if (!COISA.test(resto[0]!) || NAO_DIZ.has(letras(resto[0])) || coisa.join(' ').startsWith(dito)) return lida;
  const sobre = SOBRE_ALGO.has(letras(verbo)) && deles ? `sobre ${deles.replace(/^sobre /, '')}` : '';
  // The old thing survives only after "sobre" or when it opens with "no" or "na"; otherwise the
  // new one replaces it, person included.
  return { ...lida, tarefa: juntar(verbo, dito, sobre || (/^n[oa] /.test(deles) ? deles : '')) + prazo };
}

const juntar = (...partes: string[]): string => partes.filter(Boolean).join(' ');

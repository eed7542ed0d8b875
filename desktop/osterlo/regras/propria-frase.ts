/** A promise that the model is sure of needs no verb: "os salgados ficam na minha conta" is the task as it stands. */
import { aparar, maiuscula, separar } from '../palavras.ts';
import { type PartReading, textoDe } from './leitura.ts';
import { semSaudacao } from './limpeza.ts';
import { NAO_E_COISA } from './listas.ts';
import { recusa } from './recusas.ts';

const SEGURA = 0.9;
const MAIS_LONGA = 18; // words
const PONTAS = /[\s,.!:;-]/;
/** "sorry about the poster, doing it tonight" marks no thing, but says it. */
const DIZ_O_BASTANTE = 7;

/** "[no worries I'll] let the landlord know" */
const ABERTURA =
  /^(?:(?:ok(?:ay)?|sure(?: thing)?|no (?:worries|problem|probs?)|yeah|yep|yes|alright|cool|beleza|blz|fechado|combinado|tranquilo|certo|tá|sim)[\s,.!-]+)*(?:(?:i['’]?ll|i will|i['’]?m (?:gonna|going to)|gonna|vou)\s+)?/i;

export function comAPropriaFrase<T extends PartReading>(lida: T, frase: string): T {
  if (lida.promessa || !(lida.confianca >= SEGURA) || recusa(frase, { ...lida, promessa: true })) return lida;
  const { objeto = [], prazo: quando = [] } = lida.partes ?? {};
  const temCoisa = objeto.some((coisa) => !NAO_E_COISA.has(textoDe(coisa).toLowerCase()) && frase.includes(textoDe(coisa)));
  if (!temCoisa && separar(frase).length < DIZ_O_BASTANTE) return lida;
  const [prazo = ''] = quando.map(textoDe).filter((dito) => frase.includes(dito));
  const dita = separar(semSaudacao(frase).replace(ABERTURA, '')).slice(-MAIS_LONGA).join(' ');
  const semPrazo = aparar(prazo && dita.endsWith(prazo) ? dita.slice(0, -prazo.length) : dita, PONTAS);
  return { ...lida, promessa: true, tarefa: maiuscula(semPrazo) + (prazo && ` (${prazo})`) };
}

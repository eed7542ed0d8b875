/** A promise that the model is sure of needs no verb: "os salgados ficam na minha conta" is the task as it stands. */
import { separar } from '../palavras.ts';
import { comoDisse } from './como-disse.ts';
import { type PartReading, textoDe } from './leitura.ts';
import { NAO_E_COISA } from './listas.ts';
import { recusa } from './recusas.ts';

const SEGURA = 0.9;
/** "sorry about the poster, doing it tonight" marks no thing, but says it. */
const DIZ_O_BASTANTE = 7;

export function comAPropriaFrase<T extends PartReading>(lida: T, frase: string): T {
  if (lida.promessa || !(lida.confianca >= SEGURA) || recusa(frase, { ...lida, promessa: true })) return lida;
  const { objeto = [], prazo: quando = [] } = lida.partes ?? {};
  const temCoisa = objeto.some((coisa) => !NAO_E_COISA.has(textoDe(coisa).toLowerCase()) && frase.includes(textoDe(coisa)));
  if (!temCoisa && separar(frase).length < DIZ_O_BASTANTE) return lida;
  const [prazo = ''] = quando.map(textoDe).filter((dito) => frase.includes(dito));
  return { ...lida, promessa: true, tarefa: comoDisse(frase, prazo) + (prazo && ` (${prazo})`) };
}

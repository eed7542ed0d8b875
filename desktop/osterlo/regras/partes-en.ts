/** English: cuts a sentence of two promises into both. */
import { acharPrazo } from '../ingles/prazos.ts';
import { palavra, palavras, separar } from '../palavras.ts';

const PROMETE = "i['’]?ll|i will|we['’]?ll|we will|i['’]?m going to|i['’]?m gonna|gonna|going to|let me|lemme|i can";
const MARCA = palavra(PROMETE);
const COMECA_COM_MARCA = new RegExp(`^(?:${PROMETE})\\s`, 'i');
const VERBOS = palavras(`
  add answer ask bake book bring buy call cancel change check clean collect confirm contact cook deliver drop email feed file fill find finish
  fix forward get give grab invite mail make merge message move order organize pack pay phone pick plan post prepare print put read remind
  renew reply reschedule return review schedule send set share show sign sort submit take tell text update upload wash water wrap write`);
/** "book the room" is an errand of its own; "book club" is none, and "merge it" needs what stands before. */
const TAREFA = new RegExp(
  `^(?:${VERBOS.join('|')})\\s+(?:(?:the|an?|my|your|our|his|her|their|this|that|these|those|everyone|up|out|off)(?!\\p{L})|\\p{Lu})`,
  'u',
);
const E = /(?<=\S)(\s+and\s+(?:(?:then|also)\s+)?)/i;

/** "bring it over and I'll fix it": the first is the other side's. */
const PEDE_ANTES = /^(?:bring|send|leave|drop|pop|pass|give) (?:it|them|me|that)(?!\p{L})/iu;

/** "I'll call the bank and pay the invoice" → "I'll call the bank", "I'll pay the invoice" */
export const acoesEn = (frase: string): string[] => frase.split(OUTRA_PROMESSA).flatMap(acoesDe);
/** "dropping the kids at noon, then I'll walk Pepper" */
const OUTRA_PROMESSA = /(?<=\S \S+)(?:,\s*|\s+)(?:and then|then|so) (?=(?:i['’]?ll|i will) )/i;

function acoesDe(frase: string): string[] {
  const [primeira = '', ...resto] = frase.split(E);
  const marca = MARCA.exec(primeira)?.[0];
  const feitas = [primeira];
  for (let i = 0; i < resto.length; i += 2) {
    const [e = '', pedaco = ''] = resto.slice(i, i + 2);
    if (COMECA_COM_MARCA.test(pedaco)) feitas.splice(PEDE_ANTES.test(feitas.at(-1)!) ? -1 : feitas.length, 1, pedaco);
    else if (marca && TAREFA.test(pedaco) && dizUmaCoisa(feitas.at(-1)!) && !soVai(feitas.at(-1)!)) feitas.push(`${marca} ${pedaco}`);
    else feitas.push(feitas.pop()! + e + pedaco);
  }
  return feitas;
}

/** "I'll come round saturday and fix the tap": going there is no deed of its own. */
const soVai = (parte: string): boolean => {
  const quando = acharPrazo(parte);
  return VAI.test(quando ? parte.slice(0, quando.ini) + parte.slice(quando.fim) : parte);
};
const VAI =
  /(?<!\p{L})(?:come|pop|swing|nip|drop|stop|head|go|be)(?:\s+(?:over|round|around|by|in|back|down|up|past|there|along))+[\s,]*$/iu;

/** "I'll clean" and "I'll try" go on after the "and". */
const dizUmaCoisa = (parte: string): boolean => separar(parte.slice(parte.search(MARCA)).replace(MARCA, '')).length > 1;

/** English word tables and the helpers that compare with them. */
import { aparar, conjunto } from '../palavras.ts';
import { formaDe, type Verbos } from '../verbos.ts';

/** Words around an action that are never its verb. */
export const NAO_VERBO = conjunto(`
  i i'll ill i'm im i've ive we we'll well we're will wil wll shall gonna going to can could would should let lets let's me lemme just def
  definitely happy sure ok okay yes yep yeah yup please pls plz you u ya it them that this those these over back up quickly asap now soon
  today tomorrow tmrw first thing also and then right away be am is are was were been being do does did doing done have has had get gets got
  ll d you'll youll you'd they'll he'll she'll it'll gotta wanna hafta in on forget forgot forgotten`);
export const DETERMINANTE = conjunto('the a an my your our their his her its this that these those some any each every no');

/** An object that names no thing: "them over", "all of it". */
const PRONOME =
  /^(?:(?:an?|the|some|two)?\s*(?:\S+\s+)?ones?|what|it|him|her|them|['’]?em|that|this|those|these|one|this one|that one|everything|all|all of it|stuff|the thing|things|both|both of them|your|my|our|his|her|their)(?:\s+(?:over|out|up|back|all|too|both|together|through|off|in))*$/i;
export const ehPronome = (objeto: string): boolean => PRONOME.test(objeto);

const BORDA = /[\s,.:;!?"'()\-–—]/;
export const strip = (texto: string): string => aparar(texto, BORDA);

/** Lower-case words of ASCII letters, digits and apostrophes. */
export const words = (texto: string): string[] =>
  texto
    .toLowerCase()
    .replace(/[’`]/g, "'")
    .match(/[a-z0-9']+/g) ?? [];

/** The base form of a word, or an empty text when the verb table lacks it: "sending" → "send", "i'll" → that of "i"; "won't" is not "win". */
export const _lema = (palavra: string, verbos: Verbos | null | undefined): string =>
  /n['’]t$/i.test(palavra) ? '' : formaDe(verbos, palavra.toLowerCase().split(/['’]/)[0]!);

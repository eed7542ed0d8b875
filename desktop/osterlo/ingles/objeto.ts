/** English: the thing that a task is about. */
import { conjunto, palavra } from '../palavras.ts';
import type { Verbos } from '../verbos.ts';
import { _lema, DETERMINANTE, strip } from './palavras.ts';

const FUNCAO_BORDA = conjunto('the a an of for to with on in at and or my your our by from about so as');
const BORDA_INICIO = conjunto('of for to with on in at and or by from about');
/** Words that end the noun phrase after a verb. */
export const FIM_DO_NOME = conjunto(`
  to for with by when if and but so because before after in on at today tomorrow tonight now soon later asap shortly then too as or from
  about eod eow first`);
const DE_QUEM_PEDIU = palavra('me|us', 'gi');
const PESSOA_NO_MEIO = conjunto('you u ya him her them me us');
const SEM_COISA = conjunto('that this those these no');
const MAIS_LONGO = 6;

/** Takes off what isn't part of the thing; in a line of the conversation "my" and "me" are whoever asked. */
export function limparObjeto(texto: string, daConversa: boolean): string {
  let t = strip(texto);
  for (let vez = 0; vez < 3; vez++) {
    const fim = /\s+(\S+)$/.exec(t.slice(-20));
    if (fim && FUNCAO_BORDA.has(fim[1]!.toLowerCase())) t = t.slice(0, -fim[1]!.length).trimEnd();
    const ini = /^(\S{1,5})\s+/.exec(t);
    if (ini && BORDA_INICIO.has(ini[1]!.toLowerCase())) t = t.slice(ini[0].length);
  }
  if (FUNCAO_BORDA.has(t.toLowerCase())) return '';
  if (daConversa) {
    t = t
      .replace(/^(?:my|our|your) /i, 'the ')
      .replace(DE_QUEM_PEDIU, '')
      .replace(/\s+/g, ' ')
      .trim();
  }
  return t.replace(/^(?:over|back) /i, '').replace(/^(?:The|A|An)(?= |$)/, (artigo) => artigo.toLowerCase());
}

/** "a quick sketch" in "I'll make a quick sketch", when the model marked no thing. */
export function objetoDepoisDoVerbo(mensagem: string, verbo: string, verbos: Verbos | null | undefined): string {
  const lista = mensagem.match(/[\p{L}\p{N}'’-]+|[.,;:!?()]/gu) ?? [];
  const partes = verbo.split(' ');
  const lugar = lista.findIndex((w) => _lema(w.replaceAll('’', "'"), verbos) === partes[0]);
  if (lugar < 0) return '';
  let i = lugar + partes.length;
  if (PESSOA_NO_MEIO.has(lista[i]?.toLowerCase() ?? '')) i++;
  const primeira = lista[i]?.toLowerCase() ?? '';
  if (!DETERMINANTE.has(primeira) || SEM_COISA.has(primeira)) return '';
  const frase = [primeira];
  for (const w of lista.slice(i + 1, i + MAIS_LONGO)) {
    if (/^[.,;:!?()]$/.test(w) || FIM_DO_NOME.has(w.toLowerCase())) break;
    frase.push(w);
  }
  return frase.length > 1 ? frase.join(' ') : '';
}

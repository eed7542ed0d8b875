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
const MAIS_LONGO = 6;

/** Takes off what isn't part of the thing; in a line of the conversation "my" and "me" are whoever asked, `quem`. */
export function limparObjeto(texto: string, daConversa: boolean, quem = ''): string {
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
      .replace(/['’]s$/, '') // "my bike's got a puncture"
      .replace(/^my /i, quem ? `${quem}'s ` : 'the ')
      .replace(/^your /i, 'my ')
      .replace(/^our /i, 'the ')
      .replace(/(?<=.{3} )(?:missing|left|open|broken|dirty|empty|full|un\p{L}+ed)$/iu, '')
      .replace(DE_QUEM_PEDIU, '')
      .replace(/\s+/g, ' ')
      .trim();
  }
  return t.replace(/^(?:over|back) /i, '').replace(/^(?:The|A|An)(?= |$)/, (artigo) => artigo.toLowerCase());
}

const NADA_DE_COISA = conjunto(`
  it them that this those these one no u up out off down back over away around round through into onto here there home straight again soon
  sure sorry mate love babe pls please thanks x xx ok lol haha too also ya me us him her be late early first about whatever`);
/** "a quick sketch" in "I'll make a quick sketch", when the model marked no thing; `solto` takes "nappies" too. */
export function objetoDepoisDoVerbo(mensagem: string, verbo: string, verbos: Verbos | null | undefined, solto = false): string {
  const lista = mensagem.match(/(?:Mrs?|Dr|Ms)\.|[\p{L}\p{N}'’-]+|[.,;:!?()]/gu) ?? [];
  const partes = verbo.split(' ');
  const lugar = lista.findIndex((w) => _lema(w.replaceAll('’', "'"), verbos) === partes[0]);
  if (lugar < 0) return '';
  let i = lugar + partes.length;
  if (PESSOA_NO_MEIO.has(lista[i]?.toLowerCase() ?? '')) i++;
  const frase: string[] = [];
  for (const w of lista.slice(i, i + MAIS_LONGO)) {
    if (/^[.,;:!?()]$/.test(w) || FIM_DO_NOME.has(w.toLowerCase())) break;
    frase.push(w);
  }
  const [primeira = '', ...resto] = frase;
  const minuscula = primeira.toLowerCase();
  const determinada = DETERMINANTE.has(minuscula);
  if (NADA_DE_COISA.has(minuscula) || minuscula.endsWith('ly') || (determinada ? !resto.length : !solto)) return '';
  if (/^(?:weekend|morning|afternoon|evening|moment|minute|way|meantime)$/i.test(resto.join(' '))) return '';
  return [determinada ? minuscula : primeira, ...resto].join(' ');
}

/** Is this a heading? "MERCADO" over "leite", "Church" over "- banners". */
import { conjunto, semAcento } from '../palavras.ts';
import type { Coisa, Despejo } from './coisa.ts';
import { primeira } from './coisa.ts';

export const AREAS = conjunto(`
  work home house school uni kids family personal admin health errands chores todo misc whenever sometime anytime later urgent waiting
  trabalho casa escola faculdade facul filhos familia pessoal saude geral tarefas afazeres`);
/** Over what can wait for any day. */
export const SEM_DIA =
  '(?:still )?to-? ?do(?: list)?|tasks|errands|pra j[áa]|tarefas|pend[êe]ncias|when(?:ever)?|some ?time|some ?day|any ?time|any ?day|later|no (?:date|day)|(?:not )?urgent|others?(?: stuff)?|misc|not mine|waiting|' +
  'sem (?:data|dia|prazo)|depois|outr[ao]s?(?: coisas)?|quando der|solt[oa]s?|qualquer (?:dia|hora)|um dia|algum dia|resto';
/**
 * SEM_DIA is a bare list of alternatives, so it needs the group here for the anchors to hold for
 * each of them.
 */
const SO_SEM_DIA = new RegExp(`^(?:${SEM_DIA})$`, 'i');
/** These are errands, too: "mercado" over "leite" is a heading, over "lavanderia" it is none. */
export const LOJAS = conjunto('groceries grocery shopping supermarket store mercado supermercado mercadinho compras feira');
/**
 * The name may hold no digit, and its lazy match leaves trailing spaces and the colon out: "##
 * Church :" gives "Church".
 */
const NOME = /^(#{1,3} *)?(\p{L}[\p{L}. &'’/-]*?) *(:)?$/u;
const LONGA = 60;
const MARCADOR = /^(?:[-*•·]|\d{1,2}[.)]|\[ ?\])\s/;

/** What stands out from the lines beneath it, in the order in which a reader would say so. */
export function semCabecalhos(coisas: Coisa[], d: Despejo): Coisa[] {
  const cruas = d.texto.split('\n');
  // Trimmed lines keep the indices of the raw ones; the raw ones are still needed to compare
  // indentation.
  const linhas = cruas.map((linha) => linha.trim());
  const verbo = (linha: string) => linha.includes(' ') && d.infinitivo(primeira(linha));
  const soltas = linhas.filter((linha) => linha && !MARCADOR.test(linha));
  // Bullets tell headings apart only if some lines lack them and none of those lines begins with a
  // verb.
  const comMarcador = soltas.length > 0 && soltas.length < linhas.filter(Boolean).length && !soltas.some(verbo);
  const gritadas = linhas.filter((linha) => /\p{Lu}/u.test(linha) && !/\p{Ll}/u.test(linha)).length;
  const nomes = linhas.filter((linha, i) => ehNome(linha, linhas[i - 1], linhas[i + 1]) && !verbo(linha));
  // "Church", "banners", "School", "forms": two names, the first on top, and 2 <= 4 / 2, so names
  // divide this text.
  const separam = nomes.length > 1 && nomes[0] === linhas.find(Boolean) && nomes.length <= linhas.filter(Boolean).length / 2;
  return coisas.filter((c) => {
    const i = d.lugar.linha(c.ini);
    const [linha = '', abaixo = ''] = [linhas[i], linhas[i + 1]];
    const [, cerquilha, nome = '', doisPontos] = linha.length < LONGA ? (NOME.exec(linha) ?? []) : [];
    const palavras = semAcento(nome).split(' ');
    // A blank line or the end of the text beneath keeps the thing, even if its name is in AREAS.
    if (!nome || palavras.length > 4 || !abaixo) return true;
    if (SO_SEM_DIA.test(nome)) return false;
    if (palavras.length === 1 && (AREAS.has(palavras[0]!) || PEDE.test(nome))) return false;
    // A single word above suggests a plain list of errands, in which the shop is one more, so this
    // rule then doesn't apply.
    if (
      LOJAS.has(palavras[0]!) &&
      !/^\p{L}+$/u.test(linhas[i - 1] ?? '') &&
      /^\p{L}+$/u.test(abaixo) &&
      !COMPROMISSO.test(abaixo) &&
      !d.lingua.acharQuandos(abaixo).length
    )
      return false;
    // This must come before the layout checks: "Call Ann:" stays a task even over bullets.
    if (verbo(nome)) return true;
    const destaca =
      (comMarcador && MARCADOR.test(abaixo)) ||
      recuo(cruas[i + 1]!) > recuo(cruas[i]!) ||
      (separam && nomes.includes(linha) && !COMPROMISSO.test(nome));
    // Capitals stand out only while fewer than half of the lines, blank ones included, are written
    // so.
    return !(cerquilha || doisPontos || destaca || (GRITADA.test(linha) && gritadas < linhas.length / 2));
  });
}
/** "comprar" over "arroz" */
const PEDE = /^(?:comprar|pegar|levar|buy|get|bring|pack)$/i;
/** Whatever stands beneath them, these are things to see to. */
const COMPROMISSO =
  /^(?:dentist|doctor|gp|vet|physio|haircut|gym|bank|pharmacy|passport|laundry|rent|m[ée]dic|veterin|fisio|terapia|academia|banco|farm[áa]cia|correio|lavanderia|aluguel|ipva|iptu)/i;
/**
 * A name of several words also needs a blank line or nothing above it; punctuation is allowed only
 * as its last character.
 */
const ehNome = (linha: string, acima = '', abaixo = ''): boolean =>
  /^\p{Lu}/u.test(linha) &&
  /^\p{Ll}/u.test(abaixo) &&
  (!linha.includes(' ') || !acima) &&
  !/[.!?,]/.test(linha.slice(0, -1).replace('Dr.', ''));
const recuo = (linha: string): number => linha.length - linha.trimStart().length;
const GRITADA = /^\p{Lu}{2}[\p{Lu} &/-]*$/u;

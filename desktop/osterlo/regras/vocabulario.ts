/** What the reading rules know of words: the Portuguese verb table and a dictionary a language, set once when the program starts. */
import { palavras, semAcento } from '../palavras.ts';
import { formaDe, infinitivosDe, type Verbos } from '../verbos.ts';

export type Idioma = 'pt' | 'en';
interface Dicionario {
  conhecidas: ReadonlySet<string>;
  acentos: ReadonlyMap<string, string>; // "almocar" → "almoçar"
}
/** The verb table has no accents, and a model doesn't know every word. */
const VERBOS_COM_CEDILHA = palavras(`
  abençoar abraçar adoçar alcançar almoçar amaldiçoar ameaçar aperfeiçoar arregaçar avançar balançar caçar calçar coçar começar dançar
  desembaraçar despedaçar disfarçar embaraçar endereçar enlaçar esboçar esforçar espaçar forçar lançar orçar realçar recomeçar reforçar
  relançar roçar traçar trançar tropeçar`);
const SEM_CEDILHA = new Set(VERBOS_COM_CEDILHA.map(semAcento));

let verbos: Verbos | null = null;
let porTamanho = new Map<string, string[]>();
const dicionarios: Record<Idioma, Dicionario | null> = { pt: null, en: null };

/** Word form → infinitive, both without accents; anything but a table clears it. */
export function usarVerbos(tabela: unknown): void {
  verbos = tabela && typeof tabela === 'object' && !Array.isArray(tabela) ? (tabela as Verbos) : null;
  porTamanho = new Map();
  for (const infinitivo of infinitivosDe(verbos)) {
    const chave = chaveDe(infinitivo.charAt(0), infinitivo.length);
    porTamanho.set(chave, [...(porTamanho.get(chave) ?? []), infinitivo]);
  }
}

/** Every word that a language's model knows; none clears them. */
export function usarDicionario(lingua: Idioma, lista: Iterable<unknown> | null | undefined): void {
  dicionarios[lingua === 'en' ? 'en' : 'pt'] = lista ? criarDicionario(lista) : null;
}

function criarDicionario(lista: Iterable<unknown>): Dicionario {
  const conhecidas = new Set([...lista].map((palavra) => String(palavra).toLowerCase()));
  const acentos = new Map<string, string>();
  for (const palavra of [...conhecidas, ...VERBOS_COM_CEDILHA]) {
    const simples = semAcento(palavra);
    if (!conhecidas.has(simples) && !acentos.has(simples)) acentos.set(simples, palavra);
  }
  return { conhecidas, acentos };
}

export const verbosPt = (): Verbos | null => verbos;
export const dicionario = (lingua: Idioma): ReadonlySet<string> | undefined => dicionarios[lingua]?.conhecidas;
export const comAcento = (palavra: string): string | undefined => dicionarios.pt?.acentos.get(palavra);

export const ehInfinitivo = (palavra: string): boolean => infinitivosDe(verbos).has(palavra) || SEM_CEDILHA.has(palavra);
/** "passo": a form that isn't itself an infinitive. */
const ehConjugado = (palavra: string): boolean => !/[aei]r$/.test(palavra) && formaDe(verbos, palavra) !== '';
/** Words among others: "envio" and "fecho" are nouns too, but verbs in "te envio" and "fecho o caixa". */
export function ehVerbo(simples: readonly string[], i: number): boolean {
  const [antes = '', esta = '', depois = ''] = [simples[i - 1], simples[i], simples[i + 1]];
  if (ehConjugado(esta)) return true;
  const eu = esta.endsWith('o') && ['ar', 'er', 'ir'].some((fim) => ehInfinitivo(esta.slice(0, -1) + fim));
  return eu && (/^(?:eu|te|lhe|ja)$/.test(antes) || /^[oa]s?$/.test(depois));
}
/** The infinitives that begin like a word and are at most one letter longer or shorter. */
export const infinitivosPerto = (palavra: string): string[] =>
  [palavra.length - 1, palavra.length, palavra.length + 1].flatMap((tamanho) => porTamanho.get(chaveDe(palavra.charAt(0), tamanho)) ?? []);

const chaveDe = (letra: string, tamanho: number): string => letra + tamanho;

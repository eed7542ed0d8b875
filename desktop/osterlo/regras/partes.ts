/** Cuts a message into sentences, and a sentence of two promises into both. */
import { letras, palavra, semAcento, separar } from '../palavras.ts';
import { NOMES_COMO_VERBOS } from './listas.ts';
import { acoesEn } from './partes-en.ts';
import { dobrar, ehHabito } from './recusas.ts';
import { ehVerbo, type Idioma } from './vocabulario.ts';

/** What may stand between "e" and its verb. */
const PULA_ANTES =
  /^(?:(?:te|lhe|ja|depois|tambem|ai|entao|eu|hoje|amanha|a tarde|a noite|de manha|segunda|terca|quarta|quinta|sexta|sabado|domingo) )*/;
const MARCA_INICIO = palavra('vou|vamos|posso|podemos|preciso|consigo|deixa eu|deixa que eu|eu vou|a gente vai');
/** The blank after "Dr." ends no sentence. */
const ENTRE_FRASES = /(?<=[.!?])(?<!(?<!\p{L})(?:dra?|sra?|profa?|mrs?|ms|st)\.)\s+|[\r\n]+/iu;

/** "vou revisar o texto hoje. amanhã te mando a proposta" → two; less than three words are no sentence. */
export const frases = (texto: string, lingua: Idioma = 'pt'): string[] => partesDe(texto, lingua).map(({ parte }) => parte);
/** Each part with the sentence that it is of. */
export const partesDe = (texto: string, lingua: Idioma): { parte: string; enviada: string }[] =>
  texto
    .split(ENTRE_FRASES)
    .map((frase) => frase.trim())
    .filter((frase) => separar(frase).length >= 3)
    .flatMap((enviada) => (lingua === 'en' ? acoesEn : acoes)(enviada).map((parte) => ({ parte, enviada })));

interface Corte {
  ate: number; // the word after the last one before it
  de: number; // the first word after it
  tipo: 'infinitivo' | 'conjugado';
}

/** "vou te mandar a planilha e colocar na pasta" → "vou te mandar a planilha", "vou colocar na pasta" */
function acoes(frase: string): string[] {
  if (ehHabito(dobrar(frase), 'pt')) return [frase];
  const lista = separar(frase);
  const simples = lista.map(letras);
  const cortes = acharCortes(lista, simples);
  const pedacos = [{ de: 0 }, ...cortes].map(({ de }, n) => lista.slice(de, cortes[n]?.ate));
  if (!cortes.length || pedacos.some((pedaco) => pedaco.length < 2)) return [frase];
  const marca = MARCA_INICIO.exec(pedacos[0]!.join(' '))?.[0];
  if (!marca && !pedacos[0]!.some((_, i) => ehVerbo(simples, i))) return [frase];

  const feitas = [pedacos[0]!.join(' ')];
  for (const [n, { tipo }] of cortes.entries()) {
    const pedaco = pedacos[n + 1]!.join(' ');
    if (tipo === 'conjugado' || MARCA_INICIO.test(pedaco)) feitas.push(pedaco);
    else if (marca) feitas.push(`${marca} ${pedaco}`);
    else feitas.push(`${feitas.pop()} e ${pedaco}`);
  }
  return feitas;
}

/** Every "e" before a verb; then also the commas in "arrumar a cama, lavar a louça e varrer a sala". */
function acharCortes(lista: readonly string[], simples: readonly string[]): Corte[] {
  const noE = lista.flatMap((_, i): Corte[] => {
    if (i < 1 || i > lista.length - 2 || semAcento(lista[i]) !== 'e') return [];
    const pula = PULA_ANTES.exec(simples.slice(i + 1, i + 9).join(' '))![0];
    const tipo = tipoDeVerbo(lista, simples, i + pula.split(' ').length);
    return tipo ? [{ ate: i, de: i + 1, tipo }] : [];
  });
  const ultimo = noE.findLast((corte) => corte.tipo === 'infinitivo')?.ate ?? 0;
  const naVirgula = lista.slice(0, ultimo).flatMap((palavra, i): Corte[] => {
    const tipo = palavra.endsWith(',') ? tipoDeVerbo(lista, simples, i + 1) : null;
    return tipo === 'infinitivo' ? [{ ate: i + 1, de: i + 1, tipo }] : [];
  });
  return [...noE, ...naVirgula]
    .sort((a, b) => a.de - b.de)
    .filter((corte, n, todos) => noE.includes(corte) || (todos[n + 1]!.ate - corte.de > 1 && corte.ate - (todos[n - 1]?.de ?? 0) > 1));
}

/** Names and nouns that end like a verb don't count: "e Valter", "e açúcar". */
function tipoDeVerbo(lista: readonly string[], simples: readonly string[], i: number): Corte['tipo'] | null {
  if (/^\p{Lu}\p{Ll}/u.test(lista[i]!) || NOMES_COMO_VERBOS.has(simples[i]!)) return null;
  if (/...[aei]r$/.test(simples[i]!)) return 'infinitivo';
  return ehVerbo(simples, i) ? 'conjugado' : null;
}

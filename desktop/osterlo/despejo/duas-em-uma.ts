/** "send deck to lou, book room for thursday": two tasks that the model took for one. */
import { conjunto } from '../palavras.ts';
import { type DumpSpan, semPontas } from './marcas.ts';

const ENTRE = /,\s+(?:(?:e|and|depois|then)\s+)?(?=\p{L}{3,} \S)/giu;
/** "unha da Cláudia 50 min, escova da Rose" */
const DEPOIS_DO_TEMPO = /(?<=\d ?(?:min|mins|minutos|h|hrs?|horas?|hours?|[ap]m)),\s+(?=\p{L}{3})/giu;
/** "get the freezer fixed, need the printer sorted", "the dog needs his shots, the kids need new shoes" */
const OUTRA_FALTA =
  /(?<=\S \S+),\s+(?=(?:(?:i |we )?need|(?:the|my) \p{L}+ needs?|(?:[oa]s?|meus?|minhas?) (?:\p{L}+ ){1,3}(?:precisam?|acab(?:ou|aram)|quebrou|queimou|venceu))(?!\p{L}))/giu;
/** "comprar pão, açúcar mascavo", "get milk, water filters": what follows these may be one more thing. */
const PEDE_COISAS = /^(?:comprar|pegar|levar|trazer|buscar|buy|get|bring|pack|take|order|grab|pick up)\s/i;
const SEGUE_VERBO = /^\p{L}+ (?:o|a|os|as|um|uma|pr[ao]|com|the|an?|my|your|his|her|our|their|it)\s/iu;
/** Things, and what a call is for: "ring the venue, ask about the drums". */
const NAO_ABRE = conjunto('açúcar acucar celular colar colher talher mulher perguntar pedir dizer ver ask tell say see check');

export function separarDuas(texto: string, t: DumpSpan, infinitivo: (palavra: string) => boolean): DumpSpan[] {
  const dito = texto.slice(t.ini, t.fim);
  const primeira = (trecho: string): string => trecho.split(/\s/, 1)[0]!;
  const abre = (trecho: string) => infinitivo(primeira(trecho)) && !NAO_ABRE.has(primeira(trecho).toLowerCase());
  if (!t.tarefa) return [t];
  const verbos = infinitivo(primeira(dito)) ? fins(dito, ENTRE) : [];
  const cortes = [
    ...verbos.filter((i) => abre(dito.slice(i)) && (!PEDE_COISAS.test(dito) || SEGUE_VERBO.test(dito.slice(i)))),
    ...fins(dito, DEPOIS_DO_TEMPO),
    ...fins(dito, OUTRA_FALTA),
  ].sort((a, b) => a - b);
  return [0, ...cortes].flatMap((ini, i) => semPontas(texto, { ...t, ini: t.ini + ini, fim: t.ini + (cortes[i] ?? dito.length) }));
}

const fins = (texto: string, padrao: RegExp): number[] => Array.from(texto.matchAll(padrao), (m) => m.index + m[0].length);

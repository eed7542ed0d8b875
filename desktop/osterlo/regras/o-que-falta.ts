/** "compro na volta", after "o gato tá sem areia": what is bought is what the cat lacks, not the cat. Portuguese only. */
import { conjunto, letras, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito, ultimaVez } from './conversa.ts';
import type { PartReading } from './leitura.ts';
import { ENCHE_FIM, semFim, semPrazo } from './listas.ts';
import { temCoisaPropria } from './pedido-inteiro.ts';

const ARRANJAR = conjunto(
  'comprar pegar levar trazer trocar repor buscar pedir botar colocar criar fazer deixar mandar arranjar emprestar',
);
/** "tô sem carro" asks for no car, "tamo sem leite" for milk. */
const COMPRAR = conjunto('comprar pedir repor');
const QUEM = '(?:[oa]s?|[mst]eus?|minhas?|[st]uas?)\\s\\p{L}+(?:\\s\\p{L}+){0,3}|\\p{L}+\\s\\d+';
const TA_SEM = new RegExp(
  `(?<!\\p{L})(?:(${QUEM})\\s)?(?:est[áa]|t[áa]|(?:es)?t[ãa]o|(?:es)?t[ôo]u?|(?:es)?tamos?|ficou|ficamos)\\ssem\\s([^,.;!?]+)`,
  'iu',
);
/** "o gato" → "do gato", "minha bicicleta" → "da minha bicicleta", "leito 7" → "do leito 7" */
const deQuem = (quem: string): string =>
  quem &&
  (/^[oa]s? /i.test(quem)
    ? `d${quem.toLowerCase().charAt(0)}${quem.slice(1)}`
    : `d${/^\S+a(s?) /i.test(quem) ? 'a' : 'o'}${/^\S+s /i.test(quem) ? 's' : ''} ${quem}`);
const SOBRA = conjunto('nenhum nenhuma nada hoje novo de desde ontem');
/** "te busco" fetches whoever lacks the lift. */
const TE = /(?<!\p{L})(?:te|pr[ao] \p{L}+)\s/iu;

export function comOQueFalta<T extends PartReading>(lida: T, frase: string, linhas: Conversa): T {
  if (!lida.promessa || !lida.contextLines || lida.lingua === 'en' || TE.test(frase) || temCoisaPropria(lida, frase)) return lida;
  const { texto, prazo } = semPrazo(lida.tarefa);
  const [verbo = ''] = separar(texto);
  const [, quem = '', falta = ''] = TA_SEM.exec(ultimaVez(contextoParaModelo(linhas)).map(dito).join('. ')) ?? [];
  const coisa = semFim(separar(falta.replace(/ n[oa]s? .*/, '')), (w) => SOBRA.has(letras(w)) || ENCHE_FIM.has(letras(w))).join(' ');
  if (!coisa || !(quem ? ARRANJAR : COMPRAR).has(letras(verbo))) return lida;
  return { ...lida, tarefa: `${verbo} ${coisa} ${deQuem(quem)}`.trimEnd() + prazo, pedidoInteiro: true };
}

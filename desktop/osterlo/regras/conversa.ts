/** The conversation beside a sent message: which of its lines the model may read, and who asked in them. */
import { ABREVIADAS, ANTES, comMaiuscula, palavra, semAcento } from '../palavras.ts';

/** "Dalva: me manda a nota? 10:02", oldest first; the sender may be missing. */
export type ContextLine = string;
export type Conversa = readonly (ContextLine | null | undefined)[] | null | undefined;

const ULTIMAS = 4;
const MAIS_LONGA = 400;

const RELOGIO_NO_FIM = new RegExp(`${ANTES}\\d{1,2}:\\d{2}$`, 'u');
const PROPRIA = /^(?:you|voce)\s*:/;
const TELEFONE = '\\+?\\d[\\d\\s()-]{6,20}';
const NOME = "\\p{Lu}[\\p{L}\\p{M}.'’-]*(?:\\s+[\\p{L}\\p{M}\\p{N}.'’-]+){0,3}";
const EMOJI = '\\s+[^\\p{L}\\p{N}\\s:]{1,4}';
const COM_NOME = new RegExp(`^(?:~\\s*)?(?:${TELEFONE}|${NOME})(?:${EMOJI})?:\\s`, 'u');

/**
 * The other people's last lines. The person's own would be taken for new promises, a clock or a count for a deadline.
 */
export const contextoParaModelo = (linhas: Conversa): ContextLine[] => dosOutros(linhas).slice(-ULTIMAS);
const dosOutros = (linhas: Conversa): ContextLine[] =>
  lista(linhas)
    .map((linha) => semRelogio(linha).slice(0, MAIS_LONGA))
    .filter((linha) => tipo(linha) === 'n');
/** Whether the chat goes on above the lines that the model reads: what is answered may stand there. */
export const comecaAntes = (linhas: Conversa): boolean => dosOutros(linhas).length > ULTIMAS;

/** One letter a line, for the log: nothing said, own, named, of nobody. */
export const formatoDoContexto = (linhas: Conversa): string =>
  lista(linhas)
    .map((linha) => tipo(semRelogio(linha)))
    .join('');

/** Whoever wrote the newest line that the model reads. */
export const quemPediu = (linhas: Conversa): string =>
  remetente(contextoParaModelo(linhas).at(-1)).replace(/^~\s*/, '').trim().slice(0, 100);

/** The other side of a chat between two; in a group it may be anybody. */
export function outroLado(linhas: Conversa): string {
  const nomes = new Set(contextoParaModelo(linhas).map(remetente));
  return nomes.size === 1 ? quemPediu(linhas) : '';
}

export const remetente = (linha: ContextLine | undefined): string => linha?.slice(0, Math.max(0, linha.search(/:\s/))) ?? '';
/** What a line says, without its sender and its clock. */
export function dito(linha: ContextLine): string {
  const fim = linha.search(/:\s/);
  return semRelogio(fim < 0 ? linha : linha.slice(fim + 2));
}
export const semRelogio = (linha: ContextLine | null | undefined): string =>
  String(linha ?? '')
    .trim()
    .replace(RELOGIO_NO_FIM, '')
    .trim();

/** A row that asks; what others only tell stays out of the person's tasks. */
export const PEDE = new RegExp(
  `\\?|${
    palavra(
      "needs?|(?<!you )wants?|please|pls|plz|(?:can|could|would|will|did|do|have|has) (?:i|u|ya|you|we|any\\p{L}*)|any chance|who(?:['’]?s)?|waiting (?:for|on)|your turn|precis[ao]|precisamos|falt(?:a|am|ou|ando)|quer|quero|queria|quem|algu[ée]m|por favor|pfv|cad[êe]",
    ).source
  }`,
  'iu',
);

/** The sentences of a row: "o Dr. Fábio adoeceu. E eu?" has two. */
export const FRASE = new RegExp(
  `(?:[^.!?]|[.!?](?=\\S)|(?<=(?<!\\p{L})(?:${comMaiuscula(`${ABREVIADAS}|arts?`)}))\\.(?= [\\p{Lu}\\d]))+[.!?]*`,
  'gu',
);
const lista = (linhas: Conversa) => (Array.isArray(linhas) ? (linhas as NonNullable<Conversa>) : []);

function tipo(linha: string): '0' | 'p' | 'n' | 's' {
  if (!/\p{L}/u.test(linha)) return '0';
  if (PROPRIA.test(semAcento(linha.slice(0, 40)))) return 'p';
  return COM_NOME.test(linha) ? 'n' : 's';
}

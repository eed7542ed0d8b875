/** What the model is given for one message: the conversation as one text, the message in windows that fit. */
import { separar } from './palavras.ts';

export const SEP_CTX = ' | ';
const LINHAS = 4;
const CABEM = 120;
const JANELA = 100;
const PASSO = 70;

interface Preparada {
  ctxTxt: string;
  janelas: string[];
}

export function prepararLeitura(mensagem: unknown, conversa: unknown): Preparada {
  const msg = semGritar(semLinks(mensagem));
  const ctxTxt = (Array.isArray(conversa) ? conversa : []).slice(-LINHAS).map(semLinks).join(SEP_CTX);
  const todas = separar(msg);
  if (todas.length <= CABEM) return { ctxTxt, janelas: [msg] };
  const janelas: string[] = [];
  for (let i = 0; i < todas.length; i += PASSO) janelas.push(todas.slice(i, i + JANELA).join(' '));
  return { ctxTxt, janelas };
}

/** The model would take the parts of an address for people and things. */
const semLinks = (texto: unknown): string => String(texto ?? '').replace(/\S+/g, (pedaco) => (/:\/\/|www\./i.test(pedaco) ? '' : pedaco));

/** A message typed in capitals reads like any other. */
export function semGritar(texto: string): string {
  const letras = texto.match(/\p{L}/gu)?.length ?? 0;
  const grandes = texto.match(/\p{Lu}/gu)?.length ?? 0;
  return letras >= 6 && grandes > letras * 0.7 ? texto.toLowerCase() : texto;
}

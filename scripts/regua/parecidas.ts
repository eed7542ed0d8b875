/** Whether two messages are nearly the same, so that a model trained on one already knows the other. */
import { semAcento, separar } from '../../desktop/osterlo/palavras.ts';

export const normalizar = (texto: string) => separar(semAcento(texto).replace(/[^a-z0-9 ]/g, ' ')).join(' ');

/** A message that is compared with many others is prepared once. */
export function prepararMensagem(msg: string) {
  const texto = normalizar(msg);
  return { texto, palavras: new Set(texto.split(' ').filter(Boolean)) };
}
export type MensagemPreparada = ReturnType<typeof prepararMensagem>;

export function parecidas(a: MensagemPreparada, b: MensagemPreparada): boolean {
  if (Math.min(a.palavras.size, b.palavras.size) < 3) return a.texto === b.texto;
  if (Math.min(a.palavras.size, b.palavras.size) < 0.8 * Math.max(a.palavras.size, b.palavras.size)) return false; // soon told
  const comuns = [...a.palavras].filter((palavra) => b.palavras.has(palavra)).length;
  return comuns / (a.palavras.size + b.palavras.size - comuns) >= 0.8;
}

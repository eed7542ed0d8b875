/** "tenho sim o vaso, separo um pra você": what a task only points at stands earlier in the same sentence. */
import { conjunto, letras, semAcento, separar } from '../palavras.ts';
import { type PartReading, textoDe } from './leitura.ts';
import { dentroDe, semFim, semPrazo } from './listas.ts';

const APONTA = conjunto('ele ela eles elas isso isto um uma it them that this one those these');
/** Verbs that say nothing alone. */
const GENERICO = conjunto('fazer resolver arrumar ver terminar do sort fix finish handle');
/** What stands right before the verb and belongs to it. */
const DO_VERBO = conjunto(
  'e eu te ja entao ai vou deixa que a gente and i ill im will we well gonna going to let me just so then ok sorry desculpa',
);
const BASTAM = 3;
const CABEM = 9;

export function comACoisaDeAntes<T extends PartReading>(lida: T, frase: string): T {
  const { texto, prazo } = semPrazo(lida.tarefa);
  const [verbo = '', ...resto] = separar(semAcento(texto));
  const soAponta = resto.length ? resto.every((w) => APONTA.has(w)) : GENERICO.has(verbo);
  const [acao] = (lida.partes?.acao ?? []).map(textoDe);
  if (!soAponta || !acao || lida.contextLines) return lida;
  const ditas = separar(frase.slice(0, Math.max(0, frase.indexOf(acao))).replace(dentroDe(prazo), ''));
  const antes = semFim(ditas, (w) => DO_VERBO.has(letras(w))).slice(-CABEM);
  if (antes.length < BASTAM) return lida;
  return { ...lida, tarefa: `${texto} — ${antes.join(' ').replace(/[\s,;:.-]+$/, '')}${prazo}` };
}

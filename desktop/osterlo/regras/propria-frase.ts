/** A promise that the model is sure of needs no verb: "os salgados ficam na minha conta" is the task as it stands. */
import { aparar, maiuscula, separar } from '../palavras.ts';
import { type ModelReading, textoDe } from './leitura.ts';
import { semSaudacao } from './limpeza.ts';
import { NAO_E_COISA } from './listas.ts';
import { recusa } from './recusas.ts';

const SEGURA = 0.9;
const MAIS_LONGA = 18; // words
/** "sorry about the poster, doing it tonight" marks no thing, but says it. */
const DIZ_O_BASTANTE = 7;

export function comAPropriaFrase<T extends ModelReading>(lida: T, frase: string): T {
  const { objeto = [], prazo: quando = [] } = lida.partes ?? {};
  const temCoisa = objeto.some((coisa) => !NAO_E_COISA.has(textoDe(coisa).toLowerCase()));
  const dizAlgo = temCoisa || separar(frase).length >= DIZ_O_BASTANTE;
  if (lida.promessa || !(Math.max(lida.confianca, lida.certeza ?? 0) >= SEGURA) || !dizAlgo) return lida;
  if (recusa(frase, { ...lida, promessa: true })) return lida;

  const [prazo = ''] = quando.map(textoDe);
  const dita = separar(semSaudacao(frase)).slice(-MAIS_LONGA).join(' ');
  const semPrazo = aparar(prazo && dita.endsWith(prazo) ? dita.slice(0, -prazo.length) : dita, /[\s,.!:;-]/);
  return { ...lida, promessa: true, tarefa: maiuscula(semPrazo) + (prazo && ` (${prazo})`) };
}

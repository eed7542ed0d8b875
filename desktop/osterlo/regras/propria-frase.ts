/** A promise that the model is sure of needs no verb: "os salgados ficam na minha conta" is the task as it stands. */
import { aparar, maiuscula, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito, quemPediu, ultimaVez } from './conversa.ts';
import { type PartReading, textoDe } from './leitura.ts';
import { semSaudacao } from './limpeza.ts';
import { NAO_E_COISA } from './listas.ts';
import { recusa } from './recusas.ts';

const SEGURA = 0.9;
/** Alone and with the conversation. */
const ACEITA = 0.8;
const MAIS_LONGA = 18; // words
/** "sorry about the poster, doing it tonight" marks no thing, but says it. */
const DIZ_O_BASTANTE = 7;

export function comAPropriaFrase<T extends PartReading>(lida: T, frase: string, linhas?: Conversa): T {
  const { objeto = [], prazo: quando = [] } = lida.partes ?? {};
  const temCoisa = objeto.some((coisa) => !NAO_E_COISA.has(textoDe(coisa).toLowerCase()));
  const dizAlgo = temCoisa || separar(frase).length >= DIZ_O_BASTANTE;
  if (lida.promessa) return lida;
  if (!dizAlgo) return comOPedido(lida, linhas);
  if (!(Math.max(lida.confianca, lida.certeza ?? 0) >= SEGURA)) return lida;
  if (recusa(frase, { ...lida, promessa: true })) return lida;

  const [prazo = ''] = quando.map(textoDe);
  const dita = separar(semSaudacao(frase)).slice(-MAIS_LONGA).join(' ');
  const semPrazo = aparar(prazo && dita.endsWith(prazo) ? dita.slice(0, -prazo.length) : dita, /[\s,.!:;-]/);
  return { ...lida, promessa: true, tarefa: maiuscula(semPrazo) + (prazo && ` (${prazo})`) };
}

/** "on it" to "trash day": what was said to the person is the task as it stands. */
function comOPedido<T extends PartReading>(lida: T, linhas: Conversa): T {
  const pedido = ultimaVez(contextoParaModelo(linhas)).map(dito).at(-1) ?? '';
  const ditas = separar(pedido).slice(0, MAIS_LONGA);
  if (!(Math.min(lida.confianca, lida.certeza ?? 0) >= ACEITA) || ditas.length < 2) return lida;
  const tarefa = maiuscula(aparar(ditas.join(' '), /[\s,.!:;-]/));
  return { ...lida, promessa: true, tarefa, contextLines: 1, quemPediu: quemPediu(linhas) };
}

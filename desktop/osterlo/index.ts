/** The local language model, as the rest of the program sees it. */
export { criarOsterlo, type OsterloHandle, type OsterloOptions } from './processo.ts';
export { comAssunto as _comAssunto, comDestino } from './regras/complemento.ts';
export { type ContextLine, contextoParaModelo, formatoDoContexto, quemPediu } from './regras/conversa.ts';
export { corrigirDigitacao, corrigirVerbo as _corrigirVerbo, linguaDaMensagem } from './regras/digitacao.ts';
export { completarPelaFrase, verboDepoisDoLugar as _verboDepoisDoLugar } from './regras/frase.ts';
export type { MessageReading, PartReading, ReadMessage, RefusalReason } from './regras/leitura.ts';
export { semMuletaNoFim as _semMuletaNoFim, semVocativo as _semVocativo, vocativos as _vocativos } from './regras/limpeza.ts';
export { lerMensagem, lerParaORadar } from './regras/mensagem.ts';
export { frases as _frases } from './regras/partes.ts';
export {
  objetoDoPedidoPT as _objetoDoPedidoPT,
  semObjetoPT as _semObjetoPT,
  verboDoPedidoPT as _verboDoPedidoPT,
} from './regras/pedido.ts';
export { recusa } from './regras/recusas.ts';
export { usarDicionario, usarVerbos } from './regras/vocabulario.ts';

/** The local language model, as the rest of the program sees it. */
export { criarOsterlo, type OsterloHandle, type OsterloOptions } from './processo.ts';
export { comDestino } from './regras/complemento.ts';
export { type ContextLine, contextoParaModelo, formatoDoContexto, quemPediu } from './regras/conversa.ts';
export { corrigirDigitacao, linguaDaMensagem } from './regras/digitacao.ts';
export { lerMensagem, lerParaORadar, type MessageReading, type PartReading, type ReadMessage } from './regras/mensagem.ts';
export { type RefusalReason, recusa } from './regras/recusas.ts';
export { usarDicionario, usarVerbos } from './regras/vocabulario.ts';

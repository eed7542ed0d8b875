/** The radar's own filter on this computer: what it stops is seen by no reader. */
import { _completeFromConversation, classifyOutgoingEvent } from '../../desktop/radar/commitment-radar.ts';

export function filtrar(msg: string, ctx: string[] = []) {
  const texto = _completeFromConversation(msg, ctx);
  const { eventType: evento, confidence: confianca } = classifyOutgoingEvent(texto);
  return { texto, evento, confianca, passa: evento === 'PROMISE' && confianca !== 'none' };
}

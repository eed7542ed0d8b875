/** The commitment radar: what the person promises in the messages they send, read on their own computer. */
export {
  classifyCommitment,
  classifyOutgoingEvent,
  type OutgoingVerdict,
  repeatsOpenCommitment,
  worthReading,
} from './radar/classifier.ts';
export { type RadarHelperHandle, startCommitmentRadar } from './radar/helper.ts';
export {
  channelGroup,
  channelOf,
  contextForReader,
  type LabelledContext,
  nameForReader,
  normalizeConversationName,
  personFromWindowTitle,
} from './radar/labels.ts';
export type { RadarCandidate } from './radar/lines.ts';
export {
  completeFromConversation as _completeFromConversation,
  normalizeMessage,
  withoutCurrentOutgoingMessage,
} from './radar/message.ts';

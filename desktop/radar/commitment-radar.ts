/** The commitment radar: what the person promises in the messages they send, read on their own computer. */
export {
  classifyCommitment,
  classifyOutgoingEvent,
  type OutgoingVerdict,
  repeatsOpenCommitment,
  worthReading,
} from './classifier.ts';
export { type RadarHelperHandle, startCommitmentRadar } from './helper.ts';
export {
  channelGroup,
  channelOf,
  contextForReader,
  type LabelledContext,
  nameForReader,
  normalizeConversationName,
  personFromWindowTitle,
} from './labels.ts';
export type { RadarCandidate } from './lines.ts';
export {
  completeFromConversation as _completeFromConversation,
  normalizeMessage,
  withoutCurrentOutgoingMessage,
} from './message.ts';

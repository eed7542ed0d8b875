/** What each line of the radar's helper means; a sent message that may hold a promise becomes a candidate. */
import type { Count, Log } from '../app/app.ts';
import { isRecord } from '../files/is-record.ts';
import { MINUTE } from '../time/durations.ts';
import { classifyOutgoingEvent, type OutgoingVerdict, worthReading } from './classifier.ts';
import { channelGroup, channelOf, contextForReader, normalizeConversationName } from './labels.ts';
import { completeFromConversation, normalizeMessage, withoutCurrentOutgoingMessage } from './message.ts';

/** A sent message and what could be seen around it. */
export interface RadarCandidate extends OutgoingVerdict {
  text: string;
  at: number; // when it was sent: "amanhã" counts from there, whenever it is read
  process: string;
  title: string;
  conversation: string; // the chat's own name
  otherSide: string; // the name under which its rows stand in `context`
  context: string[];
  bounds: object | null;
  anyApp: boolean; // read in an app outside the helper's own list
}
interface LinesOptions {
  onCandidate: (candidate: RadarCandidate) => unknown;
  log: Log;
  count: Count;
  /** Whether the local model can read what the words alone call talk. */
  lerTudo: () => boolean;
  clock: () => number;
}

export function createRadarLines({ onCandidate, log, count, lerTudo, clock }: LinesOptions) {
  let shown: { approved: boolean; at: number } | undefined; // the status last logged
  let last = { key: '', at: 0 }; // the message last handed on

  /** The helper tells its state once a minute and at every key: only a lasting change is worth a line. */
  function status({ process, approved, editable, draftPending }: any) {
    const isApproved = approved === true;
    const since = shown ? clock() - shown.at : Infinity;
    if (since <= (shown?.approved === isApproved ? 30 : 5) * MINUTE) return;
    shown = { approved: isApproved, at: clock() };
    log('radar status', {
      app: textOf(process),
      approved: isApproved,
      editable: editable === true,
      draftPending: draftPending === true,
    });
  }

  function sentMessage(line: any) {
    const [process, title] = [textOf(line.process), textOf(line.title)];
    const anyApp = line.anyApp === true;
    const sample = normalizeMessage(line.text);
    const text = completeFromConversation(sample, line.context);
    const verdict = classifyOutgoingEvent(text);
    const { eventType, confidence } = verdict;
    const canal = anyApp ? 'qualquer' : channelOf(process, title);
    count('radar_observed');
    log('radar message observed', { app: process, canal, eventType, chars: text.length, sampledChars: sample.length });

    if (confidence === 'none') {
      const motivo = !lerTudo() ? 'sem-modelo' : !worthReading(text) ? 'sem-conteudo' : '';
      if (motivo) return log('radar ignorada', { motivo, eventType });
    }
    const conversation = normalizeConversationName(line.conversation);
    const key = [process, conversation || title, text].join('|').toLowerCase();
    if (key === last.key && clock() - last.at < MINUTE) return log('radar ignorada', { motivo: 'repetida' });
    last = { key, at: clock() };

    const rows = withoutCurrentOutgoingMessage(line.context, text);
    const { context, otherSide, label } = contextForReader(rows, { conversation, title, processName: process });
    if (confidence !== 'none') {
      count('radar_candidates');
      if (channelGroup(canal)) count(`radar_from_${channelGroup(canal)}`);
    }
    log('radar candidate', {
      app: process,
      canal,
      eventType,
      confidence,
      chars: text.length,
      contextLines: context.length,
      contextChars: context.join('').length,
      ...(label && { outroLado: label }),
    });
    const bounds = typeof line.bounds === 'object' ? line.bounds : null;
    onCandidate({ text, at: clock(), process, title, conversation, otherSide, context, bounds, anyApp, ...verdict });
  }

  const byKind: Record<string, (line: any) => void> = {
    status,
    mail: ({ state, chars, sign, searchMs }) =>
      log('radar email', { estado: word(state, 24), chars: numberOf(chars), sinal: word(sign, 12), buscaMs: numberOf(searchMs) }),
    anyapp: ({ state, chars, rows }) =>
      log('radar qualquer app', { estado: word(state, 24), chars: numberOf(chars), linhas: numberOf(rows) }),
  };
  return (line: any) => {
    if (!isRecord(line)) throw new Error('not a record');
    const read = Object.hasOwn(byKind, line.kind) ? byKind[line.kind]! : sentMessage;
    read(line);
  };
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '');
const word = (value: unknown, length: number) => textOf(value).slice(0, length);
const numberOf = (value: unknown) => Number(value) || 0;

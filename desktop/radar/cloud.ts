/** A developer's way to read a promise without a local model: the cloud service gets it without a name in it. */
import type { App } from '../app/app.ts';
import type { CapturedTask, CaptureResult } from '../bridge/records/day.ts';
import type { CapturePayload } from '../cloud/gemini.ts';
import { isRecord } from '../files/is-record.ts';
import { MINUTE } from '../time/durations.ts';
import type { RadarCandidate } from './lines.ts';
import { identityCandidatesFromContext, redactForModel, restoreFromModel, restoreTaskFromModel } from './privacy-redactor.ts';

export interface CloudOptions extends Pick<App, 'log' | 'count'> {
  captureShot: (payload: CapturePayload) => Promise<CaptureResult>;
  clock: () => number;
  random?: () => number;
}
type CloudMessage = Pick<RadarCandidate, 'text' | 'context' | 'eventType' | 'confidence' | 'reason'>;
export interface CloudReading {
  tasks: CapturedTask[];
  source: string;
  hidden: number; // how many names and addresses stayed here
}

const MAX_RADAR_MODEL_CALLS = 20;
const RADAR_MODEL_WINDOW_MS = 10 * MINUTE;
const RADAR_JUDGE_SHARE = 0.2;
const BETWEEN = '|||';

export function createCloudReader({ captureShot, log, count, clock, random = Math.random }: CloudOptions) {
  let calls: number[] = [];

  async function read(candidate: CloudMessage, person: string): Promise<CloudReading> {
    calls = calls.filter((at) => clock() - at < RADAR_MODEL_WINDOW_MS);
    if (calls.length >= MAX_RADAR_MODEL_CALLS) throw new Error('model-budget'); // later, not never
    calls.push(clock());

    const { clip, recipient, context, replacements, summary } = withoutNames(candidate, person);
    log('radar privacy boundary', {
      redacted: replacements.length,
      types: summary,
      screenshotSent: false,
      recipientSent: recipient ? 'placeholder' : 'none',
      contextLines: context.length,
    });
    const { eventType, reason, confidence } = candidate;
    const signal = { eventType: eventType.toUpperCase(), reason: reason ?? '', confidence: confidence ?? '' };
    const judge = random() < RADAR_JUDGE_SHARE;
    const answer = await captureShot({ clip, imageB64: '', mode: 'commitment-radar', judge, recipient, context, signal });
    countRadarJudge(answer.judge);
    return {
      tasks: answer.tasks.map((task) => restoreTaskFromModel(task, replacements)).filter(isOwn),
      source: restoreFromModel(answer.source, replacements),
      hidden: replacements.length,
    };
  }

  /** The service's second opinion on its own reading. */
  function countRadarJudge(verdict: any) {
    if (!isRecord(verdict)) return;
    const nota = Math.round(Number(verdict.score));
    count('radar_judged');
    if (verdict.promise === true) count('radar_judge_promise');
    if (verdict.right === true) count('radar_judge_right');
    if (verdict.concrete === false) count('radar_judge_vague');
    if (verdict.hasDue === true) count('radar_judge_due');
    if (nota > 0 && nota < Infinity) count('radar_judge_score', Math.min(10, nota));
    log('radar segunda opiniao', { promessa: verdict.promise === true, certo: verdict.right === true, nota });
  }

  return {
    read,
    countRadarJudge,
    forgetCalls() {
      calls = [];
    },
  };
}

/** All in one pass, so that the same person has the same placeholder everywhere. */
function withoutNames({ text, context }: CloudMessage, person: string) {
  const rows = context.map((row) => row.trim().slice(0, 400)).filter(Boolean);
  const pieces = [person, text, ...rows.slice(-4)].map((piece) => piece.replaceAll(BETWEEN, '| | |'));
  const knownPeople = [person, ...identityCandidatesFromContext(rows)].filter(Boolean);
  const redacted = redactForModel(pieces.join(` ${BETWEEN} `), { knownPeople });
  const parts = redacted.text.split(BETWEEN).map((part) => part.trim());
  const [recipient = '', clip = '', ...others] = parts.length === pieces.length ? parts : ['', redacted.text];
  return { ...redacted, clip, recipient, context: others.filter(Boolean) };
}

const isOwn = (task: CapturedTask | null) =>
  isRecord(task) && task.kind !== 'delegated' && ['', 'me', 'shared'].includes(String(task.ownership ?? '').toLowerCase());

/** What is failing and whether the person must do something about it: plain sentences, the most serious first. */
import { tr, trn } from '../../panel/i18n.ts';
import type { CalendarIssue } from '../bridge/records/calendars.ts';
import type { HealthIssue, LoadProblem } from '../bridge/records/health.ts';
import { MINUTE } from '../time/durations.ts';

/**
 * Turns the conditions it is given into a list of issues for the person, each with an id, an area,
 * a sentence and whether the person must act. healthIssues asks one helper for each kind of
 * condition and joins their answers in a fixed order. Nothing is stored between calls: the same
 * conditions, time and language give the same list.
 */
export const AI_RECENT_MS = 30 * MINUTE;

interface AiState {
  failedAt: number; // 0: never
  okAt?: number;
}
interface RadarHelper {
  on: boolean; // the person wants it and it can run
  alive: boolean;
  restarts: number;
}
export interface Conditions {
  dataProblems?: (Pick<LoadProblem, 'file' | 'kind'> | null)[];
  calendarIssues?: (Partial<Pick<CalendarIssue, 'fix' | 'text'>> | null)[];
  ai?: AiState | null;
  radarWaiting?: number; // promises kept for a later reading
  radarHelper?: RadarHelper | null;
  now?: number;
}

export function healthIssues({
  dataProblems = [],
  calendarIssues = [],
  ai = null,
  radarWaiting = 0,
  radarHelper = null,
  now = Date.now(),
}: Conditions = {}): HealthIssue[] {
  // The order here is the order of the result: data, calendars, AI, radar. A null entry adds
  // nothing. The radar appears when it is wanted, not alive and has had at least 3 restarts; after
  // 2 it is still left out.
  return [
    ...dataProblems.flatMap((problem) => (problem ? dataIssue(problem) : [])),
    ...calendarIssues.flatMap((issue, i) => (issue ? calendarIssue(issue, i) : [])),
    ...aiIssues(isDown(ai, now), radarWaiting),
    ...(radarHelper?.on && !radarHelper.alive && radarHelper.restarts >= 3 ? [radarIssue()] : []),
  ];
}

function dataIssue({ file, kind }: Pick<LoadProblem, 'file' | 'kind'>): HealthIssue {
  const area = 'data';
  // This id carries no file name, so failed writes of different files share one id; the other
  // kinds get an id for each file and kind.
  if (kind === 'write-failed') {
    const text = tr('Não estou conseguindo salvar o que você faz (pode ser falta de espaço). Libere espaço; eu tento de novo sozinho.');
    return { id: 'data-write-failed', area, needsYou: true, fix: '', text, unsaved: true };
  }
  const id = `data-${file}-${kind}`;
  if (kind === 'held') {
    const text = tr('Não consegui ler um arquivo seu, então agora não salvo o que você faz. Feche o Pevanto e abra de novo.');
    return { id, area, needsYou: true, fix: '', text, unsaved: true };
  }
  if (kind === 'restored') {
    const text = tr('Um arquivo seu estava danificado. Recuperei a última cópia boa; confere se falta alguma coisa.');
    return { id, area, needsYou: false, fix: '', text };
  }
  // Any kind not handled above ends here, and it is the one data issue that offers a fix.
  const text = tr('Um arquivo seu estava danificado e não tinha cópia. Guardei o original, sem apagar nada.');
  return { id, area, needsYou: true, fix: 'open-data-folder', text };
}

function calendarIssue({ fix = '', text = '' }: Partial<Pick<CalendarIssue, 'fix' | 'text'>>, i: number): HealthIssue {
  // The inner trim cleans the given text; the outer one removes the space left after the full stop
  // when that text is empty.
  const sentence = tr('Sua agenda parou de aparecer. {a}', { a: text.trim() }).trim();
  // The id is the position in the incoming list, null entries included, so a null before this one
  // leaves a gap in the numbers.
  return { id: `calendar-${i}`, area: 'calendar', needsYou: fix === 'reconnect', fix, text: sentence };
}

function isDown(ai: AiState | null, now: number): boolean {
  // A failure counts for less than 30 minutes unless a success came later: failed at 10:00, it is
  // down at 10:29 and no longer at 10:30. A missing okAt becomes NaN, which compares as false and
  // leaves the failure standing.
  return !!ai?.failedAt && now - ai.failedAt < AI_RECENT_MS && !(Number(ai.okAt) > ai.failedAt);
}

/**
 * Gives one issue at most. An outage and waiting promises are told in one sentence under the id
 * "ai"; promises that wait without a recent outage get an id of their own.
 */
function aiIssues(down: boolean, waiting: number): HealthIssue[] {
  const issue = (id: string, text: string): HealthIssue[] => [{ id, area: 'ai', needsYou: false, fix: '', text }];
  if (down && !waiting) return issue('ai', tr('Minha IA está fora do ar agora. Tento de novo sozinho, não precisa fazer nada.'));
  if (down) {
    return issue(
      'ai',
      trn(
        waiting,
        'Minha IA está fora do ar. Guardei {n} promessa e tento de novo sozinho.',
        'Minha IA está fora do ar. Guardei {n} promessas e tento de novo sozinho.',
      ),
    );
  }
  if (!waiting) return [];
  return issue(
    'radar-waiting',
    trn(
      waiting,
      '{n} promessa esperando a IA responder. Tento de novo sozinho.',
      '{n} promessas esperando a IA responder. Tento de novo sozinho.',
    ),
  );
}

function radarIssue(): HealthIssue {
  const text = tr('O radar do WhatsApp parou e estou tentando religar.');
  return { id: 'radar-helper', area: 'radar', needsYou: false, fix: '', text };
}

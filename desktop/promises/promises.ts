/** Where commitments come from: the radar, and captured tasks of before there was a ledger. */
import type { Task } from '../bridge/records/day.ts';
import type { Commitment } from '../bridge/records/promises.ts';
import { MINUTE } from '../time/durations.ts';
import { cleanPerson, personFrom, SO_PROGRAMA } from './persons.ts';
import { addEvent, type Book, change, MAX_EXCERPT, share } from './records.ts';
import { clean } from './text.ts';

/** What a message told about its promise; nothing in it is trusted. */
export interface CommitmentMetadata {
  evidence?: string; // the sent message
  person?: string;
  source?: string;
  ownership?: string;
  dueAt?: number | null;
  dueText?: string;
  confidence?: number;
  explanation?: string;
  origin?: string;
  channel?: string;
  action?: string;
  object?: string;
  company?: string;
}
export interface WhoAndWhere {
  person?: string;
  source?: string;
}
export type PromisedTask = Pick<Task, 'id' | 'text'> & Partial<Task>;

/** The origin of what the radar heard, on a task and on its promise. */
export const FROM_RADAR = 'commitment-radar';
const REPEAT_MS = 30 * MINUTE;
const OWNERSHIPS = ['me', 'them', 'shared'] as const;

/**
 * Copies; null when it couldn't be saved. A task has one commitment at most: a second call answers the first one.
 * Of the conversation only the person's own message is kept.
 */
export function createFromTask(book: Book, task: PromisedTask | null | undefined, about: CommitmentMetadata = {}): Commitment | null {
  if (!task?.id) return null;
  const known = book.kept.state.commitments.find((c) => c.taskId === task.id);
  if (known) return { ...known };

  const commitment = newCommitment(book, task, {
    ...about,
    person: cleanPerson(about.person || personFrom(task, about.source)),
    origin: clean(about.origin, 40) || 'radar',
  });
  return change(
    book,
    (ledger) => {
      ledger.commitments.push(commitment);
      addEvent(book, ledger, {
        type: 'CREATED',
        of: commitment,
        confidence: commitment.confidence,
        explanation: clean(about.explanation, 240) || 'Uma mensagem enviada parece assumir uma responsabilidade.',
        evidence: about.evidence,
      });
      return { ...commitment };
    },
    null,
  );
}

/** The radar may read a message before the window says whose conversation it is, and again with the name. */
export function completarQuem(book: Book, text: string, { person, source }: WhoAndWhere): Commitment | null {
  const who = cleanPerson(person);
  if (!who) return null;
  const [wanted, now] = [clean(text, 300), book.clock()];
  return change(
    book,
    (ledger) => {
      const fresh = ledger.commitments.findLast(
        (c) => c.origin === FROM_RADAR && c.text === wanted && !c.person && now - c.createdAt <= REPEAT_MS,
      );
      if (!fresh) return null;
      fresh.person = who;
      if (!fresh.source || SO_PROGRAMA.test(fresh.source)) fresh.source = clean(source || who, 180);
      fresh.updatedAt = now;
      return { ...fresh };
    },
    null,
  );
}

/** Whether any was imported. */
export function bootstrapFromTasks(book: Book, tasks: Task[]): boolean {
  const known = new Set(book.kept.state.commitments.map((c) => c.taskId));
  const captured = tasks.filter(
    ({ id, captureOrigin }) => id.startsWith('c') && (!captureOrigin || captureOrigin === FROM_RADAR) && !known.has(id),
  );
  if (!captured.length) return false;
  return change(
    book,
    (ledger) => {
      for (const task of captured) {
        const imported = newCommitment(book, task, { person: personFrom(task), source: 'captura anterior', origin: 'legacy-capture' });
        if (task.done) imported.status = 'completed';
        ledger.commitments.push(imported);
        addEvent(book, ledger, {
          type: 'IMPORTED',
          of: imported,
          actor: 'migration',
          explanation: 'Tarefa capturada anteriormente; ainda precisa de auditoria.',
        });
      }
      return true;
    },
    false,
  );
}

function newCommitment(book: Book, task: PromisedTask, about: CommitmentMetadata & { origin: string }): Commitment {
  const now = book.clock();
  const text = clean(task.text, 300);
  return {
    id: book.newId('co'),
    taskId: clean(task.id, 80),
    text,
    action: clean(about.action, 300) || text,
    object: clean(about.object, 200),
    person: clean(about.person, 100),
    company: clean(about.company, 100),
    source: clean(about.source, 180),
    ownership: OWNERSHIPS.find((o) => o === about.ownership) ?? (task.kind === 'delegated' ? 'them' : 'me'),
    status: 'promised',
    dueAt: Number.isFinite(about.dueAt) ? about.dueAt! : null,
    dueText: clean(about.dueText, 80) || clean(task.before, 80),
    confidence: share(about.confidence),
    reviewStatus: 'pending',
    createdAt: now,
    updatedAt: now,
    evidence: clean(about.evidence, MAX_EXCERPT),
    origin: about.origin,
    ...(clean(about.channel) && { channel: clean(about.channel, 20) }),
    ...(about.origin === FROM_RADAR && { modelText: text }),
  };
}

/*
 * Checks the two kinds of review a person decides: a new promise, and a change of status that a
 * later message proposes. A proposal alone moves nothing; it waits as an event until resolveReview
 * accepts it, and only then do status and deadline reach the commitment. Decisions that don't fit
 * give null and leave no event behind.
 */
import { expect, test } from 'vitest';
import { aTask, eventTypes, freshLedger, here, onDisk } from './a-ledger.ts';

freshLedger();
const promise = (id: string, text: string, person = '') => here.ledger.createFromTask(aTask(id, text), { person, evidence: text })!;

test('the person corrects a promise, a later message changes it, and the person confirms', () => {
  const { id } = promise('c1', 'Enviar proposta');
  expect(here.ledger.reviews()).toEqual([expect.objectContaining({ id, kind: 'creation', text: 'Enviar proposta' })]);
  const corrections = { text: 'Enviar proposta atualizada para Teodora', person: 'Teodora' };
  expect(here.ledger.resolveReview(id, 'accept', corrections)).toMatchObject({
    accepted: true,
    completed: false,
    taskId: 'c1',
    corrections,
  });

  here.now += 1000;
  const message = { eventType: 'delivery', message: 'Enviei a proposta atualizada.', person: 'Teodora', dueText: 'sexta' };
  // The event type is accepted in lower case and stored in upper case.
  const proposal = here.ledger.proposeTransition(message)!;
  expect(proposal).toMatchObject({ eventType: 'DELIVERY', fromStatus: 'promised', toStatus: 'delivered', commitmentId: id });
  // Hearing the same message again gives back the waiting proposal instead of a second one.
  expect(here.ledger.proposeTransition(message)?.id).toBe(proposal.id);
  expect(here.ledger.openCommitments()[0]?.status).toBe('promised');
  expect(here.ledger.reviews()).toEqual([
    expect.objectContaining({ id: proposal.id, kind: 'transition', status: 'delivered', ...corrections }),
  ]);

  // "done" decides a new promise, not a transition, so the proposal stays open for the accept that
  // follows. Once accepted, it can't be decided again.
  expect(here.ledger.resolveReview(proposal.id, 'done')).toBe(null);
  expect(here.ledger.resolveReview(proposal.id, 'accept')).toMatchObject({ toStatus: 'delivered', previousStatus: 'promised' });
  expect(here.ledger.resolveReview(proposal.id, 'accept')).toBe(null);
  // The deadline from the message arrives with the acceptance, and a delivered commitment still
  // counts as open.
  expect([here.ledger.openCommitments()[0]?.dueText, here.ledger.reviews()]).toEqual(['sexta', []]);
  expect(eventTypes()).toEqual(['CREATED', 'CONFIRMED_BY_USER', 'TRANSITION_PROPOSED', 'TRANSITION_CONFIRMED']);
});

test.each([
  ['accept', { status: 'promised', reviewStatus: 'accepted' }, 'CONFIRMED_BY_USER'],
  ['done', { status: 'completed', reviewStatus: 'accepted' }, 'CONFIRMED_DONE_BY_USER'],
  ['reject', { status: 'dismissed', reviewStatus: 'rejected', text: 'Ligar' }, 'REJECTED_BY_USER'],
] as const)('a new promise: %s', (decision, after, type) => {
  const { id } = promise('c1', 'Ligar');
  // A rejection ignores the corrected text: the promise keeps "Ligar".
  expect(here.ledger.resolveReview(id, decision, { text: decision === 'reject' ? 'Outro' : ' ' })?.commitment).toMatchObject(after);
  expect([eventTypes().at(-1), here.ledger.reviews()]).toEqual([type, []]);
  // Each decision teaches one creation example; even "done" adds none for completion.
  expect(here.ledger.snapshot().learner).toEqual({ creationExamples: 1, completionExamples: 0 });
});

test('an id or a decision that fits nothing changes nothing', () => {
  const { id } = promise('c1', 'Ligar');
  // "toString" exists on any plain object, so a decision looked up in one without care would seem
  // valid.
  for (const [wrong, decision] of [
    ['co_x', 'accept'],
    ['', 'accept'],
    [id, 'toString'],
  ] as const) {
    expect(here.ledger.resolveReview(wrong, decision as any)).toBe(null);
  }
  expect(eventTypes()).toEqual(['CREATED']);
});

// Without a given confidence it is 0.45 plus the share of common tokens, at most 0.95. "recebi o
// relatório" has three tokens and shares one, so it gets 0.45 + 1/3; an equal text would reach
// 1.45 and is held at 0.95. A matching person, accents aside, makes up for a message that shares
// no word, while another person with unrelated words gives no proposal.
test.each([
  { input: { eventType: 'PROGRESS', message: 'estou fazendo, te mando amanhã', person: 'téodora' }, to: 'in_progress', confidence: 0.95 },
  { input: { eventType: 'ACKNOWLEDGEMENT', message: 'recebi o relatório' }, to: 'confirmed', confidence: 0.45 + 1 / 3 },
  { input: { eventType: 'CANCELLATION', message: 'relatório cancelado', confidence: 0.3 }, to: 'cancelled', confidence: 0.3 },
  { input: { eventType: 'DELEGATION', message: 'relatório', ownership: 'them' }, to: 'waiting_on_them', confidence: 0.95 },
  { input: { eventType: 'DELEGATION', message: 'relatório', ownership: 'me' }, to: 'waiting_on_me', confidence: 0.95 },
  { input: { eventType: 'DEADLINE_CHANGE', message: 'relatório só na sexta' }, to: 'promised', confidence: 0.45 + 1 / 7 },
  { input: { eventType: 'COMMITMENT', message: 'relatório' }, to: null },
  { input: { eventType: 'constructor', message: 'relatório' }, to: null },
  { input: { eventType: 'DELIVERY', message: 'bom dia', person: 'Benedita' }, to: null },
])('$input.eventType "$input.message" proposes $to', ({ input, to, confidence }) => {
  promise('c1', 'Relatório', 'Teodora');
  const proposal = here.ledger.proposeTransition(input);
  expect(proposal?.toStatus ?? null).toBe(to);
  if (confidence) expect(proposal?.confidence).toBeCloseTo(confidence, 10);
});

test('a proposal whose commitment left the ledger decides nothing', () => {
  promise('c1', 'Relatório');
  const { id } = here.ledger.proposeTransition({ eventType: 'DELIVERY', message: 'relatório' })!;
  // Takes the commitment away from under its waiting proposal. The review is still listed, with an
  // empty text, but accepting it gives null and the event stays undecided.
  here.ledger.kept.note((ledger) => ledger.commitments.pop());
  expect([here.ledger.reviews()[0], here.ledger.resolveReview(id, 'accept')]).toEqual([expect.objectContaining({ id, text: '' }), null]);
  expect(onDisk().events.at(-1)).not.toHaveProperty('resolvedAt');
});

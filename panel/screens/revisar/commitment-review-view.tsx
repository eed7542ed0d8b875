/** "Revisar": what was captured, then what the radar believes to have heard, one promise at a time. */
import { useState } from 'react';
import type { UndoToken } from '../../../desktop/bridge/records/day.ts';
import type { PageData } from '../../../desktop/bridge/records/page.ts';
import type { ReviewDecision, ReviewItem } from '../../../desktop/bridge/records/promises.ts';
import { Icon } from '../../icons/icon.tsx';
import { dueLabel } from '../../page/day-texts.ts';
import type { Lists } from '../../page/derive.ts';
import { tr } from '../../page/globals.ts';
import type { Page } from '../../page/page.ts';
import { useValue } from '../../page/state.ts';
import { InboxListView } from './inbox-list-view.tsx';
import { Evidence, WhatAndWho } from './what-and-who.tsx';

/**
 * The inbox list and the review card can stand on the page together; the empty page comes only
 * when both have nothing.
 */
export function CommitmentReviewView({ page, lists }: { page: Page; lists: Lists }) {
  const { inbox, reviews, commitmentOf, full, cap } = lists;
  const { data } = useValue(page.store);
  const { now } = useValue(page.clock);
  // a newly found promise waits until this one is decided or gone
  const [held, hold] = useState(reviews[0]?.id);
  // Falls back to the first promise when the held one has left the list. With A held and B
  // arriving in front of it, A stays on screen; once A is gone, B is shown.
  const current = reviews.find((review) => review.id === held) ?? reviews[0];
  // Setting state during render makes React render again at once with the new id. The comparison
  // is what ends this: after one pass both ids agree, also when the list is empty and both are
  // undefined.
  if (current?.id !== held) hold(current?.id);

  // The fresh data is adopted first, which lets the card move on, and then the undo is offered.
  // After a successful undo the promise is held again by its id; that works only if it is back in
  // reviews by then, otherwise the render above moves on to the first one.
  const decided: ReviewCardProps['onDecided'] = ({ id }, { data: fresh, token }) => {
    page.store.adopt(fresh);
    page.toast.offerUndo(tr('Decisão salva.'), async () => {
      if (await page.actions.undoDecision(token)) hold(id);
    });
  };

  if (!current && !inbox.length) return <NothingToReview learner={data.commitment?.learner} />;
  return (
    <div className="panel-body">
      {inbox.length > 0 && (
        <InboxListView items={inbox} commitmentByTask={commitmentOf} todayFull={full} todayCap={cap} now={now} inbox={page.inbox} />
      )}
      {current && <ReviewCard key={current.id} review={current} count={reviews.length} page={page} onDecided={decided} />}
    </div>
  );
}

/**
 * Adds both example counters and takes a missing learner or counter as 0, so the sentence always
 * has a number.
 */
function NothingToReview({ learner }: { learner?: PageData['commitment']['learner'] }) {
  return (
    <div className="panel-body">
      <h1 className="title">{tr('Revisar')}</h1>
      <p className="sub">{tr('Quando o Pevanto perceber uma promessa ou uma possível entrega, ele mostra aqui o que entendeu.')}</p>
      <div className="quiet-page">
        <Icon name="review" size={30} />
        <h2>{tr('Nada para revisar agora.')}</h2>
        <p className="hint">
          {tr('Aprendizado local:')} <b>{(learner?.creationExamples ?? 0) + (learner?.completionExamples ?? 0)}</b> {tr('correções suas.')}
        </p>
      </div>
    </div>
  );
}

interface ReviewCardProps {
  review: ReviewItem;
  count: number;
  page: Page;
  /**
   * Called only after an answer with ok, so the data and the undo token can be used without
   * another check.
   */
  onDecided(review: ReviewItem, answer: { data: PageData; token: UndoToken }): void;
}

function ReviewCard({ review, count, page: { brain, inbox }, onDecided }: ReviewCardProps) {
  const { text = '', person = '' } = review;
  // Corrections live in the inbox state under the review's id, not in this card, so a remount does
  // not by itself drop them. Without a correction the captured words are used, with empty strings
  // for missing ones.
  const words = useValue(inbox).corrected[review.id] ?? { text, person };
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState('');
  const created = review.kind === 'creation';
  // A deadline block is for changes to an existing promise, so a creation gets none. The formatted
  // date goes first, the raw dueText is the fallback, and when both are empty the block is left
  // out.
  const newDeadline = created ? '' : dueLabel(review.due) || review.dueText;

  // Sends the decision with the words as they stand now. A second press while one is under way
  // does nothing, nor does any press when the bridge has no reviewCommitment. A rejected call
  // becomes null, so it ends like a refused one: busy is released and an error shows, with the
  // general sentence if the answer brought none.
  async function decide(decision: ReviewDecision) {
    if (busy || !brain.reviewCommitment) return;
    setBusy(true);
    setError('');
    const answer = await brain.reviewCommitment(review.id, decision, words).catch(() => null);
    setBusy(false);
    if (answer?.ok) onDecided(review, answer);
    else setError(answer?.error || tr('não consegui salvar'));
  }
  // With needsWords the button stays disabled while the text is blank: a new promise cannot be
  // kept or marked done without words, but it can be rejected. The saving label appears on the
  // accented button, whichever one was pressed.
  const button = (label: string, decision: ReviewDecision, { accent = false, needsWords = false } = {}) => (
    <button
      type="button"
      className={accent ? 'btn accent grow' : 'btn'}
      disabled={busy || (needsWords && !words.text.trim())}
      onClick={() => decide(decision)}
    >
      {accent && busy ? tr('Salvando…') : label}
    </button>
  );

  // Only a creation passes onChange, which makes its two fields editable; each edit is merged over
  // the current words, so changing the person keeps the text. A confidence of 0.87 reads 87%, and
  // 0 shows the legacy label instead of a percentage.
  return (
    <section className="review">
      <p className="kicker">
        {tr('Revisão')} {count > 1 && tr('· {a} pendentes', { a: count })}
      </p>
      <div className="review-top">
        <h1 className="title">{titleOf(review)}</h1>
        <span className="trust">{review.confidence > 0 ? `${Math.round(review.confidence * 100)}%` : tr('legado')}</span>
      </div>
      <section className="why card">
        <b>{tr('Por que apareceu')}</b>
        {review.explanation ? tr(review.explanation) : tr('O Pevanto encontrou sinais de responsabilidade nesta interação.')}
        {newDeadline && (
          <>
            <b>{tr('Novo prazo')}</b>
            {newDeadline}
          </>
        )}
      </section>
      <WhatAndWho value={words} rows={3} onChange={created ? (edits) => inbox.correct(review.id, { ...words, ...edits }) : undefined} />
      {review.evidence && <Evidence words={review.evidence} />}
      {created ? (
        <>
          <p className="ask">{tr('O que aconteceu com isso?')}</p>
          <div className="creation-review-actions">
            {button(tr('não era compromisso'), 'reject')}
            {button(tr('já resolvi'), 'done', { needsWords: true })}
            {button(tr('continua aberto'), 'accept', { accent: true, needsWords: true })}
          </div>
        </>
      ) : (
        <div className="row after">
          {button(tr('Manter como está'), 'reject')}
          {button(tr('Confirmar mudança'), 'accept', { accent: true })}
        </div>
      )}
      {error && (
        <p className="problem" role="alert">
          {error}
        </p>
      )}
      <p className="hint">{tr('Sua decisão ajusta a confiança do detector neste computador. Nenhuma conversa completa é guardada.')}</p>
    </section>
  );
}

/**
 * A deadline change is tested before the table, since its status describes the promise and not the
 * change; with waiting_on_me it would otherwise be titled as an action that came back.
 */
function titleOf(review: ReviewItem): string {
  const { kind, status } = review;
  if (kind === 'transition' && review.eventType === 'DEADLINE_CHANGE') return tr('mudança sugerida'); // its state stays
  const titles: Partial<Record<ReviewItem['status'], string>> = {
    delivered: tr('possível entrega'),
    confirmed: tr('possível confirmação'),
    cancelled: tr('possível cancelamento'),
    in_progress: tr('possível progresso'),
    waiting_on_them: tr('possível delegação'),
    waiting_on_me: tr('ação voltou para você'),
  };
  // The table wins over the kind, so the general title for a creation appears only when its status
  // has no entry.
  return titles[status] ?? (kind === 'creation' ? tr('novo compromisso') : tr('mudança sugerida'));
}

/** Everything captured that waits for a decision. It can be corrected first. */
import { useState } from 'react';
import type { InboxDecision, InboxItem } from '../../../desktop/bridge/records/day.ts';
import type { Commitment } from '../../../desktop/bridge/records/promises.ts';
import { Around } from '../../page/around.tsx';
import { HOUR, prazoDe } from '../../page/day-texts.ts';
import { tr } from '../../page/globals.ts';
import type { Page } from '../../page/page.ts';
import { useValue } from '../../page/state.ts';
import { useFocusKept } from '../use-focus-kept.ts';
import { Evidence, WhatAndWho } from './what-and-who.tsx';

interface InboxListProps {
  items: InboxItem[];
  /**
   * Keyed by the inbox item's id; an item without an entry simply shows no evidence.
   */
  commitmentByTask: ReadonlyMap<string, Commitment>;
  todayFull: boolean;
  todayCap: number;
  now: number;
  inbox: Page['inbox'];
}

/**
 * Decisions and corrections go to the shared inbox state; the one thing kept here is which row is
 * open.
 */
export function InboxListView({ items, commitmentByTask, todayFull, todayCap, now, inbox }: InboxListProps) {
  const { busy, corrected } = useValue(inbox);
  // Holds a single id, so opening one row closes the one that was open before.
  const [editing, setEditing] = useState('');
  // Finds the rows by this selector, so the class on each row's section must keep matching it;
  // otherwise the keyboard loses its place when a decided row leaves.
  const rows = useFocusKept<HTMLElement>('.inbox-row');
  return (
    <section ref={rows}>
      <h1 className="inbox-head">
        {tr('Entrada ·')} {items.length === 1 ? tr('1 pra decidir') : tr('{a} pra decidir', { a: items.length })}
      </h1>
      {todayFull && (
        <p className="hint inbox-full">
          {tr('Hoje já tem')} {todayCap}
          {tr(', está cheio. Conclua ou guarde uma para abrir espaço.')}
        </p>
      )}
      {items.map((item) => {
        const { id, text, person = '' } = item;
        const open = editing === id;
        // A correction replaces the captured pair as a whole, which is why onChange below spreads
        // the current words under each edit. The bold heading keeps the text as captured, so it
        // can be compared while editing.
        const words = corrected[id] ?? { text, person };
        const evidence = commitmentByTask.get(id)?.evidence;
        // The decision carries only the id and no words; those corrected before are already in the
        // inbox state under the same id. busy belongs to the whole inbox, so one decision under
        // way disables the buttons of every row.
        const button = (label: string, decision: InboxDecision, look = '') => (
          <button type="button" className={`btn small ${look}`.trim()} disabled={busy} onClick={() => inbox.decide(id, decision)}>
            {label}
          </button>
        );
        // When today is full the button for today is left out, not disabled, and the hint at the
        // top gives the reason. The other decisions stay available.
        return (
          <section key={id} className="inbox-row card">
            <b>
              <bdi>{text}</bdi>
            </b>
            <p>
              {person && (
                <>
                  <Around text={tr('com {a} ·')} a={person} />{' '}
                </>
              )}
              {prazoDe(item) && `${prazoDe(item)} · `}
              {ageOf(item, now)}
            </p>
            {open && (
              <>
                <WhatAndWho value={words} rows={2} onChange={(edits) => inbox.correct(id, { ...words, ...edits })} />
                {evidence && <Evidence words={evidence} />}
              </>
            )}
            <div className="row">
              {!todayFull && button(tr('hoje'), 'today', 'accent')}
              {button(tr('guardar'), 'park')}
              {button(tr('não é'), 'drop')}
            </div>
            <div className="row second">
              {button(tr('já fiz'), 'done', 'plain')}
              <button
                type="button"
                className="btn small plain"
                disabled={busy}
                aria-expanded={open}
                onClick={() => setEditing(open ? '' : id)}
              >
                {open ? tr('fechar') : tr('editar')}
              </button>
            </div>
          </section>
        );
      })}
    </section>
  );
}

/**
 * Counts full spans of 24 hours: 30 hours give 1 and read as yesterday, 50 hours give 2. A
 * capturedAt that is missing or not a number is taken as now, and it reads as arrived today, as
 * does a time ahead of the clock.
 */
function ageOf({ capturedAt }: InboxItem, now: number): string {
  const days = Math.floor((now - (Number(capturedAt) || now)) / (24 * HOUR));
  if (days <= 0) return tr('chegou hoje');
  return days === 1 ? tr('chegou ontem') : tr('há {a} dias', { a: days });
}

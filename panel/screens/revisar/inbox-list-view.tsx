/** Everything captured that waits for a decision. It can be corrected first. */
import { useState } from 'react';
import type { InboxDecision, InboxItem, ReviewCorrections } from '../../../desktop/bridge/records/day.ts';
import type { Commitment } from '../../../desktop/bridge/records/promises.ts';
import { Around } from '../../page/around.tsx';
import { HOUR, prazoDe } from '../../page/day-texts.ts';
import { tr } from '../../page/globals.ts';
import { useFocusKept } from '../use-focus-kept.ts';
import { Evidence, WhatAndWho } from './what-and-who.tsx';

interface InboxListProps {
  items: InboxItem[];
  commitmentByTask: ReadonlyMap<string, Commitment>;
  todayFull: boolean;
  todayCap: number;
  now: number;
  busy: boolean;
  /** Answers whether it was saved. */
  decide(id: string, decision: InboxDecision, corrections?: ReviewCorrections): Promise<boolean>;
}

export function InboxListView({ items, commitmentByTask, todayFull, todayCap, now, busy, decide }: InboxListProps) {
  const [editing, setEditing] = useState<{ id: string; text: string; person: string } | null>(null);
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
        const open = editing?.id === id ? editing : null;
        const evidence = commitmentByTask.get(id)?.evidence;
        const button = (label: string, decision: InboxDecision, look = '') => (
          <button
            type="button"
            className={`btn small ${look}`.trim()}
            disabled={busy}
            onClick={async () => {
              const saved = await decide(id, decision, open ? { text: open.text, person: open.person } : {});
              if (saved) setEditing((now) => (now?.id === id ? null : now));
            }}
          >
            {label}
          </button>
        );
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
                <WhatAndWho value={open} rows={2} onChange={(edits) => setEditing({ ...open, ...edits })} />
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
                aria-expanded={open !== null}
                onClick={() => setEditing(open ? null : { id, text, person })}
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

function ageOf({ capturedAt }: InboxItem, now: number): string {
  const days = Math.floor((now - (Number(capturedAt) || now)) / (24 * HOUR));
  if (days <= 0) return tr('chegou hoje');
  return days === 1 ? tr('chegou ontem') : tr('há {a} dias', { a: days });
}

/*
 * Lets the person mark which of the waiting tasks are for today, up to a limit, and hands the
 * marked ids to choose. The marks live here until they are confirmed. Room is counted in places,
 * not rows: the steps of one split task take a single place together. The same count drives the
 * status text, the rows that can still be marked and the confirm button, so these agree.
 */
import { useState } from 'react';
import type { Task } from '../../../desktop/bridge/records/day.ts';
import { byWhen, prazoDe } from '../../page/day-texts.ts';
import { tr } from '../../page/globals.ts';
import { Dot } from '../dot.tsx';
import { goThere } from '../into-view.ts';

interface Props {
  tasks: Task[];
  room: number;
  cap: number;
  found: string; // in the palette
  /**
   * Resolving to false means that nothing was chosen, and the card can be used again.
   */
  choose(ids: string[]): Promise<boolean>;
}

/** A dump brought more than fits: the person marks what is for today, the rest is set aside. What they had decided is marked. */
export function ChooseToday({ tasks, room, cap, found, choose }: Props) {
  // Read once, on mount. Later changes to tasks don't touch the marks, so a different set of tasks
  // needs a new key from the parent.
  const [marked, setMarked] = useState(() => tasks.filter((task) => task.stood && !task.carried).map(({ id }) => id));
  const [busy, setBusy] = useState(false);
  // With 10 tasks and cap 6, a room of NaN falls back to 6 and a room of -1 becomes 0. With 3
  // tasks and room 8 the limit is 3.
  const limit = Math.max(0, Math.min(Number.isFinite(room) ? room : cap, tasks.length));
  // Counts tasks and not places, since each unmarked row is set aside by itself.
  const rest = tasks.length - marked.length;
  /** The steps of a split task share one. */
  const placesOf = (ids: string[]) => new Set(tasks.filter(({ id }) => ids.includes(id)).map((task) => task.splitFrom || task.id)).size;
  // Two marked steps with the same splitFrom and one task of its own make 2 places out of 3 marks.
  const places = placesOf(marked);
  // A new mark goes to the end, so choose gets the ids in the order of marking, behind those
  // marked from the start.
  const toggle = (id: string) => setMarked(marked.includes(id) ? marked.filter((m) => m !== id) : [...marked, id]);

  const confirm = async () => {
    setBusy(true);
    // After a success busy stays on, which keeps the buttons off until the parent takes the card
    // away.
    if (!(await choose(marked))) setBusy(false);
  };
  // The marks set at the start can exceed the limit: 5 places with a limit of 3 asks to unmark 2.
  // With a limit of 0 and no marks, the button offers to set them all aside.
  const label = () => {
    if (!marked.length) return limit ? tr('marque pelo menos uma') : tr('guardar as {a}', { a: tasks.length });
    if (places > limit) return tr('desmarque {a}', { a: places - limit });
    return rest ? tr('{a} pra hoje · {b} pras guardadas', { a: marked.length, b: rest }) : tr('{a} pra hoje', { a: marked.length });
  };

  return (
    <section className="choose card">
      <div className="glance-list-head">
        <span>
          {tr('veio mais do que cabe · marque até')} {limit}
        </span>
        <span role="status">
          {places} {tr('de')} {limit}
        </span>
      </div>
      {!limit && (
        <p className="hint">
          {tr('Hoje já está com')} {cap}
          {tr('. O que você não marcar vai pras guardadas.')}
        </p>
      )}
      {tasks.map((task) => {
        const on = marked.includes(task.id);
        const times = [byWhen(task) || prazoDe(task), task.timebox > 0 && `${task.timebox} min`].filter(Boolean).join(' · ');
        // The first that exists wins: the times, then the task it was split from, then the
        // project, where 'Geral' counts as none.
        const label = times || task.splitFrom || (task.project === 'Geral' ? '' : task.project);
        // A row is blocked only if marking it would go over the limit. Another step of a task that
        // is already marked needs no new place, and a marked row can be unmarked as long as
        // nothing is being saved.
        return (
          <button
            type="button"
            key={task.id}
            ref={task.id === found ? goThere : undefined}
            className={on ? 'glance-row choose-row on' : 'glance-row choose-row'}
            aria-pressed={on}
            title={task.text}
            disabled={busy || (!on && placesOf([...marked, task.id]) > limit)}
            onClick={() => toggle(task.id)}
          >
            <span className="check-mark">{on && '✓'}</span>
            <Dot tint={task.tint} />
            <span className="few-lines">{task.text}</span>
            {label && <span className="glance-row-label">{label}</span>}
          </button>
        );
      })}
      <button
        type="button"
        className="btn accent choose-confirm"
        disabled={busy || places > limit || (!places && limit > 0)}
        onClick={confirm}
      >
        {label()}
      </button>
    </section>
  );
}

/*
 * Lets the person arrange tasks by dragging, with arrows or by their marks, and saves the result
 * in one go. Order and marks are copies made on mount, so cancelling just drops them. The rows are
 * drawn from the order of ids, with the texts looked up in the tasks. On confirm, entries turns
 * both into one list, in which the position is the order and changed marks become stored values.
 */
import { type MouseEvent, useRef, useState } from 'react';
import type { ArrangeEntry, Task } from '../../../desktop/bridge/records/day.ts';
import { fromWhen, isImportant, isUrgent } from '../../page/day-texts.ts';
import { tr } from '../../page/globals.ts';
import { takesFocus } from '../../page/takes-focus.ts';

interface Props {
  tasks: Task[];
  carried: Task[];
  save(entries: ArrangeEntry[]): Promise<void>;
  cancel(): void;
}
interface Marks {
  important: boolean;
  urgent: boolean;
}

const SAME_HAND = 2000; // ms between two clicks of one going

/**
 * Reduces the stored importance and urgency to two yes/no marks; entries uses it again to see what
 * has changed.
 */
const marksOf = (task: Task): Marks => ({ important: isImportant(task), urgent: isUrgent(task) });
/**
 * Important and urgent is 0, only important 1, only urgent 2, neither 3. The sort is stable, so
 * rows with equal marks keep the order they had.
 */
const markOrder = ({ important, urgent }: Marks) => (important ? (urgent ? 0 : 1) : urgent ? 2 : 3);

/** The person's own order and marks: nothing here suggests one. */
export function PriorityView({ tasks, carried, save, cancel }: Props) {
  // Set once: the ids must stay the same as those in tasks, or the lookups with ! below would
  // fail. HojeView ensures it with a key made of the ids.
  const [order, setOrder] = useState(() => tasks.map((t) => t.id));
  const [marks, setMarks] = useState<Record<string, Marks>>(() => Object.fromEntries(tasks.map((t) => [t.id, marksOf(t)])));
  const [drag, setDrag] = useState<{ id: string; over: string } | null>(null);
  const [saving, setSaving] = useState(false);
  const [moved, setMoved] = useState(''); // the row that the arrows moved last
  const byId = new Map(tasks.map((t) => [t.id, t]));

  // The last arrow click, in a ref because it only matters at the next click and needs no render.
  const hand = useRef({ id: '', x: 0, y: 0, time: 0 });
  const arrow = (under: string, steps: -1 | 1) => (event: MouseEvent) => {
    const { clientX: x, clientY: y, timeStamp: time, detail } = event;
    const { current: last } = hand;
    // detail is 0 for a click made with the keyboard, which therefore moves the row of its own
    // button. With the mouse, a second click at the same spot within 2000 ms goes on with the
    // first row.
    const stays = detail > 0 && x === last.x && y === last.y && time - last.time < SAME_HAND;
    const id = stays ? last.id : under; // click by click the same row goes on, though another lies under the pointer by now
    hand.current = { id, x, y, time };
    const to = order.indexOf(id) + steps;
    // The ends of the list are guarded here, as the buttons there can still be clicked.
    if (to < 0 || to >= order.length) return;
    // to is the place after removal: moving a down in a, b, c takes it out and puts it at index 1,
    // which gives b, a, c.
    setOrder(order.filter((o) => o !== id).toSpliced(to, 0, id));
    setMoved(id);
  };
  // The row lands in front of the one it is dropped on: a dropped on c in a, b, c gives b, a, c.
  // The index is looked up after the removal, because taking the row out can shift the target.
  const drop = (id: string, before: string) => {
    if (id === before) return;
    const next = order.filter((o) => o !== id);
    next.splice(next.indexOf(before), 0, id);
    setOrder(next);
  };
  const flip = (id: string, mark: keyof Marks) => setMarks({ ...marks, [id]: { ...marks[id]!, [mark]: !marks[id]![mark] } });

  const entries = (): ArrangeEntry[] =>
    order.map((id) => {
      const { important, urgent } = marks[id]!;
      const before = marksOf(byId.get(id)!);
      // unchanged marks leave the finer stored values as they are
      if (important === before.important && urgent === before.urgent) return { id };
      // Only important gives 5 and 'settled', only urgent 2 and 'charged', both 5 and 'charged',
      // neither 2 and 'calm'.
      return { id, importance: important ? 5 : 2, urgency: urgent ? 'charged' : important ? 'settled' : 'calm' };
    });
  // The buttons are off while saving, so the same order isn't sent twice. They come back
  // afterwards, which matters if the parent kept the view open.
  const confirm = async () => {
    setSaving(true);
    await save(entries());
    setSaving(false);
  };

  return (
    <div className="prio" tabIndex={-1} ref={takesFocus}>
      <div className="prio-top">
        <p>{tr('Arraste ou use as setas. Marque o que é importante ou urgente.')}</p>
        <button
          type="button"
          className="link"
          title={tr('põe primeiro o que você marcou')}
          onClick={() => setOrder([...order].sort((a, b) => markOrder(marks[a]!) - markOrder(marks[b]!)))}
        >
          {tr('ordenar pelas marcas')}
        </button>
      </div>
      <ol>
        {order.map((id, i) => {
          const { text } = byId.get(id)!;
          // One state per row: being dragged goes before being dragged over, and both go before
          // the mark of the last arrow move.
          const state = drag?.id === id ? ' dragging' : drag?.over === id ? ' over' : moved === id ? ' moved' : '';
          return (
            <li
              key={id}
              className={`prio-row${state}`}
              draggable
              onDragStart={(event) => {
                event.dataTransfer.effectAllowed = 'move';
                setDrag({ id, over: '' });
              }}
              onDragEnd={() => setDrag(null)}
              onDragOver={(event) => {
                // Without this the browser refuses the drop and onDrop never runs.
                event.preventDefault();
                // dragover keeps firing while the pointer rests, so the state changes only when
                // another row is reached.
                if (drag && drag.over !== id) setDrag({ ...drag, over: id });
              }}
              onDrop={(event) => {
                // Keeps the browser from doing its own thing with what was dropped.
                event.preventDefault();
                if (drag) drop(drag.id, id);
              }}
            >
              <span>{i + 1}</span>
              <span className="prio-text few-lines" title={text}>
                {text}
              </span>
              <Arrow name={tr('subir {a}', { a: text })} end={!i} act={arrow(id, -1)}>
                ↑
              </Arrow>
              <Arrow name={tr('descer {a}', { a: text })} end={i === order.length - 1} act={arrow(id, 1)}>
                ↓
              </Arrow>
              <div className="prio-marks">
                <Mark on={marks[id]!.important} label={tr('importante')} flip={() => flip(id, 'important')} />
                <Mark on={marks[id]!.urgent} label={tr('urgente')} flip={() => flip(id, 'urgent')} />
              </div>
            </li>
          );
        })}
      </ol>
      {carried.length > 0 && (
        <p className="hint prio-note">
          {carried.length === 1
            ? tr('A {b} fica de fora', { b: fromWhen(carried) })
            : tr('As {a} {b} ficam de fora', { a: carried.length, b: fromWhen(carried) })}{' '}
          {tr('até você decidir na revisão.')}
        </p>
      )}
      <div className="unseen" role="status">
        {moved && `${byId.get(moved)!.text}: ${order.indexOf(moved) + 1} ${tr('de')} ${order.length}`}
      </div>
      <div className="prio-actions">
        <button type="button" className="btn plain" disabled={saving} onClick={cancel}>
          {tr('cancelar')}
        </button>
        <button type="button" className="btn accent" disabled={saving} onClick={confirm}>
          {saving ? tr('salvando…') : tr('salvar a ordem')}
        </button>
      </div>
    </div>
  );
}

/** At the list's end it does nothing, and the keyboard can stay on it. */
function Arrow({ name, end, act, children }: { name: string; end: boolean; act(event: MouseEvent): void; children: string }) {
  // aria-disabled instead of disabled, since a disabled button would lose the focus in the middle
  // of a series of key presses. The click still arrives, and the range check in arrow ignores it.
  return (
    <button type="button" className="move" aria-label={name} aria-disabled={end} onClick={act}>
      {children}
    </button>
  );
}

/**
 * A toggle: aria-pressed tells screen readers the state that the class only shows. The two marks
 * of a row are independent, so both can be on.
 */
function Mark({ on, label, flip }: { on: boolean; label: string; flip(): void }) {
  return (
    <button type="button" className={on ? 'on' : undefined} aria-pressed={on} onClick={flip}>
      {label}
    </button>
  );
}

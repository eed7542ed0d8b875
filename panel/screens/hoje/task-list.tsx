/*
 * Draws the open tasks as rows, with the adjusting panel under the row it belongs to and one
 * shared pointer menu for all of them. Which row is open and which is being adjusted belong to the
 * parent and come in with their setters; only the menu's task and position are kept here. Rows
 * report presses through callbacks that end in `actions`, `focus.start` or those setters. The
 * short text at a row's end is worked out from the task, its commitment and the clock on each
 * render.
 */
import { Fragment, type MouseEvent, type ReactNode, useState } from 'react';
import type { Task } from '../../../desktop/bridge/records/day.ts';
import type { Commitment } from '../../../desktop/bridge/records/promises.ts';
import { Icon } from '../../icons/icon.tsx';
import { Around } from '../../page/around.tsx';
import { byWhen, clockTime, daysLeftOpen, isTooBig } from '../../page/day-texts.ts';
import type { Lists } from '../../page/derive.ts';
import { MOBILE, tr } from '../../page/globals.ts';
import type { Page } from '../../page/page.ts';
import { useValue } from '../../page/state.ts';
import { Dot } from '../dot.tsx';
import { intoView } from '../into-view.ts';
import { useFocusKept } from '../use-focus-kept.ts';
import { QuickMenu } from './quick-menu.tsx';
import { SplitTask } from './split-task.tsx';
import { TaskAdjustPanel } from './task-adjust-panel.tsx';

/**
 * An empty `id` means that no row is open.
 */
export interface OpenRow {
  id: string;
  picked: boolean; // in the palette: the keyboard goes on there
}
interface Props {
  page: Page;
  lists: Lists;
  openRow: OpenRow;
  setOpenRow(row: OpenRow): void;
  adjusting: string;
  setAdjusting(id: string): void;
}

export function TaskList({ page, lists, openRow, setOpenRow, adjusting, setAdjusting }: Props) {
  const { actions, brain, focus, store } = page;
  const { snoozed } = useValue(store);
  const { now } = useValue(page.clock);
  // Holds the task along with the pointer's place, because the single menu is drawn after the list
  // and not inside a row.
  const [menu, setMenu] = useState<{ task: Task; x: number; y: number } | null>(null);
  const rows = useFocusKept<HTMLDivElement>('.glance-row');

  // Opening or closing by hand clears `picked`, so only a row chosen in the palette pulls the
  // keyboard to itself.
  const show = (id: string) => setOpenRow({ id, picked: false });
  // Spread into each row and also used by the menu, so both ways start focus and open the panel
  // alike.
  const act = {
    focus: (task: Task) => focus.start(task),
    adjust: (task: Task) => setAdjusting(task.id),
  };
  return (
    <div ref={rows}>
      {lists.open.map((task) => {
        // The store's entry wins over the task's own `snoozedUntil`, and because of `??` even a 0
        // there counts. With neither, `wakes` is 0, which is never later than the clock, so the
        // task counts as awake both in the label and in the panel.
        const wakes = snoozed.get(task.id) ?? Number(task.snoozedUntil ?? 0);
        return (
          <Fragment key={task.id}>
            <TaskRow
              task={task}
              label={rowLabel(task, lists.commitmentOf.get(task.id), wakes, now)}
              open={openRow.id === task.id}
              picked={openRow.id === task.id && openRow.picked}
              toggle={() => show(openRow.id === task.id ? '' : task.id)}
              close={() => show('')}
              done={(via) => actions.markDone(task.id, via)}
              {...act}
              showMenu={(x, y) => setMenu({ task, x, y })}
            />
            {adjusting === task.id && (
              <>
                {!MOBILE && isTooBig(task) && <SplitTask task={task} brain={brain} actions={actions} />}
                <TaskAdjustPanel task={task} sleeps={wakes > now} actions={actions} close={() => setAdjusting('')} />
              </>
            )}
          </Fragment>
        );
      })}
      {menu && (
        <QuickMenu
          key={menu.task.id}
          x={menu.x}
          y={menu.y}
          close={() => setMenu(null)}
          items={[
            { icon: 'check', label: tr('Marcar como feita'), act: () => actions.markDone(menu.task.id, 'menu') },
            { icon: 'play', label: tr('Começar foco'), act: () => act.focus(menu.task) },
            { icon: 'tune', label: tr('Ajustar…'), act: () => act.adjust(menu.task) },
            { icon: 'park', label: tr('Guardar para depois'), act: () => actions.parkTask(menu.task.id) },
          ]}
        />
      )}
    </div>
  );
}

interface RowProps {
  task: Task;
  label: ReactNode;
  open: boolean;
  picked: boolean;
  toggle(): void;
  close(): void;
  /**
   * Tells `markDone` which control was used: the box at the start or the button in the open row.
   * The pointer menu passes its own 'menu'.
   */
  done(via: 'box' | 'row'): void;
  focus(task: Task): void;
  adjust(task: Task): void;
  showMenu(x: number, y: number): void;
}

/**
 * Lives outside the component to keep one identity. An arrow written inline would be a new ref on
 * each render, and React would call it and take the focus again each time. Scrolling is left to
 * `intoView` on the row.
 */
const takeKeyboard = (element: HTMLElement | null) => element?.focus({ preventScroll: true });

function TaskRow({ task, label, open, picked, toggle, close, done, focus, adjust, showMenu }: RowProps) {
  // Closes the row first and then acts. Both are called in the same click, so the row's buttons
  // are gone by the time the result is shown.
  const closeThen = (f: () => void) => () => {
    close();
    f();
  };
  // Passes window coordinates, which is what `QuickMenu` expects, and keeps the browser's own menu
  // from opening as well.
  const onContextMenu = (event: MouseEvent) => {
    event.preventDefault();
    showMenu(event.clientX, event.clientY);
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the menu key on the row's buttons opens the same menu
    <div className={open ? 'glance-row open' : 'glance-row'} ref={open ? intoView : undefined} onContextMenu={onContextMenu}>
      <button
        type="button"
        className="check"
        title={tr('marcar como feita')}
        aria-label={tr('marcar {a} como feita', { a: task.text })}
        onClick={() => done('box')}
      />
      <Dot tint={task.tint} />
      <button
        type="button"
        ref={picked ? takeKeyboard : undefined}
        className="glance-row-text"
        aria-expanded={open}
        title={task.text}
        onClick={toggle}
      >
        {task.text}
      </button>
      {label && <span className="glance-row-label">{label}</span>}
      {open && (
        <div className="glance-row-actions">
          <button type="button" className="btn small" onClick={closeThen(() => focus(task))}>
            <Icon name="play" /> {tr('começar foco')}
          </button>
          <button type="button" className="btn small" onClick={closeThen(() => adjust(task))}>
            <Icon name="tune" /> {tr('ajustar')}
          </button>
          <button type="button" className="btn small" onClick={closeThen(() => done('row'))}>
            <Icon name="check" /> {tr('feita')}
          </button>
        </div>
      )}
    </div>
  );
}

/** One short label at the row's end: when it comes back, by when, and the first other thing that there is to say. */
function rowLabel(task: Task, commitment: Commitment | undefined, wakes: number, now: number): ReactNode {
  // False once the time has passed, so `filter(Boolean)` drops it below.
  const back = wakes > now && tr('volta às {a}', { a: clockTime(wakes) });
  const when = [back, byWhen(task)].filter(Boolean).join(' · ');
  const promised = commitmentLabel(commitment);
  // An accepted promise comes before age, length and project; those are not shown beside it.
  if (promised)
    return (
      <>
        {when && `${when} · `}
        {promised}
      </>
    );
  // A sleeping task shows only its times.
  if (back) return when;
  const days = daysLeftOpen(task);
  // The first that applies wins. A carried task open for 3 days gives "há 3 dias" and its length
  // isn't shown; at 1 day or less it gives "de ontem". One not carried, with a timebox of 30,
  // gives "30 min". Origin or project is the last resort, and only when there is no time to show.
  const more =
    (task.carried && (days > 1 ? tr('há {a} dias', { a: days }) : tr('de ontem'))) ||
    (task.timebox > 0 && `${task.timebox} min`) ||
    (!when && (task.splitFrom || task.project));
  const label = [when, more].filter(Boolean).join(' · ');
  // Compared on the finished label, so a project named "Geral" leaves the row without one, while
  // the same word beside anything else would stay.
  return label.trim().toLowerCase() === 'geral' ? '' : label;
}

function commitmentLabel(commitment?: Commitment): ReactNode {
  // Also covers a task with no commitment, since undefined is not 'accepted'.
  if (commitment?.reviewStatus !== 'accepted') return '';
  if (commitment.status === 'in_progress') return tr('em andamento');
  // Both statuses read as somebody waiting, and without a `person` there is nobody to name, so the
  // label is empty.
  const waits = commitment.status === 'waiting_on_me' || commitment.status === 'promised';
  return waits && commitment.person ? <Around text={tr('{a} espera')} a={commitment.person} /> : '';
}

/*
 * Draws the head of the day: date, completed count, a meter with its bar, and how many people are
 * waiting. It computes only the wording; the counts and the current time come from the parent. The
 * text of the meter has two forms, while the bar keeps showing places. The button for arranging
 * exists only when the parent passes a function for it.
 */
import { Icon } from '../../icons/icon.tsx';
import { locale, tr } from '../../page/globals.ts';
import { takesFocus } from '../../page/takes-focus.ts';

interface Props {
  load: number;
  /**
   * 0 shows load / cap; any other number replaces that text, so 7 reads "7 abertas hoje".
   */
  steps: number; // open rows, where a split task has more of them than its one place
  cap: number;
  doneToday: number;
  peopleWaiting: number;
  now: number;
  /**
   * null hides the button, for instance while the arranging is already open.
   */
  arrange: (() => void) | null;
  arranged: boolean; // the keyboard comes back from there
}

/** What day it is and how full it is. */
export function HojeHead({ load, steps, cap, doneToday, peopleWaiting, now, arrange, arranged }: Props) {
  // Some locales write weekdays in lower case, so the first letter is raised below, by the rules
  // of the same locale.
  const date = new Date(now).toLocaleDateString(locale(), { weekday: 'long', day: 'numeric', month: 'long' });
  // The bar has cap cells and the first load of them are on. With cap 6, a load of 4 lights four,
  // and a load of 8 lights all six without adding cells.
  return (
    <header>
      <div className="hoje-title">
        <h1 className="title">{tr('Hoje')}</h1>
        {doneToday > 0 && (
          <span className="done-today" title={tr('concluídas hoje')}>
            <Icon name="sun" size={16} /> {doneToday}
            <span className="unseen"> {tr('concluídas hoje')}</span>
          </span>
        )}
      </div>
      <p className="hoje-date">{date.charAt(0).toLocaleUpperCase(locale()) + date.slice(1)}</p>
      <div className="hoje-meter">
        <span>
          {steps ? (
            tr('{a} abertas hoje', { a: steps })
          ) : (
            <>
              {load} / <b>{cap}</b> {load === 1 ? tr('tarefa') : tr('tarefas')}
            </>
          )}
        </span>
        {arrange && (
          <button
            type="button"
            className="prio-open"
            ref={arranged ? takesFocus : undefined}
            title={tr('você decide a ordem e o que é importante')}
            onClick={arrange}
          >
            {tr('priorizar')}
          </button>
        )}
      </div>
      <div className="load-bar" aria-hidden="true">
        {Array.from({ length: cap }, (_, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
          <i key={i} className={i < load ? 'on' : undefined} />
        ))}
      </div>
      {peopleWaiting > 0 && (
        <p className="waiting-people">
          {peopleWaiting === 1 ? tr('1 pessoa está esperando algo seu') : tr('{a} pessoas estão esperando algo seu', { a: peopleWaiting })}
        </p>
      )}
    </header>
  );
}

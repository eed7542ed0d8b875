/** When nothing else needs saying: how much is open, and the next meeting. It never names a task. */
import { fmtMins, fmtWhen } from '../page/day-texts.ts';
import { tr } from '../page/globals.ts';
import { Bubble } from './bubble.tsx';
import { type BalloonProps, idleLeader } from './which-balloon.ts';

/**
 * Twelve hours. A meeting exactly 720 minutes away still gets its countdown; at 721 only its time
 * is shown.
 */
const COUNTED_DOWN = 720; // minutes

/** A line of it ends at the dot, never within "10:00 AM" or "1h 50m". */
function meetingTime(start: number, minutes: number): string {
  const left = fmtMins(minutes);
  // Below one minute the text of fmtMins stands alone, without the "em" ("in") before it.
  const until = minutes < 1 ? ` · ${left}` : tr(' · em {a}', { a: left });
  // Makes each space unbreakable except one right after a dot. In "10:00 AM · em 1h 50m" only the
  // space before "em" can break, so the dot stays at the end of the first line.
  return (fmtWhen(start) + (minutes > COUNTED_DOWN ? '' : until)).replace(/(?<!·) /g, '\u00a0');
}

export function IdleBalloon({ page }: BalloonProps) {
  const { go, next, nextMinutes, openCount, openMeeting } = page;
  const count = openCount === 1 ? tr('1 aberta hoje') : tr('{a} abertas hoje', { a: openCount });
  // An unknown number of minutes counts as 0 and so takes the wording for less than a minute.
  const time = next ? meetingTime(next.start, nextMinutes ?? 0) : '';
  // Stays undefined without a link, and that one value decides both things: Line draws plain text
  // instead of a button, and the "entrar" mark is left out.
  const join = next?.joinUrl ? () => openMeeting(next) : undefined;
  const enter = join && <span className="go">{tr('entrar ↗')}</span>;
  const showList = () => go.show('now');

  // The leader gets the large place. With the task first, the meeting follows as a second line if
  // there is one; otherwise the meeting leads and the count follows only when something is open.
  if (idleLeader(page) === 'task') {
    return (
      <Bubble kind="task-bubble">
        <button type="button" className="whole" aria-label={tr('ver a lista: {a}', { a: count })} onClick={showList}>
          <span className="count">{count}</span>
          <span className="go">{tr('ver lista')}</span>
        </button>
        {next && (
          <Line name="second" act={join}>
            <span className="few-lines">
              {time}
              {'\u00a0· '}
              <bdi>{next.summary}</bdi>
            </span>{' '}
            {enter}
          </Line>
        )}
      </Bubble>
    );
  }
  return (
    <Bubble>
      <Line name="whole" act={join}>
        <span className="meta">{time}</span>
        <span className="count few-lines">{next?.summary}</span>
        {enter}
      </Line>
      {openCount > 0 && (
        <button type="button" className="second" onClick={showList}>
          {count}
        </button>
      )}
    </Bubble>
  );
}

/** A button where there is something to open, else plain text. */
function Line({ name, act, children }: { name: string; act?: () => unknown; children: React.ReactNode }) {
  // Without an action there must be no button, or the keyboard would stop at something that does
  // nothing.
  if (!act) return <div className={name}>{children}</div>;
  return (
    <button type="button" className={name} onClick={act}>
      {children}
    </button>
  );
}

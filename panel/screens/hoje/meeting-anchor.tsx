/*
 * Shows how long it is until the next meeting, as a button if there is a link to join and as plain
 * text if not.
 */
import type { CalendarEvent } from '../../../desktop/bridge/records/calendars.ts';
import { Icon } from '../../icons/icon.tsx';
import { fmtMins, sameDay } from '../../page/day-texts.ts';
import { tr } from '../../page/globals.ts';

interface Props {
  next: CalendarEvent | null;
  minutes: number | null;
  now: number;
  join(meeting: CalendarEvent): unknown;
}

/** The next meeting, while it is still today. */
export function MeetingAnchor({ next, minutes, now, join }: Props) {
  // !minutes covers both null and 0, so the line is gone once the meeting begins. A next meeting
  // on another day isn't shown either.
  if (!next || !minutes || minutes < 1 || !sameDay(next.start, now)) return null;
  // 30 minutes still count as near, 31 don't.
  const near = minutes <= 30 ? ' near' : '';
  const line = (
    <>
      <Icon name="deadline" size={16} />
      <span className="few-lines">
        <b>{fmtMins(minutes)}</b> {tr('até')} <bdi>{next.summary}</bdi>
      </span>
    </>
  );
  if (!next.joinUrl) return <p className={`now-anchor${near}`}>{line}</p>;
  return (
    <button type="button" className={`now-anchor can-join${near}`} onClick={() => join(next)}>
      {line}
      <span className="join">{tr('entrar ↗')}</span>
    </button>
  );
}

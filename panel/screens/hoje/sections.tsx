/*
 * Shows counts of what the main list omits as chips, and under them the rows of the one section
 * that is open. The rows are worked out again on each render from `lists`, the store and `now`;
 * only the open section and the id to point out are kept as state. A chip press changes that
 * state, and so does a task asked for through `page.place` when it turns out to be parked. Row
 * buttons call `actions` and change nothing locally. Tomorrow's meetings are a separate block with
 * no state of its own.
 */
import { type ReactNode, useEffect, useState } from 'react';
import type { ParkedItem, Task } from '../../../desktop/bridge/records/day.ts';
import type { MeetingTask, TomorrowMeeting } from '../../../desktop/bridge/records/page.ts';
import { Icon, type IconName } from '../../icons/icon.tsx';
import { dueLabel, MIN, sameDay } from '../../page/day-texts.ts';
import type { Lists } from '../../page/derive.ts';
import { tr } from '../../page/globals.ts';
import type { Page } from '../../page/page.ts';
import { useValue } from '../../page/state.ts';
import { Dot } from '../dot.tsx';
import { goThere, intoView } from '../into-view.ts';
import { useFocusKept } from '../use-focus-kept.ts';

type Section = 'done' | 'parked' | 'meetings' | 'hidden';
const MEETING_TINT = 'var(--meeting)';
/**
 * Counted from a meeting's start, not its end: one that began at 10:00 is over once the clock
 * passes 10:45.
 */
const OVER_AFTER = 45 * MIN;

/** What the list leaves out, behind chips; one section is open at a time. */
export function Sections({ page, lists, now }: { page: Page; lists: Lists; now: number }) {
  const { actions, brain, go } = page;
  const { hidden } = useValue(page.store);
  const { task: asked } = useValue(page.place);
  const [section, setSection] = useState<Section | null>(null);
  const [found, setFound] = useState(''); // in the palette
  // Returns the click handler for one chip. `section` still holds the value from before the press,
  // so `noteSeeAll` is called when the parked section opens and not when it closes. Clearing
  // `found` stops an earlier search result from taking the focus again when the section is next
  // opened by hand.
  const toggle = (which: Section) => () => {
    if (which === 'parked' && section !== which) brain.noteSeeAll?.();
    setSection(section === which ? null : which);
    setFound('');
  };

  // A task without `doneAt` is left out even if it is done, which is also what makes the `!` in
  // `sameDay` hold. Tasks finished on another day don't count here.
  const done = lists.own.filter((t): t is Task => !t.isMeeting && t.done && Boolean(t.doneAt) && sameDay(t.doneAt!, now));
  // Hidden series are matched by `uid`, not by the row's `id`, so hiding one takes out every row
  // that shares it. The hidden chip counts the store's own `hidden` list instead.
  const meetings = lists.own.filter((t): t is MeetingTask => t.isMeeting && !lists.hiddenIds.has((t as MeetingTask).uid));
  const { parked, scheduled, inbox } = lists;
  // `asked` may name any task. Only one found among the parked or scheduled items opens a section
  // here.
  const isParked = [...parked, ...scheduled].some(({ id }) => id === asked);
  // Depends on the id and on whether it is parked, not on the lists themselves. A later render
  // with the same two values therefore won't reopen a section the person has closed, while an item
  // that reaches the lists after it was asked for still gets shown.
  useEffect(() => {
    if (!isParked) return;
    setSection('parked');
    setFound(asked);
  }, [asked, isParked]);

  // A count of 0 draws no chip, 1 takes the singular and more the plural: "1 feita", "3 feitas".
  // When nothing is parked but something is scheduled, a chip without a number stands in for the
  // parked one, so that section can still be reached.
  const chip = (which: Section, icon: IconName, n: number, one: string, many: string) =>
    n > 0 && (
      <Chip icon={icon} open={section === which} act={toggle(which)}>
        {n} {n === 1 ? one : many}
      </Chip>
    );
  return (
    <>
      <div className="chips">
        {chip('done', 'check', done.length, tr('feita'), tr('feitas'))}
        {inbox.length > 0 && (
          <Chip icon="waiting" act={() => go.show('commitments')}>
            {inbox.length} {tr('pra decidir')}
          </Chip>
        )}
        {chip('parked', 'waiting', parked.length, tr('guardada'), tr('guardadas'))}
        {!parked.length && scheduled.length > 0 && (
          <Chip icon="waiting" open={section === 'parked'} act={toggle('parked')}>
            {tr('guardadas')}
          </Chip>
        )}
        {chip('meetings', 'deadline', meetings.length, tr('reunião'), tr('reuniões'))}
        {chip('hidden', 'waiting', hidden.length, tr('oculta'), tr('ocultas'))}
      </div>
      {section && (
        <div key={section} ref={intoView}>
          {section === 'done' && (
            <Rows>
              {done.map((t) => (
                <Line key={t.id} tint={t.tint} text={<span className="text was-done">{t.text}</span>}>
                  <Back title={tr('trazer de volta')} name={t.text} act={() => actions.reopen(t.id)} />
                </Line>
              ))}
            </Rows>
          )}
          {section === 'parked' && <Parked parked={parked} scheduled={scheduled} found={found} actions={actions} />}
          {section === 'meetings' && (
            <Rows>
              {meetings.map((m) => (
                <MeetingLine key={m.id} meeting={m} over={m.start < now - OVER_AFTER} actions={actions} />
              ))}
            </Rows>
          )}
          {section === 'hidden' && (
            <Rows>
              {hidden.map((m) => (
                <Line key={m.uid} tint={MEETING_TINT} text={<span className="text">{m.summary || tr('(reunião)')}</span>}>
                  <Back title={tr('restaurar reunião')} name={m.summary || tr('(reunião)')} act={() => actions.showMeetings(m.uid)} />
                </Line>
              ))}
            </Rows>
          )}
        </div>
      )}
    </>
  );
}

/**
 * `open` is left undefined by the chip that goes to another screen. React then omits
 * `aria-expanded`, so it isn't announced as something that unfolds.
 */
function Chip({ icon, open, act, children }: { icon: IconName; open?: boolean; act(): void; children: ReactNode }) {
  return (
    <button type="button" className={open ? 'hchip on' : 'hchip'} aria-expanded={open} onClick={act}>
      <Icon name={icon} size={13} /> {children}
    </button>
  );
}

function Rows({ children }: { children: ReactNode }) {
  const rows = useFocusKept<HTMLUListElement>('li');
  return (
    <ul className="section" ref={rows}>
      {children}
    </ul>
  );
}

function Line({ tint, text, children }: { tint: string; text: ReactNode; children?: ReactNode }) {
  return (
    <li>
      <Dot tint={tint} />
      {text}
      {children}
    </li>
  );
}

/**
 * The arrow is all that is visible, so the accessible name adds the row's text; otherwise every
 * such button in a list would sound the same.
 */
function Back({ title, name, act }: { title: string; name: string; act(): unknown }) {
  return (
    <button type="button" className="btn small plain" title={title} aria-label={`${title}: ${name}`} onClick={act}>
      ↩
    </button>
  );
}

interface ParkedProps {
  parked: ParkedItem[];
  scheduled: ParkedItem[];
  found: string;
  actions: Page['actions'];
}
/**
 * Both lists draw their rows through `line` and differ only in the note. The row whose id equals
 * `found` gets `goThere` as its ref, which focuses its first button and scrolls to it. That
 * function keeps one identity, so React runs it when it is attached and not again on each render.
 */
function Parked({ parked, scheduled, found, actions }: ParkedProps) {
  const rows = useFocusKept<HTMLDivElement>('li');
  // An empty note draws no `small` element. The three buttons pass the whole item to the actions,
  // not just its id.
  const line = (item: ParkedItem, note: string) => (
    <Line key={item.id} tint={item.tint} text={<span className="text">{item.text}</span>}>
      {note && <small>{note}</small>}
      <div className="row">
        <button
          type="button"
          className="btn small"
          ref={item.id === found ? goThere : undefined}
          onClick={() => actions.promoteParked(item)}
        >
          {tr('trazer para hoje')}
        </button>
        <button type="button" className="btn small plain" onClick={() => actions.completeParked(item)}>
          {tr('feito')}
        </button>
        <button type="button" className="btn small plain" onClick={() => actions.removeParked(item)}>
          {tr('remover')}
        </button>
      </div>
    </Line>
  );
  return (
    <div ref={rows}>
      {!parked.length && <p className="hint after">{tr('Nada guardado agora.')}</p>}
      <ul className="section">{parked.map((item) => line(item, whyParked(item)))}</ul>
      {scheduled.length > 0 && (
        <>
          <h2 className="section-head">{tr('Voltam sozinhas')}</h2>
          <ul className="section">{scheduled.map((item) => line(item, tr('volta {a}', { a: dayAndHour(item) })))}</ul>
        </>
      )}
    </div>
  );
}

const dayAndHour = ({ due, deadlineText }: ParkedItem) => [dueLabel(due), deadlineText].filter(Boolean).join(', ');

/** One whose day has come is still here because today had no room for it. */
function whyParked(item: ParkedItem): string {
  // A due date decides the text by itself, and `why` and `est_min` are then not looked at.
  // Scheduled rows don't come through here; they get their own "volta" note.
  if (item.due) return [dayAndHour(item), tr('hoje já tinha 6')].filter(Boolean).join(' · ');
  // A stated reason wins over the estimate. With no `why`, an `est_min` of 30 and a deadline text
  // of "até 11h", the row reads "até 11h · 30m"; with none of the three the result is empty and no
  // note is drawn.
  const why = item.why ? tr(item.why) : item.est_min ? `${item.est_min}m` : '';
  return [item.deadlineText, why].filter(Boolean).join(' · '); // "até 11h": put away, it still ends then
}

/**
 * The two buttons have separate conditions. Joining needs a link and a meeting that isn't over;
 * hiding needs a `uid`, since the whole series is hidden by it, and stays available after the
 * meeting is over.
 */
function MeetingLine({ meeting, over, actions }: { meeting: MeetingTask; over: boolean; actions: Page['actions'] }) {
  return (
    <Line tint={meeting.tint || MEETING_TINT} text={<span className={over ? 'text over' : 'text'}>{meeting.text}</span>}>
      <div className="row">
        {meeting.joinUrl && !over && (
          <button type="button" className="btn small" onClick={() => actions.openMeeting(meeting)}>
            {tr('entrar ↗')}
          </button>
        )}
        {meeting.uid && (
          <button
            type="button"
            className="btn small plain"
            title={tr('ocultar esta série de reuniões')}
            aria-label={tr('ocultar a série {a}', { a: meeting.summary })}
            onClick={() => actions.hideMeetings(meeting.uid, meeting.summary)}
          >
            {tr('ocultar série')}
          </button>
        )}
      </div>
    </Line>
  );
}

/**
 * Returns null for an empty list so the heading doesn't stand alone.
 */
export function Tomorrow({ meetings, join }: { meetings: TomorrowMeeting[]; join(meeting: TomorrowMeeting): unknown }) {
  if (!meetings.length) return null;
  return (
    <div className="tomorrow">
      <h2 className="section-head">{tr('Amanhã')}</h2>
      <ul>
        {meetings.map((m) => {
          // Built once because the same content goes into either a button, when there is a link to
          // join, or a plain div. With a link the whole row can be pressed, not just the word at
          // its end.
          const line = (
            <>
              <Dot tint={m.tint || MEETING_TINT} />
              <span className="text">{m.text}</span>
            </>
          );
          return (
            <li key={`${m.uid}${m.text}`}>
              {m.joinUrl ? (
                <button type="button" onClick={() => join(m)}>
                  {line}
                  <span className="join">{tr('entrar ↗')}</span>
                </button>
              ) : (
                <div>{line}</div>
              )}
            </li>
          );
        })}
      </ul>
    </div>
  );
}

/** The day: one list in the order in which it landed or was put; everything else is one click away below it. */
import { useEffect, useState } from 'react';
import { Icon } from '../../icons/icon.tsx';
import { fromWhen } from '../../page/day-texts.ts';
import type { Lists } from '../../page/derive.ts';
import { tr } from '../../page/globals.ts';
import type { Page } from '../../page/page.ts';
import { useValue } from '../../page/state.ts';
import { ChooseToday } from './choose-today.tsx';
import { HojeHead } from './hoje-head.tsx';
import { MeetingAnchor } from './meeting-anchor.tsx';
import { PriorityView } from './priority-view.tsx';
import { Sections, Tomorrow } from './sections.tsx';
import { type OpenRow, TaskList } from './task-list.tsx';

/**
 * lists holds what was derived from the day, while data is the stored day itself. What is kept
 * here is only which row is open or being adjusted and whether the order is being arranged.
 */
export function HojeView({ page, lists }: { page: Page; lists: Lists }) {
  const { actions, go, place, review } = page;
  const { data, doneToday } = useValue(page.store);
  const { now } = useValue(page.clock);
  const { task: asked } = useValue(place);
  // picked tells a row that came from the palette from one opened in the list; only a picked one
  // is passed to ChooseToday as found.
  const [openRow, setOpenRow] = useState<OpenRow>({ id: '', picked: false });
  const [adjusting, setAdjusting] = useState('');
  // false differs from undefined: after arranging, HojeHead draws the focus back to its button,
  // which must not happen on the first render.
  const [arranging, setArranging] = useState<boolean>(); // not yet, now, no longer

  // a task picked in the palette opens once
  useEffect(() => {
    if (!asked) return;
    setOpenRow({ id: asked, picked: true });
    // Closes PriorityView, which would otherwise stand in place of the list with the asked row.
    // undefined and not false, so the focus isn't drawn to the arrange button.
    setArranging(undefined);
    go.taskShown();
  }, [asked, go]);

  const { open, carried, cap } = lists;
  // The stored load counts places; without a finite number the open rows are counted instead.
  const load = Number.isFinite(data.todayLoad) ? data.todayLoad : open.length;
  // Carried tasks wait for the review and can't be ranked, so they are passed to PriorityView
  // separately.
  const rankable = open.filter((t) => !t.carried);
  const choosing = data.choosing ?? [];
  const startArranging = () => {
    // The list with its adjusting row is about to be replaced, and that row shouldn't be open
    // again when it comes back.
    setAdjusting('');
    setArranging(true);
  };

  // steps is set only when there are more rankable rows than places, as with 7 rows on a load of
  // 5. ChooseToday and PriorityView read their tasks only on mount, so their keys change with the
  // set of tasks. PriorityView's ids are sorted for the key: a new order alone keeps its unsaved
  // marks, while a task that comes or goes starts it afresh.
  return (
    <div className="panel-body hoje">
      <HojeHead
        load={load}
        steps={rankable.length > load ? open.length : 0}
        cap={cap}
        doneToday={doneToday}
        peopleWaiting={lists.peopleWaiting}
        now={now}
        arrange={rankable.length > 1 && !arranging ? startArranging : null}
        arranged={arranging === false}
      />
      <MeetingAnchor next={lists.next} minutes={lists.nextMinutes} now={now} join={actions.openMeeting} />
      {(data.pushback ?? []).map((note) => (
        <p className="pushback" key={note.text}>
          <Icon name="deadline" size={14} />
          <span>
            <b>
              <bdi>{note.text}</bdi>
            </b>{' '}
            — {note.message}
          </span>
        </p>
      ))}
      {choosing.length > 0 && (
        <ChooseToday
          key={choosing.map((t) => t.text).join('\n')}
          tasks={choosing}
          room={Number(data.todayRoom)}
          cap={cap}
          found={openRow.picked ? openRow.id : ''}
          choose={async (ids) => {
            // The answer is passed on because ChooseToday unlocks its buttons on false. Only a
            // success closes the arranging.
            const chosen = await actions.chooseToday(ids);
            if (chosen) setArranging(false);
            return chosen;
          }}
        />
      )}
      <div className="glance-list">
        {load > cap && (
          <p className="glance-note">
            {tr('passou de')} {cap}
            {tr(': na revisão da manhã ficam só')} {cap}.
          </p>
        )}
        {carried.length > 0 && (
          <button type="button" className="carried-line" onClick={review.resume}>
            + {carried.length} {fromWhen(carried)} {tr('esperando você decidir →')}
          </button>
        )}
        {!open.length && !choosing.length && <NothingOpen dump={() => go.show('capture')} />}
        {arranging ? (
          <PriorityView
            key={rankable
              .map((t) => t.id)
              .sort()
              .join('|')}
            tasks={rankable}
            carried={carried}
            save={async (entries) => {
              // If the order wasn't saved the view stays open, with the person's order and marks
              // still in it.
              if (await actions.arrangeToday(entries)) setArranging(false);
            }}
            cancel={() => setArranging(false)}
          />
        ) : (
          <TaskList page={page} lists={lists} openRow={openRow} setOpenRow={setOpenRow} adjusting={adjusting} setAdjusting={setAdjusting} />
        )}
      </div>
      <Sections page={page} lists={lists} now={now} />
      <Tomorrow meetings={(data.tomorrow ?? []).filter((m) => !lists.hiddenIds.has(m.uid))} join={actions.openMeeting} />
    </div>
  );
}

/**
 * Shown only when neither open tasks nor tasks to choose from exist.
 */
function NothingOpen({ dump }: { dump(): void }) {
  return (
    <div className="nothing">
      <p>{tr('Nada em aberto. Você não precisa procurar trabalho aqui.')}</p>
      <button type="button" className="btn accent hoje-dump" onClick={dump}>
        <Icon name="pen" /> {tr('despejar o que está na cabeça')}
      </button>
    </div>
  );
}

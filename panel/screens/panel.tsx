/** The panel's frame: what takes it over, else the tabs and the screen of the chosen one. */
import { useEffect, useRef } from 'react';
import { localDayKey } from '../page/day-texts.ts';
import type { Lists } from '../page/derive.ts';
import type { Look } from '../page/look.ts';
import { reviewIndex, reviewWaits } from '../page/morning-review.ts';
import type { Page } from '../page/page.ts';
import type { View } from '../page/routes.ts';
import { useValue } from '../page/state.ts';
import { takesFocus } from '../page/takes-focus.ts';
import { SettingsView } from './ajustes/settings-view.tsx';
import { Boundary } from './boundary.tsx';
import { CaptureView } from './despejar/capture-view.tsx';
import { SprintView } from './foco/sprint-view.tsx';
import { HojeView } from './hoje/hoje-view.tsx';
import { CommandPalette } from './paleta/command-palette.tsx';
import { StartGate } from './portao/start-gate.tsx';
import { TriageView } from './revisao-manha/triage-view.tsx';
import { CommitmentReviewView } from './revisar/commitment-review-view.tsx';
import { Tabs } from './tabs.tsx';

/**
 * Panel and Screen take the same props. Panel settles what fills the frame, and Screen settles
 * which tab's content stands inside it.
 */
interface ScreenProps {
  page: Page;
  look: Look;
  lists: Lists;
}

export function Panel({ page, look, lists }: ScreenProps) {
  const { palette, view } = useValue(page.place);
  const cursor = useValue(page.review);
  const { block } = useValue(page.focus);
  const { carried, inbox, reviews } = lists;
  // The review branch reads carried[index] with a non-null assertion, so this index must point at
  // an existing task whenever the review is shown.
  const index = reviewIndex(cursor, carried);
  // at midnight somebody may be in the middle of a sentence: the review waits until they leave the tab
  const standing = useRef<View>(undefined);
  // standing holds the tab of the last committed render, so this is true only for somebody who was
  // already there. If the review starts to wait while 'capture' is open, 'capture' stays; going
  // from 'now' to 'capture' while it waits shows the review instead.
  const atWork = view !== 'now' && view === standing.current;
  // The order is the priority: a focus block beats a waiting review, and the review beats the
  // tabs.
  const fills = block ? 'focus' : reviewWaits(cursor, carried) && !atWork ? 'review' : 'tabs';
  // Runs after the commit, so the render above still compares with the previous tab. It is cleared
  // while focus or review fills the panel; a review that waits when a block ends therefore comes
  // up even over the same tab.
  useEffect(() => {
    standing.current = fills === 'tabs' ? view : undefined;
  }, [fills, view]);

  // the button that led here may be gone
  const panel = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: looks again whenever something else fills the panel
  useEffect(() => takesFocus(panel.current), [fills, block?.finished]);

  return (
    <section className="panel" data-theme={look.theme} tabIndex={-1} ref={panel}>
      <Boundary key={fills}>
        {fills === 'focus' && <SprintView block={block!} controls={page.focus} />}
        {fills === 'review' && (
          <TriageView task={carried[index]!} index={index} count={carried.length} act={page.review.decide} later={page.review.later} />
        )}
        {fills === 'tabs' && (
          <>
            <Tabs page={page} badge={inbox.length + reviews.length} />
            <Boundary key={view}>
              <Screen page={page} look={look} lists={lists} />
            </Boundary>
          </>
        )}
      </Boundary>
      {palette && <CommandPalette page={page} lists={lists} />}
    </section>
  );
}

/**
 * The views are tested in turn, and whatever is left ends at the day's list, with the gate before
 * it.
 */
function Screen({ page, look, lists }: ScreenProps) {
  const { go, place, store, tweaks, preferences } = page;
  const { data } = useValue(store);
  const { now } = useValue(page.clock);
  const { view, area } = useValue(place);
  const chosen = useValue(preferences);
  const { skippedDay } = useValue(page.gate);

  if (view === 'capture') return <CaptureView page={page} />;
  if (view === 'commitments') return <CommitmentReviewView page={page} lists={lists} />;
  if (view === 'settings')
    return (
      <SettingsView
        area={area}
        show={go.showArea}
        calendarIssues={data.calendarIssues ?? []}
        appVersion={data.appVersion}
        look={look}
        preferences={chosen}
        choosePet={preferences.choosePet}
        chooseBalloon={preferences.chooseBalloon}
        setTips={preferences.setTips}
        tweaks={tweaks.get()}
        setTweaks={tweaks.set}
      />
    );
  // All three conditions must hold for the gate. The skip is compared by local day key, so it
  // counts for one day only: when the clock reaches the next day the keys differ and the gate can
  // stand again.
  if (data.planningMode === 'daily-dump' && !data.capturedToday && skippedDay !== localDayKey(now))
    return <StartGate parked={lists.parked.length} dump={() => go.show('capture')} skip={page.gate.skip} />;
  return <HojeView page={page} lists={lists} />;
}

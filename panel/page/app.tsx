/** The root: hands the page's state to the panel and to the pet beside it. */
import { type CSSProperties, useMemo } from 'react';
import { Companion } from '../companion/companion.tsx';
import { AccessibilityDisclosure } from '../screens/acessibilidade/accessibility-disclosure.tsx';
import { Panel } from '../screens/panel.tsx';
import { ToastView } from '../screens/toast-view.tsx';
import type { CompanionProps } from './companion-props.ts';
import { fromWhen } from './day-texts.ts';
import { bandOf, derive, moodOf } from './derive.ts';
import { useDuties, usePushes } from './duties.ts';
import { MOBILE } from './globals.ts';
import { lookOf } from './look.ts';
import { reviewIndex, reviewWaits } from './morning-review.ts';
import type { Page } from './page.ts';
import { answerDisclosure } from './phone.ts';
import { useValue } from './state.ts';

/**
 * All the hooks stand before the first condition, since React needs them in the same order at each
 * render. A new one belongs up here too, not beside the markup that uses it.
 */
export function App({ page }: { page: Page }) {
  const { actions, focus, go, notices, toast } = page;
  const day = useValue(page.store);
  const place = useValue(page.place);
  const tweaks = useValue(page.tweaks);
  const preferences = useValue(page.preferences);
  const cursor = useValue(page.review);
  const said = useValue(notices);
  const { now } = useValue(page.clock);
  const { block } = useValue(focus);
  const { burst, cheer } = useValue(page.joy);
  const { busy, corrected } = useValue(page.inbox);
  const look = lookOf(preferences, tweaks);
  // Derived again only when the record, the time or the corrections change. The clock sets a new
  // `now` at each tick, so this also runs every 15 or 30 seconds while the page is visible.
  const lists = useMemo(() => derive(day, now, corrected), [day, now, corrected]);
  const layout = usePushes(page);
  useDuties(page, look);

  // Used twice below: on the phone it moves the pet away, elsewhere it feeds `reviewLeft`. With 5
  // tasks carried over and the review at index 2, 3 are left.
  const reviewing = reviewWaits(cursor, lists.carried);
  const health = notices.health(day.data.health);
  // `children` and `toast` are left out because the markup below passes them. `update` is null
  // without a version or once it was put off, but an installation that is running shows in either
  // case.
  const companion: Omit<CompanionProps, 'children' | 'toast'> = {
    mobile: MOBILE,
    away: MOBILE && (reviewing || place.view !== 'now'),
    choice: preferences.pet,
    kind: look.kind,
    pet3d: look.pet3d,
    accent: look.accent,
    layout,
    mood: moodOf(block, cheer, lists.open.length),
    band: bandOf(block, lists),
    burst,
    reward: tweaks.reward,
    crackle: tweaks.crackle,
    ringMic: tweaks.ringMic,
    data: day.data,
    now,
    openCount: lists.open.length,
    doneToday: day.doneToday,
    next: lists.next,
    nextMinutes: lists.nextMinutes,
    meetingNear: lists.meetingNear,
    inbox: lists.inbox,
    inboxBusy: busy,
    full: lists.full,
    cap: lists.cap,
    // the phone's panel already shows the review itself
    reviewLeft: !MOBILE && reviewing ? lists.carried.length - reviewIndex(cursor, lists.carried) : 0,
    leftFrom: fromWhen(lists.carried),
    focus: block,
    tour: said.tour,
    leader: preferences.leader,
    update: said.installing || (said.version && !said.updatePutOff) ? { version: said.version ?? '', installing: said.installing } : null,
    health,
    nudge: said.nudge,
    open: place.open,
    speech: page.speech,
    go,
    say: toast.offerNotice,
    adopt: page.store.adopt,
    refresh: actions.refresh,
    openMeeting: actions.openMeeting,
    toggleFocus: focus.toggle,
    decideInbox: page.inbox.decide,
    // Every choice is passed on; only "return" also brings up the "now" view.
    answerNudge(choice) {
      notices.answerNudge(choice);
      if (choice === 'return') go.show('now');
    },
    setTour: notices.setTour,
    endTour: notices.endTour,
    installUpdate: notices.install,
    putOffUpdate: notices.putOffUpdate,
    // Does nothing when no health issue is shown, as there is no id to dismiss.
    dismissHealth: () => health && notices.dismissHealth(health.id),
  };

  // The panel exists only while `place.open` holds, so what its components keep in their own state
  // is lost on closing; what must last belongs in `page`. The toast goes to the companion and not
  // into the panel, so an undo offer can outlive it.
  return (
    <div
      className={preferences.tips && !MOBILE ? 'desktop tips' : 'desktop'}
      data-theme={look.theme}
      data-pet-theme={look.follows ? preferences.pet : 'classic'}
      style={{ '--gold': look.accent } as CSSProperties}
    >
      <Companion {...companion} toast={<ToastView toast={toast} />}>
        {place.open && <Panel page={page} look={look} lists={lists} />}
      </Companion>
      {place.disclosure && <AccessibilityDisclosure onAnswer={(ok) => answerDisclosure(page, ok)} />}
    </div>
  );
}

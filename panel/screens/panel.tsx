/** The panel's frame: what takes it over, else the tabs and the screen of the chosen one. */
import { Icon, type IconName } from '../icons/icon.tsx';
import { countUse, localDayKey } from '../page/day-texts.ts';
import type { Lists } from '../page/derive.ts';
import { MOBILE, tr } from '../page/globals.ts';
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

export interface ScreenProps {
  page: Page;
  look: Look;
  lists: Lists;
}

export function Panel(props: ScreenProps) {
  return (
    <section className="panel" data-theme={props.look.theme} tabIndex={-1} ref={takesFocus}>
      <Boundary>
        <Content {...props} />
      </Boundary>
    </section>
  );
}

function Content({ page, look, lists }: ScreenProps) {
  const place = useValue(page.place);
  const cursor = useValue(page.review);
  const { block } = useValue(page.focus);
  const speaking = useValue(page.speech);
  const index = reviewIndex(cursor, lists.carried);
  const palette = place.palette && <CommandPalette page={page} tasks={lists.open} />;

  if (block)
    return (
      <>
        <SprintView block={block} controls={page.focus} />
        {palette}
      </>
    );
  // what somebody is saying comes first
  if (reviewWaits(cursor, lists.carried) && (speaking.phase !== 'recording' || speaking.overPet))
    return (
      <>
        <TriageView
          task={lists.carried[index]!}
          index={index}
          count={lists.carried.length}
          act={page.review.decide}
          later={page.review.later}
        />
        {palette}
      </>
    );
  return (
    <>
      <Tabs page={page} badge={lists.inbox.length + lists.reviews.length} />
      <Boundary key={place.view}>
        <Screen page={page} look={look} lists={lists} />
      </Boundary>
      {palette}
    </>
  );
}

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
        asked={area}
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
  if (data.planningMode === 'daily-dump' && !data.capturedToday && skippedDay !== localDayKey(now))
    return <StartGate parked={lists.parked.length} dump={() => go.show('capture')} skip={page.gate.skip} />;
  return <HojeView page={page} lists={lists} />;
}

function Tabs({ page, badge }: { page: Page; badge: number }) {
  const { go, place } = page;
  const { view, area } = useValue(place);
  const help = view === 'settings' && area.what === 'help';
  const settings = view === 'settings' && !help;
  const tab = (to: View, count: string) => () => {
    countUse(count);
    go.show(to);
  };
  const current = (on: boolean) => ({ className: on ? 'on' : undefined, 'aria-current': on ? ('page' as const) : undefined });

  return (
    <nav className="modes">
      <button type="button" {...current(view === 'now')} data-tip={tr('hoje: sua lista do dia, até 6')} onClick={tab('now', 'tab_hoje')}>
        <Icon name="home" size={19} />
        {tr('Hoje')}
      </button>
      <button
        type="button"
        {...current(view === 'capture')}
        data-tip={tr('esvazia a cabeça — eu organizo pra você')}
        onClick={tab('capture', 'tab_despejar')}
      >
        <Icon name="pen" size={19} />
        {tr('Despejar')}
      </button>
      <button
        type="button"
        {...current(view === 'commitments')}
        data-tip={tr('revise o que o Pevanto entendeu das suas conversas')}
        onClick={tab('commitments', 'tab_revisar')}
      >
        <Icon name="review" size={19} />
        {tr('Revisar')}
        {badge > 0 && <span className="review-badge">{badge}</span>}
      </button>
      <button
        type="button"
        {...current(settings)}
        className={settings ? 'gear on' : 'gear'}
        aria-label={tr('ajustes')}
        data-tip={tr('ajustes — calendário, balão, privacidade')}
        data-side="right"
        onClick={() => {
          if (settings) return go.show('now');
          countUse('tab_ajustes');
          go.showArea('menu');
        }}
      >
        <Icon name="gear" size={19} />
        {tr('Ajustes')}
      </button>
      <Tool name="find" label={tr('buscar e atalhos')} tip={tr('buscar e atalhos (Ctrl+K)')} icon="search" act={() => go.palette(true)} />
      <Tool
        name="help-btn"
        label={tr('ajuda e recursos')}
        tip={tr('o que o Pevanto consegue fazer')}
        text="?"
        on={help}
        act={() => go.showArea('help')}
      />
      {!MOBILE && <Tool name="x" label={tr('fechar')} tip={tr('fechar — eu continuo no canto')} text="×" act={go.close} />}
    </nav>
  );
}

interface ToolProps {
  name: string;
  label: string;
  tip: string;
  icon?: IconName;
  text?: string;
  on?: boolean;
  act: () => void;
}
function Tool({ name, label, tip, icon, text, on, act }: ToolProps) {
  return (
    <button type="button" className={`tool ${name}${on ? ' on' : ''}`} aria-label={label} data-tip={tip} data-side="right" onClick={act}>
      {icon ? <Icon name={icon} size={17} /> : text}
    </button>
  );
}

/** The later draft: not a list, but one next step and why it won. */
import './app.css';
import { useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { PetDock, Stage, tweakControls, useCompanionTweaks, useReward } from './companion.tsx';
import { type Block, type OfProject, type OwnStep, type ParkedItem, ZALMIR_DATA } from './data.ts';
import { blockOf, pickStep, URANK } from './day-rules.ts';
import { Icon } from './icons.tsx';
import { type Band, URGENCY_FACE } from './pets.ts';
import { TweakSection, TweaksPanel } from './tweaks-panel.tsx';

type Step = OfProject<OwnStep>;
type View = 'now' | 'day' | 'capture';

/**
 * Read once at load and never changed here. Progress lives in App as two lists of ids, so a reload
 * starts the day afresh.
 */
const TASKS = ZALMIR_DATA.allTasks();
/**
 * The mine flag splits the tasks in two, and the casts on this line and the next rest on that flag
 * alone.
 */
const STEPS = TASKS.filter((task) => task.mine) as Step[];
const PARKED = TASKS.filter((task) => !task.mine) as OfProject<ParkedItem>[];
/**
 * Taken from the seed, so these figures stay put while steps are being done; the count that
 * shrinks is the length of live.
 */
const COUNTS = ZALMIR_DATA.summary();

/**
 * The first text heads a section in Day, the second completes "then …" in Now. Day walks the keys
 * as they stand, so their order here is the order on screen.
 */
const BLOCKS: Record<Block, readonly [label: string, strip: string]> = {
  morning: ['Morning', 'this morning'],
  afternoon: ['Afternoon', 'this afternoon'],
  evening: ['Evening', 'tonight'],
};

function App() {
  const tweaking = useCompanionTweaks();
  const [tweaks] = tweaking;
  const [view, setView] = useState<View>('now');
  const [open, setOpen] = useState(true);
  const [done, setDone] = useState<readonly string[]>([]);
  // Skipping only informs pickStep. A skipped step stays in live, so it still counts as being on
  // the plate and can still appear among the dots of the "then" button.
  const [skipped, setSkipped] = useState<readonly string[]>([]);
  const { burst, cheer, reward } = useReward(1100, 1500);

  // Read afresh on each render. App keeps no clock of its own, so the block of the day moves on
  // only when something else makes it render.
  const now = new Date();
  const block = blockOf(now);
  const live = STEPS.filter((step) => !done.includes(step.id));
  // With nothing picked, the "now" view shows AllDone and the band below falls back to calm.
  const pick = pickStep(live, skipped, block);
  // A demo urgency wins when it is one of the keys of URANK. Otherwise, as with "auto", the band
  // follows the picked step.
  const band = tweaks.urgencyDemo in URANK ? (tweaks.urgencyDemo as Band) : (pick?.urgency ?? 'calm');
  // Shared by the main button and the chips in Day. Chips of finished steps can still be clicked,
  // so this check keeps an id from entering done twice and being rewarded again. There is no way
  // back from done.
  const complete = (id: string) => {
    if (done.includes(id)) return;
    setDone([...done, id]);
    reward();
  };
  const controls = tweakControls(tweaking);
  return (
    <Stage tweaks={tweaks} band={band} now={now}>
      {open && (
        <section className="panel">
          <nav>
            {(['now', 'day', 'capture'] as const).map((name) => (
              <button type="button" key={name} aria-pressed={view === name} onClick={() => setView(name)}>
                {name[0]!.toUpperCase() + name.slice(1)}
              </button>
            ))}
            {done.length > 0 && (
              <span className="streak">
                <Icon name="spark" size={12} /> {done.length}
              </span>
            )}
            <button type="button" className="close" aria-label="close" onClick={() => setOpen(false)}>
              ×
            </button>
          </nav>
          {view === 'now' && !pick && <AllDone />}
          {view === 'now' && pick && (
            <Now
              {...{ pick, block, live }}
              onDone={() => complete(pick.id)}
              onSkip={() => setSkipped([...skipped, pick.id])}
              onDay={() => setView('day')}
            />
          )}
          {view === 'day' && <Day {...{ block, done, complete }} />}
          {view === 'capture' && <Capture onNext={() => setView('now')} />}
        </section>
      )}
      <PetDock tweaks={tweaks} mood={cheer ? 'happy' : URGENCY_FACE[band]} burst={burst} label="toggle" onClick={() => setOpen(!open)} />
      <TweaksPanel title="Tweaks">
        <TweakSection label="The companion" />
        {controls.character}
        {controls.accent}
        {controls.crackle}
        {controls.urgency('Urgency (demo)', [
          ['auto', 'Auto (from task)'],
          ...Object.keys(URANK).map((name) => [name, name[0]!.toUpperCase() + name.slice(1)] as const),
        ])}
        <TweakSection label="Reward" />
        {controls.reward}
        <TweakSection label="Surface" />
        {controls.theme}
      </TweaksPanel>
    </Stage>
  );
}

/**
 * Closes the "now" view when pickStep returns nothing. The parked figure is the seed's own, the
 * same one that Now shows.
 */
const AllDone = () => (
  <div className="rest">
    <span className="ringed">
      <Icon name="check" size={28} />
    </span>
    <h1>That's everything that's yours.</h1>
    <p>{COUNTS.parked} things are parked with other people. Nothing for you to decide right now — rest.</p>
  </div>
);

/**
 * Now keeps no state: pick is the step on show, live still contains it, and the three callbacks
 * change App's state, which then hands down a new pick.
 */
interface NowProps {
  pick: Step;
  block: Block;
  live: readonly Step[];
  onDone: () => void;
  onSkip: () => void;
  onDay: () => void;
}
function Now({ pick, block, live, onDone, onSkip, onDay }: NowProps) {
  // The rest of the current block, without the step on show. The comparison is by identity, so
  // pick has to be the very object held in live. With five others, the button draws three dots but
  // says "5 more", since only the dots are cut to three.
  const then = live.filter((step) => step.block === block && step !== pick);
  return (
    <>
      <p className="plate">
        <b>{live.length}</b> on your plate · <b>{COUNTS.parked}</b> parked & out of your hands
      </p>
      <article className="one">
        <span className="project" style={{ color: pick.tint }}>
          <i style={{ background: pick.tint }} />
          <span>{pick.project}</span>
        </span>
        <small>do this now</small>
        <h1>{pick.text}</h1>
        <p className="why">
          <Icon name={pick.reason} /> {pick.reasonText}
        </p>
        <div className="choices">
          <button type="button" className="main" onClick={onDone}>
            <Icon name="check" /> done
          </button>
          <button type="button" onClick={onSkip}>
            not now
          </button>
        </div>
      </article>
      <button type="button" className="then" onClick={onDay}>
        <span>then {BLOCKS[block][1]}</span>
        {then.length ? (
          <>
            {then.slice(0, 3).map((step) => (
              <i key={step.id} title={step.text} style={{ background: step.tint }} />
            ))}
            {then.length} more
          </>
        ) : (
          "nothing else — you're clear"
        )}
        <Icon name="arrow" />
      </button>
    </>
  );
}

/**
 * Goes through STEPS and not the live ones, so a finished step keeps its place and shows a tick
 * instead of vanishing. The parked list below is for reading only.
 */
function Day({ block, done, complete }: { block: Block; done: readonly string[]; complete: (id: string) => void }) {
  // Opens the parked list and has nothing to do with the panel's own open state. Day unmounts on a
  // change of view, so the list is closed again on return.
  const [open, setOpen] = useState(false);
  return (
    <div className="day">
      <h1>Your day</h1>
      <p>built for you — not by you. Ignore it and it rebuilds tomorrow.</p>
      {(Object.keys(BLOCKS) as Block[]).map((part) => (
        <section key={part} className={part === block ? 'current' : ''}>
          <h2>
            <Icon name={part} /> {part === block && <em>now</em>} {BLOCKS[part][0]}
          </h2>
          {STEPS.filter((step) => step.block === part).map((step) => (
            <button type="button" className="chip" key={step.id} aria-pressed={done.includes(step.id)} onClick={() => complete(step.id)}>
              <span className="box" style={{ background: done.includes(step.id) ? step.tint : '' }}>
                {done.includes(step.id) && <Icon name="check" size={13} />}
              </span>
              <i style={{ background: step.tint }} />
              <span>{step.text}</span>
            </button>
          ))}
        </section>
      ))}
      <button type="button" className="parked" aria-expanded={open} onClick={() => setOpen(!open)}>
        <Icon name="waiting" /> <b>{PARKED.length} parked</b> — waiting on other people {open ? '▾' : '▸'}
      </button>
      {open && (
        <ul>
          {PARKED.map(({ id, tint, text, who, eta }) => (
            <li key={id}>
              <i style={{ background: tint }} />
              <span>{text}</span>
              <small>{eta && eta !== '—' ? `${who} · ${eta}` : who}</small>
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}

/**
 * The number of lines sets the length of the play: one tick for each, then one more that holds the
 * last line before the result.
 */
const SORTING = ['reading your notes…', 'finding the projects…', 'pulling one next step from each…', "parking what's on other people…"];

/** The sorting is played, and ends with the seed's own tasks. */
function Capture({ onNext }: { onNext: () => void }) {
  const [tick, setTick] = useState(-1); // -1 before the start; one past the lines, it is done
  // Each tick sets a single timer for the next one. Ticks 0 to 3 last 520 ms each and tick 4 lasts
  // 350 ms, so the result appears at tick 5, after about 2.4 seconds.
  useEffect(() => {
    // No timer runs before the button is pressed or after the result is up; without the first test
    // the play would start by itself.
    if (tick < 0 || tick > SORTING.length) return;
    const timer = setTimeout(() => setTick(tick + 1), tick < SORTING.length ? 520 : 350);
    // Drops the pending timer when the visitor changes view in the middle. Coming back starts
    // again from -1.
    return () => clearTimeout(timer);
  }, [tick]);

  // This early return has to stay below the hooks, since React needs the same hooks called in the
  // same order on each render.
  if (tick > SORTING.length)
    return (
      <div className="rest">
        <span className="ringed">
          <Icon name="check" size={28} />
        </span>
        <h1>Out of your head.</h1>
        <div className="tallies">
          <span>
            <b className="lit">{COUNTS.projects}</b> projects
          </span>
          <span>
            <b>{COUNTS.mine}</b> your next steps
          </span>
          <span>
            <b>{COUNTS.parked}</b> parked
          </span>
        </div>
        <p>I picked the one that matters most. Everything else is filed — you don't have to hold it.</p>
        <button type="button" className="main" onClick={onNext}>
          see what's next <Icon name="arrow" />
        </button>
      </div>
    );
  // True for ticks 0 to 4, as the return above has taken the later one. It locks the notes and the
  // button, so that a second press can't send the play back to its first line.
  const sorting = tick >= 0;
  return (
    <div className="capture">
      <h1>Empty your head</h1>
      <p>Dump it all — messy, bilingual, half-sentences. You never sort it. I do.</p>
      <div className="dump">
        <textarea aria-label="Your notes" defaultValue={ZALMIR_DATA.RAW_DUMP} spellCheck={false} disabled={sorting} />
        {sorting && (
          <p role="status">
            <i className="spinner" />
            {SORTING[Math.min(tick, SORTING.length - 1)]}
          </p>
        )}
      </div>
      <button type="button" className="main" disabled={sorting} onClick={() => setTick(0)}>
        <Icon name="spark" /> sort it for me
      </button>
      <p className="keys">
        <em>Gemma</em> your key, your notes — they stay yours.
      </p>
    </div>
  );
}

// React gets a div of its own and not the body itself. The body must exist by the time this runs.
createRoot(document.body.appendChild(document.createElement('div'))).render(<App />);

/** The earlier draft: a watch over deadlines, whose companion stirs as the nearest one comes closer. */
import './app.v1.css';
import { type SubmitEvent, useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { PetDock, PixelPet, Stage, tweakControls, useCompanionTweaks, useReward } from './companion.tsx';
import { fmtLeft, parseDue, twoDigits, urgencyBand } from './deadline-rules.ts';
import { type Band, type Face, PET_LIST, PETS } from './pets.ts';
import { TweakSection, TweaksPanel } from './tweaks-panel.tsx';

/**
 * The due field is a moment in milliseconds on the same clock as Date.now, or null for no
 * deadline. An empty cue means there is no trigger to name. The id must be unique, because
 * complete marks whichever tasks carry it.
 */
interface Task {
  id: number;
  cue: string;
  action: string;
  due: number | null;
  done: boolean;
}

/**
 * Gives each band the pet's face and the sentence under the next task. App also uses its keys as
 * the list of demo values it accepts. The three upper bands share one face, so only the sentence
 * tells them apart here.
 */
const BAND_INFO: Record<Band, { face: Face; line: string }> = {
  calm: { face: 'calm', line: "All clear. I'll keep watch." },
  settled: { face: 'calm', line: "We've got time. Easy does it." },
  stirring: { face: 'wide', line: "Something's coming up soon." },
  charged: { face: 'wide', line: "Deadline's close — let's move." },
  imminent: { face: 'wide', line: 'Now. This is the moment.' },
};

/**
 * A function and not a list, so that the deadlines are worked out when App first renders and each
 * App gets task objects of its own.
 */
const seedTasks = (): Task[] => [
  { id: 1, cue: 'my 2pm ends', action: 'send the slide draft', due: parseDue('25m'), done: false },
  { id: 2, cue: '', action: 'reply to the landlord', due: parseDue('3h'), done: false },
  { id: 3, cue: 'I get home tonight', action: 'book the dentist', due: parseDue('1d'), done: false },
];

/**
 * Gives "When my 2pm ends → send the slide draft" for the first seed, and plain "reply to the
 * landlord" for the second, which has no cue.
 */
const phrase = ({ cue, action }: Task) => (cue ? `When ${cue} → ${action}` : action);
/**
 * Nearest deadline first, tasks without one last. Equality is tested first because two nulls would
 * otherwise come to Infinity minus Infinity, which is NaN and no order at all.
 */
const byDue = (a: Task, b: Task) => (a.due === b.due ? 0 : (a.due ?? Infinity) - (b.due ?? Infinity));
/**
 * The loose comparison catches both a missing task and a null deadline, while a due of 0 would
 * still count. Past the deadline the result is negative.
 */
const leftOf = (task: Task | undefined, now: number) => (task?.due == null ? null : task.due - now);

function App() {
  const tweaking = useCompanionTweaks();
  const [tweaks, setTweak] = tweaking;
  const [now, setNow] = useState(Date.now);
  const [open, setOpen] = useState(true);
  // Focus hides the panel and the pet dock together but leaves open alone, so on leaving it the
  // panel comes back as it was.
  const [focus, setFocus] = useState(false);
  const [tasks, setTasks] = useState(seedTasks);
  const { burst, cheer, reward } = useReward(1100, 1400);
  // The one clock for the deadlines. Each second it renders App anew, and the time left, the band
  // and the pet's face all follow from that.
  useEffect(() => {
    const clock = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(clock);
  }, []);

  // filter returns a new array, so sorting it leaves the order of the tasks in state untouched.
  // Its first element is the task that Next shows.
  const live = tasks.filter((task) => !task.done).sort(byDue);
  const next = live[0];
  const left = leftOf(next, now);
  // The choice "live" is not a key of BAND_INFO, so it falls through to the band of the nearest
  // deadline; with no task left, that is the band for null.
  const band = tweaks.urgencyDemo in BAND_INFO ? (tweaks.urgencyDemo as Band) : urgencyBand(left);
  // Copies the finished task instead of changing it. It doesn't ask whether the task was done
  // already; Next gets only live ones and TaskRow disables the box of a finished one.
  const complete = (id: number) => {
    setTasks(tasks.map((task) => (task.id === id ? { ...task, done: true } : task)));
    reward();
  };
  const controls = tweakControls(tweaking);
  return (
    <Stage tweaks={tweaks} band={band} now={new Date(now)}>
      {focus && <FocusView pet={tweaks.character} onLeave={() => setFocus(false)} />}
      {!focus && open && (
        <section className="panel">
          <Header count={tasks.length - live.length} totem={tweaks.gamify !== 'subtle'} onClose={() => setOpen(false)} />
          <Next task={next} now={now} line={BAND_INFO[band].line} onDone={complete} />
          <Lists {...{ tasks, live, now, complete }} onAdd={(task) => setTasks([...tasks, task])} />
          <footer>
            <button type="button" className="outlined" onClick={() => setFocus(true)}>
              ▶ focus 25:00
            </button>
            <button type="button" aria-label="theme" onClick={() => setTweak('theme', tweaks.theme === 'dark' ? 'light' : 'dark')}>
              {tweaks.theme === 'dark' ? '☾' : '☀'}
            </button>
          </footer>
          <div className="picker">
            be:
            {PET_LIST.map((key) => (
              <button type="button" key={key} aria-pressed={key === tweaks.character} onClick={() => setTweak('character', key)}>
                {PETS[key]!.label}
              </button>
            ))}
          </div>
        </section>
      )}
      {!focus && (
        <>
          {!open && ['stirring', 'charged', 'imminent'].includes(band) && (
            <p className="bubble">
              <b>{fmtLeft(left)}</b> {next && phrase(next)}
            </p>
          )}
          <PetDock
            tweaks={tweaks}
            mood={cheer ? 'happy' : BAND_INFO[band].face}
            burst={burst}
            label="toggle companion"
            onClick={() => setOpen(!open)}
          />
        </>
      )}
      <TweaksPanel title="Tweaks">
        <TweakSection label="The companion" />
        {controls.character}
        {controls.accent}
        {controls.crackle}
        <TweakSection label="Urgency (demo the ramp)" />
        {controls.urgency('Energy state', [
          ['live', 'Live (from deadline)'],
          ['calm', 'Calm'],
          ['stirring', 'Stirring'],
          ['charged', 'Charged'],
          ['imminent', 'Imminent'],
        ])}
        <TweakSection label="Reward & game layer" />
        {controls.gamify}
        {controls.reward}
        <TweakSection label="Surface" />
        {controls.theme}
      </TweaksPanel>
    </Stage>
  );
}

/** Nothing resets a count here, so that the three are one. */
const Header = ({ count, totem, onClose }: { count: number; totem: boolean; onClose: () => void }) => (
  <header>
    {totem && <Totem streak={count} />}
    {['streak', 'today', 'total'].map((label) => (
      <span className="counter" key={label}>
        <b>{count}</b> {label}
      </span>
    ))}
    <button type="button" className="close" aria-label="close" onClick={onClose}>
      ×
    </button>
  </header>
);

/**
 * Places run from 8 down to 1, so a streak of 3 lights the last three. Beyond 8 the column is
 * simply full, and only the title still tells the number.
 */
const Totem = ({ streak }: { streak: number }) => (
  <div className="totem" title={`${streak} done — your column`}>
    {[8, 7, 6, 5, 4, 3, 2, 1].map((place) => (
      <i key={place} className={place <= streak ? 'lit' : ''} />
    ))}
  </div>
);

/**
 * App passes the first of its live tasks, which is undefined once the list is empty; that case
 * gets the restful text and no button.
 */
function Next({ task, now, line, onDone }: { task: Task | undefined; now: number; line: string; onDone: (id: number) => void }) {
  if (!task)
    return (
      <article className="next">
        <h1>Nothing pressing.</h1>
        <p>Column's holding. Rest, or add the next thing.</p>
      </article>
    );
  // With a task certain by now, null can only mean that it has no deadline.
  const left = leftOf(task, now);
  return (
    <article className="next">
      <small>NEXT — one thing</small>
      <h1>
        {task.cue && (
          <>
            <span>When {task.cue}</span> →{' '}
          </>
        )}
        {task.action}
      </h1>
      <div className="row">
        <time className={`u-${urgencyBand(left)}`}>{left === null ? 'no deadline' : fmtLeft(left)}</time>
        <button type="button" className="main" onClick={() => onDone(task.id)}>
          done ✓
        </button>
      </div>
      <p>{line}</p>
    </article>
  );
}

/**
 * live is the unfinished part of tasks, already sorted by App. Lists works out the finished ones
 * itself, and they keep the order in which they were added.
 */
interface ListsProps {
  tasks: Task[];
  live: Task[];
  now: number;
  complete: (id: number) => void;
  onAdd: (task: Task) => void;
}
function Lists({ tasks, live, now, complete, onAdd }: ListsProps) {
  const [tab, setTab] = useState('watch');
  const done = tasks.filter((task) => task.done);
  // The keys serve both as buttons and as values of tab. With nothing done yet the last part
  // spreads the number 0, which adds no key, so the "done" tab appears with the first finished
  // task.
  const tabs = { watch: `watch (${live.length})`, add: '+ add', ...(done.length && { done: `done (${done.length})` }) };
  // Returns to the watch list, where the new task now stands in its place by deadline. Leaving the
  // tab also unmounts the form, which empties it.
  const add = (task: Task) => {
    onAdd(task);
    setTab('watch');
  };
  return (
    <>
      <nav>
        {Object.entries(tabs).map(([key, label]) => (
          <button type="button" key={key} aria-pressed={tab === key} onClick={() => setTab(key)}>
            {label}
          </button>
        ))}
      </nav>
      {tab === 'add' ? (
        <AddForm onAdd={add} />
      ) : (
        <ul>
          {(tab === 'done' ? done : live).map((task) => (
            <TaskRow key={task.id} task={task} left={leftOf(task, now)} onDone={complete} />
          ))}
          {tab === 'watch' && !live.length && <li>All clear ✦</li>}
        </ul>
      )}
    </>
  );
}

/**
 * Serves both lists. A finished task has its box disabled, and a task without a deadline leaves
 * the time element empty.
 */
const TaskRow = ({ task, left, onDone }: { task: Task; left: number | null; onDone: (id: number) => void }) => (
  <li className={task.done ? 'is-done' : ''}>
    <button type="button" className="box" aria-label="mark done" disabled={task.done} onClick={() => onDone(task.id)}>
      {task.done && '✓'}
    </button>
    <span>{phrase(task)}</span>
    <time className={`u-${urgencyBand(left)}`}>{left !== null && fmtLeft(left)}</time>
  </li>
);

function AddForm({ onAdd }: { onAdd: (task: Task) => void }) {
  const add = (event: SubmitEvent<HTMLFormElement>) => {
    // Otherwise the browser would submit the form itself and load a page anew, losing tasks that
    // are held only in memory.
    event.preventDefault();
    // The names asked for must match those of the inputs: a missing field gives null, which String
    // turns into the word "null". It has to be read during the event, as currentTarget is cleared
    // afterwards.
    const field = (name: string) => String(new FormData(event.currentTarget).get(name));
    const action = field('action').trim();
    // A blank action adds nothing and leaves the form open. The id is the clock in milliseconds,
    // far from the seeds' 1 to 3.
    if (action) onAdd({ id: Date.now(), cue: field('cue').trim(), action, due: parseDue(field('due')), done: false });
  };
  return (
    <form onSubmit={add}>
      <label>
        When <input name="cue" placeholder="my 2pm ends  (a real trigger — optional)" />
      </label>
      <label>
        I'll <input name="action" placeholder="send the slide draft" />
      </label>
      <div className="row">
        <input name="due" aria-label="time limit" defaultValue="+2h" placeholder="+2h" />
        <button type="submit" className="main">
          add to the watch
        </button>
      </div>
    </form>
  );
}

/**
 * In seconds: 1500.
 */
const SPRINT = 25 * 60;
/**
 * Mounted afresh each time focus begins, so a sprint starts from the full 25 minutes; leaving
 * unmounts it and forgets the time spent.
 */
function FocusView({ pet, onLeave }: { pet: string; onLeave: () => void }) {
  const [left, setLeft] = useState(SPRINT);
  useEffect(() => {
    // The end is fixed once and the rest is measured against the clock, so late or skipped
    // interval ticks don't add up to a slow countdown.
    const end = Date.now() + SPRINT * 1000;
    // Held at 0 once the end has passed; the view then stays until the visitor leaves. With 90
    // seconds left, the display is given 1 minute and 30 seconds.
    const countdown = setInterval(() => setLeft(Math.max(0, Math.round((end - Date.now()) / 1000))), 1000);
    return () => clearInterval(countdown);
  }, []);
  return (
    <section className="sprint">
      <PixelPet pet={pet} mood="focus" px={9} />
      <time>
        {twoDigits(Math.floor(left / 60))}:{twoDigits(left % 60)}
      </time>
      <p>in the field · stay with me</p>
      <progress value={SPRINT - left} max={SPRINT} />
      <button type="button" onClick={onLeave}>
        leave the field
      </button>
    </section>
  );
}

// Appending the div needs document.body, so the script must run once the body exists.
createRoot(document.body.appendChild(document.createElement('div'))).render(<App />);

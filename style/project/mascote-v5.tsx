/** Finished tasks make the mascot's ring jump, until it flies away and leaves a small star of plasma. */
import './mascote-v5.css';
import { useEffect } from 'react';
import { createRoot } from 'react-dom/client';
import { paintRows } from './mascot/card.ts';
import { FACES_64, WOW_64 } from './mascot/faces.ts';
import { blankGrid, type Rows, toRows } from './mascot/grid.ts';
import { PALETTES } from './mascot/palettes.ts';
import { buildSky } from './mascot/stars.ts';
import { gen64Parts } from './mascot/styles.ts';
import { EXTRA, FACE_PAL_GOLD, FACE_PAL_PLASMA, PAL_PLASMA, SEED_TASKS, type Task } from './plasma-data.ts';
import { TweakColor, TweakSection, TweakSlider, TweaksPanel, useTweaks } from './tweaks-panel.tsx';

/**
 * The usual faces plus one for strong reactions; `blinkLoop` starts no blink while it shows.
 */
const FACES = { ...FACES_64, wow: WOW_64 };
const PAL_GOLD = PALETTES.dourado.p64;
const RESTING = 'respirando · esperando você marcar algo';
const TITLE = 'PEVANTO · 64-bit';

document.body.innerHTML = `
  <div class="stars" aria-hidden="true"></div>
  <div class="banner" role="status"></div>
  <header data-screen-label="Cabeçalho">
    <h1>PEVANTO ✦ conspiração de plasma</h1>
    <p>Cada tarefa concluída faz o anel <b>pular</b> — e quanto mais você marca, mais alto ele salta. Complete o suficiente e o anel se solta: o Pevanto satura de plasma e tudo muda.</p>
    <button class="main restart">↺ recomeçar o dia</button>
  </header>
  <main>
    <section class="card" data-screen-label="Palco do mascote">
      <h2 class="title">${TITLE}</h2>
      <p class="meta">${RESTING}</p>
      <div class="stage">
        <i class="aura"></i><i class="floor"></i>
        <div class="mascot"><div class="rig"><canvas class="ring"></canvas><canvas class="planet"></canvas><canvas class="ring"></canvas></div></div>
      </div>
      <p class="gauge">carga de plasma <output class="count"></output></p>
      <div class="bar"><i class="fill"></i><span class="ticks"></span></div>
    </section>
    <section class="card" data-screen-label="Tarefas do dia">
      <h2>HOJE · sábado tranquilo</h2>
      <p>Foque no que importa. Marque uma tarefa pra dar energia ao Pevanto.</p>
      <div class="tasks"></div>
      <button class="new">+ nova tarefa</button>
    </section>
  </main>`;

const part = <T extends HTMLElement = HTMLElement>(name: string) => document.querySelector<T>(`.${name}`)!;
/**
 * Document order decides which is which: the canvas before the planet is the back half, the one
 * after it the front half.
 */
const [ringBack, ringFront] = document.querySelectorAll<HTMLCanvasElement>('.ring') as unknown as [HTMLCanvasElement, HTMLCanvasElement];
const rig = part('rig');

/**
 * What `render` draws from. `blinking` sits beside `expr` so that a blink can end without having
 * lost the expression.
 */
const STATE = { deg: -17, expr: 'calm' as keyof typeof FACES, blinking: false, pal: PAL_GOLD, facePal: FACE_PAL_GOLD, hideRing: false };
/**
 * Jump heights are in pixels; `threshold` is how many finished tasks set the ring loose. The
 * tweaks panel overwrites all three.
 */
const TUNE = { jumpBase: 26, jumpStep: 16, threshold: 5 };
/**
 * The colours a new day starts with. A palette chosen during the plasma phase waits here until
 * then.
 */
let basePal = PAL_GOLD;
let tasks: Task[] = [];
let conspiracy = false;

/** What is still to happen today; a new day forgets it. */
const timers: Partial<Record<'face' | 'meta' | 'switch' | 'shake' | 'banner' | 'pulse', ReturnType<typeof setTimeout>>> = {};
/**
 * Holds one pending timer a name, and a new call replaces the old one. Two tasks ticked within
 * 1100 ms thus keep the happy face until 1100 ms after the second.
 */
function later(name: keyof typeof timers, ms: number, then: () => void): void {
  clearTimeout(timers[name]);
  timers[name] = setTimeout(then, ms);
}

/**
 * Redraws all three canvases from STATE, so callers change STATE first and then call this.
 */
function render(): void {
  const layers = gen64Parts(STATE.deg);
  // A hidden ring is painted as empty rows of the same size, which replaces the old picture
  // instead of leaving it standing.
  const ring = (rows: Rows) => (STATE.hideRing ? toRows(blankGrid(layers.W, layers.H)) : rows);
  paintRows(ringBack, [ring(layers.ringBack), STATE.pal]);
  paintRows(
    part<HTMLCanvasElement>('planet'),
    [layers.planet, STATE.pal],
    [FACES[STATE.blinking ? 'blink' : STATE.expr], STATE.facePal, 30, 30],
  );
  paintRows(ringFront, [ring(layers.ringFront), STATE.pal]);
}

function look(expr: keyof typeof FACES): void {
  STATE.expr = expr;
  render();
}

const doneCount = () => tasks.filter((task) => task.done).length;

/**
 * Builds all rows anew. Each click handler keeps the task object itself, so `toggleTask` changes
 * the entry in `tasks`.
 */
function renderTasks(): void {
  part('tasks').replaceChildren(
    ...tasks.map((task) => {
      const row = document.createElement('button');
      row.className = 'task';
      row.style.setProperty('--tint', task.tint);
      row.innerHTML = `<i>✓</i><span>${task.text}<small><b>◈ ${task.tag}</b> ${task.box}</small></span><em class="${task.urg}">${task.urg === 'charged' ? 'carregada' : 'latente'}</em>`;
      row.ariaPressed = String(task.done);
      row.onclick = () => toggleTask(task, row);
      return row;
    }),
  );
}

function toggleTask(task: Task, row: HTMLElement): void {
  // Once the ring is loose, the list is frozen until `newDay`.
  if (conspiracy) return;
  task.done = !task.done;
  row.ariaPressed = String(task.done);
  // The count already includes this click. Only ticking can set the ring loose, not unticking,
  // even if a lowered threshold leaves enough tasks done.
  if (doneCount() >= TUNE.threshold && task.done) triggerConspiracy();
  else if (task.done) completeReaction(doneCount());
  // Comes last because `triggerConspiracy` sets the flag that turns the count into SATURADO.
  updateCharge();
}

function updateCharge(): void {
  const combo = doneCount();
  // Three of five gives 60%. The cap matters when the threshold is lowered beneath the number
  // already done.
  part('fill').style.width = `${Math.min(100, (combo / TUNE.threshold) * 100)}%`;
  part('count').textContent = conspiracy ? 'SATURADO' : `${combo} / ${TUNE.threshold}`;
}

function buildTicks(): void {
  // Marks only the inner borders: a threshold of 5 gives four ticks, at 20, 40, 60 and 80%.
  const tick = (_: unknown, i: number) => `<i style="left: ${((i + 1) / TUNE.threshold) * 100}%"></i>`;
  part('ticks').innerHTML = Array.from({ length: TUNE.threshold - 1 }, tick).join('');
}

function flashMeta(text: string): void {
  part('meta').textContent = text;
  later('meta', 1400, () => {
    // This timer may still be pending when the ring breaks loose; the check keeps it from
    // overwriting the plasma text.
    if (!conspiracy) part('meta').textContent = `respirando · ${doneCount()} de ${tasks.length} feitas`;
  });
}

/** Steps of a movement: when, how far down, and what else. */
const steps = (...list: [offset: number, down: number, more?: string, opacity?: number][]) =>
  list.map(([offset, down, more = '', opacity = 1]) => ({ offset, opacity, transform: `translateY(${down}px) ${more}` }));

function completeReaction(combo: number): void {
  // Grows with each finished task: 26, 42, 58 and 74px for the first four at the default tuning.
  const amp = TUNE.jumpBase + (combo - 1) * TUNE.jumpStep;
  ringJump(amp, combo / TUNE.threshold);
  // The body rises by 0.28 of the ring's jump, about 7px for 26. The ring canvases sit inside the
  // rig, so this movement adds to their own.
  const squash = steps([0, 0, 'scaleY(1)'], [0.35, -0.28 * amp, 'scaleY(1.04)'], [0.7, 3, 'scaleY(0.96)'], [1, 0, 'scaleY(1)']);
  rig.animate(squash, { duration: 780, easing: 'cubic-bezier(0.34, 1.5, 0.5, 1)' });
  // The stronger face comes one task before saturation, at the fourth of five.
  look(combo >= TUNE.threshold - 1 ? 'wow' : 'happy');
  flashMeta(`anel +${Math.round(amp)}px · combo ${combo}`);
  later('face', 1100, () => look('calm'));
}

function ringJump(amp: number, intensity: number): void {
  // Between 3 and 12 degrees: the first of five tasks turns the ring by 4.8. The side is drawn
  // once for both halves, which would otherwise tilt apart.
  const turn = (3 + 9 * intensity) * (Math.random() < 0.5 ? 1 : -1);
  const rest = 'rotate(0deg) scaleX(1)';
  const jump = steps(
    [0, 0, rest],
    [0.38, -amp, `rotate(${turn}deg) scaleX(${1 + 0.1 * intensity})`],
    [0.72, 4, `rotate(${-0.3 * turn}deg) scaleX(1)`],
    [1, 0, rest],
  );
  for (const ring of [ringBack, ringFront]) ring.animate(jump, { duration: 980, easing: 'cubic-bezier(0.28, 1.3, 0.5, 1)' });
}

/**
 * The flag goes up first, so that clicks and pending text updates stop at once; the colours change
 * only later, in `turnToPlasma`.
 */
function triggerConspiracy(): void {
  conspiracy = true;
  // Otherwise the calm face left over from the previous task would replace this one.
  clearTimeout(timers.face);
  look('wow');
  [ringFront, ringBack].forEach((ring, i) => {
    // The front half turns to the right and the back half to the left, so the ring comes apart as
    // it rises.
    const side = i ? -1 : 1;
    const flight = steps(
      [0, 0, 'rotate(0deg) scale(1)'],
      [0.3, -70, `rotate(${side * 10}deg) scale(1.15)`],
      [1, -260, `rotate(${side * 40}deg) scale(1.5)`, 0],
    );
    // `forwards` holds the last step, fully transparent, after the flight ends. It stays in force
    // until `newDay` cancels it.
    ring.animate(flight, { duration: 1100, easing: 'cubic-bezier(0.4, 0, 0.2, 1)', fill: 'forwards' });
  });
  const recoil = steps([0, 0, 'scaleY(1)'], [0.25, 14, 'scaleY(0.9)'], [0.55, -8, 'scaleY(1.05)'], [1, 0, 'scaleY(1)']);
  rig.animate(recoil, { duration: 900, easing: 'cubic-bezier(0.34, 1.4, 0.5, 1)' });
  // At 620 ms the flight of 1100 ms is still under way; the colours switch then and the ring
  // canvases go blank.
  later('switch', 620, turnToPlasma);
}

function turnToPlasma(): void {
  // `expr` stays at wow, so the plasma star does not start to blink.
  Object.assign(STATE, { pal: PAL_PLASMA, facePal: FACE_PAL_PLASMA, hideRing: true });
  render();
  const page = document.documentElement.classList;
  // `shake` goes after 500 ms and `news` after 3400 ms, while `charged` stays until `newDay`.
  page.add('charged', 'shake', 'news');
  part('banner').textContent = '⚡ CONSPIRAÇÃO DE PLASMA — o anel se soltou ⚡';
  later('shake', 500, () => page.remove('shake'));
  later('banner', 3400, () => page.remove('news'));
  plasmaSky(true);
  part('title').textContent = 'PEVANTO · plasma puro';
  part('meta').textContent = 'o anel se foi. O Pevanto virou uma estrela pequena.';
  later('pulse', 1700, pulse);
}

/**
 * Each beat lasts 1600 ms and schedules the next after 1700, leaving a short rest. The chain has
 * no end of its own; `newDay` breaks it by clearing the pulse timer.
 */
function pulse(): void {
  const beat = { duration: 1600, easing: 'ease-in-out' };
  part('aura').animate({ opacity: [0.55, 1, 0.55] }, beat);
  rig.animate(steps([0, 0], [0.5, -3], [1, 0]), beat);
  later('pulse', 1700, pulse);
}

/**
 * Restyles the stars that are already there, so `buildSky` must have run. Each star draws its own
 * colour and, at 0.6 to 1.8 s, its own pace.
 */
function plasmaSky(on: boolean): void {
  for (const star of part('stars').querySelectorAll('i')) {
    star.style.background = on ? (Math.random() < 0.5 ? '#7a4fff' : '#38c6ff') : '#efe9ff';
    star.style.animationDuration = on ? `${0.6 + Math.random() * 1.2}s` : '4s';
  }
}

function newDay(): void {
  // Stops everything scheduled through `later`. The blink timers are not kept there, so blinking
  // carries on across days.
  Object.values(timers).forEach(clearTimeout);
  conspiracy = false;
  // Copies the seeds, because ticking writes to the task object; without this the next day would
  // begin with tasks already done.
  tasks = SEED_TASKS.map((task) => ({ ...task }));
  // The tilt is not reset, as it belongs to the tweaks rather than to the day.
  Object.assign(STATE, { expr: 'calm', pal: basePal, facePal: FACE_PAL_GOLD, hideRing: false });
  document.documentElement.classList.remove('charged', 'shake', 'news');
  part('title').textContent = TITLE;
  part('meta').textContent = RESTING;
  // Needed for the flight above all: its held last step would keep the freshly painted ring
  // invisible.
  for (const moving of [ringBack, ringFront, part('aura')].flatMap((layer) => layer.getAnimations())) moving.cancel();
  plasmaSky(false);
  render();
  renderTasks();
  updateCharge();
}

/**
 * Waits 2.6 to 5.6 seconds, shuts the eyes for 130 ms and starts over. It plans the next round
 * even when a blink was skipped, so the loop survives the wow face.
 */
function blinkLoop(): void {
  const blinking = (on: boolean) => {
    STATE.blinking = on;
    render();
  };
  setTimeout(
    () => {
      if (STATE.expr !== 'wow') blinking(true);
      setTimeout(() => {
        // Skips the redraw if no blink was begun.
        if (STATE.blinking) blinking(false);
        blinkLoop();
      }, 130);
    },
    2600 + Math.random() * 3000,
  );
}

part('restart').onclick = newDay;
part('new').onclick = () => {
  if (conspiracy) return;
  const extra = EXTRA[Math.floor(Math.random() * EXTRA.length)]!;
  // New tasks start undone, and the gauge counts against the threshold rather than the list's
  // length, so it needs no update here.
  tasks.push({ ...extra, id: `x${Date.now()}`, urg: Math.random() < 0.4 ? 'charged' : 'stirring', done: false });
  renderTasks();
};
buildSky(part('stars'));
buildTicks();
// Needs the stars in place, as it resets their colour and pace, and does the first drawing of
// mascot, tasks and gauge.
newDay();
blinkLoop();

/**
 * The first list must match what identifies dourado in the picker; plasma is recognised by
 * comparing its three joined colours.
 */
const SWATCHES = { dourado: ['#f5c451', '#c2851f', '#e6c56b'], plasma: ['#38c6ff', '#7a4fff', '#ff5ff5'] };
interface Tweaks {
  palette: keyof typeof SWATCHES;
  tilt: number;
  jumpBase: number;
  jumpStep: number;
  threshold: number;
}

// Missing fields return to these defaults, which equal the starting values of STATE and TUNE.
window.__applyTweaks = ({ palette, tilt = -17, jumpBase = 26, jumpStep = 16, threshold = 5 }: Partial<Tweaks>) => {
  STATE.deg = tilt;
  Object.assign(TUNE, { jumpBase, jumpStep, threshold });
  basePal = palette === 'plasma' ? PAL_PLASMA : PAL_GOLD;
  // During the plasma phase the body keeps its colours; the new base shows on the next day.
  if (!conspiracy) STATE.pal = basePal;
  // Ticks and gauge both depend on the threshold. Lowering it to 2 with 3 tasks done fills the bar
  // and shows 3 / 2, but the ring leaves only at the next tick.
  buildTicks();
  updateCharge();
  render();
};

function TweaksApp() {
  const [tweaks, setTweak] = useTweaks<Tweaks>(TWEAK_DEFAULTS);
  // The effect runs after the first render, so the stored values replace the defaults the page was
  // first drawn with.
  useEffect(() => window.__applyTweaks!(tweaks), [tweaks]);
  // `key` ties label and range to one numeric field; the palette is excluded because it is a name.
  const slider = (key: Exclude<keyof Tweaks, 'palette'>, label: string, min: number, max: number, step: number, unit?: string) => (
    <TweakSlider {...{ label, min, max, step, unit }} value={tweaks[key]} onChange={(value) => setTweak(key, value)} />
  );
  return (
    <TweaksPanel title="Tweaks">
      <TweakSection label="Aparência" />
      <TweakColor
        label="Paleta base"
        value={SWATCHES[tweaks.palette] ?? SWATCHES.dourado}
        options={Object.values(SWATCHES)}
        onChange={(colours) => setTweak('palette', colours.join() === SWATCHES.plasma.join() ? 'plasma' : 'dourado')}
      />
      {slider('tilt', 'Inclinação do anel', -32, -8, 1, '°')}
      <TweakSection label="Pulo do anel" />
      {slider('jumpBase', 'Pulo inicial', 10, 60, 2, 'px')}
      {slider('jumpStep', 'Escalada por combo', 0, 40, 2, 'px')}
      <TweakSection label="Conspiração" />
      {slider('threshold', 'Tarefas p/ saturar', 2, 10, 1)}
    </TweaksPanel>
  );
}
createRoot(document.body.appendChild(document.createElement('div'))).render(<TweaksApp />);

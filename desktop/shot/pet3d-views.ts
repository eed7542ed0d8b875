/** The ringed pet in its 3D look: what it shows of the day, and how it follows the cursor. */
import { readFileSync } from 'node:fs';
import { dayKey } from '../time/day-key.ts';
import { FAR, type Steps, type View } from './steps.ts';

export const PET3D_VIEWS: Record<string, View> = { pet3d };

const DAY = ['Regar as plantas', 'Pagar o condomínio', 'Ligar para a Bia', 'Devolver o livro', 'Marcar o dentista'];

async function pet3d(s: Steps) {
  const { day, wait, print, check } = s;
  const [one, two, three, four, five] = s.addTasks(DAY, { 1: 5 }) as [string, string, string, string, string];
  // Changes the store and tells the page once for the whole batch, but does not announce a
  // finished task. Callers that want the cheer call taskDone themselves; the first two tasks are
  // finished without it.
  const finish = (...ids: string[]) => {
    for (const id of ids) day.setDone(id, true);
    s.dataChanged();
  };
  finish(one, two);
  await wait(500);
  await s.clickPet();
  await wait(900);

  const pet = await s.around('.pet-hit');
  const frame = await s.around('.pet-hit', 24);
  const cursor = (x: number, y: number) => s.cursor({ x: pet.x + pet.width / 2 + x, y: pet.y + pet.height / 2 + y });
  const idle = await figure(s);
  print('pet3d idle', idle);
  // Five tasks with two done leave three open, so three lights.
  check(idle.stack && !idle.moons.length && idle.lights === 3, '3D pet did not light one cell per open task (or still shows moons)');
  await s.picture('shot_pet3d_idle', frame);
  await hold(s, pet);

  await wait(1300);
  cursor(170, -20);
  await wait(80);
  // Read 80 ms into the turn, and again 250 ms later, to tell a gradual turn from a jump.
  const turning = await figure(s);
  await wait(250);
  const looking = await figure(s);
  if (looking.live) print('pet3d look', turning.view, '->', looking.view, `(to ${looking.yaw})`);
  else print('pet3d look', turning.front, '->', looking.front);
  // Live, `yaw` is compared with zero for the direction, and `view` must grow between the
  // readings: 4 then 15 passes, 15 then 15 does not. From photos, the second picture must be a
  // turned one and differ from the first.
  const turned = looking.live
    ? looking.yaw > 0 && turning.view < looking.view && looking.view > 0
    : /front-r\d/.test(looking.front) && looking.front !== turning.front;
  check(turned, '3D pet did not turn gradually towards the cursor');
  await s.picture('shot_pet3d_look', frame);

  cursor(0, -150);
  await wait(450);
  const upward = await figure(s);
  print('pet3d up', upward.live ? upward.pitch : upward.front);
  check(upward.live ? upward.pitch > 0 : /front-neutral-u\d/.test(upward.front), '3D pet did not lean back to look up');
  await s.picture('shot_pet3d_up', frame);

  s.cursor(FAR);
  finish(three);
  // The count is the day's total so far, two from the start and this one. The ring goes from three
  // lights to two.
  await s.taskDone({ count: 3 });
  await wait(400);
  const cheered = await figure(s);
  print('pet3d done', { lights: cheered.lights, ...(cheered.live ? { face: cheered.face } : { front: cheered.front }) });
  const smiles = cheered.live ? cheered.face === 'happy' : cheered.front.includes('front-happy');
  check(cheered.lights === 2 && smiles, '3D pet did not put one light out for the task done and smile');
  await s.picture('shot_pet3d_done', frame);

  await wait(1600);
  finish(four, five);
  await wait(300);
  await s.taskDone({ count: 5, reward: 10, dayDone: true });
  await wait(950);
  // Caught in the middle of the sweep: no task is open, yet six lights must be on. The second
  // reading, after the 1800 ms pause, must find them all out.
  const sweeping = await figure(s);
  await s.picture('shot_pet3d_daydone', frame);
  await wait(1800);
  const after = await figure(s);
  print('pet3d day done', { sweep: sweeping.lights, after: after.lights, face: sweeping.face });
  check(sweeping.lights === 6 && after.lights === 0, 'the day done did not sweep the ring and go back out');

  await counts(s);
  // Opens the panel again, which has been closed since the start of the view.
  await s.clickPet();
  await wait(400);
  await s.openAppearance();
  await wait(300);
  // An optional detour. It closes the panel for Luna's picture and opens it again, because the
  // last step needs the appearance page in sight.
  if (s.app.env.PEVANTO_SHOT_LUNA) {
    await s.choosePet('Luna');
    await wait(300);
    await s.clickPet();
    await wait(700);
    await s.picture('shot_pet3d_luna', frame);
    await s.clickPet();
    await wait(400);
  }
  // Brings the Pixel button to the middle of the panel for the picture the run takes after the
  // view.
  await s.page(() =>
    [...document.querySelectorAll('.panel-body button')].find((b) => b.textContent === 'Pixel')?.scrollIntoView({ block: 'center' }),
  );
}

/** What the figure shows: drawn live it tells so itself, from photos its layers do. */
const figure = (s: Steps) =>
  s.page(() => {
    const stack = document.querySelector<HTMLElement>('.z3d-stack');
    const front = stack?.querySelector<HTMLImageElement>('.z3d-front');
    // With no stack on the page this is empty, so the figure counts as not live with no lights,
    // and the checks fail with their own message instead of an exception.
    const shown = stack?.dataset ?? {};
    const live = shown.live === '1';
    return {
      stack: !!stack,
      moons: [...document.querySelectorAll<HTMLElement>('.z3d-moon, .luna-orb')].map((moon) => [moon.offsetLeft, moon.offsetTop]),
      live,
      lights: live ? Number(shown.lit) : (stack?.querySelectorAll('.z3d-light').length ?? 0),
      cells: live ? Number(shown.cells) : ((globalThis as { ZALMIR3D?: { cells: number } }).ZALMIR3D?.cells ?? 0),
      face: shown.face ?? '',
      yaw: Number(shown.yaw ?? 0),
      pitch: Number(shown.pitch ?? 0),
      view: Number(shown.view ?? 0),
      front: front?.src ?? '',
      drawn: front?.currentSrc.split('/').pop() ?? '',
      dpr: devicePixelRatio,
    };
  });

/** Time to photograph the real desktop around the pet. */
async function hold(s: Steps, pet: object) {
  const ms = Number(s.app.env.PEVANTO_SHOT_HOLD_MS);
  // Written this way round to catch NaN too, which is what an unset variable gives, along with
  // zero and negative values.
  if (!(ms > 0)) return;
  const bounds = s.window.getBounds();
  // Finds the display under the middle of the window. The far edges are left out, so with two
  // screens meeting at x 1920 that point belongs to the second one alone.
  const holds = s.app.shell.displays().find(({ bounds: b }) => {
    const [x, y] = [bounds.x + bounds.width / 2, bounds.y + bounds.height / 2];
    return x >= b.x && x < b.x + b.width && y >= b.y && y < b.y + b.height;
  });
  s.print('pet3d on screen', { window: bounds, pet, scale: holds?.scale ?? 1 });
  await s.wait(ms);
}

/** The page may count only the names on the list. */
async function counts(s: Steps) {
  await s.page(() => {
    const { brain } = globalThis as unknown as { brain: { count(name: string): void } };
    // Two names that must be counted and one that must not leave a trace.
    for (const name of ['ring_hide', 'tab_hoje', 'not_a_count']) brain.count(name);
  });
  await s.wait(200);
  // Writes the counts out before the file is read; the pause above gives the page's calls time to
  // arrive.
  s.counts.flush();
  // If today has no entry, all three come out undefined and the check fails, where destructuring
  // undefined would throw.
  const { ring_hide, tab_hoje, not_a_count: other } = JSON.parse(readFileSync(s.counts.file, 'utf8')).days[dayKey()] ?? {};
  s.print('pet3d counts', { ring_hide, tab_hoje, other });
  s.check(ring_hide === 1 && tab_hoje === 1 && other === undefined, 'usage counts not kept as listed');
}

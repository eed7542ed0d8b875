/** The Moon in her 3D look, and both 3D pets in every state that they know. */
import type { Bounds } from '../shell/shell.ts';
import { FAR, type Steps, type View } from './steps.ts';

export const LUNA_VIEWS: Record<string, View> = { luna3d, showcase, 'luna-motion': motion };

const SIX = ['Regar as plantas', 'Pagar o condomínio', 'Ligar para a Bia', 'Devolver o livro', 'Marcar o dentista', 'Separar o lixo'];
/**
 * The order matters: showcase turns the index into the phase, index / 8, so index 4, 'cheia', is
 * 0.5.
 */
const PHASES = ['nova', 'crescente', 'quarto-crescente', 'gibosa-crescente', 'cheia', 'gibosa-minguante', 'quarto-minguante', 'minguante'];

async function luna3d(s: Steps) {
  const { wait, print, check } = s;
  // Two tasks, of which only the first is finished later, so the cheer is checked with one still
  // open.
  const [first] = s.addTasks(SIX.slice(0, 2));
  s.dataChanged();
  await meetLuna(s);
  await wait(1200);
  // Measured once with the panel closed, and used for all the pictures below so that they share
  // the same crop.
  const frame = await s.around('.pet-hit', 24);
  const cursor = await cursorAround(s);

  const idle = await figure(s);
  print('luna3d idle', idle);
  check(idle.pose && idle.painted, '3D Luna did not paint her phase');
  check(!idle.orbs, '3D Luna must not carry moons any more');
  await s.picture('shot_luna3d_idle', frame);

  cursor(170, 0);
  await wait(250);
  // Walks the cursor from 150 to 210 right of centre and up to 20 above it in six steps of 90 ms,
  // so the pose is read just after real movement.
  for (let k = 0; k <= 5; k++) {
    cursor(150 + 12 * k, -4 * k);
    await wait(90);
  }
  const near = await figure(s);
  print('luna3d near', near.pose);
  check(near.pose !== 'wink' && near.pose !== 'blink', '3D Luna blinked with the cursor near');
  await wait(900);
  const look = await figure(s);
  print('luna3d look', look.pose);
  // Drawn live, she reports an angle, and right of centre is above zero. Otherwise the pose name
  // carries the turn, such as r2.
  check(look.live ? look.yaw > 0 : /^r\d+$/.test(look.pose), '3D Luna did not turn towards the cursor');
  await s.picture('shot_luna3d_look', frame);

  // The cursor leaves first, so the next pose is not a look towards it. Then the store changes,
  // the page is told, and the finished task is announced.
  s.cursor(FAR);
  s.day.setDone(first!, true);
  s.dataChanged();
  await s.taskDone({ count: 1 });
  await wait(400);
  const done = await figure(s);
  print('luna3d done', done);
  check(done.pose === 'yay' && done.fx.some((source) => source.includes('fx-yay')), '3D Luna did not cheer with confetti');
  await s.picture('shot_luna3d_done', frame);

  await wait(1800);
  // meetLuna left the panel closed. This click opens it for the change of look, and the one after
  // choosePixel closes it again before the picture.
  await s.clickPet();
  await wait(400);
  await s.openAppearance();
  await wait(250);
  await s.choosePixel();
  await wait(250);
  await s.clickPet();
  await wait(900);
  await s.picture('shot_luna3d_pixel', frame);
}

async function showcase(s: Steps) {
  const { wait } = s;
  const ids = s.addTasks(SIX, { 0: 5, 4: 5 });
  s.dataChanged();
  await wait(400);
  // Closes the panel the run opened, before the pet is measured for the cursor and the frame.
  await s.clickPet();
  await wait(1200);
  const cursor = await cursorAround(s);
  const frame = grown(await s.around('.pet-hit'), { left: 40, top: 50, width: 80, height: 80 });
  let shots = 0;
  const shoot = async (pet: string, state: string) => {
    await wait(120);
    await s.picture(`shot_show_${pet}_${state}`, frame);
    shots++;
  };
  let finished = 0;
  // `upTo` is a total, not an amount to add: after finish(2), finish(4) completes only the tasks
  // at index 2 and 3.
  const finish = async (upTo: number) => {
    for (; finished < upTo; finished++) s.day.setDone(ids[finished]!, true);
    s.dataChanged();
    await s.taskDone({ count: 1 });
  };

  await everyMood(s, 'pevanto', cursor, shoot);
  await finish(2);
  await wait(300);
  // Taken while the cheer is still on; the next picture waits 2200 ms longer to show the pet after
  // it.
  await shoot('pevanto', '08-done2-happy');
  await wait(2200);
  await shoot('pevanto', '09-done2');
  await finish(4);
  await wait(2200);
  await shoot('pevanto', '10-done4');
  await finish(6);
  await wait(2400);
  await shoot('pevanto', '11-done6-all');

  for (const id of ids) s.day.setDone(id, false);
  // Must go back to zero with the tasks. Left at 6, the later finish(1) would find nothing to do
  // and Luna would cheer for no task.
  finished = 0;
  s.dataChanged();
  await s.openPanel();
  await wait(700);
  await meetLuna(s);
  await wait(1500);
  s.check(await s.count('.l3d'), 'showcase: Luna did not come up');
  for (const [k, name] of PHASES.entries()) {
    // The first phase works out as 0, which is replaced by 0.01; the others pass as they are, such
    // as 2 / 8 = 0.25.
    await s.petState({ phase: k / 8 || 0.01, night: false });
    await wait(500);
    await shoot('luna', `fase-${k}-${name}`);
  }
  await s.petState({ phase: 0.43, night: false });
  await wait(300);
  await everyMood(s, 'luna', cursor, shoot);
  cursor(-230, 0);
  await wait(120);
  await shoot('luna', '08-cursor-near');
  s.cursor(FAR);
  await wait(900);
  await finish(1);
  await wait(350);
  await shoot('luna', '09-consegui');
  await wait(2000);
  await shoot('luna', '10-after');
  await s.petState({});
  s.print('showcase shots', shots);
}

type Cursor = (x: number, y: number) => void;

/**
 * Takes the same seven pictures for either pet, numbered 01 to 07, which is why the callers go on
 * from 08. It ends in daylight with the cursor far away, so the next pictures start from a plain
 * state.
 */
async function everyMood(s: Steps, pet: string, cursor: Cursor, shoot: (pet: string, state: string) => Promise<void>) {
  const { wait } = s;
  await s.petState({ night: false });
  await wait(600);
  await shoot(pet, '01-idle-6open');
  for (const [state, x, y] of [
    ['02-look-left', -230, 0],
    ['03-look-right', 230, 0],
    ['04-look-up', 0, -200],
    ['05-look-down', 0, 160],
  ] as const) {
    // Offsets are from the middle of the pet, and a negative y is up. The pause gives the turn
    // time to finish before the picture.
    cursor(x, y);
    await wait(900);
    await shoot(pet, state);
  }
  s.cursor(FAR);
  await wait(900);
  await s.petState({ mood: 'focus', night: false });
  await wait(700);
  await shoot(pet, '06-focus');
  await s.petState({ night: true });
  await wait(700);
  await shoot(pet, '07-night');
  await s.petState({ night: false });
  await wait(400);
}

/** The motion itself, frame by frame. */
async function motion(s: Steps) {
  // For 'pevanto' the appearance page is opened and left without choosing, so the current pet
  // stays. Either branch ends with the panel closed.
  if (s.app.env.PEVANTO_MOTION_PET === 'pevanto') {
    await s.openAppearance();
    await s.wait(250);
    await s.clickPet();
  } else await meetLuna(s);
  await s.wait(1500);
  const cursor = await cursorAround(s);
  const frame = grown(await s.around('.pet-hit'), { left: 20, top: 30, width: 40, height: 50 });
  let frames = 0;
  // Functions, not calls, so a movement begins only when its turn comes.
  for (const look of [() => cursor(-260, 0), () => cursor(260, 0), () => cursor(0, -200), () => s.cursor(FAR)]) {
    look();
    // Takes as many pictures as fit in 900 ms, so the count depends on the machine. Numbers run on
    // through all four looks and are padded to three digits, so the files sort in order.
    for (const until = Date.now() + 900; Date.now() < until; frames++)
      await s.picture(`shot_motion_${String(frames).padStart(3, '0')}`, frame);
  }
  s.print('luna-motion frames', frames);
}

/**
 * Needs the panel open, and closes it with the last click.
 */
async function meetLuna(s: Steps) {
  await s.openAppearance();
  await s.wait(250);
  await s.choosePet('Luna');
  await s.wait(250);
  await s.clickPet();
}

/**
 * The centre is read once, so the returned function is right only while the pet stays where it is.
 * For a pet at x 100 and 80 wide, dx 170 puts the cursor at 310.
 */
async function cursorAround(s: Steps): Promise<Cursor> {
  const { x, y, width, height } = await s.around('.pet-hit');
  return (dx, dy) => s.cursor({ x: x + width / 2 + dx, y: y + height / 2 + dy });
}

/**
 * The size grows by the full amount even when the corner is held at 0. An area at x 30 with left
 * 40 starts at 0, not -10, and its right edge lands 10 further out.
 */
const grown = (area: Bounds, by: { left: number; top: number; width: number; height: number }): Bounds => ({
  x: Math.max(0, area.x - by.left),
  y: Math.max(0, area.y - by.top),
  width: area.width + by.width,
  height: area.height + by.height,
});

const figure = (s: Steps) =>
  s.page(() => {
    const stack = document.querySelector<HTMLElement>('.l3d-stack');
    const moon = stack?.querySelector<HTMLCanvasElement>('.l3d-moon');
    const live = stack?.dataset.live === '1';
    let painted = 0;
    if (moon?.width && live) painted = moon.toDataURL().length;
    else if (moon?.width) {
      const { data } = moon.getContext('2d')!.getImageData(0, 0, moon.width, moon.height);
      // Starts at the alpha byte of the first pixel and looks at one pixel in four, 16 bytes
      // apart. The result is a count of samples, while the live branch gives a text length, so the
      // two are not comparable.
      for (let at = 3; at < data.length; at += 16) if (data[at]) painted++;
    }
    return {
      pose: stack?.dataset.pose ?? '',
      phase: stack?.dataset.phase ?? '',
      live,
      yaw: Number(stack?.dataset.yaw ?? 0),
      painted,
      orbs: document.querySelectorAll('.luna-orb').length,
      fx: [...(stack?.querySelectorAll<HTMLImageElement>('.l3d-fx') ?? [])].map((image) => image.src),
    };
  });

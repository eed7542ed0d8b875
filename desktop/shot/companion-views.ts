/** The pet in its pixel look, and what it says while the panel is closed. */
import type { Steps, View } from './steps.ts';

/**
 * Drives the pet through scripted scenes and checks what the page then shows. Each entry takes the
 * `Steps` helper, brings the page to a state by clicks, stored tasks or a pushed message, waits
 * for it to settle, reads the DOM and ends in a check or a prepared view. The waits belong to the
 * scenes, since the readings are taken at a moment and not on a signal. The wheel and painting
 * scenes serve two pets, told apart by the canvas selector: `.z64` for the first and `.l64` for
 * Luna.
 */
export const COMPANION_VIEWS: Record<string, View> = {
  pet64,
  wheel: (s) => wheel(s, 'wheel', '.z64 .body'),
  'wheel-luna': (s) => wheel(s, 'wheel-luna', '.l64 .body'),
  fanservice: (s) => painted(s, '.z64 .body'),
  'fanservice-luna': (s) => painted(s, '.l64 .body'),
  'standby-count': standbyCount,
  'focus-return': focusReturn,
  'health-bubble': healthBubble,
};

async function pet64(s: Steps) {
  // -1 means that the canvas or its attribute is missing, which keeps that case apart from a pet
  // with no light on.
  const lights = () => s.page(() => Number(document.querySelector('.z64')?.getAttribute('data-lights') ?? -1));
  await s.openAppearance();
  await s.wait(250);
  await s.choosePixel();
  await s.wait(250);
  await s.clickPet();
  await s.wait(700);
  // Must read 0, so the scene needs a day that starts without open tasks.
  const start = await lights();
  const [first] = s.addTasks(['Regar as plantas', 'Pagar o condomínio', 'Ligar para a Bia', 'Devolver o livro']);
  s.dataChanged();
  // Short on purpose: the check wants 1 to 3 lights here, which proves that they come on one after
  // another. A longer wait could find all four lit.
  await s.wait(260);
  const midway = await lights();
  await s.wait(900);
  const four = await lights();
  await s.picture('shot_pet64_four', await s.around('.pet-hit', 24));

  s.day.setDone(first!, true);
  s.dataChanged();
  await s.taskDone({ count: 1 });
  await s.wait(500);
  const three = await lights();
  await s.picture('shot_pet64_three', await s.around('.pet-hit', 24));
  s.print('pet64 lights', { start, midway, four, three });
  // A passing run reads for example 0, 2, 4, 3: none, part of the way, one for each of the four
  // tasks, and one fewer after the first is done.
  s.check(start === 0 && midway > 0 && midway < 4 && four === 4 && three === 3, 'pixel Pevanto did not light one capsule per open task');
}

async function wheel(s: Steps, name: string, canvas: string) {
  const roll = () =>
    s.page(() => {
      // Without `cancelable`, `preventDefault` would have no effect and `defaultPrevented` would
      // stay false. Dispatching is synchronous, so the answer is settled on the next line.
      const wheel = new WheelEvent('wheel', { deltaY: 100, bubbles: true, cancelable: true });
      document.querySelector('.pet-hit')!.dispatchEvent(wheel);
      return wheel.defaultPrevented;
    });
  await s.openAppearance();
  await s.wait(180);
  if (name === 'wheel-luna') {
    await s.choosePet('Luna');
    await s.wait(180);
  }
  await s.choosePixel();
  await s.wait(180);

  const taken = await roll();
  await s.wait(100);
  // The selector goes in as an argument because the function runs in the page, where this method's
  // variables don't exist.
  const rocking = await s.page((canvas) => document.querySelector(canvas)!.getAnimations().length, canvas);
  s.check(taken && rocking > 0, 'armed pet wheel did not animate or contain scrolling');
  await s.wait(700);
  // This click closes the pet; from here on the same roll must be left to the page and start no
  // play.
  await s.clickPet();
  await s.wait(150);
  const takenClosed = await roll();
  await s.wait(100);
  s.check(!takenClosed && !(await s.count('.companion.pet-playing')), 'closed pet incorrectly captured or animated wheel');
  s.print('pet wheel test', { pet: name, activePrevented: taken });
}

async function painted(s: Steps, canvas: string) {
  await s.openAppearance();
  await s.wait(200);
  if (canvas.includes('l64')) {
    await s.choosePet('Luna');
    await s.wait(200);
  }
  await s.choosePixel();
  await s.wait(250);
  const size = await s.page((canvas) => document.querySelector<HTMLCanvasElement>(canvas)?.toDataURL().length ?? 0, canvas);
  // The length of the canvas as a data URL stands for its content: a missing canvas gives 0, and
  // one with little drawn on it compresses to a short string.
  s.check(size >= 2000, 'pixel pet did not paint');
  await s.page(() => document.querySelector('.look')?.scrollIntoView({ block: 'center' }));
}

async function standbyCount(s: Steps) {
  const names = ['Uma', 'Duas', 'Três'];
  // Three tasks for today, hence the '3 abertas hoje' expected below; their names are kept to
  // prove that none of them is shown.
  s.day.savePlan({ today: names.map((text) => ({ text })), parked: [], pushback: [], note: '' });
  s.dataChanged();
  await s.wait(300);
  await s.closePanel();
  await s.wait(200);
  await s.skipTour();
  await s.wait(300);
  const balloons = await s.texts('.pet-dock .bubble');
  const check = (await s.count('.pet-dock .bubble .icon')) > 0;
  const text = balloons.join(' | ');
  s.print('standby', { balloons: balloons.length, text, check });
  s.check(
    balloons.length === 1 && text.includes('3 abertas hoje') && !check && !names.some((name) => text.includes(name)),
    'the balloon should say how many are open, never name one',
  );
}

/**
 * Nothing here damages a file: the notice must already be due when the scene starts. It has to be
 * the only balloon in the dock.
 */
async function healthBubble(s: Steps) {
  await s.closePanel();
  await s.wait(200);
  await s.skipTour();
  await s.wait(300);
  const balloons = await s.count('.pet-dock .bubble');
  const [text = ''] = await s.texts('.health-bubble');
  s.print('health bubble', { balloons, text, buttons: await s.texts('.health-bubble button') });
  s.check(text.includes('danificado') && balloons === 1, 'health bubble did not render alone with the damaged-file notice');
}

/** The warning says how much is open and leaves the choice to the person. */
async function focusReturn(s: Steps) {
  await s.closePanel();
  await s.wait(200);
  await s.skipTour();
  await s.wait(200);
  // Sent straight to the page, so the text rests on these values and not on stored tasks: `open:
  // 5` must give '5 abertas hoje', and the label with `minutes: 30` gives 'YouTube e afins · 30
  // min'.
  s.app.push('nudge', { kind: 'focus-drift', site: 'youtube', label: 'YouTube', minutes: 30, open: 5 });
  await s.wait(300);
  const text = (await s.texts('.bubble')).join(' ');
  s.print('focus-return', { text });
  const names = ['5 abertas hoje', 'YouTube e afins · 30 min'].every((part) => text.includes(part));
  s.check(names && !text.includes('Próximo passo'), 'the focus nudge should say how many are open, never pick one');
}

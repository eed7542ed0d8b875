/** The ring round the pet, as a mouse finds it. */
import type { Point } from '../bridge/records/page.ts';
import type { Bounds } from '../shell/shell.ts';
import type { Steps } from './steps.ts';

const BUTTON = '.pet-ring-btn';

export async function ring(s: Steps) {
  const { window, wait, print, check } = s;
  s.addTasks(['Regar as plantas', 'Pagar o condomínio']);
  s.dataChanged();
  // Closes the panel so that the pet can be tried with the mouse alone.
  await s.clickPet();
  await wait(900);
  await s.skipTour();
  await wait(600);
  const pet = await s.around('.pet-hit');
  const centre = centreOf(pet);
  // Leaves 120 pixels to the left, right and above, and 80 below, for the buttons round the pet.
  const frame = {
    x: Math.max(0, pet.x - 120),
    y: Math.max(0, pet.y - 120),
    width: pet.width + 240,
    height: pet.height + 200,
  };

  await window.moveMouse(centre);
  await wait(150);
  // The ring must wait before it opens: no button after 150 ms, at least six after 650 ms. A mouse
  // that only passes over should not bring it up.
  const early = await s.count(BUTTON);
  await wait(500);
  const opened = await s.count(BUTTON);
  // The selector is passed in because the function runs in the page and cannot see this module's
  // constants.
  const labels = await s.page((button) => [...document.querySelectorAll(button)].map((b) => b.getAttribute('aria-label')), BUTTON);
  print('ring centres', await s.page(centres));
  await s.picture('shot_ring_open', frame);
  await window.moveMouse(centreOf(await s.around(`${BUTTON}:nth-child(4)`)));
  await wait(300);
  await s.picture('shot_ring_label', frame);

  // The label is matched in both languages. This click swaps the ring's buttons for the four
  // snooze choices.
  await s.click(`${BUTTON}[aria-label^="esconder"], ${BUTTON}[aria-label^="hide"]`);
  await wait(250);
  const snoozeLabels = await s.texts(BUTTON);
  await s.picture('shot_ring_snooze', frame);
  await s.click(BUTTON, '15m');
  await wait(300);
  // Choosing 15m must hide the window at once; showPet then brings it back without the wait.
  const hidden = !window.isVisible();
  s.app.showPet();
  s.stepAside();
  await wait(400);
  const back = window.isVisible();
  // Well off the pet, up and to the left, so the ring has to close by itself.
  await window.moveMouse({ x: centre.x - 300, y: centre.y - 300 });
  await wait(700);
  const closed = await s.count(BUTTON);

  await window.moveMouse(centre);
  await wait(700);
  // Joined with commas into one selector list, so whichever of the four labels is showing gets the
  // click.
  await s.click(['falando', 'falar agora', 'speaking', 'speak now'].map((words) => `${BUTTON}[aria-label*="${words}"]`).join());
  await wait(1200);
  const voice = { open: await s.panelOpen(), send: (await s.count('.cap-go')) > 0, text: (await s.texts('.voice')).join() };
  await s.picture('shot_ring_mic');
  print('ring mic', JSON.stringify(voice).slice(0, 300));
  print('ring test', { early, opened, labels, snoozeLabels, hidden, back, closed });
  check(voice.open && voice.send, "the ring's microphone did not open the dump");
  check(!early && opened >= 6 && hidden && back && !closed && snoozeLabels.length === 4, 'hover ring did not behave');
}

const centreOf = ({ x, y, width, height }: Bounds): Point => ({ x: Math.round(x + width / 2), y: Math.round(y + height / 2) });

/** Runs in the page. */
function centres() {
  // Must stay inside this function, since it is sent to the page whole. A missing element gives
  // null, so the printed line shows which part was absent.
  const of = (selector: string) => {
    const box = document.querySelector(selector)?.getBoundingClientRect();
    return box ? { x: Math.round(box.x + box.width / 2), y: Math.round(box.y + box.height / 2) } : null;
  };
  return { ring: of('.pet-ring'), pet: of('.pet-hit canvas, .pet-hit img'), hit: of('.pet-hit'), wrap: of('.pet-hitwrap') };
}

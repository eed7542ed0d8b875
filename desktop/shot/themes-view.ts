/** Every surface in the four looks, as pictures to judge: both pets, dark and light. */
import { tr } from '../../panel/i18n.ts';
import type { Steps } from './steps.ts';

/**
 * Goes through two pets times two themes and photographs the same series of surfaces for each, so
 * every picture's name carries its pet, theme and surface. Each round opens the panel, sets the
 * look in the appearance area and hands over to surfaces, which starts from that area and ends
 * with the panel closed. The order inside surfaces matters, since each step begins on the screen
 * that the one before it left. Nothing is compared here, but a click that finds no target stops
 * the run.
 */
export async function themes(s: Steps) {
  s.addTasks(['Terminar o relatório de outubro', 'Regar as plantas', 'Ligar para a Bia', 'Marcar o dentista'], { 0: 5 });
  s.dataChanged();
  await s.wait(400);
  await s.skipTour();
  await s.wait(300);
  for (const [pet, name] of [
    ['pevanto', 'Pevanto'],
    ['luna', 'Luna'],
  ] as const)
    for (const [theme, label] of [
      ['dark', tr('Escuro')],
      ['light', tr('Claro')],
    ] as const) {
      await s.openPanel();
      await s.wait(500);
      await s.openAppearance();
      await s.wait(250);
      await s.choosePet(name);
      await s.wait(250);
      await s.click('.panel-body button', label);
      await s.wait(300);
      await surfaces(s, `${pet}-${theme}`);
    }
  s.print('themes done');
}

async function surfaces(s: Steps, look: string) {
  const picture = async (surface: string) => {
    await s.wait(350);
    await s.picture(`shot_theme_${look}_${surface}`);
  };
  await picture('ajustes-aparencia');
  await s.click('.back-bar button');
  await picture('ajustes');
  await s.tab(tr('Hoje'));
  await picture('hoje');

  await s.rightClick('.glance-list .glance-row', 110, 18);
  await picture('menu');
  // A press outside the menu, so that it doesn't cover the next picture.
  await s.page(() => void document.body.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true })));
  // The third row; with fewer rows nothing is clicked and the run goes on.
  await s.page(() => document.querySelectorAll<HTMLElement>('.glance-list .glance-row-text')[2]?.click());
  await picture('linha-aberta');
  await s.tab(tr('Despejar'));
  await picture('despejar');
  await s.tab(tr('Revisar'));
  await picture('revisar');

  await s.tab(tr('Hoje'));
  await s.window.key('K', ['control']);
  await picture('paleta');
  await s.window.key('Escape');
  await s.wait(200);
  await s.click('.glance-list .glance-row-text');
  await s.wait(200);
  await s.click('.glance-row-actions button', tr('começar foco'));
  await picture('foco');
  await s.click('.sprint-alt', tr('Parar'));
  await s.wait(200);

  await s.closePanel();
  await s.wait(500);
  await s.skipTour();
  await s.wait(300);
  await picture('balao');
  const pet = await s.around('.pet-hit');
  // The pet's middle: at x 100 and 60 wide, the mouse goes to x 130.
  await s.window.moveMouse({ x: pet.x + pet.width / 2, y: pet.y + pet.height / 2 });
  await s.wait(700);
  await picture('anel');
  await s.window.moveMouse({ x: 5, y: 5 });
  await s.wait(600);
  await s.page((text) => void dispatchEvent(new CustomEvent('pevanto-test-notice', { detail: text })), tr('Tarefa marcada como feita.'));
  await picture('aviso');
}

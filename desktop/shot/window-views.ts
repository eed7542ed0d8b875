/** The pet's window itself: closed, it only hides; destroyed, it is made again. */
import type { Steps, View } from './steps.ts';

export const WINDOW_VIEWS: Record<string, View> = { 'fechar-janela': close, 'recriar-janela': recreate };

const now = ({ app }: Steps) => ({ existe: !!app.win, visivel: !!app.win?.isVisible() });

async function close(s: Steps) {
  s.window.close();
  await s.wait(400);
  s.print('fechar-janela depois de fechar', now(s));
  s.app.showPet();
  await s.wait(400);
  s.print('fechar-janela depois de mostrar', now(s));
  s.check(now(s).visivel, 'the pet did not come back after its window was closed');
}

let recreated = false; // the new window has a run of its own, which must not do it again

async function recreate(s: Steps) {
  if (recreated) return;
  recreated = true;
  s.window.destroy();
  while (s.app.win) await s.wait(300);
  s.app.showPet();
  while (!now(s).visivel) await s.wait(300); // its own run shows it, or says that it never loaded
  await s.wait(4000);
  s.print('recriar-janela', now(s));
}

/**
 * What comes before any of the person's files is touched: where they lie, and whether this copy is the one to run.
 * A second copy, or one that reopens itself, leaves the running one's log and day alone.
 */
import { resolve } from 'node:path';
import { ownProgram, readStart, type Start } from '../app/app.ts';
import { setWhere } from '../files/where.ts';
import type { Shell } from '../shell/shell.ts';
import { needsX11, X11 } from './display-server.ts';

/** Answers what there is to do once the host is ready, or null when this copy has nothing to do. */
export async function launch(
  shell: Shell,
  start: Start = readStart(),
  { appFolder = '', load = () => import('./main.ts') } = {},
): Promise<(() => Promise<void>) | null> {
  const { env, args, platform } = start;
  if (env.PEVANTO_USER_DATA_DIR) shell.setProfileFolder(resolve(env.PEVANTO_USER_DATA_DIR));
  setWhere({ installed: shell.facts.installed, userData: shell.facts.userData, appFolder });
  if (platform === 'linux') shell.addSwitch('enable-transparent-visuals');
  if (start.shot && env.PEVANTO_SHOT_OFFSCREEN === '1') shell.addSwitch('disable-features', 'CalculateNativeWinOcclusion'); // paints unseen
  if (needsX11(start) && shell.facts.host !== 'chromium') {
    (await import('../files/diag.ts')).log('sessao Wayland: reabrindo em X11');
    shell.relaunch(ownProgram({ env, shell }), [...args, X11]);
    shell.exit(0);
    return null;
  }
  if (!start.shot && !(await shell.lock())) {
    shell.exit(0); // the running copy shows its pet
    return null;
  }
  const { chooseVideoCard } = await import('../window/look.ts');
  const petLeve = chooseVideoCard(shell, start);
  const ready = shell.ready(); // meanwhile the program loads what it stands on
  ready.catch(() => {}); // told to whoever waits for it
  return (await load()).main(shell, { ...start, petLeve }, ready);
}

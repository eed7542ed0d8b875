/** Starts the installed program with the system; a development tree never registers itself. */
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { type App, ownProgram } from '../app/app.ts';

/** On unless the person turned it off. */
export const readOpenAtLogin = (app: Pick<App, 'settings'>) => app.settings.read().open_at_login !== false;

export function applyOpenAtLogin(app: Pick<App, 'shell' | 'env' | 'platform'>, on: boolean, home = homedir()) {
  if (!app.shell.facts.installed) return;
  try {
    if (app.platform !== 'linux') return app.shell.startAtLogin(on);
    const folder = join(home, '.config', 'autostart');
    const entry = join(folder, 'pevanto.desktop');
    if (!on) return rmSync(entry, { force: true });
    mkdirSync(folder, { recursive: true });
    writeFileSync(entry, autostartEntry(ownProgram(app)));
  } catch {} // a convenience: the program runs without it
}

export const autostartEntry = (program: string) =>
  ['[Desktop Entry]', 'Type=Application', 'Name=Pevanto', `Exec=${quoted(program)}`, 'X-GNOME-Autostart-enabled=true', ''].join('\n');

/** The desktop-entry rules: first those of a quoted argument, then those of any text value; % begins a field code. */
const quoted = (path: string) =>
  `"${path
    .replace(/["`$\\]/g, '\\$&')
    .replaceAll('\\', '\\\\')
    .replaceAll('\n', '\\n')
    .replaceAll('%', '%%')}"`;

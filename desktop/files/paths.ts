/** Where the person's data and the files for outside programs lie; fixed when this module is first loaded. */
import { chmodSync, existsSync } from 'node:fs';
import { dirname, join, resolve, sep } from 'node:path';
import { fileURLToPath } from 'node:url';
import { tryTo } from './try-to.ts';
import { where } from './where.ts';

export const APP_DIR = where.appFolder || projectRoot();

/** The installed program's own folder is read-only and dist/ is made anew by every build: data lies in neither. */
export const DATA_DIR = process.env.PEVANTO_DATA_DIR
  ? resolve(process.env.PEVANTO_DATA_DIR)
  : where.installed && where.userData
    ? where.userData
    : join(APP_DIR, 'data');

/** A clone lies where others may look; an installed program's folder is its owner's anyway. */
export function closeDataFolder(folder = DATA_DIR, appFolder = APP_DIR) {
  if (folder === join(appFolder, 'data')) tryTo(() => chmodSync(folder, 0o700));
}

/** A file of the desktop folder that an outside program opens: nobody but the desktop shell can read the archive. */
export function helperPath(name: string, appFolder = APP_DIR): string {
  return join(appFolder, 'desktop', name).replace(`app.asar${sep}`, `app.asar.unpacked${sep}`);
}

/** Code runs from desktop/, from a bundle below dist/ and from electron/, which has a package.json of its own. */
function projectRoot(): string {
  let folder = dirname(fileURLToPath(import.meta.url));
  while (!(existsSync(join(folder, 'package.json')) && existsSync(join(folder, 'desktop')))) {
    const parent = dirname(folder);
    if (parent === folder) return process.cwd();
    folder = parent;
  }
  return folder;
}

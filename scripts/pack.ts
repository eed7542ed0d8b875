/** Makes the installers of the built program. Version and update address are the project's own: they stand nowhere else. */
import { execFileSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { ADDRESSES } from '../proxy/lib/addresses.ts';

export const PACKER = 'electron/node_modules/electron-builder/cli.js';

export function pack(options: string[] = [], { updates = ADDRESSES.files, quiet = false } = {}) {
  const { version, description } = JSON.parse(readFileSync('package.json', 'utf8'));
  const own = {
    'extraMetadata.version': version,
    'extraMetadata.description': description,
    'extraMetadata.author': ADDRESSES.maintainer,
    'publish.url': updates,
  };
  const settings = Object.entries(own).map(([name, value]) => `-c.${name}=${value}`);
  const command = [PACKER.replace('electron/', ''), '--publish', 'never', ...options, ...settings];
  execFileSync(process.execPath, command, { cwd: 'electron', stdio: quiet ? 'pipe' : 'inherit' });
}

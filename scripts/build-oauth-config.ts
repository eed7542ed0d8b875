// Writes the sign-in clients that an installer carries, from the release's protected variables:
// `node scripts/run.mjs scripts/build-oauth-config.ts [--require-google]`.
import { mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { APP_DIR } from '../desktop/files/paths.ts';

export function main(args: string[], { root = APP_DIR, env = process.env, log = console.log } = {}) {
  const variable = (name: string) => (env[`PEVANTO_${name}`] ?? '').trim();
  const client = (provider: string) => ({
    clientId: variable(`${provider}_CLIENT_ID`),
    clientSecret: variable(`${provider}_CLIENT_SECRET`),
  });
  const google = client('GOOGLE');
  const microsoft = client('MICROSOFT');
  if (args.includes('--require-google')) {
    if (!google.clientId) throw new Error('PEVANTO_GOOGLE_CLIENT_ID is required for release builds');
    if (!google.clientSecret) throw new Error('PEVANTO_GOOGLE_CLIENT_SECRET is required for release builds');
  }
  const config = { ...(google.clientId && { google }), ...(microsoft.clientId && { microsoft }) };
  writeForOwner(join(root, 'desktop'), 'oauth-client.json', `${JSON.stringify(config, null, 2)}\n`);
  log(`oauth client config generated: google=${'google' in config}, microsoft=${'microsoft' in config}`);
}

/** As a new file, since one that is there keeps its own permissions. */
function writeForOwner(folder: string, name: string, text: string) {
  mkdirSync(folder, { recursive: true });
  const fresh = join(folder, `${name}.new`);
  rmSync(fresh, { force: true });
  writeFileSync(fresh, text, { mode: 0o600 });
  renameSync(fresh, join(folder, name));
}

/** What the person writes stays with them: the program runs where every name that is looked up is written down. */
import { spawnSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { startProgram } from './program.ts';

/** A network of its own, with nobody in it but the resolver that the program's child starts. */
const OWN_NETWORK = `#!/bin/sh
exec unshare --map-root-user --mount --net sh -c '
  ip link set lo up && mount --bind "$RESOLVER" /etc/resolv.conf && exec "$0" "$@"' "${process.execPath}" "$@"
`;
const hasNetworks = spawnSync('unshare', ['--map-root-user', '--mount', '--net', 'ip', 'link']).status === 0;

test.skipIf(!hasNetworks)('with all consents off, a dump is read without looking up a single name', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'pevanto-quiet-'));
  const file = (name: string, text: string, mode = 0o644) => {
    writeFileSync(join(folder, name), text, { mode });
    return join(folder, name);
  };
  const off = { usage_counts: false, share_data: false, radar_consent: false, focus_guard_consent: false, capture_consent: false };
  mkdirSync(join(folder, 'data'));
  file('data/settings.json', JSON.stringify(off));
  const names = file('names.txt', '');
  const program = await startProgram({
    folder,
    execPath: file('own-network', OWN_NETWORK, 0o755),
    env: {
      RESOLVER: file('resolv.conf', 'nameserver 127.0.0.1\n'),
      NAMES: names,
      PEVANTO_OSTERLO_DIR: 'vendor/osterlo',
      PEVANTO_OSTERLO_EN_DIR: 'vendor/osterlo-en',
    },
  });
  expect(await program.run(`brain.capture('ligar pro banco\\ncomprar pão')`)).toMatchObject({ ok: true, count: 2, degraded: false });
  await wait(12_000); // whoever reports home collects for a while
  expect(await program.quit()).toBe(0);
  expect([...new Set(readFileSync(names, 'utf8').trim().split('\n'))]).toEqual(['heard.test']);
});

/*
 * Writes a small git repository from a map of names to texts, runs the scanner's main on it and
 * compares the status and the printed report. The sample credentials are put together at run time
 * from constants, and each test chooses the files or the manifest that should pass or fail.
 */
import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import { main } from '../../scripts/security-check.ts';

// in two pieces each, since this repository is scanned too
const GOOGLE = `${'AI'}za${'x'.repeat(30)}`;
const GITHUB = `${'gh'}p_${'x'.repeat(30)}`;
const OPENAI = `${'s'}k-proj-${'x'.repeat(20)}`;
const TURNSTILE = `${'0x'}4AAAAAAA`;

/**
 * The folder becomes a git repository so that its .gitignore counts. Nothing is added to the
 * index, so the scanner has to find untracked files too. The manifest is spread last and would
 * replace a package.json given among the files.
 */
function scan(files: Record<string, string>, manifest: object = {}) {
  const root = mkdtempSync(join(tmpdir(), 'pevanto-scan-'));
  execFileSync('git', ['init', '-q'], { cwd: root });
  for (const [name, text] of Object.entries({ ...files, 'package.json': JSON.stringify(manifest) })) {
    mkdirSync(dirname(join(root, name)), { recursive: true });
    writeFileSync(join(root, name), text);
  }
  const said: string[] = [];
  const status = main([], { root, log: (line) => said.push(line), error: (line) => said.push(line) });
  rmSync(root, { recursive: true });
  return { status, said: said.join('\n') };
}

test('credentials are named by kind and file, never shown', () => {
  const { status, said } = scan({
    'a.txt': `${GITHUB} ${GOOGLE} and again ${GOOGLE}`,
    'b/c.md': `key=${OPENAI}`,
    'd.html': `secret ${TURNSTILE}${'x'.repeat(25)}`,
  });
  expect(status).toBe(1);
  // The Google key stands twice in a.txt but gives one line, and it comes before the GitHub token
  // although the text has that first. Lines follow the kind, not the position.
  expect(said.split('\n')).toEqual([
    'Security check failed:',
    '- Google API key: a.txt',
    '- GitHub token: a.txt',
    '- OpenAI key: b/c.md',
    '- Turnstile secret: d.html',
  ]);
});

test('what is no text of ours, or no credential, passes', () => {
  // Each file passes for its own reason, such as its folder, its extension, a zero byte, its size
  // or a key that is too short. With package.json there are ten files; git ignores ignored.env, so
  // the report says 9. Files whose content is passed over still count.
  const { status, said } = scan({
    'panel/vendor/a.js': GOOGLE,
    'dist/a.js': GOOGLE,
    'a.PNG': GOOGLE,
    'binary.dat': `\0${GOOGLE}`,
    'large.txt': GOOGLE.padEnd(1_000_001),
    'ignored.env': GOOGLE,
    '.gitignore': '*.env',
    'page.css': `.ta${OPENAI} {}`, // a key never follows a letter
    'site-key.html': `${TURNSTILE}${'x'.repeat(14)}`,
  });
  expect(said).toBe('Security check passed: 9 files considered; direct dependencies are pinned.');
  expect(status).toBe(0);
});

test('every direct dependency names one version', () => {
  // Full versions pass, also with a pre-release part such as 1.0.0-rc.1. A range, a tag and the
  // two-part 1.2 are each reported on a line of their own.
  const { status, said } = scan(
    {},
    { dependencies: { a: '1.2.3', b: '^1.2.3' }, devDependencies: { c: '1.0.0-rc.1', d: 'latest', e: '1.2' } },
  );
  expect(status).toBe(1);
  expect(said.split('\n').slice(1)).toEqual([
    '- Unpinned dependencies: b@^1.2.3',
    '- Unpinned devDependencies: d@latest',
    '- Unpinned devDependencies: e@1.2',
  ]);
});

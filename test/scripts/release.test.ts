/*
 * Runs the release scripts' own entry functions inside the test process, each against a throwaway
 * folder. The hooks give each test a new root and an empty list of printed lines, then delete the
 * folder. Scripts get their root, environment, clock and steps as arguments where a test must
 * control them, and their output goes through log into said. Assertions then compare files on
 * disk, return codes and those collected lines.
 */
import { copyFileSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { main as buildClients } from '../../scripts/build-oauth-config.ts';
import { main as lookAtData } from '../../scripts/checar-antes-do-deploy.ts';
import { main as release } from '../../scripts/release.ts';
import { bringLibraries } from '../../scripts/runtime-libraries.ts';

let root = '';
let said: string[] = [];
/**
 * It looks up said at the moment of the call, so a test can set said to a new list and later lines
 * land there.
 */
const log = (line: string) => said.push(line);
beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'pevanto-release-'));
  said = [];
});
afterEach(() => rmSync(root, { recursive: true }));

test('an installer carries the sign-in clients that have an id', () => {
  const file = join(root, 'desktop', 'oauth-client.json');
  // The id is trimmed of its space and line break. Microsoft has a secret but no id, so it is left
  // out of the file, while Google without a secret is still written.
  buildClients([], { root, log, env: { PEVANTO_GOOGLE_CLIENT_ID: ' g-id\n', PEVANTO_MICROSOFT_CLIENT_SECRET: 'alone' } });
  expect(readFileSync(file, 'utf8')).toBe('{\n  "google": {\n    "clientId": "g-id",\n    "clientSecret": ""\n  }\n}\n');
  // The mask drops the file-type bits of the mode, leaving the permissions: the owner reads and
  // writes, and others get nothing.
  expect(statSync(file).mode & 0o777).toBe(0o600);
  expect(said).toEqual(['oauth client config generated: google=true, microsoft=false']);

  const required = (env: object) => () => buildClients(['--require-google'], { root, log, env: env as NodeJS.ProcessEnv });
  expect(required({})).toThrow('PEVANTO_GOOGLE_CLIENT_ID is required for release builds');
  expect(required({ PEVANTO_GOOGLE_CLIENT_ID: 'new' })).toThrow('PEVANTO_GOOGLE_CLIENT_SECRET is required for release builds');
  // The failed runs must throw before they write: the file still holds g-id and not the id "new".
  expect(readFileSync(file, 'utf8')).toContain('g-id');

  // A run without ids replaces the earlier file, so old clients don't stay behind in the next
  // installer.
  buildClients([], { root, log, env: {} });
  expect(readFileSync(file, 'utf8')).toBe('{}\n');
});

test('on Windows the installer brings the C++ libraries that its programs ask for', () => {
  const [from, to] = ['system', 'program'].map((name) => join(root, name)) as [string, string];
  for (const folder of [from, to]) mkdirSync(folder);
  const program = 'onnxruntime_binding.node';
  // A real Windows binary from the installed package is only read here, so the test also works on
  // other systems. It depends on this folder layout of onnxruntime-node.
  copyFileSync(join('node_modules/onnxruntime-node/bin/napi-v6/win32/x64', program), join(to, program));
  const bring = () => bringLibraries({ platform: 'win32', from, to: [to] });
  expect(bring).toThrow('msvcp140.dll');

  const libraries = ['msvcp140.dll', 'vcruntime140.dll', 'vcruntime140_1.dll', 'msvcp140_2.dll', 'vcomp140.dll'];
  // The first library's content names a further one in capitals, so libraries that are brought can
  // ask for others and case doesn't matter. Nothing written here names vcomp140.dll, and it must
  // stay behind although the source folder has it.
  for (const name of libraries) writeFileSync(join(from, name), name === 'msvcp140.dll' ? 'MSVCP140_2.dll' : '');
  bring();
  expect(readdirSync(to).sort()).toEqual([...libraries.slice(0, 4), program].sort());
});

test('a release goes from step to step, and no further than the first thing that is missing', async () => {
  const done: string[] = [];
  // The name is noted before the work starts, so done also holds a step that fails.
  const step = (name: string, work: () => unknown) => ({
    name,
    help: `Get ${name}.`,
    run() {
      done.push(name);
      return work();
    },
  });
  const missing = () => Promise.reject(new Error('no digest'));
  const end = (...steps: ReturnType<typeof step>[]) => release([], { steps, log, error: log });
  expect(
    await end(
      step('build', () => {}),
      step('speech', missing),
      step('installers', () => {}),
    ),
  ).toBe(1);
  // The rejected step is in the list but installers is not, since the run ended there. The last
  // two lines are the error's message, then the step's name with its help.
  expect([done, said.slice(-2)]).toEqual([
    ['build', 'speech'],
    ['no digest', '\nNo release yet: speech. Get speech.'],
  ]);
  // A step can also stop the release by returning a number other than 0. The build step above
  // returned nothing and counted as done.
  expect(await end(step('secrets', () => 1))).toBe(1);
  expect(await end(step('secrets', () => 0))).toBe(0);
});

test('a data folder is told in numbers', () => {
  // Noon in UTC is 09:00 in São Paulo, the zone that the test configuration sets, hence the
  // savedAt line with 09:00:00.
  const agora = Date.parse('2026-12-20T12:00:00Z');
  const write = (name: string, value: unknown) =>
    writeFileSync(join(root, name), typeof value === 'string' ? value : JSON.stringify(value));
  write('brivane.json', {
    tasks: [{ mine: true, carried: true, rollCount: 3 }, { mine: true, done: true, carried: true }, { mine: false }],
    parked: [{}],
    savedAt: agora,
  });
  // Seven texts of 82 characters, each a millisecond older than the one before. The extra entry
  // has no createdAt and isn't counted, so the report says 7 and not 8.
  const commitments = Array.from({ length: 7 }, (_, i) => ({ text: `${i} ${'x'.repeat(80)}`, createdAt: agora - i }));
  write('commitments.json', { version: 1, commitments: [...commitments, { text: 'old' }] });
  write('diagnostico.log', '10:00:00.000  day rolled over\n11:22:33.444  radar status {}\n\n');
  lookAtData([], { env: { PEVANTO_DATA_DIR: root }, log, agora });
  // One logged string may hold several lines, so all are joined and split again before whole lines
  // are compared.
  const lines = said.join('\n').split('\n');
  for (const line of [
    '   linhas "day rolled over" nesta sessão: 1',
    '   aguardando triagem: 1',
    '   maior rollCount: 3 dias',
    '   savedAt: 20/12/2026, 09:00:00',
    '   última linha escrita: 11:22:33.444  (tem que ser agora, não horas atrás)',
    '   compromissos capturados nos últimos 3 dias: 7',
    '   pendentes: 1  (o painel mostra 4; "ver tudo" abre todas)',
    '   no cofre: 1',
  ])
    expect(lines).toContain(line);
  // Of the seven, the last five in file order are quoted, each cut to 58 characters.
  expect(lines.filter((line) => line.startsWith('     "'))).toEqual(commitments.slice(2).map(({ text }) => `     "${text.slice(0, 58)}"`));

  // A bare list in place of the object, and no log file: the report must still come out, with
  // nothing where the time would be.
  write('commitments.json', []);
  rmSync(join(root, 'diagnostico.log'));
  said = [];
  lookAtData([], { env: { PEVANTO_DATA_DIR: root }, log, agora });
  expect(said.join('\n')).toContain('   última linha escrita:   (tem');

  rmSync(join(root, 'commitments.json')); // as on Linux, where nothing catches a promise
  said = [];
  lookAtData([], { env: { PEVANTO_DATA_DIR: root }, log, agora });
  expect(said.join('\n')).toContain('   compromissos capturados nos últimos 3 dias: 0');
});

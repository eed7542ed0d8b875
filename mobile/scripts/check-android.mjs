// Compiles the phone's native part and runs its tests without Android: `node mobile/scripts/check-android.mjs`, from the root.
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { makeStubs } from './stubs/index.mjs';

const APP = 'mobile/android/app/src';
const OUT = 'dist/android';
const LIBRARIES = ['junit4', 'hamcrest', 'json-android'].map((name) => `/usr/share/java/${name}.jar`);

const run = (program, args, cwd = '.') => {
  const { status } = spawnSync(program, args, { stdio: 'inherit', cwd });
  if (status !== 0) process.exit(status ?? 1);
};
const javaIn = (folder) =>
  existsSync(folder)
    ? readdirSync(folder, { recursive: true })
        .filter((name) => name.endsWith('.java'))
        .map((name) => join(folder, name))
    : [];

run(process.execPath, ['scripts/need.mjs', 'javac', ...LIBRARIES]);
if (!existsSync('mobile/node_modules/@nativescript')) run('npm', ['ci', '--prefix', 'mobile']);

rmSync(OUT, { recursive: true, force: true });
const own = javaIn(`${APP}/main/java`);
const tests = javaIn(`${APP}/test/java`);
const stubs = makeStubs(
  own.map((file) => readFileSync(file, 'utf8')),
  `${APP}/main/res`,
);
for (const [name, text] of stubs) {
  mkdirSync(join(OUT, 'stubs', dirname(name)), { recursive: true });
  writeFileSync(join(OUT, 'stubs', name), text);
}
const classes = [resolve(OUT, 'classes'), ...LIBRARIES].join(':');
const files = [...[...stubs.keys()].map((name) => join(OUT, 'stubs', name)), ...own, ...tests];
writeFileSync(`${OUT}/files`, files.join('\n'));
run('javac', ['--release', '17', '-proc:none', '-nowarn', '-encoding', 'UTF-8', '-d', `${OUT}/classes`, '-cp', classes, `@${OUT}/files`]);
const names = tests
  .filter((file) => file.endsWith('Test.java'))
  .map((file) => file.slice(`${APP}/test/java/`.length, -'.java'.length).replaceAll('/', '.'));
run('java', ['-cp', classes, 'org.junit.runner.JUnitCore', ...names], 'mobile/android/app'); // where Android's build runs them too

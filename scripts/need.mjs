// Makes sure that programs which npm can't bring are there: `node scripts/need.mjs chromium Xvfb`. What follows `--welcome` only saves time.
import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/**
 * Keys are what a caller may ask for, values the Debian packages that bring it. A key with a
 * leading slash is a file, not a program. A name without an entry is taken for the package's own
 * name, so only differing names, or ones that need company such as fonts, stand here.
 */
const PACKAGES = {
  chromium: ['chromium', 'fontconfig', 'fonts-dejavu-core'],
  Xvfb: ['xvfb'],
  mcs: ['mono-mcs'],
  ip: ['iproute2'],
  javac: ['default-jdk-headless'],
  '/usr/share/java/junit4.jar': ['junit4'],
  '/usr/share/java/hamcrest.jar': ['libhamcrest-java'],
  '/usr/share/java/json-android.jar': ['libandroid-json-org-java'],
};
/**
 * A program also counts as there under one of these names: with google-chrome on the PATH,
 * chromium isn't installed.
 */
const OTHER_NAMES = { chromium: ['chromium-browser', 'google-chrome', 'google-chrome-stable'] };

const onPath = (name) =>
  (process.env.PATH ?? '').split(delimiter).some((dir) => {
    try {
      accessSync(join(dir, name), constants.X_OK);
      return true;
    } catch {
      return false;
    }
  });

const isThere = (name) => (name.startsWith('/') ? existsSync(name) : onPath(name));
const missing = (names) => names.filter((name) => ![name, ...(OTHER_NAMES[name] ?? [])].some(isThere));
/**
 * `chromium Xvfb --welcome mcs` gives needed [chromium, Xvfb] and welcome [mcs]. The separator
 * includes its spaces, so at least one needed name must come first.
 */
const [needed, welcome = []] = process.argv
  .slice(2)
  .join(' ')
  .split(' --welcome ')
  .map((names) => names.split(' '));
if (!install(missing(needed))) process.exit(1);
if (process.getuid?.() === 0) install(missing(welcome)); // else nobody is asked for what only saves time

function install(names) {
  if (!names.length) return true;
  const packages = names.flatMap((name) => PACKAGES[name] ?? [name]);
  const command = `apt-get install -y --no-install-recommends ${packages.join(' ')}`;
  // Without root or apt-get nothing is installed: the person gets the command to run, and the
  // caller a false.
  if (process.getuid?.() !== 0 || !onPath('apt-get')) {
    console.error(`Pevanto needs ${names.join(' and ')} here. On Debian: sudo ${command}`);
    return false;
  }
  console.log(`Installing Debian's ${packages.join(', ')} (needed here, missing on this machine)…`);
  // Only stdout is thrown away, so apt's errors still show. The noninteractive frontend keeps
  // package setup from waiting for an answer.
  const run = (line) =>
    spawnSync('sh', ['-c', `${line} >/dev/null`], { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } });
  // A status of null, when sh couldn't start or was killed, counts as failure too.
  return run('apt-get update -qq').status === 0 && run(command).status === 0;
}

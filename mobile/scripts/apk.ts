/**
 * `npm run apk` builds the phone app to try out, `npm run apk:release` the signed one that people install.
 * What is missing on this computer is said before anything is fetched.
 */
import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { checkAddresses } from '../../scripts/release.ts';
import { main as buildWww } from './build-www.ts';
import { main as fetchWhisperSource } from './fetch-whisper-src.ts';

const ANDROID = 'mobile/android';

export async function main(args: string[] = [], settings = process.env) {
  const signed = args.includes('--release');
  if (!settings.ANDROID_HOME && !settings.ANDROID_SDK_ROOT && !existsSync(`${ANDROID}/local.properties`))
    throw new Error("Set ANDROID_HOME to the folder of Android's SDK.");
  if (signed) checkAddresses();
  const env = signed ? { ...settings, PEVANTO_KEYSTORE: checkedKey(settings) } : settings;

  const run = (line: string, cwd = 'mobile') => execFileSync(line, { cwd, env, stdio: 'inherit', shell: true });
  run('npm install');
  await fetchWhisperSource();
  buildWww();
  run('npx cap sync android');
  const gradle = process.platform === 'win32' ? '.\\gradlew.bat' : 'sh gradlew';
  run(`${gradle} ${signed ? 'assembleRelease' : 'assembleDebug'}`, ANDROID);
  const kind = signed ? 'release' : 'debug';
  const app = `${ANDROID}/app/build/outputs/apk/${kind}/app-${kind}.apk`;
  console.log(`\nThe app is ${app}. Onto a phone that is plugged in: adb install -r ${app}`);
}

/** The file with the key that signs the app. Gradle would come to a wrong password only after minutes. */
function checkedKey(env: NodeJS.ProcessEnv): string {
  if (!env.PEVANTO_KEYSTORE || !env.PEVANTO_KEYSTORE_PASSWORD)
    throw new Error(
      'Set PEVANTO_KEYSTORE to the file with the key that signs the app, and PEVANTO_KEYSTORE_PASSWORD: see mobile/README.md.',
    );
  const file = resolve(env.PEVANTO_KEYSTORE);
  const keytool = env.JAVA_HOME ? join(env.JAVA_HOME, 'bin', 'keytool') : 'keytool';
  const look = ['-list', '-keystore', file, '-storepass:env', 'PEVANTO_KEYSTORE_PASSWORD', '-alias', 'pevanto'];
  const { error, status, stdout } = spawnSync(keytool, look, { env, encoding: 'utf8' });
  if (error) throw new Error('The app is built with JDK 21. None was found here.');
  if (status !== 0) throw new Error(`PEVANTO_KEYSTORE can't be used. ${stdout.trim()}`);
  return file;
}

/** What the Android project needs beside the web folder: the local model, and the file that tells speech from silence. */
import { createHash } from 'node:crypto';
import { copyFileSync, cpSync, existsSync, mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import pins from '../../desktop/speech/pins.json' with { type: 'json' };
import { ADDRESSES } from '../../proxy/lib/addresses.ts';

const APP = 'mobile/android/app';
const ASSETS = `${APP}/src/main/assets`;
const PHONE_MODEL = 'mobile/vendor/osterlo-int8';
const MODEL_FILES = ['osterlo.onnx', 'tokenizer.json', 'verbos.json', 'cabeca.json'];
/** Where the desktop's speech program was fetched to, or the phone's own. */
const SPEECH_FOLDERS = ['vendor/whisper/win', 'vendor/whisper/linux', 'vendor/whisper/mac', 'mobile/vendor'];

/** A version of the app without its release note doesn't build. */
export function checkNotes(root = '.') {
  const gradle = readFileSync(join(root, APP, 'build.gradle'), 'utf8');
  const version = /versionName\s+["'](.+?)["']/.exec(gradle)?.[1] ?? '';
  const notes = readFileSync(join(root, 'mobile/src/novidades.ts'), 'utf8');
  if (!version || !new RegExp(`["']${version.replaceAll('.', '\\.')}["']`).test(notes))
    throw new Error(`falta a nota da versão ${version} em mobile/src/novidades`);
}

/** One that was compressed for the phone, else the one that the desktop ships. Answers the files that were copied. */
export function copyModel(root = '.'): string[] {
  const from =
    [PHONE_MODEL, 'vendor/osterlo'].map((folder) => join(root, folder)).find((folder) => existsSync(join(folder, MODEL_FILES[0]!))) ??
    join(root, 'vendor/osterlo');
  const missing = MODEL_FILES.find((name) => !existsSync(join(from, name)));
  if (missing) throw new Error(`falta o modelo: ${join(from, missing)}`);
  const to = join(root, ASSETS, 'osterlo');
  mkdirSync(to, { recursive: true });
  const changed = MODEL_FILES.filter((name) => !isSame(join(from, name), join(to, name)));
  for (const name of changed) copyFileSync(join(from, name), join(to, name));
  return changed;
}

export function copySpeechFile(root = '.') {
  const { file } = pins.vad;
  const found = SPEECH_FOLDERS.map((folder) => join(root, folder, file)).find((path) => existsSync(path));
  if (!found) throw new Error(`falta ${file}: node scripts/run.mjs mobile/scripts/fetch-whisper-src.ts`);
  mkdirSync(join(root, ASSETS, 'voz'), { recursive: true });
  copyFileSync(found, join(root, ASSETS, 'voz', file));
}

/** Of what the app brings with it. */
export function copyLicences() {
  cpSync('build/licenses', `${ASSETS}/licencas`, { recursive: true });
}

/** The addresses and the speech model's pin that the rest of the project uses. */
export function writePublished() {
  writeFileSync(`${ASSETS}/publicado.json`, JSON.stringify({ site: ADDRESSES.site, fala: pins.model }));
}

/** By content: a model that was trained again may have the same size. */
function isSame(a: string, b: string): boolean {
  const digest = (file: string) => createHash('sha256').update(readFileSync(file)).digest('hex');
  return existsSync(b) && statSync(a).size === statSync(b).size && digest(a) === digest(b);
}

// What the Android project needs beside the web folder: the local model, and the file that tells speech from silence.
import { createHash } from 'node:crypto';
import { copyFileSync, cpSync, existsSync, mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { build } from 'esbuild';

const APP = 'mobile/android/app';
const ASSETS = `${APP}/src/main/assets`;
const PHONE_MODEL = 'mobile/vendor/osterlo-int8';
const MODEL_FILES = ['osterlo.onnx', 'tokenizer.json', 'verbos.json', 'cabeca.json'];
const SPEECH_FILE = 'ggml-silero-v6.2.0.bin';

/** A version of the app without its release note doesn't build. */
export function checkNotes(root = '.') {
  const gradle = readFileSync(join(root, APP, 'build.gradle'), 'utf8');
  const version = /versionName\s+["'](.+?)["']/.exec(gradle)?.[1] ?? '';
  const notes = readFileSync(join(root, 'mobile/src/novidades.ts'), 'utf8');
  if (!version || !new RegExp(`["']${version.replaceAll('.', '\\.')}["']`).test(notes))
    throw new Error(`falta a nota da versão ${version} em mobile/src/novidades`);
}

/** One that was compressed for the phone, else the one that the desktop ships. Answers the files that were copied. */
export function copyModel(root = '.') {
  const from = [PHONE_MODEL, 'vendor/osterlo']
    .map((folder) => join(root, folder))
    .find((folder) => existsSync(join(folder, MODEL_FILES[0])));
  const missing = MODEL_FILES.find((name) => !from || !existsSync(join(from, name)));
  if (missing) throw new Error(`falta o modelo: ${join(from ?? 'vendor/osterlo', missing)}`);
  const to = join(root, ASSETS, 'osterlo');
  mkdirSync(to, { recursive: true });
  const changed = MODEL_FILES.filter((name) => !isSame(join(from, name), join(to, name)));
  for (const name of changed) copyFileSync(join(from, name), join(to, name));
  return changed;
}

/** It comes with the desktop's speech program. Without it silence is read too; answers whether it is there. */
export function copySpeechFile(root = '.') {
  const found = ['win', 'linux', 'mac'].map((system) => join(root, 'vendor/whisper', system, SPEECH_FILE)).find((file) => existsSync(file));
  if (!found) return false;
  mkdirSync(join(root, ASSETS, 'voz'), { recursive: true });
  copyFileSync(found, join(root, ASSETS, 'voz', SPEECH_FILE));
  return true;
}

/** Of what the app brings with it. */
export function copyLicences(root = '.') {
  cpSync(join(root, 'build/licenses'), join(root, ASSETS, 'licencas'), { recursive: true });
}

/** The addresses and the speech model's pin that the rest of the project uses. */
export async function writePublished(root = '.') {
  const { outputFiles } = await build({ entryPoints: [join(root, 'proxy/lib/addresses.ts')], bundle: true, write: false, format: 'esm' });
  const { ADDRESSES } = await import(`data:text/javascript,${encodeURIComponent(outputFiles[0].text)}`);
  const { model } = JSON.parse(readFileSync(join(root, 'desktop/speech/pins.json'), 'utf8'));
  mkdirSync(join(root, ASSETS), { recursive: true });
  writeFileSync(join(root, ASSETS, 'publicado.json'), JSON.stringify({ site: ADDRESSES.site, fala: model }));
}

/** By content: a model that was trained again may have the same size. */
function isSame(a, b) {
  const digest = (file) => createHash('sha256').update(readFileSync(file)).digest('hex');
  return existsSync(b) && statSync(a).size === statSync(b).size && digest(a) === digest(b);
}

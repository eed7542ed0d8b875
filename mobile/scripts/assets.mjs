// What the Android project needs beside the web folder: the local model, and the file that tells speech from silence.
import { createHash } from 'node:crypto';
import { copyFileSync, existsSync, mkdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';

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

/** The phone's own 8-bit model; the desktop's only when somebody asks for it. Answers the files that were copied. */
export function copyModel(root = '.', { PEVANTO_MODELO_PC } = process.env) {
  const own = existsSync(join(root, PHONE_MODEL, MODEL_FILES[0]));
  if (!own && PEVANTO_MODELO_PC !== '1')
    throw new Error(`falta o modelo do celular em ${PHONE_MODEL}; para montar com o do PC de propósito: PEVANTO_MODELO_PC=1`);
  const from = join(root, own ? PHONE_MODEL : 'vendor/osterlo');
  const missing = MODEL_FILES.find((name) => !existsSync(join(from, name)));
  if (missing) throw new Error(`falta o modelo: ${join(from, missing)}`);
  const to = join(root, ASSETS, 'osterlo');
  mkdirSync(to, { recursive: true });
  const changed = MODEL_FILES.filter((name) => !isSame(join(from, name), join(to, name)));
  for (const name of changed) copyFileSync(join(from, name), join(to, name));
  return changed;
}

export function copySpeechFile(root = '.') {
  const found = ['win', 'linux', 'mac'].map((system) => join(root, 'vendor/whisper', system, SPEECH_FILE)).find((file) => existsSync(file));
  if (!found) throw new Error(`falta ${SPEECH_FILE}: npm run speech`);
  mkdirSync(join(root, ASSETS, 'voz'), { recursive: true });
  copyFileSync(found, join(root, ASSETS, 'voz', SPEECH_FILE));
}

/** By content: a model that was trained again may have the same size. */
function isSame(a, b) {
  const digest = (file) => createHash('sha256').update(readFileSync(file)).digest('hex');
  return existsSync(b) && statSync(a).size === statSync(b).size && digest(a) === digest(b);
}

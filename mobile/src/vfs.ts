/**
 * The data folder in memory, in place of `node:fs`: the stores read and write at once, and every finished write goes on to
 * the phone's own disk through one hook. A path that ends in ".tmp" is half a save: only its renaming is a write.
 *
 * Files that change together are renamed one after the other, and Android may end the app between two of them. The list of
 * their names, which `safe-json` keeps meanwhile, lies on the phone together with their texts, so that a start can finish it.
 */
import { tryTo } from '../../desktop/files/try-to.ts';

interface Kept {
  text: string;
  mtimeMs: number;
  unreadable?: boolean;
}
/** A text, or null for a file that was deleted. */
export type WriteHook = (path: string, text: string | null) => void;

const files = new Map<string, Kept>();
/** They exist on the phone, but couldn't be read there: what is written to them lasts as long as the page. */
const leftAlone = new Set<string>();
const nobody: WriteHook = () => {};
let hook = nobody;
function written(path: string, text: string | null) {
  if (path.endsWith(TOGETHER)) hook(path.replace(TOGETHER, ON_PHONE), text && withTexts(path, text));
  else if (!isHalf(path) && !leftAlone.has(path)) hook(path, text);
}

export const constants = { COPYFILE_EXCL: 1 };

export const readFileSync = (path: string, _encoding?: unknown): string => readable(path).text;

export function writeFileSync(path: string, data: unknown, _options?: unknown): void {
  const at = clean(path);
  const text = String(data);
  files.set(at, { text, mtimeMs: Date.now() });
  written(at, text);
}

export function renameSync(from: string, to: string): void {
  const source = clean(from);
  const target = clean(to);
  const { text } = present(from);
  if (source === target) return;
  files.delete(source);
  files.set(target, { text, mtimeMs: Date.now() });
  written(target, text); // first, so that an end between the two leaves one copy too many, not one too few
  written(source, null);
}

export function copyFileSync(from: string, to: string, exclusive = 0): void {
  const { text } = readable(from);
  if (exclusive && files.has(clean(to))) throw failure('EEXIST', to);
  writeFileSync(to, text);
}

export function statSync(path: string) {
  const { text, mtimeMs } = present(path);
  return { size: text.length, mtimeMs, isFile: () => true, isDirectory: () => false };
}

export const existsSync = (path: string): boolean => files.has(clean(path));

export function readdirSync(path: string): string[] {
  const folder = `${clean(path).replace(/\/$/, '')}/`;
  const inside = [...files.keys()].filter((file) => file.startsWith(folder));
  return [...new Set(inside.map((file) => file.slice(folder.length).split('/')[0]!))];
}

export function unlinkSync(path: string): void {
  const at = clean(path);
  present(at);
  files.delete(at);
  written(at, null);
}

export function rmSync(path: string, _options?: unknown): void {
  if (existsSync(path)) unlinkSync(path);
}

export function mkdirSync(_path: string, _options?: unknown): void {} // folders are only the beginnings of paths

// ---------------------------------------------------------------- start-up

/** Files as they lie on the phone; none of them is written. */
export function _carregar(texts: Record<string, unknown>, now = Date.now()): void {
  for (const [path, text] of Object.entries(texts)) files.set(clean(path), { text: String(text), mtimeMs: now });
  for (const path of files.keys()) if (path.endsWith(ON_PHONE)) goOn(path, now);
}
export function _aoGravar(told: unknown): void {
  hook = typeof told === 'function' ? (told as WriteHook) : nobody;
}
export function _ilegivel(path: string): void {
  leftAlone.add(clean(path));
  files.delete(`${clean(path)}.tmp`); // else it would look whole again, and take changes that go nowhere
  files.set(clean(path), { text: '', mtimeMs: Date.now(), unreadable: true });
}
export function _limpar(): void {
  files.clear();
  leftAlone.clear();
}
export const _arquivos = (): Map<string, Kept> => new Map(files);

// ---------------------------------------------------------------- files that change together

const TOGETHER = '/juntos.tmp'; // the names, as `safe-json` writes them
const ON_PHONE = '/juntos.json'; // name → what the file held before, and its new text

function withTexts(at: string, names: string): string {
  const folder = at.slice(0, -TOGETHER.length);
  const both = (name: string) => [name, [signOf(`${folder}/${name}`), readFileSync(`${folder}/${name}.tmp`)]];
  return JSON.stringify(Object.fromEntries(JSON.parse(names).map(both)));
}

/** Each file that still is as it was before gets its new text; any other has it, or a newer one. */
function goOn(path: string, mtimeMs: number) {
  const folder = path.slice(0, -ON_PHONE.length);
  const decided = tryTo(() => Object.entries<[before: string, text: string]>(JSON.parse(files.get(path)!.text))) ?? [];
  const left = decided.filter(([name, [before]]) => signOf(`${folder}/${name}`) === before);
  for (const [name, [, text]] of left) files.set(`${folder}/${name}.tmp`, { text, mtimeMs });
  files.delete(path);
  files.set(folder + TOGETHER, { text: JSON.stringify(left.map(([name]) => name)), mtimeMs });
}

function signOf(path: string): string {
  const text = files.get(path)?.text ?? '';
  let sum = 0;
  for (let i = 0; i < text.length; i++) sum = (Math.imul(sum, 31) + text.charCodeAt(i)) | 0;
  return `${text.length} ${sum}`;
}

// ---------------------------------------------------------------- paths and failures

function clean(path: string): string {
  const plain = String(path).replace(/[\\/]+/g, '/');
  return plain.startsWith('/') ? plain : `/${plain}`;
}
const isHalf = (path: string) => path.endsWith('.tmp');

function present(path: string): Kept {
  const file = files.get(clean(path));
  if (!file) throw failure('ENOENT', path);
  return file;
}
function readable(path: string): Kept {
  const file = present(path);
  if (file.unreadable) throw failure('EIO', path);
  return file;
}
const failure = (code: string, path: string) => Object.assign(new Error(`${code}: ${path}`), { code });

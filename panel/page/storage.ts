/** The page's few preferences in browser storage. Storage that throws gives the default and writes nothing. */
type StorageKey =
  | 'zalmir.pet'
  | 'zalmir.balloon'
  | 'zalmir.tips'
  | 'zalmir.opens'
  | 'zalmir.tour'
  | 'zalmir.lastVersion'
  | 'zalmir.releaseSeen'
  | 'zalmir.captureSkippedDay'
  | 'zalmir.wheelHintSeen'
  | 'zalmir.tweaks'
  | 'zalmir.draft';

/** The stored text, null when there is none, and `broken` when storage can't be read. */
export function read<T = null>(key: StorageKey, broken: T = null as T): string | null | T {
  try {
    return localStorage.getItem(key);
  } catch {
    return broken;
  }
}
export function write(key: StorageKey, value: string): void {
  try {
    localStorage.setItem(key, value);
  } catch {}
}
export function forget(...keys: StorageKey[]): void {
  try {
    for (const key of keys) localStorage.removeItem(key);
  } catch {}
}

type KeptName = 'area' | 'focus' | 'reviewLater' | 'typed';
/** Handed over once: what somebody typed or began outlives a reload and a closed screen. */
export function keepOnce(name: KeptName, value: unknown): void {
  try {
    sessionStorage.setItem(`zalmir.kept.${name}`, JSON.stringify(value));
  } catch {}
}
export function takeKept<T>(name: KeptName): T | undefined {
  try {
    const text = sessionStorage.getItem(`zalmir.kept.${name}`);
    sessionStorage.removeItem(`zalmir.kept.${name}`);
    return text === null ? undefined : JSON.parse(text);
  } catch {}
}

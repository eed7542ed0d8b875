/**
 * The page's browser storage, as a data file: what is being typed is in it at every key. The web view puts its own on the disk
 * seconds or minutes later, and an app that Android ends loses that.
 */
import { readFileSync, writeFileSync } from 'node:fs';

type KeptStorage = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;

export function createPageStorage(file: string): KeptStorage {
  let kept = new Map<string, string>();
  try {
    kept = new Map(Object.entries(JSON.parse(readFileSync(file, 'utf8'))));
  } catch {} // nothing was kept yet
  const write = () => writeFileSync(file, JSON.stringify(Object.fromEntries(kept)));

  return {
    getItem: (key) => kept.get(key) ?? null,
    setItem(key, value) {
      if (kept.get(key) === String(value)) return;
      kept.set(key, String(value));
      write();
    },
    removeItem(key) {
      if (kept.delete(key)) write();
    },
  };
}

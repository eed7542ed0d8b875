/** Opens the release notes by itself, once after an update. A fresh install gets the tour instead. */
import { useEffect, useRef } from 'react';
import { outside } from './globals.ts';
import type { Page } from './page.ts';
import { read, write } from './storage.ts';

export function useReleaseOnce({ store, go }: Page, touring: boolean): void {
  const pending = useRef<boolean>(undefined);
  useEffect(() => {
    const version = store.get().data.appVersion;
    pending.current ??= crossedVersion(version);
    if (!pending.current || touring) return;
    pending.current = false;
    go.showArea('release');
    write('zalmir.releaseSeen', version);
  }, [touring, store, go]);
}

function crossedVersion(version: string): boolean {
  if (!version || !Object.hasOwn(outside.PEVANTO_RELEASES ?? {}, version)) return false;
  const last = read('zalmir.lastVersion', version);
  write('zalmir.lastVersion', version);
  // installs from before versions were stored are known by their finished tour
  const existing = last !== null || read('zalmir.tour') !== null;
  return existing && last !== version && read('zalmir.releaseSeen') !== version;
}

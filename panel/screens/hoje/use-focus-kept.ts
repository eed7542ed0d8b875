import { useLayoutEffect, useRef } from 'react';

/** When the focused row leaves a list, the keyboard goes on at the row that took its place. */
export function useFocusKept(length: number) {
  const list = useRef<HTMLDivElement>(null);
  const at = useRef(-1);

  useLayoutEffect(() => {
    const rows = () => [...(list.current?.querySelectorAll<HTMLElement>('.glance-row') ?? [])];
    const remember = () => {
      at.current = rows().findIndex((row) => row.contains(document.activeElement));
    };
    document.addEventListener('focusin', remember);
    return () => document.removeEventListener('focusin', remember);
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: looks again whenever a row came or went
  useLayoutEffect(() => {
    if (at.current < 0 || document.activeElement !== document.body) return;
    const rows = list.current?.querySelectorAll<HTMLElement>('.glance-row .check');
    rows?.[Math.min(at.current, rows.length - 1)]?.focus();
  }, [length]);
  return list;
}

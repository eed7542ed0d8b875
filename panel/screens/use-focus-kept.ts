import { useLayoutEffect, useRef } from 'react';

/**
 * When what has the keyboard leaves a list, it goes on at the same row, wherever that stands now, or at the one that took its
 * place: there on the same button, so that a list can be worked through.
 */
export function useFocusKept<E extends HTMLElement>(rowsAre: string) {
  const list = useRef<E>(null);
  const last = useRef<{ row: Element; at: number; button: number }>(undefined);

  useLayoutEffect(() => {
    const forget = () => {
      last.current = undefined;
    };
    const remember = () => {
      const { activeElement: active } = document;
      forget();
      if (!active || !list.current?.contains(active)) return;
      const rows = [...list.current.querySelectorAll(rowsAre)];
      // what opened under a row belongs to it
      const at = rows.findLastIndex(
        (row) => row.contains(active) || row.compareDocumentPosition(active) & Node.DOCUMENT_POSITION_FOLLOWING,
      );
      const row = rows[at];
      if (row) last.current = { row, at, button: [...row.querySelectorAll('button')].indexOf(active as HTMLButtonElement) };
    };
    document.addEventListener('focusin', remember);
    document.addEventListener('pointerdown', forget); // who presses beside everything has left by themselves
    return () => {
      document.removeEventListener('focusin', remember);
      document.removeEventListener('pointerdown', forget);
    };
  }, [rowsAre]);

  useLayoutEffect(() => {
    if (!last.current || document.activeElement !== document.body) return;
    const { row, at, button } = last.current;
    const rows = list.current?.querySelectorAll(rowsAre) ?? [];
    const buttons = [...((row.isConnected ? row : rows[Math.min(at, rows.length - 1)])?.querySelectorAll('button') ?? [])];
    (buttons[button] ?? buttons.at(-1))?.focus();
  });
  return list;
}

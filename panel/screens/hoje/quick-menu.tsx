/*
 * Places a small menu at the pointer inside the `.hoje` view and hands it the keyboard. A layout
 * effect positions it and focuses the first button before anything is painted; after that the key
 * handler moves focus between the buttons or leaves. Choosing an item closes the menu, gives focus
 * back to where it was, then runs the item's action.
 */
import { type KeyboardEvent, useLayoutEffect, useRef } from 'react';
import { Icon, type IconName } from '../../icons/icon.tsx';
import { usePressOutside } from '../use-press-outside.ts';

interface Props {
  x: number; // where the pointer was, in the window
  y: number;
  items: { icon: IconName; label: string; act(): unknown }[];
  close(): void;
}
const ROOM = 196; // the menu and a little air

/** The row's own menu, at the pointer. Its keys act; any other closes it. */
export function QuickMenu({ x, y, items, close }: Props) {
  const menu = useRef<HTMLDivElement>(null);
  const before = useRef(document.activeElement as HTMLElement | null);

  useLayoutEffect(() => {
    const element = menu.current!;
    const view = element.closest('.hoje')!;
    const box = view.getBoundingClientRect();
    // Window coordinates become the view's own, held back at the right edge: x 300 in a view 360
    // wide that starts at 20 gives min(280, 164) = 164.
    element.style.left = `${Math.min(x - box.left, view.clientWidth - ROOM)}px`;
    element.style.top = `${y - box.top + view.scrollTop}px`;
    element.scrollIntoView({ block: 'nearest' });
    element.querySelector('button')?.focus({ preventScroll: true });
  }, [x, y]);
  usePressOutside(menu, close);

  const leave = () => {
    close();
    before.current?.focus();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key === 'Enter' || event.key === ' ') return; // the button acts by itself
    event.preventDefault();
    const buttons = [...menu.current!.querySelectorAll('button')];
    const at = buttons.indexOf(document.activeElement as HTMLButtonElement);
    // Wraps at both ends: with four buttons, Down from 3 gives 4 % 4 = 0, and Up from 0 gives -1,
    // which `at` reads as the last.
    const to: Record<string, number> = { ArrowDown: at + 1, ArrowUp: at - 1, Home: 0, End: -1 };
    const next = to[event.key];
    if (next === undefined) leave();
    else buttons.at(next % buttons.length)?.focus();
  };

  return (
    <div className="quick-menu" role="menu" tabIndex={-1} ref={menu} onKeyDown={onKeyDown} onContextMenu={(e) => e.preventDefault()}>
      {items.map(({ icon, label, act }) => (
        <button
          type="button"
          role="menuitem"
          key={label}
          onClick={() => {
            // Focus goes back before the action runs, so an action that moves focus itself has the
            // last word.
            leave();
            act();
          }}
        >
          <Icon name={icon} size={17} />
          {label}
        </button>
      ))}
    </div>
  );
}

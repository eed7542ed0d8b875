/** Quick buttons on an arc round the pet, toward the side of the window where there is room. */
import { type CSSProperties, type KeyboardEvent, useLayoutEffect, useRef } from 'react';
import type { PetLayout, Point } from '../../desktop/bridge/records/page.ts';
import { Icon, isRetro, LineIcon } from '../icons/icon.tsx';
import { RING_ICONS } from '../icons/line-icons.ts';
import { countUse } from '../page/day-texts.ts';
import { tr } from '../page/globals.ts';

type RingIconName = keyof typeof RING_ICONS;
export interface RingItem {
  /**
   * Serves React as the key and also names the button in the use count, as `ring_` plus the key;
   * renaming it starts a new count.
   */
  key: string;
  icon?: RingIconName;
  text?: string; // stands in place of the icon
  label: string;
  on?: boolean;
  act: () => void;
}

const RADIUS = 90;
const FIRST = -128; // degrees from straight up
const LAST = 42;
const LAST_WITH_TEXT = 0; // a wide pill further round would cross the window's edge

/** Each button's centre, seen from the pet's. */
export function ringPlaces(items: Pick<RingItem, 'text'>[], layout: PetLayout): Point[] {
  // A single item with text shortens the arc for all the buttons, not just for its own.
  const last = items.some((item) => item.text) ? LAST_WITH_TEXT : LAST;
  return items.map((_, i) => {
    // The share runs from 0 to 1 along the arc. A lone button goes to the middle, where the
    // division would otherwise be 0 by 0.
    const share = items.length === 1 ? 0.5 : i / (items.length - 1);
    // Six icons lie 34 degrees apart, from -128 to 42. The first lands at x -71, y 55, left of the
    // pet and below its centre, as y grows downward. With `horizontal` 'right' x is mirrored to
    // 71, and 'below' mirrors y in the same way.
    const angle = ((FIRST + (last - FIRST) * share) * Math.PI) / 180;
    const x = RADIUS * Math.sin(angle) * (layout.horizontal === 'right' ? -1 : 1);
    const y = -RADIUS * Math.cos(angle) * (layout.vertical === 'below' ? -1 : 1);
    // Adding 0 turns a rounded -0 into a plain 0.
    return { x: Math.round(x) + 0, y: Math.round(y) + 0 };
  });
}

interface PetRingProps {
  items: RingItem[];
  layout: PetLayout;
  byKeys: boolean; // its first button then waits for them
  onEnter: () => void;
  onLeave: () => void;
  onClose: () => void;
}
export function PetRing({ items, layout, byKeys, onEnter, onLeave, onClose }: PetRingProps) {
  const ring = useRef<HTMLDivElement>(null);
  const first = items[0]?.key;
  // biome-ignore lint/correctness/useExhaustiveDependencies: other buttons begin with another one
  useLayoutEffect(() => {
    // Runs again when the first key changes, for example from 'hide' to 'back', because the button
    // that had focus is then gone. A ring opened by the pointer leaves focus alone.
    if (byKeys) ring.current?.querySelector('button')?.focus();
  }, [byKeys, first]);
  const onKeyDown = (event: KeyboardEvent) => {
    // Undefined for keys other than the four arrows. Apart from Escape, those return early and
    // keep their usual effect.
    const step = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 }[event.key];
    if (event.key === 'Escape') onClose();
    else if (step) {
      const buttons = [...ring.current!.querySelectorAll('button')];
      // Goes round at both ends: from the first button a step back gives at(-1), the last one, and
      // from the last of four a step on gives 4 % 4, the first.
      buttons.at((buttons.indexOf(document.activeElement as HTMLButtonElement) + step) % buttons.length)?.focus();
    } else return;
    event.preventDefault();
    event.stopPropagation();
  };
  const places = ringPlaces(items, layout);
  // The sign of x on the side where the window's edge is near. Tips of buttons on that side get
  // the 'edge' class.
  const toEdge = layout.horizontal === 'right' ? -1 : 1;
  return (
    <div
      ref={ring}
      className="pet-ring"
      role="menu"
      aria-label={tr('atalhos do pet')}
      onPointerEnter={onEnter}
      onPointerLeave={onLeave}
      onKeyDown={onKeyDown}
    >
      {items.map(({ key, icon, text, label, on, act }, i) => {
        const { x, y } = places[i]!;
        return (
          <button
            key={key}
            type="button"
            role="menuitem"
            className={`pet-ring-btn${text ? ' text' : ''}${on ? ' on' : ''}`}
            aria-label={label}
            style={{ '--x': `${x}px`, '--y': `${y}px`, '--i': i } as CSSProperties}
            onClick={(event) => {
              // Keeps the click from also reaching handlers further up. The use is counted before
              // `act`, which may close the ring.
              event.stopPropagation();
              countUse(`ring_${key}`);
              act();
            }}
          >
            {text || (icon && <RingIcon name={icon} />)}
            <span className={x * toEdge > 0 ? 'tip edge' : 'tip'}>
              <span className="few-lines">{label}</span>
            </span>
          </button>
        );
      })}
    </div>
  );
}

export function RingIcon({ name }: { name: RingIconName }) {
  // The retro icon set draws 'dump' with its 'pen', while the line icons are looked up under the
  // ring's own name.
  const art = name === 'dump' ? 'pen' : name;
  return isRetro() ? <Icon name={art} size={18} /> : <LineIcon shapes={RING_ICONS[name]} size={18} />;
}

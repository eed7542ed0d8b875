/** The pet's corner: the panel over it, the dock with whatever floats round the pet. */

import type { CompanionProps } from '../page/companion-props.ts';
import { tr } from '../page/globals.ts';

export function Companion({ children, toast, choice, layout, band, go }: CompanionProps) {
  const sides = `${layout.horizontal === 'right' ? ' opens-right' : ''}${layout.vertical === 'below' ? ' opens-below' : ''}`;
  return (
    <div className={`companion u-${band}${sides}`}>
      {children}
      <div className="pet-dock">
        {toast}
        <div className="pet-hitwrap">
          <button
            type="button"
            className="pet-hit"
            aria-label={tr('abrir {a}; arraste para mover', { a: choice === 'luna' ? 'Luna' : 'Pevanto' })}
            onClick={go.toggle}
          >
            <span className="pet-aura" />
            <svg viewBox="0 0 105 105" aria-hidden="true">
              <circle cx="52" cy="52" r="30" fill="var(--gold)" />
            </svg>
            <span className="pet-shadow" />
          </button>
        </div>
      </div>
    </div>
  );
}

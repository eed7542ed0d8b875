import type { ReactNode } from 'react';

/** One balloon over the pet; what it says comes first, its buttons below. */
export function Bubble({ kind = '', head, children }: { kind?: string; head?: string; children: ReactNode }) {
  return (
    <div className={`bubble ${kind}`.trim()}>
      {head && <span className="head">{head}</span>}
      {children}
    </div>
  );
}

interface ActionProps {
  look?: 'accent' | 'plain' | '';
  name?: string;
  disabled?: boolean;
  act: () => unknown;
  children: ReactNode;
}
export function Action({ look = '', name = '', disabled, act, children }: ActionProps) {
  return (
    <button type="button" className={`btn small ${look} ${name}`.replace(/ +/g, ' ').trim()} disabled={disabled} onClick={act}>
      {children}
    </button>
  );
}

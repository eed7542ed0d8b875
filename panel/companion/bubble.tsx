/*
 * Gives the balloons their common frame and their small buttons. Class names passed in are joined
 * to the fixed ones, so each balloon can be styled apart.
 */
import type { ReactNode, Ref } from 'react';

interface BubbleProps {
  kind?: string;
  head?: string;
  ref?: Ref<HTMLDivElement>;
  children: ReactNode;
}
/** One balloon over the pet; what it says comes first, its buttons below. */
export function Bubble({ kind = '', head, ref, children }: BubbleProps) {
  return (
    <div ref={ref} className={`bubble ${kind}`.trim()}>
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
/**
 * Empty parts leave double spaces, which are folded: no look and the name "tour-next" give "btn
 * small tour-next".
 */
export function Action({ look = '', name = '', disabled, act, children }: ActionProps) {
  return (
    <button type="button" className={`btn small ${look} ${name}`.replace(/ +/g, ' ').trim()} disabled={disabled} onClick={act}>
      {children}
    </button>
  );
}

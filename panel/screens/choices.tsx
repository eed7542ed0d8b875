/** Buttons of which one is chosen. */
import type { CSSProperties, KeyboardEvent, ReactNode } from 'react';

/**
 * Keys without an entry give undefined, so onKeyDown leaves them, Tab included, to the browser.
 */
const STEPS: Record<string, number> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 };
const radiosIn = (group: Element) => [...group.querySelectorAll<HTMLElement>('[role="radio"]')];

/** The Tab key stops once at a group, at its choice; the arrows choose. */
export function RadioGroup({ name, className, children }: { name: string; className: string; children: ReactNode }) {
  // React calls this with null and then the element after each render of RadioGroup, because the
  // function is new each time. That keeps the tab stop on the radio that is checked by now; null
  // gives an empty list and does nothing.
  const oneStop = (group: Element | null) => {
    const radios = group ? radiosIn(group) : [];
    // With nothing checked the first radio is the stop, so the group can still be reached with
    // Tab.
    const stop = radios.find((radio) => radio.ariaChecked === 'true') ?? radios[0];
    for (const radio of radios) radio.tabIndex = radio === stop ? 0 : -1;
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const step = STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    const radios = radiosIn(event.currentTarget);
    // Wraps at both ends: with three radios, 2 + 1 gives 3 % 3 = 0, the first, and 0 - 1 gives -1,
    // which at() reads as the last.
    const next = radios.at((radios.indexOf(event.target as HTMLElement) + step) % radios.length)!;
    next.focus();
    // The click runs the radio's own choose, so moving the focus also makes the choice.
    next.click();
  };
  return (
    <div className={className} role="radiogroup" aria-label={name} ref={oneStop} onKeyDown={onKeyDown}>
      {children}
    </div>
  );
}

interface Option<T> {
  value: T;
  text: string;
  lang?: string;
}
interface ChoicesProps<T> {
  name: string;
  options: Option<T>[];
  value: T;
  choose(value: T): void;
  two?: boolean; // in two columns
}
/**
 * Options are compared with === and keyed by text, so the texts in one group have to differ.
 */
export function Choices<T>({ name, options, value, choose, two }: ChoicesProps<T>) {
  return (
    <RadioGroup name={name} className={two ? 'choices two' : 'choices'}>
      {options.map((o) => (
        <Radio key={o.text} on={o.value === value} choose={() => choose(o.value)} lang={o.lang}>
          {o.text}
        </Radio>
      ))}
    </RadioGroup>
  );
}

interface RadioProps {
  on: boolean;
  choose(): void;
  children?: ReactNode;
  lang?: string;
  name?: string;
  tint?: string;
}
export function Radio({ on, choose, children, lang, name, tint }: RadioProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a button that looks like one
    <button
      type="button"
      role="radio"
      aria-checked={on}
      aria-label={name}
      className={on ? 'on' : undefined}
      lang={lang}
      style={tint ? ({ '--tint': tint } as CSSProperties) : undefined}
      onClick={choose}
    >
      {children}
    </button>
  );
}

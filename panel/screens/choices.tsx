/** Buttons of which one is chosen. */
import type { CSSProperties, ReactNode } from 'react';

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
export function Choices<T>({ name, options, value, choose, two }: ChoicesProps<T>) {
  return (
    <div className={two ? 'choices two' : 'choices'} role="radiogroup" aria-label={name}>
      {options.map((o) => (
        <Radio key={o.text} on={o.value === value} choose={() => choose(o.value)} lang={o.lang}>
          {o.text}
        </Radio>
      ))}
    </div>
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

/** The few controls that every area is made of. */
import { type ReactNode, useId } from 'react';
import type { SettingsArea } from '../../page/routes.ts';
import { useValue } from '../../page/state.ts';
import type { Settings } from './settings.ts';

export interface Option<T> {
  value: T;
  text: string;
  lang?: string;
}

/** Buttons side by side, one of them chosen. */
export function Choices<T>({ name, options, value, choose }: { name: string; options: Option<T>[]; value: T; choose(value: T): void }) {
  return (
    <div className="choices" role="radiogroup" aria-label={name}>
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
      style={tint ? ({ '--tint': tint } as React.CSSProperties) : undefined}
      onClick={choose}
    >
      {children}
    </button>
  );
}

export function Box({ on, change, title, children }: { on: boolean; change(on: boolean): void; title?: string; children: ReactNode }) {
  const id = useId();
  return (
    <label className="box" htmlFor={id}>
      <input id={id} type="checkbox" checked={on} onChange={(event) => change(event.target.checked)} />
      <span>
        {title && <b>{title}</b>} {children}
      </span>
    </label>
  );
}

/** The control that was just used doesn't end up under the line about it. */
const besideFocus = (line: Element | null) => {
  if (line) document.activeElement?.scrollIntoView({ block: 'nearest' });
};

/** What the area has to say; it stays in sight however long the area is. */
export function Status({ settings, area }: { settings: Settings; area: SettingsArea }) {
  const { said } = useValue(settings);
  if (said?.area !== area) return null;
  return (
    <p className={said.fault ? 'status fault' : 'status'} role="status" ref={besideFocus}>
      {said.text}
    </p>
  );
}

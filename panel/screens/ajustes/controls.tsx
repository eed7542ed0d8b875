/** The few controls that every area is made of. */
import { type ReactNode, useId } from 'react';
import type { SettingsArea } from '../../page/routes.ts';
import { useValue } from '../../page/state.ts';
import type { Settings } from './settings.ts';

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

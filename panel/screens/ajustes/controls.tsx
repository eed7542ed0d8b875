/** The few controls that every area is made of. */
import { type ReactNode, useId } from 'react';
import type { SettingsArea } from '../../page/routes.ts';
import { Spoken } from '../../page/spoken.tsx';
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

type OnOrOff = 'captureConsent' | 'focusGuardConsent' | 'openAtLogin' | 'radarAnyApp' | 'radarConsent' | 'shareData' | 'usageCounts';
interface SwitchProps {
  settings: Settings;
  area?: SettingsArea;
  choice: OnOrOff;
  title: string;
  children: ReactNode;
}
/** A choice that is saved the moment it changes. */
export function Switch({ settings, area = 'privacy', choice, title, children }: SwitchProps) {
  const { choices } = useValue(settings);
  return (
    <Box on={choices[choice]} change={(on) => settings.save(area, { [choice]: on })} title={title}>
      {children}
    </Box>
  );
}

/** The control that was just used doesn't end up under the line about it. */
const besideFocus = (line: Element | null) => {
  if (line) document.activeElement?.scrollIntoView({ block: 'nearest' });
};

/** What the area has to say; it stays in sight however long the area is. */
export function Status({ settings, area }: { settings: Settings; area: SettingsArea }) {
  const { said } = useValue(settings);
  return (
    <Spoken>
      {said?.area === area && (
        <p className={said.fault ? 'status fault' : 'status'} ref={besideFocus}>
          {said.text}
        </p>
      )}
    </Spoken>
  );
}

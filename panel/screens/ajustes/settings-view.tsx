/** "Ajustes": a menu of areas, each a page of its own. What a person changes is saved at once. */
import { type ComponentType, useEffect, useRef, useState } from 'react';
import { Icon } from '../../icons/icon.tsx';
import { countUse } from '../../page/day-texts.ts';
import { brain, tr } from '../../page/globals.ts';
import type { SettingsArea } from '../../page/routes.ts';
import { takesFocus } from '../../page/takes-focus.ts';
import { AppearanceArea } from './appearance.tsx';
import { type AreaProps, SETTINGS_AREAS } from './areas.ts';
import { CalendarArea } from './calendar.tsx';
import { FeedbackArea } from './feedback.tsx';
import { HelpArea } from './help.tsx';
import { PhoneSettings } from './phone.tsx';
import { PrivacyArea } from './privacy.tsx';
import { ReleaseNotesView } from './release-notes-view.tsx';
import { createSettings } from './settings.ts';

interface SettingsProps extends Omit<AreaProps, 'settings'> {
  area: SettingsArea;
  show(area: SettingsArea): void;
}

/**
 * 'menu' has no entry because `Menu` is drawn in its place. The type lets an area go without a
 * component; such an area would show its back bar and nothing below it.
 */
const AREAS: { [K in SettingsArea]?: ComponentType<AreaProps> } = {
  appearance: AppearanceArea,
  calendar: CalendarArea,
  phone: PhoneSettings,
  privacy: PrivacyArea,
  release: ({ appVersion }) => <ReleaseNotesView version={appVersion} />,
  help: HelpArea,
  feedback: FeedbackArea,
};

export function SettingsView(props: SettingsProps) {
  const { area, show } = props;
  // One settings object for as long as the screen is open, shared by all areas, so typed feedback
  // and edited links survive a walk through the menu. The initializer form keeps a redraw from
  // creating another.
  const [settings] = useState(() => createSettings(brain));
  // Tells `Menu` which entry the person came from, so that this one gets `takesFocus` on the way
  // back.
  const last = useRef<SettingsArea>(area); // but the menu
  const top = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // Passing true keeps the unsaved links as well as the feedback, since the page may be loaded
    // anew. Closing the screen, below, keeps the feedback alone.
    const leaveNothing = () => document.hidden && settings.keepTyped(true); // a phone ends what nobody sees
    settings.load();
    document.addEventListener('visibilitychange', leaveNothing);
    return () => {
      document.removeEventListener('visibilitychange', leaveNothing);
      settings.keepTyped();
    };
  }, [settings]);
  useEffect(() => {
    if (area !== 'menu') last.current = area;
    // The scrolling element is the same for the menu and all areas, so without this a new area
    // would open at the depth the last one was left.
    top.current?.scrollTo(0, 0); // each area starts at its top
  }, [area]);

  const open = (id: SettingsArea) => {
    // Counts openings from the menu, 'privacy' as 'sec_privacy'. The back button calls `show`
    // directly and isn't counted.
    countUse(`sec_${id}`);
    show(id);
  };
  const Area = AREAS[area];
  return (
    <div className="panel-body settings" ref={top}>
      {area === 'menu' ? (
        <Menu open={open} from={last.current} />
      ) : (
        <>
          <div className="back-bar">
            <button type="button" ref={takesFocus} aria-label={tr('voltar para os ajustes')} onClick={() => show('menu')}>
              <Icon name="back" size={15} />
              {tr('Ajustes')}
            </button>
            <h1>{SETTINGS_AREAS.find((a) => a.id === area)?.label}</h1>
          </div>
          {Area && <Area {...props} settings={settings} />}
        </>
      )}
    </div>
  );
}

function Menu({ open, from }: { open(id: SettingsArea): void; from: SettingsArea }) {
  return (
    <>
      <h1 className="title">{tr('Ajustes')}</h1>
      <p className="sub">{tr('Escolha uma área. O restante fica fora da vista.')}</p>
      <ul className="areas" aria-label={tr('áreas dos ajustes')}>
        {SETTINGS_AREAS.map(({ id, label, subtitle, icon }) => (
          <li key={id}>
            <button type="button" ref={id === from ? takesFocus : undefined} data-label={label} onClick={() => open(id)}>
              <Icon name={icon} size={19} />
              <span>
                <b>{label}</b>
                {subtitle}
              </span>
              <Icon name="chevron" size={15} />
            </button>
          </li>
        ))}
      </ul>
    </>
  );
}

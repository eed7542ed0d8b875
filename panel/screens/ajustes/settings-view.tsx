/** "Ajustes": a menu of areas, each a page of its own. What a person changes is saved at once. */
import { type ComponentType, useEffect, useRef, useState } from 'react';
import type { CalendarIssue } from '../../../desktop/bridge/records/calendars.ts';
import { Icon } from '../../icons/icon.tsx';
import type { BalloonLeader, PetChoice } from '../../page/companion-props.ts';
import { countUse } from '../../page/day-texts.ts';
import { brain, tr } from '../../page/globals.ts';
import type { Look, Preferences } from '../../page/look.ts';
import type { Asked, SettingsArea } from '../../page/routes.ts';
import type { Tweaks } from '../../page/tweaks.ts';
import { AppearanceArea } from './appearance.tsx';
import { SETTINGS_AREAS } from './areas.ts';
import { CalendarArea } from './calendar.tsx';
import { FeedbackArea } from './feedback.tsx';
import { HelpArea } from './help.tsx';
import { PhoneSettings } from './phone.tsx';
import { PrivacyArea } from './privacy.tsx';
import { ReleaseNotesView } from './release-notes-view.tsx';
import { createSettings, type Settings } from './settings.ts';

interface SettingsProps {
  /** The area to open: each `n` is used once, so that the same area can be asked for again. */
  asked: Asked<SettingsArea>;
  calendarIssues: CalendarIssue[];
  appVersion: string;
  look: Look; // theme in force, theme mode, whether colours follow the pet, accent
  preferences: Preferences; // pet, balloon leader, hover tips
  choosePet(pet: PetChoice): void;
  chooseBalloon(leader: BalloonLeader): void;
  setTips(on: boolean): void;
  tweaks: Tweaks; // theme, followPetTheme, accent, ringMic, zalmirStyle, lunaStyle
  setTweaks(edits: Partial<Tweaks>): void;
}
export type AreaProps = SettingsProps & { settings: Settings };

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
  const { asked } = props;
  const [settings] = useState(() => createSettings(brain));
  const [area, setArea] = useState(asked.what);
  const top = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const leaveNothing = () => document.hidden && settings.keepTyped(true); // a phone ends what nobody sees
    settings.load();
    document.addEventListener('visibilitychange', leaveNothing);
    return () => {
      document.removeEventListener('visibilitychange', leaveNothing);
      settings.keepTyped();
    };
  }, [settings]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same area can be asked for again
  useEffect(() => setArea(asked.what), [asked.what, asked.n]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each area starts at its top
  useEffect(() => void top.current?.scrollTo(0, 0), [area]);

  const open = (id: SettingsArea) => {
    countUse(`sec_${id}`);
    setArea(id);
  };
  const Area = AREAS[area];
  return (
    <div className="panel-body settings" ref={top}>
      {area === 'menu' ? (
        <Menu open={open} />
      ) : (
        <>
          <div className="back-bar">
            <button type="button" aria-label={tr('voltar para os ajustes')} onClick={() => setArea('menu')}>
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

function Menu({ open }: { open(id: SettingsArea): void }) {
  return (
    <>
      <h1 className="title">{tr('Ajustes')}</h1>
      <p className="sub">{tr('Escolha uma área. O restante fica fora da vista.')}</p>
      <ul className="areas" aria-label={tr('áreas dos ajustes')}>
        {SETTINGS_AREAS.map(({ id, label, subtitle, icon }) => (
          <li key={id}>
            <button type="button" data-label={label} onClick={() => open(id)}>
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

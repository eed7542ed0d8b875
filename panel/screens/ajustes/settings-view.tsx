import type { CalendarIssue } from '../../../desktop/contract.ts';
import type { BalloonLeader, PetChoice } from '../../page/companion-props.ts';
import { tr } from '../../page/globals.ts';
import type { Look, Preferences } from '../../page/look.ts';
import type { Asked, SettingsArea } from '../../page/routes.ts';
import type { Tweaks } from '../../page/tweaks.ts';

export interface SettingsProps {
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

export function SettingsView(_props: SettingsProps) {
  return (
    <div className="panel-body settings">
      <h1 className="title">{tr('Ajustes')}</h1>
    </div>
  );
}

/** The areas of "Ajustes", and what each of them is given. */
import type { CalendarIssue } from '../../../desktop/bridge/records/calendars.ts';
import type { IconName } from '../../icons/icon.tsx';
import type { BalloonLeader, PetChoice } from '../../page/companion-props.ts';
import { MOBILE, tr } from '../../page/globals.ts';
import type { Look, Preferences } from '../../page/look.ts';
import type { SettingsArea } from '../../page/routes.ts';
import type { Tweaks } from '../../page/tweaks.ts';
import type { Settings } from './settings.ts';

export interface AreaProps {
  settings: Settings;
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

interface Area {
  id: Exclude<SettingsArea, 'menu'>;
  label: string;
  subtitle: string;
  icon: IconName;
}

/** In the menu's order. A change of language loads the page again, so the texts are taken once. */
export const SETTINGS_AREAS: Area[] = [
  { id: 'appearance', label: tr('Aparência'), subtitle: tr('Tema, cores e o pet'), icon: 'monitor' },
  {
    id: 'calendar',
    label: tr('Calendário'),
    subtitle: tr(MOBILE ? 'Suas reuniões por link iCal' : 'Calendários conectados'),
    icon: 'calendar',
  },
  ...(MOBILE ? [{ id: 'phone', label: tr('No celular'), subtitle: tr('Radar, pet flutuante e widget'), icon: 'tune' } as const] : []),
  { id: 'privacy', label: tr('Privacidade'), subtitle: tr('Dados, voz e aprendizado'), icon: 'lock' },
  { id: 'release', label: tr('Novidades'), subtitle: tr('O que mudou em cada versão'), icon: 'news' },
  { id: 'help', label: tr('Ajuda'), subtitle: tr(MOBILE ? 'O que o Pevanto faz' : 'O que o Pevanto faz e atalhos'), icon: 'help' },
  { id: 'feedback', label: 'Feedback', subtitle: tr('Mande uma ideia ou um problema'), icon: 'chat' },
];

import type { IconName } from '../../icons/icon.tsx';
import { MOBILE, tr } from '../../page/globals.ts';
import type { SettingsArea } from '../../page/routes.ts';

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

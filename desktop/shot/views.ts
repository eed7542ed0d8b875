/** Each view's name and what it does once the panel is open. A screen brings its views in a file of its own. */
import { COMPANION_VIEWS } from './companion-views.ts';
import { DESPEJAR_VIEWS } from './despejar-views.ts';
import { HOJE_VIEWS } from './hoje-views.ts';
import { LUNA_VIEWS } from './luna-views.ts';
import { perf } from './perf.ts';
import { PET3D_VIEWS } from './pet3d-views.ts';
import { ring } from './ring-view.ts';
import { SETTINGS_VIEWS } from './settings-views.ts';
import type { View } from './steps.ts';
import { themes } from './themes-view.ts';
import { WINDOW_VIEWS } from './window-views.ts';

export const VIEWS: Record<string, View> = {
  perf,
  ...HOJE_VIEWS,
  ...COMPANION_VIEWS,
  ...PET3D_VIEWS,
  ...LUNA_VIEWS,
  ...DESPEJAR_VIEWS,
  ...SETTINGS_VIEWS,
  ring,
  themes,
  ...WINDOW_VIEWS,
};

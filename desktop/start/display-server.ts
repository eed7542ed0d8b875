/** On Linux the window is drawn by X11 or by Wayland. */
import type { Start } from '../app/app.ts';

const BACK_END = '--ozone-platform';
export const X11 = `${BACK_END}=x11`;

/** On native Wayland a see-through window never gets ready, can't be placed, and no shortcut can be had. */
export const needsX11 = ({ platform, env, args }: Start) =>
  platform === 'linux' &&
  env.PEVANTO_WAYLAND !== '1' &&
  (env.XDG_SESSION_TYPE === 'wayland' || !!env.WAYLAND_DISPLAY) &&
  !args.some((a) => a.startsWith(BACK_END));

export const backEnd = ({ args }: Start) => args.find((a) => a.startsWith(BACK_END))?.split('=')[1] ?? 'auto';

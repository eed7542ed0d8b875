/*
 * Picks the microphone drawing for the current look: a named icon when the retro check holds, line
 * shapes otherwise.
 */
import { Icon, isRetro, LineIcon } from '../icons/icon.tsx';
import { RING_ICONS } from '../icons/line-icons.ts';

export const MicIcon = ({ size = 15 }: { size?: number }) =>
  isRetro() ? <Icon name="mic" size={size} /> : <LineIcon shapes={RING_ICONS.mic} size={size} />;

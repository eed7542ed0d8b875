/** The program's own page may hear the microphone, for a spoken dump. Nobody else, and nothing else. */
import type { PermissionAsked } from '../shell/shell.ts';

export const mayUse =
  (pageAddress: string) =>
  ({ permission, address, media }: PermissionAsked): boolean =>
    permission === 'media' && address.startsWith(pageAddress) && media.length > 0 && media.every((kind) => kind === 'audio');

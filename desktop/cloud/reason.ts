/** Why nothing could be sent, for the person, to whom "getaddrinfo ENOTFOUND" or "Failed to fetch" says nothing. */
import { tr } from '../../panel/i18n.ts';
import { messageOf } from '../files/error-text.ts';

export function reasonOf(error: unknown): string {
  const text = messageOf(error);
  const offline = (error as NodeJS.ErrnoException | null)?.code || /failed to fetch/i.test(text);
  return offline ? tr('sem conexão com o Pevanto') : text;
}

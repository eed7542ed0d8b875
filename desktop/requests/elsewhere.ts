/** What leaves the program: typed feedback, the pages of the product's site, the data folder in the file manager. */
import { tr } from '../../panel/i18n.ts';
import { ADDRESSES } from '../../proxy/lib/addresses.ts';
import { reasonOf } from '../cloud/reason.ts';
import type { Context, RequestHandlers } from './context.ts';

const LONGEST_FEEDBACK = 5000;
const FEEDBACK_WAIT_MS = 20_000;
const PUBLIC_PAGES = new Map([
  ['privacy', 'privacidade.html'],
  ['terms', 'termos.html'],
]);

export function elsewhereRequests({ settings, app, shell, post, count }: Context) {
  return {
    async 'send-feedback'(text) {
      const endpoint = String(settings.read().feedback_url ?? '').trim() || ADDRESSES.feedback;
      if (!endpoint) return { ok: false, error: tr('feedback ainda não configurado (Formspree)') };
      const message = String(text ?? '').slice(0, LONGEST_FEEDBACK);
      const body = { message, version: app.version, platform: app.platform, _subject: 'Pevanto — feedback' };
      try {
        const { status } = await post(endpoint, body, FEEDBACK_WAIT_MS, 'timeout');
        const ok = status >= 200 && status <= 299;
        if (ok) count('feedback_sent');
        return { ok, status };
      } catch (error) {
        return { ok: false, error: reasonOf(error) };
      }
    },
    async 'open-public-page'(name) {
      const page = PUBLIC_PAGES.get(name);
      if (!page) return { ok: false };
      try {
        await shell.openExternal(`${ADDRESSES.site}/${page}`);
        return { ok: true };
      } catch {
        return { ok: false };
      }
    },
    'open-data-folder': () => shell.openFolder(app.dataFolder).catch(() => false),
  } satisfies Partial<RequestHandlers>;
}

/** A failed reading → what the person can do about it, in plain words. */
import { tr } from '../../panel/i18n.ts';
import type { CalendarIssue } from '../bridge/records/calendars.ts';
import { messageOf } from '../files/error-text.ts';

type Advice = Pick<CalendarIssue, 'fix' | 'text'>;
/** The first rule that matches: a 403 can be the app's own fault, which no new sign-in mends. */
const RULES: [RegExp, () => Advice][] = [
  [
    /invalid_grant|unauthorized_client|invalid_client/i,
    () => ({ fix: 'reconnect', text: tr('A autorização expirou. Reconecte a conta para as reuniões voltarem.') }),
  ],
  [
    /network|ENOTFOUND|ETIMEDOUT|fetch failed|(?:^| |http-)5\d\d\b|temporarily_unavailable|ECONN|EAI_AGAIN|terminated/i,
    () => ({ fix: 'wait', text: tr('Não consegui falar com o Google agora. Deve voltar sozinho.') }),
  ],
  [
    /SERVICE_DISABLED|accessNotConfigured/i,
    () => ({
      fix: 'wait',
      text: tr('O Google recusou ler a agenda por um problema do lado do app, não da sua conta. Reconectar não resolve.'),
    }),
  ],
  [
    /rateLimitExceeded|quotaExceeded|RATE_LIMIT_EXCEEDED|\b429\b/i,
    () => ({ fix: 'wait', text: tr('O Google pediu uma pausa nas leituras da agenda. Volta sozinho em alguns minutos.') }),
  ],
  [/403|insufficient|scope/i, () => ({ fix: 'reconnect', text: tr('Faltou permissão de leitura da agenda. Reconecte para autorizar.') })],
];

export function calendarIssueFrom(error: unknown, provider = 'google'): Advice {
  const said = messageOf(error);
  const rule = RULES.find(([pattern]) => pattern.test(said));
  const advice: Advice = rule?.[1]() ?? { fix: 'reconnect', text: tr('A conexão com a agenda parou de funcionar. Tente reconectar.') };
  return { ...advice, text: spokenOf(provider, advice.text) };
}

/** The sentences name Google, and hold for a Microsoft account as well. */
export const spokenOf = (provider: string, text: string) => (provider === 'microsoft' ? text.replace('Google', 'Outlook') : text);

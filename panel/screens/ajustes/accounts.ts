/** Connecting a calendar account, and what to say when it doesn't work out. */
import type { Provider } from '../../../desktop/bridge/records/calendars.ts';
import { tr } from '../../page/globals.ts';
import type { Settings } from './settings.ts';

/** The sign-in runs in the person's browser and may take minutes. */
export async function connect(settings: Settings, provider: Provider) {
  // Clears the last message and marks the provider as busy, which disables the connect buttons of
  // the calendar area.
  settings.set({ connecting: provider, said: null });
  try {
    // A bridge without `connectOAuth` gives `undefined`, which ends in `refusal` with an empty
    // text and so in the general message.
    const answer = await settings.brain.connectOAuth?.(provider);
    if (answer?.ok) {
      settings.adopt({ accounts: answer.accounts ?? [] });
      settings.say('calendar', tr('conta conectada ✓'));
    } else settings.say('calendar', refusal(provider, answer?.error ?? ''), true);
  } catch {
    // Reached when the call itself fails, unlike an answer that says no.
    settings.say(
      'calendar',
      provider === 'google' ? tr('não foi possível abrir o login do Google') : tr('não foi possível abrir o login da Microsoft'),
      true,
    );
  }
  // Runs after success, refusal and failure alike; without it the connect buttons would stay
  // disabled.
  settings.set({ connecting: null });
}

/**
 * A rejected call becomes `null` and shares the general text with answers that bring no error of
 * their own. On success the returned accounts replace the list.
 */
export async function disconnect(settings: Settings, id: string) {
  const answer = await settings.brain.removeAccount?.(id).catch(() => null);
  if (answer?.ok) settings.adopt({ accounts: answer.accounts });
  else settings.say('calendar', answer?.error || tr('não consegui desconectar a conta'), true);
}

/** The first that the error's text holds decides. */
const REFUSALS: [error: RegExp, text: Record<Provider, () => string>][] = [
  [
    /access_denied/i,
    {
      google: () => tr('O Google não liberou esta conexão ou o acesso foi cancelado. Veja os detalhes na aba do navegador.'),
      microsoft: () => tr('A Microsoft não liberou esta conexão ou o acesso foi cancelado. Veja os detalhes na aba do navegador.'),
    },
  ],
  [/cancel/i, both(() => tr('conexão cancelada — nada foi alterado'))],
  [/armazenamento seguro|secure storage/i, both(() => tr('este sistema não ofereceu armazenamento seguro; use iCal por enquanto'))],
  [
    /redirect_uri|client|configur/i,
    {
      google: () => tr('a conexão Google desta versão precisa ser configurada pelo desenvolvedor'),
      microsoft: () => tr('a conexão Microsoft desta versão precisa ser configurada pelo desenvolvedor'),
    },
  ],
  [/tempo|timeout/i, both(() => tr('o login demorou demais; tente novamente'))],
  [
    /(?:)/,
    {
      // The empty pattern matches every text, even an empty one, so `find` always has a result. It
      // has to stay last, or the rows after it would never be reached.
      google: () => tr('não foi possível conectar ao Google — tente novamente'),
      microsoft: () => tr('não foi possível conectar à Microsoft — tente novamente'),
    },
  ],
];
/**
 * A function declaration, because the table above calls it while the module is still loading.
 */
function both(text: () => string) {
  return { google: text, microsoft: text };
}
/**
 * Row order matters: "client timeout" holds words of two rows and gets the configuration text,
 * since that row stands before the timeout one.
 */
const refusal = (provider: Provider, error: string) => REFUSALS.find(([known]) => known.test(error))![1][provider]();

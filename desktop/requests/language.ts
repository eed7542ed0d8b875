/** The app's language: decided at the first start, changed in "Ajustes". */
import { getLang, setLang } from '../../panel/i18n.ts';
import type { Lang } from '../bridge/records/language.ts';
import { errorText } from '../files/error-text.ts';
import type { Context, RequestHandlers } from './context.ts';

const RELOAD_AFTER_MS = 60; // the answer reaches the page first

const isLang = (value: unknown): value is Lang => value === 'pt' || value === 'en';

export function languageRequests({ settings, app, log }: Context) {
  return {
    'set-language'(lang) {
      if (!isLang(lang)) return { ok: false };
      try {
        settings.write({ ...settings.read(), language: lang });
      } catch (error) {
        log('idioma nao gravado', errorText(error, 80));
        return { ok: false };
      }
      setLang(lang);
      log('idioma trocado', { para: lang });
      app.refreshTray();
      setTimeout(app.reloadPage, RELOAD_AFTER_MS);
      return { ok: true };
    },
  } satisfies Partial<RequestHandlers>;
}

/** At start, before the first text is shown. `forced` is a developer's wish. */
export function decideLanguage({ settings, day, app, log }: Context, forced = process.env.PEVANTO_LANG) {
  const known = settings.read();
  if (isLang(known.language)) return setLang(known.language);

  const sistema = systemLanguage(app.languages());
  // who used the program before it spoke English keeps it as it was
  const jaUsava = Object.keys(known).length > 0 || day.getTasks().length > 0 || day.getParked().length > 0;
  setLang(isLang(forced) ? forced : jaUsava || app.shot ? 'pt' : sistema);
  const escolhido = getLang();
  if (!app.shot) {
    try {
      settings.write({ ...known, language: escolhido });
    } catch (error) {
      log('idioma nao gravado', errorText(error, 80));
    }
  }
  log('idioma', { escolhido, sistema, jaUsava });
}

function systemLanguage([first = Intl.DateTimeFormat().resolvedOptions().locale]: string[]): Lang {
  return first.toLowerCase().startsWith('pt') ? 'pt' : 'en';
}

/** The site's two languages stand side by side: `t('Hoje', 'Today')`. */
export type Lang = 'pt' | 'en';
export type Say = (pt: string, en: string) => string;

/**
 * Fixes the language once: sayIn('en') gives a `t` that returns its second text.
 */
export const sayIn =
  (lang: Lang): Say =>
  (pt, en) =>
    lang === 'en' ? en : pt;

/** Of the open page. */
export const pageLang = (): Lang => (/^en/i.test(document.documentElement.lang) ? 'en' : 'pt');

/**
 * January is at 0, as in Date.getMonth().
 */
export const MONTHS: Record<Lang, string[]> = {
  pt: 'janeiro fevereiro março abril maio junho julho agosto setembro outubro novembro dezembro'.split(' '),
  en: 'January February March April May June July August September October November December'.split(' '),
};

const SIGNS: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };
/**
 * One pass, so the & of a new entity isn't escaped again: `<b>` gives `&lt;b&gt;`. Null and
 * undefined give an empty text.
 */
export const plain = (text: unknown) => String(text ?? '').replace(/[&<>"']/g, (sign) => SIGNS[sign]!);

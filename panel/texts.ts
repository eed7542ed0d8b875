/** The text API over an English table: the Portuguese sentence is the key, a missing entry shows it as it is. */
export type Values = Record<string, unknown>;
export interface Texts {
  tr(text: unknown, values?: Values): string;
  trn(n: unknown, one: string, many: string, values?: Values): string;
  setLang(lang: unknown): void;
  getLang(): 'pt' | 'en';
  locale(): 'en-US' | 'pt-BR';
  EN: Record<string, string>;
}

/** A placeholder without a value stays. */
export const fill = (text: string, values?: Values): string =>
  values ? text.replace(/\{(\w+)\}/g, (whole, name) => (Object.hasOwn(values, name) ? String(values[name]) : whole)) : text;

export function createTexts(EN: Record<string, string>): Texts {
  let english = false;
  const tr = (text: unknown, values?: Values) => {
    const key = String(text);
    const entry = english && Object.hasOwn(EN, key) ? EN[key] : undefined;
    return fill(typeof entry === 'string' ? entry : key, values);
  };
  return {
    tr,
    trn: (n, one, many, values) => tr(Number(n) === 1 ? one : many, { n, ...values }),
    setLang: (lang) => {
      english = lang === 'en';
    },
    getLang: () => (english ? 'en' : 'pt'),
    locale: () => (english ? 'en-US' : 'pt-BR'),
    EN,
  };
}

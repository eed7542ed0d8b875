/** The texts of this process, in its language. */
import { EN } from './i18n-en.ts';
import { createTexts } from './texts.ts';

export { EN };
export const { tr, trn, setLang, getLang, locale } = createTexts(EN);

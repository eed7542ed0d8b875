/** The page's texts, in the language of the record that the page was opened with. */
import { createTexts } from '../texts.ts';

const world = globalThis as { PEVANTO_EN?: Record<string, string>; ZALMIR_DATA?: { lang?: string }; PEVANTO_I18N?: unknown };
const texts = createTexts(world.PEVANTO_EN ?? {});
texts.setLang(world.ZALMIR_DATA?.lang);
world.PEVANTO_I18N = texts;
document.documentElement.lang = texts.locale();
document.title = texts.tr('Pevanto — companheiro TDAH'); // the window's too

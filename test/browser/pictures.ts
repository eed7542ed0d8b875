/**
 * Pictures to look at: `npm run build -- page && node scripts/run.mjs test/browser/pictures.ts hoje pt dark`
 * Words choose: part of a scene's name, pt or en, dark or light, line or pixel. They land in dist/pictures.
 */

import { closeBrowser } from './chromium.ts';
import { COMPANION } from './companion-scenes.ts';
import { DESPEJAR } from './despejar-scenes.ts';
import { LOOKS, settled, shoot } from './panel.ts';
import { openScene, SCENES } from './scenes.ts';
import { SETTINGS } from './settings-scenes.ts';

const words = process.argv.slice(2);
const wants = (...options: string[]) => !words.some((w) => options.includes(w)) || words.includes(options[0]!);
const named = words.filter((w) => !['pt', 'en', 'dark', 'light', 'line', 'pixel'].includes(w));

for (const [name, scene] of Object.entries({ ...SCENES, ...COMPANION, ...DESPEJAR, ...SETTINGS })) {
  if (named.length && !named.some((part) => name.includes(part))) continue;
  for (const { lang, theme, pixel } of LOOKS) {
    const style = pixel ? 'pixel' : 'line';
    if (
      !wants(lang, lang === 'pt' ? 'en' : 'pt') ||
      !wants(theme, theme === 'dark' ? 'light' : 'dark') ||
      !wants(style, pixel ? 'line' : 'pixel')
    )
      continue;
    const { page } = await openScene(scene, { lang, theme, pixel });
    await settled(page);
    await shoot(page, [name, lang, theme, style].join('-'));
    for (const problem of [...page.errors, ...page.foreign]) console.log(`${name}: ${problem}`);
    await page.context().close();
  }
}
await closeBrowser();

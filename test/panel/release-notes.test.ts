/*
 * Checks which release notes are shown for a version and language, both read from stubbed globals.
 */
import { expect, test, vi } from 'vitest';
import { releaseFor } from '../../panel/screens/ajustes/release-notes-view.tsx';
import { createTexts } from '../../panel/texts.ts';

const items = [{ title: 'a', body: 'b' }];
const RELEASES = {
  '0.2.0': { title: 'Novo', date: 'maio de 2026', intro: 'Oi.', items, en: { title: 'New', date: 'May 2026', items: [] } },
  '0.1.0': { title: 'Velho', date: 'abril de 2026', items },
};

// English is laid over the base field by field: the missing `intro` stays Portuguese, yet the
// empty `items` list replaces the full one. An entry without `en` is shown as it is, and an
// inherited name such as `constructor` is no version.
test.each([
  ['pt', '0.2.0', { title: 'Novo', date: 'maio de 2026', intro: 'Oi.', items }],
  ['en', '0.2.0', { title: 'New', date: 'May 2026', intro: 'Oi.', items: [] }],
  ['en', '0.1.0', RELEASES['0.1.0']],
  ['pt', '', null],
  ['pt', 'constructor', null],
])('%s: the notes of %s', (lang, version, notes) => {
  const texts = createTexts({});
  texts.setLang(lang);
  vi.stubGlobal('PEVANTO_I18N', texts);
  vi.stubGlobal('PEVANTO_RELEASES', RELEASES);
  if (notes) expect(releaseFor(version)).toMatchObject(notes);
  else expect(releaseFor(version)).toBeNull();
});

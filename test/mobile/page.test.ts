/*
 * Checks how the desktop panel is turned into the phone's page: the order in which scripts load,
 * the guard against old web views and the wording. phonePage rewrites the panel's HTML, the guard
 * runs before the screens, and paraCelular alters the texts that createTexts built. The real panel
 * files are read, so a change there that the phone does not follow fails here.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { phonePage, WEBVIEW_MINIMO } from '../../mobile/scripts/www.mjs';
import { FRASES, paraCelular } from '../../mobile/src/mobile-texto.ts';
import { EN } from '../../panel/i18n-en.ts';
import { createTexts } from '../../panel/texts.ts';

const page = readFileSync('panel/index.html', 'utf8');

test('the phone loads the screens itself, each script in its place, after the guard', () => {
  const html = phonePage(page);
  const scripts = JSON.parse(/PEVANTO_SCRIPTS = (\[.*\])/.exec(html)![1]!);
  // The panel's own script tags give the expected order; the phone's list may differ by one added
  // script.
  const own = [...page.matchAll(/src="(.+?)"/g)].map(([, src]) => src);
  expect(scripts.filter((src: string) => src !== 'mobile-texto.js')).toEqual(own);
  expect(scripts.indexOf('mobile-texto.js')).toBe(scripts.indexOf('i18n.js') + 1);
  // One script tag with a src is left; the screens' scripts are named in the list instead.
  expect([...html.matchAll(/<script src="(.+?)"/g)].map(([, src]) => src)).toEqual(['mobile-bridge.js']);
  expect(html.indexOf('PEVANTO_VELHO')).toBeLessThan(html.indexOf('PEVANTO_SCRIPTS'));
  expect(html).toContain('viewport-fit=cover');
  // A panel without app.js stops the build with an error, so a renamed script is noticed.
  expect(() => phonePage(page.replace('app.js', 'main.js'))).toThrow('app.js');
});

// The limit lies between the rows: 109 is too old and 110 is not. A browser that does not give a
// Chrome version is let through.
test.each([
  ['Mozilla/5.0 Chrome/109.0.1', 'pt-BR', 109, 'está na versão 109'],
  ['Mozilla/5.0 Chrome/109.0.1', 'en-US', 109, 'is version 109'],
  ['Mozilla/5.0 Chrome/110.0.1', 'pt-BR', undefined, ''],
  ['Mozilla/5.0', 'pt-BR', undefined, ''],
])('%s in %s', (userAgent, language, old, text) => {
  const window: { PEVANTO_VELHO?: number } = {};
  const body = { innerHTML: '' };
  const document = { body, addEventListener: (_: string, loaded: () => void) => loaded() };
  // The guard runs without being bundled, so the minimum is written into its text.
  const guard = readFileSync('mobile/src/webview-velho.js', 'utf8').replaceAll('WEBVIEW_MINIMO', String(WEBVIEW_MINIMO));
  expect(guard).not.toMatch(/=>|`|\b(?:const|let)\b/); // the oldest web views stop at any of these
  new Function('window', 'document', 'navigator', guard)(window, document, { userAgent, language });
  expect(window.PEVANTO_VELHO).toBe(old);
  expect(body.innerHTML).toContain(text);
});

// A sentence can have wording of its own for the phone, in either language; otherwise words such
// as computador and PC are changed within the normal text.
test.each([
  ['pt', 'Quais sites contam', 'Quais aplicativos contam'],
  ['en', 'Quais sites contam', 'Which apps count'],
  ['pt', 'organiza pra mim', 'organiza pra mim'],
  ['en', 'organiza pra mim', 'add to my list'],
  [
    'en',
    'o texto e a voz ficam no seu computador: cada linha vira uma tarefa.',
    'your text and voice stay on your phone: each line becomes a task.',
  ],
  ['pt', 'algo do seu computador ou do seu PC', 'algo do seu celular ou do seu celular'],
])('%s: %s', (lang, key, shown) => {
  const texts = createTexts(EN);
  // Changes the given object itself, so it must come before the texts are asked for.
  paraCelular(texts);
  texts.setLang(lang);
  expect(texts.tr(key)).toBe(shown);
});

test('placeholders are filled, and one without a value stays', () => {
  const texts = createTexts(EN);
  paraCelular(texts);
  expect(texts.tr('abrir {a}; arraste para mover', { a: 'Luna' })).toBe('Luna');
  expect(texts.tr('abrir {a}; arraste para mover')).toBe('{a}');
  // The person's own words contain computador and must come out untouched: the sentence is adapted
  // first and the values are put in afterwards.
  const own = 'consertar o ventilador do computador';
  expect([texts.tr('concluir {a} neste computador', { a: own }), texts.trn(2, '', '{n} no computador: {a}', { a: own })]).toEqual([
    `concluir ${own} neste celular`,
    `2 no celular: ${own}`,
  ]);
  expect(texts.trn(2, 'Quais sites contam', 'Quais sites contam')).toBe('Quais sites contam');
});

test('every sentence that is said otherwise is one of the screens', () => {
  // The sentences are looked up by their Portuguese text, so a key that differs from the screens'
  // by one letter would never be used. The filter makes a failure list those keys.
  expect(Object.keys(FRASES).filter((key) => !Object.hasOwn(EN, key))).toEqual([]);
});

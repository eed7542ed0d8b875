import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { EN } from '../../panel/i18n-en.ts';
import { createTexts } from '../../panel/texts.ts';

const ROOMS = ['desktop', 'panel', 'mobile'];
const files = ROOMS.flatMap((room) => {
  try {
    return readdirSync(room, { recursive: true, encoding: 'utf8' }).map((name) => join(room, name));
  } catch {
    return [];
  }
}).filter((name) => /\.tsx?$/.test(name));

/** A literal as the code writes it; one with `${}` can't be a key. */
const LITERAL = [String.raw`'(?:[^'\\\n]|\\.)*'`, String.raw`"(?:[^"\\\n]|\\.)*"`, '`[^`$]*`'].join('|');
const unquote = (literal: string) => new Function(`return ${literal}`)() as string;

/** Every literal given to `tr`, and both forms given to `trn`. */
function texts(source: string): string[] {
  const found: string[] = [];
  for (const m of source.matchAll(new RegExp(String.raw`(?<![\w.])(?:\w+\.)?tr\(\s*(${LITERAL})\s*[,)]`, 'g'))) found.push(unquote(m[1]!));
  for (const m of source.matchAll(new RegExp(String.raw`(?<!\w)trn\([^'"\n]*?(?:\n\s*)?(${LITERAL}),\s*(${LITERAL})`, 'g')))
    found.push(unquote(m[1]!), unquote(m[2]!));
  return found;
}

test('every text that the code shows has its English entry', () => {
  const missing = files.flatMap((file) =>
    texts(readFileSync(file, 'utf8'))
      .filter((text) => !Object.hasOwn(EN, text))
      .map((text) => `${file}: ${text}`),
  );
  expect(missing).toEqual([]);
});

test('an English text names no placeholder that its key lacks', () => {
  const names = (text: string): string[] => text.match(/\{\w+\}/g) ?? [];
  expect(Object.entries(EN).filter(([key, value]) => names(value).some((name) => !names(key).includes(name)))).toEqual([]);
});

test.each([
  ['pt', 'guardar', undefined, 'guardar'],
  ['en', 'guardar', undefined, 'save for later'],
  ['en', 'uma frase sem tradução', undefined, 'uma frase sem tradução'],
  ['en', 'constructor', undefined, 'constructor'],
  ['en', 'Hoje já tem {a}.', { a: 6 }, 'Today already has 6.'],
  ['pt', 'Hoje já tem {a}.', { b: 6 }, 'Hoje já tem {a}.'],
  ['pt', '{a} e {b}', { a: '{b}', b: null }, '{b} e null'],
  ['xx', 'guardar', undefined, 'guardar'],
])('%s: %s', (lang, text, values, expected) => {
  const { tr, setLang } = createTexts({ guardar: 'save for later', 'Hoje já tem {a}.': 'Today already has {a}.' });
  setLang(lang);
  expect(tr(text, values)).toBe(expected);
});

test('the plural form goes by the count, also one given as text', () => {
  const { trn, setLang, getLang, locale } = createTexts({ '1 coisa': '1 thing', '{n} coisas': '{n} things' });
  expect([trn(1, '1 coisa', '{n} coisas'), trn('1', '{n} coisa', '{n} coisas'), trn(3, '1 coisa', '{n} coisas')]).toEqual([
    '1 coisa',
    '1 coisa',
    '3 coisas',
  ]);
  setLang('en');
  expect([trn(1, '1 coisa', '{n} coisas'), trn(4, '1 coisa', '{n} coisas'), getLang(), locale()]).toEqual([
    '1 thing',
    '4 things',
    'en',
    'en-US',
  ]);
});

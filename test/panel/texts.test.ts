/*
 * Keeps the source code and the English dictionary in step, and checks the translating functions
 * themselves. Source files are read as text, and a small scanner pulls out the literals given to
 * `tr` and `trn`. Those are held against the dictionary in one direction, and its keys against the
 * code in the other. The scanner has a test of its own, because a literal that it missed would go
 * unreported.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { stored } from '../../panel/english/stored.ts';
import { EN } from '../../panel/i18n-en.ts';
import { createTexts } from '../../panel/texts.ts';

const ROOMS = ['desktop', 'panel', 'mobile'];
const files = ROOMS.flatMap((room) => {
  // A room whose folder can't be read adds no files and doesn't stop the run.
  try {
    return readdirSync(room, { recursive: true, encoding: 'utf8' }).map((name) => join(room, name));
  } catch {
    return [];
  }
}).filter((name) => /\.tsx?$/.test(name));

/** A literal as the code writes it; one with `${}` can't be a key. */
const LITERAL = [String.raw`'(?:[^'\\\n]|\\.)*'`, String.raw`"(?:[^"\\\n]|\\.)*"`, '`[^`$]*`'].join('|');
/** What an argument may show: alone, or as one of the ways of a choice. */
const SHOWN = new RegExp(String.raw`(?:^|[?:]|\|\|)\s*(${LITERAL})\s*(?=$|[?:]|\|\|)`, 'g');
/**
 * Evaluating the literal resolves its escapes, so the result is the same string that the running
 * code looks up.
 */
const unquote = (literal: string) => new Function(`return ${literal}`)() as string;

/** Every literal given to `tr`, and both forms given to `trn`. */
function texts(source: string): string[] {
  // The lookbehind keeps `str(` out while `i18n.tr(` still counts. An `n` caught after `tr` marks
  // the plural form, whose first argument is the count and is skipped.
  return [...source.matchAll(/(?<![\w$])tr(n?)\(/g)].flatMap(([call, plural], i, all) => {
    const given = argumentsFrom(source.slice(all[i]!.index + call.length));
    return (plural ? given.slice(1, 3) : given.slice(0, 1)).flatMap((text) => [...text.matchAll(SHOWN)].map((m) => unquote(m[1]!)));
  });
}

/** The arguments of a call, from behind its opening bracket; what stands in brackets of its own is left out. */
function argumentsFrom(source: string): string[] {
  const given = [''];
  let depth = 0;
  // Order matters in the pattern: a whole literal is tried first, then a line comment, then a
  // single character. So the comma and brackets in `'g, (h)'` split nothing.
  for (const [token] of source.matchAll(new RegExp(String.raw`${LITERAL}|\/\/.*|[^]`, 'g'))) {
    // Only a closing bracket lowers the depth; going below 0 means it is the call's own, and the
    // scan ends.
    if ('([{'.includes(token)) depth++;
    else if (')]}'.includes(token) && --depth < 0) break;
    else if (depth === 0 && token === ',') given.push('');
    else if (depth === 0 && !token.startsWith('//')) given[given.length - 1] += token;
  }
  return given.map((text) => text.trim());
}

test('texts are found however the code is laid out', () => {
  // Each `'no'` stands where it is not shown: in a comparison, in a nested bracket, or in a call
  // that isn't `tr`.
  const source = `tr('a', { a: 'no' }); tr(\n  "b's",\n); i18n.tr(x === 'no' ? 'c' : 'd'); str('no'); tr(name('no'));
    trn(count(list, 'no'), 'e', 'f'); trn(\n  n,\n  'g, (h)', // why\n  \`i\`,\n  { a: 'no' },\n)`;
  expect(texts(source)).toEqual(['a', "b's", 'c', 'd', 'e', 'f', 'g, (h)', 'i']);
});

test('every text that the code shows has its English entry', () => {
  const missing = files.flatMap((file) =>
    texts(readFileSync(file, 'utf8'))
      .filter((text) => !Object.hasOwn(EN, text))
      .map((text) => `${file}: ${text}`),
  );
  expect(missing).toEqual([]);
});

test('every English entry belongs to a text of the code, or to one that the stores write', () => {
  // Files under `panel/english` are left out, so that a key quoted there doesn't count as its own
  // use.
  const code = files
    .filter((file) => !file.startsWith(join('panel', 'english')))
    .map((file) => readFileSync(file, 'utf8'))
    .join('\n');
  // A plain search for the quoted text is wider than `texts`: a key that reaches `tr` through a
  // table or variable counts too.
  const isUsed = (text: string) => Object.hasOwn(stored, text) || code.includes(`'${text}'`) || code.includes(`"${text}"`);
  expect(Object.keys(EN).filter((text) => !isUsed(text))).toEqual([]);
});

test('an English text names no placeholder that its key lacks', () => {
  const names = (text: string): string[] => text.match(/\{\w+\}/g) ?? [];
  expect(Object.entries(EN).filter(([key, value]) => names(value).some((name) => !names(key).includes(name)))).toEqual([]);
});

// Filling is a single pass: `{a}` becomes `{b}` and is not filled again. A placeholder without a
// value stays, a null is written out, and an unknown language or missing entry gives the text
// itself.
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

/** The page's side and Android's are written in two languages; they mean the same names. */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { SITE_CATALOG } from '../../desktop/focus/sites.ts';
import pins from '../../desktop/speech/pins.json' with { type: 'json' };
import { CANAIS } from '../../mobile/src/radar-channels.ts';

/**
 * The Java code is only read as text, so these tests need no Android tools, but they do depend on
 * how the code is written.
 */
const java = (name: string) => readFileSync(`mobile/android/app/src/main/java/app/pevanto/${name}.java`, 'utf8');
/**
 * Takes the first group of each match, without repeats and sorted, so that neither order nor
 * repetition matters in a comparison. The pattern needs the `g` flag, or `matchAll` throws.
 */
const all = (text: string, pattern: RegExp) => [...new Set([...text.matchAll(pattern)].map(([, found]) => found!))].sort();
const page = readFileSync('mobile/src/native.ts', 'utf8');
/**
 * The body ends at the first line that starts with a brace. Only names indented by exactly two
 * spaces count, so fields of nested objects stay out.
 */
const inPage = (name: string) => all(page.split(`interface ${name} `)[1]!.split('\n}')[0]!, /^ {2}(\w+)\??[(:]/gm);

test('the plugin answers each method that the page calls', () => {
  expect(all(java('PevantoPlugin'), /@PluginMethod\s+public void (\w+)/g)).toEqual(inPage('NativePart'));
});

test('the page hears each event that the native part tells', () => {
  const told = all(java('PevantoPlugin') + java('SeeingService'), /(?:notifyListeners|tell)\(\s*"(\w+)"/g);
  expect(told).toEqual(inPage('PhoneEvents'));
});

test('what the phone says of itself has the names that the page reads', () => {
  const given = (name: string) => all(java(name), /\.put\("(\w+)"/g);
  expect(given('PhoneState')).toEqual(inPage('PhoneState'));
  // Each side has one name of its own: `id` isn't put in by `Reading`, and `contexto` isn't
  // declared by the page. Adding each to the other side makes the rest comparable.
  expect([...given('radar/Reading'), 'id'].sort()).toEqual([...inPage('PhoneRadarEntry'), 'contexto'].sort());
});

test('both pages find what they ask for without waiting', () => {
  const methods = /@JavascriptInterface\s+public \w+ (\w+)/g;
  // The methods are spread over two classes, and only together do they have to match the page's
  // one interface.
  expect(all(java('model/NativeObject') + java('radar/RadarPage'), methods)).toEqual(inPage('NativeObject'));
});

test('the radar reads the apps that the page counts, the warning the sites that can be marked', () => {
  // Any quoted text with a dot in it is taken for the name of an app.
  expect(all(java('radar/ChatApps'), /"(\w+\.[\w.]+)"/g)).toEqual([...CANAIS.keys()].sort());
  const sites = java('focus/Sites');
  expect(all(sites, /Map\.entry\("\w+\.[\w.]+", "(\w+)"/g)).toEqual(SITE_CATALOG.map(({ id }) => id).sort());
  // The line above compares only the ids; this one also ties each id to its label.
  for (const { id, label } of SITE_CATALOG) expect(sites).toContain(`Map.entry("${id}", "${label}")`);
});

test('the app is signed with what its command asks for, and finds the file that was fetched for it', () => {
  const settings = /\b(PEVANTO_KEYSTORE\w*)/g;
  expect(all(readFileSync('mobile/android/app/build.gradle', 'utf8'), settings)).toEqual(
    all(readFileSync('mobile/scripts/apk.ts', 'utf8'), settings),
  );
  expect(java('speech/Transcriber')).toContain(`"voz/${pins.vad.file}"`);
});

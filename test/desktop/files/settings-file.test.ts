/*
 * Checks the settings file as the program uses it: read afresh on demand, written whole, and
 * recovered when damaged. Helper start forgets earlier reads and makes a new object, which plays a
 * restart, while tests that keep one object check what it remembers within a run. Much of this
 * guards refusals: neither damage nor loss may turn on something the person had switched off.
 */
import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { forgetReads } from '../../../desktop/files/safe-json.ts';
import { createSettingsFile } from '../../../desktop/files/settings-file.ts';

let folder: string;
let file: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'settings-'));
  file = join(folder, 'settings.json');
});
afterEach(() => rmSync(folder, { recursive: true, force: true }));

const start = () => {
  forgetReads();
  return createSettingsFile(file);
};
const onDisk = () => JSON.parse(readFileSync(file, 'utf8'));
const aside = () => readdirSync(folder).filter((name) => name.includes('corrompido'));

test('what is read can be changed freely; only a write keeps it', () => {
  const settings = start();
  // Reading without a file gives empty settings and no problem, and it must not create the file.
  expect([settings.readSettingsFile(), settings.getProblem(), existsSync(file)]).toEqual([{}, null, false]);
  settings.writeSettingsFile({ calendars: [{ id: 'a' }] });
  // The pop alters only the object that was handed out, so the next read still finds the calendar.
  settings.readSettingsFile().calendars.pop();
  expect(settings.readSettingsFile()).toEqual({ calendars: [{ id: 'a' }] });
  // An edit from outside shows at the next read, so settings are not served from memory while the
  // file is good.
  writeFileSync(file, '{"language":"en"}'); // changed by hand
  expect(settings.readSettingsFile()).toEqual({ language: 'en' });
});

test('a damaged file comes back from its backup, and is told once', () => {
  writeFileSync(file, '{"radar_consent":true,"share_data":true,"calendars":[1]}');
  const settings = start();
  const heard: string[] = [];
  settings.setProblemListener(({ kind }: { kind: string }) => {
    heard.push(kind);
    throw new Error('a listener that throws changes nothing');
  });
  const good = settings.readSettingsFile();
  writeFileSync(file, '{"radar_consent":true,"sha');
  // The first good read left a backup, and the cut file is restored from it.
  expect(settings.readSettingsFile()).toEqual(good);
  settings.writeSettingsFile({ ...settings.readSettingsFile(), pet_anchor: { x: 1, y: 2 } });
  expect(onDisk()).toEqual({ ...good, pet_anchor: { x: 1, y: 2 } });
  // Later reads and the save do not announce the problem again, and getProblem still tells of it
  // after the file is whole.
  expect([heard, settings.getProblem()?.kind]).toEqual([['restored'], 'restored']);
});

test('a consent refused since the start stays refused, and a removed calendar gone, also when the file is damaged or lost', () => {
  writeFileSync(file, '{"radar_consent":true,"calendars":["secret"]}');
  const settings = start();
  settings.readSettingsFile();
  // The whole content is replaced, so the calendars are gone as well as the consent.
  settings.writeSettingsFile({ radar_consent: false });
  // The first read saw the consent given and the calendar present. Recovery must not go back to
  // that state, whether the file is damaged or missing.
  for (const harm of [() => writeFileSync(file, '{"radar'), () => rmSync(file)]) {
    harm();
    expect(settings.readSettingsFile()).toEqual({ radar_consent: false });
  }
});

test('with the settings lost, what the person may have refused is off', () => {
  writeFileSync(file, '{bro');
  const settings = start();
  // Two reads leave one copy aside, so reading again does not pile up copies.
  expect([settings.readSettingsFile(), settings.readSettingsFile(), aside().length]).toEqual([{}, {}, 1]);
  expect(settings.getProblem()?.kind).toBe('lost');
  const consents = (s: object) => [
    settings.usageCountsOn(s),
    settings.consentOn(s, 'radar_consent'),
    settings.consentOn(s, 'focus_guard_consent'),
  ];
  // Empty settings normally mean that usage counts are on. After a loss the same empty object must
  // mean off, since a refusal may have been in it.
  expect(consents({})).toEqual([false, false, false]);

  settings.writeSettingsFile({ ...settings.readSettingsFile(), radar_consent: true });
  // The save writes the doubtful consents down as false, except the one the person has just given.
  expect(onDisk()).toEqual({ radar_consent: true, usage_counts: false, focus_guard_consent: false });
  expect(consents(settings.readSettingsFile())).toEqual([false, true, false]);
  // A new start knows nothing of the loss, so the answers can stay off only because they are in
  // the file.
  expect(consents(start().readSettingsFile())).toEqual([false, true, false]);
});

test('the only copy of a damaged file is never written over', () => {
  // A directory can be neither read nor copied as a file, so writing must throw before it touches
  // anything.
  mkdirSync(file); // can neither be read nor copied
  expect(() => start().writeSettingsFile({ a: 1 })).toThrow('settings.json ilegível e sem cópia guardada; não sobrescrevo');
  rmSync(file, { recursive: true });
  const settings = start();
  settings.writeSettingsFile({ a: 1 });
  // A directory in place of the temporary file blocks the save. The error must reach the caller,
  // and both disk and reader keep the old value.
  mkdirSync(`${file}.tmp`);
  expect(() => settings.writeSettingsFile({ a: 2 })).toThrow('não consegui gravar settings.json');
  expect([onDisk(), settings.readSettingsFile()]).toEqual([{ a: 1 }, { a: 1 }]);
  writeFileSync(file, '{"a":'); // damaged since it was last read
  rmSync(`${file}.tmp`, { recursive: true });
  // Nothing has read the damaged file since this start, so the write itself has to look first and
  // set the bytes aside.
  start().writeSettingsFile({ a: 3 });
  expect(aside()).toHaveLength(1);
});

test('a list is no settings', () => {
  writeFileSync(file, '[1]');
  const settings = start();
  // A list is valid JSON, so it counts as empty settings and not as damage, and the next write may
  // replace it.
  expect([settings.readSettingsFile(), settings.getProblem()]).toEqual([{}, null]);
  settings.writeSettingsFile({ language: 'pt' });
  expect(onDisk()).toEqual({ language: 'pt' });
});

// An explicit usage_counts decides over share_data, which matters only when the former is absent.
// Only a real false turns counting off, so the text no leaves it on.
test.each([
  [{}, true],
  [undefined, true],
  [{ share_data: false }, false],
  [{ share_data: false, usage_counts: true }, true],
  [{ usage_counts: false }, false],
  [{ usage_counts: 'no' }, true],
])('usage counts with %j: %s', (settings, on) => {
  expect(start().usageCountsOn(settings)).toBe(on);
});

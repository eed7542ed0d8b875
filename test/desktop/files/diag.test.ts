/*
 * Checks the diagnostic log and errorText against real files in a temporary folder. A log line
 * lands in diagnostico.log with its time and in a month file under logs with its date as well, so
 * most tests read both. The variable now is the clock that the logs share, and a test moves time
 * by assigning it. Calling start again on the same folder plays the next run of the program.
 */
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  truncateSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createDiagLog, MAX_BYTES } from '../../../desktop/files/diag.ts';
import { errorText } from '../../../desktop/files/error-text.ts';

let folder: string;
let now: Date;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'diag-'));
  // Months count from 0, so 8 is September. The date is built in local time, which keeps the
  // expected stamp 14:03:27.081 the same in any time zone.
  now = new Date(2026, 8, 28, 14, 3, 27, 81);
});
afterEach(() => rmSync(folder, { recursive: true, force: true }));

const app = { version: '0.1.0', host: 'recording', installed: false } as const;
/**
 * The clock closes over now and is asked anew, so a log that was started earlier also sees a date
 * assigned later.
 */
const start = () => {
  const diag = createDiagLog({ folder, clock: () => now });
  diag.boot(app);
  return diag;
};
const read = (name: string) => readFileSync(join(folder, name), 'utf8');
/**
 * Without trimEnd the last line break would yield an empty extra line.
 */
const linesOf = (name: string) => read(name).trimEnd().split('\n');

// Parts are joined by one space: strings go in as they are, the rest as JSON. NaN therefore reads
// null, and a bare undefined leaves nothing between its two spaces, while inside a list it becomes
// null.
test.each([
  [['radar local', { promessa: false, ms: 210, none: undefined }], 'radar local {"promessa":false,"ms":210}'],
  [[1.5, Number.NaN, null, true, undefined, 'a'], '1.5 null null true  a'],
  [[[undefined, 'a  b'], '  as it is '], '[null,"a  b"]   as it is '],
])('%j is one line', (parts, text) => {
  const { log } = start();
  log(...parts);
  const line = `14:03:27.081  ${text}\n`;
  expect(read('diagnostico.log').endsWith(line)).toBe(true);
  // The line break in front of the date proves that the archived line begins there and holds
  // nothing else.
  expect(read('logs/2026-09.log').endsWith(`\n2026-09-28 ${line}`)).toBe(true);
});

test('what cannot be written stops nobody', () => {
  const { log } = start();
  const circle: { self?: unknown } = {};
  circle.self = circle;
  // JSON.stringify throws on a circular object and on a BigInt, so log has to catch both.
  log(circle, 1n);
  // A plain file now stands where the folder was, so making folders and appending both fail, for
  // root too. The test passes if neither log nor start throws.
  rmSync(folder, { recursive: true });
  writeFileSync(folder, '');
  log('nowhere');
  start();
});

test('each run starts its own file and keeps the one before', () => {
  const first = start();
  expect([linesOf('diagnostico.log')[0], existsSync(join(folder, 'diagnostico.old.log'))]).toEqual([
    '14:03:27.081  === Pevanto diagnostic log ===',
    false,
  ]);
  expect(linesOf('diagnostico.log')[1]).toBe(`14:03:27.081  version 0.1.0 recording ${process.version} packaged false`);
  first.log('first run');
  start();
  expect(read('diagnostico.old.log')).toContain('first run');
  expect(read('diagnostico.log')).not.toContain('first run');
  // One match shows that moving the finished file to diagnostico.old.log does not archive its
  // lines a second time.
  expect(read('logs/2026-09.log').match(/first run/g)).toHaveLength(1);
});

test('1,200 long lines turn the file over twice and lose none', () => {
  const { log } = start();
  // The letter é is one character but two bytes in UTF-8. A line is about 1,020 characters and a
  // little over 2,000 bytes, so the loop writes some 2.4 MB, enough for two turnovers.
  for (let i = 0; i < 1200; i++) log(`line ${i};`, 'é'.repeat(1000));
  expect(read('diagnostico.log').length).toBeLessThan(600 * 1024);
  expect(linesOf('diagnostico.log')[0]).toContain('=== log rotacionado (limite de tamanho)');
  const archived = read('logs/2026-09.log');
  expect(archived.match(/=== log rotacionado/g)).toHaveLength(2);
  expect(Array.from({ length: 1200 }, (_, i) => archived.includes(` line ${i}; `)).every(Boolean)).toBe(true);

  log('x'.repeat(MAX_BYTES + 1)); // written whole
  log('next');
  // The slice skips the 12 characters of the stamp and its two spaces. Only a header and the short
  // line are left, so the turnover came between the two calls.
  expect(linesOf('diagnostico.log').map((line) => line.slice(14, 30))).toEqual(['=== log rotacion', 'next']);
});

test('runs from before the archive get their dates, once', () => {
  // These lines carry a time but no date, so the file's modification time is the one clue to the
  // day. An empty time writes a line without a stamp.
  const put = (name: string, times: string[], changed: Date) => {
    writeFileSync(join(folder, name), times.map((time) => (time ? `${time}:00.000  at ${time}\n` : '\nno time\n')).join(''));
    utimesSync(join(folder, name), changed, changed);
  };
  put('diagnostico.old.log', ['10:00'], new Date(2026, 8, 20, 10));
  // Month 9 is October. Counting back from the change on 1 October, 09:00 and 00:05 belong to that
  // day, while 23:59 is later than 00:05 and so falls on 30 September. The line without a time
  // goes with the stamped line after it.
  put('diagnostico.log', ['22:00', '23:59', '', '00:05', '09:00'], new Date(2026, 9, 1, 9));
  now = new Date(2026, 9, 1, 12);
  const { log } = start();
  log('today');
  // Another run on the same folder must not date and archive the old lines again.
  start();
  // Reduces an archived line to its day and its text. A line without a stamp has no double space
  // to split at, so its text is taken from right behind the date.
  const days = (name: string) =>
    linesOf(join('logs', name))
      .filter((line) => / (at|no time|today)/.test(line))
      .map((line) => `${line.slice(8, 10)} ${line.split('  ')[1] ?? line.slice(11)}`);
  expect(days('2026-09.log')).toEqual(['20 at 10:00', '30 at 22:00', '30 at 23:59']);
  expect(days('2026-10.log')).toEqual(['01 no time', '01 at 00:05', '01 at 09:00', '01 today']);
});

test('a month that is full stops growing until the next one', () => {
  mkdirSync(join(folder, 'logs'));
  const month = join(folder, 'logs', '2026-09.log');
  writeFileSync(month, '');
  // Truncating to a larger size fills the file with zero bytes, which makes a month just over the
  // limit without writing 64 MB.
  truncateSync(month, 64 * 1024 * 1024 + 1);
  const { log } = start();
  const full = statSync(month).size;
  const notice = '2026-09-28 14:03:27.081  === arquivo do mês passou de 64 MB: parei de arquivar até o mês virar ===\n';
  // The zero byte directly before the notice shows that none of the opening lines of this run were
  // archived ahead of it.
  expect(read('logs/2026-09.log').endsWith(`\0${notice}`)).toBe(true);
  log('not archived');
  now = new Date(2026, 9, 1);
  log('october');
  // The size did not move after the notice, so the notice is written once. The new month begins
  // with its first line alone, and the folder holds just diagnostico.log and logs.
  expect([statSync(month).size, linesOf('logs/2026-10.log'), readdirSync(folder).length]).toEqual([
    full,
    ['2026-10-01 00:00:00.000  october'],
    2,
  ]);
});

// Quoted text is cut from the first opening quote to the last closing one, or to the end if none
// closes, while the apostrophe in can't opens nothing. Paths lose their leading folders, even
// across a space or a line break, and runs of white space become one space.
test.each([
  ['Unexpected token \'L\', "Ligar pro\n Zé"... is not valid JSON', 'Unexpected token …... is not valid JSON'],
  ["can't read “a” and “b” now", "can't read … now"],
  ["ENOENT: no such file, open '/home/teodora/x", 'ENOENT: no such file, open …'],
  ['socket   hang up', 'socket hang up'],
  ['File C:\\Users\\Gilda Le\nmos\\Pevanto\\radar.ps1 cannot be loaded. See C:\\b', 'File …radar.ps1 cannot be loaded. See …b'],
  ['no folder C:\\Users\\Gilda Lemos', 'no folder …'],
  ['spawn /home/gilda/pevanto/whisper-cli ENOENT', 'spawn …pevanto/whisper-cli ENOENT'],
])('the log hears of "%s" only "%s"', (message, text) => {
  expect([errorText(new Error(message)), errorText(message)]).toEqual([text, text]);
});

test('a parse error never carries what was parsed', () => {
  // JSON.parse may quote its input in the message, and these four invalid texts break at different
  // places to draw different wordings. The pattern looks for dico so that it does not depend on
  // the accented letter.
  for (const words of ['Ligar pro médico', '{"text":"Ligar pro médico"', '["a", médico"]', "médico d'água"]) {
    try {
      JSON.parse(words);
    } catch (error) {
      expect(errorText(error)).not.toMatch(/dico|Ligar/);
    }
  }
});

/*
 * Checks which conditions become a health notice, in what order and words, and when listeners are
 * told of a change. `healthIssues` is tested as a plain function from conditions to notices; the
 * watch is tested with a wrapped AI call whose failures and successes feed those conditions. The
 * language is shared by the whole module, so it is put back to Portuguese after each test.
 */
import { afterEach, expect, test } from 'vitest';
import { AI_RECENT_MS, type Conditions, healthIssues } from '../../../desktop/health/health.ts';
import { createHealthWatch, isAiOutage } from '../../../desktop/health/health-watch.ts';
import { setLang } from '../../../panel/i18n.ts';

afterEach(() => setLang('pt'));
const now = 1e12;
const ids = (conditions: Conditions) => healthIssues({ now, ...conditions }).map(({ id }) => id);

test.each<[string, Conditions, string[]]>([
  ['nothing', {}, []],
  ['missing entries', { dataProblems: [null], calendarIssues: [null, { fix: 'wait' }] }, ['calendar-1']],
  ['a fresh outage', { ai: { failedAt: now } }, ['ai']],
  ['an old outage', { ai: { failedAt: now - AI_RECENT_MS } }, []],
  ['an answer since', { ai: { failedAt: now - 60_000, okAt: now - 1000 } }, []],
  ['an answer in the same millisecond', { ai: { failedAt: now, okAt: now } }, ['ai']],
  ['an old outage with promises waiting', { ai: { failedAt: 1 }, radarWaiting: 2 }, ['radar-waiting']],
  ['a helper that failed once', { radarHelper: { on: true, alive: false, restarts: 1 } }, []],
  ['a helper that is off', { radarHelper: { on: false, alive: false, restarts: 9 } }, []],
])('%s', (_, conditions, expected) => {
  // Ids keep the position in the input: the null calendar entry is skipped, yet the next is still
  // `calendar-1`. An outage exactly `AI_RECENT_MS` old no longer counts, and a success must be
  // later than the failure to clear it, so a tie stays an outage.
  expect(ids(conditions)).toEqual(expected);
});

const everything: Conditions = {
  now,
  dataProblems: [
    { file: 'brivane.json', kind: 'lost' },
    { file: 'settings.json', kind: 'restored' },
    { file: 'disco', kind: 'write-failed' },
  ],
  calendarIssues: [{ fix: 'reconnect', text: ' Reconecte a conta em Ajustes. ' }, { fix: 'wait' }],
  ai: { failedAt: now },
  radarHelper: { on: true, alive: false, restarts: 3 },
};

test('the most serious comes first, and says what the person must do', () => {
  // `Object.values` compares by position, so the order in which `healthIssues` sets its fields
  // matters here. Notices go by area, and within data by input order: the restored file, with
  // false, stands before the failed write, with true.
  expect(healthIssues(everything).map(({ text, ...issue }) => Object.values(issue))).toEqual([
    ['data-brivane.json-lost', 'data', true, 'open-data-folder'],
    ['data-settings.json-restored', 'data', false, ''],
    ['data-write-failed', 'data', true, '', true],
    ['calendar-0', 'calendar', true, 'reconnect'],
    ['calendar-1', 'calendar', false, 'wait'],
    ['ai', 'ai', false, ''],
    ['radar-helper', 'radar', false, ''],
  ]);
  const texts = healthIssues(everything).map(({ text }) => text);
  expect(texts.slice(3, 5)).toEqual(['Sua agenda parou de aparecer. Reconecte a conta em Ajustes.', 'Sua agenda parou de aparecer.']);
});

test.each(['pt', 'en'])('no notice in "%s" names a service, a file or an error code', (lang) => {
  setLang(lang);
  const texts = [0, 1, 3].flatMap((radarWaiting) => [
    ...healthIssues({ ...everything, radarWaiting }),
    ...healthIssues({ ...everything, radarWaiting, ai: null }),
  ]);
  for (const { text } of texts) expect(text).not.toMatch(/proxy|gemini|upstream|oauth|json|api\b|\b50\d\b|\b429\b|\{/i);
  const promises = texts.filter(({ area }) => area === 'ai').map(({ text }) => /(\d) \w+/.exec(text)?.[0]);
  // With no promise waiting nothing matches and the entry is filtered out. Counts 1 and 3 appear
  // twice each, since waiting promises are told both with a fresh outage and with `ai: null`.
  expect(promises.filter(Boolean)).toEqual(
    lang === 'pt' ? ['1 promessa', '1 promessa', '3 promessas', '3 promessas'] : ['1 promise', '1 promise', '3 promises', '3 promises'],
  );
});

test('the tray and the page hear of an outage once, and of its end', async () => {
  let time = now;
  const heard: string[] = [];
  const watch = createHealthWatch({
    dataProblems: () => [],
    calendarIssues: () => [],
    radarWaiting: () => 0,
    onHealthChanged: () => heard.push(watch.currentHealth().length ? 'down' : 'up'),
    count: (name) => heard.push(name),
    // Each reading is a millisecond later than the last, so a success never ties with the failure
    // before it, which would leave the outage standing.
    clock: () => time++,
  });
  const call = watch.trackAi(async (error: Error | null) => {
    if (error) throw error;
    return 'answer';
  });
  const turn = async (error: Error | null) => {
    const result = await call(error).catch((e) => e);
    expect(result).toBe(error ?? 'answer');
    await new Promise(setImmediate);
  };
  const down = new Error('read ECONNRESET');
  // The invalid answer is an error but no outage, so nothing is heard. The first `down` counts and
  // notifies, the second only counts, the next success brings `up` and the last one is silent.
  for (const error of [null, new Error('resposta inválida'), down, down, null, null]) await turn(error);
  expect(heard).toEqual(['ai_errors', 'down', 'ai_errors', 'up']);
});

test.each([
  [Object.assign(new Error('x'), { status: 429 }), true],
  [new Error('Demorou demais'), true],
  ['socket hang up', true],
  [Object.assign(new Error('x'), { status: 0 }), false],
  [undefined, false],
])('%s is an outage: %s', (error, outage) => {
  expect(isAiOutage(error)).toBe(outage);
});

/*
 * Checks what the settings requests store, what they answer, and which parts of the program they
 * start or stop. createRoom wraps a world with a radar, a focus guard and calendars that write
 * their calls into one list, asked, so the order across services can be compared. Requests to the
 * app itself, such as login, tray and reload, land in the world's own list, done. Several tests
 * make a save fail first, to show which effects wait for the file to be written. The last test
 * calls decideLanguage directly, without a request.
 */
import { chmodSync, existsSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { decideLanguage } from '../../../desktop/requests/language.ts';
import { withoutServices } from '../../../desktop/requests/services.ts';
import { getLang, setLang } from '../../../panel/i18n.ts';
import { createWorld, tidyUp, type WorldOptions } from './world.ts';

// Only setTimeout is replaced, because the page reload after a change of language is delayed by
// it. Promises and file access go on as usual.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout'] }));
afterEach(() => {
  vi.useRealTimers();
  tidyUp();
});

/** A world whose watchers and calendars tell what is asked of them. */
function createRoom(running = false) {
  const asked: string[] = [];
  const tell = (what: string) => () => void asked.push(what);
  const radar = { start: tell('radar on'), stop: tell('radar off'), forgetWaiting: tell('forget'), running: () => running };
  const focus = { start: tell('focus on'), stop: tell('focus off') };
  // The refresh notes the call and then fails as it would offline. Saving calendars must still
  // answer ok, with 0 events.
  const refreshAndTell = async () => {
    asked.push('calendars');
    throw new Error('offline');
  };
  // A service given here replaces the whole default one, so the defaults are spread in first to
  // keep the methods that aren't recorded.
  const w = createWorld({
    services: {
      radar: { ...withoutServices.radar, ...radar },
      focus: { ...withoutServices.focus, ...focus },
      calendars: { ...withoutServices.calendars, refreshAndTell },
    },
  });
  return { ...w, asked };
}

test('the radar’s notice: "desligar" stops it at once; a choice that can’t be saved is told, and the notice comes again', async () => {
  const w = createRoom();
  // Stopping the radar doesn't wait for the save, but the rest does: after the refusal there is
  // one 'radar off', no count and an empty settings file. The second try stops it again, and
  // 'forget' follows once the choice is stored.
  w.breakNextSave('settings');
  const refused = { ok: false, error: 'não consegui salvar os ajustes' };
  expect(await w.ask['radar-aviso-visto']('desligar')).toEqual(refused);
  expect([w.asked, w.counts, w.settings.readSettingsFile()]).toEqual([['radar off'], {}, {}]);
  expect(await w.ask['radar-aviso-visto']('desligar')).toEqual({ ok: true });
  expect([w.asked, w.counts]).toEqual([['radar off', 'radar off', 'forget'], { radar_notice_off: 1 }]);
  expect(w.settings.readSettingsFile()).toEqual({ radar_aviso_visto: true, radar_consent: false });
});

test('a fresh install', async () => {
  // toEqual compares the whole answer, so a setting added to it must be added here too. The
  // catalog is the exception: one entry is enough.
  expect(await createRoom().ask['get-settings']()).toEqual({
    hasKey: false,
    calendars: [],
    accounts: [],
    oauthAvailable: { google: false, microsoft: false },
    shareData: false,
    usageCounts: true,
    captureConsent: false,
    radarConsent: true,
    radarAnyApp: false,
    radarAnyAppAvailable: false,
    radarAvailable: false,
    focusGuardConsent: true,
    focusGuardAvailable: false,
    focusGuardSites: ['youtube', 'instagram', 'tiktok', 'reddit', 'x', 'facebook'],
    focusGuardMinutes: 30,
    focusGuardCatalog: expect.arrayContaining([{ id: 'x', label: 'X (Twitter)' }]),
    planningMode: 'passive',
    taskLearning: { durationCorrections: 0, orderCorrections: 0 },
    openAtLogin: true,
    anonId: 'anon',
    platform: 'linux',
    shortcuts: { capture: 'Ctrl+Alt+S' },
    calendarHelpVideo: false,
  });
});

const feed = { id: 'cal1', url: 'https://a.example/x.ics', label: 'Casa', tint: '#9a78c8', enabled: true };
// Each row holds the patch, what it adds to the file, the calls it causes and, if given, a mark
// that the radar is running. Values are cleaned before they are stored: 'yes' is no boolean and is
// left out, 7 minutes become 30, an unknown or repeated site is dropped, and a calendar with a
// blank address disappears. radarAnyApp alone restarts a running radar but doesn't start one that
// is off.
test.each([
  [{ usageCounts: false }, { usage_counts: false }, []],
  [{ shareData: true, captureConsent: 'yes' }, { share_data: true }, []],
  [{ radarConsent: false }, { radar_consent: false }, ['radar off', 'forget']],
  [{ radarConsent: true, radarAnyApp: true }, { radar_consent: true, radar_any_app: true }, ['radar on']],
  [{ radarAnyApp: true }, { radar_any_app: true }, ['radar off', 'radar on'], 'running'],
  [{ radarAnyApp: true }, { radar_any_app: true }, []],
  [{ focusGuardConsent: false, focusGuardMinutes: 20 }, { focus_guard_consent: false, focus_guard_minutes: 20 }, ['focus off']],
  [{ focusGuardSites: ['x', 'kwai', 'elsewhere', 'x'] }, { focus_guard_sites: ['x', 'kwai'] }, ['focus off', 'focus on']],
  [{ focusGuardSites: [] }, { focus_guard_sites: [] }, ['focus off', 'focus on']],
  [{ focusGuardMinutes: 7 }, { focus_guard_minutes: 30 }, ['focus off', 'focus on']],
  [{ calendars: [{ url: ' ' }, { ...feed, url: ` ${feed.url} ` }] }, { calendars: [feed] }, ['calendars']],
  [{ planningMode: 'weekly' }, {}, []],
  [{ key: '  ' }, {}, []],
  [undefined, {}, []],
])('saving %j', async (patch: any, stored, asked, running = '') => {
  const room = createRoom(running !== '');
  // Settings that the patch doesn't mention have to survive the save.
  room.settings.writeSettingsFile({ language: 'pt', ics_url: 'https://old.example' });
  expect(await room.ask['save-settings'](patch)).toEqual({ ok: true, hasKey: false, events: 0 });
  // Saving the calendar list removes the single ics_url, which stays in the file otherwise.
  const old = patch?.calendars ? {} : { ics_url: 'https://old.example' };
  expect(room.settings.readSettingsFile()).toEqual({ language: 'pt', ...old, ...stored });
  expect(room.asked).toEqual(asked);
  expect(room.done).toEqual(patch?.planningMode ? [['push', 'data-changed']] : []);
});

test('nothing starts or stops when the settings cannot be written', async () => {
  const room = createRoom();
  // This first save works and leaves ['login', false] in done. The refused one after it must add
  // neither a login change nor a 'radar on'.
  await room.ask['save-settings']({ openAtLogin: false });
  room.breakNextSave('settings');
  const answer = await room.ask['save-settings']({ openAtLogin: true, radarConsent: true });
  expect(answer).toEqual({ ok: false, error: 'não consegui gravar settings.json' });
  expect([room.asked, room.done]).toEqual([[], [['login', false]]]);
});

test('the model key lies in a file that only its owner can read, also where an older one was open to all', async () => {
  const room = createRoom();
  const file = join(room.folder, 'gemini-key.txt');
  // Writing to a file that exists keeps its mode, so a mode given at creation would not help here.
  // Both the key file and its temporary neighbour start out as 0644 to test that.
  for (const path of [file, `${file}.tmp`]) {
    writeFileSync(path, 'old');
    chmodSync(path, 0o644);
  }
  expect(await room.ask['save-settings']({ key: ' secret \n' })).toEqual({ ok: true, hasKey: true, events: 0 });
  // The mask removes the file type from the mode and leaves the permission bits. The key is stored
  // without its surrounding blanks.
  expect([readFileSync(file, 'utf8'), statSync(file).mode & 0o777]).toEqual(['secret', 0o600]);
  // No settings.json appears, so the key was not written there.
  expect([existsSync(`${file}.tmp`), existsSync(join(room.folder, 'settings.json'))]).toEqual([false, false]);
});

test('another language: at once in the answers, and the page is drawn anew', async () => {
  const room = createRoom();
  room.breakNextSave('settings');
  expect(await room.ask['set-language']('en')).toEqual({ ok: false });
  // A refused save leaves the language as it was, and neither tray nor page is touched.
  expect([getLang(), room.done]).toEqual(['pt', []]);

  expect(await room.ask['set-language']('en')).toEqual({ ok: true });
  expect([getLang(), room.settings.readSettingsFile(), room.done]).toEqual(['en', { language: 'en' }, [['tray']]]);
  // The tray is refreshed at once, but the reload comes up to 60 ms later, after the answer has
  // been given.
  vi.advanceTimersByTime(60);
  expect(room.done).toContainEqual(['reload']);
});

// The order of precedence is: a stored choice, then the forced language, then 'pt' for anybody
// with settings or a task, then the first system language. Only that first one counts: 'de-DE'
// before 'pt-BR' gives 'en'. A scripted run gets 'pt' and writes nothing.
test.each<[string, { settings?: object; task?: true; forced?: string; languages?: string[]; shot?: true }, string, object | null]>([
  ['a Brazilian system', { languages: ['pt-BR', 'en'] }, 'pt', { language: 'pt' }],
  ['a German system', { languages: ['de-DE', 'pt-BR'] }, 'en', { language: 'en' }],
  ['somebody who has settings', { settings: { pet_anchor: 1 }, languages: ['de'] }, 'pt', { pet_anchor: 1, language: 'pt' }],
  ['somebody who has a task', { task: true, languages: ['de'] }, 'pt', { language: 'pt' }],
  ['a developer', { settings: { pet_leve: true }, forced: 'en' }, 'en', { pet_leve: true, language: 'en' }],
  ['somebody who chose', { settings: { language: 'en' }, forced: 'pt' }, 'en', { language: 'en' }],
  ['a scripted run', { languages: ['de'], shot: true }, 'pt', null],
])('the first language of %s', (_, { settings, task, forced = '', languages = ['pt'], shot = false }, lang, stored) => {
  const w = createWorld({ app: { languages: () => languages, shot } satisfies WorldOptions['app'] });
  if (settings) w.settings.writeSettingsFile(settings);
  if (task) w.add('a');
  // Starts from the opposite language, so the check fails if decideLanguage sets nothing.
  setLang(lang === 'pt' ? 'en' : 'pt');
  decideLanguage(w.context, forced);
  expect(getLang()).toBe(lang);
  if (stored) expect(w.onDisk('settings')).toEqual(stored);
  else expect(existsSync(join(w.folder, 'settings.json'))).toBe(false);
  rmSync(w.folder, { recursive: true });
});

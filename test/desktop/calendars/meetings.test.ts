import { beforeEach, expect, test, vi } from 'vitest';
import type { CalendarEvent } from '../../../desktop/bridge/records/calendars.ts';
import { feedsOf, feedsToStore, hiddenToStore } from '../../../desktop/calendars/feeds.ts';
import { calendarIssueFrom } from '../../../desktop/calendars/issue.ts';
import { createMeetings } from '../../../desktop/calendars/meetings.ts';
import { createAccountReader } from '../../../desktop/calendars/oauth-calendar.ts';
import { createCalendarPoll } from '../../../desktop/calendars/poll.ts';
import { setLang } from '../../../panel/i18n.ts';

const MINUTE = 60_000;
let now = 0;
let settings: Record<string, any>;
let accounts: any[];
let feed: (url: string) => Promise<CalendarEvent[]>;
let account: () => Promise<CalendarEvent[]>;
const log = vi.fn();
const push = vi.fn();
const onHealthChanged = vi.fn();
const openExternal = vi.fn(async () => {});
beforeEach(() => {
  vi.clearAllMocks();
  now = Date.parse('2026-03-02T12:00:00Z');
  settings = { calendars: [{ id: 'f', url: 'https://feed.test/secret', label: 'Casa', tint: '#111111' }] };
  accounts = [{ id: 'g', provider: 'google', label: 'ana@site.test', tint: '#222222', enabled: true }];
  feed = async () => [];
  account = async () => [];
});
const meeting = (summary: string, minutes: number, more = {}) => ({
  uid: summary,
  summary,
  start: now + minutes * MINUTE,
  joinUrl: '',
  ...more,
});
const create = () =>
  createMeetings({
    settings: {
      read: () => structuredClone(settings),
      write(s) {
        settings = s;
      },
    },
    sources: { listAccounts: () => accounts, accessToken: async () => 't', remove: () => false } as any,
    readAccount: () => account(),
    readFeed: (url) => feed(url),
    openExternal,
    push,
    onHealthChanged,
    log,
    clock: () => now,
  });

test('all sources become one list, each meeting once, in the colour of the first', async () => {
  feed = async () => [meeting('Later', 60), meeting('Both', 30)];
  account = async () => [meeting('Both', 30), meeting('Soon', 10, { calendarId: 'c', calendarLabel: 'Time', calendarTint: '#333333' })];
  const events = await create().refreshCalendars(true);
  expect(events.map((e) => [e.summary, e.calId, e.tint, e.calLabel])).toEqual([
    ['Soon', 'g:c', '#333333', 'Time'],
    ['Both', 'f', '#111111', 'Casa'],
    ['Later', 'f', '#111111', 'Casa'],
  ]);
});

test('a source that fails is told once, the others are read; the link never reaches the log', async () => {
  const meetings = create();
  feed = async () => Promise.reject(new Error('can’t read https://feed.test/secret now'));
  account = async () => Promise.reject(new Error('invalid_grant: Bad Request'));
  for (const wait of [0, 5, 5, 55]) {
    now += wait * MINUTE;
    await meetings.refreshCalendars(true);
  }
  const lines = log.mock.calls.map(([phrase]) => phrase);
  for (const told of ['ical FALHOU', 'calendario FALHOU']) expect(lines.filter((l) => l === told)).toHaveLength(2);
  expect(JSON.stringify(log.mock.calls)).not.toContain('feed.test');
  expect(meetings.issues()).toMatchObject([{ id: 'g', label: 'ana@site.test', provider: 'google', fix: 'reconnect' }]);
  expect(meetings.unreadLinks()).toBe(1);
  setLang('en');
  expect(meetings.issues()[0]!.text).toBe('The authorization expired. Reconnect the account to get your meetings back.');
  setLang('pt');
  expect(onHealthChanged).toHaveBeenCalledTimes(1);
  account = async () => [];
  await meetings.refreshCalendars(true);
  expect(log).toHaveBeenLastCalledWith('calendario voltou', { conta: 'ana@site.test', provider: 'google' });
  expect(onHealthChanged).toHaveBeenCalledTimes(2);
});

test('one reading at a time; a forced one follows the one that runs; a minute’s answers are reused', async () => {
  const read = vi.fn(async () => []);
  feed = read;
  const meetings = create();
  await Promise.all([meetings.refreshCalendars(), meetings.refreshCalendars(), meetings.refreshCalendars(true)]);
  expect(read).toHaveBeenCalledTimes(2);
  now += 30_000;
  await meetings.refreshCalendars();
  expect(read).toHaveBeenCalledTimes(2);
  now += 30_000;
  await meetings.refreshCalendars();
  expect(read).toHaveBeenCalledTimes(3);
});

test('only a meeting’s own link is opened', async () => {
  feed = async () => [meeting('Zoom', 5, { joinUrl: 'https://zoom.us/j/1' })];
  const { requests, refreshCalendars } = create();
  await refreshCalendars();
  expect(await requests['open-meeting']('https://ZOOM.us/j/1.')).toEqual({ ok: true });
  expect(openExternal).toHaveBeenCalledWith('https://zoom.us/j/1');
  for (const link of ['', 'https://evil.test', 'file:///etc']) expect(await requests['open-meeting'](link)).toMatchObject({ ok: false });
  expect(openExternal).toHaveBeenCalledTimes(1);
});

test('a series is hidden once, and the answer is what is stored', () => {
  const { requests } = create();
  requests['hide-meeting']('u', 'Weekly');
  expect(requests['hide-meeting']('u', 'Again')).toEqual([{ uid: 'u', summary: 'Weekly' }]);
  expect(settings.hidden_meetings).toEqual([{ uid: 'u', summary: 'Weekly' }]);
  expect(requests['hide-meeting']('')).toHaveLength(1);
  expect(requests['unhide-meeting']('u')).toEqual([]);
});

test('an alert 15 minutes before, once, in words; none for a hidden series', async () => {
  const notify = vi.fn(() => {
    throw new Error('no notices here'); // takes no other meeting's alert with it
  });
  const showPet = vi.fn();
  const start = now;
  feed = async () => [
    { ...meeting('Soon', 0), start: start + 15.4 * MINUTE },
    { ...meeting('Same time', 0), start: start + 15.4 * MINUTE },
    { ...meeting('Hidden', 0), start: start + 10 * MINUTE },
    { ...meeting('At once', 0), start: start + 0.3 * MINUTE },
  ];
  settings.hidden_meetings = ['Hidden'];
  const meetings = create();
  const poll = createCalendarPoll({ meetings, enabledAccounts: () => 0, push, showPet, notify, max: vi.fn(), log, clock: () => now });
  for (let i = 0; i < 4; i++, now += 5 * MINUTE) await poll.checkCalendar();
  expect(notify.mock.calls).toEqual([
    ['Reunião em 1 min', 'At once'],
    ['Reunião em 10 min', 'Soon'],
  ]);
  expect(showPet).toHaveBeenCalledTimes(2);
  expect(log.mock.calls.filter(([phrase]) => phrase === 'calendario lido')).toHaveLength(1);
  expect(poll.isReceptiveNow()).toBe(false); // at 20 minutes past, within 45 of the last one
  now = start + 60.4 * MINUTE;
  expect(poll.isReceptiveNow()).toBe(true);
});

test('a link or an account that can’t be read keeps its meetings and their alerts for a day', async () => {
  feed = async () => [meeting('Link', 30)];
  account = async () => [meeting('Account', 31)];
  const notify = vi.fn();
  const meetings = create();
  const poll = createCalendarPoll({ meetings, enabledAccounts: () => 1, push, showPet() {}, notify, max() {}, log, clock: () => now });
  await poll.checkCalendar();
  const asleep = async () => Promise.reject(new Error('fetch failed'));
  [feed, account] = [asleep, asleep];
  now += 20 * MINUTE;
  await poll.checkCalendar();
  expect(notify.mock.calls.map(([, summary]) => summary)).toEqual(['Link', 'Account']);
  expect([meetings.unreadLinks(), meetings.issues().length]).toEqual([1, 1]);

  const shown = () => meetings.events().map(({ summary }) => summary);
  settings.calendars[0].url = 'https://feed.test/another';
  await meetings.refreshCalendars(true);
  expect(shown()).toEqual(['Account']);
  now += 24 * 60 * MINUTE;
  expect(shown()).toEqual([]);
});

test('read without a network as the computer woke, the list is read again before the next round', async () => {
  feed = async () => Promise.reject(new Error('fetch failed'));
  const notify = vi.fn();
  const meetings = create();
  const poll = createCalendarPoll({ meetings, enabledAccounts: () => 0, push, showPet() {}, notify, max() {}, log, clock: () => now });
  await poll.checkCalendar();
  feed = async () => [meeting('Soon', 3)];
  now += MINUTE / 2;
  await poll.checkCalendar(true);
  expect(notify).toHaveBeenCalledWith('Reunião em 3 min', 'Soon');
});

test.each([
  ['invalid_grant: Bad Request', 'reconnect', 'expirou'],
  ['fetch failed: ENOTFOUND', 'wait', 'voltar sozinho'],
  ['ETIMEDOUT after 20 s', 'wait', 'voltar sozinho'],
  ['google events 503 backendError', 'wait', 'voltar sozinho'],
  ['http-502', 'wait', 'voltar sozinho'],
  ['microsoft events 429 TooManyRequests', 'wait', 'pausa'],
  ['google events 403 SERVICE_DISABLED', 'wait', 'lado do app'],
  ['google events 403 userRateLimitExceeded', 'wait', 'pausa'],
  ['google events 403 insufficientPermissions', 'reconnect', 'permissão'],
  ['anything else', 'reconnect', 'parou de funcionar'],
])('%s: %s', (text, fix, words) => {
  expect(calendarIssueFrom(new Error(text))).toMatchObject({ fix, text: expect.stringContaining(words) });
  expect(calendarIssueFrom(new Error(text), 'microsoft').text).not.toContain('Google');
});

test('links and hidden series as the settings keep them, older forms too', () => {
  expect(feedsOf({ ics_url: ' https://a.test ' })).toEqual([
    { id: 'cal0', url: 'https://a.test', label: 'Meu calendário', tint: '#9a78c8', enabled: true },
  ]);
  expect(feedsOf({ calendars: [{ url: ' ' }, { url: 'a' }, { url: 'b', enabled: false }] })).toMatchObject([
    { id: 'cal0', label: 'Calendário 1' },
    { id: 'cal1', label: 'Calendário 2', tint: '#4fb0a6', enabled: false },
  ]);
  expect(feedsToStore([{ url: ' ' }, { url: ' a ', label: ' x ' }], 0)).toEqual([
    { id: 'cal00', url: 'a', label: 'x', tint: '#9a78c8', enabled: true },
  ]);
  expect(
    hiddenToStore([
      { uid: 'a', summary: '1' },
      { uid: 'a', summary: '2' },
      { uid: '', summary: '3' },
    ]),
  ).toEqual([{ uid: 'a', summary: '1' }]);
});

test('Google: visible calendars, no all-day, declined or cancelled events, the refusal by its reason', async () => {
  const asked: string[] = [];
  const at = { dateTime: '2026-03-02T10:00:00-03:00' };
  const items = [
    { id: '1', summary: ' Sync ', start: at, hangoutLink: 'https://meet.google.com/x' },
    { id: '2', start: { date: '2026-03-02' } },
    { id: '3', start: at, status: 'cancelled' },
    { id: '4', start: at, attendees: [{ self: true, responseStatus: 'declined' }] },
    { id: '5', start: at, eventType: 'workingLocation' },
  ];
  const calendars = Array.from({ length: 20 }, (_, i) => ({ id: `c${i}`, selected: true, primary: i === 15, backgroundColor: '#ABCDEF' }));
  const refusal = { error: { message: 'SECRET', details: [{ reason: 'SERVICE_DISABLED' }], errors: [{ reason: 'accessNotConfigured' }] } };
  const read = createAccountReader({
    clock: () => now,
    env: {},
    fetch: async (url) => {
      const { pathname } = new URL(String(url));
      asked.push(pathname);
      if (pathname.endsWith('calendarList')) return Response.json({ items: calendars });
      return pathname.includes('/c15/') ? Response.json({ items }) : Response.json(refusal, { status: 403 });
    },
  });
  expect(await read('google', 't', 14, 'g')).toEqual([
    {
      uid: '1',
      summary: 'Sync',
      start: Date.parse(at.dateTime),
      joinUrl: 'https://meet.google.com/x',
      calendarId: 'c15',
      calendarLabel: 'Google Agenda',
      calendarTint: '#ABCDEF',
    },
  ]);
  expect(asked).toHaveLength(13);
  expect(asked[1]).toContain('/c15/');
  await read('google', 't', 14, 'g');
  expect(asked).toHaveLength(25);
  const none = createAccountReader({ env: {}, fetch: async () => Response.json(refusal, { status: 403 }) });
  await expect(none('google', 't')).rejects.toThrow(/^google events 403 SERVICE_DISABLED$/);
});

test('Microsoft: times without a zone are UTC, all-day events are no meetings', async () => {
  const start = { dateTime: '2026-03-02T13:00:00.0000000' };
  const value = [
    { id: '1', subject: 'Teams', start, onlineMeeting: { joinUrl: 'https://teams.microsoft.com/x' } },
    { id: '2', start, isAllDay: true },
  ];
  const read = createAccountReader({ env: {}, fetch: async () => Response.json({ value }) });
  expect(await read('microsoft', 't')).toEqual([
    { uid: '1', summary: 'Teams', start: Date.parse('2026-03-02T13:00:00Z'), joinUrl: 'https://teams.microsoft.com/x' },
  ]);
  expect(await read('other', 't')).toEqual([]);
});

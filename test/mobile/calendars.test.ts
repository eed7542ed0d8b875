/*
 * Follows calendar links through the phone app: saving a link, reading its feed, keeping the
 * meetings while offline, reporting a link that fails and opening a meeting. The network is a
 * replaced fetch, which online and offline switch, and time is the shared variable now, which the
 * app reads through its clock. Moving now forward therefore ages the app's data without waiting. A
 * second start on the same disk plays the app opened again.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { emptyDisk, start, stored } from './phone.ts';

/**
 * Without a zone this is local time, so the meeting two hours later falls on the same local day
 * wherever the test runs.
 */
const NOW = new Date('2027-03-10T11:00').getTime();
const HOUR = 3_600_000;
const LINK = 'https://agenda.example/secreto/basic.ics';
const MEET = 'https://meet.google.com/abc-defg-hij';
/**
 * Gives the compact UTC form of iCalendar: 2027-03-10T13:00:00.000Z becomes 20270310T130000Z.
 */
const utc = (at: number) => new Date(at).toISOString().replace(/[-:]|\.\d+/g, '');
const feed = `BEGIN:VCALENDAR\r\nBEGIN:VEVENT\r\nUID:1\r\nSUMMARY:Revisão do site\r\nDTSTART:${utc(NOW + 2 * HOUR)}\r\nLOCATION:${MEET}\r\nEND:VEVENT\r\nEND:VCALENDAR\r\n`;

let now = NOW;
const online = () => vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(feed));
/**
 * The error carries the link on purpose, so that a log which repeats the message would be noticed.
 */
const offline = () => vi.spyOn(globalThis, 'fetch').mockRejectedValue(new Error(`no way to ${LINK}`));
afterEach(() => {
  // The clocks read this variable at the time of the call; without the reset the next test would
  // begin hours late.
  now = NOW;
});

async function withLink(disk = emptyDisk(), answers = {}) {
  const app = await start(disk, { clock: () => now, answers });
  const saved = await app.ask['save-settings']({ calendars: [{ url: ` ${LINK} `, label: 'Trabalho' }] });
  return { app, disk, saved };
}

test('a link fills the day; without internet its meetings stay for a day, also after a new start', async () => {
  online();
  const { app, disk, saved } = await withLink();
  expect(saved).toMatchObject({ ok: true, events: 1 });
  expect((await app.data()).events).toMatchObject([{ summary: 'Revisão do site', calLabel: 'Trabalho', joinUrl: MEET }]);
  await app.settled();

  offline();
  const next = await start(disk, { clock: () => now });
  expect((await next.data()).events).toHaveLength(1);
  // The refresh fails, yet it answers 1: the meeting kept from the last good reading still counts.
  expect(await next.ask['refresh-calendar']()).toBe(1);
  // It is now noon of the next day, more than 24 hours after the feed was read and past the day of
  // the meeting.
  now += 25 * HOUR;
  expect((await next.data()).events).toEqual([]);
  expect(JSON.stringify(next.logged)).not.toMatch(/secreto|Trabalho/);
});

test('a link that fails is told of after half an hour, until it can be read again', async () => {
  offline();
  const { app, saved } = await withLink();
  expect(saved).toMatchObject({ ok: true, events: 0, failed: 1 });
  const issues = async () => (await app.data()).calendarIssues.map((issue: any) => issue.text);
  now += 29 * 60_000;
  await app.ask['refresh-calendar']();
  expect(await issues()).toEqual([]);
  // This makes exactly 30 minutes since the link was saved. Time alone does not raise the issue; a
  // further failed reading has to follow.
  now += 60_000;
  expect(await issues()).toEqual([]); // the phone may have been away since: it is tried again first
  await app.refreshCalendars(true);
  expect(await issues()).toEqual(['Não consegui ler o link “Trabalho”. Confira o link e a internet.']);
  expect((await app.data()).health).toMatchObject([{ area: 'calendar', needsYou: false }]);
  online();
  await app.refreshCalendars(true);
  expect(await issues()).toEqual([]);
});

test('only the link of a meeting of today is opened, by the phone', async () => {
  online();
  // Read at the moment of each call, so the same app can first succeed and later fail to open the
  // link.
  let opens = true;
  const { app, disk } = await withLink(emptyDisk(), { abrirReuniao: () => (opens ? { ok: true } : { ok: false, error: 'x' }) });
  expect(await app.ask['open-meeting'](MEET)).toEqual({ ok: true });
  for (const other of ['https://example.com', MEET.replace('https', 'http'), ''])
    expect(await app.ask['open-meeting'](other)).toEqual({ ok: false, error: 'link de reunião indisponível' });
  opens = false;
  expect(await app.ask['open-meeting'](MEET)).toEqual({ ok: false, error: 'não consegui abrir o link da reunião' });
  // Two calls for the two tries with MEET: the three refused links never reached the native side.
  expect(app.native.calls.filter(([name]) => name === 'abrirReuniao')).toHaveLength(2);

  await app.ask['save-settings']({ calendars: [] });
  await app.settled();
  expect([(await app.data()).events, stored(disk, 'agenda-cache.json')]).toEqual([[], { fontes: {} }]);
});

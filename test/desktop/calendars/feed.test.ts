import { gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { fetchEvents } from '../../../desktop/calendars/calendar.ts';
import { listen } from '../../proxy/local-service.ts';

const ZONE = `BEGIN:VTIMEZONE
TZID:America/New_York
BEGIN:DAYLIGHT
DTSTART:20070311T020000
RRULE:FREQ=YEARLY;BYMONTH=3;BYDAY=2SU
TZOFFSETFROM:-0500
TZOFFSETTO:-0400
END:DAYLIGHT
BEGIN:STANDARD
DTSTART:20071104T020000
RRULE:FREQ=YEARLY;BYMONTH=11;BYDAY=1SU
TZOFFSETFROM:-0400
TZOFFSETTO:-0500
END:STANDARD
END:VTIMEZONE`;
const event = (...lines: string[]) => ['BEGIN:VEVENT', 'DTSTAMP:20260101T000000Z', ...lines, 'END:VEVENT'].join('\n');
const calendar = (...parts: string[]) => ['BEGIN:VCALENDAR', 'VERSION:2.0', 'PRODID:test', ...parts, 'END:VCALENDAR', ''].join('\n');

// Monday 2 March 2026, 12:00 in São Paulo (UTC−3 all year)
const NOW = Date.parse('2026-03-02T12:00:00-03:00');
async function read(text: string, daysAhead = 14) {
  const get = async () => new Response(text);
  const events = await fetchEvents('webcal://calendar.test/x', daysAhead, { fetch: get, now: NOW });
  return events.map((e) => `${new Date(e.start).toLocaleString('sv').slice(5, 16)} ${e.summary}`);
}
const DAILY = ['UID:daily', 'SUMMARY:Daily', 'DTSTART;TZID=America/New_York:20260105T090000', 'RRULE:FREQ=WEEKLY;BYDAY=MO,TU,WE'];

test.each([
  [
    'a series keeps its own zone when clocks change there', // 8 March in New York
    [ZONE, event(...DAILY)],
    [
      '03-02 11:00 Daily',
      '03-03 11:00 Daily',
      '03-04 11:00 Daily',
      '03-09 10:00 Daily',
      '03-10 10:00 Daily',
      '03-11 10:00 Daily',
      '03-16 10:00 Daily',
    ],
  ],
  [
    'a day taken out, a day moved, a day cancelled',
    [
      ZONE,
      event(...DAILY, 'EXDATE;TZID=America/New_York:20260303T090000'),
      event(
        'UID:daily',
        'SUMMARY: Daily, later ',
        'RECURRENCE-ID;TZID=America/New_York:20260304T090000',
        'DTSTART;TZID=America/New_York:20260305T150000',
      ),
      event(
        'UID:daily',
        'STATUS:CANCELLED',
        'RECURRENCE-ID;TZID=America/New_York:20260309T090000',
        'DTSTART;TZID=America/New_York:20260309T090000',
      ),
    ],
    ['03-02 11:00 Daily', '03-05 17:00 Daily, later', '03-10 10:00 Daily', '03-11 10:00 Daily', '03-16 10:00 Daily'],
  ],
  [
    'a late evening stays on its own day',
    [event('UID:late', 'SUMMARY:Late', 'DTSTART:20260301T013000Z', 'RRULE:FREQ=WEEKLY')],
    ['03-07 22:30 Late', '03-14 22:30 Late'],
  ],
  [
    'single meetings: 11 hours ago, 13 hours ago, cancelled, all day, without a title, twice',
    [
      event('UID:a', 'SUMMARY:Eleven', 'DTSTART:20260302T040000Z'),
      event('UID:b', 'SUMMARY:Thirteen', 'DTSTART:20260302T020000Z'),
      event('UID:c', 'SUMMARY:Gone', 'STATUS:CANCELLED', 'DTSTART:20260302T180000Z'),
      event('UID:d', 'SUMMARY:Holiday', 'DTSTART;VALUE=DATE:20260303'),
      event('UID:e', 'DTSTART:20260302T190000Z'),
      event('UID:f', 'SUMMARY;LANGUAGE=en:Twice', 'DTSTART:20260302T200000Z'),
      event('UID:g', 'SUMMARY:Twice', 'DTSTART:20260302T200000Z'),
      event('UID:h', 'SUMMARY:Far', 'DTSTART:20260320T200000Z'),
    ],
    ['03-02 01:00 Eleven', '03-02 16:00 (busy)', '03-02 17:00 Twice'],
  ],
  [
    'single meetings of somebody else’s series, without the series',
    ['20260303', '20260304'].map((day, i) =>
      event('UID:theirs', `SUMMARY:Guest ${i}`, `RECURRENCE-ID:${day}T150000Z`, `DTSTART:${day}T160000Z`),
    ),
    ['03-03 13:00 Guest 0', '03-04 13:00 Guest 1'],
  ],
  [
    'one day of a timed series is all-day, one of an all-day series has its hour',
    [
      event('UID:t', 'SUMMARY:Timed', 'DTSTART:20260302T180000Z', 'RRULE:FREQ=DAILY;COUNT=3'),
      event('UID:t', 'SUMMARY:Trip', 'RECURRENCE-ID:20260303T180000Z', 'DTSTART;VALUE=DATE:20260303'),
      event('UID:d', 'SUMMARY:Duty, 14h', 'RECURRENCE-ID;VALUE=DATE:20260305', 'DTSTART:20260305T170000Z'),
      event('UID:d', 'SUMMARY:Duty', 'DTSTART;VALUE=DATE:20260302', 'RRULE:FREQ=DAILY'),
    ],
    ['03-02 15:00 Timed', '03-04 15:00 Timed', '03-05 14:00 Duty, 14h'],
  ],
  [
    'an alarm’s words are not the meeting’s',
    [event('BEGIN:VALARM', 'UID:x', 'SUMMARY:Ring', 'DESCRIPTION:Ring', 'END:VALARM', 'UID:a', 'SUMMARY:Call', 'DTSTART:20260303T150000Z')],
    ['03-03 12:00 Call'],
  ],
  [
    'two calendars in one file',
    [
      event('UID:a', 'SUMMARY:First', 'DTSTART:20260303T150000Z'),
      'END:VCALENDAR',
      'BEGIN:VCALENDAR',
      event('UID:a', 'SUMMARY:Second', 'DTSTART:20260303T160000Z'),
    ],
    ['03-03 12:00 First', '03-03 13:00 Second'],
  ],
  [
    'a broken rule or time leaves the other meetings standing',
    [
      event('UID:a', 'SUMMARY:Broken', 'DTSTART:20260303T150000Z', 'RRULE:FREQ=SOMETIMES'),
      event('UID:b', 'SUMMARY:Whole', 'DTSTART:20260303T160000Z'),
      event('UID:c', 'SUMMARY:Unreadable', 'DTSTART;TZID="At the: office":20260303T150000'),
      ZONE.replace('America/New_York', 'Here'),
      event('UID:d', 'SUMMARY:Impossible', 'DTSTART;TZID=Here:20260303T996060'),
    ],
    ['03-03 13:00 Whole'],
  ],
])('%s', async (_, parts, expected) => {
  expect(await read(calendar(...parts))).toEqual(expected);
});

const EASTERN_EUROPE = ZONE.replace('20071104T020000', '20071104T040000') // clocks change on the last Sunday of March and October
  .replace('BYMONTH=3;BYDAY=2SU', 'BYMONTH=3;BYDAY=-1SU')
  .replace('BYMONTH=11;BYDAY=1SU', 'BYMONTH=10;BYDAY=-1SU')
  .replaceAll('-0500', '+0200')
  .replaceAll('-0400', '+0300');
test.each([
  ['/freeassociation.sourceforge.net/Europe/Helsinki', ''],
  ['/mozilla.org/20050126_1/Europe/Helsinki', EASTERN_EUROPE],
  ['Helsinki', EASTERN_EUROPE],
  ['Customized Time Zone', EASTERN_EUROPE],
  ['"(UTC+02:00) At the: office"', EASTERN_EUROPE],
])('a calendar’s own name for a time zone: %s', async (name, definition) => {
  const zone = definition.replace('America/New_York', name);
  const at = (field: string, time: string) => `${field};TZID=${name}:${time}`;
  const weekly = ['UID:w', 'SUMMARY:Weekly', at('DTSTART', '20250702T140000'), 'RRULE:FREQ=WEEKLY', at('EXDATE', '20260311T140000')];
  const moved = ['UID:w', 'SUMMARY:Moved', at('RECURRENCE-ID', '20260318T140000'), at('DTSTART', '20260319T140000')];
  const once = ['UID:o', 'SUMMARY:Once', at('DTSTART', '20260305T090000')];
  expect(await read(calendar(zone, event(...weekly), event(...moved), event(...once)), 31)).toEqual([
    '03-04 09:00 Weekly',
    '03-05 04:00 Once',
    '03-19 09:00 Moved',
    '03-25 09:00 Weekly',
    '04-01 08:00 Weekly',
  ]);
});

test.each([
  ['a login page', '<!doctype html><title>Sign in</title>'],
  ['a feed that ended half way', calendar(event('UID:a', 'SUMMARY:A', 'DTSTART:20260302T190000Z')).slice(0, -16)],
])('%s is a failure, not an empty week', async (_, text) => {
  await expect(read(text)).rejects.toThrow('not a whole calendar');
});

test('an invitation reaches nothing but its own meeting, whatever its id', async () => {
  const invitation = (id: string) => event(id, 'SUMMARY:Odd', 'DTSTART:20260303T150000Z');
  for (const id of ['UID:__proto__', 'UI\n D;X=1:__proto__', 'X-uid:__proto__', 'uid:constructor']) {
    expect(await read(calendar(invitation(id)))).toEqual(['03-03 12:00 Odd']);
    expect([Object.keys(Object.prototype), Object.keys(Object)]).toEqual([[], []]);
  }
});

test('a link is tried encrypted first; a feed larger than 20 MB, unpacked, is refused', async () => {
  const asked: string[] = [];
  const onlyPlain = async (url: string | URL | Request) => {
    asked.push(String(url));
    if (String(url).startsWith('https:')) throw new Error('fetch failed');
    return new Response(calendar());
  };
  expect(await fetchEvents('http://calendar.test/x', 14, { fetch: onlyPlain })).toEqual([]);
  expect(asked).toEqual(['https://calendar.test/x', 'http://calendar.test/x']);

  const packed = gzipSync(Buffer.alloc(21 * 2 ** 20, ' '));
  const bomb = await listen((_req, res) => void res.writeHead(200, { 'Content-Encoding': 'gzip' }).end(packed));
  try {
    await expect(fetchEvents(bomb.url)).rejects.toThrow('too large');
  } finally {
    bomb.stop();
  }
});

test('an error status fails, an empty link asks nothing, a Zoom link is offered', async () => {
  const feed = await listen((req, res) => {
    if (req.url === '/missing') return void res.writeHead(404).end();
    res.end(calendar(event('UID:z', 'SUMMARY:Zoom', 'DTSTART:20260302T190000Z', 'DESCRIPTION:Sala: https://us02web.zoom.us/j/1?pwd=a)')));
  });
  try {
    await expect(fetchEvents(`${feed.url}/missing`)).rejects.toThrow('404');
    expect(await fetchEvents('')).toEqual([]);
    expect((await fetchEvents(feed.url, 14, { now: NOW }))[0]!.joinUrl).toBe('https://us02web.zoom.us/j/1?pwd=a');
  } finally {
    feed.stop();
  }
});

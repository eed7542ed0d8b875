/** How long large and hostile calendars take to read, and for how long at most the pet has to wait meanwhile. */
import { eventsOf } from '../../desktop/calendars/calendar.ts';

/**
 * Wraps as many events as asked for in one calendar, with the index passed on so that each can
 * have its own UID and date.
 */
const calendar = (length: number, event: (i: number) => string) =>
  ['BEGIN:VCALENDAR', 'VERSION:2.0', ...Array.from({ length }, (_, i) => event(i)), 'END:VCALENDAR'].join('\n');
/**
 * Takes the year and the rule first and returns the function of the index that `calendar` calls.
 */
const series = (since: number, rule: string) => (i: number) => {
  const day = String((i % 28) + 1).padStart(2, '0');
  return `BEGIN:VEVENT\nUID:${i}\nDTSTAMP:20120101T000000Z\nSUMMARY:Series ${i}\nDTSTART;TZID=America/New_York:${since}01${day}T130000\nRRULE:${rule}\nEND:VEVENT`;
};
const upTo = (n: number) => Array.from({ length: n }, (_, i) => i).join(',');
/**
 * The last two feeds need much searching for few results. `upTo` lists 24 hours, 60 minutes and 60
 * seconds, so a month has 86,400 candidates of which BYSETPOS=-1 keeps the last. 30 February never
 * comes, so COUNT=9 is never used up.
 */
const feeds = {
  '100 series of 14 years': calendar(100, series(2012, 'FREQ=WEEKLY;BYDAY=MO,WE,FR')),
  '300 series that ended after 50 times': calendar(300, series(2016, 'FREQ=WEEKLY;COUNT=50')),
  '300 series that still count': calendar(300, series(2016, 'FREQ=DAILY;BYDAY=MO,TU,WE,TH,FR;COUNT=9000')),
  '60,000 past meetings': calendar(
    60_000,
    (i) => `BEGIN:VEVENT\nUID:${i}\nSUMMARY:${'x'.repeat(120)}\nDTSTART:20150101T100000\nEND:VEVENT`,
  ),
  'a meeting every second': calendar(
    50,
    series(2020, `FREQ=MONTHLY;BYHOUR=${upTo(24)};BYMINUTE=${upTo(60)};BYSECOND=${upTo(60)};BYSETPOS=-1`),
  ),
  '30 February': calendar(500, series(2001, 'FREQ=YEARLY;BYMONTH=2;BYMONTHDAY=30;COUNT=9')),
};

const now = Date.now();
for (const [name, text] of Object.entries(feeds))
  for (let i = 0; i < 3; i++) {
    let last = performance.now();
    let longest = 0;
    const tick = () => {
      longest = Math.max(longest, performance.now() - last);
      last = performance.now();
    };
    // The timer can fire only when the reading gives way to the event loop, so the longest gap
    // between two ticks shows how long it held the thread.
    const ticking = setInterval(tick, 1);
    const start = process.cpuUsage();
    const events = await eventsOf(text, now, now + 14 * 86_400_000);
    const { user } = process.cpuUsage(start);
    // Counts the stretch since the last tick, which the timer had no chance to record.
    tick();
    clearInterval(ticking);
    console.log(`${name}: ${events.length} meetings, ${(user / 1000).toFixed(0)} ms of work, at most ${longest.toFixed(0)} ms at a time`);
  }

/** How long large calendars take to read, while the pet waits: 100 series of 14 years, and 12 MB of past meetings. */
import { eventsOf } from '../../desktop/calendars/calendar.ts';

const calendar = (length: number, event: (i: number) => string) =>
  ['BEGIN:VCALENDAR', 'VERSION:2.0', ...Array.from({ length }, (_, i) => event(i)), 'END:VCALENDAR'].join('\n');
const series = calendar(100, (i) => {
  const day = String((i % 28) + 1).padStart(2, '0');
  return `BEGIN:VEVENT\nUID:${i}\nDTSTAMP:20120101T000000Z\nSUMMARY:Series ${i}\nDTSTART:201201${day}T130000Z\nRRULE:FREQ=WEEKLY;BYDAY=MO,WE,FR\nEND:VEVENT`;
});
const past = calendar(60_000, (i) => `BEGIN:VEVENT\nUID:${i}\nSUMMARY:${'x'.repeat(120)}\nDTSTART:20150101T100000\nEND:VEVENT`);

const now = Date.now();
for (const [name, text] of Object.entries({ series, past }))
  for (let i = 0; i < 3; i++) {
    const start = performance.now();
    const events = eventsOf(text, now, now + 14 * 86_400_000);
    console.log(`${name}: ${events.length} meetings in ${(performance.now() - start).toFixed(0)} ms`);
  }

/** How long a large calendar takes to read: 100 series of 14 years. */
import { eventsOf } from '../desktop/calendar.ts';

/**
 * The day runs from 01 to 28, so every date exists in January: series 30 begins on the 03rd.
 */
const series = Array.from({ length: 100 }, (_, i) => {
  const day = String((i % 28) + 1).padStart(2, '0');
  return `BEGIN:VEVENT\nUID:${i}\nDTSTAMP:20120101T000000Z\nSUMMARY:Series ${i}\nDTSTART:201201${day}T130000Z\nRRULE:FREQ=WEEKLY;BYDAY=MO,WE,FR\nEND:VEVENT`;
});
const text = ['BEGIN:VCALENDAR', 'VERSION:2.0', ...series, 'END:VCALENDAR'].join('\n');
const now = Date.now();
// Three rounds over the same text show what the first one pays for code that is not warm yet.
for (let i = 0; i < 3; i++) {
  const start = performance.now();
  const events = eventsOf(text, now, now + 14 * 86_400_000);
  console.log(`${events.length} meetings of ${series.length} series in ${(performance.now() - start).toFixed(0)} ms`);
}

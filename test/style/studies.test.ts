/*
 * Checks the rules behind the style studies: reading and showing deadlines, choosing the next step
 * for a part of the day, and drawing the mascot. Drawings are rows of characters, one per pixel,
 * so the helpers here turn them into cells with coordinates and compare those. The steps come from
 * the project's sample data, whose order the expected places depend on.
 */
import { expect, test } from 'vitest';
import { type OwnStep, ZALMIR_DATA } from '../../style/project/data.ts';
import { pickStep } from '../../style/project/day-rules.ts';
import { fmtLeft, parseDue, urgencyBand } from '../../style/project/deadline-rules.ts';
import { gen8, gen16, gen32, gen64, gen64Parts, gen128 } from '../../style/project/mascot/styles.ts';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

// Units must fall from days to minutes, in either case, with or without the plus. Other text, even
// only spaces, means two hours, so "+30m2h" isn't read as 2h 30m. "+0m" is valid and stays 0.
test.each([
  ['+25m', 25 * MINUTE],
  ['+1d3h', 27 * HOUR],
  ['2H 30M', 150 * MINUTE],
  ['+0m', 0],
  ['25 m', 2 * HOUR],
  ['+30m2h', 2 * HOUR],
  ['45', 2 * HOUR],
  ['  ', 2 * HOUR],
  ['', null],
])('the limit "%s"', (typed, left) => {
  // With 0 as the present, the due time returned equals the time left.
  expect(parseDue(typed, 0)).toBe(left);
});

// The upper limit belongs to its band: exactly 8 hours is settled and one millisecond more is
// calm, though both show 8h 00m. Time that has run out stays imminent.
test.each([
  [null, '—', 'calm'],
  [0, '0s', 'imminent'],
  [5 * MINUTE, '5m 00s', 'imminent'],
  [30 * MINUTE, '30m 00s', 'charged'],
  [2 * HOUR, '2h 00m', 'stirring'],
  [8 * HOUR, '8h 00m', 'settled'],
  [8 * HOUR + 1, '8h 00m', 'calm'],
  [24 * HOUR, '1d 0h', 'calm'],
  [-90_000, '1m 30s over', 'imminent'],
])('%s ms left', (left, shown, band) => {
  expect([fmtLeft(left), urgencyBand(left)]).toEqual([shown, band]);
});

// The numbers are places in the list of own steps, counted from 1.
test.each([
  ['morning', [1, 6, 3, 7]],
  ['afternoon', [7, 2, 1]],
  ['evening', [1, 7, 2, 6]],
] as const)('what comes first in the %s', (block, order) => {
  const steps = ZALMIR_DATA.allTasks().filter((task) => task.mine) as OwnStep[];
  const skipped: string[] = [];
  for (const place of order) {
    // Skipping each pick makes the next call show the following choice, which reveals the order
    // one by one.
    const pick = pickStep(steps, skipped, block)!;
    expect(steps.indexOf(pick) + 1).toBe(place);
    skipped.push(pick.id);
  }
  const all = steps.map(({ id }) => id);
  // When all have been skipped, the choice starts again from the first.
  expect(pickStep(steps, all, block)).toBe(steps[order[0] - 1]);
});

const cells = (rows: readonly string[]) =>
  rows.flatMap((row, y) => [...row].map((key, x) => ({ key, at: `${x},${y}`, even: (x + y) % 2 === 0 })));
/**
 * Cells are matched by their index, so both drawings need the same width and height. The result
 * lists places as "x,y".
 */
function changed(before: readonly string[], after: readonly string[]) {
  const now = cells(after);
  return cells(before).flatMap(({ key, at }, i) => (key === now[i]!.key ? [] : at));
}

test('an arm is all that waving changes', () => {
  expect(changed(gen8('idle'), gen8('wave'))).toEqual(['14,4', '13,5', '13,10']);
  expect(changed(gen16('idle', false), gen16('wave', false))).toHaveLength(9);
  for (const draw of [gen32, gen64, gen128]) expect(draw('idle').join('')).not.toMatch(/a/i);
});

test('the brightest tone of the 64-pixel mascot is only a chequered seam', () => {
  const brightest = cells(gen32('idle')).filter(({ key }) => key === 'q');
  // Without this the next check would pass on an empty list, since every is true there.
  expect(brightest.length).toBeGreaterThan(0);
  expect(brightest.every(({ even }) => even)).toBe(true);
});

test('the mascot with its ring apart is the same one', () => {
  const { planet, ringFront, ringBack } = gen64Parts(-17);
  // Lays the layers from back to front, a dot letting the one below show through. Both calls need
  // the same -17 to be comparable.
  const whole = [ringBack, planet, ringFront]
    .map((rows) => rows.join(''))
    .reduce((under, over) => [...over].map((key, i) => (key === '.' ? under[i] : key)).join(''));
  expect(whole).toBe(gen64('idle', -17).join(''));
});

/*
 * Checks the decisions around the pet that need no page: which balloon speaks, where the ring puts
 * its items and which ones it has, where the pet looks, and which part of the window takes clicks.
 * The functions are called with plain values at one fixed moment. The balloon cases start from a
 * state with nothing to say and add only what they are about, so a result can be traced to the
 * fields of its own row.
 */
import { describe, expect, test } from 'vitest';
import { ringPlaces } from '../../panel/companion/ring.tsx';
import { mainRing } from '../../panel/companion/ring-items.ts';
import { lookToward } from '../../panel/companion/use-cursor-look.ts';
import { regionOf } from '../../panel/companion/use-region.ts';
import { type Around, balloonNow, idleLeader } from '../../panel/companion/which-balloon.ts';

const NOW = new Date('2026-11-12T10:00').getTime();
type Page = Parameters<typeof balloonNow>[0];
/**
 * Nothing here calls for a balloon. The tour is off at -1, not at 0, which is already a step of
 * it.
 */
const quiet: Page = {
  data: { inboxAutoParked: 0, choosing: [] as unknown } as Page['data'],
  focus: null,
  health: null,
  inbox: [],
  leader: 'smart',
  meetingNear: false,
  mobile: false,
  next: null,
  now: NOW,
  nudge: null,
  open: false,
  openCount: 0,
  reviewLeft: 0,
  tour: -1,
  update: null,
};
const around: Around = { radarNotice: false, inboxLaterUntil: 0, ringOpen: false, speaking: false };
/**
 * An hour ahead, so it is not near by itself; the cases say that apart, through meetingNear or
 * nextMinutes.
 */
const meeting = { uid: 'm', summary: 'Alinhamento', start: NOW + 3_600_000, joinUrl: 'https://meet.test' };
const running = { running: true } as Page['focus'];

describe('one balloon at a time', () => {
  /** Everything speaks at once; each balloon that is answered lets the next one through. */
  test('comes in a fixed order', () => {
    // Every reason to speak except the radar's, which belongs to the surroundings and is added
    // below.
    const page: Page = {
      ...quiet,
      tour: 1,
      nudge: {} as Page['nudge'],
      update: { version: '1', installing: false },
      health: { unsaved: true } as Page['health'],
      inbox: [{} as Page['inbox'][0]],
      data: { inboxAutoParked: 2, choosing: [{}] } as Page['data'],
      reviewLeft: 3,
      openCount: 3,
    };
    // Applied one after another and kept, each takes away just the reason of the balloon then
    // showing. Health is answered twice: {} ends the unsaved state but is still something to
    // report, and null ends that. The data also holds two reasons, so the first change to it
    // clears inboxAutoParked and leaves choosing.
    const answers: (Partial<Page> & Partial<Around>)[] = [
      { health: {} as Page['health'] },
      { tour: -1 },
      { nudge: null },
      { radarNotice: false },
      { update: null },
      { health: null },
      { inboxLaterUntil: NOW + 1 },
      { data: { ...page.data, inboxAutoParked: 0 } },
      { reviewLeft: 0 },
      { data: quiet.data },
      { openCount: 0 },
    ];
    let all = { ...page, ...around, radarNotice: true };
    // One object serves as both arguments, since it holds the fields of the page and of the
    // surroundings.
    const seen = [balloonNow(all, all)];
    for (const answer of answers) {
      all = { ...all, ...answer };
      seen.push(balloonNow(all, all));
    }
    // Eleven answers give twelve results. A balloon out of order would survive its own answer and
    // shift the rest.
    expect(seen).toEqual([
      'unsaved',
      'tour',
      'nudge',
      'radar',
      'update',
      'health',
      'inbox',
      'autoParked',
      'review',
      'choosing',
      'idle',
      null,
    ]);
  });

  // The wait of the inbox is over at the very moment it names: NOW lets it speak here, while NOW +
  // 1 silenced it above. During a focus block or with a near meeting the idle balloon takes the
  // place of the one held back.
  test.each<[string, Partial<Page>, Partial<Around>, string | null]>([
    ['nothing over an open panel', { open: true, tour: 0 }, {}, null],
    ['on the phone over the open panel', { open: true, mobile: true, tour: 0 }, {}, 'tour'],
    ['on the phone no idle one', { open: true, mobile: true, openCount: 2 }, {}, null],
    ['the idle one gives way to the ring', { openCount: 2 }, { ringOpen: true }, null],
    ['the inbox waits for the focus block', { inbox: [{} as Page['inbox'][0]], focus: running, openCount: 1 }, {}, 'idle'],
    ['the inbox comes back when its hour is over', { inbox: [{} as Page['inbox'][0]] }, { inboxLaterUntil: NOW }, 'inbox'],
    ['the morning review gives way to a near meeting', { reviewLeft: 2, meetingNear: true, next: meeting }, {}, 'idle'],
  ])('%s', (_, page, more, balloon) => expect(balloonNow({ ...quiet, ...page }, { ...around, ...more })).toBe(balloon));

  // The chosen leader goes first if it has something to show, else the other does, and with
  // neither there is none. With smart the open tasks lead until the meeting is near: 3 open give
  // task, and the same 3 give meeting once it is.
  test.each<[Page['leader'], number, boolean, boolean, string | null]>([
    ['smart', 0, false, false, null],
    ['smart', 3, true, false, 'task'],
    ['smart', 3, true, true, 'meeting'],
    ['smart', 0, true, false, 'meeting'],
    ['meeting', 3, true, false, 'meeting'],
    ['meeting', 3, false, false, 'task'],
    ['task', 3, true, true, 'task'],
    ['task', 0, true, false, 'meeting'],
  ])('led by %s with %i open, a meeting: %s, near: %s', (leader, openCount, ahead, meetingNear, first) =>
    expect(idleLeader({ leader, openCount, next: ahead ? meeting : null, meetingNear })).toBe(first),
  );
});

describe('the ring', () => {
  const left = { horizontal: 'left', vertical: 'above' } as const;
  const items = (n: number, text = '') => Array.from({ length: n }, () => ({ text }));
  const places = (...args: Parameters<typeof ringPlaces>) => ringPlaces(...args).map(({ x, y }) => [x, y]);

  test('lies on an arc toward the free side, a shorter one with text', () => {
    // Offsets from the pet's middle, about 90 away from it, with negative y upward. The six span
    // about 170 degrees in equal steps.
    const six = [
      [-71, 55],
      [-90, 6],
      [-78, -45],
      [-39, -81],
      [13, -89],
      [60, -67],
    ];
    expect(places(items(6), left)).toEqual(six);
    // The opposite corner is the same arc with both signs turned.
    expect(places(items(6), { horizontal: 'right', vertical: 'below' })).toEqual(six.map(([x, y]) => [-x!, -y!]));
    // With text the arc begins at the same place but ends straight above the pet, about 128
    // degrees on.
    expect(places(items(4, '1h'), left)).toEqual([
      [-71, 55],
      [-90, -7],
      [-61, -66],
      [0, -90],
    ]);
    // A single item sits in the middle of its arc, and the shorter arc of an item with text has
    // its middle further down.
    expect([...places(items(1), left), ...places(items(1, '1h'), left)]).toEqual([
      [-61, -66],
      [-81, -39],
    ]);
  });

  const keys = (more: object) => {
    // Only the fields these cases need, which is why the page is cast below. The case's own fields
    // come last and win.
    const page = { focus: null, go: {}, next: null, nextMinutes: null, openCount: 2, ringMic: 'here', ...more };
    // An item that shows a text is told by it, so a running focus block appears as its time left.
    return mainRing(
      page as unknown as Parameters<typeof mainRing>[0],
      () => {},
      () => {},
    ).map((item) => item.text ?? item.key);
  };
  // The link to join shows from 5 minutes before, not at 6, and only if the meeting has one. A
  // focus block with 605 seconds left reads 10:05; a finished one is the plain item again.
  test.each([
    ['no meeting', {}, ['hide', 'dump', 'mic', 'focus', 'today', 'gear']],
    ['a meeting in 6 minutes', { next: meeting, nextMinutes: 6 }, ['hide', 'dump', 'mic', 'focus', 'today', 'gear']],
    ['a meeting in 5 minutes', { next: meeting, nextMinutes: 5 }, ['hide', 'dump', 'mic', 'focus', 'today', 'join', 'gear']],
    ['one without a link', { next: { ...meeting, joinUrl: '' }, nextMinutes: 5 }, ['hide', 'dump', 'mic', 'focus', 'today', 'gear']],
    ['a focus block', { focus: { left: 605, running: true } }, ['hide', 'dump', 'mic', '10:05', 'today', 'gear']],
    ['a finished one', { focus: { left: 0, finished: true } }, ['hide', 'dump', 'mic', 'focus', 'today', 'gear']],
  ])('with %s', (_, more, expected) => expect(keys(more)).toEqual(expected));
});

// Screen y grows downward and up is its opposite, so dy 70 looks down with -1. A cursor as near as
// 30 or as far as 400 leaves the eyes straight.
test.each([
  [-100, -100, { x: -3, up: 2 }],
  [100, 0, { x: 3, up: 0 }],
  [0, 70, { x: 0, up: -1 }],
  [300, -200, { x: 6, up: 3 }],
  [30, 0, { x: 0, up: 0 }],
  [400, 0, { x: 0, up: 0 }],
])('a cursor %i, %i from the pet', (dx, dy, look) => expect(lookToward(dx, dy)).toEqual(look));

test('the click region covers all that is seen, with a margin', () => {
  const box = (left: number, top: number, right: number, bottom: number) => ({ left, top, right, bottom });
  // The box without width is left out, or x would start near 0. The rest reach from 76, 201.5 to
  // 306, 486. With 6 around them and whole pixels, the corner is 70, 195 and the size 242 by 297.
  expect(regionOf([box(173.4, 353, 306, 486), box(76, 201.5, 306, 349), box(0, 0, 0, 10)])).toEqual({ x: 70, y: 195, w: 242, h: 297 });
  // With no visible box there is no region at all, rather than one made of margin only.
  expect(regionOf([box(5, 5, 5, 5)])).toBeNull();
});

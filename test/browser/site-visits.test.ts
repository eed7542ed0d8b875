/** What a visit counts, and how a download starts. */
import type { Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { openSite, SITE, type SiteOptions, type SitePage, withoutLivePets } from './site-page.ts';

/**
 * Shared by the visits and the downloads below: no live pets and no story, so nothing moves on the
 * page but what a test does.
 */
const still: SiteOptions = { reducedMotion: 'reduce', serve: withoutLivePets };
const NOW = '2026-10-05T10:00';
/** The page goes out of view, or comes back. */
const turn = (page: SitePage, hidden: boolean) =>
  page.evaluate((hidden) => {
    // The value is laid over the browser's own `hidden`. It has to be configurable, or the second
    // call in a test could not define it again.
    Object.defineProperty(document, 'hidden', { value: hidden, configurable: true });
    document.dispatchEvent(new Event('visibilitychange'));
    if (hidden) dispatchEvent(new Event('pagehide'));
  }, hidden);
/**
 * `asked` holds every request that was not answered with a file of the site; only those to the
 * counting address carry counters.
 */
const told = ({ asked }: SitePage) => asked.filter(({ url }) => url === '/api/site').map(({ body }) => JSON.parse(body!).counters);

test('a visit is one row of numbers; coming back adds another without the facts', async () => {
  const page = await openSite('/en/', { ...still, now: NOW, publisher: { feedback: '/form' } });
  await page.evaluate(() => {
    // The links are still clicked and counted, but the page does not leave, so all the clicks
    // belong to one visit.
    document.addEventListener('click', (event) => event.preventDefault()); // stay on the page
  });
  const clicks = [
    '.faq summary >> nth=0',
    '.faq summary >> nth=0',
    '#contato summary',
    '[data-pet=luna]',
    '[data-v=despejar]',
    '[data-act=mic]',
  ];
  for (const button of [...clicks, '.lang a >> nth=0', '.top nav a >> nth=0']) await page.click(button);
  // This press comes from a script and not from a pointer. The absence of `site_dl_win` below
  // shows that it does not count as a download.
  await page.evaluate(() => document.querySelector<HTMLElement>('.trap')!.click());
  // Two hours go by in view, yet the row says 3600 seconds: the time told stops at one hour.
  await page.clock.runFor(2 * 3_600_000);
  await turn(page, true);
  await turn(page, false);
  await page.clock.runFor(3000);
  // The second row holds only the three seconds since the return; neither the first visit's clicks
  // nor its facts are told twice.
  await turn(page, true);
  await expect.poll(() => told(page).length).toBe(2);
  const [first, second] = told(page);
  expect(first).toMatchObject({
    site_view_en_index: 1,
    site_seconds: 3600,
    site_ref_direct: true,
    site_mobile: false,
    site_lang_en: false,
    site_returning: false,
    site_theme_luna: false,
    site_contact_open: 1,
    site_pet_luna: 1,
    site_demo_tab: 1,
    site_demo_other: 1,
    site_lang_switch: 1,
    site_link_recursos: 1,
  });
  expect(first).not.toHaveProperty('site_dl_win');
  expect(second).toEqual({ site_seconds: 3 });
});

test.each([
  ['a browser that asks not to be tracked', SITE, () => Object.defineProperty(navigator, 'globalPrivacyControl', { value: true })],
  ['a copy of the site', SITE.replace('//', '//copy.'), undefined],
])('%s counts nothing', async (_, host, before) => {
  const page = await openSite('/terms.html', { ...still, before });
  if (host !== SITE) {
    // The script is fetched through a second page, from the site's own address, and then served
    // inside a bare page at the copy's address. Only the host differs, so only the host can be
    // what keeps it from counting.
    const source = await (await page.context().newPage()).goto(`${SITE}/contagem.js`);
    const script = await source!.text();
    await page.route(`${host}/**`, (route) => route.fulfill({ contentType: 'text/html', body: `<script>${script}</script>` }));
    await page.goto(`${host}/terms.html`);
  }
  expect(await page.evaluate(() => typeof globalThis.pevantoConta)).toBe('undefined');
  // Emptying the array in place keeps it the one that `openSite` writes to; a new array would
  // never receive a request.
  page.asked.length = 0;
  await turn(page, true);
  expect(told(page)).toEqual([]);
});

test.each([
  ['https://www.google.com/', 'search'],
  ['https://t.co/abc', 'social'],
  ['https://example.com/', 'other'],
  [`${SITE}/`, 'direct'],
])('a visit from %s is told as %s', async (referer, kind) => {
  const page = await openSite('/terms.html', still);
  // The referring page is given only on this second load, since `openSite` takes none. What the
  // first page asked is cleared next, so the row examined is that of the second.
  await page.goto(`${SITE}/privacy.html`, { referer });
  page.asked.length = 0;
  await turn(page, true);
  await expect.poll(() => told(page)[0]).toMatchObject({ [`site_ref_${kind}`]: true });
});

const TURNSTILE = 'https://challenges.cloudflare.com/turnstile/v0/api.js';
const json = (body: object) => (route: Route) => route.fulfill({ json: body });
/**
 * The same address answers two questions: with `config=1` it gives the key, otherwise it is the
 * download itself. A 204 has no content, so the browser stays on the page and the button can still
 * be examined.
 */
const gate = (siteKey: string) => (route: Route) =>
  route.request().url().includes('config=1') ? json({ siteKey })(route) : route.fulfill({ status: 204 });
/**
 * `then` is code that runs 50 ms after `render`, with the page's own options as `o`. The page's
 * clock is paused, so it runs only when a test moves the time. The last call tells the page that
 * the script has loaded.
 */
const turnstile = (then: string) => (route: Route) =>
  route.fulfill({
    contentType: 'text/javascript',
    body: `globalThis.turnstile = { render: (box, o) => { setTimeout(() => { ${then} }, 50); return 'w' }, remove() {} }; __pevantoTurnstile()`,
  });
const urls = ({ asked }: SitePage) => asked.map(({ url }) => url);
const download = async (answers: SiteOptions['answers'], before?: () => void) => {
  const page = await openSite('/', { ...still, now: NOW, answers, before });
  // This request has to be in before the list is cleared, or it could turn up later among those of
  // the download.
  await expect.poll(() => urls(page)).toContain('/download/latest.yml'); // the page's own request
  page.asked.length = 0;
  await page.click('#dl-linux');
  return page;
};

// The number is the page time each case needs: 60 ms covers the 50 ms of the fake check, and 8000
// is how long a silent one is waited for. The token 'a b' must arrive encoded as a%20b.
test.each([
  [
    'with a token',
    { '/api/download': gate('key'), [TURNSTILE]: turnstile(`o.callback('a b')`) },
    60,
    ['?config=1', TURNSTILE, '?os=linux&t=a%20b'],
  ],
  ['with the check off', { '/api/download': gate('') }, 0, ['?config=1', '?os=linux']],
  ['with the check blocked', { '/api/download': gate('key') }, 0, ['?config=1', TURNSTILE, '?os=linux']],
  [
    'when the check fails',
    { '/api/download': gate('key'), [TURNSTILE]: turnstile(`o['error-callback']()`) },
    60,
    ['?config=1', TURNSTILE, '?os=linux'],
  ],
  [
    'when the check never answers',
    { '/api/download': gate('key'), [TURNSTILE]: turnstile('') },
    8000,
    ['?config=1', TURNSTILE, '?os=linux'],
  ],
])('a download %s goes ahead', async (_, answers, ms, expected) => {
  const page = await download(answers);
  expect(await page.locator('#dl-linux').innerText()).toContain('verificando…');
  // `force` skips Playwright's own checks, so the press reaches the busy button. A second download
  // would show in the exact list of requests below.
  await page.click('#dl-linux', { force: true }); // does nothing
  if (expected.includes(TURNSTILE) && ms) {
    await page.waitForFunction(() => 'turnstile' in globalThis);
    // The clock stops 10 ms short. In the silent case only the key and the check's script have
    // been asked for by then, so the download has not started early.
    await page.clock.runFor(ms - 10);
    if (ms > 1000) expect(urls(page)).toHaveLength(2);
  }
  const short = () => urls(page).map((url) => url.replace('/api/download', '').replace(/(api\.js)\?.*/, '$1'));
  await expect
    .poll(async () => {
      // Each try moves the page 20 ms on, which covers the 10 ms left over and lets requests
      // arrive in real time between tries.
      await page.clock.runFor(20);
      return short();
    })
    .toEqual(expected);
  await page.clock.runFor(1600);
  expect(await page.locator('#dl-linux').innerText()).toBe('Linux (AppImage)');
  expect(await page.getAttribute('#dl-linux', 'aria-busy')).toBeNull();
});

test('a puzzle gives the visitor time', async () => {
  // This callback says that the visitor has to solve something, which lifts the limit of 8
  // seconds. After 40 seconds there are still only two requests; 6 more bring the download.
  const page = await download({ '/api/download': gate('key'), [TURNSTILE]: turnstile(`o['before-interactive-callback']()`) });
  await page.waitForFunction(() => 'turnstile' in globalThis);
  await page.clock.runFor(40_000);
  expect(urls(page)).toHaveLength(2);
  await page.clock.runFor(6000);
  await expect.poll(() => urls(page)).toHaveLength(3);
});

test('who asks not to be tracked downloads at once, and the check is never loaded', async () => {
  const page = await download({ '/api/download': gate('key') }, () => Object.defineProperty(navigator, 'doNotTrack', { value: '1' }));
  // The list is compared whole: one request, with neither a question for the key nor the check's
  // script before it.
  await expect.poll(() => urls(page)).toEqual(['/api/download?os=linux']);
});

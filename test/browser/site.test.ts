import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { weakTexts } from './contrast.ts';
import { handedOver, luna, openSite, SITE, withoutLivePets } from './site-page.ts';

const TWINS = [
  ['/', '/en/'],
  ['/recursos.html', '/en/features.html'],
  ['/novidades.html', '/en/whats-new.html'],
  ['/privacidade.html', '/privacy.html'],
  ['/termos.html', '/terms.html'],
] as const;
const FEED = '/download/latest.yml'; // asked by the home pages
const TEXTS = 'body *:not(.btn.primary, .osterlo, .skip, .lit, .wordmark, .lang)'; // the others stand on a gradient, or are marks

test.each(TWINS)('%s and %s: alone, whole, readable by day and night, wide and narrow', async (...twins) => {
  for (const [i, path] of twins.entries()) {
    const page = await openSite(path, { reducedMotion: 'reduce', ...(i && { before: luna }) });
    expect(await page.getAttribute('html', 'data-theme')).toBe(i ? 'luna' : null);
    expect(await page.getAttribute('.lang a >> nth=0', 'href')).toBe(twins[1 - i]);
    expect(await page.locator('link[rel=alternate]').evaluateAll((links) => links.map((link) => (link as HTMLLinkElement).href))).toEqual(
      [twins[0], twins[1], twins[0]].map((twin) => SITE + twin),
    );
    expect(await weakTexts(page, TEXTS)).toEqual([]);
    for (const width of [1280, 800, 390, 320]) {
      await page.setViewportSize({ width, height: 800 });
      expect(await page.evaluate(() => document.documentElement.scrollWidth), `${width} wide`).toBeLessThanOrEqual(width);
    }
    expect(page.errors).toEqual([]);
    expect(page.asked.map(({ url }) => url).filter((url) => url !== FEED && url !== '/api/site')).toEqual([]);
  }
});

test('every link inside the site leads to a page, and to a place on it', () => {
  const files = readdirSync('dist/site', { recursive: true }).map(String);
  const read = (path: string) => readFileSync(`dist/site${path.replace(/\/$/, '/index.html')}`, 'utf8');
  for (const file of files.filter((name) => name.endsWith('.html'))) {
    const links = [...read(`/${file}`).matchAll(/(?:href|src)="([/#][^"]*)"/g)].map(([, link]) => link!);
    for (const link of links.filter((link) => !link.startsWith('/api/'))) {
      const [path, place] = link.split('#');
      const target = read(path || `/${file}`);
      if (place) expect(target, `${file}: ${link}`).toContain(`id="${place}"`);
    }
  }
});

test('without scripts the page is whole and invites no click that does nothing', async () => {
  const page = await openSite('/', { javaScriptEnabled: false });
  expect(await page.locator('#d-view').innerText()).toContain('Enviar a proposta revisada');
  for (const gone of ['.pet-switch', '#d-label', '#d-step']) expect(await page.isVisible(gone), gone).toBe(false);
  expect(await page.locator('.pet svg').first().isVisible()).toBe(true);
  const news = await openSite('/novidades.html', { javaScriptEnabled: false });
  expect(await news.locator('.release').count()).toBeGreaterThan(0);
});

const feed = (text: string) => ({ [FEED]: (route: any) => route.fulfill({ body: text }) });
test.each([
  [
    'Windows NT 10.0',
    '/',
    `version: 0.9.1\nsize: ${1.5 * 2 ** 20}`,
    'grátis · sem conta · beta 0.9.1 · 2 MB',
    ['Baixar para Windows', 'Linux (AppImage)'],
  ],
  ['Android 15; Linux', '/en/', 'version: 0.9.1', 'free · no account · beta 0.9.1', ['Download for Windows', 'Linux (AppImage)']],
  ['Windows NT 10.0', '/en/', 'size: 5', 'free · no account · takes 1 minute', ['Download for Windows', 'Linux (AppImage)']],
])('the downloads for %s', async (system, path, text, meta, buttons) => {
  const page = await openSite(path, { userAgent: `Mozilla/5.0 (${system})`, answers: feed(text), serve: withoutLivePets });
  await page.waitForLoadState('networkidle');
  expect(await page.innerText('#meta')).toBe(meta);
  expect((await page.locator('.hero .btn').allInnerTexts()).map((label) => label.trim())).toEqual(buttons);
});

test('on Linux its own download comes first', async () => {
  const page = await openSite('/', { userAgent: 'Mozilla/5.0 (X11; Linux x86_64)' });
  expect((await page.locator('.hero .btn').allInnerTexts()).map((label) => label.trim())).toEqual(['Baixar para Linux', 'Windows (.exe)']);
  expect(await page.getAttribute('.hero .btn.primary', 'href')).toBe('/api/download?os=linux');
  expect(page.asked[0]!.url).toBe('/download/latest-linux.yml');
});

test('the chosen pet is the light of every page', async () => {
  const page = await openSite('/', { reducedMotion: 'reduce' });
  await handedOver(page);
  await page.click('button[data-pet=luna]');
  expect(await page.getAttribute('html', 'data-theme')).toBe('luna');
  expect(await page.innerText('#d-step')).toContain('Luna: a noite.');
  expect(await page.getAttribute('#d-pet-host', 'data-kind')).toBe('luna');
  await page.goto(`${SITE}/terms.html`);
  expect(await page.getAttribute('html', 'data-theme')).toBe('luna');
});

test('a message goes out once, and one that did not keeps its text', async () => {
  expect(await (await openSite('/', { serve: withoutLivePets })).locator('#fb-form').count()).toBe(0); // it has no address yet
  let status = 500;
  const page = await openSite('/en/#contato', {
    reducedMotion: 'reduce',
    serve: withoutLivePets,
    publisher: { feedback: '/form' },
    answers: { '/form': (route) => route.fulfill({ status, json: {} }) },
  });
  const note = () => page.innerText('#fb-note');
  await page.fill('#fb-msg', '   ');
  await page.click('#fb-send');
  expect(await note()).toBe('');
  await page.fill('#fb-msg', ' Hi! ');
  await page.click('#fb-send');
  await expect.poll(note).toBe("That didn't go through. Try again in a bit?");
  expect([await page.inputValue('#fb-msg'), await page.innerText('#fb-send')]).toEqual([' Hi! ', 'send']);
  status = 200;
  await page.click('#fb-send');
  await expect.poll(note).toBe('Got it. Thanks so much!');
  expect(await page.inputValue('#fb-msg')).toBe('');
  const sent = page.asked.filter(({ url }) => url === '/form').map(({ body }) => JSON.parse(body!));
  expect(sent).toEqual(Array(2).fill({ message: 'Hi!', _subject: 'Pevanto — feedback do site (EN)' }));
});

test('on a phone nothing moves while the home page loads', async () => {
  const page = await openSite('/', {
    viewport: { width: 390, height: 844 },
    reducedMotion: 'reduce',
    answers: feed('version: 0.9.1\nsize: 99999999'),
  });
  await page.route('**/*.js', async (route) => {
    await new Promise((later) => setTimeout(later, 150)); // the first paint comes before them
    await route.fallback();
  });
  await page.reload();
  await page.waitForSelector('#meta b');
  const shifts = await page.evaluate(
    () =>
      new Promise<number>((tell) => {
        new PerformanceObserver((list) => tell(list.getEntries().reduce((sum, entry) => sum + (entry as any).value, 0))).observe({
          type: 'layout-shift',
          buffered: true,
        });
        setTimeout(() => tell(0), 300);
      }),
  );
  expect(shifts).toBeLessThan(0.01);
});

test('the download button of the header keeps headline and demo in view', async () => {
  const page = await openSite('/', { reducedMotion: 'reduce', serve: withoutLivePets });
  await page.click('.top .pill');
  expect(page.url()).toContain('#baixar');
  for (const shown of ['h1', '#dl-win', '#d-demo']) {
    const { y, height } = (await page.locator(shown).boundingBox())!;
    expect(y, shown).toBeGreaterThanOrEqual(0);
    expect(y + height, shown).toBeLessThanOrEqual(900);
  }
});

test('the download bar stands in for the buttons that are out of sight', async () => {
  const page = await openSite('/', { reducedMotion: 'reduce', serve: withoutLivePets });
  expect(await page.isVisible('#float-a')).toBe(false);
  await page.evaluate(() => document.querySelector('.foot')!.scrollIntoView());
  await page.waitForSelector('#float.on');
  await page.click('#float-a');
  await page.waitForSelector('#float:not(.on)', { state: 'attached' });
  expect(await page.locator('#dl-win').isVisible()).toBe(true);
});

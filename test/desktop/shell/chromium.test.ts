/*
 * Runs the Chromium shell against a small page built for the purpose, and checks what that page
 * can reach, how the lock passes on and how a real window is placed. The page folder is built
 * once; open then starts a shell with three sample answers and waits until its window is ready.
 * Tests look at the page from inside, by running expressions in it. A shell has to be quit before
 * its test ends, and the shared folder goes last. The final test needs no browser: it checks
 * outline on a drawn shape.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'esbuild';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { chromiumShell } from '../../../desktop/shell/chromium.ts';
import { outline, solidPixels } from '../../../desktop/shell/outline.ts';
import type { ShellWindow } from '../../../desktop/shell/shell.ts';
import { mayUse } from '../../../desktop/window/permissions.ts';
import { startDisplay } from '../../display.ts';

const folder = mkdtempSync(join(tmpdir(), 'shell-'));
/**
 * The page folder lies one level down, so that secret.txt can stand just outside it.
 */
const root = join(folder, 'page');
beforeAll(async () => {
  await build({ entryPoints: { 'shell-page': 'desktop/shell/page.ts' }, outdir: root, bundle: true, logLevel: 'error' });
  // Records what exists at the moment the first script runs. Looking later from the test would not
  // show whether the data came in time.
  writeFileSync(join(root, 'first.js'), 'first = [ZALMIR_DATA.note, typeof brain.setDone, typeof petAPI.region, typeof pywebview.api.fit]');
  writeFileSync(
    join(root, 'index.html'),
    `<!doctype html><html><head><script src="first.js"></script></head><body style="margin:0">
     <div style="position:absolute;left:40px;top:30px;width:100px;height:50px;background:#e0533d"></div></body></html>`,
  );
  writeFileSync(join(folder, 'secret.txt'), 'secret');
});
// The retries are for a folder that is still busy or being written to just after the browser has
// ended.
afterAll(() => rmSync(folder, { recursive: true, force: true, maxRetries: 5 }));

const bounds = { x: 100, y: 60, width: 430, height: 600 };
/**
 * Without a display the browser runs headless; with one it opens a real window there.
 */
async function open(options: { display?: string } = {}) {
  const end = vi.fn();
  const shell = chromiumShell({ root, userData: join(folder, 'user'), version: '1', headless: !options.display, end, ...options });
  await shell.ready();
  shell.permissions(mayUse(shell.facts.pageAddress));
  shell.answer('set-done', (...args) => ({ ok: true, data: { note: JSON.stringify(args) } }));
  // Reports the type, the length and one byte far inside, so that both a cut and a changed array
  // would show.
  shell.answer('voice-transcribe', (wav: Uint8Array) => ({ ok: true, text: `${wav.constructor.name} ${wav.length} ${wav[70_000]}` }));
  shell.answer('triage-done', () => Promise.reject(new Error('not today')));
  let loads = 0;
  // boot is called for each load, which the counter makes visible. The note contains a closing
  // script tag to check that such data can't end the script that carries it.
  const window = shell.open({ page: 'index.html', bounds, boot: () => ({ note: `</script><b>${++loads}` }) });
  await event(window, 'ready');
  const quit = async () => {
    shell.quit();
    await vi.waitFor(() => expect(end).toHaveBeenCalledWith(0), 5000);
  };
  return { shell, window, quit };
}
/**
 * The listener is added as soon as this is called, so call it before the action that causes the
 * event.
 */
const event = (window: ShellWindow, name: 'ready' | 'loaded' | 'gone' | 'closed') =>
  new Promise<void>((done) => window.on(name, () => done()));

test('the page has its data before its first script, its own files, the microphone, and no way out', async () => {
  const { window, quit } = await open();
  expect(await window.run('first')).toEqual(['</script><b>1', 'function', 'function', 'function']);

  expect(await window.run('brain.setDone("a").then((a) => a.data.note)')).toBe('["a"]');
  expect(await window.run('brain.voiceTranscribe(new Uint8Array(3e6).fill(7)).then((a) => a.text)')).toBe('Uint8Array 3000000 7');
  expect(await window.run('brain.triageDone("a").catch((e) => e.message)')).toBe('not today');
  await expect(window.run('nowhere()')).rejects.toThrow('nowhere is not defined');

  const state = (name: string) => window.run(`navigator.permissions.query({ name: '${name}' }).then((p) => p.state)`);
  expect([await state('microphone'), await state('camera'), await state('geolocation')]).toEqual(['granted', 'denied', 'denied']);
  // A status means that the request was answered; 'refused' means that fetch itself failed.
  const status = (address: string) => window.run(`fetch('${address}').then((a) => a.status, () => 'refused')`);
  // With %2f the whole path is a single segment, so the browser doesn't resolve the dots itself
  // and the shell gets to see them. It answers 403, not 404.
  expect([await status('shell-page.js'), await status('missing.js'), await status('%2e%2e%2fsecret.txt')]).toEqual([200, 404, 403]);
  expect(await status('http://127.0.0.1:9/')).toBe('refused');
  await window.run('void (location.href = "https://example.com/")');
  await window.run('void window.open("https://example.com/")').catch(() => {});
  expect(await window.run('location.href')).toBe('https://pevanto.invalid/index.html');

  await window.run('void (localStorage.kept = "yes")');
  // Waiting starts before the reload, otherwise the event could be missed.
  const reloaded = event(window, 'loaded');
  window.reload();
  await reloaded;
  expect(await window.run('[first[0], localStorage.kept]')).toEqual(['</script><b>2', 'yes']);
  await quit();
});

test('a new lock holder is told of each later start', async () => {
  const copy = () => chromiumShell({ root, userData: join(folder, 'lock'), version: '1', headless: true, end: () => {} });
  // All three use the same user folder, and so compete for one lock.
  const [first, second, third] = [copy(), copy(), copy()];
  const called = vi.fn();
  first.on('second-start', called);
  expect([await first.lock(), await second.lock()]).toEqual([true, false]);
  await expect.poll(() => called).toHaveBeenCalledTimes(1);
  first.quit();
  // The lock isn't free until the first shell has finished quitting, so the third asks repeatedly.
  await expect.poll(() => third.lock()).toBe(true);
  third.quit();
});

test('a real window has no frame, stands where it is put, and shows only what the page draws', async () => {
  const x = await startDisplay();
  onTestFinished(x.stop);
  const { shell, window, quit } = await open({ display: x.display });
  try {
    expect(shell.displays()).toEqual([
      { bounds: { x: 0, y: 0, width: 1280, height: 800 }, workArea: { x: 0, y: 0, width: 1280, height: 800 }, scale: 1 },
    ]);
    window.show();
    // The second place lies partly outside the screen, which must be neither refused nor
    // corrected. Inner size equal to the asked size shows that no frame takes up room.
    for (const to of [
      { x: 300, y: 20, width: 320, height: 500 },
      { x: -30, y: -50, width: 430, height: 780 },
    ]) {
      window.setBounds(to);
      // The window is moved by another process, so the page sees its new place a little later.
      await vi.waitFor(
        async () => expect(await window.run('[screenX, screenY, innerWidth, innerHeight]')).toEqual(Object.values(to)),
        5000,
      );
      expect(window.getBounds()).toEqual(to);
    }
    // The box is measured from the window's corner, not the screen's. With the window at -30, -50
    // it starts at 10, -20 on the screen, partly above the edge, and is still captured whole.
    expect(outline(solidPixels(await window.capture()))).toEqual([{ x: 40, y: 30, width: 100, height: 50 }]);
  } finally {
    // Quits even after a failed check, while the display is still there.
    await quit();
  }
});

test('an outline follows the shape row by row', () => {
  // Rows must be equally long: they are joined into one array, where the cell at x, y has the
  // index y * width + x.
  const picture = (rows: string[]) => ({
    width: rows[0]!.length,
    height: rows.length,
    solid: Uint8Array.from(rows.join(''), (c) => Number(c === '#')),
  });
  // The run at x 1 is the same in rows 0 and 1, so it becomes one rectangle of height 2. Row 2 has
  // a wider run and starts a new one. The cell at x 4 is listed first because it ends first, after
  // row 0.
  expect(outline(picture(['.##.#', '.##..', '####.']))).toEqual([
    { x: 4, y: 0, width: 1, height: 1 },
    { x: 1, y: 0, width: 2, height: 2 },
    { x: 0, y: 2, width: 4, height: 1 },
  ]);
});

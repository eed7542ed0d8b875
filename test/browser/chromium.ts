/** One Chromium for all tests of a worker, which leaves it running until its own end. */
import { existsSync } from 'node:fs';
import { type Browser, chromium } from 'playwright-core';

/** The same browser without windows costs a quarter less. */
const PROGRAM = ['/usr/bin/chromium-headless-shell', '/usr/bin/chromium'].find(existsSync);

let browser: Promise<Browser> | undefined;

export const getBrowser = () =>
  (browser ??= chromium.launch({
    executablePath: process.env.CHROMIUM ?? PROGRAM,
    ignoreDefaultArgs: ['--hide-scrollbars'], // people see them
    args: [
      '--no-sandbox',
      '--use-angle=swiftshader-webgl', // for the pets alone: all else is drawn faster without
      '--enable-unsafe-swiftshader',
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      // no hidden pages of the address bar, nor a process in reserve, beside each page of ours
      '--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup,SpareRendererForSitePerProcess',
    ],
  }));
process.once('disconnect', () => process.exit()); // a worker whose run was cut short ends too, and its browser with it

/** After a test, so that its pages don't slow the next ones. */
export const closePages = async () => {
  await Promise.all((await browser)?.contexts().map((context) => context.close()) ?? []);
};
/** For a script, which ends only without it. */
export const closeBrowser = async () => {
  await (await browser)?.close();
  browser = undefined;
};

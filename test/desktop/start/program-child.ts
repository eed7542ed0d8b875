/*
 * Runs the program inside a forked process and lets a test steer it over the message channel.
 * "ready" tells that the page is up; after that each message brings an id and a script, and the
 * answer carries the same id with a value or an error.
 */
import { createSocket } from 'node:dgram';
import { lookup } from 'node:dns';
import { appendFileSync } from 'node:fs';
import { chromiumShell } from '../../../desktop/shell/chromium.ts';
import { launch } from '../../../desktop/start/launch.ts';

const { NAMES } = process.env;
// Comes before launch(), so that look-ups made while starting are noted too.
if (NAMES) noteLookUps(NAMES);

const shell = chromiumShell({ root: 'dist/page', userData: 'nowhere', version: '1.2.3', headless: true });
process.on('SIGTERM', () => shell.quit());
process.on('disconnect', () => shell.quit()); // the tests are gone
process.on('message', async ({ id, script }: any) => {
  try {
    process.send!({ id, value: await shell.window()!.run(script) });
  } catch (e) {
    process.send!({ id, error: (e as Error).message });
  }
});
await (await launch(shell))?.();
shell.window()?.on('ready', () => process.send!('ready'));

/** Answers each look-up that the name is unknown, and writes it down. */
function noteLookUps(file: string) {
  const resolver = createSocket('udp4');
  resolver.on('message', (asked, { port, address }) => {
    const labels: string[] = [];
    // The name follows the 12-byte header as labels, each led by its length, and a zero ends it.
    // For heard.test the lengths 5 and 4 stand at 12 and 18, the zero at 23.
    for (let at = 12; asked[at]; at += asked[at]! + 1) labels.push(asked.toString('latin1', at + 1, at + 1 + asked[at]!));
    appendFileSync(file, `${labels.join('.')}\n`);
    // The question goes back as its own answer: this bit marks a response, and code 3 says that
    // the name doesn't exist.
    asked[2]! |= 0x80;
    asked[3] = 3;
    resolver.send(asked, port, address);
  });
  resolver.bind(53, '127.0.0.1', () => lookup('heard.test', () => {})); // proves that it hears
}

/*
 * Runs the desktop program with Portuguese as its language, leaves half-written text in two
 * places, then switches to English through the settings screens. It then checks that the labels
 * have changed, that the choice is on disk and that both texts are still in their boxes. Every
 * action is a script run inside the page, and each step needs the screen that the one before it
 * brought up.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { type Program, startProgram } from '../desktop/start/program.ts';

/** In the page: the first element whose text holds `text`. */
const click = (program: Program, selector: string, text = '') =>
  program.run(`[...document.querySelectorAll('${selector}')].find((e) => e.textContent.includes('${text}')).click()`);
/**
 * Goes through the browser's own text insertion, so the page gets an input event, which assigning
 * `value` would not fire. Both arguments are pasted between single quotes without escaping, so
 * neither may contain an apostrophe.
 */
const write = (program: Program, selector: string, text: string) =>
  program.run(`(() => {
    const box = document.querySelector('${selector}');
    box.focus();
    document.execCommand('insertText', false, '${text}');
  })()`);

test('another language changes every word; the panel and what was typed stay', async () => {
  const program = await startProgram({ env: { PEVANTO_LANG: 'pt' } });
  const text = () => program.run(`document.querySelector('.panel')?.innerText ?? ''`);
  const settled = (wanted: string) => expect.poll(text).toContain(wanted);
  // Repeats the whole step while it fails. A retry cannot type twice, because a missing box
  // already throws at `focus()`, before anything is inserted.
  const soon = (step: () => Promise<unknown>) => vi.waitFor(step, 15_000);

  await click(program, '.pet-hit');
  await click(program, '.modes button', 'Despejar');
  await soon(() => write(program, '.cap-text', 'pagar o condomínio'));
  await click(program, '.gear');
  await soon(() => click(program, '.areas button', 'Feedback'));
  await soon(() => write(program, '.settings textarea', 'adorei o anel'));
  await click(program, '.back-bar button');
  await soon(() => click(program, '.areas button', 'Aparência'));
  await soon(() => click(program, '.choices button', 'English'));

  await settled('Your companion');
  // Read once, without polling: the new language has to be on disk by the time the English label
  // is visible.
  expect(JSON.parse(readFileSync(join(program.folder, 'data', 'settings.json'), 'utf8')).language).toBe('en');
  await click(program, '.back-bar button');
  await settled('Feedback');
  await click(program, '.areas button', 'Feedback');
  await expect.poll(() => program.run(`document.querySelector('.settings textarea').value`)).toBe('adorei o anel');
  await click(program, '.modes button', 'Dump');
  await expect.poll(() => program.run(`document.querySelector('.cap-text').value`)).toBe('pagar o condomínio');
  await program.quit();
});

/** The radar's Windows helper before the chat programs' pages, as Chromium itself describes them to Windows. */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { addPrograms, compileHelper, hasMono } from '../desktop/app/compiled-helper.ts';
import { CHAT_PROGRAMS, SENT } from './chat-programs.ts';
import { getBrowser } from './chromium.ts';

const folder = mkdtempSync(join(tmpdir(), 'chats-'));
afterAll(() => rmSync(folder, { recursive: true, force: true }));

const STYLE = `<style>
  body { display: flex; height: 700px; margin: 0; font: 14px sans-serif }
  nav { width: 300px }
  main { display: flex; flex: 1; flex-direction: column }
  main > :first-child { flex: 1; margin: 0; padding: 0; overflow: auto }
  .left, .right { width: fit-content; max-width: 60%; margin: 4px 10px }
  .right { margin-left: auto }
  .for-the-ear { position: absolute; width: 1px; height: 1px; overflow: hidden }
  li { list-style: none }
  p { margin: 0 }
  [data-hint]::before { content: attr(data-hint) }
</style>`;
/** The list of chats shows the newest message, too. */
const CHATS = `<nav role="grid"><div role="row"><div role="gridcell" tabindex="0"><span>Gilda</span><span>${SENT}</span><span>10:02</span></div></div></nav>`;

/** What an ARIA role is to Windows, by the standard's own table; all others are groups. */
const TYPES: Record<string, string> = {
  RootWebArea: 'Document',
  document: 'Document',
  application: 'Pane',
  textbox: 'Edit',
  button: 'Button',
  link: 'Hyperlink',
  list: 'List',
  listitem: 'ListItem',
  row: 'DataItem',
  gridcell: 'DataItem',
  heading: 'Text',
  time: 'Text',
  StaticText: 'Text',
};

async function shownToWindows(page: Page, unlike: Record<string, string> = {}): Promise<string> {
  const session = await page.context().newCDPSession(page);
  await session.send('DOM.enable');
  await session.send('DOM.getDocument', { depth: -1 });
  const { nodes } = await session.send('Accessibility.getFullAXTree');
  const byId = new Map(nodes.map((node) => [node.nodeId, node]));
  const lines: string[] = [];
  async function describe(id: string, depth: number) {
    const { backendDOMNodeId, childIds = [], ignored, name, properties, role, value } = byId.get(id)!;
    if (role?.value === 'InlineTextBox') return;
    if (!ignored) {
      const place = await session.send('DOM.getContentQuads', { backendNodeId: backendDOMNodeId }).catch(() => ({ quads: [] }));
      const ends = (axis: number) => place.quads.flatMap((quad) => quad.filter((_, i) => i % 2 === axis)).map(Math.round);
      const [x, y] = [ends(0), ends(1)];
      const rect = x.length ? [Math.min(...x), Math.min(...y), Math.max(...x), Math.max(...y)] : [0, 0, 0, 0];
      const type = { ...TYPES, ...unlike }[role?.value] ?? 'Group';
      const canFocus = Boolean(properties?.some((one) => one.name === 'focusable' && one.value.value));
      lines.push(
        [depth, type, canFocus, ...rect, name?.value ?? '', value?.value ?? ''].map((one) => String(one).replace(/\s+/g, ' ')).join('\t'),
      );
    }
    for (const child of childIds) await describe(child, ignored ? depth : depth + 1);
  }
  await describe(nodes[0]!.nodeId, 0);
  return lines.join('\n');
}

test.skipIf(!hasMono)('what each chat and mail program shows Windows is enough for the radar', async () => {
  const page = await (await getBrowser()).newPage();
  const programs = Object.values(CHAT_PROGRAMS);
  const input: string[] = [];
  for (const { process, title, rows = [], around = '<div>', box, hint = '', send, unlike } of programs) {
    const look = async (shown: string[]) => {
      const button = send ? `<div role="button" tabindex="0" aria-label="${send}">Enviar</div>` : '';
      const message = `<div role="textbox" contenteditable="true" aria-label="${box}"><p data-hint="${hint}"><br></p></div>`;
      await page.setContent(
        `${STYLE}${CHATS}<main>${around}${shown.join('')}</${around.slice(1).split(/\W/)[0]}>${message}${button}</main>`,
      );
      return shownToWindows(page, unlike);
    };
    input.push([[process, title, SENT].join('\t'), await look(rows.slice(0, -1)), await look(rows)].join('\n\n'));
  }
  addPrograms(folder, [...new Set(programs.map(({ process }) => process))]);
  const told = execFileSync('mono', [compileHelper(folder, 'radar/commitment-radar.cs', 'chat-programs.cs')], {
    cwd: folder,
    input: input.join('\n\n\n'),
    encoding: 'utf8',
  });
  const lines = told.split('\n\n').map((part) => part.split('\n').filter((line) => line && !line.includes('"kind"')));
  expect(Object.keys(CHAT_PROGRAMS).map((name, i) => [name, ...lines[i]!.map((line) => JSON.parse(line))])).toEqual(
    Object.entries(CHAT_PROGRAMS).map(([name, { process, title, conversation, context, missing, send }]) => [
      name,
      { calls: 1 },
      missing ? { ok: false, missing: [missing] } : { ok: true },
      { text: SENT, process, title, conversation, context, anyApp: false },
      ...(send ? [] : [{ calls: 1 }]),
    ]),
  );
});

/** The C# inside the Windows helpers, run by Mono before a made-up screen. What Windows itself answers isn't tested here. */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { hasHelper } from '../../../desktop/app/outside-helper.ts';
import { SITE_CATALOG } from '../../../desktop/focus/focus-sentinel.ts';
import { addPrograms, compileHelper, hasMono } from './compiled-helper.ts';

const folder = mkdtempSync(join(tmpdir(), 'helpers-'));
afterAll(() => rmSync(folder, { recursive: true, force: true }));

test('Windows PowerShell reads the helpers as they are', () => {
  for (const helper of ['radar/commitment-radar', 'focus/focus-sentinel']) {
    const read = (kind: string) => readFileSync(`desktop/${helper}.${kind}`, 'latin1');
    expect(read('ps1') + read('cs')).toMatch(/^[\n -~]*$/);
    expect(read('ps1')).toContain(`'${basename(helper)}.cs'`);
    expect(hasHelper(helper)).toBe(true);
  }
  expect(hasHelper('radar/taken-away')).toBe(false);
});

test.skipIf(!hasMono)('a marked site is known by its title, in a browser only', () => {
  const titles = [
    ['youtube', 'chrome|(12) Um vídeo - com traço - YouTube - Google Chrome'],
    ['youtube', 'msedge|YouTube e mais 3 páginas - Pessoal - Microsoft\u200b Edge'],
    ['instagram', 'msedge|Instagram - Personal - Microsoft\u200b Edge'],
    ['instagram', 'chrome|Gilda (@gilda) • Fotos e vídeos do Instagram - Google Chrome'],
    ['reddit', 'firefox|r/brasil — Mozilla Firefox'],
    ['x', 'chrome|(3) Página inicial / X - Google Chrome'],
    ['tiktok', 'chrome|Dança | TikTok - Google Chrome'],
    ['youtube', 'chrome|Um vídeo - YouTube - Google Chrome (Incognito)'],
    ['youtube', 'firefox|YouTube — Mozilla Firefox Private Browsing'],
    ['youtube', 'firefox|YouTube — Navegação privativa do Mozilla Firefox'],
    ['instagram', 'msedge|Instagram - [InPrivate] - Microsoft\u200b Edge'],
    ['linkedin', 'chrome|(5) Feed | LinkedIn - Google Chrome'],
    ['', 'chrome|Entrada (12) - Gmail - Google Chrome'],
    ['', 'chrome|X-Ray diffraction - Google Chrome'],
    ['', 'chrome|youtube - Pesquisa Google - Google Chrome'],
    ['', 'winword|YouTube - Word'],
    ['', 'chrome|'],
  ];
  const program = compileHelper(folder, 'focus/focus-sentinel.cs', 'site-titles.cs');
  const read = (marked: string) =>
    execFileSync('mono', [program, marked], { input: titles.map(([, seen]) => seen).join('\n'), encoding: 'utf8' })
      .split('\n')
      .slice(0, titles.length);
  const all = read(SITE_CATALOG.map(({ id }) => id).join(','));
  expect(titles.map(([, seen], i) => [all[i] ?? '', seen])).toEqual(titles);
  expect(new Set(read('youtube'))).toEqual(new Set(['youtube', '']));
  expect(new Set(read('none'))).toEqual(new Set(['']));
});

test.skipIf(!hasMono)(
  'only what was sent is told, with the rows beside it',
  () => {
    const program = compileHelper(folder, 'radar/commitment-radar.cs', 'radar-scenes.cs');
    addPrograms(folder, ['WhatsApp', 'Telegram', 'OUTLOOK', 'chrome']);
    const stdout = execFileSync('mono', [program], { cwd: folder, encoding: 'utf8' });
    const scenes = stdout
      .split(/^# /m)
      .slice(1)
      .map((scene) => {
        const [name, ...lines] = scene.trim().split('\n');
        return [
          name,
          ...lines.filter((line) => !line.includes('"kind":"status"')).map((line) => (line.startsWith('{') ? JSON.parse(line) : line)),
        ];
      });
    const asked = 'Them: me manda a planilha? 10:00';
    const inChat = { process: 'WhatsApp', title: 'WhatsApp', conversation: 'Gilda', anyApp: false };
    const [first, second] = ['You: te mando hoje 10:02', 'You: e te ligo depois 10:03'];
    const mail = { kind: 'mail', sign: '', searchMs: expect.any(Number) };
    expect(scenes).toEqual([
      ['sent', { ...inChat, text: 'te mando ho', context: [asked, first] }],
      ['the next begun at once', { ...inChat, text: 'e te ligo depois', context: [asked, first, second] }],
      ['wiped'],
      ['left for another chat'],
      ['left for another chat, whose box has the same name'],
      ['searched'],
      ['unknown app, wiped', { kind: 'anyapp', state: 'sem-sinal', chars: 18, rows: 3 }],
      [
        'unknown app, sent',
        {
          text: 'te aviso amanhã',
          context: [asked, first, second, 'You: te aviso amanhã 10:09'],
          process: 'Telegram',
          title: 'Gilda',
          conversation: '',
          anyApp: true,
        },
      ],
      [
        'mail, Send pressed',
        { ...mail, state: 'rascunho', chars: 57 },
        { ...mail, state: 'enviado', chars: 57, sign: 'botao' },
        { text: 'Mando a ata hoje.', context: [], process: 'OUTLOOK', title: 'Proposta - Mensagem', conversation: '', anyApp: false },
      ],
      ['mail, thrown away', { ...mail, state: 'rascunho', chars: 10 }, { ...mail, state: 'fechado-sem-envio', chars: 10 }],
      [
        'mail in English',
        { ...mail, state: 'rascunho', chars: 19 },
        { ...mail, state: 'enviado', chars: 19, sign: 'botao' },
        expect.objectContaining({ text: "I'll send it today.", conversation: '' }),
      ],
      [
        'chats by their names',
        ...['Família', 'Pesquisa Clínica', 'Vó Busca', 'general', '#research'].map((conversation) =>
          expect.objectContaining({ conversation }),
        ),
      ],
      ['the program has ended', 'so does the helper'],
    ]);
  },
  60_000,
);

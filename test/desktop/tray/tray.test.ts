import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CaptureResult } from '../../../desktop/bridge/records/day.ts';
import { createTaskStore } from '../../../desktop/day/task-store.ts';
import { registerCaptureHotkey } from '../../../desktop/tray/capture-shortcut.ts';
import { createQuickCapture } from '../../../desktop/tray/quick-capture.ts';
import { createTray } from '../../../desktop/tray/tray.ts';
import { createPetWindow } from '../../../desktop/window/pet-window.ts';
import { setLang } from '../../../panel/i18n.ts';
import { testApp } from '../app/test-app.ts';

beforeEach(() => {
  // The language is shared by the whole module, and the expected texts are Portuguese.
  setLang('pt');
  vi.useFakeTimers();
});
afterEach(() => void vi.useRealTimers());

function withTray(options: Parameters<typeof testApp>[0] = {}) {
  const t = testApp(options);
  createPetWindow(t.app, { boot: () => null }).createWindow();
  t.shell.windows[0]!.fire('ready');
  // running() reads these flags at each call, so a test can switch a service on after the tray was
  // made.
  const on = { radar: false, focus: false };
  const called = { capture: vi.fn(), install: vi.fn(), clear: vi.fn() };
  const menu = createTray(t.app, {
    imageFile: 'tray.png',
    logFile: '/d/diagnostico.log',
    radar: { running: () => on.radar },
    focus: { running: () => on.focus },
    sendToPet: called.capture,
    installUpdate: called.install,
    clearTasks: called.clear,
  });
  menu.show();
  // Separators have no label and appear as a dash. The items are read afresh each time, because a
  // refresh may replace them.
  const labels = () => t.shell.trayIcon!.items.map((item) => item.label ?? '—');
  // Part of the label is enough, and the first match counts.
  const line = (label: string) => t.shell.trayIcon!.items.find((item) => item.label?.includes(label))!;
  const click = (label: string) => line(label).click!();
  return { ...t, window: t.shell.windows[0]!, menu, on, called, labels, line, click };
}

test('the menu says what runs, and leads everywhere', () => {
  const { labels, line, click, on, app, window, called, shell } = withTray();
  const always = ['✨ Guardar tela/seleção pro pet', '—', 'Mostrar o pet', 'Esconder (estou apresentando)', '—', 'Limpar todas as tarefas'];
  expect(labels()).toEqual([...always, '🩺 Diagnóstico (pra reportar bug)', 'Sair do Pevanto']);
  expect(shell.trayIcon!.balloons[0]![0]).toBe('O Pevanto tá na sua bandeja');
  Object.assign(on, { radar: true, focus: true });
  Object.assign(app, { captureShortcut: 'Ctrl+Shift+S' });
  Object.assign(app.update, { ready: true, version: '0.7.0' });
  // What runs now comes first, then the waiting update, then the usual lines, with the shortcut
  // added to the capture's label.
  app.refreshTray();
  expect(labels().slice(0, 6)).toEqual([
    '◎ Aviso de distração ligado',
    '◉ Radar de compromissos (beta) ativo',
    '—',
    '⬆  Reiniciar para atualizar  (0.7.0)',
    '—',
    '✨ Guardar tela/seleção pro pet   (Ctrl+Shift+S)',
  ]);
  click('Esconder');
  expect(window.visible).toBe(false);
  // A click on the icon switches between shown and hidden, so two clicks lead back to where it
  // began.
  shell.trayIcon!.click();
  expect(window.visible).toBe(true);
  shell.trayIcon!.click();
  expect(window.visible).toBe(false);
  // The line itself has no click action, just a submenu with one confirming item, so a single slip
  // erases nothing.
  const { click: atOnce, submenu: [sure, ...others] = [] } = line('Limpar');
  expect([atOnce, sure!.label, others]).toEqual([undefined, 'Sim, apagar tudo', []]);
  sure!.click!();
  // The page is reloaded after the clearing, once, so that it doesn't go on showing the erased
  // tasks.
  expect([called.clear.mock.calls.length, window.reloads]).toEqual([1, 1]);
  click('Sair');
  expect([app.isQuitting, app.quitMotivo, shell.asked.at(-1)]).toEqual([true, 'bandeja', ['quit']]);
});

// Each step adds a weightier fact while the earlier ones still hold, so the order shows: update,
// then health, then new appointments, then the plain name. A health text of 200 letters is cut so
// that the whole tooltip has 120.
test('the tooltip says the one most important thing', () => {
  const { app, shell } = withTray();
  const tooltip = () => {
    app.refreshTray();
    return shell.trayIcon!.tooltip;
  };
  expect(tooltip()).toBe('Pevanto — seu companheiro');
  app.pendingWhileHidden = 1;
  expect(tooltip()).toBe('Pevanto — 1 novo compromisso');
  app.health = () => [{ id: 'x', area: 'data', needsYou: true, fix: '', text: 'a'.repeat(200) }];
  expect(tooltip()).toHaveLength(120);
  app.update.ready = true;
  expect(tooltip()).toBe('Pevanto — atualização pronta');
});

test('the page paints the tray picture; what is no PNG leaves the old one', () => {
  const { menu, shell } = withTray();
  const png = 'data:image/png;base64,AA';
  const paint = menu.handlers['set-tray-icon'] as (icon?: unknown) => void;
  // From the first set the PNG is taken and the HTML entry dropped. The other two hold no PNG at
  // all, so the picture from the first stays.
  for (const icon of [{ '1': png, '2': 'data:text/html,x' }, { '1': 'x' }, undefined]) paint(icon);
  expect(shell.trayIcon!.images).toEqual([{ scale: 1, dataUrl: png }]);
});

// The combinations are tried in turn, Alt+S, Shift+S and Alt+J, each with Ctrl. When all are taken
// the shortcut is empty.
test.each([
  [[], 'Ctrl+Alt+S'],
  [['CommandOrControl+Alt+S'], 'Ctrl+Shift+S'],
  [['CommandOrControl+Alt+S', 'CommandOrControl+Shift+S', 'CommandOrControl+Alt+J'], ''],
])('with %j taken the shortcut is "%s"', (taken, shown) => {
  const { app, shell } = testApp();
  shell.taken = taken;
  registerCaptureHotkey(app, () => {});
  expect(app.captureShortcut).toBe(shown);
});

/**
 * Without consent the setting is absent rather than false, as for a person who was never asked.
 * What the service is given collects in "sent".
 */
function withCapture(answer: () => Promise<CaptureResult>, consent = true) {
  const t = testApp({ settings: consent ? { capture_consent: true } : {} });
  const sent: { clip: string; imageB64: string }[] = [];
  const stored: { text: string; landed: string }[] = [];
  // Hands out the "stored" array itself, so a test fills it beforehand to decide where each task
  // lands.
  const day = { addTasksDetailed: vi.fn(() => stored as any) };
  const capture = createQuickCapture(t.app, {
    day,
    captureShot(what) {
      sent.push(what);
      return answer();
    },
  });
  return { ...t, sent, stored, day, capture };
}

test('a capture sends text and screen, and what comes back waits in the inbox', async () => {
  const t = withCapture(async () => ({ tasks: [{ text: 'Enviar a proposta' }, { text: 'Ligar' }], source: 'Paulo' }));
  // The outer spaces go and the text is cut, so 5000 letters arrive as 4000.
  t.shell.clipboard = ` ${'x'.repeat(5000)} `;
  t.shell.picture = Buffer.from('png');
  // The picture is asked for at 1600 wide with the screen's shape kept: 1440 × 1600 / 2560 = 900.
  t.shell.screens = [{ bounds: { x: 0, y: 0, width: 2560, height: 1440 }, workArea: { x: 0, y: 0, width: 1, height: 1 }, scale: 1.5 }];
  // "Ligar" lands among the parked tasks, so the notice and the inbox count cover the other one
  // alone.
  t.stored.push({ text: 'Enviar a proposta', landed: 'inbox' }, { text: 'Ligar', landed: 'parked' });
  // The second call comes while the first is still under way and must do nothing: one request, one
  // notice, one count.
  await Promise.all([t.capture(), t.capture()]); // a key that is stuck
  expect(t.sent).toEqual([{ clip: 'x'.repeat(4000), imageB64: Buffer.from('png').toString('base64') }]);
  expect(t.shell.asked).toContainEqual(['screenPicture', 1600, 900]);
  expect(t.day.addTasksDetailed).toHaveBeenCalledWith(expect.anything(), { to: 'inbox', origin: 'manual' });
  expect(t.shell.notices).toEqual([['peguei ✓ — decida no balão', 'Enviar a proposta  ·  Paulo']]);
  expect(t.counted).toEqual({ capture_hotkey_used: 1, inbox_added: 1 });
  expect(t.app.capturing).toBe(false);
});

test('the notice names what was added, whatever else the service answered', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'capture-'));
  try {
    const day = createTaskStore({ file: join(folder, 'day.json') });
    // "Ligar" is in the day already, so when the service names it again it adds nothing. The null
    // entry is passed over, which leaves one new task for the inbox and the notice. With an empty
    // source the notice ends after the task.
    day.addTasksDetailed([{ text: 'Ligar' }]);
    const t = testApp({ settings: { capture_consent: true } });
    t.shell.clipboard = 'a';
    const tasks = [null, { text: 'Ligar' }, { text: 'Enviar a proposta' }] as unknown as CaptureResult['tasks'];
    await createQuickCapture(t.app, { day, captureShot: async () => ({ tasks, source: '' }) })();
    expect(day.getInbox().map((item) => item.text)).toEqual(['Enviar a proposta']);
    expect(t.shell.notices).toEqual([['peguei ✓ — decida no balão', 'Enviar a proposta']]);
  } finally {
    rmSync(folder, { recursive: true });
  }
});

// The last column counts the requests sent: missing consent and an empty clipboard stop the
// capture before the service is called. An error's own message is shown, except that ENOTFOUND is
// put into words about the connection.
test.each([
  ['without consent', false, 'a', async () => ({ tasks: [], source: '' }), 'Antes, autorize a captura de tela em Ajustes › Privacidade', 0],
  [
    'with nothing to send',
    true,
    '',
    async () => ({ tasks: [], source: '' }),
    'não achei nada pra capturar — copie um trecho antes (Ctrl+C)',
    0,
  ],
  [
    'that shows no task',
    true,
    'a',
    async () => ({ tasks: [], source: '' }),
    'não vi nada acionável aí — copie o trecho (Ctrl+C) e tente de novo',
    1,
  ],
  ['without an answer', true, 'a', () => Promise.reject(new Error('proxy timeout')), 'não consegui guardar — proxy timeout', 1],
  [
    'without a network',
    true,
    'a',
    () => Promise.reject(Object.assign(new Error('getaddrinfo ENOTFOUND'), { code: 'ENOTFOUND' })),
    'não consegui guardar — sem conexão com o Pevanto',
    1,
  ],
] as const)('a capture %s says so', async (_name, consent, clipboard, answer, said, calls) => {
  const t = withCapture(answer as () => Promise<CaptureResult>, consent);
  t.shell.clipboard = clipboard;
  await t.capture();
  // The capturing flag has to be down after every outcome, failures included, or the next press
  // would be taken for a stuck key.
  expect([t.shell.notices, t.sent.length, t.app.capturing]).toEqual([[['Pevanto', said]], calls, false]);
});

import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type RadarCandidate, startCommitmentRadar } from '../../../desktop/radar/commitment-radar.ts';
import { scriptedHelpers } from '../app/scripted-helper.ts';

const MINUTE = 60_000;
let time = 0;
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  time = Date.parse('2026-03-10T10:00');
});
afterEach(() => void vi.useRealTimers());

/** The watchdog looks twice a minute. */
function pass(minutes: number) {
  for (let i = 0; i < minutes * 2; i++) {
    time += MINUTE / 2;
    vi.advanceTimersByTime(MINUTE / 2);
  }
}

function running({ model = true, qualquerApp = false, platform = 'win32' } = {}) {
  const { started, start } = scriptedHelpers();
  const logged: unknown[][] = [];
  const counted: string[] = [];
  const candidates: RadarCandidate[] = [];
  const exits: number[] = [];
  const handle = startCommitmentRadar({
    platform,
    start,
    clock: () => time,
    qualquerApp,
    lerTudo: () => model,
    log: (...parts) => void logged.push(parts),
    count: (name) => void counted.push(name),
    onCandidate: (candidate) => candidates.push(candidate),
    onExit: (code) => exits.push(code),
  });
  const last = (phrase: string) => logged.findLast(([said]) => said === phrase);
  /** Waits until the helper's lines so far have been handled. */
  async function print(...lines: unknown[]) {
    const mark = `mark${logged.length}`;
    started[0]!.print(...lines, { kind: 'mail', state: mark });
    await vi.waitFor(() => expect(last('radar email')).toMatchObject([expect.anything(), { estado: mark }]), 10_000);
  }
  return { handle, started, logged, counted, candidates, exits, last, print };
}

const inChat = { process: 'msedge', title: '(2) Gilda - WhatsApp', conversation: 'Gilda (trabalho)' };

test('a sent message becomes a candidate, mended and with named rows; the log knows its length only', async () => {
  const r = running({ qualquerApp: true });
  const rows = ['Them: me manda a planilha? 09:14', 'You: te mando hoje 09:15'];
  await r.print({ ...inChat, text: 'te mando ho', context: rows, bounds: 7 });
  expect(r.started[0]!.args).toEqual([
    'powershell.exe',
    ...['-NoLogo', '-NoProfile', '-NonInteractive', '-ExecutionPolicy', 'Bypass', '-File'],
    expect.stringMatching(/commitment-radar\.ps1$/),
    ...['-ParentPid', String(process.pid), '-AnyApp'],
  ]);
  expect(r.candidates).toEqual([
    {
      ...inChat,
      text: 'te mando hoje',
      at: time,
      context: ['Gilda: me manda a planilha? 09:14'],
      otherSide: 'Gilda',
      bounds: null,
      anyApp: false,
      eventType: 'PROMISE',
      confidence: 'high',
      reason: 'explicit-action',
    },
  ]);
  expect(r.last('radar message observed')).toMatchObject([expect.anything(), { canal: 'whatsapp', chars: 13, sampledChars: 11 }]);
  expect(r.last('radar candidate')).toMatchObject([expect.anything(), { contextLines: 1, outroLado: 'ajustado' }]);
  expect(r.counted).toEqual(['radar_observed', 'radar_candidates', 'radar_from_whatsapp']);
  expect(JSON.stringify(r.logged)).not.toMatch(/mando|planilha|Gilda/);
});

test.each([
  ['kkkk', false, 'sem-modelo'],
  ['kkkk', true, 'sem-conteudo'],
  ['blz', false, 'sem-modelo'],
  ['blz', true, ''],
  ['te mando hoje', false, ''],
])('«%s», with a local model: %s', async (text, model, reason) => {
  const r = running({ model });
  await r.print({ ...inChat, text, anyApp: true });
  expect(r.last('radar ignorada')?.[1]).toEqual(reason ? { motivo: reason, eventType: 'CHAT' } : undefined);
  expect(r.candidates.length).toBe(reason ? 0 : 1);
  expect(r.counted).toEqual(text === 'te mando hoje' ? ['radar_observed', 'radar_candidates', 'radar_from_any'] : ['radar_observed']);
});

test('the same message to the same chat within a minute is one; broken lines cost nothing but themselves', async () => {
  const r = running();
  const a = { ...inChat, text: 'te mando hoje', conversation: 'Digite uma mensagem' };
  await r.print(a, { ...a, text: 'TE MANDO HOJE' }, '\n', 'vou levar "isto"\r\n', 'null\n');
  const other = JSON.stringify({ ...a, title: 'Teo' });
  r.started[0]!.print(other.slice(0, 30));
  await r.print(other.slice(30), '\r\n', a);
  expect(r.candidates.map(({ title, conversation }) => [title, conversation])).toEqual([
    [inChat.title, ''],
    ['Teo', ''],
    [inChat.title, ''],
  ]);
  expect(r.last('radar ignorada')).toEqual(['radar ignorada', { motivo: 'repetida' }]);
  expect(r.logged.filter(([phrase]) => phrase === 'radar malformed helper output')).toHaveLength(2);
  expect(JSON.stringify(r.logged)).not.toMatch(/levar|isto/);
});

test('a lasting change of state is logged, a beating heart every half hour', async () => {
  const r = running();
  const status = { kind: 'status', process: 'chrome', approved: false, editable: false };
  const said = async (minutes: number, more: object) => {
    time += minutes * MINUTE;
    const before = r.logged.length;
    await r.print({ ...status, ...more });
    return r.logged.slice(before).some(([phrase]) => phrase === 'radar status');
  };
  expect(await said(0, {})).toBe(true);
  expect(await said(2, { approved: true })).toBe(false);
  expect(await said(4, { approved: true })).toBe(true);
  expect(await said(29, { approved: true, editable: true, draftPending: true })).toBe(false);
  expect(await said(2, { approved: true })).toBe(true);
});

test('a silent helper is ended, unless the whole computer had slept', async () => {
  const r = running();
  time += 95_000;
  pass(0.5);
  expect(r.last('radar watchdog: maquina dormiu')).toEqual([expect.anything(), { dormiuMs: 125_000 }]);
  pass(2.5);
  r.handle.noteResume!();
  pass(2.5);
  expect(r.last('radar helper travado — sem sinal')).toBeUndefined();
  pass(0.5);
  expect(r.last('radar helper travado — sem sinal')).toMatchObject([expect.anything(), { silencioMs: 3 * MINUTE }]);
  await vi.waitFor(() => expect(r.exits).toEqual([0]), 10_000);
  expect(r.last('radar helper exit')).toMatchObject([expect.anything(), { code: null, signal: 'SIGTERM', motivo: 'watchdog' }]);
});

test.each([
  [0, 'nothing to say', ['radar helper exit', { code: 0, signal: '', motivo: 'proprio', vivoMs: 0 }]],
  [2, "no  parent\n of 'Gilda'", ['radar helper exit', { code: 2, signal: '', motivo: 'erro', vivoMs: 0 }, 'no parent of …']],
])('an end with %i is told once', async (code, complaint, expected) => {
  const r = running();
  r.started[0]!.exit(code, complaint);
  await vi.waitFor(() => expect(r.exits).toEqual([code]), 10_000);
  expect(r.last('radar helper exit')).toEqual(expected);
});

test('a helper that cannot be started ends, too; elsewhere than on Windows there is none', async () => {
  const exits: number[] = [];
  const logged: unknown[][] = [];
  const log = (...parts: unknown[]) => void logged.push(parts);
  startCommitmentRadar({ platform: 'win32', log, onExit: (code) => exits.push(code) }); // no powershell.exe here
  await vi.waitFor(() => expect(exits).toEqual([0]), 10_000);
  expect(logged.map(([phrase]) => phrase)).toEqual(['radar helper started', 'radar helper error', 'radar helper exit']);

  const linux = running({ platform: 'linux' });
  linux.handle.stop();
  expect([linux.started, linux.logged, linux.handle.noteResume]).toEqual([[], [['radar unavailable', { platform: 'linux' }]], undefined]);
});

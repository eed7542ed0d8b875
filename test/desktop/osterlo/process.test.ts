/*
 * Runs the local model in real child processes and checks what happens when they read, fall
 * silent, are killed, idle or are told to quit. start() builds the models with a fork that records
 * each child in started and collects the log in logged; pourOut() puts those models behind the
 * dump service of a test world. Texts go in through capture, read, ler or despejar, and the tests
 * then look at the results, the children and the log. The worker bundle and the model folder serve
 * the whole file, and the last test damages that folder, so it has to stay last.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { getPriority, tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { Lang } from '../../../desktop/bridge/records/language.ts';
import { createLocalModels, type LocalModels } from '../../../desktop/osterlo/local-model.ts';
import { criarOsterlo, type ModelProcess, type OsterloRequest } from '../../../desktop/osterlo/processo.ts';
import { nodeProcess } from '../../../desktop/osterlo/processo-node.ts';
import { setLang } from '../../../panel/i18n.ts';
import { writeSmallModel } from '../../small-model.ts';
import { createWorld, tidyUp } from '../requests/world.ts';
import { bundleWorker } from './worker-bundle.ts';

let worker: Awaited<ReturnType<typeof bundleWorker>>;
let folder: string;
beforeAll(async () => {
  worker = await bundleWorker();
  folder = mkdtempSync(join(tmpdir(), 'osterlo-'));
  for (const lang of ['pt', 'en'] as const) writeSmallModel(join(folder, lang), lang);
});
afterAll(() => {
  worker.remove();
  rmSync(folder, { recursive: true });
});

let models: LocalModels;
let started: ModelProcess[];
let logged: string[];
/**
 * Replaces models, started and logged on each call, so the checks see the latest call. lang is the
 * language of the program, not that of the texts: the result has a pt and an en model either way.
 */
function start(lang: Lang, options: { limiteMs?: number; ociosoMs?: number; onStart?: (p: ModelProcess) => void } = {}) {
  const { onStart, ...rest } = options;
  const lines: string[] = []; // its own, as a process of an earlier test may still be ending
  started = [];
  logged = lines;
  models = createLocalModels({
    ...rest,
    folder: (of) => join(folder, of),
    lang: () => lang,
    log: (phrase) => lines.push(String(phrase)),
    fork: (o) => {
      const child = nodeProcess(worker.file)(o);
      // Recorded before onStart runs, because a hook may count on it: one test kills a child when
      // started.length is 1.
      started.push(child);
      onStart?.(child);
      return child;
    },
  });
  return models;
}
afterEach(() => {
  models.quit();
  tidyUp();
});

const alive = (child: ModelProcess) => {
  try {
    // Signal 0 is not delivered. It tests whether the pid exists and throws when it does not,
    // which the catch turns into false.
    return process.kill(child.pid!, 0);
  } catch {
    return false;
  }
};
/**
 * A kill takes effect a little later, so this polls for up to 5 seconds instead of looking once.
 */
const gone = (child: ModelProcess) => vi.waitFor(() => expect(alive(child)).toBe(false), 5000);

/**
 * The clock of this world stands at Wednesday 30 September 2026, 10:00. From there 'quinta que
 * vem' and 'next thursday' are 8 October, not the Thursday that is the very next day.
 */
const pourOut = (lang: Lang, options?: Parameters<typeof start>[1]) => {
  setLang(lang);
  return createWorld({ services: { dumps: start(lang, options).dumps }, now: '2026-09-30T10:00' });
};

test.each<[Lang, string, object[], object[]]>([
  [
    'pt',
    'ligar pro banco até 18h\nterminar a planilha umas 2 horas\nNuno vai trazer cadeiras\ndentista quinta que vem',
    [
      { text: 'Ligar pro banco', before: '18:00' },
      { text: 'Terminar a planilha', timebox: 120 },
    ],
    [
      { text: 'Nuno vai trazer cadeiras', ownership: 'them' },
      { text: 'Dentista', due: '2026-10-08' },
    ],
  ],
  [
    'en',
    'call the bank by 5pm\nfinish the report, about 2 hours\nMilo will bring chairs\ndentist next thursday',
    [
      { text: 'Call the bank', before: '17:00' },
      { text: 'Finish the report', timebox: 120 },
    ],
    [
      { text: 'Milo will bring chairs', ownership: 'them' },
      { text: 'Dentist', due: '2026-10-08' },
    ],
  ],
])('a dump in "%s" is read in a process of its own, at low priority, and becomes the day', async (lang, dump, today, parked) => {
  const w = pourOut(lang);
  // The dump service is offered while no process is active yet: the first text starts it.
  expect([await w.ask['despejo-local'](), models.current().ativo()]).toEqual([true, false]);
  expect(await w.ask.capture(dump)).toEqual({ ok: true, count: 2, degraded: false, local: true });
  expect(w.day.getTasks()).toMatchObject(today);
  expect(w.day.getParked()).toMatchObject(parked);
  expect(getPriority(started[0]!.pid)).toBeGreaterThan(0);
});

test('the text decides which model reads a dump; where it does not, the language of the program', async () => {
  // Each text gets models of its own, so nothing carries over from the one before. The first two
  // texts go against the language of the program and win; 'dentist friday' gives too little to go
  // by, so 'en' decides.
  const plan = async (lang: Lang, dump: string) =>
    (await start(lang).dumps.read(dump, '2026-09-30')).parked.map(({ text, due }) => [text, due]);
  expect(await plan('en', 'não esquecer: dentista amanhã às 9')).toEqual([['Dentista', '2026-10-01']]);
  expect(await plan('pt', "don't forget the dentist tomorrow at 9")).toEqual([['Dentist', '2026-10-01']]);
  expect(await plan('en', 'dentist friday')).toEqual([['Dentist', '2026-10-02']]);
});

test('a thing for tomorrow is kept with its hour', async () => {
  const w = pourOut('pt');
  await w.ask.capture('dentista amanhã às 9');
  expect(w.day.getParked()).toMatchObject([{ text: 'Dentista', due: '2026-10-01', deadlineText: 'às 9' }]);
});

test('when the process stays silent, the lines are kept', async () => {
  // SIGSTOP freezes the child without ending it, so neither an answer nor an exit arrives and the
  // 60 ms limit has to end the wait. The second child is frozen too, hence two phrases, two
  // processes and in the end the raw lines as tasks, marked degraded.
  const w = pourOut('pt', { limiteMs: 60, onStart: (child) => process.kill(child.pid!, 'SIGSTOP') });
  expect(await w.ask.capture('pagar a conta\nligar pro banco')).toEqual({ ok: true, count: 2, degraded: true, local: true });
  expect(w.tasks()).toEqual(['pagar a conta', 'ligar pro banco']);
  expect(logged.filter((phrase) => phrase === 'osterlo sem resposta')).toHaveLength(2);
  expect(started).toHaveLength(2);
  // A stopped process does not react to an ordinary termination signal until it is continued, so
  // this also shows that the children given up on are really ended.
  for (const child of started) await gone(child);
});

test('several texts at once share one process and one loaded model', async () => {
  const { pt } = start('pt');
  // The three calls are made in one go, before the model has loaded, so they have to queue for one
  // child instead of each starting its own.
  const [a, b, c] = await Promise.all([
    pt.ler('Vou mandar a planilha'),
    pt.despejar('pagar a conta', ''),
    pt.ler('vou ligar pro Nuno amanhã'),
  ]);
  expect([a.tarefa, b.hoje[0]!.text, c.tarefa]).toEqual(['Mandar a planilha', 'Pagar a conta', 'Ligar para o Nuno (amanhã)']);
  expect([started.length, logged]).toEqual([1, ['osterlo carregado']]);
});

test('a process that is killed while it reads is replaced, and the text read again', async () => {
  // Kills the first child alone, after 50 ms. That has to fall before its model has loaded, since
  // the expected log has a single 'osterlo carregado', at the end.
  const { pt } = start('pt', { onStart: (child) => started.length === 1 && setTimeout(() => child.kill(), 50) });
  expect((await pt.despejar('pagar a conta', '')).hoje).toHaveLength(1);
  expect(logged).toEqual(['osterlo encerrado', 'osterlo nova tentativa', 'osterlo carregado']);
});

test('the runtime tells nobody of its starts: it is told so before the process begins', async () => {
  const file = join(folder, 'tells.mjs');
  // The child reports its environment in its first statement, so the variable must be set at the
  // fork. undefined cannot be sent, so null goes in its place, and an unset variable fails the
  // check instead of leaving the promise waiting.
  writeFileSync(file, 'process.send(process.env.ORT_DISABLE_TELEMETRY ?? null)');
  const child = nodeProcess(file)({ serviceName: '' });
  expect(await new Promise((done) => child.on('message', done))).toBe('1');
  child.kill();
});

test('a process with nothing to read ends, and a new one serves the next text', async () => {
  const { pt } = start('pt', { ociosoMs: 400 });
  await pt.ler('oi');
  await gone(started[0]!);
  expect(pt.ativo()).toBe(false);
  await pt.ler('oi');
  expect(started).toHaveLength(2);
});

test('a dump that waits on a stuck process is not lost with it', async () => {
  // Just the two timer functions are faked, so the microtasks on which the process below depends
  // still run.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const sent: OsterloRequest[][] = [];
  const facts: unknown[] = [];
  const stuckAtFirst = (): ModelProcess => {
    const requests: OsterloRequest[] = [];
    const events: Record<string, (value: any) => void> = {};
    // push returns the new length: 1 for the first process, which therefore swallows its requests,
    // and 2 for the second, which answers.
    const answers = sent.push(requests) > 1;
    return {
      postMessage(request) {
        requests.push(request);
        if (answers) queueMicrotask(() => events.message!({ id: request.id, ok: true, resultado: { hoje: [] }, ms: 1, cargaMs: 0 }));
      },
      kill: () => queueMicrotask(() => events.exit!(null)),
      on: (event: string, f: (value: any) => void) => {
        events[event] = f;
      },
    };
  };
  try {
    const handle = criarOsterlo({ dir: join(folder, 'pt'), fork: stuckAtFirst, log: (...line) => facts.push(line) });
    const both = Promise.all([handle.ler('oi'), handle.despejar('x'.repeat(9000), '2026-10-16')]);
    // The async form lets promises settle between timers, which the exit, the new process and its
    // answers need.
    await vi.advanceTimersByTimeAsync(20_000);
    await both;
  } finally {
    vi.useRealTimers();
  }
  expect(sent.map((requests) => requests.map((r) => r.tipo ?? 'ler'))).toEqual([
    ['ler', 'despejar'],
    ['ler', 'despejar'],
  ]);
  // The dump had 9000 characters; 8000 of them go to the process.
  expect(sent[1]![1]).toMatchObject({ texto: 'x'.repeat(8000), hoje: '2026-10-16' });
  expect(facts).toContainEqual(['osterlo sem resposta', { limiteMs: 20_000 }]);
  expect(facts).toContainEqual(['osterlo nova tentativa', { tipo: 'despejar', motivo: 'processo saiu' }]);
});

test('at quit a waiting text starts no other process', async () => {
  const { pt, quit } = start('pt');
  // The expectation is attached before quit(), so the rejection finds a handler as soon as it
  // happens.
  const waiting = expect(pt.despejar('pagar a conta', '')).rejects.toThrow('osterlo: processo saiu');
  quit();
  await waiting;
  await expect(pt.ler('oi')).rejects.toThrow('osterlo: processo saiu');
  expect(started).toHaveLength(1);
  await gone(started[0]!);
});

test('the process ends with the program, even one that was killed', async () => {
  start('pt');
  // Forked directly, so the test holds the channel itself. execArgv is empty to keep the runner's
  // own Node flags from the child.
  const child = fork(worker.file, { stdio: ['ignore', 'ignore', 'ignore', 'ipc'], execArgv: [] });
  child.send({ id: 1, dir: join(folder, 'pt'), msg: 'oi', ctx: [] });
  // The first message shows that the worker is up. disconnect() then closes the channel as the
  // death of the parent would, with no signal sent, and the child must leave on its own: exit code
  // 0, signal null.
  await once(child, 'message');
  child.disconnect();
  expect(await once(child, 'exit')).toEqual([0, null]);
});

test('a folder without a model starts nothing; a broken one says why', async () => {
  const { pt, en } = start('pt');
  // One file less is enough for both kinds of reading to count as not installed, and the refusal
  // comes before a fork. The en folder is whole until it is rewritten below: there the files exist
  // but cannot be parsed, so the parser's message comes through.
  rmSync(join(folder, 'pt', 'verbos.json'));
  expect([pt.disponivel(), pt.despejoDisponivel()]).toEqual([false, false]);
  await expect(pt.ler('oi')).rejects.toThrow('osterlo: modelo não instalado');
  await expect(pt.despejar('oi', '')).rejects.toThrow('osterlo: despejo não instalado');
  expect(started).toHaveLength(0);
  writeSmallModel(join(folder, 'en'), 'en', { broken: true });
  await expect(en.ler('hi')).rejects.toThrow(/^osterlo: .*JSON/);
});

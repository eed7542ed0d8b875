/** The radar over real stores, with models and a cloud service that say what the test wants. */
import { mkdtempSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import type { CaptureResult } from '../../../desktop/bridge/records/day.ts';
import type { CapturePayload } from '../../../desktop/cloud/gemini.ts';
import { createTaskStore } from '../../../desktop/day/task-store.ts';
import { usarDicionario, usarVerbos } from '../../../desktop/osterlo/index.ts';
import { createLedger } from '../../../desktop/promises/ledger.ts';
import { classifyOutgoingEvent, type RadarCandidate } from '../../../desktop/radar/commitment-radar.ts';
import { createRadarRetry } from '../../../desktop/radar/radar-retry.ts';
import { createRadar } from '../../../desktop/radar/service.ts';
import { getLang, setLang } from '../../../panel/i18n.ts';
import { scriptedHelpers } from '../app/scripted-helper.ts';
import { testApp } from '../app/test-app.ts';

/**
 * One empty set of parts, shared by all scripted readings.
 */
const NO_PIECES = { acao: [], objeto: [], pessoa: [], prazo: [], falante: [] };

type Found = string | Error | undefined; // a task, a failure, no promise
interface RadarWorld {
  /** Message, or "message | line of the conversation" → the task that the model finds; a language without readings has no model. */
  pt?: Record<string, Found>;
  en?: Record<string, Found>;
  cloud?: (payload: CapturePayload) => CaptureResult;
  app?: Parameters<typeof testApp>[0];
}

/**
 * The day, the ledger and the retry list are real files in a temporary folder, while the models,
 * the cloud call and the helpers follow a script. Call it inside a running test, because the
 * cleanup is tied to that test.
 */
export function aRadar({ pt, en, cloud, app: started }: RadarWorld = {}) {
  const folder = mkdtempSync(join(tmpdir(), 'radar-'));
  onTestFinished(() => {
    // The language is shared by the process too, and it picks the current model, so a test that
    // switched it would otherwise affect the next one.
    setLang('pt');
    usarVerbos(null); // the rules' words are the whole process's
    for (const lingua of ['pt', 'en'] as const) usarDicionario(lingua, null);
    rmSync(folder, { recursive: true, force: true });
  });
  // `started` comes last, so an app with its own args replaces this switch instead of adding to
  // it.
  const t = testApp({ args: ['--commitment-radar'], ...started });
  // Without a zone this is ten o'clock local time, wherever the test runs.
  const time = { now: Date.parse('2026-03-10T10:00') };
  const clock = () => time.now;
  const files = { day: join(folder, 'brivane.json'), ledger: join(folder, 'commitments.json') };
  const day = createTaskStore({ file: files.day, clock });
  const ledger = createLedger({ file: files.ledger, clock });
  const pushed: unknown[][] = [];
  const pet = { visible: true };
  t.app.win = { isVisible: () => pet.visible, push: (...notice: unknown[]) => void pushed.push(notice) } as any;

  const stopped = { models: 0 };
  const asked: string[] = []; // which model read a message
  const model = (lingua: 'pt' | 'en', readings: RadarWorld['pt']) => ({
    disponivel: () => readings !== undefined,
    async ler(message: string, conversation: string[] = []) {
      // Noted before the answer is looked up, so a read that fails is counted as well.
      asked.push(lingua);
      // "Te mando" with the line "Gilda: e aí?" is looked up as "Te mando | Gilda: e aí?". If only
      // the bare message has a reading, the answer is no promise with confidence 1; if neither has
      // one, the confidence is 0.
      const found = readings![[message, ...conversation].join(' | ')];
      if (found instanceof Error) throw found;
      return {
        promessa: Boolean(found),
        confianca: found || readings![message] ? 1 : 0,
        tarefa: found ?? '',
        partes: NO_PIECES,
        lingua,
        ms: 5,
      };
    },
  });
  const models: any = { pt: model('pt', pt), en: model('en', en), stop: () => stopped.models++ };
  // Asks for the language at each call, so setLang in the middle of a test changes the model.
  models.current = () => models[getLang()];

  const retry = createRadarRetry(join(folder, 'radar-pendentes.json'));
  const helpers = scriptedHelpers();
  const sent: CapturePayload[] = [];
  const radar = createRadar(t.app, {
    day,
    ledger,
    models,
    async captureShot(payload) {
      // Recorded before the cloud answers, so a call that throws still shows up in `sent`. Without
      // a scripted cloud the next line throws.
      sent.push(payload);
      return cloud!(payload);
    },
    retry,
    clock,
    startHelper: helpers.start,
  });

  return {
    ...t,
    ...radar,
    day,
    ledger,
    retry,
    time,
    pushed,
    pet,
    stopped,
    asked,
    sent,
    helpers: helpers.started,
    /** The person sent this in a chat with Gilda. */
    say(text: string, more: Partial<RadarCandidate> = {}) {
      const where = { process: 'WhatsApp', title: 'Gilda - WhatsApp', conversation: 'Gilda', otherSide: 'Gilda', context: [] as string[] };
      // The text is classified by the real rules, and `more` comes last, so a test can override
      // any field, the classification included.
      return radar.enqueue({ text, at: time.now, ...where, bounds: null, anyApp: false, ...classifyOutgoingEvent(text), ...more });
    },
    inbox: () => day.getInbox().map(({ text }) => text),
    promises: () => ledger.snapshot().commitments,
    // The details of the latest log entry with that phrase, or undefined when it was not logged.
    last: (phrase: string): any => t.logged.findLast(([said]) => said === phrase)?.[1],
    // The save writes through the .tmp name, which now leads to a device that is always full. The
    // link must not exist yet, or symlinkSync throws.
    breakNextSave: (store: keyof typeof files) => symlinkSync('/dev/full', `${files[store]}.tmp`),
  };
}

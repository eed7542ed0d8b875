/**
 * The program's only client of the cloud service: a screen capture or an anonymised message → tasks, a task → steps,
 * a dump → a plan. Where a model key lies on this computer, plan and capture may ask the model themselves.
 */
import { getLang, tr } from '../../panel/i18n.ts';
import { languageLine } from '../../proxy/lib/lang.ts';
import { answerText, GEMINI_API, imagePart, jsonWithin, modelBody, modelPath, type Part } from '../../proxy/lib/model.ts';
import { fillPrompt } from '../../proxy/lib/prompt.ts';
import { CAPTURE_PROMPT, DIRECT_RADAR_PROMPT, DUMP_PROMPT, PLAN_PROMPT } from '../../proxy/lib/prompts.ts';
import { CAPTURE_SCHEMA, DUMP_SCHEMA, PLAN_SCHEMA } from '../../proxy/lib/schemas.ts';
import type { Log } from '../app/app.ts';
import type { CapturedTask, CaptureResult, DayPlan, SplitStep } from '../bridge/records/day.ts';
import { isRecord } from '../files/is-record.ts';
import { createModelKey } from './model-key.ts';
import { type Post, postOverHttps } from './post.ts';

export interface CloudOptions {
  folder: string; // the data folder, where a model key may lie
  address: () => string; // of the cloud service; empty: none
  anonId: () => string;
  shareData: () => boolean; // the person lets dumps help to improve the reading
  version: string;
  installed: boolean;
  log: Log;
  post?: Post;
  env?: NodeJS.ProcessEnv;
}
export interface CapturePayload {
  clip?: string;
  imageB64?: string;
  mode?: string;
  signal?: unknown;
  recipient?: string;
  context?: unknown[];
  judge?: boolean;
}

const cut = (value: unknown, length: number) => (value === undefined || value === null ? '' : String(value)).slice(0, length);
const list = (value: unknown): any[] => (Array.isArray(value) ? value : []);
const filled = (value: unknown) => cut(value, Infinity).trim() !== '';

/** Only a placeholder may say who a message went to. */
function placeholder(recipient: unknown): string {
  const text = cut(recipient, Infinity).trim();
  return /^\[[A-Z]+_\d+\]$/.test(text) ? text : '';
}

/** The error that a refusal becomes; its text and status tell the health notices that the service didn't answer. */
export function proxyError(status: number, body: string, label = 'proxy'): Error & { status: number; reason: string } {
  let reason = '';
  try {
    reason = cut(JSON.parse(body)?.error, Infinity).replace(/\s+/g, ' ').trim().slice(0, 80);
  } catch {}
  return Object.assign(new Error(`${label} ${status}${reason && ` (${reason})`}`), { status, reason });
}

function normalizePlan(plan: any): DayPlan {
  const entries = (value: unknown) => list(value).filter((entry) => entry?.text);
  return {
    big_rock: filled(plan?.big_rock?.text) ? plan.big_rock : null, // planners of older services marked one task
    today: entries(plan?.today),
    parked: entries(plan?.parked),
    pushback: entries(plan?.pushback),
    note: cut(plan?.note, Infinity).trim(),
  };
}

export function createCloudClient({ post = postOverHttps, env = process.env, ...o }: CloudOptions) {
  async function askService(
    path: string,
    body: object,
    seconds: number,
    words: { label: string; timeout: string; unreadable: () => string },
  ) {
    const answer = await post(o.address() + path, body, seconds * 1000, words.timeout);
    if (answer.status >= 400) throw proxyError(answer.status, answer.text, words.label);
    try {
      return JSON.parse(answer.text) ?? {};
    } catch {
      throw new Error(words.unreadable());
    }
  }
  const PROXY = { label: 'proxy', timeout: 'proxy timeout', unreadable: () => 'bad proxy response' };

  const { read: localKey } = createModelKey(o.folder, env);

  /** The service first; the model itself only where a key lies on this computer. */
  async function serviceElseModel<T>(service: () => Promise<T>, model: () => Promise<T>): Promise<T> {
    if (!o.address()) return model();
    try {
      return await service();
    } catch (error) {
      if (!localKey()) throw error;
      return model();
    }
  }

  interface Direct {
    prompt: string;
    values: Record<string, unknown>;
    image?: string;
    schema: object;
    seconds: number;
    words: { noKey: string; timeout: string; unreadable: string };
    brackets?: [string, string];
  }
  async function askModel({ prompt, values, image, schema, seconds, words, brackets }: Direct): Promise<any> {
    const key = localKey();
    if (!key) throw new Error(words.noKey);
    const parts: Part[] = [{ text: fillPrompt(prompt, values) + languageLine(getLang()) }];
    if (image) parts.push(imagePart(image));
    const address = (env.GEMINI_API_URL || GEMINI_API) + modelPath(env.GEMINI_MODEL, key);
    const answer = await post(address, modelBody({ parts, temperature: 0.2, schema }), seconds * 1000, words.timeout);
    if (answer.status >= 400) throw new Error(`API ${answer.status}`);
    try {
      return jsonWithin(answerText(JSON.parse(answer.text)), ...(brackets ?? []));
    } catch {
      throw new Error(words.unreadable);
    }
  }
  const NO_KEY = 'no Gemini key — paste it into data/gemini-key.txt';

  function planDay(input: object): Promise<DayPlan> {
    const mayShare = o.installed || env.PEVANTO_SEND_DEV_DATA === '1';
    return serviceElseModel(
      async () => {
        const body = { input, anonId: o.anonId(), allowLog: mayShare && o.shareData(), version: o.version, lang: getLang() };
        const { plan, telemetry } = await askService('/api/plan', body, 90, PROXY);
        if (telemetry?.requested && !telemetry.stored) o.log('telemetry NAO gravada', { reason: telemetry.reason || 'sem motivo' });
        return normalizePlan(plan);
      },
      async () =>
        normalizePlan(
          await askModel({
            prompt: PLAN_PROMPT,
            values: { INPUT: JSON.stringify(input).slice(0, 12_000) },
            schema: PLAN_SCHEMA,
            seconds: 90,
            words: { noKey: NO_KEY, timeout: 'plan timeout', unreadable: 'could not parse plan output' },
          }),
        ),
    );
  }

  function captureShot({ clip, imageB64, mode, signal, recipient, context, judge }: CapturePayload): Promise<CaptureResult> {
    const radar = mode === 'commitment-radar';
    const data = {
      clip: cut(clip, 4000),
      imageB64: imageB64 || '',
      mode: radar ? 'commitment-radar' : 'capture',
      signal: radar && isRecord(signal) ? signal : {},
      recipient: placeholder(recipient),
      context: radar
        ? list(context)
            .slice(-4)
            .map((row) => cut(row, 400))
        : [],
      judge: radar && judge === true,
    };
    return serviceElseModel(
      async () => {
        const body = { ...data, lang: getLang(), version: o.version };
        const answer = await askService('/api/capture', body, 60, PROXY);
        const tasks: CapturedTask[] = list(answer.tasks);
        return { tasks, source: cut(answer.source, Infinity).trim(), judge: isRecord(answer.judge) ? answer.judge : null };
      },
      async () => {
        const answer = await askModel({
          prompt: radar ? DIRECT_RADAR_PROMPT : CAPTURE_PROMPT,
          values: { CLIP: data.clip, SIGNAL: JSON.stringify(data.signal), RECIPIENT: data.recipient, CONTEXT: data.context.join('\n') },
          image: data.imageB64,
          schema: CAPTURE_SCHEMA,
          seconds: 60,
          words: { noKey: tr('sem chave e proxy indisponível'), timeout: 'capture timeout', unreadable: 'could not parse capture output' },
        });
        return { tasks: list(answer?.tasks).filter((task) => filled(task?.text)), source: cut(answer?.source, Infinity).trim() };
      },
    );
  }

  /** There is no second way: steps that the service can't give are reported, not made up. */
  async function splitTask({ text, project, timebox }: { text: string; project?: string; timebox?: number }): Promise<SplitStep[]> {
    if (!o.address()) throw new Error(tr('sem conexão com o Pevanto'));
    const body = { text: cut(text, 500), project: cut(project, 60), timebox: Number(timebox) || 0, lang: getLang() };
    const words = { label: 'servidor', timeout: 'demorou demais', unreadable: () => tr('resposta inválida') };
    const { steps } = await askService('/api/split', body, 45, words);
    return list(steps)
      .filter((step) => filled(step?.text))
      .map((step) => ({ text: String(step.text).trim(), timebox_min: Number(step.timebox_min) || 0 }));
  }

  async function parseDump(dump: string): Promise<Record<'project' | 'action' | 'trigger' | 'deadline_text', string>[]> {
    const rows = await askModel({
      prompt: DUMP_PROMPT,
      values: { DUMP: cut(dump, 8000) },
      schema: DUMP_SCHEMA,
      seconds: 90,
      words: { noKey: NO_KEY, timeout: 'dump timeout', unreadable: 'could not parse model output' },
      brackets: ['[', ']'],
    });
    const text = (value: unknown) => cut(value, Infinity).trim();
    return list(rows)
      .filter((row) => row?.action)
      .map((row) => ({
        project: text(row.project),
        action: text(row.action),
        trigger: text(row.trigger),
        deadline_text: text(row.deadline_text),
      }));
  }

  return { planDay, captureShot, splitTask, parseDump };
}

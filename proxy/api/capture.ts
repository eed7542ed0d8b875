/** POST /api/capture: what the person looks at, or one anonymised message that they sent → proposed tasks. */
import { type Fields, isRecord, postEndpoint, Refusal, textOf } from '../lib/http.ts';
import { answerText, askModel, callModel, imagePart, modelKey, type Part, promptFor } from '../lib/model.ts';
import { fillPrompt, MAX_PROMPT_CHARS } from '../lib/prompt.ts';
import { CAPTURE_PROMPT, JUDGE_PROMPT, RADAR_PROMPT } from '../lib/prompts.ts';
import { createRateLimiter } from '../lib/rate-limit.ts';
import { CAPTURE_SCHEMA, JUDGE_SCHEMA } from '../lib/schemas.ts';

const MAX_IMAGE_CHARS = 8_000_000;
const RATE_WINDOW_MS = 600_000;
const RATE_MAX_REQUESTS = 60;
const limiter = createRateLimiter({ windowMs: RATE_WINDOW_MS, maxRequests: RATE_MAX_REQUESTS });

/**
 * Each name is a field that may pass, each number the longest string kept for it.
 */
const SIGNAL_FIELDS = { eventType: 20, reason: 40, confidence: 20 };

/** The local classifier's signal, however much a client sends. */
export function boundedSignal(signal: unknown): Fields {
  if (!isRecord(signal)) return {};
  const kept: Fields = {};
  // Walks the permitted names rather than the client's, so extra fields never get through. An
  // eventType of 30 characters is cut to 20; a finite number passes as it is; booleans, objects
  // and NaN are dropped.
  for (const [name, bound] of Object.entries(SIGNAL_FIELDS)) {
    const value = signal[name];
    if (typeof value === 'string') kept[name] = value.slice(0, bound);
    else if (Number.isFinite(value)) kept[name] = value;
  }
  return kept;
}

/**
 * Two shapes of sender label at the start of a row: "[10:32] Ana: oi" and "Ana, 10:32, oi" both
 * come down to "oi". The first needs a space after its colon, so the time in the second shape
 * doesn't set it off.
 */
const STALE_SENDER = [/^(?:\[[^\]]{1,60}\]\s*)?[^:]{2,80}:\s+/, /^[^,]{2,80},\s*\d{1,2}:\d{2},?\s*/];

/** A conversation row without what names or reaches a person, whatever the client left in it. */
export function sanitizeRadarContextLine(line: unknown): string {
  // The order matters: whitespace is collapsed and the length cut first, then links go before
  // emails and phone numbers, so that digits or an email inside a link vanish with it. A phone
  // number needs 8 to 16 digits: "1234-5678" is replaced, "14:30" stays.
  const text = textOf(line)
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, 400)
    .replace(/\bhttps?:\/\/[^\s<>()]*/gi, '[LINK]')
    .replace(/\bwww\.[^\s<>()]*/gi, '[LINK]')
    .replace(/\b[a-z0-9._%+-]+@[a-z0-9.-]+\.[a-z]{2,}\b/gi, '[EMAIL]')
    .replace(/(?<![A-Za-z0-9_])(?:\+?\d[\s().-]*){8,16}(?![A-Za-z0-9_])/g, '[TELEFONE]');
  // Returns before the sender patterns run, because the first of them would take "[PESSOA_1]: "
  // for a sender and strip it.
  if (/^\[PESSOA_\d+\]\s*:/.test(text)) return text;
  return STALE_SENDER.reduce((rest, label) => rest.replace(label, ''), text);
}

/**
 * Only a placeholder such as "[PESSOA_2]" passes; any other recipient reaches the prompt as an
 * empty string.
 */
const RECIPIENT = /^\[[A-Z]{1,20}_\d{1,6}\]$/;
function radarPromptFor({ signal, recipient, context, lang }: Fields, clip: string): string {
  const to = textOf(recipient).trim();
  // The last four rows are taken before the empty ones are dropped, so fewer than four may remain.
  const rows = Array.isArray(context) ? context.slice(-4).map(sanitizeRadarContextLine).filter(Boolean) : [];
  const values = {
    SIGNAL: JSON.stringify(boundedSignal(signal)),
    RECIPIENT: RECIPIENT.test(to) ? to : '',
    CONTEXT: rows.join('\n'),
    CLIP: clip,
  };
  return promptFor(RADAR_PROMPT, values, lang);
}

/** A text-only call whose answer must be pure JSON. */
export async function geminiJSON(key: string, prompt: string, schema: object): Promise<Fields> {
  // Throws when the answer isn't JSON or the call fails; judgeRadar turns that into undefined,
  // other callers must handle it themselves.
  return JSON.parse(answerText(await callModel(key, { parts: [{ text: prompt }], temperature: 0, schema })));
}

/** A second look at a reading; it never fails the request. */
export async function judgeRadar(key: string, message: string, tasks: Fields[]): Promise<Fields | undefined> {
  const list = tasks.slice(0, 10).map((task) => `- ${textOf(task.text).slice(0, 200)}`);
  const prompt = fillPrompt(JUDGE_PROMPT, { CLIP: message, TASKS: list.join('\n') || '(nothing)' });
  // An overlong prompt ends like a failed call, with undefined, and the endpoint then answers
  // without a judgement.
  if (prompt.length > MAX_PROMPT_CHARS) return undefined;
  try {
    const { promise, right, concrete, hasDue, score } = await geminiJSON(key, prompt, JUDGE_SCHEMA);
    // The score ends as a whole number from 0 to 10: 12.4 is rounded to 12 and capped at 10, and
    // text that isn't a number gives 0. Of the flags, only concrete counts as true when it is
    // missing.
    const points = Math.round(Number(score));
    return {
      promise: promise === true,
      right: right === true,
      concrete: concrete !== false,
      hasDue: hasDue === true,
      score: Number.isFinite(points) ? Math.min(10, Math.max(0, points)) : 0,
    };
  } catch {
    return undefined;
  }
}

const endpoint = postEndpoint(limiter, async (fields) => {
  const key = modelKey();
  const radar = fields.mode === 'commitment-radar';
  const clip = textOf(fields.clip).slice(0, 4000);
  // In radar mode a picture is ignored, so a radar request without a clip is refused below even if
  // it carries one.
  const image = !radar && typeof fields.imageB64 === 'string' ? fields.imageB64 : '';
  if (!clip && !image) throw new Refusal(400, 'nothing to capture');
  if (image.length > MAX_IMAGE_CHARS) throw new Refusal(413, 'image too large');
  const parts: Part[] = [{ text: radar ? radarPromptFor(fields, clip) : promptFor(CAPTURE_PROMPT, { CLIP: clip }, fields.lang) }];
  if (image) parts.push(imagePart(image));
  const answer = await askModel(key, { parts, temperature: 0.2, schema: CAPTURE_SCHEMA });
  // An answer without a task list counts as an empty one, and tasks with blank text are dropped
  // before the judge sees them.
  const tasks = (Array.isArray(answer.tasks) ? answer.tasks : []).filter((task) => isRecord(task) && textOf(task.text).trim());
  // The second model call happens only in radar mode and when judge is exactly true.
  const judge = radar && fields.judge === true ? await judgeRadar(key, clip, tasks) : undefined;
  // Spreading undefined adds nothing, so the judge field is absent rather than null when there is
  // no judgement.
  return { tasks, source: textOf(answer.source).trim(), ...(judge && { judge }) };
});

/** With what the measuring tools read in-process. */
const captureHandler = Object.assign(endpoint, {
  _radarPrompt: RADAR_PROMPT,
  _captureSchema: CAPTURE_SCHEMA,
  _judgePrompt: JUDGE_PROMPT,
  _rateLimit: limiter.config,
  _resetRateLimitForTests: limiter.reset,
});
export default captureHandler;

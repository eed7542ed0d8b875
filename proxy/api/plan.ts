/** POST /api/plan: a brain dump with the meetings around it → the day as the person wrote it. */
import { type Database, databaseSettings, insertRow, networkReason, refusalOf } from '../lib/database.ts';
import { type Fields, postEndpoint, Refusal } from '../lib/http.ts';
import { askModel, modelKey, promptFor } from '../lib/model.ts';
import { PLAN_PROMPT } from '../lib/prompts.ts';
import { createRateLimiter } from '../lib/rate-limit.ts';
import { PLAN_SCHEMA } from '../lib/schemas.ts';

const limiter = createRateLimiter({ maxRequests: 20 });

/** What an improvement record keeps of the input: no meeting's title, no open task's text. */
export function minimizedTelemetryInput(input: Fields, version: unknown): Fields {
  // Only the time of each meeting survives: one at "10:00" with a title becomes { time: "10:00" }.
  // Anything that isn't a list becomes an empty one. The dump itself is kept as written.
  const times = (meetings: unknown) => (Array.isArray(meetings) ? meetings.map((meeting) => ({ time: meeting?.time || '' })) : []);
  return {
    today: input.today,
    weekday: input.weekday,
    dump: input.dump,
    meetings_today: times(input.meetings_today),
    meetings_tomorrow: times(input.meetings_tomorrow),
    backlog_count: Array.isArray(input.backlog) ? input.backlog.length : 0,
    app_version: version || null,
  };
}

interface TelemetryRecord extends Database {
  input: Fields;
  plan: Fields;
  anonId?: unknown;
  version?: unknown;
}
/**
 * What remains of the record after the named fields is the database settings, handed on to
 * insertRow. A lost connection or a refused row is reported in the result instead of thrown, with
 * stored false and a reason.
 */
export async function storeTelemetry({ input, plan, anonId, version, ...database }: TelemetryRecord) {
  const row = { anon_id: anonId || null, input: minimizedTelemetryInput(input, version), plan };
  let answer: Response;
  try {
    answer = await insertRow('telemetry', { ...row, app_version: version || null }, database);
  } catch (error) {
    const reason = networkReason(error);
    console.error('telemetry connection failed', reason);
    return { stored: false, compatibilityFallback: false, reason };
  }
  if (answer.ok) return { stored: true, compatibilityFallback: false };
  let refusal = await refusalOf(answer);
  // a table from before the column app_version refuses the row: once more without it
  const older = answer.status === 400 && /PGRST204|app_version/i.test(refusal.words);
  // Only the separate column is left out of the second try; the version still stands inside input
  // as app_version. If this insert throws, the error goes to the caller, which catches it.
  if (older) {
    answer = await insertRow('telemetry', row, database);
    if (answer.ok) return { stored: true, compatibilityFallback: true };
    refusal = await refusalOf(answer);
  }
  // Logs the status and the code only, not the words of the refusal.
  console.error('telemetry insert failed', answer.status, refusal.code);
  return { stored: false, compatibilityFallback: older, reason: `http-${answer.status}` };
}

/** Lists within lists within lists can be read, but not written again. */
function textWithin(input: object): string {
  try {
    return JSON.stringify(input);
  } catch {
    throw new Refusal(413, 'input too large');
  }
}

const endpoint = postEndpoint(limiter, async ({ input, anonId, allowLog, version, lang }) => {
  const key = modelKey();
  // typeof null is "object" too, hence the second test.
  if (typeof input !== 'object' || input === null) throw new Refusal(400, 'missing input');
  const text = textWithin(input);
  // Two bounds apply: above 20,000 characters the request is refused, and between 12,000 and
  // 20,000 it is accepted but cut. Of 15,000 characters the model sees the first 12,000.
  if (text.length > 20_000) throw new Refusal(413, 'input too large');
  const prompt = promptFor(PLAN_PROMPT, { INPUT: text.slice(0, 12_000) }, lang);
  const plan = await askModel(key, { parts: [{ text: prompt }], temperature: 0.2, schema: PLAN_SCHEMA });

  // This value stands when logging wasn't asked for, no database is configured or storing throws,
  // so the answer always says what became of the record.
  let telemetry: Fields = { requested: allowLog === true, stored: false };
  const database = databaseSettings();
  // Consent must be exactly true; a string such as "true" stores nothing. The plan is already
  // there by now, and the catch keeps a storage failure from costing the person their answer.
  if (allowLog === true && database) {
    try {
      telemetry = { requested: true, ...(await storeTelemetry({ input: input as Fields, plan, anonId, version, ...database })) };
    } catch (error) {
      console.error('telemetry exception', networkReason(error));
    }
  }
  return { plan, telemetry };
});

const planHandler = Object.assign(endpoint, { _storeTelemetry: storeTelemetry });
export default planHandler;

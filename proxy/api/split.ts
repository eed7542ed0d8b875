/** POST /api/split: one task that feels too big → two to four steps, the first one trivially easy to start. */
import { isRecord, postEndpoint, Refusal, textOf } from '../lib/http.ts';
import { askModel, modelKey, promptFor } from '../lib/model.ts';
import { SPLIT_PROMPT } from '../lib/prompts.ts';
import { createRateLimiter } from '../lib/rate-limit.ts';
import { SPLIT_SCHEMA } from '../lib/schemas.ts';

const limiter = createRateLimiter({ maxRequests: 60 });

const splitHandler = postEndpoint(limiter, async ({ text, project, timebox, lang }) => {
  const key = modelKey();
  // Trimmed before the cut and the test, so text of spaces alone is refused with 400.
  const task = textOf(text).trim().slice(0, 500);
  if (!task) throw new Refusal(400, 'missing task');
  const description = [task];
  if (project) description.push(`(projeto: ${textOf(project).slice(0, 60)})`);
  const minutes = Number(textOf(timebox));
  // A missing or unreadable timebox gives 0 or NaN, and neither is above 0, so the estimate is
  // left out.
  if (minutes > 0) description.push(`(estimativa atual: ${minutes} min)`);
  const prompt = promptFor(SPLIT_PROMPT, { TASK: description.join(' ') }, lang);
  const { steps } = await askModel(key, { parts: [{ text: prompt }], temperature: 0.3, schema: SPLIT_SCHEMA });
  // Blank steps are dropped before the cut to four, so they use up no places. An answer without a
  // list gives an empty one. Minutes are held between 0 and 60: 90 becomes 60, while -5 and "soon"
  // become 0.
  return {
    steps: (Array.isArray(steps) ? steps : [])
      .filter((step) => isRecord(step) && textOf(step.text).trim())
      .slice(0, 4)
      .map((step) => ({
        text: String(step.text).trim().slice(0, 140),
        timebox_min: Math.min(60, Math.max(0, Number(step.timebox_min) || 0)),
      })),
  };
});
export default splitHandler;

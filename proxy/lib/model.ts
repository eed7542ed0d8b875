/** The one call to the Gemini API that plan, capture and split make, and how its answer is read. */
import { type Fields, isRecord, Refusal } from './http.ts';
import { langOf, languageLine } from './lang.ts';
import { fillPrompt, MAX_PROMPT_CHARS } from './prompt.ts';

export const GEMINI_API = 'https://generativelanguage.googleapis.com';
const DEFAULT_MODEL = 'gemini-2.5-flash';

export type Part = { text: string } | { inlineData: { mimeType: string; data: string } };
interface ModelCall {
  parts: Part[];
  temperature: number;
  schema: object;
}

export const modelPath = (model: string | undefined, key: string) =>
  `/v1beta/models/${encodeURIComponent(model || DEFAULT_MODEL)}:generateContent?key=${encodeURIComponent(key)}`;
export const modelBody = ({ parts, temperature, schema }: ModelCall) => ({
  contents: [{ parts }],
  generationConfig: { temperature, responseMimeType: 'application/json', responseSchema: schema },
});
export const imagePart = (data: string): Part => ({ inlineData: { mimeType: 'image/png', data } });

/** The text of the first part of the first candidate; empty when the model gave no content. */
export function answerText(answer: any): string {
  const content = answer?.candidates?.[0]?.content;
  return content ? String(content.parts[0].text ?? '') : '';
}
/** The JSON in a text that may have prose around it; null when it holds none. */
export function jsonWithin(text: string, open = '{', close = '}'): any {
  try {
    return JSON.parse(text);
  } catch {
    const from = text.indexOf(open);
    const to = text.lastIndexOf(close);
    return from < 0 || to < from ? null : JSON.parse(text.slice(from, to + 1));
  }
}

/** The model key; without it no endpoint looks at its request. */
export function modelKey(): string {
  const key = process.env.GEMINI_API_KEY;
  if (!key) throw new Refusal(500, 'server key not configured');
  return key;
}

/** The service's own prompt with the person's text in its slots, or a refusal when it grew too long. */
export function promptFor(template: string, values: Fields, lang: unknown): string {
  const prompt = fillPrompt(template, values) + languageLine(langOf(lang));
  if (prompt.length > MAX_PROMPT_CHARS) throw new Refusal(413, 'prompt too large');
  return prompt;
}

export async function callModel(key: string, call: ModelCall): Promise<unknown> {
  const address = (process.env.GEMINI_API_URL || GEMINI_API) + modelPath(process.env.GEMINI_MODEL, key);
  const answer = await fetch(address, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(modelBody(call)),
  }).catch(() => {
    throw new Refusal(502, 'model call failed');
  });
  if (!answer.ok) throw new Refusal(502, `upstream ${answer.status}`);
  return answer.json();
}

/** The answer's fields; an answer without an object reads as an empty one. */
export async function askModel(key: string, call: ModelCall): Promise<Fields> {
  try {
    const value = jsonWithin(answerText(await callModel(key, call)));
    return isRecord(value) ? value : {};
  } catch (error) {
    throw error instanceof Refusal ? error : new Refusal(502, 'model call failed');
  }
}

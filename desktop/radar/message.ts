/**
 * A sent message as the helper last sampled it. Its last letters may be missing, and the conversation, read just after,
 * shows it whole as the person's newest row: "You: eu mando 09:15".
 */

const MAX_MESSAGE = 2000;
const SHORT = 12; // a start this short continues in many rows: only the newest may complete it
const TYPED_WHILE_SENDING = 5;
const OWN_ROW = /^(?:you|você|voce)\s*:\s*/iu;
const CLOCK = /\s+\d{1,2}:\d{2}$/;

export function normalizeMessage(value: unknown): string {
  return typeof value === 'string' ? value.replace(/\s+/g, ' ').trim().slice(0, MAX_MESSAGE) : '';
}

/** A whole word or phrase anywhere in a text; `\b` knows no accented letters. */
export const says = (phrase: string) => new RegExp(`(?<![\\p{L}\\p{N}])(?:${phrase})(?![\\p{L}\\p{N}])`, 'iu');

/** Accents and case never decide a comparison. */
export function foldForCompare(value: unknown): string {
  return normalizeMessage(value)
    .toLocaleLowerCase('pt-BR')
    .normalize('NFD')
    .replace(/\p{Diacritic}/gu, '');
}

/** The rows that say something; anything that isn't a list has none. */
function rowsOf(rows: unknown): string[] {
  return Array.isArray(rows) ? rows.map(normalizeMessage).filter(Boolean) : [];
}

/** The message in the row's own form, or the sample when no row continues it. */
export function completeFromConversation(draft: unknown, conversation: unknown): string {
  const sample = normalizeMessage(draft);
  const start = foldForCompare(sample);
  const rows = rowsOf(conversation);
  if (!start || sample.length < 3) return sample;
  if (sample.length < SHORT) {
    const newest = rows.at(-1) ?? '';
    const body = rowBody(newest);
    const gain = body.length - sample.length;
    const continues = OWN_ROW.test(newest) && gain >= 1 && gain <= TYPED_WHILE_SENDING && foldForCompare(body).startsWith(start);
    return continues ? body : sample;
  }
  const newest = [rows.at(-1), rows.findLast((row) => OWN_ROW.test(row))].map((row = '') => rowBody(row));
  const sent = newest.find((body) => foldForCompare(body).startsWith(start));
  if (sent) return foldForCompare(sent) === start ? sample : sent; // an older, longer row is another message
  let longest = sample;
  for (const body of rows.map(rowBody)) if (body.length > longest.length && foldForCompare(body).startsWith(start)) longest = body;
  return longest;
}

/** What was said before the message: its own row is no context. */
export function withoutCurrentOutgoingMessage(conversation: unknown, message: unknown): string[] {
  const rows = rowsOf(conversation).slice(-10);
  const sent = foldForCompare(message);
  if (sent && foldForCompare(rowBody(rows.at(-1) ?? '')) === sent) rows.pop();
  return rows.slice(-8);
}

/** Another sender's name stays part of it. */
function rowBody(row: string): string {
  return row.replace(OWN_ROW, '').replace(CLOCK, '').trim();
}

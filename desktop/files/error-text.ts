/**
 * An error's text for the log. Error messages quote what they were reading, and that may be a person's words: all
 * between the first and the last quote mark goes, and all that follows a single one. So do a path's folders, one of
 * which bears the name of the person's account.
 */
export function errorText(error: unknown, most = 160): string {
  const text = messageOf(error).replace(/\s+/g, ' ').replace(FOLDERS, '…').trim();
  const marks = [...text.matchAll(QUOTE)].map((mark) => mark.index);
  const first = marks[0];
  if (first === undefined) return text.slice(0, most);
  const end = marks.length > 1 ? marks.at(-1)! + 1 : text.length;
  return `${text.slice(0, first)}…${text.slice(end)}`.slice(0, most);
}

/** An error's own words, for the person or for a rule that looks into them: never for the log. */
export const messageOf = (error: unknown): string => String((error instanceof Error ? error.message || error.name : error) ?? '');

const FOLDERS = /(?:[a-z]:|\\)\\(?:users\\[^\\]*(?:\\|$))?(?:[^\\:]*\\)*|\/(?:home|users)\/[^/\s]+\/?/gi;

/** An apostrophe inside a word is none. */
const QUOTE = /["`´“”„«»‹›‚]|(?<![\p{L}\p{N}])['‘’]|['‘’](?![\p{L}\p{N}])/gu;

/**
 * Text that leaves the computer says what is to be done, not who the people are: names, links, addresses and numbers
 * become placeholders such as `[PESSOA_1]`. The table that turns them back never leaves this process.
 */
import { isRecord } from '../files/is-record.ts';
import { escapar } from '../osterlo/palavras.ts';

type PlaceholderType = 'PESSOA' | 'LINK' | 'EMAIL' | 'TELEFONE';
interface Replacement {
  placeholder: string;
  value: string;
  type: PlaceholderType;
}
export interface RedactionResult {
  text: string;
  replacements: Replacement[];
  summary: Partial<Record<PlaceholderType, number>>;
}

const LONGEST = 4000;
const NAME_WORD = "\\p{Lu}[\\p{L}'’.-]{1,30}";
const PROPER_NAME = `${NAME_WORD}(?:\\s+(?:(?:da|de|do|das|des|dos|e)\\s+)?${NAME_WORD}){0,3}`;
const CUES = ['oi', 'olá', 'ola', 'com', 'para', 'pra', 'à', 'ao', 'da', 'do', 'falar\\s+com', 'mandar\\s+para', 'enviar\\s+para'];
const EITHER_CASE = CUES.map((cue) => `[${cue[0]!.toUpperCase()}${cue[0]}]${cue.slice(1)}`).join('|');

const IDENTIFIERS: [PlaceholderType, RegExp][] = [
  ['LINK', /\bhttps?:\/\/[^\s<>()]+/gi],
  ['LINK', /\bwww\.[^\s<>()]+/gi],
  ['EMAIL', /\b[a-z0-9._%+-]+@[a-z0-9.-]+\.[a-z]{2,}\b/gi],
  ['PESSOA', /(?<![a-zA-Z0-9_])@\p{L}[\p{L}\p{N}._-]{1,50}/gu],
  ['TELEFONE', /(?<![\p{L}\p{N}_])(?:\+?\d[\s().-]*){8,16}(?![\p{L}\p{N}_])/gu],
];
/** "para o Nuno", "Oi Lena"; a capitalised word alone may be a project. */
const AFTER_CUE = new RegExp(`(?<=(?<![\\p{L}\\p{N}])(?:${EITHER_CASE})\\s+(?:[ao]\\s+)?)${PROPER_NAME}`, 'gu');
/** "Teo vai revisar": the verb stays, so that the task can be seen to be somebody else's. */
const SUBJECT = new RegExp(`(?<=^|[.!?]\\s+)${PROPER_NAME}(?=\\s+(?:vai|irá|ficou|pode|deve)\\s)`, 'gu');
const PLACEHOLDERS = /(\[(?:PESSOA|LINK|EMAIL|TELEFONE)_\d+\])/;

export function redactForModel(value: unknown, { knownPeople = [] }: { knownPeople?: unknown[] } = {}): RedactionResult {
  const replacements: Replacement[] = [];
  const summary: RedactionResult['summary'] = {};
  const known = new Map<string, string>();

  function placeholderFor(type: PlaceholderType, match: string): string {
    const found = match.trim();
    const key = `${type} ${found.toLocaleLowerCase('pt-BR')}`;
    let placeholder = known.get(key);
    if (!placeholder) {
      summary[type] = (summary[type] ?? 0) + 1;
      placeholder = `[${type}_${summary[type]}]`;
      known.set(key, placeholder);
      replacements.push({ placeholder, value: found, type });
    }
    return placeholder;
  }

  let text = tidy(value).slice(0, LONGEST);
  for (const [type, pattern] of IDENTIFIERS) text = text.replace(pattern, (match) => placeholderFor(type, match));
  const people = new Set(knownPeople.map(tidy).filter((name) => name.length >= 2));
  for (const name of [...people].sort((a, b) => b.length - a.length)) {
    const whole = new RegExp(`(?<![\\p{L}\\p{N}])${escapar(name)}(?![\\p{L}\\p{N}])`, 'giu');
    // somebody may be called Link
    const pieces = text
      .split(PLACEHOLDERS)
      .map((piece, i) => (i % 2 ? piece : piece.replace(whole, (match) => placeholderFor('PESSOA', match))));
    text = pieces.join('');
  }
  for (const pattern of [AFTER_CUE, SUBJECT]) text = text.replace(pattern, (match) => placeholderFor('PESSOA', match));
  return { text, replacements, summary };
}

/** Models drop brackets and change case; a placeholder that isn't in the table stays. */
export function restoreFromModel(value: unknown, replacements: Partial<Replacement>[] = []): string {
  const bare = (placeholder: string) => placeholder.replace(/[[\]]/g, '').toUpperCase();
  const values = new Map(replacements.filter((r) => r?.placeholder).map((r) => [bare(r.placeholder!), r.value ?? '']));
  return String(value ?? '').replace(/\[?(?:PESSOA|LINK|EMAIL|TELEFONE)_\d+\]?/gi, (found) => values.get(bare(found)) ?? found);
}

const SHOWN = ['text', 'project', 'person', 'company', 'reason', 'why', 'message'];

export function restoreTaskFromModel<T>(task: T, replacements: Partial<Replacement>[] = []): T {
  if (!isRecord(task)) return task;
  const restore = ([field, value]: [string, unknown]) =>
    SHOWN.includes(field) && typeof value === 'string' ? [field, restoreFromModel(value, replacements)] : [field, value];
  return Object.fromEntries(Object.entries(task).map(restore)) as T;
}

/** The senders of the last visible rows, as chat and mail windows write them. */
const SENDER = [
  /^(?:\[[^\]]{1,60}\]\s*)?([^:]{2,80}):\s+\S/, // "Lena Prado: você pode?"
  /^([^,]{2,80}),\s*\d{1,2}:\d{2}\b/, // "Otto Reis, 10:42, posso sim"
  /^([^\d,]{2,80})\s+\d{1,2}:\d{2}\b/, // "Otto Reis 10:42 posso sim"
];

export function identityCandidatesFromContext(rows: unknown = []): string[] {
  const found = new Map<string, string>();
  for (const row of Array.isArray(rows) ? rows.slice(-4).map(tidy) : []) {
    const label = SENDER.map((shape) => shape.exec(row)?.[1]).find(Boolean) ?? '';
    const name = tidy(label.replace(/^\[[^\]]{1,60}\]\s*/, '').replace(/^\(\d+\)\s*/, ''));
    const key = name.toLowerCase();
    if (name && !/^(?:eu|você|voce|you|me)$/i.test(name) && !found.has(key)) found.set(key, name);
  }
  return [...found.values()];
}

function tidy(value: unknown): string {
  return String(value ?? '')
    .replace(/\s+/g, ' ')
    .trim();
}

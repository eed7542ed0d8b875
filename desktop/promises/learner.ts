/**
 * What the person's decisions teach: how often a word, a pair of words or a person came with a yes and with a no.
 * Its tables are keyed by people's words, so they have no prototype: "constructor" is a word like any other.
 */
import { capOldest } from '../day/learning.ts';
import { fold, tokens } from './text.ts';

/**
 * A label's own counts start at 1, those of a word or a person at 0.
 */
export interface Tally {
  positive: number;
  negative: number;
}
type Table<T> = Record<string, T>;
type Entry = Tally & { updatedAt: number };
export type Label = Tally & { tokens: Table<Entry> };
export interface LedgerLearner {
  labels: Table<Label>;
  relationships: Table<Entry>;
}
/** Was the message a promise? Was the promise kept? */
export type LabelName = 'creation' | 'completion';

export const MAX_LEARNER_TOKENS = 2000;
export const MAX_RELATIONSHIPS = 500;
/**
 * Only the first 30 tokens of a text weigh in a probability, though `learn` counts all that it
 * gets.
 */
const TOKENS_ASKED = 30;
const EXAMPLES_TO_KNOW_SOMEBODY = 4;

/** Over what is stored of one, if anything. */
export function newLearner(stored?: unknown): LedgerLearner {
  const { labels: storedLabels, relationships, ...others } = table<any>(stored);
  const labels = table<Label>({ creation: null, completion: null, ...table(storedLabels) });
  for (const name of Object.keys(labels)) labels[name] = newLabel(labels[name]);
  return { ...others, labels, relationships: table(relationships) };
}

function newLabel(stored?: unknown): Label {
  const label = table<any>(stored);
  return { positive: 1, negative: 1, ...label, tokens: table(label.tokens) };
}

export interface Lesson {
  label: LabelName;
  text: string;
  accepted: boolean;
  person: string;
}

export function learn(learner: LedgerLearner, { label: name, text, accepted, person }: Lesson, now: number) {
  const side = accepted ? 'positive' : 'negative';
  const label = labelOf(learner, name);
  label[side] = count(label[side]) + 1;
  for (const token of tokens(text)) tally(label.tokens, token, side, now);
  capOldest(label.tokens, MAX_LEARNER_TOKENS);
  const who = personKey(person);
  if (!who) return;
  tally(learner.relationships, who, side, now);
  capOldest(learner.relationships, MAX_RELATIONSHIPS);
}

/** The person took their word back. */
export function unlearn(learner: LedgerLearner, { label: name, text, accepted, person }: Lesson) {
  const side = accepted ? 'positive' : 'negative';
  const label = labelOf(learner, name);
  label[side] = Math.max(1, count(label[side]) - 1);
  for (const token of tokens(text)) forget(label.tokens, token, side);
  forget(learner.relationships, personKey(person), side);
}

/** 0.5 where nothing is known. */
export function learnedProbability(learner: LedgerLearner, name: LabelName, text: string, person = ''): number {
  const label = labelOf(learner, name);
  const [yes, no] = [count(label.positive), count(label.negative)];
  let odds = Math.log(yes / no);
  for (const token of tokens(text).slice(0, TOKENS_ASKED)) {
    const seen = label.tokens[token];
    // The added 1 and 2 keep an unseen word from giving ln 0. Such a word still shifts the odds
    // when the label's counts differ: at 4 and 1 it adds ln(3/6), against the commoner side.
    odds += Math.log((times(seen?.positive) + 1) / (yes + 2)) - Math.log((times(seen?.negative) + 1) / (no + 2));
  }
  const known = learner.relationships[personKey(person)];
  // A person counts only from four decisions on, and at about a third of full weight: 4 yes and 0
  // no add 0.35 × ln 5, about 0.56.
  if (known && known.positive + known.negative >= EXAMPLES_TO_KNOW_SOMEBODY) {
    odds += 0.35 * Math.log((known.positive + 1) / (known.negative + 1));
  }
  // The clamp keeps the result between about 0.0003 and 0.9997, so it never reaches certainty.
  return 1 / (1 + Math.exp(-Math.min(8, Math.max(-8, odds))));
}

export function examplesOf(learner: LedgerLearner, name: LabelName): number {
  const { positive, negative } = labelOf(learner, name);
  // Takes off the 1 that each side starts with, so a fresh label has 0 examples.
  return count(positive) + count(negative) - 2;
}

function labelOf(learner: LedgerLearner, name: LabelName): Label {
  learner.labels[name] ??= newLabel();
  return learner.labels[name];
}

/** Both sides start at 1. */
function count(stored: unknown): number {
  // Missing, zero or unreadable values become 1, which keeps the logarithm and the division in
  // `learnedProbability` finite.
  return Math.max(1, Number(stored) || 1);
}

function times(stored: unknown): number {
  return Number(stored) || 0;
}

function tally(entries: Table<Entry>, key: string, side: keyof Tally, now: number) {
  entries[key] ??= { positive: 0, negative: 0, updatedAt: now };
  const entry = entries[key];
  entry[side] = times(entry[side]) + 1;
  entry.updatedAt = now;
}

function forget(entries: Table<Entry>, key: string, side: keyof Tally) {
  const entry = entries[key];
  if (!entry) return;
  entry[side] = Math.max(0, times(entry[side]) - 1);
  // An entry with nothing left is removed, so it takes no room under the cap.
  if (!times(entry.positive) && !times(entry.negative)) delete entries[key];
}

function personKey(person: string): string {
  // Names that agree in their first 100 folded characters share one entry; an empty key means
  // nobody, and `learn` stores nothing for it.
  return fold(person).slice(0, 100);
}

function table<T>(stored: unknown): Table<T> {
  // Arrays and plain values give an empty table; null passes the type test, but Object.assign
  // ignores it.
  return Object.assign(Object.create(null), typeof stored === 'object' && !Array.isArray(stored) ? stored : {});
}

/** Which open commitment a message speaks of. */
import type { Commitment } from '../contract.ts';
import { fold, tokens } from './text.ts';

const SAME_PERSON = 0.55;

export interface Match {
  commitment: Commitment;
  score: number;
}

export function tokenSimilarity(a: unknown, b: unknown): number {
  return sharedPart(tokens(a), tokens(b));
}

/** Of the open commitments; of equal scores the earlier one. */
export function findBestMatch(open: Commitment[], text: string, person?: string, suggestedId?: string): Match | null {
  const suggested = suggestedId && open.find((c) => c.id === suggestedId);
  if (suggested) return { commitment: suggested, score: 1 };
  const [said, who] = [tokens(text), fold(person)];
  let best: Match | null = null;
  for (const commitment of open) {
    const promised = tokens([commitment.text, commitment.action, commitment.object].join(' '));
    const score = sharedPart(said, promised) + (who && who === fold(commitment.person) ? SAME_PERSON : 0);
    if (!best || score > best.score) best = { commitment, score };
  }
  return best;
}

function sharedPart(a: string[], b: string[]): number {
  if (!a.length || !b.length) return 0;
  const known = new Set(b);
  return a.filter((token) => known.has(token)).length / Math.max(a.length, b.length);
}

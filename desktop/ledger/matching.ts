/** Which open commitment a message speaks of. */
import type { Commitment } from '../contract.ts';
import { fold, tokens } from './text.ts';

/**
 * Added on top of the word overlap, so a score can pass 1: overlap 0.5 with the same person gives
 * 1.05. A matching person alone scores 0.55 and beats an overlap of half the words.
 */
const SAME_PERSON = 0.55;

export interface Match {
  commitment: Commitment;
  score: number;
}

export function tokenSimilarity(a: unknown, b: unknown): number {
  return sharedPart(new Set(tokens(a)), tokens(b));
}

/** Of the open commitments; of equal scores the earlier one. */
export function findBestMatch(open: Commitment[], text: string, person?: string, suggestedId?: string): Match | null {
  const suggested = suggestedId && open.find((c) => c.id === suggestedId);
  // An id that is no longer among the open ones falls through to the comparison by words.
  if (suggested) return { commitment: suggested, score: 1 };
  const [said, who] = [new Set(tokens(text)), fold(person)];
  let best: Match | null = null;
  for (const commitment of open) {
    const promised = tokens([commitment.text, commitment.action, commitment.object].join(' '));
    const score = sharedPart(said, promised) + (who && who === fold(commitment.person) ? SAME_PERSON : 0);
    // The first commitment is taken even at score 0, so null comes back only for an empty list;
    // callers must judge the score themselves.
    if (!best || score > best.score) best = { commitment, score };
  }
  return best;
}

function sharedPart(a: Set<string>, b: string[]): number {
  // Dividing by the longer side keeps a short text from matching fully: 2 shared of 4 and 3 tokens
  // give 0.5. The 1 avoids 0/0 when both are empty.
  return b.filter((token) => a.has(token)).length / Math.max(a.size, b.length, 1);
}

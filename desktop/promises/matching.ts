/** Which open commitment a message speaks of. */
import type { Commitment } from '../bridge/records/promises.ts';
import { fold, tokens } from './text.ts';

const SAME_PERSON = 0.55;

interface Match {
  commitment: Commitment;
  score: number;
}

export function tokenSimilarity(a: unknown, b: unknown): number {
  return sharedPart(new Set(tokens(a)), tokens(b));
}

/** Of the open commitments; of equal scores the earlier one. */
export function findBestMatch(open: Commitment[], text: string, person?: string, suggestedId?: string): Match | null {
  const suggested = suggestedId && open.find((c) => c.id === suggestedId);
  if (suggested) return { commitment: suggested, score: 1 };
  const [said, who] = [new Set(tokens(text)), fold(person)];
  let best: Match | null = null;
  for (const commitment of open) {
    const score = sharedPart(said, tokensOf(commitment)) + (who && who === fold(commitment.person) ? SAME_PERSON : 0);
    if (!best || score > best.score) best = { commitment, score };
  }
  return best;
}

/** Taken apart once for as long as its words stay: hundreds are compared with each message. */
const takenApart = new WeakMap<Commitment, { words: string; tokens: string[] }>();
function tokensOf(commitment: Commitment): string[] {
  const words = [commitment.text, commitment.action, commitment.object].join(' ');
  const known = takenApart.get(commitment);
  if (known?.words === words) return known.tokens;
  const found = tokens(words);
  takenApart.set(commitment, { words, tokens: found });
  return found;
}

function sharedPart(a: Set<string>, b: string[]): number {
  return b.filter((token) => a.has(token)).length / Math.max(a.size, b.length, 1);
}

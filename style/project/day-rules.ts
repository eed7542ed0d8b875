/** How the later draft chooses the one next step. */
import type { Block, OwnStep, Reason, Urgency } from './data.ts';

export const URANK: Record<Urgency, number> = { calm: 0, settled: 1, stirring: 2, charged: 3, imminent: 4 };
const BONUS: Record<Reason, number> = { closest: 2.2, deadline: 2, stalled: 1.4, unblocks: 1.1, deep: 0.2, waiting: -1 };

export const blockOf = (now: Date): Block => (now.getHours() < 12 ? 'morning' : now.getHours() < 18 ? 'afternoon' : 'evening');

const score = (step: OwnStep, block: Block) => (URANK[step.urgency] ?? 0) + (BONUS[step.reason] ?? 0) + (step.block === block ? 1.4 : 0);

/** What was pushed away comes back once nothing else is left. */
export function pickStep<Step extends OwnStep>(live: readonly Step[], skipped: readonly string[], block: Block): Step | undefined {
  const fresh = live.filter((step) => !skipped.includes(step.id));
  return [...(fresh.length ? fresh : live)].sort((a, b) => score(b, block) - score(a, block))[0];
}

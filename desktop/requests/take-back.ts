/** The verdict on a promise changes the day and the ledger. It can be taken back whole until either has changed again. */
import type { VerdictToken } from '../bridge/records/day.ts';
import { become } from '../day/state.ts';
import { both } from '../files/kept-state.ts';
import { toText } from '../files/safe-json.ts';
import { newLearner } from '../promises/learner.ts';
import type { Context } from './context.ts';

/**
 * Holds the day and the ledger as texts from before and after the latest verdict, in memory only.
 * The caller takes a `picture`, makes its changes and passes that picture to `remember`; `undo`
 * puts it back if both states still read as they did then.
 */
interface Picture {
  day: string;
  ledger: string;
}

export function createTakeBack({ day, ledger }: Pick<Context, 'day' | 'ledger'>) {
  let last: { number: number; before: Picture; after: Picture } | undefined;
  const picture = (): Picture => ({ day: toText(day.kept.state), ledger: toText(ledger.kept.state) });

  return {
    picture,
    remember(before: Picture): VerdictToken {
      // The number grows with each verdict, so the token of an earlier one no longer matches.
      last = { number: (last?.number ?? 0) + 1, before, after: picture() };
      return { kind: 'verdict', number: last.number };
    },
    undo({ number }: VerdictToken): boolean {
      const now = picture();
      if (last?.number !== number || now.day !== last.after.day || now.ledger !== last.after.ledger) return false;
      const before = { day: JSON.parse(last.before.day), ledger: JSON.parse(last.before.ledger) };
      const undone = both(day, ledger, () => {
        day.kept.change((state) => become(state, before.day));
        // The state object stays the same and is filled anew. The learner comes out of JSON as
        // plain data, so `newLearner` has to build it again.
        ledger.kept.change((state) => Object.assign(state, before.ledger, { learner: newLearner(before.ledger.learner) }));
        return true;
      });
      return undone ?? false;
    },
  };
}

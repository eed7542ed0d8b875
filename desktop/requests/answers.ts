/** The frame that all changing requests share: what they answer with, what is counted. */
import type { InboxToken } from '../bridge/records/day.ts';
import type { RendererData } from '../bridge/records/page.ts';
import { TODAY_CAP } from '../day/state.ts';
import type { Context } from './context.ts';

type DataRecord = () => RendererData;

export const createAnswers = (data: DataRecord) => ({
  /** With the record as it is after the change. */
  saved: <Extras extends object>(extras?: Extras) => ({ ok: true as const, ...(extras as Extras), data: data() }),
  /** The record shows the day as it was: the page had drawn the change already. */
  refused: (error: string) => ({ ok: false as const, error, data: data() }),
  failed: (error: string) => ({ ok: false as const, error }),
});
export type Answers = ReturnType<typeof createAnswers>;

type TurnedAwayFrom = 'guardadas' | 'revisao da manha' | 'entrada' | 'radar';

/** The cap turned something away. */
export function noteTodayFull({ day, count, log }: Context, onde: TurnedAwayFrom) {
  count('today_capped');
  log('hoje cheio', { onde, carga: day.todayLoadNow(), teto: TODAY_CAP });
}

export function countInboxDecision(c: Context, token: InboxToken, where: TurnedAwayFrom) {
  if (token.capped) noteTodayFull(c, where);
  else c.count(`inbox_${token.landed}`);
}

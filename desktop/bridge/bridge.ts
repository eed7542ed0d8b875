/** The only road between the page and the main process. Each host brings the transport underneath. */

import { BRAIN, type Brain, type Operation, PET, type PetAPI } from './brain.ts';
import { makeData } from './make-data.ts';

export interface Transport {
  ask(name: string, args: unknown[]): Promise<any>;
  tell(name: string, args: unknown[]): void;
  hear(name: string, f: (value: any) => void): () => void;
}
export interface Bridge {
  brain: Brain;
  petAPI: PetAPI;
}

export function createBridge(transport: Transport, reload = () => location.reload()): Bridge {
  const operation = (o: Operation) => {
    if (o.kind === 'ask') return async (...given: unknown[]) => forPage(o.name, await transport.ask(o.name, args(o, given)));
    if (o.kind === 'tell') return (...given: unknown[]) => transport.tell(o.name, args(o, given));
    if (o.kind === 'hear') return (f: (...value: unknown[]) => void) => transport.hear(o.name, (value) => f(...o.send(value)));
    return () => reload();
  };
  const all = (table: Record<string, Operation>) => Object.fromEntries(Object.entries(table).map(([method, o]) => [method, operation(o)]));
  return { brain: all(BRAIN) as unknown as Brain, petAPI: all(PET) as unknown as PetAPI };
}

/** The globals that the page finds before its first script runs. */
export const pageGlobals = (bridge: Bridge, record: unknown) => ({
  ZALMIR_DATA: makeData(record as object),
  brain: bridge.brain,
  pywebview: { api: { fit() {} } },
  petAPI: bridge.petAPI,
});

/** A missing argument at the end isn't sent, so that it is missing on the other side too, whatever the transport. */
function args(o: Operation, given: unknown[]) {
  const sent = o.send(...given);
  return sent.slice(0, sent.findLastIndex((value) => value !== undefined) + 1);
}

/** Data records turn into what the page draws from; everything else passes as it came. */
function forPage(name: string, answer: any) {
  if (name === 'get-data') return makeData(answer);
  return answer?.data ? { ...answer, data: makeData(answer.data) } : answer;
}

/** The page over the program's own handlers and stores, in a temporary folder. */
import type { RequestHandlers } from '../../desktop/requests/index.ts';
import { createWorld, type World, type WorldOptions } from '../desktop/requests/world.ts';
import type { Host } from './panel.ts';

export interface RealDay {
  world: World;
  host: Host;
  /** What the page asked for, in order. */
  asked: [string, ...unknown[]][];
  /** Stands in for a request, as when something breaks on the way; null brings the real one back. */
  instead(name: keyof RequestHandlers, answer: ((...args: any[]) => unknown) | null): void;
}

export function realDay(options: WorldOptions = {}): RealDay {
  let push = (_name: string, _value?: unknown): void => {};
  const world = createWorld({ ...options, app: { push: (name: string, value?: unknown) => push(name, value), ...options.app } as never });
  const stand = new Map<string, (...args: any[]) => unknown>();
  const asked: RealDay['asked'] = [];
  const answer = (name: string, args: unknown[]) => {
    asked.push([name, ...args]);
    const real = (world.ask as unknown as Record<string, ((...args: unknown[]) => unknown) | undefined>)[name];
    return (stand.get(name) ?? real)?.(...args);
  };
  return {
    world,
    asked,
    instead: (name, f) => void (f ? stand.set(name, f) : stand.delete(name)),
    host: {
      record: () => world.ask['get-data']() as never,
      ask: answer,
      tell: answer,
      pushes: (f) => {
        push = f;
      },
    },
  };
}

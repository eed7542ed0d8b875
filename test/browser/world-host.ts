/** The page over the program's real handlers and stores, in a temporary folder. */
import type { RendererData } from '../../desktop/contract.ts';
import { createWorld, type WorldOptions } from '../desktop/requests/world.ts';
import { type Host, openPanel, type PanelOptions } from './panel.ts';

export function openWorld({ now = '2026-03-10T10:00', ...options }: WorldOptions = {}) {
  let push: (name: string, value?: unknown) => void = () => {};
  const world = createWorld({ ...options, now, app: { push: (name, ...value) => push(name, value[0]), ...options.app } });
  const handlers = world.ask as unknown as Record<string, ((...args: unknown[]) => unknown) | undefined>;
  const host: Host = {
    record: () => world.ask['get-data']() as RendererData,
    ask: (name, args) => handlers[name]?.(...args) ?? null,
    tell: (name, args) => void handlers[name]?.(...args),
    pushes: (road) => {
      push = road;
    },
  };
  /** The pixel pet, because the 3D one makes a test wait for pictures that it doesn't look at. */
  const open = (more: Omit<PanelOptions, 'host'> = {}) => openPanel({ pixel: true, now: new Date(now), ...more, host });
  return { world, open };
}

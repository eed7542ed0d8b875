import { type App, createApp, readStart } from '../../../desktop/app/app.ts';
import { RecordingShell } from '../../../desktop/shell/recording.ts';

/** The program's shared record over a recording host, with what it logged, counted and saved. */
export function testApp({
  args = [] as string[],
  env = {} as Record<string, string>,
  platform = 'win32',
  settings = {} as Record<string, any>,
} = {}) {
  const shell = new RecordingShell();
  const logged: unknown[][] = [];
  const counted: Record<string, number> = {};
  const kept = { settings, failing: false };
  const app: App = createApp(readStart(args, env, platform), shell, {
    log: (...parts) => void logged.push(parts),
    count(name, by = 1) {
      counted[name] = (counted[name] ?? 0) + by;
    },
    settings: {
      read: () => structuredClone(kept.settings),
      write(next) {
        if (kept.failing) throw new Error('disk full');
        kept.settings = next;
      },
    },
  });
  return { app, shell, logged, counted, kept };
}

/** The real handlers over the real stores, in a temporary folder and at a fixed time. */
import { mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { CapturedTask } from '../../../desktop/bridge/records/day.ts';
import { createModelKey } from '../../../desktop/cloud/model-key.ts';
import { createTaskStore } from '../../../desktop/day/task-store.ts';
import { createSettingsFile } from '../../../desktop/files/settings-file.ts';
import { createLedger } from '../../../desktop/promises/ledger.ts';
import { type Context, createRequests, withoutServices } from '../../../desktop/requests/index.ts';
import type { Services } from '../../../desktop/requests/services.ts';
import { setLang } from '../../../panel/i18n.ts';

/**
 * Folders made by newFolder and not yet removed. A folder passed in by a test isn't added again.
 */
const folders: string[] = [];
/**
 * Meant for afterEach. The language is shared by the whole module, so it is put back to 'pt',
 * which the expected messages are written in. splice empties the list, so a second call finds
 * nothing; force lets it pass over a folder that a test has removed itself.
 */
export function tidyUp() {
  setLang('pt');
  for (const folder of folders.splice(0)) rmSync(folder, { recursive: true, force: true });
}

export interface WorldOptions {
  services?: Partial<Services>;
  app?: Partial<Context['app']>;
  post?: Context['post'];
  folder?: string; // of a world before this one: the program starts again
  now?: string;
}
export type World = ReturnType<typeof createWorld>;

/**
 * The default folder is made only when none is given; with an old one the stores open the files
 * already there. A time without a zone is read as local time.
 */
export function createWorld({ services, app, post, folder = newFolder(), now = '2026-03-10T10:00' }: WorldOptions = {}) {
  let time = new Date(now).getTime();
  // Both stores and the context read the time through this function, so goTo moves them together.
  // Real timers are not affected.
  const clock = () => time;
  const files = { day: join(folder, 'brivane.json'), ledger: join(folder, 'commitments.json'), settings: join(folder, 'settings.json') };
  const day = createTaskStore({ file: files.day, clock });
  const ledger = createLedger({ file: files.ledger, clock });
  const settings = createSettingsFile(files.settings);
  const counts: Record<string, number> = {};
  const logs: unknown[][] = [];
  const done: unknown[][] = []; // what was asked of the program around the handlers, in order
  const note =
    (what: string) =>
    (...args: unknown[]) => {
      done.push([what, ...args]);
    };

  // Later entries win. A given service replaces the default as a whole, while day, ledger and
  // settings are always the ones made above. In app, by contrast, single fields can be replaced.
  const context: Context = {
    ...withoutServices,
    ...services,
    day,
    ledger,
    settings: { ...settings, read: settings.readSettingsFile, write: settings.writeSettingsFile },
    count: (name, by = 1) => {
      counts[name] = (counts[name] ?? 0) + by;
    },
    log: (...parts) => {
      logs.push(parts);
    },
    clock,
    health: () => [],
    post: post ?? (async () => ({ status: 200, text: '' })),
    shell: {
      openExternal: async (address) => note('open')(address),
      // Only the world's own folder can be opened; another path answers false.
      openFolder: async (path) => path === folder,
    },
    app: {
      version: '1.2.3',
      platform: 'linux',
      installed: true,
      shot: false,
      dataFolder: folder,
      inboxAutoParked: 0,
      update: { ready: false, version: '' },
      captureShortcut: 'Ctrl+Alt+S',
      petLayout: () => ({ horizontal: 'left', vertical: 'above' }),
      anonId: () => 'anon',
      hasCalendarHelp: () => false,
      languages: () => ['pt-BR'],
      modelKey: createModelKey(folder, {}),
      startAtLogin: note('login'),
      push: note('push'),
      refreshTray: note('tray'),
      reloadPage: note('reload'),
      ...app,
    },
  };

  // Returns the id of the new task. The text should not be empty, because the first added task is
  // taken for granted.
  function add(text: string, more: Partial<CapturedTask> = {}, to: 'today' | 'inbox' = 'today'): string {
    return day.addTasksDetailed([{ text, ...more }], { to, origin: 'commitment-radar' })![0]!.id;
  }

  return {
    ask: createRequests(context),
    context,
    day,
    ledger,
    settings,
    counts,
    logs,
    done,
    folder,
    add,
    /** A task that the radar found in a message to Teodora, with its promise. */
    promise(text: string, to: 'today' | 'inbox' = 'inbox') {
      // The task comes first, since the promise is tied to its id.
      const id = add(text, {}, to);
      const about = { evidence: text, person: 'Teodora', origin: 'commitment-radar' };
      return { id, promiseId: ledger.createFromTask({ id, text } as any, about)!.id };
    },
    promiseOf: (taskId: string) => ledger.snapshot().commitments.find((one) => one.taskId === taskId),
    tasks: () => day.getTasks().map((task) => task.text),
    // Reads the file afresh, past what the store holds in memory. It throws if nothing has been
    // saved yet.
    onDisk: (store: keyof typeof files) => JSON.parse(readFileSync(files[store], 'utf8')),
    /** The next save of this file fails, as on a full disk. */
    breakNextSave: (store: keyof typeof files) => symlinkSync('/dev/full', `${files[store]}.tmp`),
    goTo(when: string) {
      time = new Date(when).getTime();
    },
  };
}

/**
 * mkdtempSync adds a random ending, so worlds made side by side don't share files.
 */
function newFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), 'requests-'));
  folders.push(folder);
  return folder;
}

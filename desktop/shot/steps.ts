/** What a scripted run does to the page: each step is a click, a key, a notice or a reading, as a person's use makes them. */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { App } from '../app/app.ts';
import type { Point } from '../bridge/records/page.ts';
import type { TaskStore } from '../day/task-store.ts';
import type { Bounds, MenuItem, ShellWindow } from '../shell/shell.ts';
import { SECOND } from '../time/durations.ts';

export interface ShotOptions {
  day: TaskStore;
  counts: { flush(): unknown; file: string };
  tray: () => MenuItem[];
  /** Where the pictures go. */
  folder: string;
  print?: (...parts: unknown[]) => void;
}

/** No cursor is near. */
export const FAR: Point = { x: -3000, y: -3000 };

const DRAWN_WITHIN = 10 * SECOND;
const AREA = '.panel-body [data-label]'; // in the list of "Ajustes"

export function createSteps(app: App, { day, counts, tray, folder, print = console.log }: ShotOptions) {
  /** A view may have made the window anew. */
  function current(): ShellWindow {
    if (!app.win) throw new Error('there is no window');
    return app.win;
  }
  const wait = (ms: number) => new Promise<void>((done) => setTimeout(done, ms));

  /** Runs a function inside the page; it sees only its arguments. */
  function page<A extends unknown[], R>(f: (...args: A) => R, ...args: A): Promise<Awaited<R>> {
    return current().run(`(${f})(...${JSON.stringify(args)})`);
  }

  /** Clicks the first element whose text holds `text`; answers whether there was one. */
  const clickIfThere = (selector: string, text = '') =>
    page(
      (selector, text) => {
        const found = [...document.querySelectorAll<HTMLElement>(selector)].find((e) => (e.textContent ?? '').includes(text));
        found?.click();
        return !!found;
      },
      selector,
      text,
    );
  /** What a slow machine still draws is waited for. */
  async function until(holds: () => Promise<unknown>, message: string) {
    for (const end = Date.now() + DRAWN_WITHIN; !(await holds()); await wait(50)) if (Date.now() > end) throw new Error(message);
  }
  /** A view goes no further without what it wants to click. */
  const click = (selector: string, text = '') =>
    until(() => clickIfThere(selector, text), `there is no ${selector}${text && ` with "${text}"`} to click`);
  const count = (selector: string) => page((selector) => document.querySelectorAll(selector).length, selector);
  const texts = (selector: string) =>
    page((selector) => [...document.querySelectorAll(selector)].map((e) => (e.textContent ?? '').trim()), selector);

  /** The element's place in the window, grown by a margin on each side. */
  const around = (selector: string, margin = 0): Promise<Bounds> =>
    page(
      (selector, margin) => {
        const r = document.querySelector(selector)!.getBoundingClientRect();
        return {
          x: Math.max(0, Math.round(r.x) - margin),
          y: Math.max(0, Math.round(r.y) - margin),
          width: Math.round(r.width) + 2 * margin,
          height: Math.round(r.height) + 2 * margin,
        };
      },
      selector,
      margin,
    );

  const rightClick = (selector: string, x: number, y: number) =>
    page(
      (selector, x, y) => {
        const element = document.querySelector(selector)!;
        const { left, top } = element.getBoundingClientRect();
        element.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX: left + x, clientY: top + y }));
      },
      selector,
      x,
      y,
    );

  /** The list of areas; from an open area, the gear leads to "Hoje" first. */
  async function openSettings() {
    for (let clicks = 0; clicks < 2 && !(await count(AREA)); clicks++) {
      await click('.modes .gear');
      await wait(160);
    }
  }
  const panelOpen = async () => (await count('.panel')) > 0;
  const clickPet = () => click('.pet-hit');

  async function picture(name: string, area?: Bounds, into = folder) {
    const png = await current().capture(area);
    mkdirSync(into, { recursive: true });
    writeFileSync(join(into, `${name}.png`), png);
  }

  return {
    app,
    day,
    counts,
    tray,
    get window() {
      return current();
    },
    print,
    wait,
    until,
    page,
    click,
    clickIfThere,
    rightClick,
    count,
    texts,
    around,
    picture,
    clickPet,
    panelOpen,
    async openPanel() {
      if (!(await panelOpen())) await clickPet();
    },
    closePanel: () => click('.modes .x'),
    tab: (name: string) => click('.modes button', name),
    openSettings,
    openArea: (label: string) => click(`${AREA}[data-label="${label}"]`),
    async openAppearance() {
      await openSettings();
      await click(`${AREA}[data-label="Aparência"]`);
    },
    choosePet: (name: string) => click('.panel-body button', name),
    choosePixel: () => click('.panel-body button', 'Pixel'),
    skipTour: () => clickIfThere('.tour-bubble:not(.health-bubble) .tour-skip'),
    /** Out of the person's sight, where they want it so. */
    stepAside() {
      if (app.env.PEVANTO_SHOT_OFFSCREEN === '1') current().setBounds({ ...current().getBounds(), x: -4000, y: -4000 });
    },
    dataChanged: () => app.push('data-changed'),
    cursor: (at: Point) => app.push('pet-cursor', at),
    taskDone: (detail: { count: number; reward?: number; dayDone?: boolean }) =>
      page((detail) => void dispatchEvent(new CustomEvent('z64done', { detail })), detail),
    petState: (detail: { mood?: string; phase?: number; night?: boolean }) =>
      page((detail) => void dispatchEvent(new CustomEvent('pet-test', { detail })), detail),
    /** Adds tasks to today as a person does; answers their ids. */
    addTasks(texts: string[], importance: Record<number, number> = {}): string[] {
      const tasks = texts.map((text, i) => ({ text, importance: importance[i] ?? 3 }));
      return (day.addTasksDetailed(tasks, { origin: 'manual' }) ?? []).map((added) => added.id);
    },
    check(holds: unknown, message: string) {
      if (!holds) throw new Error(message);
    },
  };
}
export type Steps = ReturnType<typeof createSteps>;
export type View = (s: Steps) => Promise<unknown>;

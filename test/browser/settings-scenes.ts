/** Every area of "Ajustes", whole and in its window. */
import type { SettingsSnapshot } from '../../desktop/bridge/records/settings.ts';
import type { PanelPage } from './panel.ts';
import { DAY, type Scene } from './scenes.ts';

/**
 * The catalog in FULL lowercases these labels into ids, so 'YouTube' becomes 'youtube'. The chosen
 * sites in FULL are written in that same lowercase form, and a renamed label must be followed
 * there.
 */
const SITES = ['YouTube', 'Instagram', 'TikTok', 'Reddit', 'X', 'Facebook', 'Twitch', 'Netflix', 'Pinterest', 'LinkedIn'];

/** Everything that a copy of the program can have. */
export const FULL: SettingsSnapshot = {
  hasKey: false,
  calendars: [{ id: 'cal1', url: 'https://exemplo.com/agenda/basic.ics', label: 'Família', tint: '#4fb0a6', enabled: true }],
  accounts: [
    { id: 'a1', provider: 'google', email: 'joana@estudio.com.br', label: 'joana@estudio.com.br', tint: '#9a78c8', enabled: true },
  ],
  oauthAvailable: { google: true, microsoft: true },
  shareData: false,
  usageCounts: true,
  captureConsent: false,
  radarConsent: true,
  radarAnyApp: false,
  radarAnyAppAvailable: true,
  radarAvailable: true,
  focusGuardConsent: true,
  focusGuardAvailable: true,
  focusGuardSites: ['youtube', 'instagram', 'tiktok', 'reddit', 'x', 'facebook'],
  focusGuardMinutes: 30,
  focusGuardCatalog: SITES.map((label) => ({ id: label.toLowerCase(), label })),
  planningMode: 'passive',
  taskLearning: { durationCorrections: 7, orderCorrections: 3 },
  openAtLogin: true,
  anonId: 'k3v9x2ma41',
  platform: 'win32',
  shortcuts: { capture: 'Ctrl+Alt+S' },
  calendarHelpVideo: false,
};
/** A clone on Linux, with nothing set up. */
const BARE: SettingsSnapshot = {
  ...FULL,
  calendars: [],
  accounts: [],
  oauthAvailable: { google: false, microsoft: false },
  radarAvailable: false,
  focusGuardAvailable: false,
  taskLearning: { durationCorrections: 0, orderCorrections: 0 },
  platform: 'linux',
  shortcuts: { capture: '' },
};

/**
 * Each number is the one-based place of the area's button in the `.areas` list, as nth-child
 * counts it. An area moved or inserted in the menu shifts the numbers after it, and scenes would
 * then open the wrong one.
 */
const AREAS = { aparencia: 1, calendario: 2, privacidade: 3, novidades: 4, ajuda: 5, feedback: 6 };
export type AreaName = keyof typeof AREAS;
/**
 * The count is read at once, without waiting. The gear is pressed only when the list of areas is
 * not there yet, so this also works with the settings already open.
 */
export async function openArea(page: PanelPage, name: AreaName) {
  if (!(await page.locator('.areas').count())) await page.click('.gear');
  await page.click(`.areas li:nth-child(${AREAS[name]}) button`);
}

/**
 * The order of the spreads decides what a scene can change. `record` and `storage` stand before
 * `...more`, so a scene replaces them whole; `answers` are merged one by one, so a scene that
 * refuses 'save-settings' keeps the other two. The voice model counts as ready only for the very
 * object FULL: a spread copy of it would show the model as not ready.
 */
const area = (name: AreaName, snapshot: SettingsSnapshot, more: Partial<Scene> = {}): Scene => ({
  record: { ...DAY, appVersion: '0.1.0' },
  storage: { 'zalmir.lastVersion': '0.1.0' },
  ...more,
  answers: {
    'get-settings': () => snapshot,
    'save-settings': () => ({ ok: true, events: 14 }),
    'voice-status': () => ({ supported: true, modelReady: snapshot === FULL, modelBytes: 488e6, downloading: null, transcribing: false }),
    ...more.answers,
  },
  // The area is opened first, so a scene's own steps can assume that its controls are on the page.
  async steps(page) {
    await openArea(page, name);
    await more.steps?.(page);
  },
});
/**
 * The window gets the height the area needs to show in one picture. When an area grows, its number
 * has to grow too.
 */
const whole = (name: AreaName, snapshot: SettingsSnapshot, height: number, steps?: Scene['steps']) =>
  area(name, snapshot, {
    size: { width: 430, height },
    async steps(page) {
      // 4000px is more than the tallest window used here, 3150, so the window and not the panel
      // sets the limit. It is set before the scene's own steps, which then act on the tall layout.
      await page.addStyleTag({ content: ':root { --panel-height: 4000px }' });
      await steps?.(page);
    },
  });
/**
 * The id is that of the account in FULL, which ties the problem to an account that is listed.
 */
const issue = {
  id: 'a1',
  provider: 'google',
  label: 'joana@estudio.com.br',
  fix: 'reconnect',
  text: 'Reconecte a conta para as reuniões voltarem.',
};

export const SETTINGS: Record<string, Scene> = {
  'ajustes-aparencia': area('aparencia', FULL),
  'ajustes-aparencia-inteira': whole('aparencia', FULL, 2000),
  'ajustes-cor-fixa': area('aparencia', FULL, {
    async steps(page) {
      // Playwright's `nth=0` counts from zero and CSS `nth-child(4)` from one: the first input,
      // then the fourth swatch.
      await page.click('.box input >> nth=0');
      await page.click('.swatches button:nth-child(4)');
    },
  }),
  'ajustes-recusa': area('aparencia', FULL, {
    answers: { 'save-settings': () => ({ ok: false, error: 'não consegui gravar settings.json' }) },
    // The last box is used here and the first one in the next scene, so the refusal is seen from
    // either end of an area.
    steps: (page) => page.locator('.box input').last().click(),
  }),
  'ajustes-recusa-no-alto': area('privacidade', FULL, {
    answers: { 'save-settings': () => ({ ok: false, error: 'não consegui gravar settings.json' }) },
    steps: (page) => page.click('.box input >> nth=0'),
  }),
  'ajustes-calendario-inteiro': {
    ...whole('calendario', FULL, 1250, async (page) => {
      await page.click('.fold');
      // `.ical + .row` is the row directly after the calendar field, so accent buttons elsewhere
      // in the area are left alone.
      await page.click('.ical + .row .accent');
    }),
    record: { ...DAY, calendarIssues: [issue as never] },
  },
  'ajustes-calendario-salvo': area('calendario', FULL, {
    async steps(page) {
      await page.click('.fold');
      await page.click('.ical + .row .accent');
    },
  }),
  'ajustes-calendario-vazio': whole('calendario', BARE, 1350, async (page) => {
    await page.click('.fold');
    // `~` matches later siblings of the fold, and `page.click` takes the first match when there
    // are several.
    await page.click('.fold ~ .link');
    await page.click('.row .btn:first-child');
  }),
  'ajustes-privacidade-inteira': whole('privacidade', FULL, 3150),
  'ajustes-privacidade-simples': whole('privacidade', BARE, 1700, (page) => page.click('.learned button')),
  'ajustes-novidades': area('novidades', FULL),
  'ajustes-ajuda': area('ajuda', FULL),
  'ajustes-feedback': area('feedback', FULL, {
    answers: { 'send-feedback': () => ({ ok: true }) },
    async steps(page) {
      await page.fill('textarea', 'O anel do pet me ajudou muito.');
      await page.click('.accent');
    },
  }),
};

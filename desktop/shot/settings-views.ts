/** "Ajustes" and the compact panel. Some views only bring their screen up for the picture. */
import { tmpdir } from 'node:os';
import { tr } from '../../panel/i18n.ts';
import { readSettingsFile } from '../files/settings-file.ts';
import type { Steps, View } from './steps.ts';

/**
 * Views that drive the settings screens through the steps object and leave them ready for a
 * picture. The short entries mostly navigate: they open an area, pick a pet or the light look, or
 * scroll a part into the middle. focusSettings, revamp and update also test: they gather readings
 * into a record, print it, then check it, so a failed run still shows what it saw. Clicks made
 * with s.click retry until their element exists, but counts, texts and scrolling act at once,
 * which is why fixed waits stand before them.
 */
export const SETTINGS_VIEWS: Record<string, View> = {
  appearance: (s) => s.openAppearance(),
  async 'appearance-light'(s) {
    await s.openAppearance();
    await light(s);
  },
  luna: appearanceOfLuna,
  async 'luna-light'(s) {
    await appearanceOfLuna(s);
    await light(s);
  },
  async planning(s) {
    await s.openAppearance();
    // toMiddle doesn't retry: without this pause, an area still being drawn would simply stay
    // unscrolled, with no error.
    await s.wait(200);
    await toMiddle(s, '.day-start');
  },
  help: (s) => s.click('.modes .find'),
  calendar: (s) => area(s, 'Calendário', 200),
  release: (s) => area(s, 'Novidades', 200),
  async 'radar-any'(s) {
    await area(s, 'Privacidade', 200);
    await s.wait(200);
    await toMiddle(s, '.inner .box');
  },
  'focus-settings': focusSettings,
  revamp,
  update,
};

async function appearanceOfLuna(s: Steps) {
  await s.openAppearance();
  await s.wait(200);
  await s.choosePet('Luna');
}
async function light(s: Steps) {
  await s.wait(200);
  // The first try looks once and doesn't wait, so the pause above matters: if the Portuguese
  // button were drawn late, the run would look for "Light" for ten seconds and then throw.
  (await s.clickIfThere('.panel-body button', 'Claro')) || (await s.click('.panel-body button', 'Light'));
}
/**
 * The name must equal the area's data-label exactly, accents included, since openArea puts it into
 * an attribute selector.
 */
async function area(s: Steps, name: string, wait: number) {
  await s.openSettings();
  await s.wait(wait);
  await s.openArea(name);
}
/**
 * The inner function travels to the page as source text, so the selector has to be passed as an
 * argument and can't be captured. When nothing matches, nothing happens.
 */
const toMiddle = (s: Steps, selector: string) =>
  s.page((selector) => document.querySelector(selector)?.scrollIntoView({ block: 'center' }) && undefined, selector);

const trayHolds = (s: Steps, ...texts: string[]) => s.tray().some(({ label = '' }) => texts.some((text) => label.includes(text)));

async function focusSettings(s: Steps) {
  await area(s, 'Privacidade', 250);
  await s.wait(400);
  const box = '.distraction > .box input';
  // Read before the click below changes it. A missing box gives undefined, not false, so it can't
  // pass for one that started off.
  const startedOff = await s.page((box) => document.querySelector<HTMLInputElement>(box)?.checked === false, box);
  await s.click(box);
  // Leaves time for the choice to reach the settings file and for the tray to show the helper;
  // both are read only once, below.
  await s.wait(700);
  const sites = await s.count('.distraction .sites input');
  const marked = await s.count('.distraction .sites input:checked');
  const [minutes] = await s.texts('.distraction .choices .on');
  await s.page(() => void document.querySelector('.distraction')?.scrollIntoView({ block: 'start' }));
  const seen = {
    startedOff,
    sites,
    marked,
    minutes,
    saved: readSettingsFile().focus_guard_consent === true,
    running: trayHolds(s, 'Aviso de distração'),
  };
  s.print('focus-settings', seen);
  s.check(
    startedOff && sites === 10 && marked === 6 && minutes === '30 min' && seen.saved && seen.running,
    'the distraction warning settings did not render, save or start the helper',
  );
}

async function revamp(s: Steps) {
  const picture = async (name: string) => {
    await s.wait(350);
    // The margin goes on every side: a panel at x 100 and 360 wide is cut from x 92 at width 376.
    // Near the window's edge x and y stop at 0.
    await s.picture(`shot_revamp_${name}`, await s.around('.panel', 8));
  };
  s.addTasks(['Regar as plantas', 'Terminar o relatório de outubro', 'Ligar para a Bia']);
  // The tasks went straight into the store, so the page has to be told to read them.
  s.dataChanged();
  await s.wait(400);
  await s.skipTour();
  await s.wait(300);
  await s.openPanel();
  await s.wait(600);

  await s.click('.modes .gear');
  await s.wait(300);
  const areas = await s.count('.areas button');
  await picture('ajustes');
  await s.openArea('Privacidade');
  await s.wait(300);
  const back = (await s.count('.back-bar button')) > 0;
  await picture('ajustes-area');

  await s.tab('Hoje');
  await s.wait(300);
  await s.window.key('K', ['control']);
  await s.wait(300);
  const palette = (await s.count('.palette')) > 0;
  await picture('palette');
  await type(s, '.palette-search input', 'rela');
  await s.wait(250);
  const found = await s.texts('.palette-list button');
  await picture('palette-busca');
  await s.click('.palette-list button');
  await s.wait(400);
  // With no open row the text is empty, so the check below fails with its own message instead of a
  // type error.
  const [opened = ''] = await s.texts('.glance-row.open');

  await s.rightClick('.glance-row', 120, 18);
  await s.wait(250);
  const menu = await s.texts('.quick-menu button');
  await picture('menu');
  await s.click('.quick-menu button', 'foco');
  await s.wait(400);
  const sprint = (await s.count('.sprint.compact')) > 0;
  await picture('foco');
  await s.click('.sprint button', 'Parar');
  await s.wait(300);

  s.print('revamp', { areas, back, palette, found, opened, menu, sprint });
  s.check(
    areas >= 6 &&
      back &&
      palette &&
      found.some((t) => t.includes('relatório')) &&
      opened.includes('relatório') &&
      menu.length === 4 &&
      sprint,
    'the compact panel did not behave',
  );
}

/** As typed by hand: the page's framework listens to the event. */
const type = (s: Steps, selector: string, text: string) =>
  s.page(
    (selector, text) => {
      const input = document.querySelector<HTMLInputElement>(selector)!;
      // The prototype's setter gets past a value property that a framework may define on the
      // element itself; through that one, the text could count as already known and the event be
      // ignored.
      Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(input, text);
      input.dispatchEvent(new Event('input', { bubbles: true }));
    },
    selector,
    text,
  );

/** Impatient clicks: only the first one installs. */
async function update(s: Steps) {
  const { app, wait, page } = s;
  const balloon = () =>
    page(() => {
      const bubble = document.querySelector('.update-bubble');
      return bubble && { text: bubble.textContent ?? '', buttons: bubble.querySelectorAll('button').length };
    });
  const picture = (name: string) => s.picture(name, undefined, tmpdir());
  await s.clickPet();
  await wait(900);
  await s.skipTour();
  await wait(600);

  app.update.ready = true;
  app.update.version = '0.7.0';
  app.push('update-ready', '0.7.0');
  await wait(500);
  const antes = await balloon();
  // The handler is kept from the moment the tray offers the update, and called after the
  // installation has begun, like a click on a menu left open.
  const fromTheTray = s.tray().find(({ label }) => label?.includes('⬆'))?.click;
  await picture('shot_update_pronta');

  await s.click('.update-bubble button', tr('reiniciar'));
  await wait(60);
  const logo = await balloon();
  await page(() => {
    // With the bubble's click before and the tray's after, up to seven requests reach the app, and
    // clicksAccepted must still be 1.
    for (let i = 0; i < 5; i++) brain.installUpdate();
  });
  fromTheTray?.();
  await wait(400);
  const depois = await balloon();
  await picture('shot_update_instalando');

  const bandeja = s.tray().flatMap(({ label }) => (label?.includes('⬆') ? [label] : []));
  s.print('update test', { antes, logo, depois, cliquesAceitos: app.update.clicksAccepted, bandeja });
  const updating = /Atualizando|Updating/;
  s.check(
    antes?.buttons === 2 &&
      logo?.buttons === 0 &&
      app.update.clicksAccepted === 1 &&
      updating.test(depois?.text ?? '') &&
      updating.test(bandeja.join()),
    'the update click did not behave',
  );
  s.print('screens in', tmpdir());
}

/**
 * Only a type: the name is looked up in the page, where the function that uses it runs.
 */
declare const brain: import('../bridge/brain.ts').Brain;

/** The small desktop of the home page: a visitor clicks the pet, the tabs and the tasks, and nothing typed leaves the page. */
import type { Say } from '../language.ts';
import type {} from '../page-globals.ts';
import { type Act, createActions } from './actions.ts';
import { placeBalloons, watchDrag } from './balloons.ts';
import type { Demo, Tab } from './contract.ts';
import { newDay, openCount, startTasks } from './day.ts';
import { despejar, hoje, revisar, type View } from './views.ts';

const PET_SIZE = 118;
/**
 * What a click or tap in the view may act on. closest() climbs from the spot that was hit, so a
 * press on an icon or a dot inside a control still finds that control, and a press on bare text
 * finds none.
 */
const ACTION = '[data-act], [data-chk], [data-pick]';

export function createDemo(t: Say): Demo {
  const el = (id: string) => document.getElementById(id)!;
  const [desk, view, dock, petButton] = [el('desk'), el('d-view'), el('d-dock'), el('d-pet')];
  // Undefined where the pet's script didn't run, so the calls on it go through `?.` and the rest
  // of the demo works without it.
  const pet = globalThis.SitePets?.mount(el('d-pet-host'), { kind: 'pevanto', open: 3, size: PET_SIZE });

  const demo: Demo = {
    t,
    el,
    pet,
    day: newDay([]),
    activePet: 'pevanto',
    playing: false,

    // Read afresh at each use, so a text built after activePet changes carries the new name.
    get petName() {
      return demo.activePet === 'luna' ? 'Luna' : 'Pevanto';
    },
    // Empty for Luna, so that a caller can write `demo.ring(text) || other` and get the wording
    // without the ring.
    ring: (text) => (demo.activePet === 'luna' ? '' : text),

    // While the story plays, d-step keeps the story's own line; without the check, the caption
    // that goto() sets for a view would replace it.
    cap(text) {
      el('d-cap').textContent = text;
      if (!demo.playing) el('d-step').textContent = text;
    },
    say(text, step) {
      el('d-cap').textContent = el('d-step').textContent = text;
      if (!step) return;
      // With step 3, the dots at index 0 and 1 become done, index 2 becomes now and the rest are
      // cleared. A step past the last dot marks them all done. Without a step the dots stay as
      // they are.
      for (const [i, dot] of [...el('d-dots').children].entries()) dot.className = i + 1 < step ? 'done' : i + 1 === step ? 'now' : '';
      globalThis.pevantoPasso?.(step);
    },

    // Draws from the state as it stands, so whoever changes demo.day does that first and calls
    // this after.
    goto(tab) {
      for (const button of el('d-modes').querySelectorAll<HTMLElement>('[data-v]')) {
        const here = button.dataset.v === tab;
        button.classList.toggle('on', here);
        if (here) button.setAttribute('aria-current', 'true');
        else button.removeAttribute('aria-current');
      }
      const [html, caption] = VIEWS[tab]();
      draw(view, html);
      demo.cap(caption);
      demo.updateBubble();
    },
    // The open state lives only in data-panel, where the pet's click reads it back. The label
    // names what the next press will do.
    setPanel(open) {
      desk.dataset.panel = open ? 'open' : 'closed';
      petButton.setAttribute('aria-expanded', String(open));
      petButton.setAttribute('aria-label', open ? t('Fechar o painel', 'Close the panel') : t('Abrir o painel', 'Open the panel'));
      if (!open) setTimeout(demo.placeBalloons); // the balloon has a width only once it shows
      demo.updateBubble();
    },
    updateBubble() {
      const open = openCount(demo.day);
      el('d-open-count').textContent = t(
        open ? (open === 1 ? '1 aberta hoje' : `${open} abertas hoje`) : 'nada aberto hoje',
        open ? `${open} open today` : 'nothing open today',
      );
      pet?.setOpen(open);
    },
    placeBalloons: () => placeBalloons(desk, dock, [el('d-bubble'), el('d-ask')]),
    // The flag and the badge change together here; the view itself is not redrawn.
    setEntrega(waits) {
      demo.day.entrega = waits;
      el('d-rev-badge').hidden = !waits;
    },
    resetDemo() {
      // A fresh day, but a delivery that still waits is carried over, or the badge would disagree
      // with the day.
      demo.day = { ...newDay(startTasks(t)), entrega: demo.day.entrega };
      demo.goto('hoje');
    },
  };
  const VIEWS: Record<Tab, () => View> = {
    hoje: () => hoje(t, demo.day, new Date()),
    despejar: () => despejar(t),
    revisar: () => revisar(t, demo.day, demo.petName),
  };
  const act: Act = createActions(demo);

  // The listeners sit on the view because draw() replaces everything inside it, and listeners on
  // the controls themselves would go with them.
  view.addEventListener('click', ({ target }) => {
    const element = (target as Element).closest<HTMLElement>(ACTION);
    if (element) act(element);
  });
  view.addEventListener('keydown', (event) => {
    // Only the pick rows need this: they are divs, and the browser makes no click from a key on
    // those. A real button gets its click anyway and would act twice.
    const row = (event.target as Element).closest<HTMLElement>('[data-pick]');
    if (!row || (event.key !== ' ' && event.key !== 'Enter')) return;
    // Keeps Space from scrolling the page.
    event.preventDefault();
    act(row);
  });
  el('d-modes').addEventListener('click', ({ target }) => {
    const tab = (target as Element).closest<HTMLElement>('[data-v]')?.dataset.v;
    if (!tab) return;
    // `x` closes the panel and has no entry in VIEWS, so it must not reach goto().
    if (tab !== 'x') return demo.goto(tab as Tab);
    demo.setPanel(false);
    demo.cap(t('Painel fechado. Clique no pet pra abrir de novo.', 'Panel closed. Click the pet to open it again.'));
    petButton.focus();
  });
  el('d-meeting').addEventListener('click', () =>
    demo.cap(t('No app, este clique abre o link da reunião.', 'In the app, this click opens the meeting link.')),
  );
  el('d-open-count').addEventListener('click', () => {
    demo.setPanel(true);
    demo.goto('hoje');
    petButton.focus(); // the balloon with its button is gone
  });
  const justDragged = watchDrag(desk, dock, petButton, demo.placeBalloons, () =>
    demo.cap(t('Arrastou: no app, o pet fica onde você soltar.', 'Dragged: in the app, the pet stays wherever you drop it.')),
  );
  petButton.addEventListener('click', () => {
    if (justDragged()) return;
    const open = desk.dataset.panel !== 'open';
    demo.setPanel(open);
    const closed = t(
      `Painel fechado: ${demo.petName} fica no canto, com a próxima reunião no balão.`,
      `Panel closed: ${demo.petName} stays in the corner, with your next meeting in the bubble.`,
    );
    demo.cap(open ? t('Painel aberto.', 'Panel open.') : closed);
  });
  addEventListener('resize', demo.placeBalloons);
  // The day above is an empty start; this fills in the first tasks and draws them, which needs
  // VIEWS to be set already.
  demo.resetDemo();
  return demo;
}

/** Whoever uses the keyboard keeps their place: on the same control, or at the top of the view when that is gone. */
function draw(view: HTMLElement, html: string): void {
  // Read before the HTML is replaced: removing the focused element takes the focus away with it.
  const { activeElement } = document;
  const at = view.contains(activeElement) && activeElement instanceof HTMLElement ? activeElement : null;
  const place = at && Object.entries(at.dataset).map(([name, value]) => `[data-${name}="${value}"]`)[0];
  // The class is needed because two buttons in a task row share one data-chk. The text button of
  // the third task gives `.glance-row-text[data-chk="2"]`; without the class, the check before it
  // would match. A control with no data attribute gives an empty selector, and the view takes the
  // focus.
  const same = at && place ? `${at.classList[0] ? `.${at.classList[0]}` : ''}${place}` : '';
  view.innerHTML = html;
  if (!at) return;
  const next = same ? view.querySelector<HTMLElement>(same) : null;
  (next ?? view).focus({ preventScroll: !next });
}

/** The program's only window: made hidden, shown when it is ready, hidden rather than closed until the program ends. */
import type { App } from '../app/app.ts';
import type { Handlers, Messages, Requests } from '../bridge/contract.ts';
import type { ShellWindow } from '../shell/shell.ts';
import { createClickThrough } from './click-through.ts';
import { createLook, petLeveEstado } from './look.ts';
import { errorReport } from './page-error.ts';
import { createPlace } from './place.ts';
import { createRest } from './rest.ts';
import { createSnooze } from './snooze.ts';

/**
 * The window's life is tied here to its place, click-through, snooze and rest, which all find the
 * current window in app.win. createWindow has to be called from outside the first time; after that
 * showPet makes a new window whenever the old one was closed. showPet and hidePet are hung on app,
 * because the snooze calls them there, and the handlers lead the page's messages to the helper
 * concerned.
 */
interface PetWindowOptions {
  boot: () => unknown; // the page's data at each load
  /** A scripted run takes each new window over. */
  shotRun?: (window: ShellWindow) => void;
}

export function createPetWindow(app: App, { boot, shotRun }: PetWindowOptions) {
  const place = createPlace(app);
  const clicks = createClickThrough(app, place);
  const snooze = createSnooze(app);
  const rest = createRest(app);

  let made = false;
  function createWindow({ called = false } = {}) {
    made = true;
    const window = app.shell.open({ page: 'index.html', title: 'Pevanto', bounds: place.ownBounds(), boot });
    app.win = window;
    const show = () => {
      window.show(called);
      window.setOnTop();
      place.applyPanelBounds(true);
    };

    window.on('show', () => {
      const { x, y, width, height } = window.getBounds();
      app.log('win show', { x, y, width, height });
      // The next poll then has nothing to compare with and tells the window again whether clicks
      // pass through.
      clicks.forget();
    });
    window.on('hide', () => app.log('win hide'));
    // A page that never reports ready would otherwise leave the window hidden for good. A scripted
    // run shows nothing by itself, so it gets no timer.
    const anyway = app.shot ? undefined : setTimeout(showAnyway, 8000);
    function showAnyway() {
      if (app.win !== window || window.isVisible()) return;
      app.log('janela do pet nao ficou pronta em 8 s: mostrando assim mesmo');
      show();
    }
    window.on('ready', () => {
      app.log('janela do pet pronta');
      clearTimeout(anyway);
      if (app.shot) return;
      show();
      place.notifyPetLayout();
    });
    // Rest is pushed only when it changes, so a page loaded or reloaded during a rest would not
    // hear of it and would go on moving.
    window.on('loaded', () => app.resting && app.push('pet-rest', true));

    window.on('close', (refuse) => {
      if (app.isQuitting) return;
      refuse();
      app.log('janela do pet: fechar virou esconder');
      hidePet();
    });
    window.on('closed', () => {
      clearTimeout(anyway);
      app.log('janela do pet fechada', { saindo: app.isQuitting });
      // By now app.win may hold a newer window, which must stay.
      if (app.win === window) app.win = null;
    });
    window.on('gone', (motivo, code) => {
      app.log('janela do pet MORREU', { motivo, code });
      app.count('renderer_crashed');
      // The check runs after the two seconds, since the window may have been closed or replaced
      // meanwhile.
      if (motivo !== 'clean-exit') setTimeout(() => app.win === window && window.reload(), 2000);
    });
    window.on('hung', () => app.log('janela do pet travada'));
    window.on('answers', () => app.log('janela do pet voltou'));
    rest.newWindow(window);
    if (app.shot) shotRun?.(window);
  }

  function showPet({ called = false } = {}) {
    // Shown early and then hidden again, the pet would otherwise be brought back by the old
    // snooze.
    snooze.cancel();
    if (!app.win) {
      if (app.isQuitting || !made) return; // the first window is on its way and shows itself
      app.log('janela do pet recriada');
      createWindow({ called });
      return;
    }
    if (app.pendingWhileHidden) {
      app.pendingWhileHidden = 0;
      app.refreshTray();
    }
    app.win.setBounds(place.ownBounds());
    app.win.show(called);
    app.win.setOnTop();
    place.notifyPetLayout(); // its screen may have gone or come back
  }
  function hidePet() {
    if (!app.win) return;
    app.win.hide();
    app.count('pet_hidden');
  }
  Object.assign(app, { showPet, hidePet });

  const handlers = {
    'pet-region': clicks.setRegion,
    'panel-state'(open) {
      // A repeated state stops here, so panel_opened counts openings and not messages.
      if (open === app.panelOpen) return;
      // Set before applyPanelBounds, which reads it to choose the window's size on Linux.
      app.panelOpen = open;
      app.log('painel aberto', open);
      if (open) app.count('panel_opened');
      place.applyPanelBounds();
    },
    'drag-start'(at) {
      // dragStart has just made the window take the mouse; noting it lets the first poll after the
      // drag compare with what the window was really told.
      if (place.dragStart(at)) clicks.takesMouse();
    },
    'drag-move': place.dragMove,
    'drag-end': place.dragEnd,
    'watch-pet-cursor': clicks.watchCursor,
    'snooze-pet'(minutes) {
      app.count('ring_used');
      snooze.snoozePet(minutes);
    },
    'set-pet-leve': createLook(app),
    'report-error'(report) {
      app.log('tela ERRO', errorReport(report));
      app.count('renderer_errors');
    },
    'pet-leve-estado': () => petLeveEstado(app),
  } satisfies Partial<Handlers<Messages & Requests>>;

  return {
    createWindow,
    handlers,
    place,
    petLayout: place.petLayout,
    startClickThrough: clicks.start,
    setupPetRest: rest.setupPetRest,
  };
}

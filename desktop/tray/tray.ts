/** The icon that is always there, also while the pet is hidden: how the program is found again. */
import { tr, trn } from '../../panel/i18n.ts';
import type { App } from '../app/app.ts';
import type { Handlers, Messages } from '../bridge/contract.ts';
import type { TrayIconSet } from '../bridge/records/page.ts';
import type { MenuItem, Tray } from '../shell/shell.ts';

interface TrayOptions {
  imageFile: string; // until the page paints one
  logFile: string;
  radar: { running(): boolean };
  focus: { running(): boolean };
  sendToPet: () => void;
  installUpdate: () => void;
  clearTasks: () => unknown;
}

const TOOLTIP_LENGTH = 120; // a little more and Windows cuts it
const PNG = 'data:image/png;base64,';

/**
 * The icon exists only from show onwards. Until then tray is null, and a refresh or a new picture
 * does nothing.
 */
export function createTray(app: App, o: TrayOptions) {
  const { shell, update } = app;
  let tray: Tray | null = null;

  // Labels and lines are fixed when the menu is built, so a new shortcut, a finished download or a
  // radar that starts shows up only after the next refresh. The functions behind the items read
  // the app when clicked.
  function trayTemplate(): MenuItem[] {
    const line: MenuItem = { separator: true };
    const running: MenuItem[] = [
      ...(o.focus.running() ? [{ label: tr('◎ Aviso de distração ligado'), enabled: false }] : []),
      ...(o.radar.running() ? [{ label: tr('◉ Radar de compromissos (beta) ativo'), enabled: false }] : []),
    ];
    return [
      ...(running.length ? [...running, line] : []),
      ...updateLine().flatMap((item) => [item, line]),
      { label: labelled(tr('✨ Guardar tela/seleção pro pet'), '   ', app.captureShortcut), click: o.sendToPet },
      line,
      { label: tr('Mostrar o pet'), click: call },
      { label: tr('Esconder (estou apresentando)'), click: () => app.hidePet() },
      line,
      { label: tr('Limpar todas as tarefas'), submenu: [{ label: tr('Sim, apagar tudo'), click: clear }] },
      { label: tr('🩺 Diagnóstico (pra reportar bug)'), click: () => shell.showFile(o.logFile) },
      { label: tr('Sair do Pevanto'), click: quit },
    ];
  }
  // Installing is asked first, because ready stays true meanwhile and would offer the restart
  // again. The answer holds one item or none, and the menu adds a separator per item, so no stray
  // line is left at the top.
  function updateLine(): MenuItem[] {
    if (update.installing) return [{ label: tr('⬆  Atualizando…'), enabled: false }];
    if (!update.ready) return [];
    return [{ label: labelled(tr('⬆  Reiniciar para atualizar'), '  ', update.version), click: o.installUpdate }];
  }
  // With the gap of two spaces and the version 1.2.0 the label ends in "  (1.2.0)"; an empty
  // detail leaves the label bare.
  const labelled = (label: string, gap: string, detail: string) => (detail ? `${label}${gap}(${detail})` : label);

  const call = () => app.showPet({ called: true });
  // The tasks go first and the page is loaded again after, so that it doesn't go on showing the
  // old ones. Without a window there is nothing to reload.
  function clear() {
    o.clearTasks();
    app.win?.reload();
  }
  function quit() {
    // Set before the host is asked to quit: closing the window must then let the program go, not
    // just hide the pet.
    app.isQuitting = true;
    app.quitMotivo = 'bandeja';
    shell.quit();
  }

  /** The one most important thing. */
  function tooltip(): string {
    // The first that applies wins: a waiting update, then the first health problem, then what came
    // in while the pet was hidden, then the plain greeting.
    if (update.ready) return labelled(tr('Pevanto — atualização pronta'), ' ', update.version);
    const [issue] = app.health();
    // The cut counts the name in front too, so the whole line stays within 120 characters.
    if (issue) return `Pevanto — ${issue.text}`.slice(0, TOOLTIP_LENGTH);
    const n = app.pendingWhileHidden;
    if (n) return trn(n, 'Pevanto — {n} novo compromisso', 'Pevanto — {n} novos compromissos');
    return tr('Pevanto — seu companheiro');
  }

  function refreshTray() {
    try {
      tray?.setMenu(trayTemplate());
      tray?.setTooltip(tooltip());
    } catch {} // the old ones stay
  }
  // Until this line the app has another function here, so callers must go through app.refreshTray
  // each time and not keep a copy.
  app.refreshTray = refreshTray;

  // A single text counts as the picture for scale 1. When a set holds nothing usable, the present
  // icon stays.
  const setTrayIcon: Handlers<Messages>['set-tray-icon'] = (icon) => {
    const pictures = typeof icon === 'string' ? [{ scale: 1, dataUrl: icon }] : picturesOf(icon);
    try {
      if (pictures.length) tray?.setImage(pictures);
    } catch {}
  };

  return {
    trayTemplate,
    handlers: { 'set-tray-icon': setTrayIcon },
    show() {
      // A click turns the pet on or off: visible, it is hidden; hidden or without a window, it is
      // called. The refresh that follows gives the new icon its first menu and tooltip.
      tray = shell.tray(o.imageFile, () => (app.win?.isVisible() ? app.hidePet() : call()));
      refreshTray();
      try {
        tray?.balloon(
          tr('O Pevanto tá na sua bandeja'),
          tr('Clica no ícone da bandeja pra chamar seu pet. Ele fica escondido enquanto você apresenta.'),
        );
      } catch {}
    },
  };
}

/**
 * Keeps the PNG pictures and drops the rest: a set with a PNG under 1 and a JPEG under 2 gives one
 * picture of scale 1, and no set gives an empty list.
 */
const picturesOf = (set: TrayIconSet | undefined) =>
  (['1', '2'] as const).flatMap((scale) => {
    const dataUrl = set?.[scale];
    return typeof dataUrl === 'string' && dataUrl.startsWith(PNG) ? [{ scale: Number(scale), dataUrl }] : [];
  });

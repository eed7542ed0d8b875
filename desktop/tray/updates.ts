/**
 * The installed program keeps itself up to date. People seldom quit a program that lives in the tray, so a downloaded
 * update also installs by itself: right after the start, or when nobody is there.
 */
import { tr } from '../../panel/i18n.ts';
import type { App } from '../app/app.ts';
import type { Handlers, Requests } from '../bridge/contract.ts';
import { errorText } from '../files/error-text.ts';
import type { Updater } from '../shell/shell.ts';
import { MINUTE } from '../time/durations.ts';

const IDLE_S = 30 * 60;
const JUST_STARTED_S = 180;
const TIME_TO_SAY_SO = 1200;

interface UpdatesOptions {
  flush: () => unknown; // the usage counts, before the program goes
  uptime?: () => number; // seconds
}

export function createUpdates(app: App, { flush, uptime = () => process.uptime() }: UpdatesOptions) {
  const { shell, log, count, update } = app;
  let updater: Updater | null = null;

  function install(silent: boolean, failedPhrase: string) {
    app.isQuitting = true; // closing the window must let the program go
    try {
      updater?.install({ silent });
    } catch (e) {
      log(failedPhrase, errorText(e));
      notInstalling();
    }
  }
  function notInstalling() {
    app.isQuitting = false;
    update.installing = false;
    app.refreshTray();
  }

  /** An installer that keeps failing must not start the program again and again: by itself it runs once a version. */
  function firstTry(): boolean {
    const settings = app.settings.read();
    const version = update.version || '?';
    if (settings.update_auto_installed === version) return false;
    try {
      app.settings.write({ ...settings, update_auto_installed: version });
      return true;
    } catch {
      return false;
    }
  }
  function installBySelf(phrase: string, facts: object, counter: string) {
    if (!update.ready || app.panelOpen || app.capturing || app.isQuitting || update.installing || !firstTry()) return;
    update.installing = true;
    log(phrase, { v: update.version, ...facts });
    count(counter);
    flush();
    install(true, 'update ERRO');
  }

  async function considerIdle() {
    const idle = await shell.idleSeconds().catch(() => 0);
    if (idle < IDLE_S) return;
    installBySelf('update instalando com o computador ocioso', { ociosoMin: Math.round(idle / 60) }, 'update_idle_install');
  }

  function downloaded(version = '') {
    count('update_downloaded');
    update.ready = true;
    update.version = version;
    app.refreshTray();
    try {
      shell.notify(tr('Pevanto atualizado ✨'), tr('Nova versão pronta — clique para reiniciar e aplicar.'), installUpdate);
    } catch {}
    app.push('update-ready', version);
    const open = uptime();
    if (open < JUST_STARTED_S) installBySelf('update instalando ao abrir', { abertoS: Math.round(open) }, 'update_boot_install');
  }

  /** The person asks for it, from wherever: only the first time counts. */
  function installUpdate() {
    if (update.installing) return;
    update.installing = true;
    update.clicksAccepted++;
    log('update instalando por clique', { v: update.version });
    if (app.shot) return;
    flush();
    app.refreshTray();
    app.push('update-installing', update.version);
    setTimeout(() => install(false, 'update ERRO ao instalar'), TIME_TO_SAY_SO);
  }

  function setupAutoUpdate() {
    updater = shell.updater();
    if (!updater) return;
    const check = () => updater?.check();
    updater.on('checking', () => log('update checando'));
    updater.on('available', (v) => {
      log('update disponivel', { v });
      count('update_available');
    });
    updater.on('none', () => log('update em dia'));
    updater.on('downloaded', (v) => {
      log('update baixada', { v });
      downloaded(v);
    });
    updater.on('error', (message) => {
      log('update ERRO', errorText(message));
      count('update_errors');
      if (update.installing) notInstalling();
    });
    check();
    setInterval(check, 6 * 60 * MINUTE);
    shell.on('resume', () => setTimeout(check, MINUTE / 2));
    setInterval(considerIdle, 5 * MINUTE);
  }

  const handlers: Pick<Handlers<Requests>, 'install-update'> = {
    'install-update'() {
      installUpdate();
      return true;
    },
  };
  return { setupAutoUpdate, installUpdate, handlers };
}

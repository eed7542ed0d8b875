/** A copied snippet and a look at the screen become proposed tasks, which wait in the inbox for a decision. */
import { tr } from '../../panel/i18n.ts';
import type { App } from '../app/app.ts';
import type { CaptureResult } from '../bridge/records/day.ts';
import { reasonOf } from '../cloud/reason.ts';
import type { TaskStore } from '../day/task-store.ts';
import { errorText } from '../files/error-text.ts';

const MOST_TEXT = 4000;
const WIDEST = 1600;

interface QuickCaptureOptions {
  day: Pick<TaskStore, 'addTasksDetailed'>;
  captureShot: (what: { clip: string; imageB64: string }) => Promise<CaptureResult>;
}

export function createQuickCapture(app: App, { day, captureShot }: QuickCaptureOptions) {
  const { shell, log, count } = app;
  const notify = (title: string, text: string) => {
    try {
      shell.notify(title, text);
    } catch {}
  };

  // Errors are left to sendToPet, which logs them and tells the person.
  async function capture() {
    count('capture_hotkey_used');
    // Asked before the clipboard or the screen is read, and afresh each time, so consent given in
    // the settings counts at the next try. Anything but a plain true is a no.
    if (app.settings.read().capture_consent !== true) {
      log('captura recusada: sem autorizacao em Ajustes');
      notify('Pevanto', tr('Antes, autorize a captura de tela em Ajustes › Privacidade'));
      app.showPet({ called: true });
      app.push('open-settings');
      return;
    }
    // Trimmed before it is cut, so blank space in front doesn't use up the 4000 characters.
    const clip = (await shell.clipboardText()).trim().slice(0, MOST_TEXT);
    const imageB64 = await screenPicture();
    // Four base64 characters carry three bytes, hence 0.75: 400,000 characters are logged as 293
    // KB. Only sizes go into the log, not what was captured.
    log('send-to-pet', { clipChars: clip.length, shotKB: Math.round((imageB64.length * 0.75) / 1024) });
    // Either one is enough; it stops only when both are empty.
    if (!clip && !imageB64) return notify('Pevanto', tr('não achei nada pra capturar — copie um trecho antes (Ctrl+C)'));

    const { tasks, source } = await captureShot({ clip, imageB64 });
    const added = day.addTasksDetailed(tasks, { to: 'inbox', origin: 'manual' });
    // No list at all means that saving failed. An empty list is a different case, told below as
    // nothing to act on.
    if (!added) throw new Error(tr('não consegui salvar a tarefa capturada'));
    if (added.length) {
      count('inbox_added', added.filter((task) => task.landed === 'inbox').length);
      const first = added[0]!.text.slice(0, 60);
      notify(tr('peguei ✓ — decida no balão'), source ? `${first}  ·  ${source}` : first);
      app.push('data-changed');
      app.showPet(); // the balloon tells it also where notices are muted
    } else notify('Pevanto', tr('não vi nada acionável aí — copie o trecho (Ctrl+C) e tente de novo'));
    log('send-to-pet ok', { added: added.length });
  }

  /** Kept in memory only, and gone after the call that reads it. */
  async function screenPicture(): Promise<string> {
    try {
      const { bounds, scale } = shell.displays()[0]!;
      // A screen of 1920 × 1080 at scale 1 gives 1600 × 900, and one of 1280 × 800 at scale 2
      // gives 1600 × 1000. A missing or zero scale counts as 1, and the height never falls below
      // one pixel.
      const width = Math.round(Math.min(WIDEST, bounds.width * (scale || 1)));
      const height = Math.max(1, Math.round((width * bounds.height) / bounds.width));
      return (await shell.screenPicture(width, height))?.toString('base64') ?? '';
    } catch (e) {
      log('screenshot ERRO', errorText(e));
      // Without a picture the capture goes on with the copied text alone.
      return '';
    }
  }

  return async function sendToPet() {
    // The mark is set before anything is awaited, so a second press is turned away at once. It
    // lives on the app because an update that installs by itself also holds back while it is set.
    if (app.capturing) return log('captura ignorada: outra em andamento');
    app.capturing = true;
    try {
      await capture();
    } catch (e) {
      log('send-to-pet ERRO', errorText(e));
      notify('Pevanto', tr('não consegui guardar — {a}', { a: reasonOf(e) }));
    } finally {
      // Cleared on every way out, also after a refusal or an error; left standing, it would block
      // each later capture.
      app.capturing = false;
    }
  };
}

/**
 * The pixel look needs no video card, and without one the program takes far less memory. Whether the card is used is
 * decided once a run, so a change of look reopens the program.
 */
import { type App, ownProgram, type Start } from '../app/app.ts';
import type { LookRunState } from '../bridge/records/page.ts';
import { errorText } from '../files/error-text.ts';
import { readSettingsFile } from '../files/settings-file.ts';
import type { Shell } from '../shell/shell.ts';
import { MINUTE } from '../time/durations.ts';

const REOPEN_AT_MOST_EVERY = MINUTE;

/** Answers whether this run has the video card off. */
export function chooseVideoCard(shell: Shell, { shot }: Start): boolean {
  const pixel = !shot && readSettingsFile().pet_leve === true;
  if (pixel) shell.withoutVideoCard();
  return pixel;
}

export const petLeveEstado = (app: App): LookRunState => ({ leve: app.petLeve, roupaNova: app.roupaNova });

export function createLook(app: App) {
  let waiting: NodeJS.Timeout | undefined;

  return function setPetLeve(pixel: boolean) {
    clearTimeout(waiting);
    if (app.shot || pixel === app.petLeve || app.update.installing) return;
    const now = Date.now();
    const since = now - (Number(app.settings.read().pet_leve_em) || 0);
    if (since >= 0 && since < REOPEN_AT_MOST_EVERY) {
      app.log('visual NAO trocado: reabriu faz pouco', { segundos: Math.round(since / 1000) });
      waiting = setTimeout(setPetLeve, REOPEN_AT_MOST_EVERY - since, pixel);
      return;
    }
    try {
      app.settings.write({ ...app.settings.read(), pet_leve_em: now, pet_leve: pixel });
    } catch (e) {
      return app.log('visual NAO trocado: settings', { erro: errorText(e, 120) }); // it would open with the old look, again and again
    }
    app.log('trocando visual: reabrindo', { semVideo: pixel });
    app.shell.relaunch(ownProgram(app), [...app.args.filter((a) => a !== '--roupa-nova'), '--roupa-nova']);
    app.shell.quit();
  };
}

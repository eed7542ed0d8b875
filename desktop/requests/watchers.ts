/** The radar's one-time notice, and the person's answers to the distraction warning. */
import { tr } from '../../panel/i18n.ts';
import { errorText } from '../files/error-text.ts';
import type { Context, RequestHandlers } from './context.ts';

/**
 * Decides whether the radar's notice is due, stores the answer to it, and passes the focus answers
 * straight on to `focus`. The notice stays due until `radar_aviso_visto` is stored as true.
 */
export function watcherRequests({ settings, radar, focus, app, count, log }: Context) {
  return {
    'radar-aviso'() {
      const known = settings.read();
      return radar.available && !app.shot && radar.isOn(known) && known.radar_aviso_visto !== true;
    },
    'radar-aviso-visto'(choice) {
      // Any choice but 'desligar' counts as agreement and leaves the stored consent as it is.
      const off = choice === 'desligar';
      if (off) radar.stop(); // first: it reads nothing more in this run, whatever the disk says
      try {
        // Seen and switched off go into one write, so the file can't hold one without the other.
        settings.write({ ...settings.read(), radar_aviso_visto: true, ...(off && { radar_consent: false }) });
      } catch (error) {
        log('ajustes nao gravados', { erro: errorText(error, 80) });
        // The notice stays unseen on disk.
        return { ok: false, error: tr('não consegui salvar os ajustes') };
      }
      if (off) radar.forgetWaiting();
      log('radar aviso', { escolha: off ? 'desligar' : 'ok' });
      count(off ? 'radar_notice_off' : 'radar_notice_ok');
      return { ok: true };
    },
    'focus-choice': (decision, site) => focus.answer(decision, site),
    'focus-session-state': (active) => focus.setSession(active),
  } satisfies Partial<RequestHandlers>;
}

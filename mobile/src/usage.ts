/** The anonymous counts of closed days, the native side's among them. A test phone is nobody using the app. */

import type { Post } from '../../desktop/cloud/post.ts';
import { errorText } from '../../desktop/files/error-text.ts';
import type { Context } from '../../desktop/requests/context.ts';
import { HOUR } from '../../desktop/time/durations.ts';
import type { Counters } from '../../desktop/usage/counters.ts';
import { createSending } from '../../desktop/usage/sending.ts';
import { createUsageSending } from '../../desktop/usage/usage-sending.ts';
import type { NativePart, PhoneState } from './native.ts';

export function createUsage(c: Context, counters: Counters, native: Pick<NativePart, 'estado' | 'vozEstado' | 'tirarContagens'>) {
  const { sendClosedDays } = createSending(counters);
  // One hour below zero, so that the first call goes through even if the clock stands at 0.
  let triedAt = -HOUR;

  /** Each lands on the day it happened. */
  async function takeNativeCounts(): Promise<void> {
    // A failed call counts as nothing to add; the sending goes on without it.
    const taken = await native.tirarContagens().catch(() => null);
    for (const [day, counts] of Object.entries(taken?.dias ?? {})) {
      // The separate test for null is needed because its `typeof` is "object" too, and
      // `Object.entries` would throw on it.
      if (!/^\d{4}-\d\d-\d\d$/.test(day) || typeof counts !== 'object' || counts === null) continue;
      // Without a zone this is local time, and noon stays on the named day even where the clocks
      // change at midnight.
      const noon = new Date(`${day}T12:00:00`);
      for (const [name, n] of Object.entries(counts)) counters.bump(name, Number(n) || 0, noon);
    }
  }

  /** At most once an hour, also after a failure. */
  async function enviarSinais(): Promise<void> {
    if (c.clock() - triedAt < HOUR) return;
    // Set before the first `await`, so a second call meanwhile returns at once. After a try at
    // 10:00, one at 10:59 does nothing and one at 11:00 goes on.
    triedAt = c.clock();
    // Comes before the check for a test phone, so the native counts reach `counters` even when
    // nothing is sent.
    await takeNativeCounts();
    const state: Partial<PhoneState> = await native.estado().catch(() => ({}));
    const modelReady = await native.vozEstado().then(
      (voice) => voice?.modelReady === true,
      () => false,
    );
    const isTest = Boolean(state.depuracao || state.emulador);
    if (isTest && c.settings.read().send_dev_data !== true) return c.log('contagens: celular de teste, nada enviado');
    const flags = {
      a11y_on: state.acessibilidade === true,
      bubble_on: state.bolha === true,
      widget_on: state.widget === true,
      voice_ready: modelReady,
      model_local: state.modelo === true,
    };
    // The phone's flags are spread last and win over one of the same name in `options.flags`.
    const send = createUsageSending(c, (options) => sendClosedDays({ ...options, flags: { ...options.flags, ...flags } }));
    await send();
  }

  return { takeNativeCounts, enviarSinais };
}

/** What the desktop sends by Node.js. The app's shell hands a POST to Android, which knows nothing of an abort signal. */
export const postByFetch: Post = async (address, body, timeoutMs, onTimeout) => {
  const headers = { 'Content-Type': 'application/json', Accept: 'application/json' };
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLate = new Promise<never>((_, fail) => {
    timer = setTimeout(() => fail(new Error(onTimeout)), timeoutMs);
  });
  // The body is read inside the raced promise, so the time limit covers a slow body as well as a
  // slow start.
  const sending = fetch(address, { method: 'POST', headers, body: JSON.stringify(body) }).then(async (answer) => ({
    status: answer.status,
    text: await answer.text(),
  }));
  try {
    // When the time is up, the request itself isn't stopped; whatever it brings later is dropped.
    return await Promise.race([sending, tooLate]);
  } catch (error) {
    throw new Error(errorText(error));
  } finally {
    clearTimeout(timer);
  }
};

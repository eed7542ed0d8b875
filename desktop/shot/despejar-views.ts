/** Pouring out, speaking, and deciding what was captured. */
import { readdirSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { tr } from '../../panel/i18n.ts';
import type { Brain } from '../bridge/brain.ts';
import type { VoiceStatus } from '../bridge/records/speech.ts';
import type { Steps, View } from './steps.ts';

/**
 * Drives the panel's tabs, voice capture and the inbox through scripted scenes and checks what the
 * page shows. The two voice scenes share `voice`, which opens the tab, reads the permissions and
 * the speech status inside the page, and passes that status on to the half that differs. The inbox
 * scenes store undecided tasks first and announce them with `dataChanged` before they look for
 * rows or a balloon. The scenes wait fixed times between steps, so a reading depends on the wait
 * before it.
 */
export const DESPEJAR_VIEWS: Record<string, View> = {
  panels,
  'despejar-voz': (s) => voice(s, consentAndOnce),
  'despejar-voz-real': (s) => voice(s, spokenForReal),
  'inbox-list': inboxList,
  'inbox-bubble': inboxBubble,
  commitments,
};

async function panels(s: Steps) {
  const texts = ['Regar as plantas', 'Pagar o condomínio', 'Ligar para a Bia', 'Devolver o livro da biblioteca', 'Marcar o dentista'];
  s.addTasks(['Terminar o relatório de outubro e mandar para a coordenação', ...texts], { 0: 5 });
  s.dataChanged();
  await s.wait(400);
  await s.skipTour();
  await s.wait(300);
  await s.openPanel();
  await s.wait(600);
  // The first word names the picture file and the second finds the tab, so file names stay the
  // same when `tr` gives another language.
  for (const [name, tab] of [
    ['hoje', tr('Hoje')],
    ['despejar', tr('Despejar')],
    ['revisar', tr('Revisar')],
    ['ajustes', tr('Ajustes')],
  ] as const) {
    await s.tab(tab);
    await s.wait(500);
    await s.picture(`shot_panel_${name}`, await s.around('.panel', 8));
  }
  // Measured after the loop, so it is the last tab, Ajustes, that is held against the window.
  const panel = await s.around('.panel');
  s.print('panels', JSON.stringify(panel));
  const { y, height } = s.window.getBounds();
  // The panel is measured within the window: with a height of 900, a panel at 100 that is 780 high
  // ends at 880 and passes. The window's own top must not lie above the screen either.
  s.check(y >= 0 && panel.y + panel.height <= height, 'the panel leaves the screen');
}

// ---------------------------------------------------------------- speaking

async function voice(s: Steps, then: (s: Steps, status: VoiceStatus) => Promise<void>) {
  await s.tab(tr('Despejar'));
  await s.wait(400);
  const seen = await s.page(async () => {
    const allowed = async (name: string) => (await navigator.permissions.query({ name: name as PermissionName })).state;
    return {
      button: document.querySelector('.voice-mic') !== null,
      note: document.querySelector('.voice-hint')?.textContent ?? '',
      mic: await allowed('microphone'),
      camera: await allowed('camera'),
      status: await brain.voiceStatus(),
    };
  });
  s.print('despejar-voz', seen);
  s.check(seen.button, 'the voice button is missing (npm run speech fetches the speech program)');
  // The camera needn't read 'denied'; 'prompt' passes as well, as long as it isn't granted.
  s.check(seen.mic === 'granted' && seen.camera !== 'granted', 'the permission rule must allow the microphone and nothing else');
  await then(s, seen.status);
}

async function consentAndOnce(s: Steps, { modelReady }: VoiceStatus) {
  // With the model in place there is nothing to download, so the consent card isn't expected and
  // this part is skipped.
  if (!modelReady) {
    await s.click('.voice-mic');
    await s.wait(300);
    const [card = ''] = await s.texts('.voice-card');
    // White space is folded for the printout alone; the check below searches the card's text as it
    // stands.
    s.print('despejar-voz consent', card.replace(/\s+/g, ' '));
    s.check(card.includes('488 MB'), 'the model download must be asked for, with its size, before it starts');
  }
  const tab = async (name: string, ms: number) => {
    await s.tab(tr(name));
    await s.wait(ms);
  };
  // The consent card counts as listening too, so the scene also works on a machine without the
  // model, where a press leads to the card.
  const listening = async () => (await s.count('.voice.busy, .voice-card, .voice .live')) > 0;
  const comeBack = async () => {
    await tab('Hoje', 300);
    await tab('Despejar', 600);
    return listening();
  };
  // Starts on another tab, so the press itself has to bring up Despejar.
  await tab('Hoje', 300);
  await s.page(() => void dispatchEvent(new Event('pevanto-test-voice-press')));
  await s.wait(500);
  const pressed = await listening();
  const again = await comeBack();
  // A second return catches a press that was kept and acted on late. A good run prints true,
  // false, false.
  const third = await comeBack();
  s.print('despejar-voz uma vez', { pressed, again, third });
  s.check(pressed, "the ring's microphone did not open Despejar listening");
  s.check(!again && !third, 'coming back to Despejar switched the microphone on again');
}

async function spokenForReal(s: Steps, { modelReady }: VoiceStatus) {
  const file = s.app.env.PEVANTO_SHOT_WAV;
  s.check(file && modelReady, 'despejar-voz-real needs PEVANTO_SHOT_WAV and the model in <data>/voz');
  // The recording crosses into the page as Base64 text and is decoded there to bytes and then to
  // sound.
  const seconds = await s.page(
    async (recording) => {
      const sound = new AudioContext();
      const bytes = Uint8Array.from(atob(recording), (letter) => letter.charCodeAt(0));
      const speech = await sound.decodeAudioData(bytes.buffer);
      // Must be replaced before the click below, which is what makes the page ask for a
      // microphone. The sound starts playing when the page asks, so its beginning isn't lost.
      navigator.mediaDevices.getUserMedia = async () => {
        const player = new AudioBufferSourceNode(sound, { buffer: speech });
        const microphone = sound.createMediaStreamDestination();
        player.connect(microphone);
        player.start();
        return microphone.stream;
      };
      document.querySelector<HTMLElement>('.voice-mic')!.click();
      return speech.duration;
    },
    readFileSync(file!, 'base64'),
  );
  // Waits for the whole recording plus 2.5 seconds: 4 seconds of speech make 6500 ms. Pressing the
  // button earlier would cut off the end.
  await s.wait(Math.ceil(seconds * 1000) + 2500);
  await s.click('.voice button', tr('pronto'));

  const written = () => s.page(() => document.querySelector<HTMLTextAreaElement>('.cap-text')?.value ?? '');
  let typed = '';
  // Looks every half second for at most a minute (120 × 500 ms) and stops at the first text. If
  // none comes, `typed` stays empty and the check below fails.
  for (let i = 0; i < 120 && !typed; i++) {
    await s.wait(500);
    typed = await written();
  }
  s.print('despejar-voz-real', { seconds: Math.round(seconds), typed });
  s.check(/dentista/i.test(typed), 'the spoken dump did not reach the text box');
  // Looks at the whole temp folder, so a file left by an earlier run fails the scene too.
  const left = readdirSync(tmpdir()).filter((name) => name.startsWith('pevanto-voz-'));
  s.check(!left.length, `a recording was left in the temp folder: ${left.join(', ')}`);
}

// ---------------------------------------------------------------- deciding

async function inboxList(s: Steps) {
  s.day.addTasksDetailed([{ text: 'Mandar a planilha revisada', person: 'Paulo' }, { text: 'Ver o preço da passagem' }], {
    to: 'inbox',
    origin: 'manual',
  });
  s.dataChanged();
  await s.wait(300);
  await s.tab(tr('Revisar'));
  await s.wait(300);
  const rows = await s.count('.inbox-row');
  // The first five buttons are expected to be the first row's full set of decisions.
  const buttons = (await s.texts('.inbox-row button')).slice(0, 5);
  const [badge] = await s.texts('.review-badge');
  s.print('inbox list', { rows, buttons, badge });
  const asked = ['hoje', 'guardar', 'não é', 'já fiz', 'editar'];
  // Both arrays turn into comma-joined text, so the order of the buttons counts as well as their
  // words. A missing badge is undefined and fails the check without throwing.
  s.check(rows === 2 && `${buttons}` === `${asked}` && badge === '2', 'Revisar did not list the inbox with its decisions');
}

async function inboxBubble(s: Steps) {
  const text = 'Enviar a proposta revisada amanhã';
  s.day.addTasksDetailed([{ text, project: 'Marina', person: 'Marina' }], { to: 'inbox', origin: 'commitment-radar' });
  s.dataChanged();
  // The balloon belongs to the pet's dock, which speaks while the panel is closed.
  await s.closePanel();
  await s.wait(200);
  await s.skipTour();
  await s.wait(400);
  const balloons = await s.count('.pet-dock .bubble');
  const [said = ''] = await s.texts('.inbox-bubble');
  const buttons = await s.texts('.inbox-bubble button');
  s.print('inbox bubble', { balloons, text: said, buttons });
  // Unlike the list's buttons, the balloon ends with 'depois' and has no 'editar'.
  const asked = ['hoje', 'guardar', 'não é', 'já fiz', 'depois'];
  s.check(
    balloons === 1 && said.includes(text) && `${buttons}` === `${asked}`,
    'inbox bubble did not render alone with the expected decisions',
  );
}

/**
 * Stores nothing and checks nothing: it leaves the tab scrolled to the review actions, and does no
 * scrolling when they are absent.
 */
async function commitments(s: Steps) {
  await s.tab(tr('Revisar'));
  await s.wait(250);
  await s.page(() => document.querySelector('.creation-review-actions')?.scrollIntoView({ block: 'end' }));
}

declare const brain: Brain;

/** Pouring out, speaking and deciding, as pictures and as the ground of their tests. */
import type { InboxItem } from '../../desktop/bridge/records/day.ts';
import type { RendererData } from '../../desktop/bridge/records/page.ts';
import type { ReviewItem } from '../../desktop/bridge/records/promises.ts';
import { SMALL } from './companion-scenes.ts';
import type { PanelPage } from './panel.ts';
import { DAY, NOW, parked, type Scene, task } from './scenes.ts';

/**
 * A machine that can listen and has its model. Scenes and tests spread this and change single
 * fields; the size is what the download offer rounds to 488 MB.
 */
export const MODEL = { supported: true, modelReady: true, modelBytes: 487_601_967, downloading: null, transcribing: false };
export const WORDS = `terminar o relatório até as 18h
ligar pro contador, ele pediu o recibo
levar a mel no veterinário na terça
a marina tá esperando a pauta de quinta
lâmpada do corredor
será que paguei o condomínio?`;

export const toDespejar = (page: PanelPage) => page.click('.modes button:nth-child(2)');
export const toRevisar = (page: PanelPage) => page.click('.modes button:nth-child(3)');
/**
 * A promise that doesn't settle, which keeps a scene in its waiting state for as long as the
 * picture needs.
 */
const never = () => new Promise(() => {});
/**
 * Throws instead of answering, for a request that breaks rather than one that reports a failure.
 */
const fails = () => {
  throw new Error('gone');
};
/**
 * Counted back from the fixed NOW, so ages come out the same on whatever day the pictures are
 * taken.
 */
const ago = (hours: number) => NOW.getTime() - hours * 3_600_000;

/**
 * The day as fetched after a dump: three tasks that were there, one new, and three parked, two of
 * them with a date. The rest is as in DAY.
 */
export const after: Partial<RendererData> = {
  ...DAY,
  tasks: [...DAY.tasks!.slice(0, 3), task('n1', 'Ligar pro contador', 'Trabalho')],
  parked: [
    parked('p1', 'Trocar a lâmpada do corredor'),
    parked('p2', 'Levar a Mel no veterinário', { due: '2026-11-17' }),
    parked('p3', 'Renovar o seguro do carro', { due: '2026-11-24' }),
  ],
};

/**
 * The extra fields come last and win, so an item is half an hour old unless it brings its own
 * capturedAt, as the 50-hour one does.
 */
export const item = (id: string, text: string, more: Partial<InboxItem> = {}) =>
  ({ ...task(id, text), capturedAt: ago(0.5), ...more }) as InboxItem;
export const INBOX = [
  item('i1', 'Mandar a planilha de custos revisada', { person: 'Paulo', due: '2026-11-13' }),
  item('i2', 'Ver o preço da passagem pra Recife em janeiro', { capturedAt: ago(50) }),
];
/**
 * A promise that may have been made, with the message that suggests it. Its counterpart below is
 * of the other kind, a possible change to a promise that exists already.
 */
export const promised: ReviewItem = {
  id: 'c1',
  kind: 'creation',
  text: 'Mandar as fotos da obra pra Cláudia',
  person: 'Cláudia',
  source: 'WhatsApp',
  status: 'promised',
  confidence: 0.874,
  explanation: 'Uma mensagem enviada parece assumir uma responsabilidade.',
  evidence: 'te mando as fotos da obra hoje à noite',
  at: ago(1),
};
export const delivered: ReviewItem = {
  id: 'e1',
  kind: 'transition',
  text: 'Mandar o orçamento da cozinha pro Rafael',
  person: 'Rafael',
  status: 'delivered',
  eventType: 'DELIVERY',
  confidence: 0.74,
  explanation: 'A nova mensagem parece mudar "Mandar o orçamento da cozinha pro Rafael".',
  evidence: 'prontinho, orçamento no seu e-mail',
  at: ago(2),
};
/**
 * Replaces just the reviews; everything else in the commitment record stays as DAY has it.
 */
export const reviewing = (...reviews: ReviewItem[]) => ({ commitment: { ...DAY.commitment!, reviews } });

/**
 * Every scene built here starts on the Despejar tab with a working microphone setup. The scene's
 * own answers are spread last, so it can take that away again, and its steps run after the tab is
 * open.
 */
const despejar = (answers: Scene['answers'], steps?: Scene['steps'], record = DAY): Scene => ({
  record,
  answers: { 'despejo-local': () => true, 'voice-status': () => MODEL, ...answers },
  async steps(page) {
    await toDespejar(page);
    await steps?.(page);
  },
});
/**
 * The given fields replace those of DAY whole, not merged in depth, so a nested record has to be
 * passed complete, as reviewing does.
 */
const revisar = (record: Partial<RendererData>, steps?: Scene['steps']): Scene => ({
  record: { ...DAY, ...record },
  async steps(page) {
    await toRevisar(page);
    await steps?.(page);
  },
});
const write = (page: PanelPage, words = WORDS) => page.fill('.cap-text', words);
const organise = async (page: PanelPage) => {
  await write(page);
  await page.click('.cap-go');
};
/**
 * Waits for the live view, because a press on anything in it would come too early while the
 * microphone is still being opened.
 */
const speak = async (page: PanelPage) => {
  await page.click('.voice-mic');
  await page.waitForSelector('.live');
};
const download = { 'voice-status': () => ({ ...MODEL, modelReady: false }) };

export const DESPEJAR: Record<string, Scene> = {
  despejar: despejar({}),
  'despejar-sem-modelo': despejar({ 'despejo-local': () => false, 'voice-status': () => ({ ...MODEL, supported: false }) }),
  'despejar-escrevendo': despejar({}, write),
  'despejar-falando': despejar({}, async (page) => {
    await write(page, 'terminar o relatório até as 18h');
    await speak(page);
    // runFor fires the page's timers on the way, so the recording shows its 42 seconds without the
    // test waiting for them.
    await page.clock.runFor(42_000);
  }),
  'despejar-transcrevendo': despejar({ 'voice-transcribe': never }, async (page) => {
    await speak(page);
    // A real wait, unlike the page's clock: the recorder works in real time and needs some actual
    // sound before it is stopped.
    await page.waitForTimeout(1200);
    await page.click('.voice .accent');
  }),
  'despejar-conferir': despejar({ 'voice-transcribe': () => ({ ok: true, text: 'comprar pão e ligar pra vó' }) }, async (page) => {
    await speak(page);
    await page.waitForTimeout(1200);
    await page.click('.voice .accent');
    // The hint appears once the words are in the box, so the picture isn't taken in between.
    await page.waitForSelector('.voice-hint');
  }),
  'despejar-fala-perdida': despejar(
    { 'voice-transcribe': () => ({ ok: false, error: 'a transcrição demorou demais', reason: 'saida-tempo' }) },
    async (page) => {
      await speak(page);
      await page.waitForTimeout(1200);
      await page.click('.voice .accent');
      await page.waitForSelector('.voice-error');
    },
  ),
  'despejar-organizando': despejar({ capture: never }, async (page) => {
    await organise(page);
    // The capture doesn't answer, so the page stays busy while its clock runs on by 600 ms.
    await page.clock.runFor(600);
  }),
  'despejar-falhou': despejar({ capture: () => ({ ok: false, count: 0, error: 'x' }) }, organise),
  'despejar-voz': despejar(download, (page) => page.click('.voice-mic')),
  'despejar-baixando': despejar({ ...download, 'voice-download': never }, async (page) => {
    await page.click('.voice-mic');
    await page.click('.voice-card .accent');
    // Progress is pushed, as the download itself stays unanswered: 180 of about 488 million bytes,
    // some 37 per cent.
    await page.push('voice-progress', { received: 180_000_000, total: MODEL.modelBytes });
  }),
  'despejar-pronto': despejar({ capture: () => ({ ok: true, count: 4 }), 'get-data': () => after }, organise),
  'despejar-demais': despejar(
    { capture: () => ({ ok: true, count: 0, degraded: true }), 'get-data': () => ({ ...after, choosing: after.tasks }) },
    organise,
  ),
  'despejar-sem-resposta': despejar({ capture: () => ({ ok: true, count: 4 }), 'get-data': fails }, organise),

  'balao-voz': {
    size: SMALL,
    open: false,
    record: DAY,
    answers: { 'voice-status': () => MODEL },
    // Speaking begins from the ring around the pet with the panel closed, so the recording shows
    // in the small window.
    async steps(page) {
      await page.hover('.pet-hit');
      await page.click('.pet-ring-btn:nth-child(3)');
      await page.waitForSelector('.live');
      await page.clock.runFor(8000);
    },
  },

  'balao-voz-painel': {
    record: DAY,
    open: false,
    answers: { 'voice-status': () => MODEL },
    // The same start, but the panel is opened while the recording runs, to show how the tab looks
    // with a recording it didn't start itself.
    async steps(page) {
      await page.hover('.pet-hit');
      await page.click('.pet-ring-btn:nth-child(3)');
      await page.waitForSelector('.live');
      await page.click('.pet-hit');
      await toDespejar(page);
    },
  },

  revisar: revisar({ inbox: INBOX }),
  'revisar-cheio': revisar({ inbox: INBOX, todayRoom: 0 }),
  'revisar-editar': revisar({ inbox: INBOX.slice(0, 1) }, (page) => page.click('.inbox-row .second button:last-child')),
  'revisar-promessa': revisar(reviewing(promised, delivered)),
  'revisar-mudanca': revisar(reviewing(delivered), (page) => page.click('summary')),
  'revisar-tudo': revisar({ inbox: INBOX, ...reviewing(promised) }),
  'revisar-vazio': revisar({ commitment: { ...DAY.commitment!, learner: { creationExamples: 9, completionExamples: 3 } } }),
};

/** Screens worth looking at: a record, and the steps that lead there. `test/browser/pictures.ts` takes their pictures. */
import type { CalendarEvent } from '../../desktop/bridge/records/calendars.ts';
import type { ParkedItem, Task } from '../../desktop/bridge/records/day.ts';
import type { Lang } from '../../desktop/bridge/records/language.ts';
import type { RendererData } from '../../desktop/bridge/records/page.ts';
import type { CommitmentStatus } from '../../desktop/bridge/records/promises.ts';
import { openPanel, type PanelOptions, type PanelPage, stillHost } from './panel.ts';

/**
 * `record` and `answers` feed the host, and `steps` run once the page is open. `host` is left out
 * because `openScene` builds it, and `theme` and `pixel` because the caller picks the look, so one
 * scene serves every look.
 */
export interface Scene extends Omit<PanelOptions, 'host' | 'theme' | 'pixel'> {
  record: Partial<RendererData>;
  answers?: Record<string, (...args: any[]) => unknown>;
  steps?(page: PanelPage): Promise<unknown>;
}

/** The pictures' own moment: a Thursday morning. */
export const NOW = new Date('2026-11-12T09:10:00-03:00');

/**
 * Later spreads win: the caller's options override the scene's, and the scene's override NOW. The
 * host comes last and cannot be replaced. `lang` goes into the record after its own fields, so DAY
 * with `lang: 'en'` is shown in English although DAY says 'pt'. The page is left open, and closing
 * it is up to the caller.
 */
export async function openScene(scene: Scene, { lang = 'pt', ...more }: Partial<PanelOptions> & { lang?: Lang } = {}) {
  const { record, answers, steps, ...options } = scene;
  const host = stillHost({ ...record, lang }, answers);
  const page = await openPanel({ now: NOW, ...options, ...more, host });
  await steps?.(page);
  return { page, host };
}
/**
 * `at('14:00', 1)` is 14:00 on 13 November, in milliseconds. The day is simply added to 12 with no
 * carry into the next month, so `days` must stay between -2 and 18.
 */
const at = (time: string, days = 0) => new Date(`2026-11-${12 + days}T${time}:00-03:00`).getTime();

/**
 * Looked up by the exact project name; `task` falls back to a colour of its own for a name not
 * listed here.
 */
const TINTS: Record<string, string> = { Trabalho: '#6f93d8', Casa: '#4fb0a6', Rafael: '#dd7a52', Contas: '#dd7a52', Família: '#d65f7a' };
/**
 * An open task of the morning, not carried over. `more` is applied last and can replace any field,
 * but the id and colour of the project come from the `project` argument: giving another project in
 * `more` would leave those two behind. 'Família' becomes the id 'família', accent kept.
 */
export const task = (id: string, text: string, project = 'Geral', more: Partial<Task> = {}): Task => ({
  id,
  text,
  project,
  projectId: project.toLowerCase(),
  tint: TINTS[project] ?? '#9a78c8',
  mine: true,
  isMeeting: false,
  isBigRock: false,
  kind: '',
  importance: 3,
  urgency: 'settled',
  before: '',
  block: 'morning',
  reason: 'deep',
  reasonText: '',
  done: false,
  timebox: 0,
  ...more,
});
/**
 * Unlike in `task`, the colour is not derived from the project, so a scene that wants another
 * passes `tint`.
 */
export const parked = (id: string, text: string, more: Partial<ParkedItem> = {}): ParkedItem => ({
  id,
  text,
  project: 'Geral',
  tint: '#4fb0a6',
  mine: false,
  est_min: 0,
  kind: '',
  importance: 3,
  urgency: 'calm',
  why: '',
  ...more,
});
/**
 * `start` is in milliseconds, as `at` returns it. An empty `joinUrl` stands for a meeting without
 * a link.
 */
export const meeting = (uid: string, summary: string, start: number, joinUrl = '', tint = '#6f93d8'): CalendarEvent => ({
  uid,
  summary,
  start,
  joinUrl,
  tint,
});
/**
 * Tied to its task through `taskId`, so `promise('t1', ...)` has the id c-t1 and belongs to the
 * first task of `three`. It counts as already accepted and therefore does not ask for a review.
 */
export const promise = (taskId: string, person: string, status: CommitmentStatus = 'promised') => ({
  id: `c-${taskId}`,
  taskId,
  text: '',
  action: '',
  object: '',
  person,
  company: '',
  source: 'WhatsApp',
  ownership: 'me' as const,
  status,
  dueAt: null,
  dueText: '',
  confidence: 0.9,
  reviewStatus: 'accepted' as const,
  createdAt: at('08:00'),
  updatedAt: at('08:00'),
  evidence: '',
  origin: '',
});

/**
 * Both were finished before 09:10 on the same morning, in keeping with NOW.
 */
const done = [
  task('d1', 'Marcar a revisão do carro', 'Casa', { done: true, doneAt: at('08:20') }),
  task('d2', 'Responder a Bia sobre a viagem', 'Trabalho', { done: true, doneAt: at('08:50') }),
];
/**
 * Other lists pick from these by index, so a new order here changes the scenes `hoje-cheio` and
 * `escolher` as well.
 */
const three = [
  task('t1', 'Mandar o orçamento da cozinha revisado pro Rafael', 'Rafael'),
  task('t2', 'Terminar o relatório de outubro', 'Trabalho', { before: '18:00', timebox: 60, modelTimebox: 45 }),
  task('t3', 'Comprar ração da Mel', 'Casa'),
];
const kept = [
  parked('p1', 'Trocar a lâmpada do corredor', { why: 'guardado por você' }),
  parked('p2', 'Pedir a segunda via do boleto', { est_min: 15, tint: '#dd7a52' }),
  parked('p3', 'Renovar o passaporte', { due: '2026-11-20' }),
];
/**
 * A load of 3 and room for 3 make up the cap of 6. These numbers are written by hand and not
 * worked out from the tasks, so a scene with other tasks has to set them too: `escolher` has 2 and
 * 4, `hoje-vazio` 0 and 6. A scene that only swaps the tasks, such as `revisao-manha`, keeps 3 and
 * 3.
 */
export const DAY: Partial<RendererData> = {
  lang: 'pt',
  tasks: [...three, ...done],
  parked: kept,
  todayLoad: 3,
  todayRoom: 3,
  todayCap: 6,
  capturedToday: true,
  events: [
    meeting('m1', 'Alinhamento com a Marina', at('15:00'), 'https://meet.test/a'),
    meeting('m2', 'Dentista', at('09:30', 1), '', '#9a78c8'),
    meeting('m3', 'Planejamento com a Marina', at('14:00', 1), 'https://meet.test/b'),
  ],
  commitment: { commitments: [promise('t1', 'Rafael')], reviews: [], events: [], learner: {} },
};

/**
 * f5 is carried over from an earlier day, which is why `hoje-cheio` has a morning review to put
 * off first.
 */
const many = [
  task('f1', 'Devolver a ligação da escola do Téo', 'Família', { before: '11:00' }),
  three[0]!,
  three[1]!,
  task('f2', 'Pagar o condomínio', 'Casa', { timebox: 10 }),
  task('f3', 'Revisar o contrato da assessoria', 'Trabalho'),
  task('f4', 'Separar os documentos do passaporte', 'Geral', { timebox: 30 }),
  three[2]!,
  task('f5', 'Escrever pra vó Conceição', 'Família', { carried: true, rollCount: 1 }),
];
const choosing = [
  task('x1', 'Ligar pro contador', 'Trabalho', { timebox: 15 }),
  task('x2', 'Levar a Mel no veterinário', 'Casa', { timebox: 60 }),
  task('x3', 'Fechar a pauta de quinta', 'Trabalho', { timebox: 30 }),
  task('x4', 'Trocar a lâmpada do corredor', 'Casa', { timebox: 10 }),
  task('x5', 'Pedir a segunda via do boleto', 'Contas'),
  task('x6', 'Rascunhar a carta de apresentação', 'Geral', { timebox: 45 }),
];
/**
 * All three are carried over, as the morning review needs. y2 has rolled four times and has a long
 * text, so it shows the harder case.
 */
const left = [
  task('y1', 'Responder o e-mail da coordenação sobre as férias', 'Trabalho', { carried: true, rollCount: 1 }),
  task('y2', 'Descobrir por que o aquecedor do banheiro apaga sozinho no meio do banho', 'Casa', { carried: true, rollCount: 4 }),
  task('y3', 'Comprar ração da Mel', 'Casa', { carried: true, rollCount: 1 }),
];
/**
 * Ten, fifteen and five minutes, 30 in all.
 */
const STEPS = [
  { text: 'Abrir a planilha e conferir os totais', timebox_min: 10 },
  { text: 'Escrever três frases sobre o que mudou', timebox_min: 15 },
  { text: 'Mandar pro Paulo revisar', timebox_min: 5 },
];

/**
 * CSS counts from 1, so `row(2)` is the second row shown.
 */
const row = (n: number) => `.glance-row:nth-of-type(${n})`;
const chip = (page: PanelPage, n: number) => page.click(`.hchip:nth-child(${n})`);
/**
 * The row's buttons can be reached once its text has been clicked, and they are found by place:
 * the second adjusts and the first starts the focus. Changing their order in the page would send
 * these scenes elsewhere.
 */
const adjust = async (page: PanelPage) => {
  await page.click(`${row(2)} .glance-row-text`);
  await page.click('.glance-row-actions button:nth-child(2)');
};
const startFocus = async (page: PanelPage) => {
  await page.click(`${row(2)} .glance-row-text`);
  await page.click('.glance-row-actions button:nth-child(1)');
};

/**
 * The key becomes part of the picture's name and is matched by part, so asking for `hoje` also
 * takes `hoje-aberta` and the rest. The sets of scenes are merged into one object, where a
 * repeated key would replace the earlier scene.
 */
export const SCENES: Record<string, Scene> = {
  hoje: { record: DAY },
  'hoje-aberta': {
    record: DAY,
    async steps(page) {
      await page.click(`${row(1)} .glance-row-text`);
      await chip(page, 1);
    },
  },
  'hoje-guardadas': { record: { ...DAY, events: [] }, steps: (page) => chip(page, 2) },
  'hoje-reuniao': {
    record: {
      ...DAY,
      events: [meeting('m1', 'Alinhamento com a Marina', at('09:35'), 'https://meet.test/a')],
      pushback: [{ text: 'Apresentação da diretoria', message: 'pede 2h e hoje só sobra 1h entre as reuniões.' }],
    },
    // The meeting at 09:35 is 25 minutes after NOW, so the picture catches it shortly before it
    // starts.
    steps: (page) => chip(page, 3),
  },
  'hoje-cheio': {
    record: { ...DAY, tasks: many, todayLoad: 7, todayRoom: 0, events: [] },
    // The review of the carried task comes first; putting it off uncovers the full list.
    steps: async (page) => {
      await page.click('.triage-later');
    },
  },
  'hoje-vazio': { record: { ...DAY, tasks: done, todayLoad: 0, todayRoom: 6, events: [], parked: [kept[2]!] } },
  'hoje-menu': { record: DAY, steps: (page) => page.click(row(2), { button: 'right', position: { x: 90, y: 20 } }) },
  'hoje-ajustar': { record: DAY, steps: adjust },
  'hoje-passos': {
    record: DAY,
    answers: { 'task-split-suggest': () => ({ ok: true, steps: STEPS }) },
    // The offer to split belongs to the adjusting view, so that has to be open first. The answer
    // above supplies STEPS at once.
    async steps(page) {
      await adjust(page);
      await page.click('.split-offer');
    },
  },
  escolher: {
    record: { ...DAY, tasks: [three[0]!, three[2]!], choosing, todayLoad: 2, todayRoom: 4, events: [] },
    // Rows 1 and 3 are x1 and x3, with 15 and 30 minutes, so 45 minutes are chosen.
    async steps(page) {
      await page.click('.choose-row:nth-of-type(1)');
      await page.click('.choose-row:nth-of-type(3)');
    },
  },
  priorizar: { record: { ...DAY, events: [] }, steps: (page) => page.click('.prio-open') },
  'revisao-manha': { record: { ...DAY, tasks: left } },
  'revisao-parada': {
    record: { ...DAY, tasks: left },
    answers: { 'triage-keep': () => true },
    steps: (page) => page.click('.triage-actions .accent'),
  },
  portao: { record: { ...DAY, tasks: [], planningMode: 'daily-dump', capturedToday: false } },
  foco: {
    record: DAY,
    // Moves the clock 18 minutes and 42 seconds on, which gives the same reading in every picture.
    async steps(page) {
      await startFocus(page);
      await page.clock.fastForward('18:42');
    },
  },
  'foco-pausado': {
    record: DAY,
    // The time is moved before the pause, so the paused picture shows the same reading as `foco`.
    async steps(page) {
      await startFocus(page);
      await page.clock.fastForward('18:42');
      await page.click('.sprint-actions .accent');
    },
  },
  'foco-fim': {
    record: DAY,
    // One second past an hour, just beyond the 60 minutes that t2 has as its timebox.
    async steps(page) {
      await startFocus(page);
      await page.clock.fastForward('01:00:01');
    },
  },
  paleta: { record: DAY, steps: (page) => page.keyboard.press('Control+k') },
  'paleta-busca': {
    record: DAY,
    // The palette must be open before the typing starts, since the keys go to whatever has the
    // focus. "rela" is the beginning of "relatório" in t2.
    async steps(page) {
      await page.keyboard.press('Control+k');
      await page.keyboard.type('rela');
    },
  },
  aviso: {
    record: DAY,
    answers: { 'task-park': () => ({ ok: true, token: {}, data: DAY }) },
    // The answer hands back DAY as it was, so the notice appears while the record still holds the
    // parked task.
    async steps(page) {
      await page.click(row(2), { button: 'right' });
      await page.click('.quick-menu button:nth-child(4)');
    },
  },
  dicas: { record: DAY, storage: { 'zalmir.tips': 'on' }, steps: (page) => page.hover('.modes button:nth-child(2)') },
  ajustes: { record: DAY, steps: (page) => page.click('.gear') },
};

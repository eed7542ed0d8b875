/** Screens worth looking at: a record, and the steps that lead there. `test/browser/pictures.ts` takes their pictures. */
import type { CalendarEvent, CommitmentStatus, ParkedItem, RendererData, Task } from '../../desktop/contract.ts';
import type { PanelOptions, PanelPage } from './panel.ts';

export interface Scene extends Omit<PanelOptions, 'host' | 'theme' | 'pixel'> {
  record: Partial<RendererData>;
  answers?: Record<string, (...args: any[]) => unknown>;
  steps?(page: PanelPage): Promise<unknown>;
}

/** The pictures' own moment: a Thursday morning. */
export const NOW = new Date('2026-11-12T09:10:00-03:00');
const at = (time: string, days = 0) => new Date(`2026-11-${12 + days}T${time}:00-03:00`).getTime();

const TINTS: Record<string, string> = { Trabalho: '#6f93d8', Casa: '#4fb0a6', Rafael: '#dd7a52', Contas: '#dd7a52', Família: '#d65f7a' };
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
export const meeting = (uid: string, summary: string, start: number, joinUrl = '', tint = '#6f93d8'): CalendarEvent => ({
  uid,
  summary,
  start,
  joinUrl,
  tint,
});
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

const done = [
  task('d1', 'Marcar a revisão do carro', 'Casa', { done: true, doneAt: at('08:20') }),
  task('d2', 'Responder a Bia sobre a viagem', 'Trabalho', { done: true, doneAt: at('08:50') }),
];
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

export const SCENES: Record<string, Scene> = {
  hoje: { record: DAY },
  'hoje-vazio': { record: { ...DAY, tasks: done, todayLoad: 0, todayRoom: 6, events: [], parked: [kept[2]!] } },
  ajustes: { record: DAY, steps: (page) => page.click('.gear') },
  despejar: { record: DAY, steps: (page) => page.click('.modes button:nth-child(2)') },
  revisar: { record: DAY, steps: (page) => page.click('.modes button:nth-child(3)') },
};

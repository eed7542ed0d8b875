/** The closed window with the pet in its corner, as small as it gets: its balloons and its ring. */
import type { InboxItem } from '../../desktop/bridge/records/day.ts';
import type { PanelPage } from './panel.ts';
import { DAY, meeting, NOW, type Scene, task } from './scenes.ts';

export const SMALL = { width: 320, height: 500 };
const closed = { size: SMALL, open: false };
const soon = (minutes: number) => NOW.getTime() + minutes * 60_000;
const inbox = (text: string, more: Partial<InboxItem> = {}) =>
  ({ ...task('i1', text, 'Paulo', { person: 'Paulo' }), capturedAt: soon(-30), ...more }) as InboxItem;
const scene = (record: Scene['record'], more: Partial<Scene> = {}): Scene => ({ ...closed, record: { ...DAY, ...record }, ...more });

export const rest = async (page: PanelPage) => {
  await page.hover('.pet-hit');
  await page.waitForSelector('.pet-ring-btn');
};

export const COMPANION: Record<string, Scene> = {
  'balao-parado': scene({}),
  'balao-reuniao': scene({ events: [meeting('m1', 'Alinhamento com a Marina', soon(12), 'https://meet.test/a')] }),
  'balao-manha': scene({ tasks: DAY.tasks!.map((t) => ({ ...t, carried: true })) }),
  'balao-entrada': scene({
    inbox: [inbox('Mandar a planilha de custos revisada', { due: '2026-11-13' }), inbox('Confirmar a mesa de sábado', { id: 'i2' })],
  }),
  'balao-cheio': scene({
    todayRoom: 0,
    inbox: [
      inbox(
        'Mandar para o Paulo a planilha de custos revisada, com as três colunas novas que ele pediu na reunião de segunda e o resumo por mês, e avisar a Bia quando estiver lá',
        { due: '2026-11-13' },
      ),
    ],
  }),
  'balao-aviso': scene(
    { inbox: [inbox('Confirmar a mesa'), inbox('Mandar a planilha', { id: 'i2' })], todayRoom: 0 },
    {
      answers: { 'inbox-decide': () => ({ ok: true, token: { capped: true }, data: DAY }) },
      steps: (page) => page.click('.inbox-bubble .accent'),
    },
  ),
  'balao-guardadas': scene({ inboxAutoParked: 2 }),
  'balao-distracao': scene(
    {},
    { steps: (page) => page.push('nudge', { kind: 'focus-drift', site: 'youtube', label: 'YouTube', minutes: 30, open: 3 }) },
  ),
  'balao-apresentacao': scene({}, { steps: startTour }),
  'balao-apresentacao-2': scene({}, { steps: (page) => startTour(page).then(() => page.click('.tour-next')) }),
  'balao-radar': scene({}, { answers: { 'radar-aviso': () => true } }),
  'balao-versao': scene({ updateReady: '0.7.1' }),
  'balao-saude': scene({
    health: [
      {
        id: 'store',
        area: 'data',
        needsYou: true,
        fix: 'open-data-folder',
        text: 'O arquivo das suas tarefas estava danificado. Voltei a cópia de ontem às 18:40. O que veio depois dela pode faltar, e o arquivo antigo ficou guardado na pasta de dados.',
      },
    ],
  }),
  atalhos: scene({}, { steps: (page) => rest(page).then(() => page.hover('.pet-ring-btn:nth-child(2)')) }),
  'atalhos-borda': scene(
    { inbox: [inbox('Confirmar a mesa')] },
    { steps: (page) => rest(page).then(() => page.hover('.pet-ring-btn:nth-child(6)')) },
  ),
  'atalhos-esconder': scene({}, { steps: (page) => rest(page).then(() => page.click('.pet-ring-btn')) }),
};

/** The harness ends the tour for every page; this brings it back. */
async function startTour(page: PanelPage): Promise<void> {
  await page.evaluate(() => localStorage.removeItem('zalmir.tour'));
  await page.reload();
  await page.waitForSelector('.tour-bubble');
}

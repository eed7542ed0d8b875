/** What the radar found waits in the inbox for the person's decision, each task with its promise in the ledger. */
import { tr } from '../../panel/i18n.ts';
import type { App } from '../app/app.ts';
import { attempt } from '../app/life.ts';
import type { CapturedTask } from '../bridge/records/day.ts';
import type { CommitmentNotice } from '../bridge/records/promises.ts';
import type { TaskStore } from '../day/task-store.ts';
import type { Ledger } from '../promises/ledger.ts';
import { filePromises } from './file-promises.ts';
import { channelOf } from './labels.ts';
import type { RadarCandidate } from './lines.ts';
import { withoutPutOff } from './put-off.ts';
import { PromiseNotFiled } from './radar-queue.ts';

interface Proposal {
  candidate: RadarCandidate;
  person: string; // for whom it is to be done
  source: string; // the group that it was said in, or what the cloud service names
  confidence: number;
  logExtra?: Record<string, unknown>;
}
export type ProposeTasks = (tasks: CapturedTask[], about: Proposal) => void;

export function createProposals(app: App, { day, ledger }: { day: TaskStore; ledger: Ledger }): ProposeTasks {
  return function proposeRadarTasks(tasks, { candidate, person, source, confidence, logExtra }) {
    const { text: evidence, process, title, anyApp } = candidate;
    const fresh = withoutPutOff({ day, ledger }, tasks, { person, message: evidence, confidence });
    if (!fresh) throw new PromiseNotFiled('não consegui salvar o novo prazo');
    const adiadas = tasks.length - fresh.length;
    if (adiadas) attempt(app.log, 'radar: avisar a tela', () => app.push('data-changed'));
    const filed = filePromises({ day, ledger }, fresh, {
      evidence,
      person,
      source: source || person || process,
      channel: anyApp ? 'qualquer' : channelOf(process, title),
      confidence,
      explanation: tr('Você parece ter aceitado ou prometido uma próxima ação nesta conversa.'),
    });
    if (!filed) throw new PromiseNotFiled('não consegui salvar a tarefa do radar');
    const { added, promises } = filed;

    // the same words had come before the window said whose conversation it was
    const known = fresh.map((task) => task.text.trim()).filter((text) => !added.some((task) => task.text === text));
    const quemCompletado = known.filter((text) => person && ledger.completarQuem(text, { person, source: source || person })).length;
    app.log('radar promise result', {
      added: added.length,
      textOnly: true,
      ...(adiadas && { adiadas }),
      ...(quemCompletado && { quemCompletado }),
      ...logExtra,
    });
    if (!added.length) return;
    app.count('radar_created', added.length);
    app.count('inbox_added', added.length);
    tell(
      app,
      promises.map(({ id, text, person }) => ({ id, kind: 'creation', text, person })),
    );
  };
}

/** All is saved by now: a page that can't be told must not bring the message back. */
function tell(app: App, notices: CommitmentNotice[]) {
  if (app.win && !app.win.isVisible()) {
    app.pendingWhileHidden += notices.length;
    app.refreshTray();
  }
  attempt(app.log, 'radar: avisar a tela', () => {
    app.push('data-changed');
    for (const notice of notices) app.push('commitment-detected', notice);
  });
}

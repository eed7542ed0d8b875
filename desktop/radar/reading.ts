/** One sent message → tasks for the inbox, or a proposed change of an older promise. Nothing is decided for the person. */
import { getLang, tr } from '../../panel/i18n.ts';
import type { App } from '../app/app.ts';
import { attempt } from '../app/life.ts';
import { separarPrazo } from '../osterlo/despejo/plano-local.ts';
import { comDestino, formatoDoContexto, lerMensagem, linguaDaMensagem } from '../osterlo/index.ts';
import type { LocalModels } from '../osterlo/local-model.ts';
import { comDiaCerto } from '../osterlo/quando/dia-certo.ts';
import type { Ledger } from '../promises/ledger.ts';
import { clean } from '../promises/text.ts';
import { DAY } from '../time/durations.ts';
import { newDeadline, repeatsOpenCommitment } from './classifier.ts';
import type { CloudReading } from './cloud.ts';
import { personFromWindowTitle } from './labels.ts';
import type { RadarCandidate } from './lines.ts';
import type { ProposeTasks } from './proposals.ts';

interface ReadingOptions {
  app: Pick<App, 'log' | 'count' | 'push' | 'env'>;
  isOn: () => boolean;
  models: Pick<LocalModels, 'pt' | 'en' | 'current'>;
  ledger: Pick<Ledger, 'learnedProbability' | 'proposeTransition' | 'openCommitments'>;
  cloud: (candidate: RadarCandidate, person: string) => Promise<CloudReading>;
  proposeRadarTasks: ProposeTasks;
}
/** An older promise that the message moved. */
interface Moved {
  eventType: string;
  commitmentText: string;
}

const WORDS = new Map([
  ['high', 0.9],
  ['medium', 0.68],
]);
/**
 * Only the exact lower-case "high" and "medium" are in the table, so any other word, or none,
 * counts as 0.35.
 */
export const confidenceNumber = (word: unknown): number => WORDS.get(String(word)) ?? 0.35;
/** What was read counts more than what the person's answers have taught. */
const blend = (read: number, learned: number) => Math.min(0.98, Math.max(0.05, 0.8 * read + 0.2 * learned));
const percent = (share: number) => Math.round(share * 100);

export function createRadarReading({ app, isOn, models, ledger, cloud, proposeRadarTasks }: ReadingOptions) {
  const { log, count } = app;

  async function processRadarCandidate(candidate: RadarCandidate): Promise<void> {
    // Checked here and again after each model call, because the switch can change while a message
    // is being read.
    if (!isOn()) return;
    const { text, title, process } = candidate;
    const eventType = String(candidate.eventType ?? '').toUpperCase();
    const conversation = clean(candidate.conversation, 100);
    const person = conversation || personFromWindowTitle(title, process);
    // Needed for every event type: a local reading blends it again with the model's own confidence
    // for the tasks it finds.
    const learned = ledger.learnedProbability('creation', text, person);
    const likely = eventType === 'PROMISE' ? learned : ledger.learnedProbability('completion', text, person);
    // "high" with a learned 0.5 gives 0.8 × 0.9 + 0.2 × 0.5 = 0.82.
    const confidence = blend(confidenceNumber(candidate.confidence), likely);
    log('radar processing', {
      eventType,
      confidence: percent(confidence),
      chars: text.length,
      hasBounds: Boolean(candidate.bounds),
      hasConversation: conversation !== '',
    });

    const hasModel = models.current().disponivel();
    // Whatever is neither a promise nor plain chat, an empty event type included, is tried against
    // the older promises.
    const isNews = eventType !== 'PROMISE' && eventType !== 'CHAT';
    // Without a local model nothing goes on to the ledger or the cloud unless this variable is
    // exactly "1".
    if (!hasModel && app.env.PEVANTO_RADAR_ONLINE !== '1') {
      if (eventType !== 'CHAT') log('radar sem modelo local: mensagem nao lida', { eventType });
      return;
    }
    // before the message is read: it can't speak of the task that it creates itself
    const aberto = isNews ? proposeChange(candidate, eventType, person, confidence) : undefined;
    // The local model reads every event type, so a message that moves an older promise can still
    // create tasks of its own.
    if (hasModel) return processRadarLocally(candidate, { person, learned, aberto });
    // The cloud reads promises only; for the other types the proposed change above is all that can
    // come of the message.
    if (eventType !== 'PROMISE') return;
    const { tasks, source, hidden } = await cloud(candidate, person);
    if (!isOn()) return;
    proposeRadarTasks(tasks, { candidate, person, source, confidence, logExtra: { identitiesRestoredLocally: hidden } });
  }

  // Gives back the moved promise so that the local reading doesn't file it a second time. It is
  // undefined when the ledger proposes nothing, or when the promise isn't among the open ones.
  function proposeChange({ text: message, at }: RadarCandidate, eventType: string, person: string, confidence: number): Moved | undefined {
    const explanation =
      eventType === 'DELIVERY'
        ? tr('Esta mensagem parece dizer que você entregou algo que estava pendente.')
        : tr('Esta mensagem pode mudar um compromisso aberto.');
    const dueText = eventType === 'DEADLINE_CHANGE' ? newDeadline(message) : '';
    const proposal = ledger.proposeTransition({
      eventType,
      message,
      person,
      confidence,
      explanation,
      ...(eventType === 'DELEGATION' && { ownership: 'them' }), // "O Teo ficou de mandar"
      ...(dueText && { dueText, due: laterDay(dueText, at) }),
    });
    log('radar transition result', { eventType, proposed: proposal !== null });
    if (!proposal) return;
    attempt(log, 'radar: avisar a tela', () => app.push('data-changed'));
    const moved = ledger.openCommitments().find(({ id }) => id === proposal.commitmentId);
    // Missing parts join as empty strings, so the text has at least its two spaces.
    return moved && { eventType, commitmentText: [moved.text, moved.action, moved.object].join(' ') };
  }

  async function processRadarLocally(
    candidate: RadarCandidate,
    { person, learned, aberto }: { person: string; learned: number; aberto?: Moved },
  ): Promise<void> {
    const { text, context } = candidate;
    const appLang = getLang() === 'en' ? 'en' : 'pt';
    const asked = linguaDaMensagem(text) || appLang;
    // The message's own language wins if its model is available. With the app in "pt" and an
    // English message, a missing English model means that the "pt" one reads it.
    const lingua = models[asked].disponivel() ? asked : appLang;
    const { lidas, promessas } = await lerMensagem(models[lingua].ler, text, context, { lingua });
    if (!isOn()) return; // turned off meanwhile: nothing comes of it
    const found = promessas.filter(({ tarefa }) => !repeatsOpenCommitment(tarefa, aberto));
    // With no task left, the first part read still feeds the log; past the early return below,
    // this is the first found task.
    const first = found[0] ?? lidas[0];

    const recusas = lidas.flatMap(({ recusa }) => recusa ?? []);
    const pelaFrase = lidas.filter((part) => part.pelaFrase).length;
    const jaAberta = promessas.length - found.length;
    log('radar local', {
      promessa: first?.promessa === true,
      confianca: percent(first?.confianca ?? 0),
      ms: first?.ms ?? 0,
      contextLines: first?.contextLines ?? 0,
      conversa: formatoDoContexto(context),
      palavrasDaTarefa: first?.promessa ? wordsOf(first.tarefa) : 0,
      frases: lidas.length,
      tarefas: found.length,
      ...(lingua !== appLang && { lingua }),
      ...(recusas.length && { recusas: recusas.join(',') }),
      ...(pelaFrase && { pelaFrase }),
      ...(jaAberta && { jaAberta }),
    });
    // Returns after the log, so that a message without tasks still leaves its numbers there.
    if (!found.length) return;
    if (lingua === 'en') count('radar_local_en');
    if (found.some((part) => part.contextLines > 0)) count('radar_contexto');
    if (found.some((part) => part.semVocativo)) count('radar_vocativo');
    if (found.length > 1) count('radar_varias');

    // The first task's asker stands for the whole message, and all its tasks get the same person
    // and group.
    const asker = (first!.quemPediu ?? '').trim();
    // In the conversation "Obra", asker "Lena" makes the task for "Lena" with "Obra" as its group.
    // If the asker equals the conversation or the other side's name, the task is for the
    // conversation's person and the group stays empty.
    const isOtherSide = asker !== '' && (asker === person || asker === (candidate.otherSide ?? '').trim());
    const emGrupo = asker !== '' && person !== '' && !isOtherSide;
    const forWhom = isOtherSide ? person : asker || person;
    const group = emGrupo ? person : '';
    const tasks = found.map(({ tarefa, frase }) => {
      const task = lingua === 'en' ? tarefa : comDestino(tarefa, asker || person, frase);
      // Days count from when the message was sent, not read: a promise retried a day later keeps
      // the meaning of its "amanhã".
      const sent = new Date(candidate.at);
      const { texto, before, due, prazo } = separarPrazo(task, { lingua, hoje: sent });
      return {
        text: comDiaCerto(texto, sent),
        before,
        due,
        deadline_text: prazo,
        ownership: 'me' as const,
        person: forWhom,
        project: group,
      };
    });
    // An error thrown while filing isn't caught here; it rejects the promise that the caller
    // awaits. An empty source is replaced by the person's name or the process during filing.
    proposeRadarTasks(tasks, {
      candidate,
      person: forWhom,
      source: group,
      confidence: blend(first!.confianca, learned),
      logExtra: { local: true, comQuemPediu: asker !== '', emGrupo },
    });
  }

  return processRadarCandidate;
}

/** Put off on a Monday, "segunda" is the next one. */
function laterDay(words: string, at: number): string {
  // The words go in parentheses behind a dummy task "x", the form in which the deadline is split
  // off; only the date is used.
  const from = (day: number) => separarPrazo(`x (${words})`, { hoje: new Date(day) }).due;
  // The second try, as if sent a day later, runs only when the first finds no date; if both fail
  // the result is empty.
  return from(at) || from(at + DAY);
}

/** The deadline, in parentheses, is none of the task's words. */
function wordsOf(task: string): number {
  // "mandar o contrato (amanhã)" counts 3; an empty task counts 0.
  return task
    .replace(/\([^)]*\)/g, ' ')
    .split(/\s+/)
    .filter(Boolean).length;
}

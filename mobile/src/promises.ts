/**
 * Promises that the phone's radar found while the person was writing elsewhere. The native side keeps each until its task and
 * its promise are on the phone's disk: whatever ends the app on the way, it is handed over again, and never taken twice.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import type { CommitmentNotice } from '../../desktop/bridge/records/promises.ts';
import { errorText } from '../../desktop/files/error-text.ts';
import { separarPrazo } from '../../desktop/osterlo/despejo/plano-local.ts';
import { comDestino } from '../../desktop/osterlo/index.ts';
import { comDiaCerto } from '../../desktop/osterlo/quando/dia-certo.ts';
import { horaDoPrazo } from '../../desktop/osterlo/quando/hora.ts';
import { filePromises, promiseOf } from '../../desktop/radar/file-promises.ts';
import { withoutPutOff } from '../../desktop/radar/put-off.ts';
import type { Context } from '../../desktop/requests/context.ts';
import { dayKey } from '../../desktop/time/day-key.ts';
import { tr } from '../../panel/i18n.ts';
import type { WriteThrough } from './gravacoes.ts';
import type { NativePart, PhoneRadarEntry } from './native.ts';
import { channelOfApp, GRUPO_DO_CANAL } from './radar-channels.ts';

const REMEMBERED = 300;

interface PromiseOptions extends Pick<Context, 'day' | 'ledger' | 'count' | 'log' | 'clock'> {
  file: string; // the ids that were taken
  dataFiles: string[]; // where a taken promise must be saved
  isOn(): boolean;
  native: Pick<NativePart, 'pegarPromessas' | 'confirmarPromessas'>;
  writes: Pick<WriteThrough, 'terminadas' | 'naoSalvo'>;
  tell(notices: CommitmentNotice[]): void;
}

export function createPromises({ day, ledger, count, log, clock, native, writes, ...o }: PromiseOptions) {
  const taken = new Set<string>(readIds(o.file));
  let saved = [...taken]; // as the file has them

  /** The hand-over: at start, when new ones are told of, and each time the app comes back on screen. */
  async function collect(): Promise<void> {
    const entries = await native.pegarPromessas().then(
      ({ lista }) => lista ?? [],
      () => [],
    );
    if (!entries.length) return;
    const notices: CommitmentNotice[] = [];
    for (const entry of entries) {
      if (entry.id && taken.has(entry.id)) continue;
      try {
        const made = take(entry);
        if (!made) continue; // it couldn't be saved, and comes again
        notices.push(...made);
        if (entry.id) taken.add(entry.id);
      } catch (error) {
        log('radar: promessas ERRO', errorText(error, 120)); // the others needn't wait for it
      }
    }
    if (notices.length) o.tell(notices);
    void confirm(entries); // nobody waits for the disk
  }

  /** First the day and its ledger, then the ids, then the native side's own copy: an end between two of them loses nothing. */
  async function confirm(entries: PhoneRadarEntry[]): Promise<void> {
    const ids = entries.flatMap(({ id }) => (id && taken.has(id) ? [id] : []));
    await writes.terminadas();
    if (ids.some((id) => !saved.includes(id)) && !o.dataFiles.some(writes.naoSalvo)) {
      saved = [...taken].slice(-REMEMBERED);
      writeFileSync(o.file, JSON.stringify(saved));
      await writes.terminadas();
    }
    if ([...o.dataFiles, o.file].some(writes.naoSalvo)) return log('radar: promessas ficam no celular (a entrada nao foi gravada)');
    if (ids.length) await native.confirmarPromessas({ ids }).catch(() => {}); // the next time
  }

  /** Null when the day or the ledger couldn't be saved. */
  function take(entry: PhoneRadarEntry): CommitmentNotice[] | null {
    const found = o.isOn() && entry.promessa === true ? promisesIn(entry) : [];
    if (!found.length) return [];
    const { mensagem } = entry;
    const person = nameOf(entry.conversa);
    const sentAt = entry.em > 0 ? entry.em : clock();
    const tasks = found.map(({ tarefa, frase }) => planned(comDestino(tarefa, person, frase), person, sentAt, clock()));
    const channel = channelOfApp(entry.pacote);
    const learned = ledger.learnedProbability('creation', mensagem, person);
    const about = {
      evidence: mensagem,
      person,
      source: person || entry.app,
      channel,
      confidence: Math.min(0.98, Math.max(0.05, 0.8 * (Number(entry.confianca) || 0) + 0.2 * learned)),
      explanation: tr('Você parece ter aceitado ou prometido uma próxima ação nesta conversa.'),
    };
    const fresh = withoutPutOff({ day, ledger }, tasks, { ...about, message: mensagem });
    const filed = fresh && filePromises({ day, ledger }, fresh, about);
    if (!filed) {
      log('radar: nao consegui salvar');
      return null;
    }
    // the app may have ended when the task was on the disk and its promise wasn't
    for (const item of day.getInbox()) if (tasks.some(({ text }) => text === item.text)) promiseOf(ledger, item, about);

    const { promises } = filed;
    if (found.length > 1) count('radar_varias');
    const group = GRUPO_DO_CANAL.get(channel);
    for (const name of ['radar_created', 'inbox_added', ...(group ? [`radar_from_${group}`] : [])]) count(name, promises.length);
    log('radar promessas', { recebidas: found.length, viraram: promises.length });
    return promises.map(({ id, text, person }) => ({ id, kind: 'creation', text, person }));
  }

  return { collect };
}

const nameOf = (chat: unknown): string =>
  String(chat ?? '')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, 100);

function promisesIn({ tarefas, tarefa, mensagem }: PhoneRadarEntry): { tarefa: string; frase: string }[] {
  const given = tarefas?.length ? tarefas : [{ tarefa: tarefa ?? '' }];
  return given.map((one) => ({ frase: mensagem, ...one, tarefa: String(one.tarefa ?? '').trim() })).filter((one) => one.tarefa);
}

/** The deadline counts from when the message was sent: an hour of an earlier day is no limit of today. */
function planned(task: string, person: string, sentAt: number, now: number) {
  const { texto, prazo, due, before } = separarPrazo(task, { hoje: new Date(sentAt) });
  const today = dayKey(now);
  const hour = dayKey(sentAt) === today ? before : due === today ? horaDoPrazo(prazo) : '';
  return { text: comDiaCerto(texto, new Date(sentAt)), due, deadline_text: prazo, before: hour, ownership: 'me' as const, person };
}

function readIds(file: string): string[] {
  try {
    return JSON.parse(readFileSync(file, 'utf8')).map(String);
  } catch {
    return [];
  }
}

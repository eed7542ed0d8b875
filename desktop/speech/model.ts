/** The speech model: too large for the installer, so it is fetched once, when the person first asks to speak. */
import { createHash } from 'node:crypto';
import { chmodSync, mkdirSync, renameSync, rmSync, statfsSync, statSync } from 'node:fs';
import { open } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { tr } from '../../panel/i18n.ts';
import type { VoiceDownloadResult, VoiceProgress } from '../bridge/records/speech.ts';
import { messageOf } from '../files/error-text.ts';
import { tryTo } from '../files/try-to.ts';

/**
 * Fetches one pinned file and answers for its state on the disk. The body streams through a
 * SHA-256 digest into a .part file, which is renamed only when length and digest both match. The
 * shared variable running lasts as long as one download: it holds off a second download and a
 * removal, and carries the byte count and the abort switch for the other methods. Afterwards ready
 * goes by size alone, as hashing happens only during the download.
 */
export interface SpeechModel {
  file: string;
  url: string;
  bytes: number;
  sha256: string;
}
const SPARE_BYTES = 200 * 2 ** 20;
const REPORT_MS = 250;

export interface ModelOptions {
  folder: string;
  model: SpeechModel;
  fetch?: typeof fetch;
  clock?: () => number;
  /** Bytes that the person may still write there; null when the system doesn't tell. */
  freeSpace?: (folder: string) => number | null;
}

function freeSpaceOf(folder: string): number | null {
  try {
    const { bavail, bsize } = statfsSync(folder);
    return bavail * bsize;
  } catch {
    return null;
  }
}
export function sizeOf(file: string): number {
  // A file that can't be read counts as 0 bytes, the same as an empty one.
  return tryTo(() => statSync(file).size) ?? 0;
}

export function createModelStore({ folder, model, fetch: get = fetch, clock = Date.now, freeSpace = freeSpaceOf }: ModelOptions) {
  const path = join(folder, model.file);
  const part = `${path}.part`;
  let running: (VoiceProgress & { abort: AbortController }) | null = null;
  const ready = () => sizeOf(path) === model.bytes;

  /** Streams the body to the disk; only a whole and unaltered file gets the model's name. */
  async function fetchInto(download: NonNullable<typeof running>, onProgress: (progress: VoiceProgress) => void) {
    const answer = await get(model.url, { signal: download.abort.signal, redirect: 'follow' });
    if (!answer?.ok || !answer.body) throw new Error(`http-${answer?.status}`);
    const digest = createHash('sha256');
    const file = await open(part, 'w', 0o600);
    try {
      chmodSync(part, 0o600); // also over one that was left behind
      // Makes the first piece report at once; later ones wait for REPORT_MS to pass.
      let reported = -Infinity;
      for await (const piece of answer.body as unknown as AsyncIterable<Uint8Array>) {
        digest.update(piece);
        download.received += piece.length;
        // Checked before the write, so an answer that is too long never puts more than model.bytes
        // on the disk.
        if (download.received > model.bytes) throw new Error('tamanho');
        // On an open handle this writes from the current position, so the pieces follow one
        // another.
        await file.writeFile(piece);
        if (clock() - reported > REPORT_MS) {
          reported = clock();
          onProgress({ received: download.received, total: model.bytes });
        }
      }
      // The data must be on the disk before the rename gives it the final name.
      await file.sync();
    } finally {
      await file.close();
    }
    if (download.received !== model.bytes) throw new Error('tamanho');
    if (digest.digest('hex') !== model.sha256) throw new Error('verificacao');
    // A cancel may come after the last piece; without this line the model would be installed all
    // the same.
    if (download.abort.signal.aborted) throw new Error('cancelado');
    renameSync(part, path);
    onProgress({ received: model.bytes, total: model.bytes });
  }

  async function downloadModel({
    onProgress = () => {},
  }: {
    onProgress?: (progress: VoiceProgress) => void;
  } = {}): Promise<VoiceDownloadResult> {
    if (ready()) return { ok: true, already: true };
    if (running) return { ok: false, error: tr('o download já está em andamento') };
    const download = { received: 0, total: model.bytes, abort: new AbortController() };
    // Nothing is awaited between the test of running and this line, so two calls can't both get
    // through.
    running = download;
    try {
      mkdirSync(folder, { recursive: true });
      const free = freeSpace(dirname(path));
      // An unknown amount of free space doesn't stop the download.
      if (free !== null && free < model.bytes + SPARE_BYTES) return { ok: false, error: tr('falta espaço no disco para o modelo de voz') };
      await fetchInto(download, onProgress);
      return { ok: true };
    } catch (error) {
      rmSync(part, { force: true });
      // Asked first, because an abort can surface as different errors depending on where it
      // struck.
      if (download.abort.signal.aborted) return { ok: false, error: tr('cancelado'), reason: 'cancelado' };
      const reason = messageOf(error).slice(0, 60);
      const altered = /tamanho|verificacao/.test(reason);
      return {
        ok: false,
        error: altered ? tr('o arquivo baixado não conferiu; tente de novo') : tr('não consegui baixar o modelo de voz; confira a conexão'),
        reason,
      };
    } finally {
      running = null;
    }
  }

  return {
    path,
    ready,
    downloadModel,
    downloading: (): VoiceProgress | null => running && { received: running.received, total: running.total },
    cancelDownload() {
      // Only gives the signal: running stays set until downloadModel has cleaned up, so a new
      // download is refused until then.
      running?.abort.abort();
      return running !== null;
    },
    removeModel() {
      if (running) return false;
      try {
        rmSync(path, { force: true });
      } catch {
        return false;
      }
      return !ready();
    },
  };
}

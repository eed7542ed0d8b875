/**
 * The diagnostic log: a line an event, small enough to send by mail, and every line again with its date in a monthly
 * archive. Numbers, names, flags and reasons only: never the text of a task, a message or a chat. Nothing here fails.
 */
import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, statSync, unlinkSync, writeFileSync } from 'node:fs';
import { release } from 'node:os';
import { join } from 'node:path';
import { dayKey } from '../time/day-key.ts';
import { DATA_DIR } from './paths.ts';
import { tryTo } from './try-to.ts';

export const MAX_BYTES = 512 * 1024;
export const ARCHIVE_MAX_BYTES = 64 * 1024 * 1024;

const HEADER = '=== Pevanto diagnostic log ===';
const ROTATED = '=== log rotacionado (limite de tamanho) — sessão continua; trecho anterior em diagnostico.old.log ===';
const MONTH_FULL = '=== arquivo do mês passou de 64 MB: parei de arquivar até o mês virar ===';

export function createDiagLog({ folder, clock = () => new Date() }: { folder: string; clock?: () => Date }) {
  const LOG_FILE = join(folder, 'diagnostico.log');
  const OLD_FILE = join(folder, 'diagnostico.old.log');
  const ARCHIVE_DIR = join(folder, 'logs');
  let written = 0;
  const archive = { month: '', size: 0, full: false };
  const monthFile = (month: string) => join(ARCHIVE_DIR, `${month}.log`);

  /** Starts the run's own file; called once, before anything else logs. */
  function boot({ version, host, installed }: { version: string; host: string; installed: boolean }) {
    tryTo(() => {
      mkdirSync(folder, { recursive: true });
      takeInOlderRuns();
      rotate();
    });
    log(HEADER);
    log('version', version, host, process.versions.electron ?? process.version, 'packaged', installed);
    log('platform', process.platform, release(), 'arch', process.arch);
    if (process.platform !== 'linux') return;
    const env = (name: string) => process.env[name] || '(unset)';
    for (const name of ['XDG_SESSION_TYPE', 'XDG_CURRENT_DESKTOP', 'WAYLAND_DISPLAY', 'ELECTRON_OZONE_PLATFORM_HINT']) log(name, env(name));
    log('GDK_BACKEND', env('GDK_BACKEND'), 'APPIMAGE', process.env.APPIMAGE ? 'yes' : 'no');
  }

  function log(...parts: unknown[]) {
    if (written > MAX_BYTES) {
      rotate();
      log(ROTATED);
    }
    const now = clock();
    const line = `${timeOf(now)}  ${parts.map(textOf).join(' ')}\n`;
    written += line.length;
    tryTo(() => archiveLine(now, line));
    tryTo(() => appendFileSync(LOG_FILE, line));
  }

  function rotate() {
    tryTo(() => unlinkSync(OLD_FILE));
    tryTo(() => renameSync(LOG_FILE, OLD_FILE));
    tryTo(() => writeFileSync(LOG_FILE, ''));
    written = 0;
  }

  function archiveLine(now: Date, line: string) {
    const day = dayKey(now);
    const month = day.slice(0, 7);
    if (month !== archive.month) {
      takeInOlderRuns();
      Object.assign(archive, { month, size: tryTo(() => statSync(monthFile(month)).size) ?? 0, full: false });
    }
    if (archive.full) return;
    archive.full = archive.size > ARCHIVE_MAX_BYTES;
    const entry = `${day} ${archive.full ? `${line.slice(0, 12)}  ${MONTH_FULL}\n` : line}`;
    appendFileSync(monthFile(month), entry);
    archive.size += Buffer.byteLength(entry);
  }

  /** Lines from before there was an archive have no date: it is counted back from the file's last change. */
  function takeInOlderRuns() {
    if (existsSync(ARCHIVE_DIR)) return;
    mkdirSync(ARCHIVE_DIR, { recursive: true });
    for (const file of [OLD_FILE, LOG_FILE]) {
      tryTo(() => {
        const lines = readFileSync(file, 'utf8').split(/\r?\n/).filter(Boolean);
        const days = daysOf(lines, statSync(file).mtime);
        lines.forEach((line, i) => {
          tryTo(() => appendFileSync(monthFile(days[i]!.slice(0, 7)), `${days[i]} ${line}\n`));
        });
      });
    }
  }

  return { boot, log, LOG_FILE, ARCHIVE_DIR };
}

/** The day of each line, from the last one back: a time later than the next line's is of the day before. */
function daysOf(lines: string[], lastChange: Date): string[] {
  const day = new Date(lastChange.getFullYear(), lastChange.getMonth(), lastChange.getDate(), 12);
  let nextTime = '';
  return lines
    .toReversed()
    .map((line) => {
      const time = /^\d\d:\d\d:\d\d/.exec(line)?.[0];
      if (time && nextTime && time > nextTime) day.setDate(day.getDate() - 1);
      nextTime = time ?? nextTime;
      return dayKey(day);
    })
    .reverse();
}

function timeOf(t: Date): string {
  const [hours, minutes, seconds] = [t.getHours(), t.getMinutes(), t.getSeconds()].map((n) => String(n).padStart(2, '0'));
  return `${hours}:${minutes}:${seconds}.${String(t.getMilliseconds()).padStart(3, '0')}`;
}

function textOf(part: unknown): string {
  return typeof part === 'string' ? part : (tryTo(() => JSON.stringify(part)) ?? '');
}

/** The program's own. */
export const { boot, log, LOG_FILE, ARCHIVE_DIR } = createDiagLog({ folder: DATA_DIR });

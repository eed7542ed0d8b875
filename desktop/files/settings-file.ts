/**
 * `settings.json`: the person's choices. Whoever changes one reads the whole, changes the copy and writes the whole
 * back, with no wait in between. Reads never fail; writes throw.
 */
import { join } from 'node:path';
import { tr } from '../../panel/i18n.ts';
import type { LoadProblem } from '../bridge/records/health.ts';
import { isRecord } from './is-record.ts';
import { DATA_DIR } from './paths.ts';
import { readJson, renewBackup, writeAtomic } from './safe-json.ts';

export type Settings = Record<string, any>;
export type Consent = (typeof CONSENTS)[number];

/** On unless the person refused. */
const CONSENTS = ['usage_counts', 'radar_consent', 'focus_guard_consent'] as const;

export function createSettingsFile(file: string) {
  let lastGood: Settings | null = null;
  let firstProblem: LoadProblem | null = null;
  let canWrite: boolean | null = null; // not known before the first read
  let refusalsLost = false; // the settings are gone, and with them what the person had refused
  let latestProblem: LoadProblem | null = null;
  let lastTold = '';
  let listener: ((problem: LoadProblem) => void) | null = null;

  function tell(problem: LoadProblem) {
    const version = `${problem.kind}|${problem.copy}`;
    if (!listener || version === lastTold) return;
    lastTold = version;
    try {
      listener(problem);
    } catch {}
  }

  /** A copy, free to be changed. A damaged file reads as its backup, else as the settings last seen. */
  function readSettingsFile(): Settings {
    const read = readJson(file, { usable: isRecord });
    canWrite = read.canWrite;
    if (isRecord(read.value)) {
      lastGood = read.value;
      refusalsLost = false;
    } else if (read.problem && !lastGood) refusalsLost = true;
    if (read.problem) {
      firstProblem ??= read.problem;
      latestProblem = read.problem;
      tell(read.problem);
    }
    return copyOf(lastGood ?? {});
  }

  /** Replaces the whole file. */
  function writeSettingsFile(value: Settings = {}) {
    if (canWrite === null) readSettingsFile();
    if (!canWrite) throw new Error(tr('settings.json ilegível e sem cópia guardada; não sobrescrevo'));
    const settings = copyOf(value);
    if (refusalsLost) for (const consent of CONSENTS) settings[consent] ??= false;
    if (!writeAtomic(file, settings)) throw new Error(tr('não consegui gravar settings.json'));
    renewBackup(file); // a refused consent or a removed calendar must not come back
    lastGood = settings;
    refusalsLost = false;
  }

  /** Whether the person lets it happen; with their refusals lost, only what they allowed again. */
  function consentOn(settings: Settings | null | undefined, consent: Consent): boolean {
    return settings?.[consent] === undefined ? !refusalsLost : settings[consent] !== false;
  }

  /** Who had turned data sharing off before there was a switch for the counts meant them too. */
  function usageCountsOn(settings?: Settings | null): boolean {
    if (typeof settings?.usage_counts === 'boolean') return settings.usage_counts;
    return !refusalsLost && settings?.share_data !== false;
  }

  return {
    SETTINGS_FILE: file,
    readSettingsFile,
    writeSettingsFile,
    consentOn,
    usageCountsOn,
    /** The first problem of this run, for the health notices. */
    getProblem: () => firstProblem,
    /** Hears of each damaged version once, also of one that was met before there was a listener. */
    setProblemListener(heard: unknown) {
      listener = typeof heard === 'function' ? (heard as typeof listener) : null;
      if (latestProblem) tell(latestProblem);
    },
  };
}

function copyOf(settings: Settings): Settings {
  return JSON.parse(JSON.stringify(settings));
}

/** The program's own. */
export const { SETTINGS_FILE, readSettingsFile, writeSettingsFile, consentOn, usageCountsOn, getProblem, setProblemListener } =
  createSettingsFile(process.env.PEVANTO_SETTINGS_FILE || join(DATA_DIR, 'settings.json'));

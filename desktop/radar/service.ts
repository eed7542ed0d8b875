/** The radar's place in the program: when its helper runs, and what becomes of the messages that it sees. */
import type { App } from '../app/app.ts';
import { attempt } from '../app/life.ts';
import { createRestarts, hasHelper, type StartHelper } from '../app/outside-helper.ts';
import type { ReviewCorrections } from '../bridge/records/day.ts';
import type { Commitment } from '../bridge/records/promises.ts';
import type { TaskStore } from '../day/task-store.ts';
import { consentOn, type Settings } from '../files/settings-file.ts';
import { type LocalModels, osterloDir } from '../osterlo/local-model.ts';
import type { Ledger } from '../promises/ledger.ts';
import { FROM_RADAR } from '../promises/promises.ts';
import { type CloudOptions, createCloudReader } from './cloud.ts';
import { RADAR_HELPER, type RadarHelperHandle, startCommitmentRadar } from './helper.ts';
import { channelGroup } from './labels.ts';
import { createProposals } from './proposals.ts';
import { createRadarQueue } from './radar-queue.ts';
import { createRadarReading } from './reading.ts';
import type { RadarRetry } from './retry-store.ts';
import { teachModelWords } from './words.ts';

export interface Radar {
  /** Whether it can run on this computer at all. */
  available: boolean;
  isOn(settings: Settings): boolean;
  running(): boolean;
  start(): void; // does nothing when it can't run, is off or runs already
  stop(): void;
  /** How many messages are kept for a later reading. */
  waiting(): number;
  /** Deletes the messages kept for a later reading. */
  forgetWaiting(): void;
  /** The person judged a promise that it found; the commitment as it was before. */
  countVerdict(commitment: Commitment | undefined, kept: boolean, corrections: ReviewCorrections): void;
}

interface RadarOptions {
  day: TaskStore;
  ledger: Ledger;
  models: Pick<LocalModels, 'pt' | 'en' | 'current' | 'stop'>;
  captureShot: CloudOptions['captureShot'];
  retry: RadarRetry;
  clock?: () => number;
  startHelper?: StartHelper;
}

export function createRadar(app: App, { day, ledger, models, captureShot, retry, clock = Date.now, startHelper }: RadarOptions) {
  const { log, count, settings } = app;
  const wanted = app.shell.facts.installed || app.args.includes('--commitment-radar');
  const available = () => app.platform === 'win32' && wanted && hasHelper(RADAR_HELPER);
  const isOn: Radar['isOn'] = (known) => consentOn(known, 'radar_consent');
  const isOnNow = () => isOn(settings.read());
  let stopped = false; // for this run, whatever the settings could be told

  const cloud = createCloudReader({ captureShot, log, count, clock });
  const read = createRadarReading({
    app,
    isOn: () => !stopped && isOnNow(),
    models,
    ledger,
    cloud: cloud.read,
    proposeRadarTasks: createProposals(app, { day, ledger }),
  });
  let knowsWords = false;
  const radarLine = createRadarQueue({
    run(candidate) {
      if (!knowsWords) teachModelWords(osterloDir, log); // not at the start, which has better to do
      knowsWords = true;
      return read(candidate);
    },
    retry,
    log,
    count,
    consentOn: isOnNow,
  });

  let helper: RadarHelperHandle | null = null; // also one that died, until it is replaced
  let startedAt = 0;
  const restarts = createRestarts(() => {
    helper = null;
    start();
  }, clock);

  function start() {
    stopped = false;
    if (!available() || helper || !isOnNow()) return;
    startedAt = clock();
    const mine: RadarHelperHandle = startCommitmentRadar({
      log,
      count,
      clock,
      platform: app.platform,
      start: startHelper,
      onCandidate: (candidate) => radarLine.enqueue(candidate),
      lerTudo: () => models.current().disponivel(),
      qualquerApp: settings.read().radar_any_app === true,
      onExit() {
        if (mine !== helper) return; // its end was wanted
        if (isOnNow()) return scheduleRestart();
        helper = null;
        app.refreshTray();
      },
    });
    helper = mine;
    app.refreshTray();
  }

  function scheduleRestart() {
    const restart = restarts.schedule(startedAt);
    if (!restart) return;
    count('radar_helper_restarts');
    log('radar helper restart agendado', restart);
  }

  function stop() {
    if (app.isQuitting) radarLine.keepUnfinished();
    stopped = true;
    restarts.cancel();
    models.stop();
    if (!helper) return;
    const mine = helper;
    helper = null;
    mine.stop();
    cloud.forgetCalls();
    app.refreshTray();
  }

  attempt(log, 'radar e energia', () => {
    app.shell.on('suspend', () => helper?.noteResume?.());
    app.shell.on('resume', () => {
      log('maquina acordou');
      helper?.noteResume?.();
    });
  });

  const countVerdict: Radar['countVerdict'] = (commitment, kept, { text = '' } = {}) => {
    if (commitment?.origin !== FROM_RADAR) return;
    const group = channelGroup(commitment.channel);
    if (group) count(`radar_${kept ? 'ok' : 'no'}_${group}`);
    if (kept && text.trim() && text.trim() !== commitment.text.trim()) count('radar_edited');
  };

  const radar: Radar = {
    get available() {
      return available();
    },
    isOn,
    running: () => helper !== null,
    start,
    stop,
    waiting: () => retry.summary().waiting,
    forgetWaiting: retry.clear,
    countVerdict,
  };
  const drain = async (now?: number) => (stopped ? undefined : radarLine.drain(now));
  return { radar, drain, enqueue: radarLine.enqueue };
}

/**
 * A store's state in memory and its file on the disk, kept the same: every change is saved or taken back.
 *
 *     const kept = keepState({ file, state, canWrite });
 *     kept.change((day) => { day.note = ''; return true; }, false);   // false when it couldn't be saved
 *
 * Two stores change together or not at all with `both`: their own operations run as always, but nothing is written
 * until the work is done. Then both temporary files are written and both renamed. When the work answers null or false,
 * throws, or one of the files can't be written, both stores are as before.
 *
 *     const token = both(day, ledger, () => {
 *       const token = day.triageDone(id);
 *       return token && ledger.markTaskDone(id, true) && token;
 *     });
 */
import { type FileText, renewBackup, toText, writeAll } from './safe-json.ts';

export interface KeptState<T> {
  /** Only `change` and `note` alter it. It is another object after a change that couldn't be saved. */
  readonly state: T;
  /**
   * Answers what `alter` answers once that is on the disk, else `failure` with the state as before.
   * An `alter` that finds nothing to do answers `failure` itself and has touched nothing.
   */
  change<R, F = null>(alter: (state: T) => R, failure?: F): R | F;
  /** Alters the memory alone; the file learns of it with the next change. */
  note(alter: (state: T) => void): void;
  /** What the last change took away leaves the backup too. */
  renewBackup(): void;
  /** For `both`. */
  joint: Joint;
}
export interface Joint {
  hold(): void;
  /** What must be written, if anything. */
  pending(): FileText[];
  release(saved: boolean): void;
}
/** A store that can change together with another one. */
interface Joinable {
  kept: { joint: Joint };
}

interface KeepOptions<T> {
  file: string;
  state: T;
  canWrite?: boolean; // false: refuse every change
  outdated?: boolean; // the file holds something that the state no longer does: the next change writes in any case
  revive?: (state: T) => T; // after the state was read back from its text
}

export function keepState<T extends object>({
  file,
  state,
  canWrite = true,
  outdated = false,
  revive = (s) => s,
}: KeepOptions<T>): KeptState<T> {
  // the text of the state as it last stood: a change needs no copy made before it
  let settled = toText(state);
  let offered = settled; // the text that is being written
  let onDisk = outdated ? null : settled; // null: not known, as after a refused save of two files
  let held = false;

  const putBack = () => {
    state = revive(JSON.parse(settled));
  };
  const pending = () => {
    offered = toText(state);
    if (offered === onDisk) return [];
    onDisk = null;
    return [{ file, text: offered }];
  };
  const settle = (saved: boolean) => {
    if (saved) settled = onDisk = offered;
    else putBack();
  };

  return {
    get state() {
      return state;
    },
    change<R, F = null>(alter: (state: T) => R, failure: F = null as F): R | F {
      if (!canWrite) return failure;
      let answer: R | F;
      try {
        answer = alter(state);
      } catch (error) {
        if (!held) putBack();
        throw error;
      }
      if (held || Object.is(answer, failure)) return answer;
      const write = pending();
      const saved = !write.length || writeAll(write);
      settle(saved);
      return saved ? answer : failure;
    },
    note(alter) {
      alter(state);
      if (held) return;
      settled = toText(state);
      onDisk &&= settled;
    },
    renewBackup: () => renewBackup(file),
    joint: {
      hold() {
        held = true;
      },
      pending,
      release(saved) {
        held = false;
        settle(saved);
      },
    },
  };
}

/** `refused` hears which of the two couldn't be written. */
export function both<R>(a: Joinable, b: Joinable, work: () => R, refused: (store: Joinable) => void = () => {}): R | null {
  const joints = [a.kept.joint, b.kept.joint];
  let saved = false;
  for (const joint of joints) joint.hold();
  try {
    const answer = work();
    if (answer === null || answer === false) return answer;
    const ofA = a.kept.joint.pending();
    const writes = [...ofA, ...b.kept.joint.pending()];
    saved = writeAll(writes, (file) => refused(ofA.some((write) => write.file === file) ? a : b));
    return saved ? answer : null;
  } finally {
    for (const joint of joints) joint.release(saved);
  }
}

/** Two stores change, the second after the first; when one of them refuses, neither has changed. */
export function changeTogether<A, B>(
  first: Joinable,
  change: () => A | null | false,
  second: Joinable,
  follow: (changed: A) => B | null | false,
): { changed: A; followed: B; refusedBy?: undefined } | { changed: null; followed?: undefined; refusedBy: Joinable } {
  let refusedBy = first;
  const answer = both(
    first,
    second,
    () => {
      const changed = change();
      if (!changed) return null;
      refusedBy = second;
      const followed = follow(changed);
      return followed ? { changed, followed } : null;
    },
    (store) => {
      refusedBy = store;
    },
  );
  return answer ?? { changed: null, refusedBy };
}

/** The page's short log: numbers, names and reasons, carried from one start to the next. */
const MOST = 400;
const CARRIED = 150;
const WRITE_AFTER_MS = 1000;

export function createPageLog(write: (text: string) => void) {
  let lines: string[] = [];
  let waiting: ReturnType<typeof setTimeout> | undefined;
  let carried = false; // before that, a write would replace what earlier runs had to say

  function flush() {
    if (!waiting) return;
    clearTimeout(waiting);
    waiting = undefined;
    write(`${lines.join('\n')}\n`);
  }
  function add(line: string) {
    lines = [...lines, line].slice(-MOST);
    if (carried) waiting ??= setTimeout(flush, WRITE_AFTER_MS);
  }

  return {
    log(...parts: unknown[]) {
      const line = [new Date().toISOString(), ...parts.map((part) => (typeof part === 'string' ? part : JSON.stringify(part)))].join(' ');
      add(line);
      console.log(`[pevanto] ${line}`);
    },
    /** Goes before this run's own lines. */
    carryOn(earlier = '') {
      const last = earlier.split('\n').filter(Boolean).slice(-CARRIED);
      lines = [...last, '----', ...lines].slice(-MOST);
      carried = true;
    },
    /** Writes what waits, if anything. */
    flush,
  };
}

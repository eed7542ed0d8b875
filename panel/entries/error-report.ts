/**
 * Tells the main process of every error of the page. First script of all, so that it sees the others fail.
 * A message can quote what somebody wrote: no quoted text and no path leaves the page.
 */
import type { RendererErrorReport } from '../../desktop/bridge/records/page.ts';

const MOST = 20; // an error repeated in a loop can't flood the log
let sent = 0;

addEventListener(
  'error',
  (event) => {
    const source = (event.target as { src?: unknown } | null)?.src;
    if (typeof source === 'string' && source) report('load', null, `nao carregou ${(source.split('/').pop() ?? '').slice(0, 60)}`);
    else report('error', event.error, event.message);
  },
  true,
);
addEventListener('unhandledrejection', ({ reason }) => {
  report('rejection', reason && typeof reason === 'object' ? reason : null, typeof reason === 'string' ? reason : '');
});

function report(kind: string, error: Partial<Error> | null, fallback: string): void {
  const bridge = (globalThis as { brain?: { reportError?: (report: RendererErrorReport) => void } }).brain;
  if (sent >= MOST || !bridge?.reportError) return;
  sent++;
  try {
    bridge.reportError({
      kind,
      name: String(error?.name ?? '').slice(0, 40),
      msg: clean(error?.message || fallback),
      at: where(error?.stack),
    });
  } catch {}
}

/** Everything from the first quote mark to the last is left out; an apostrophe inside a word is none. */
function clean(text: unknown): string {
  const line = String(text ?? '').replace(/\s+/g, ' ');
  const marks = [...line.matchAll(/["`«»“”]|(?<![\p{L}\p{N}])'|'(?![\p{L}\p{N}])/gu)].map((m) => m.index);
  if (!marks.length) return line.slice(0, 160);
  const end = marks.length > 1 ? marks.at(-1)! + 1 : line.length;
  return `${line.slice(0, marks[0])}…${line.slice(end)}`.slice(0, 160);
}

/** The first frame's file name and line. */
function where(stack: unknown): string {
  const frame = String(stack ?? '')
    .split('\n')
    .find((line) => /:\d+:\d+/.test(line));
  return frame?.match(/[\w.-]+\.(?:js|ts|tsx|html):\d+/)?.[0] ?? '';
}

/**
 * What the program does when a data file can't be saved. A failure that goes on is logged and counted once an hour:
 * the count is itself saved, and would otherwise report its own failure every few seconds.
 */
import type { Log } from '../app/app.ts';
import type { WriteFailReport } from '../files/safe-json.ts';
import { createHourlyNews } from '../time/hourly-news.ts';

interface WriteFailureOptions {
  log: Log;
  count: (name: 'data_problems') => void;
  clock?: () => number;
}

/** For `setWriteFailListener`. */
export function reportWriteFailures({ log, count, clock = Date.now }: WriteFailureOptions) {
  const failures = createHourlyNews(clock);
  return (report: WriteFailReport) => {
    if (!failures.isNews(report.arquivo, report.code)) return;
    log('gravar FALHOU', report);
    count('data_problems');
  };
}

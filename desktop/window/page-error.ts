/** The page's own errors, cut to what the log may hold. */
import { isRecord } from '../files/is-record.ts';

const FIELDS = { tipo: ['kind', 12], nome: ['name', 40], msg: ['msg', 160], onde: ['at', 80] } as const;

export function errorReport(report: unknown) {
  const given = isRecord(report) ? report : {};
  const text = (name: string, length: number) =>
    String(given[name] ?? '')
      .replace(/[\r\n]+/g, ' ')
      .slice(0, length);
  return Object.fromEntries(Object.entries(FIELDS).map(([field, [name, length]]) => [field, text(name, length)]));
}

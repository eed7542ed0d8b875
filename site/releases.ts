/** The release notes as the site tells them: headlines only, newest first. */
import type { ReleaseEntry } from '../panel/release-notes.ts';
import { type Lang, MONTHS, plain, type Say } from './language.ts';

/**
 * Turns the release notes, an object keyed by version, into what the pages show. newestFirst()
 * orders the keys; newest() names the first of them and timeline() makes a row of each, both with
 * a fallback where a translation is missing.
 */
type Releases = Readonly<Record<string, ReleaseEntry>>;

/** As numbers: 0.10.0 comes after 0.9.3. */
export const newestFirst = (releases: Releases = {}): string[] =>
  Object.keys(releases).sort((a, b) => {
    const [as, bs] = [a, b].map((version) => version.split('.').map(Number)) as [number[], number[]];
    // A difference of zero falls through to the next part: 1.2.10 and 1.2.9 tie twice, then 10
    // beats 9.
    return bs[0]! - as[0]! || bs[1]! - as[1]! || bs[2]! - as[2]!;
  });

/** What the newest version is called; none before the first. */
export function newest(releases: Releases, t: Say): { version: string; title: string } | undefined {
  const [version] = newestFirst(releases);
  if (!version) return undefined;
  const { title, en } = releases[version]!;
  return { version, title: t(title || 'O Pevanto mudou', en?.title || 'See what changed') };
}

const DATE = /^(?:(\d{1,2}) de )?([a-zç]+) de (\d{4})$/i;
/**
 * The day is optional and loses its leading zero: "05 de março de 2025" ends in "5, 2025". A date
 * that doesn't fit, or an unknown month, comes back unchanged.
 */
export function englishDate(date: string): string {
  const [, day, name = '', year] = DATE.exec(date) ?? [];
  const month = MONTHS.en[MONTHS.pt.indexOf(name.toLowerCase())];
  if (!month) return date;
  return day ? `${month} ${Number(day)}, ${year}` : `${month} ${year}`;
}

export function timeline(releases: Releases | undefined, lang: Lang): string {
  return newestFirst(releases)
    .map((version) => {
      const { title, date, en } = releases![version]!;
      const own = lang === 'pt' ? { title, date } : { title: en?.title, date: en?.date || englishDate(date ?? '') };
      // An untranslated headline stays Portuguese on the English page, marked as such so that
      // screen readers pronounce it properly.
      const headline =
        own.title || lang === 'pt' ? `<span class="t">${plain(own.title)}</span>` : `<span class="t" lang="pt-BR">${plain(title)}</span>`;
      return `<div class="release"><p class="rv"><span class="v">v${plain(version)}</span>${headline}<span class="d">${plain(own.date)}</span></p></div>`;
    })
    .join('\n');
}

/*
 * Checks the website's wording helpers with fixed inputs: translated dates, the release timeline,
 * the privacy text and the demo's day. The functions are called directly and get their language as
 * a code or as a say function made once for Portuguese and once for English. No page or browser is
 * involved.
 */
import { expect, test } from 'vitest';
import { dateLine, linesOf, sextaQueVem, tasksOf } from '../../site/demo/day.ts';
import { sayIn } from '../../site/language.ts';
import { textFor } from '../../site/pages/legal.ts';
import { englishDate, newest, newestFirst, timeline } from '../../site/releases.ts';

const [pt, en] = [sayIn('pt'), sayIn('en')];

// The month is matched in any case, a leading zero goes, and the day may be missing. Text with an
// unknown month, or that is no date, comes back unchanged.
test.each([
  ['5 de novembro de 2026', 'November 5, 2026'],
  ['05 de MARÇO de 2026', 'March 5, 2026'],
  ['setembro de 2026', 'September 2026'],
  ['5 de brumário de 2026', '5 de brumário de 2026'],
  ['em breve', 'em breve'],
])('%s is %s in English', (date, said) => {
  expect(englishDate(date)).toBe(said);
});

test('versions are numbers, and titles are text', () => {
  const entry = (title: string, more = {}) => ({ title, date: 'maio de 2026', items: [], ...more });
  const releases = { '0.9.3': entry('<b>'), '0.10.0': entry('Dez', { en: { title: 'Ten', date: 'May', items: [] } }), '0.7.1': entry('') };
  // The parts compare as numbers: 10 is above 9, where text order would put 0.9.3 first.
  expect(newestFirst(releases)).toEqual(['0.10.0', '0.9.3', '0.7.1']);
  const [ten, nine] = timeline(releases, 'en').split('\n');
  expect(ten).toContain('<span class="v">v0.10.0</span><span class="t">Ten</span><span class="d">May</span>');
  // Without an English entry the Portuguese title is kept, escaped and marked with its language,
  // and only the date is translated.
  expect(nine).toContain('<span class="t" lang="pt-BR">&lt;b&gt;</span><span class="d">May 2026</span>');
  expect(timeline(releases, 'pt')).toContain('<span class="d">maio de 2026</span>');
  expect(timeline(undefined, 'pt')).toBe('');
  expect(newest(releases, en)).toEqual({ version: '0.10.0', title: 'Ten' });
  // English readers get a general sentence when a title exists only in Portuguese.
  expect([newest({ '1.0.0': entry('') }, pt)?.title, newest({ '1.0.0': entry('Um') }, en)?.title]).toEqual([
    'O Pevanto mudou',
    'See what changed',
  ]);
  expect(newest({}, pt)).toBeUndefined();
});

test.each([
  [{ feedback: '/form', email: 'a@b.example' }, 'form, Ana'],
  [{ email: 'a@b.example', analytics: '/count.js' }, 'a@b.example, counted, Ana'],
  [{}, 'nowhere yet, Ana'],
])('of %o the policy says only what holds', (publisher, said) => {
  // Each part stays only if its condition holds. A publisher with both a form and an email shows
  // the form alone, and unreachable holds when there is neither.
  const text = `<p data-if="form">form, </p>
<p data-if="email">{email}, </p>
<p data-if="unreachable">nowhere yet, </p>
<span data-if="analytics other">counted, </span>{maintainer}`;
  const html = textFor({ maintainer: 'Ana', feedback: '', email: '', analytics: '', ...publisher }, text);
  // Only tags without attributes are removed, so a data-if left in the output would fail the
  // comparison.
  expect(html.replace(/<\/?(?:p|span)>\n?/g, '')).toBe(said);
});

test('the demo cuts a dump into lines, and only that', () => {
  // Commas, semicolons and line breaks all separate; blank pieces are dropped. Below, twenty
  // pieces are cut to twelve.
  expect(linesOf(' um, dois;três\r\n\n,; ')).toEqual(['um', 'dois', 'três']);
  expect(linesOf('x,'.repeat(20))).toHaveLength(12);
  const tasks = tasksOf(['érica ligou', 'b', 'c', 'd', 'e', 'f', 'g']);
  expect([tasks[0]!.text, tasks[6]!.tint]).toEqual(['Érica ligou', tasks[0]!.tint]);
});

test.each([
  ['2026-10-05', 'Segunda-feira, 5 de outubro', 'Monday, October 5', '16/10', 'Oct 16'],
  ['2026-10-09', 'Sexta-feira, 9 de outubro', 'Friday, October 9', '16/10', 'Oct 16'],
  ['2026-10-10', 'Sábado, 10 de outubro', 'Saturday, October 10', '23/10', 'Oct 23'],
  ['2026-10-11', 'Domingo, 11 de outubro', 'Sunday, October 11', '23/10', 'Oct 23'],
])('on %s', (day, today, todayEn, friday, fridayEn) => {
  // A time without a zone is read as local. The date alone would be read as UTC midnight, which in
  // São Paulo is still the day before.
  const date = new Date(`${day}T12:00`);
  // The Friday meant is not the nearest one ahead: from Monday 5 it passes over the 9th and gives
  // the 16th. On Friday 9 it is also the 16th, and from Saturday 10 on it is the 23rd.
  expect([dateLine(pt, date), dateLine(en, date), sextaQueVem(pt, date), sextaQueVem(en, date)]).toEqual([
    today,
    todayEn,
    friday,
    fridayEn,
  ]);
});

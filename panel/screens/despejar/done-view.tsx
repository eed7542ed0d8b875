/** Where the words went. The numbers are the whole day's, not only this dump's. */
import { useId } from 'react';
import { Icon } from '../../icons/icon.tsx';
import { yearIfOther } from '../../page/day-texts.ts';
import { getLang, tr } from '../../page/globals.ts';
import type { Page } from '../../page/page.ts';
import { useValue } from '../../page/state.ts';
import { takesFocus } from '../../page/takes-focus.ts';

/**
 * Mounted by CaptureView once the dump is done and the draft is empty. It reads the store for the
 * saved day and the dump for what is known before that.
 */
export function DoneView({ page, local }: { page: Page; local: boolean }) {
  const { data } = useValue(page.store);
  const { degraded, count, shown } = useValue(page.dump);
  const said = useId(); // read aloud with the button that the keyboard goes on at
  const { mine, parked, scheduled } = data.summary();
  // Counts as 0 until the saved day is shown, so the heading, the lead and the button don't speak
  // of a choice that the list can't offer yet.
  const choosing = shown ? data.choosing.length : 0;
  // Tasks waiting for a choice take the first cell: with 9 of them it reads 9 "pra escolher".
  // Without any it is the day's own count, or the dump's count while the day isn't shown.
  const today: [number, string] = choosing ? [choosing, tr('pra escolher')] : [shown ? mine : count, tr('pra hoje')];
  // until the page has the saved day, only what the main process counted is known
  const rest: [number, string][] = [
    [parked, tr('guardadas')],
    [scheduled.length, tr('com data')],
  ];
  // Shown with mine 3, parked 2 and one scheduled gives 3, 2, 1. Not shown with count 4 gives the
  // single cell 4, and with count 0 the list stays empty instead of claiming a zero.
  const tally = shown ? [today, ...rest] : count ? [today] : [];
  return (
    <div className="panel-body">
      <div className="done-view">
        <div className="done-mark">
          <Icon name="check" size={28} />
        </div>
        <h1 className="title" id={said}>
          {tr('Fora da cabeça.')}
        </h1>
        <dl className="tally">
          {tally.map(([number, label]) => (
            <div key={label}>
              <dt>{number}</dt>
              <dd>{label}</dd>
            </div>
          ))}
        </dl>
        {shown &&
          scheduled.slice(0, 2).map(({ text, due }) => (
            <p key={`${due} ${text}`} className="comes-back">
              <b>
                <bdi>{text}</bdi>
              </b>{' '}
              {tr('volta sozinha dia {a}.', { a: dayAndMonth(due) })}
            </p>
          ))}
        <p className="lead">
          {choosing
            ? tr('Veio mais do que cabe num dia. Você marca quais ficam pra hoje.')
            : degraded
              ? tr('Suas notas foram preservadas como tarefas.')
              : tr('Está na sua lista de hoje, na ordem em que veio.')}
        </p>
        {degraded && (
          <p className="hint cap-warning">
            {local
              ? tr('Não consegui ler direito desta vez. Mantive suas linhas como tarefas.')
              : tr('O serviço estava indisponível. Mantive suas linhas como tarefas, sem priorização automática.')}
          </p>
        )}
        <button type="button" className="btn accent wide" aria-describedby={said} ref={takesFocus} onClick={() => page.go.show('now')}>
          <Icon name="arrow" />
          {choosing ? tr('marcar as de hoje') : tr('ver a lista')}
        </button>
      </div>
    </div>
  );
}

/** "17/11", "Nov 17", "05/01/2027". */
function dayAndMonth(due: string): string {
  // Noon local time keeps the calendar day. A bare "2027-01-05" would be read as midnight UTC,
  // which is still the 4th in zones west of it.
  const date = new Date(`${due}T12:00:00`);
  // The parts are taken from the string, so they keep their leading zeros: "2027-01-05" becomes
  // 05/01, with /2027 behind it if yearIfOther gives a year.
  const [year, month, day] = due.split('-');
  if (getLang() !== 'en') return yearIfOther(date) ? `${day}/${month}/${year}` : `${day}/${month}`;
  // yearIfOther has two uses: a plain test above, and here the year option itself, so its result
  // must be a value that toLocaleDateString accepts.
  return date.toLocaleDateString('en-US', { month: 'short', day: 'numeric', year: yearIfOther(date) });
}

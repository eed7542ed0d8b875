/** The day in the panel: the list, choosing, arranging, a near meeting; and page errors that reach the log. */
import { readFileSync } from 'node:fs';
import { tr } from '../../panel/i18n.ts';
import { LOG_FILE } from '../files/diag.ts';
import type { Steps, View } from './steps.ts';

/**
 * Some views build on others: adjust and parked run hoje with its checks first, and chosen starts
 * from the marks that choose leaves. A change to hoje or choose reaches those views too.
 */
export const HOJE_VIEWS: Record<string, View> = {
  hoje,
  'hoje-adjust': adjust,
  'hoje-parked': parked,
  'hoje-choose': choose,
  'hoje-chosen': chosen,
  'hoje-prio': prioritise,
  meeting,
  errors,
};

async function toHoje(s: Steps) {
  await s.tab(tr('Hoje'));
  await s.wait(250);
}
/**
 * Puts the tasks in through the store as a saved plan, not by typing. The page is told only after
 * the save, and the Hoje tab is opened last. All tasks start with importance 3, which prioritise
 * relies on to see a change.
 */
async function withPlan(s: Steps, texts: string[]) {
  const today = texts.map((text) => ({ text, importance: 3, timebox_min: 15 }));
  s.day.savePlan({ today, parked: [], pushback: [], note: '' });
  s.dataChanged();
  await s.wait(300);
  await toHoje(s);
}

async function hoje(s: Steps) {
  await toHoje(s);
  const seen = {
    tabs: (await s.texts('.modes button')).slice(0, 3),
    picks: (await s.count('.hoje-now')) > 0 || (await s.texts('.hoje')).join().includes('★'),
    rows: await s.count('.glance-list .glance-row'),
    cap: (await s.texts('.hoje-meter, .glance-list-head')).join(' '),
    bands: await s.count('.band'),
  };
  s.print('hoje', seen);
  // The empty default lets startsWith run when there are fewer than three tabs, so the check below
  // reports the failure instead of a TypeError.
  const [first, second, third = ''] = seen.tabs;
  const tabs = first === tr('Hoje') && second === tr('Despejar') && third.startsWith(tr('Revisar'));
  // The cap must read like "2 de 6" or "2 / 6", with a space before the 6, and no band may be left
  // on the page.
  s.check(tabs && !seen.bands && /(de|\/) 6/.test(seen.cap), 'the Hoje tab did not replace Aberto and Dia');
  s.check(!seen.picks, 'Hoje is picking a task for the person');
}

async function adjust(s: Steps) {
  await hoje(s);
  // A task is added only when the list is empty, since the steps below need a row to click.
  if (!(await s.count('.glance-list .glance-row'))) {
    s.addTasks(['Regar as plantas']);
    s.dataChanged();
    await s.wait(500);
  }
  await s.click('.glance-list .glance-row-text');
  await s.wait(150);
  await s.click('.glance-row-actions button', tr('ajustar'));
  await s.wait(250);
  const [panel] = await s.texts('.hoje .task-adjust');
  // With no panel, `places` is simply false, and `shown` is what makes the check fail.
  const seen = { shown: panel !== undefined, places: Boolean(panel?.includes('onde aparece hoje')) };
  s.print('hoje-adjust', seen);
  s.check(seen.shown && !seen.places, 'the Hoje adjust panel is missing or still offers manhã/tarde/noite');
}

async function parked(s: Steps) {
  // Both tasks are parked before the page is told, so it is notified once, with the final state.
  for (const id of s.addTasks(['Devolver o livro', 'Regar as plantas'])) s.day.parkTask(id);
  s.dataChanged();
  await hoje(s);
  await s.click('.hchip', 'guardada');
  await s.wait(20);
  await s.page(() => [...document.querySelectorAll('.hchip')].find((e) => e.textContent?.includes('guardada'))?.scrollIntoView());
}

async function choose(s: Steps) {
  // Eight tasks are two more than the day takes, so the chooser has something to refuse.
  await withPlan(
    s,
    Array.from({ length: 8 }, (_, i) => `Tarefa do despejo ${i + 1}`),
  );
  // one after the other, as fast as a page script can
  await s.page(async () => {
    // Seven clicks for six places: the seventh must leave its row unmarked. The rows are looked up
    // again on each turn, so a redraw between clicks cannot leave the loop holding an old element.
    for (let i = 0; i < 7; i++) {
      document.querySelectorAll<HTMLElement>('.choose-row')[i]?.click();
      await new Promise((next) => setTimeout(next, 30));
    }
  });
  await s.wait(250);
  const seen = { rows: await s.count('.choose-row'), marked: await s.count('.choose-row.on'), confirm: await s.texts('.choose-confirm') };
  s.print('hoje-choose', seen);
  s.check(seen.rows === 8 && seen.marked === 6, 'the chooser should list all 8 and stop at 6');
}

async function chosen(s: Steps) {
  await choose(s);
  await s.click('.choose-confirm');
  await s.wait(500);
  const seen = {
    waiting: await s.count('.choose-row'),
    rows: await s.count('.glance-list .glance-row'),
    chips: (await s.texts('.hchip')).join(' | '),
  };
  s.print('hoje-chosen', seen);
  // Six of the eight were marked, so six rows belong in today and 8 - 6 = 2 in the guardadas, with
  // no chooser row left.
  const right = !seen.waiting && seen.rows === 6 && seen.chips.includes('2 guardadas');
  s.check(right, 'marking 6 did not put them in today and the rest in the guardadas');
}

async function prioritise(s: Steps) {
  await withPlan(s, ['Responder a contadora', 'Enviar a proposta', 'Ligar pro dentista']);
  await s.click('.prio-open');
  await s.wait(250);
  // Marks the last row only, "Ligar pro dentista". Sorting must then bring it to the top while the
  // two unmarked tasks keep their order.
  await s.click('.prio-row:last-child .prio-marks button');
  await s.wait(150);
  await s.click('.prio-top button', tr('ordenar pelas marcas'));
  await s.wait(150);
  const order = await s.texts('.prio-text');
  const marks = await s.count('.prio-marks .on');
  s.print('hoje-prio', { order, marks });
  const right = order.join() === 'Ligar pro dentista,Responder a contadora,Enviar a proposta' && marks === 1;
  s.check(right, "priorizar did not order by the person's own marks");
  // Without the switch the view stops here with the arranging screen still open, and that is what
  // the final picture shows.
  if (!s.app.args.includes('--shot-prio-save')) return;

  await s.click('.prio-actions button', tr('salvar a ordem'));
  await s.wait(500);
  const shown = { arranging: (await s.count('.prio')) > 0, rows: await s.texts('.glance-list .glance-row-text') };
  // Meetings are passed over, because the order being checked is that of tasks.
  const first = s.day.getTasks().find((t) => !t.isMeeting);
  s.print('hoje-prio saved', JSON.stringify(shown), first?.text, first?.importance);
  // The mark has to reach the store as importance 5, up from the 3 that withPlan gave it.
  const saved = first?.text === 'Ligar pro dentista' && first.importance === 5;
  s.check(!shown.arranging && shown.rows[0] === first?.text && saved, 'the saved order did not reach the list and the store');
}

async function meeting(s: Steps) {
  await toHoje(s);
  const [anchor = ''] = await s.texts('button.now-anchor.can-join');
  s.check(anchor.includes(tr('entrar ↗')), 'meeting join affordance was not rendered as a button');
}

async function errors(s: Steps) {
  // Both errors are raised from timers, after this call has returned, so they surface as errors of
  // the window. Thrown directly, the first would reject the page call and stop the view.
  await s.page(() => {
    setTimeout(() => {
      throw new Error('falhou ao ler "comprar remedio da Teodora"');
    });
    setTimeout(() => void Promise.reject(new TypeError("não abriu 'o segredo'")));
  });
  await s.wait(600);
  const lines = readFileSync(LOG_FILE, 'utf8')
    .split('\n')
    .filter((line) => line.includes('tela ERRO'));
  s.print('errors', lines);
  const quoted = lines.some((line) => /remedio|Teodora|segredo/.test(line));
  // One thrown error and one rejected promise make at least two lines. None may hold a word from
  // the quoted parts, whichever kind of quotes was used.
  s.check(lines.length >= 2 && !quoted, 'window errors must be logged, and never with the quoted text');
}

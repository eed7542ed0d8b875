/** What each button of the demo's panel does, and what it says of the app. */
import type { Demo } from './contract.ts';
import { CAP, linesOf, PROMISE_TINT, proposalIn, tasksOf } from './day.ts';
import { readingLabel } from './views.ts';

export type Act = (element: HTMLElement) => void;
const READING_MS = 450;

/**
 * The actions share `demo.day`: each changes it first and then calls goto, so the tab opens on the
 * new state. What comes back is one handler for all buttons, which reads the element's data
 * attributes.
 */
export function createActions(demo: Demo): Act {
  const { t, cap } = demo;
  const cheers = [
    t('Feita. Pequenas vitórias contam.', 'Done. Small wins count.'),
    t('Feito é melhor que perfeito.', 'Done is better than perfect.'),
    t('Uma a menos.', 'One down.'),
  ];

  function markDone(index: number) {
    const task = demo.day.today[index];
    if (!task) return;
    task.done = !task.done;
    // The same click ticks and unticks, and the counter follows: from 2 done, unticking one gives
    // 1.
    demo.day.done += task.done ? 1 : -1;
    demo.goto('hoje');
    // Unticking ends here, without cheer or caption.
    if (!task.done) return;
    demo.pet?.cheer();
    cap(cheers[Math.floor(Math.random() * cheers.length)] + demo.ring(t(' Um LED a menos no anel.', ' One less light on the ring.')));
  }

  /** The list's own line tells how many may stay. */
  function pick(index: number) {
    const { picked } = demo.day;
    // A marked line can be unmarked even when the list is full. With 6 marked, a click on a
    // seventh changes nothing. filter makes a new array, so it must be assigned back to the day;
    // push alters the day's own.
    if (picked.includes(index)) demo.day.picked = picked.filter((i) => i !== index);
    else if (picked.length < CAP) picked.push(index);
    demo.goto('hoje');
  }

  function organize(button: HTMLElement) {
    // Read before the delay, so what happens to the text box in the meantime doesn't change the
    // result.
    const lines = linesOf((demo.el('d-ta') as HTMLTextAreaElement).value);
    // Disabled while it waits, so a second click can't start another run.
    Object.assign(button, { disabled: true, textContent: readingLabel(t, lines.length) });
    setTimeout(() => {
      if (!lines.length) {
        demo.goto('despejar');
        return cap(
          t('Escreva algo pra testar: a demonstração não inventa tarefas.', "Type something to try it: the demo doesn't make up tasks."),
        );
      }
      const tasks = tasksOf(lines);
      const fits = tasks.length <= CAP;
      // Up to 6 tasks become today at once. With 8, they wait in `choosing` and `today` keeps its
      // old list until choose() runs. Earlier marks are dropped, since they are places in the
      // former list.
      Object.assign(demo.day, { done: 0, picked: [], choosing: fits ? null : tasks });
      if (fits) demo.day.today = tasks;
      demo.goto('hoje');
      if (fits) cap(t('Pronto: sua lista, na ordem que você escreveu.', 'Done: your list, in the order you wrote it.'));
    }, READING_MS);
  }

  function choose() {
    const { choosing, picked } = demo.day;
    // Does nothing without a waiting list or without a mark, so today can't be emptied this way.
    if (!choosing || !picked.length) return;
    const left = choosing.length - picked.length;
    Object.assign(demo.day, { today: choosing.filter((_, i) => picked.includes(i)), choosing: null, picked: [] });
    demo.goto('hoje');
    cap(
      left
        ? t(`${left} foram pras guardadas e não somem.`, `${left} saved for later. Nothing gets lost.`)
        : t('Tudo marcado pra hoje.', 'All marked for today.'),
    );
  }

  function confirmDelivery() {
    demo.setEntrega(false);
    // Found by its text, so it may be absent, or already ticked by hand. The check below then
    // keeps it from being counted twice; the caption comes either way.
    const task = proposalIn(t, demo.day);
    if (task && !task.done) {
      Object.assign(task, { done: true, tag: undefined });
      demo.day.done++;
      demo.pet?.cheer();
    }
    demo.goto('hoje');
    cap(t('Entregue: a tarefa sai da lista como feita.', 'Delivered: the task leaves the list as done.'));
  }

  /** The sample item leaves Review. */
  function decide(caption: string) {
    demo.day.reviewOpen = false;
    demo.goto('revisar');
    cap(caption);
  }
  function keep() {
    // Counts every task in today, ticked ones too. At 6 nothing is added, but the item still
    // leaves Review.
    if (demo.day.today.length >= CAP)
      return decide(t(`Hoje já tem ${CAP}: foi pras guardadas.`, `Today already has ${CAP}: saved for later.`));
    demo.day.today.push({ text: t('Enviar a proposta revisada amanhã', 'Send the revised proposal tomorrow'), tint: PROMISE_TINT });
    decide(t('Entrou em hoje.', 'Added to today.') + demo.ring(t(' Mais um LED no anel.', ' One more light on the ring.')));
  }

  function example() {
    const box = demo.el('d-ta') as HTMLTextAreaElement;
    // Four lines without commas or semicolons, at which a dump is also cut. They fit under the cap
    // of 6, so organizing them goes straight to today without the marking step.
    box.value = t(
      'responder a contadora\npagar o boleto do cartão\nligar pro dentista (acho que amanhã)\nterminar o relatório até 18h',
      'reply to the accountant\npay the credit card bill\ncall the dentist (maybe tomorrow)\nfinish the report by 6pm',
    );
    box.focus();
    cap(t('Um despejo de exemplo. Agora toque em organiza pra mim.', 'An example dump. Now tap organize it for me.'));
  }

  // Makes an action that only shows a caption and leaves the day as it is. The words are chosen at
  // the click, not when the table is built.
  const says = (pt: string, en: string) => () => cap(t(pt, en));
  // The keys are the `data-act` values in the page's markup, so the two must change together.
  const actions: Record<string, (element: HTMLElement) => void> = {
    reset: demo.resetDemo,
    prio: says('No app, a ordem é sua. Ele nunca escolhe por você.', 'In the app, the order is yours. It never chooses for you.'),
    meeting: says('No app, este clique abre o link da reunião.', 'In the app, this click opens the meeting link.'),
    cal: says('A próxima reunião fica sempre à vista, no balão.', 'Your next meeting is always in view, in the bubble.'),
    parked: says('O que não coube hoje espera guardado, sem sumir.', "What didn't fit today waits, saved for later, without getting lost."),
    mic: says(
      'No app, você fala e vira texto no seu computador. O áudio fica nele.',
      'In the app, you speak and it becomes text on your computer. The audio stays there.',
    ),
    choose,
    'ver-lista': () => demo.goto('hoje'),
    'rev-confirm': confirmDelivery,
    'rev-keep': () => {
      demo.setEntrega(false);
      demo.goto('revisar');
      cap(t('Tudo como estava.', 'Everything stays as it was.'));
    },
    'review-edit': says(
      'No app, dá pra corrigir o texto e com quem é antes de decidir.',
      "In the app, you can fix the text and who it's with before you decide.",
    ),
    'review-did': () => {
      // Raises the counter alone: the sample item was not in today's list.
      demo.day.done++;
      decide(t('Marcada como feita.', 'Marked as done.'));
    },
    'review-keep': keep,
    'review-park': () => decide(t('Guardada: não entra no dia, e não some.', 'Saved for later: not in your day, and not lost.')),
    'review-no': () => decide(t('Descartado. Nada muda no seu dia.', 'Dismissed. Nothing changes in your day.')),
    example,
    organizar: organize,
  };

  return (element) => {
    // Dataset values are strings, so place "0" is truthy and the first row works. They are turned
    // into numbers only after the test.
    const { act, chk, pick: row } = element.dataset;
    if (chk) markDone(Number(chk));
    else if (row) pick(Number(row));
    else if (act) actions[act]?.(element);
  };
}

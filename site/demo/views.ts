/** What each view of the demo's panel shows, and the line that tells of it. */
import { plain, type Say } from '../language.ts';
import { icon } from '../pages/art.ts';
import { CAP, comArtigo, type DemoDay, type DemoTask, dateLine, openCount, sextaQueVem } from './day.ts';

/**
 * The first part is set as HTML and the second as plain text, so a task's text needs escaping in
 * the first and must not be escaped in the second.
 */
export type View = [html: string, caption: string];

/**
 * Always CAP cells, the first `lit` of them on. A count above CAP lights them all and adds no
 * cell.
 */
export const bar = (lit: number) =>
  `<div class="load-bar" aria-hidden="true">${Array.from({ length: CAP }, (_, i) => (i < lit ? '<i class="on"></i>' : '<i></i>')).join('')}</div>`;

/** Without a moment there is no date: a still page can't know it. */
export function hoje(t: Say, day: DemoDay, now?: Date): View {
  // An unfinished choice comes before the list: as long as day.choosing is set, the Today tab
  // shows the picker, whatever the list holds.
  if (day.choosing) return choose(t, day.choosing, day.picked);
  const { today, done } = day;
  // Finished tasks stay in `today`, so an empty list means there are no tasks at all, not that all
  // are done. That second case keeps its rows and only gets another caption below.
  if (!today.length) {
    const nothing = t('Nada em aberto.', 'Nothing open.');
    return [
      `<div class="nothing"><p>${nothing}</p><button class="act" data-act="reset">${t('recomeçar', 'start over')}</button></div>`,
      nothing,
    ];
  }
  // The meter and the bar count every task in the list, finished ones included, so marking one
  // done doesn't lower them. The sun shows day.done, a separate count. Without a moment, the date
  // line holds a non-breaking space and keeps its height.
  return [
    `<div class="hoje-title"><h2>${t('Hoje', 'Today')}</h2><span class="done-today" title="${t('feitas hoje', 'done today')}">${icon('sun', 16)} ${done}</span></div>
    <p class="hoje-date">${now ? dateLine(t, now) : '&nbsp;'}</p>
    <div class="hoje-meter"><span>${today.length} / <b>${CAP}</b> ${t('tarefas', 'tasks')}</span><button class="prio-open" data-act="prio">${t('priorizar', 'prioritize')}</button></div>
    ${bar(today.length)}
    <button class="now-anchor" data-act="meeting">${icon('deadline', 16)} ${t('12m até a reunião de equipe', '12m to the team meeting')}<span class="join">${t('entrar ↗', 'join ↗')}</span></button>
    <div class="glance-list">${today.map((task, i) => taskRow(t, task, i)).join('')}</div>
    <div class="chips">
      <button class="hchip" data-act="cal">${icon('calendar', 14)} ${t('1 reunião', '1 meeting')}</button>
      <button class="hchip" data-act="parked">${icon('park', 14)} ${t('guardadas', 'saved for later')}</button>
    </div>`,
    openCount(day)
      ? t('Sua lista de hoje. Clique numa tarefa pra marcar como feita.', 'Your list for today. Click a task to mark it done.')
      : t('Tudo feito por hoje.', 'All done for today.'),
  ];
}

const dot = (tint: string) => `<i class="dot" style="--tint: ${tint}"></i>`;
/**
 * The check and the text carry the same data-chk, so either one marks the task. The number is the
 * task's place in `today`, right only until the list changes, so a change must be followed by a
 * new draw. `done` falls back to false because aria-checked would otherwise read "undefined".
 */
const taskRow = (t: Say, { text, tint, done = false, tag }: DemoTask, i: number) => `
  <div class="glance-row${done ? ' done' : ''}">
    <button class="check" data-chk="${i}" role="checkbox" aria-checked="${done}" aria-label="${t('marcar como feita', 'mark as done')}"></button>
    ${dot(tint)}
    <button class="glance-row-text" data-chk="${i}">${plain(text)}</button>
    ${tag ? `<span class="glance-row-label">${plain(tag)}</span>` : ''}
  </div>`;

/**
 * `picked` holds places in `choosing`, not tasks: with [0, 2], the first and third rows are on.
 * This only draws the choice; it neither changes the picks nor holds them to CAP.
 */
function choose(t: Say, choosing: DemoTask[], picked: number[]): View {
  const row = ({ text, tint }: DemoTask, i: number) => {
    const on = picked.includes(i);
    // A div that acts as a checkbox: tabindex lets the keyboard reach it, and the keydown listener
    // in demo.ts answers Space and Enter. The whole row is one target, so data-pick stands on the
    // row and not on its parts.
    return `<div class="glance-row choose-row${on ? ' on' : ''}" data-pick="${i}" role="checkbox" aria-checked="${on}" tabindex="0"><span class="check-mark"></span>${dot(tint)}<span class="glance-row-text">${plain(text)}</span></div>`;
  };
  // The button's text follows the picks: with two it says "2 for today", with none it tells how
  // many may be marked, and the button is disabled.
  const label = picked.length ? t(`${picked.length} pra hoje`, `${picked.length} for today`) : t(`marque até ${CAP}`, `mark up to ${CAP}`);
  return [
    `<h2>${t('Veio mais do que cabe', 'More than fits')}</h2>
    <p class="sub">${t(`Marque até ${CAP}. O resto fica guardado.`, `Mark up to ${CAP}. The rest is saved for later.`)}</p>
    <div class="glance-list">${choosing.map(row).join('')}</div>
    <button class="act accent choose-confirm" data-act="choose"${picked.length ? '' : ' disabled'}>${label}</button>`,
    t(
      `Mais de ${CAP}: você marca quais ficam, e o resto vai pras guardadas.`,
      `More than ${CAP}: you mark which ones stay, and the rest is saved for later.`,
    ),
  ];
}

/**
 * Holds SVG markup, so it must be set as HTML, unlike readingLabel(), which is plain text.
 */
export const organizeLabel = (t: Say) => `${icon('spark', 17)} ${t('organiza pra mim', 'organize it for me')}`;
/**
 * Three wordings: 0 lines gives "organizing…", 1 gives "reading 1 line…", and 3 gives "reading 3
 * lines…".
 */
export function readingLabel(t: Say, lines: number): string {
  if (!lines) return t('organizando…', 'organizing…');
  return lines === 1 ? t('lendo 1 linha…', 'reading 1 line…') : t(`lendo ${lines} linhas…`, `reading ${lines} lines…`);
}

/**
 * Takes nothing from the day, so the box comes out empty at each draw, and what was typed is lost
 * when the tab is drawn again. The story finds the box by its id and the button by its data-act,
 * so renaming either breaks the story. The &#10; in the placeholder becomes a line break when the
 * HTML is parsed.
 */
export const despejar = (t: Say): View => [
  `<h2>${t('Despejar', 'Dump')}</h2>
  <p class="sub">${t(
    'Escreva ou fale sem preparar nem ordenar. No app, eu organizo aqui no seu computador; quem escolhe é você.',
    'Type or speak without preparing or sorting. In the app, I sort it out here on your computer; you choose.',
  )}</p>
  <textarea class="cap-text" id="d-ta" aria-label="${t('O que está na sua cabeça', "What's on your mind")}" placeholder="${t(
    'O que tá na sua cabeça hoje?&#10;Uma coisa por linha, do seu jeito.',
    "What's on your mind today?&#10;One thing per line, your way.",
  )}"></textarea>
  <div class="cap-actions">
    <button class="voice-mic" data-act="mic" aria-label="${t('falar em vez de escrever', 'speak instead of typing')}">${icon('mic', 20)}</button>
    <button class="act accent" data-act="organizar">${organizeLabel(t)}</button>
  </div>
  <p class="cap-note"><span class="badge">DEMO</span> ${t('nada do que você escreve sai desta página.', 'nothing you type leaves this page.')}
    <button class="text-link" data-act="example">${t('usar um exemplo', 'use an example')}</button></p>`,
  t('Escreva o que está na cabeça, uma coisa por linha.', "Write down what's on your mind, one thing per line."),
];

/**
 * Three states, asked in this order: a waiting delivery, nothing to review, one promise to decide.
 * A delivery hides a promise that is still open, which shows again once the flag is off.
 */
export function revisar(t: Say, { entrega, reviewOpen }: DemoDay, petName: string): View {
  if (entrega) return delivery(t);
  const nothing = t('Nada para revisar agora.', 'Nothing to review right now.');
  // The story comes through here after the promise is accepted: reviewOpen is false from then on,
  // and the tab has only the explanation until a delivery waits.
  if (!reviewOpen)
    return [
      `<h2>${t('Revisar', 'Review')}</h2>
      <p class="sub">${t(
        `Quando ${comArtigo(petName)} perceber uma promessa ou uma possível entrega, mostra aqui o que entendeu.`,
        `When ${petName} notices a promise or a possible delivery, it shows here what it understood.`,
      )}</p>
      <div class="nothing"><p>${nothing}</p></div>`,
      nothing,
    ];
  // The task is fixed text, which is why the head can say 1 without counting. Its actions start
  // with `review-`, while those of the delivery start with `rev-`, so the click handler can tell
  // the two cards apart.
  return [
    `<p class="inbox-head">${t('Entrada · 1 pra decidir', 'Inbox · 1 to decide')}</p>
    <div class="inbox-row">
      <b>${t('Enviar a proposta revisada amanhã', 'Send the revised proposal tomorrow')}</b>
      <p>${t('com Velisa · chegou hoje', 'with Velisa · arrived today')}</p>
      <div class="pair">
        <button class="act accent" data-act="review-keep">${t('hoje', 'today')}</button>
        <button class="act" data-act="review-park">${t('guardar', 'save for later')}</button>
        <button class="act quiet" data-act="review-no">${t('não é', 'not a task')}</button>
      </div>
      <div class="links">
        <button class="text-link" data-act="review-did">${t('já fiz', 'already done')}</button>
        <button class="text-link" data-act="review-edit">${t('editar', 'edit')}</button>
      </div>
    </div>`,
    t('Nada entra no seu dia sem você decidir.', 'Nothing gets into your day unless you decide.'),
  ];
}

/**
 * Always the same delivery, the one from the story, so it takes no day. The story presses the
 * confirm button by its data-act, `rev-confirm`, and the two must stay the same. The field is
 * readonly: it shows the task and takes no typing.
 */
const delivery = (t: Say): View => [
  `<p class="sub">${t('Revisão', 'Review')}</p>
  <div class="review-top"><h2>${t('possível entrega', 'possible delivery')}</h2><span class="trust">92%</span></div>
  <div class="inbox-row">
    <b>${t('Por que apareceu', 'Why it showed up')}</b>
    <p>${t('Você mandou “Segue a proposta revisada” pra Velisa.', "You sent “Here's the revised proposal” to Velisa.")}</p>
  </div>
  <label class="label">${t('O que precisa acontecer', 'What needs to happen')}<input class="field" value="${t(
    'Enviar a proposta revisada',
    'Send the revised proposal',
  )}" readonly></label>
  <div class="pair">
    <button class="act" data-act="rev-keep">${t('Manter como está', 'Keep as is')}</button>
    <button class="act accent" data-act="rev-confirm">${t('Confirmar mudança', 'Confirm change')}</button>
  </div>`,
  t(
    'O Revisar mostra o que ele percebeu. Você confirma ou deixa como está.',
    'Review shows what it noticed. You confirm it or leave things as they are.',
  ),
];

/** Only the story comes here: it always tells of the same dump. */
export const feito = (t: Say, now: Date) => `
  <div class="done-view">
    <span class="done-mark">${icon('check', 26)}</span>
    <h2>${t('Fora da cabeça.', 'Out of your head.')}</h2>
    <div class="tally">
      <div><b>2</b><small>${t('pra hoje', 'for today')}</small></div>
      <div><b>0</b><small>${t('guardadas', 'saved')}</small></div>
      <div><b>1</b><small>${t('com data', 'dated')}</small></div>
    </div>
    <p class="sub"><b>${t('Levar o carro na revisão', 'Take the car in for service')}</b> ${t(
      `volta sozinha dia ${sextaQueVem(t, now)}.`,
      `comes back by itself on ${sextaQueVem(t, now)}.`,
    )}</p>
    <div class="pair"><button class="act accent" data-act="ver-lista">${t('ver a lista →', 'see the list →')}</button></div>
  </div>`;

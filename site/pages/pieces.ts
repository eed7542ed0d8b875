/** Still pieces of the app, as the pages show them. */
import { bar } from '../demo/views.ts';
import type { Say } from '../language.ts';
import { DOWNLOAD } from '../settings.ts';
import { icon, pet } from './art.ts';

/**
 * Returns HTML strings for still scenes, task lists, captions and download buttons. The small
 * builders nest: marks() fills question(), row() fills rows(), rows() fills dayPanel(), and
 * downloads() ends invitation(). Arguments go into the markup as they are, so a caller may pass
 * tags and has to pass text that is already valid HTML.
 */
const marks = (labels: string[]) => `<div class="marks">${labels.map((label) => `<span>${label}</span>`).join('')}</div>`;
const question = (head: string, what: string, when: string, answers: string[]) =>
  `<div class="bubble"><span class="head">${head}</span><span class="what">${what}</span><span class="when">${when}</span>${marks(answers)}</div>`;

/** A promise that the radar noticed. */
export const promiseQuestion = (t: Say, what: string, who: string) =>
  question(t('1 pra decidir', '1 to decide'), what, t(`com ${who}`, `with ${who}`), [
    t('hoje', 'today'),
    t('guardar', 'save for later'),
    t('não é', 'not a task'),
  ]);

/**
 * The answers are spans, not buttons, and the whole scene is hidden from screen readers because
 * nothing in it can be used. The 5 given to pet() matches "5 abertas" in the text; change both
 * together.
 */
export const distractionScene = (t: Say) => `<div class="scene with-pet app" aria-hidden="true">
    ${question(
      t('YouTube e afins · 30 min', 'YouTube and similar · 30 min'),
      t('Isso faz parte do trabalho agora?', 'Is this part of your work right now?'),
      t('Tem 5 abertas hoje.', 'You have 5 open today.'),
      [t('ver a lista', 'see the list'), t('é trabalho', "it's work"), t('pausa', 'a break')],
    )}
    ${pet(5, 'small')}
  </div>`;

/**
 * As above, the 3 given to pet() goes with "3 abertas hoje".
 */
export const meetingScene = (t: Say) => `<div class="scene with-pet app" aria-hidden="true">
    <div class="bubble">
      <span class="when">${t('hoje 10:30 · em 12m', 'today 10:30 · in 12m')}</span>
      <span class="what">${t('Reunião de equipe', 'Team meeting')}</span>
      <span class="go">${t('entrar ↗', 'join ↗')}</span>
      <span class="second">${t('3 abertas hoje', '3 open today')}</span>
    </div>
    ${pet(3, 'small')}
  </div>`;

/**
 * A row's done mark doesn't feed the meter: dayPanel() takes its count as a separate argument, so
 * the caller keeps the two in step.
 */
export interface Row {
  text: string;
  tint: string;
  label?: string; // at the row's end, as it stands
  done?: boolean;
}
const row = ({ text, tint, label = '', done }: Row) => `<div class="glance-row${done ? ' done' : ''}">
    <span class="check"${done ? ' aria-checked="true"' : ''}></span><i class="dot" style="--tint: ${tint}"></i><span class="glance-row-text">${text}</span>${label}
  </div>`;
/**
 * Made for Row.label, which row() puts after the text without wrapping it.
 */
export const rowLabel = (text: string) => `<span class="glance-row-label">${text}</span>`;
export const rows = (list: Row[]) => `<div class="glance-list">${list.map(row).join('')}</div>`;

/** "hoje · 4 de 6" over its meter and its rows. */
export const dayPanel = (t: Say, count: number, list: Row[], more = '') => `<div class="panel">
    <p class="hoje-meter">${t(`hoje · ${count} de 6`, `today · ${count} of 6`)}</p>
    ${bar(count)}
    ${rows(list)}
    ${more}
  </div>`;

/**
 * Text that starts with "<" is taken as finished markup and gets no paragraph, so a sentence that
 * opens with a bold word has to bring its own <p>.
 */
export const caption = (title: string, text: string) =>
  `<div class="caption"><h3>${title}</h3>${text.startsWith('<') ? text : `<p>${text}</p>`}</div>`;

/** `ids` name the pair's two buttons, where a script or a test asks for them. */
export const downloads = (t: Say, linux: string, ids?: [string, string]) => {
  // Without ids no attribute is written, so the pair can appear more than once on a page without
  // duplicate ids. Index 0 is Windows, 1 is Linux.
  const id = (i: 0 | 1) => (ids ? ` id="${ids[i]}"` : '');
  return `<div class="downloads">
    <a class="btn primary"${id(0)} href="${DOWNLOAD}?os=win">${icon('download', 20)} ${t('Baixar para Windows', 'Download for Windows')}</a>
    <a class="btn second"${id(1)} href="${DOWNLOAD}?os=linux">${linux}</a>
  </div>`;
};

/** The last thing that a page says. */
export const invitation = (t: Say, lead: string, ids?: [string, string]) => `${pet(1)}
    <h2>${t('Bora testar? Leva um minuto.', 'Want to try it? It takes a minute.')}</h2>
    <p class="lead">${lead}</p>
    ${downloads(t, 'Linux', ids)}`;

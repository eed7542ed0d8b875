/** The page that compares two styles of the mascot on two cards. */
import './study.css';
import { blinkLoop, buildCard, dance } from './card.ts';
import { buildData, type Exported } from './data-text.ts';
import type { MascotSprite } from './sprites.ts';
import { buildSky } from './stars.ts';

type CardText = readonly [pet: MascotSprite, bits: string, meta: string, width: number];

/**
 * Rewrites the whole body, so it must run before anything else is appended there, such as the
 * tweaks panel.
 */
export function openStudy(cards: readonly [CardText, CardText], data?: readonly Exported[]): void {
  document.body.innerHTML = `
    <div class="stars" aria-hidden="true"></div>
    <header data-screen-label="Cabeçalho">
      <h1>PEVANTO ✦ mascote pixel</h1>
      <p>O mesmo personagem em dois estilos. Clique numa expressão pra trocar a carinha do mascote grande; a piscada e a respiração são automáticas.</p>
      <button class="main">★ dança!</button>
    </header>
    <main class="pair">${cards.map(([, bits], i) => `<section class="card" data-screen-label="Estilo ${'AB'[i]} — ${bits}"></section>`).join('')}</main>
    ${data ? '<section class="data" data-screen-label="Dados dos sprites"></section>' : ''}`;
  // Works once the markup above is in place; the `!` holds for names that the markup contains.
  const part = (name: string) => document.querySelector<HTMLElement>(name)!;
  // The loop count is read at the click, so the latest energy setting counts; 2 serves pages
  // without tweaks.
  part('.main').onclick = () => dance(window.__danceLoops ?? 2);
  // The section exists under the same condition, so `part('.data')` finds it.
  if (data) buildData(part('.data'), data);
  // The sections come back in document order, which is the order of `cards`, so `places[i]`
  // belongs to `cards[i]`.
  const places = document.querySelectorAll<HTMLElement>('.card');
  const built = cards.map(([pet, bits, meta, width], i) => buildCard(places[i]!, pet, `ESTILO ${'AB'[i]} · ${bits}`, meta, width));
  built.forEach(blinkLoop);
  buildSky(part('.stars'));
}

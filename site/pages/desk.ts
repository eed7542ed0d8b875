/** The small desktop of the home page as it stands before a script touches it. */
import { newDay, startTasks } from '../demo/day.ts';
import { hoje } from '../demo/views.ts';
import type { Say } from '../language.ts';
import { icon, pet } from './art.ts';

/**
 * Builds the markup of the demo as one string, in the language of the given t. The list is real
 * demo output: startTasks feeds newDay, hoje draws that day, and the first item of its result goes
 * into d-view. All the rest is fixed text that has to agree by hand: the clock says 10:18 and the
 * meeting is at 10:30, hence "in 12m", and the open count is typed, not taken from the tasks. The
 * opening state is also written in several places, so data-panel, aria-expanded and the "Close the
 * panel" label must change together. Its ids allow one desk per page.
 */
export const desk = (
  t: Say,
) => `<div class="desk app" id="desk" data-panel="open" role="region" aria-label="${t('Demonstração: o Pevanto na sua área de trabalho', 'Demo: Pevanto on your desktop')}">
  <div class="win" aria-hidden="true">
    <p class="win-bar">${t('Conversa · Velisa', 'Chat · Velisa')}</p>
    <div class="win-body" id="win-body">
      <p class="msg">${t('Você consegue mandar a proposta revisada amanhã?', 'Can you send me the revised proposal tomorrow?')}</p>
      <p class="msg out">${t('Consigo! Te mando cedo.', "Sure! I'll send it first thing.")}</p>
      <p class="msg">${t('Perfeito, obrigada!', 'Perfect, thank you!')}</p>
    </div>
    <p class="win-input" id="d-input">${t('Mensagem', 'Message')}</p>
  </div>

  <section class="panel" id="d-demo">
    <div class="modes" id="d-modes">
      <button class="on" data-v="hoje" aria-current="true">${icon('home', 18)} ${t('Hoje', 'Today')}</button>
      <button data-v="despejar">${icon('pen', 18)} ${t('Despejar', 'Dump')}</button>
      <button data-v="revisar">${icon('review', 18)} ${t('Revisar', 'Review')}<span class="review-badge" id="d-rev-badge" hidden>1</span></button>
      <button class="x" data-v="x" aria-label="${t('fechar o painel', 'close the panel')}">×</button>
    </div>
    <div class="view" id="d-view" tabindex="-1">${hoje(t, newDay(startTasks(t)))[0]}</div>
  </section>

  <div class="bubble" id="d-bubble">
    <button class="whole" id="d-meeting"><span class="when">${t('hoje 10:30 · em 12m', 'today 10:30 · in 12m')}</span><span class="what">${t('Reunião de equipe', 'Team meeting')}</span><span class="go">${t('entrar ↗', 'join ↗')}</span></button>
    <button class="second" id="d-open-count">${t('3 abertas hoje', '3 open today')}</button>
  </div>
  <div class="bubble" id="d-ask" hidden>
    <span class="head">${t('1 pra decidir', '1 to decide')}</span><span class="what">${t('Enviar a proposta revisada', 'Send the revised proposal')}</span><span class="when">${t('com Velisa', 'with Velisa')}</span>
    <div class="marks" aria-hidden="true"><span>${t('hoje', 'today')}</span><span>${t('guardar', 'save for later')}</span><span>${t('não é', 'not a task')}</span></div>
  </div>

  <div class="dock" id="d-dock"><button id="d-pet" aria-expanded="true" aria-controls="d-demo" aria-label="${t('Fechar o painel', 'Close the panel')}"><span id="d-pet-host">${pet(3)}</span></button></div>
  <div class="taskbar" aria-hidden="true"><i class="on"></i><i></i><i></i><time>10:18</time></div>
</div>`;

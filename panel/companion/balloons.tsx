/** What the pet says in each of its balloons. */
import type { ComponentType } from 'react';
import { Around } from '../page/around.tsx';
import { HOUR, prazoDe } from '../page/day-texts.ts';
import { brain, tr, trn } from '../page/globals.ts';
import { useFocusKept } from '../screens/use-focus-kept.ts';
import { Recording } from '../voice/recording.tsx';
import { Action, Bubble } from './bubble.tsx';
import { IdleBalloon } from './idle-balloon.tsx';
import type { BalloonName, BalloonProps } from './which-balloon.ts';

/**
 * The companion looks up the name that balloonNow picked here, and the Record type makes a name
 * without a component a type error. Two names, 'unsaved' and 'health', share HealthBalloon, which
 * tells them apart by the `unsaved` mark in the health record.
 */
export const BALLOONS: Record<BalloonName, ComponentType<BalloonProps>> = {
  voice: VoiceBalloon,
  unsaved: HealthBalloon,
  tour: TourBalloon,
  nudge: NudgeBalloon,
  radar: RadarBalloon,
  update: UpdateBalloon,
  health: HealthBalloon,
  inbox: InboxBalloon,
  autoParked: AutoParkedBalloon,
  review: ReviewBalloon,
  choosing: ChoosingBalloon,
  idle: IdleBalloon,
};

function VoiceBalloon({ page: { speech } }: BalloonProps) {
  return (
    <Bubble kind="voice-bubble">
      <Recording speech={speech} />
    </Bubble>
  );
}

/**
 * `tour` is the step's index, counted from 0. The companion takes a negative number to mean that
 * no tour is running.
 */
function TourBalloon({ page: { choice, data, endTour, go, mobile, setTour, tour } }: BalloonProps) {
  // The Portuguese article goes with the name, so the first sentence reads "eu sou a Luna" or "eu
  // sou o Pevanto".
  const [a, b] = choice === 'luna' ? ['a', 'Luna'] : ['o', 'Pevanto'];
  const hello = tr('eu sou {a} {b}. fico onde você me deixar e mostro quantas coisas estão abertas, sem abrir a lista inteira.', { a, b });
  const captures = tr('também guardo aquilo que apareceu em outro app. e posso sumir um tempo, numa apresentação por exemplo.');
  // The phone gets two steps, since the others speak of the mouse, the shortcuts and the computer.
  // The desktop gets five.
  const steps = mobile
    ? [hello, captures]
    : [
        hello,
        tr('clique em mim para ver Hoje e Despejar. arraste para me mudar de lugar. deixe o mouse parado em mim para ver os atalhos.'),
        captures,
        tr('o botão “?” mostra tudo isso, com os atalhos que funcionaram de verdade neste computador.'),
        tr('quando eu ganhar algo novo, explico sem palavras técnicas. depois dá pra ler de novo em Ajustes → Novidades.'),
      ];
  // `>=` and the Math.min below belong together: an index past the end still shows the last text
  // with the closing button. With the phone's two steps, a `tour` of 4 shows step 1 and "começar".
  const last = tour >= steps.length - 1;
  // Ends the tour as 'done', where the skip button ends it as 'skipped', and then opens a screen:
  // the capture screen on the phone or when the day is planned by daily dump, else the list.
  const begin = () => {
    endTour('done');
    go.show(mobile || data.planningMode === 'daily-dump' ? 'capture' : 'now');
  };
  return (
    <Bubble kind="tour-bubble">
      <p>{steps[Math.min(tour, steps.length - 1)]}</p>
      <div className="row">
        {!last && (
          <Action look="plain" name="tour-skip" act={() => endTour('skipped')}>
            {tr('pular')}
          </Action>
        )}
        <Action look="accent" name="tour-next" act={last ? begin : () => setTour(tour + 1)}>
          {last ? tr('começar') : '→'}
        </Action>
      </div>
    </Bubble>
  );
}

function NudgeBalloon({ page: { answerNudge, nudge } }: BalloonProps) {
  // The `!` relies on this balloon being picked only while there is a nudge; without one the
  // destructuring would throw. A missing `open` counts as 0, which leaves out the line about open
  // tasks.
  const { label, minutes, open = 0 } = nudge!;
  // `||` replaces empty values as well as missing ones: an empty label becomes "Seus sites", and 0
  // minutes are shown as 1.
  return (
    <Bubble kind="nudge-bubble focus-return-bubble" head={tr('{a} e afins · {b} min', { a: label || tr('Seus sites'), b: minutes || 1 })}>
      <p>{tr('Isso faz parte do trabalho agora?')}</p>
      {open > 0 && <p className="meta">{open === 1 ? tr('Tem 1 aberta hoje.') : tr('Tem {a} abertas hoje.', { a: open })}</p>}
      <div className="row">
        <Action look="accent" act={() => answerNudge('return')}>
          {tr('ver a lista')}
        </Action>
        <Action act={() => answerNudge('work')}>{tr('é trabalho')}</Action>
        <Action act={() => answerNudge('break')}>{tr('pausa')}</Action>
      </div>
    </Bubble>
  );
}

/**
 * `answerRadar` comes from the companion's useRadarNotice, not from the page. That hook hides the
 * notice at once and brings it back if switching off failed.
 */
function RadarBalloon({ page: { mobile }, answerRadar }: BalloonProps) {
  return (
    <Bubble kind="tour-bubble radar-aviso-bubble" head={tr('radar ligado')}>
      <p>
        {tr(
          'Eu leio aqui no seu PC as mensagens que você manda no WhatsApp, Teams e afins. Quando você promete algo, pergunto antes de virar tarefa.',
        )}
      </p>
      <div className="row">
        <Action look="plain" act={() => answerRadar('desligar')}>
          {tr('desligar')}
        </Action>
        <Action look="accent" act={() => answerRadar('ok')}>
          {mobile ? tr('ligar') : tr('ok')}
        </Action>
      </div>
    </Bubble>
  );
}

function UpdateBalloon({ page: { installUpdate, putOffUpdate, update } }: BalloonProps) {
  // Needs an update to be present, as the `!` says. Once `installing` is set the text takes the
  // place of both buttons, so neither can be pressed again.
  const { installing, version } = update!;
  return (
    <Bubble kind="update-bubble" head={tr('⬆ versão {a}', { a: version })}>
      {installing ? (
        <p>{tr('Atualizando… a instalação abre em instantes e eu volto sozinho.')}</p>
      ) : (
        <>
          <p>{tr('Tem uma versão nova prontinha, já baixada.')}</p>
          <div className="row">
            <Action look="accent" act={installUpdate}>
              {tr('reiniciar')}
            </Action>
            <Action look="plain" act={putOffUpdate}>
              {tr('agora não')}
            </Action>
          </div>
        </>
      )}
    </Bubble>
  );
}

function HealthBalloon({ page: { dismissHealth, go, health, mobile } }: BalloonProps) {
  const { fix, needsYou, text, unsaved } = health!;
  // Splits at white space that follows a full stop. The lookbehind leaves the stop with its
  // sentence: "Não salvei. Veja a pasta." gives "Não salvei." in bold and "Veja a pasta." after
  // it. A number such as 1.5 is not split, and a text without such a break is bold as a whole.
  const [first, ...rest] = text.split(/(?<=\.)\s+/);
  // Wraps a repair so that the balloon is dismissed before the repair starts. It does not wait for
  // the outcome: a failure to open the data folder is swallowed, and this balloon doesn't report
  // it.
  const mend = (act: () => unknown) => () => {
    dismissHealth();
    act();
  };
  return (
    <Bubble kind={`tour-bubble health-bubble${unsaved ? ' not-saving' : ''}`}>
      <p>
        <b>{first}</b> {rest.join(' ')}
      </p>
      <div className="row">
        <Action look="plain" name="tour-skip" act={dismissHealth}>
          {needsYou ? tr('agora não') : tr('ok')}
        </Action>
        {fix === 'reconnect' && (
          <Action look="accent" act={mend(() => go.showArea('calendar'))}>
            {tr('reconectar')}
          </Action>
        )}
        {fix === 'open-data-folder' && !mobile && (
          <Action look="accent" act={mend(() => brain.openDataFolder?.().catch(() => {}))}>
            {tr('abrir pasta')}
          </Action>
        )}
      </div>
    </Bubble>
  );
}

function InboxBalloon({ page: { cap, decideInbox, full, inbox, inboxBusy }, inboxLater }: BalloonProps) {
  // Bubble puts this ref on its outer div, so it covers both rows of buttons.
  const buttons = useFocusKept<HTMLDivElement>('.row');
  // The balloon handles one item at a time, the first of the queue, while the head counts them
  // all. It must not be rendered with an empty inbox, because `item.text` would throw.
  const item = inbox[0]!;
  const due = prazoDe(item);
  // Makes the click handler for one decision. The id comes from the same render as the text on
  // screen, so the decision goes to the item the person was reading. While `inboxBusy` is set the
  // buttons are disabled, which keeps a second decision from starting.
  const decide = (decision: 'today' | 'park' | 'drop' | 'done') => () => decideInbox(inbox[0]!.id, decision);
  // When the day is full the "hoje" button is left out and the accent passes to "guardar", so
  // there is still one main choice. "depois" decides nothing: it hands the companion a time one
  // hour ahead, until which the inbox is put off.
  return (
    <Bubble
      ref={buttons}
      kind="commitment-prompt-bubble inbox-bubble"
      head={inbox.length === 1 ? tr('1 pra decidir') : tr('{a} pra decidir', { a: inbox.length })}
    >
      <p className="few-lines item" title={item.text}>
        <b>
          <bdi>{item.text}</bdi>
        </b>
      </p>
      {item.person && (
        <p className="meta">
          <Around text={tr('com {a}')} a={item.person} />
          {due && ` · ${due}`}
        </p>
      )}
      {full && <p className="meta">{tr('hoje já tem {a}, está cheio', { a: cap })}</p>}
      <div className="row">
        {!full && (
          <Action look="accent" disabled={inboxBusy} act={decide('today')}>
            {tr('hoje')}
          </Action>
        )}
        <Action look={full ? 'accent' : ''} disabled={inboxBusy} act={decide('park')}>
          {tr('guardar')}
        </Action>
        <Action disabled={inboxBusy} act={decide('drop')}>
          {tr('não é')}
        </Action>
      </div>
      <div className="row">
        <Action look="plain" disabled={inboxBusy} act={decide('done')}>
          {tr('já fiz')}
        </Action>
        <Action look="plain" disabled={inboxBusy} act={() => inboxLater(Date.now() + HOUR)}>
          {tr('depois')}
        </Action>
      </div>
    </Bubble>
  );
}

function AutoParkedBalloon({ page: { data, refresh } }: BalloonProps) {
  // The acknowledgement is optional in the bridge; where it is absent the page is still refreshed.
  const seen = () => {
    brain.ackInboxAutoParked?.();
    refresh();
  };
  return (
    <Bubble kind="commitment-prompt-bubble inbox-notice-bubble">
      <p>
        {trn(
          data.inboxAutoParked,
          'Guardei {n} coisa que ficou 3 dias sem decisão. Está nas guardadas.',
          'Guardei {n} coisas que ficaram 3 dias sem decisão. Estão nas guardadas.',
        )}
      </p>
      <div className="row">
        <Action act={seen}>{tr('ok')}</Action>
      </div>
    </Bubble>
  );
}

function ReviewBalloon({ page: { go, leftFrom, now, reviewLeft } }: BalloonProps) {
  // The hour is local and comes from the page's `now`, not from a clock read here. The greeting
  // shows from 5:00 to 11:59; at 12:00 it is gone.
  const hour = new Date(now).getHours();
  return (
    <Bubble>
      <button type="button" className="whole" onClick={() => go.show('now')}>
        {hour >= 5 && hour < 12 && <span className="meta">{tr('bom dia ☀')}</span>}
        <span className="count">{tr('{a} {b} pra revisar', { a: reviewLeft, b: leftFrom })}</span>
      </button>
    </Bubble>
  );
}

function ChoosingBalloon({ page: { data, go } }: BalloonProps) {
  return (
    <Bubble>
      <button type="button" className="whole" onClick={() => go.show('now')}>
        <span className="count">{tr('{a} pra escolher', { a: data.choosing.length })}</span>
      </button>
    </Bubble>
  );
}

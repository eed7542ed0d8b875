/** Said before Android's own settings open: what the Accessibility service reads, what for, and what leaves the phone. */
import { useEffect, useId, useRef } from 'react';
import { tr } from '../../page/globals.ts';

/**
 * Counted in milliseconds from the moment the card opens: a press 599 ms after that is dropped,
 * one at 600 ms counts.
 */
const TAP_GUARD_MS = 600; // a tap meant for what was there before answers nothing

/**
 * Gives its result through `onAnswer` alone: `true` from the accent button, `false` from the plain
 * button or from the dialog's cancel event. The buttons don't close the dialog, so the parent has
 * to take it away once it has the answer.
 */
export function AccessibilityDisclosure({ onAnswer }: { onAnswer(ok: boolean): void }) {
  const heading = useId();
  const card = useRef<HTMLDialogElement>(null);
  // A ref and not state, because writing the time must not draw the card again.
  const shownAt = useRef(0);
  useEffect(() => {
    shownAt.current = performance.now();
    // `showModal` makes the page behind inert and lets Escape fire the cancel event; an `open`
    // attribute would do neither.
    card.current?.showModal();
    card.current?.focus(); // not its first button, which stands after all that is to be read
    // The text can be longer than the screen, so reading starts at the top wherever the focus has
    // scrolled to.
    card.current?.scrollTo(0, 0);
  }, []);
  // An early press isn't kept for later; the person has to press again. Cancel doesn't pass
  // through here and refuses at once, which is harmless because it can't give consent.
  const answer = (ok: boolean) => {
    if (performance.now() - shownAt.current >= TAP_GUARD_MS) onAnswer(ok);
  };

  return (
    <dialog className="disclosure" tabIndex={-1} aria-labelledby={heading} ref={card} onCancel={() => onAnswer(false)}>
      <h1 id={heading}>{tr('Antes de ligar: o que o Pevanto usa da Acessibilidade')}</h1>
      <dl>
        <dt>{tr('O que ele lê')}</dt>
        <dd>
          {tr(
            'Com o radar de promessas ligado: o texto das mensagens que você envia no WhatsApp, Telegram, Teams, Slack, Discord, Gmail, Outlook, Mensagens, Messenger, Instagram e Google Chat, e o nome da conversa quando aparece na tela. Campos de senha e de busca, nunca.',
          )}
        </dd>
        <dt>{tr('Dos outros aplicativos')}</dt>
        <dd>
          {tr(
            'Só qual aplicativo está na frente e se você está mexendo nele, para o aviso de distração. O que aparece na tela deles não é lido. É isso também que deixa o pet flutuar por cima.',
          )}
        </dd>
        <dt>{tr('Para quê')}</dt>
        <dd>{tr('Achar promessas suas, como “mando amanhã”, e perguntar se viram tarefa. Nada vira tarefa sem você confirmar.')}</dd>
        <dt>{tr('Onde fica')}</dt>
        <dd>
          {tr(
            'Quem lê é o Osterlo, aqui no celular, e o texto é descartado em seguida. Só quando parece uma promessa a mensagem fica guardada, no celular, junto da sugestão que você vai decidir.',
          )}
        </dd>
        <dt>{tr('O que sai do celular')}</dt>
        <dd>{tr('Nenhum texto. Se as contagens anônimas estiverem ligadas, vai só quantas mensagens foram vistas, sem o conteúdo.')}</dd>
      </dl>
      <p className="hint">{tr('Dá pra desligar quando quiser, em Ajustes → No celular ou na Acessibilidade do Android.')}</p>
      <div className="answers">
        <button type="button" className="btn plain" onClick={() => answer(false)}>
          {tr('agora não')}
        </button>
        <button type="button" className="btn accent" onClick={() => answer(true)}>
          {tr('concordo, abrir a Acessibilidade')}
        </button>
      </div>
    </dialog>
  );
}

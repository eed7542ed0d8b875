/** Only on the phone: what its radar, its floating pet and its widget need from Android. */
import { useEffect, useState } from 'react';
import { brain, type PhoneFacts, tr } from '../../page/globals.ts';
import { seesApps } from '../../page/phone.ts';
import { Spoken } from '../../page/spoken.tsx';
import { Box } from './controls.tsx';

/**
 * The phone's own answer plus one flag that this page sets itself. Each new answer replaces the
 * whole object, and the flag goes with it.
 */
interface Shown extends PhoneFacts {
  widgetRefused?: boolean; // until the phone is asked again
}

export function PhoneSettings() {
  const [phone, setPhone] = useState<Shown | null>(null);
  useEffect(() => {
    // `visibilitychange` fires on hiding as well as on returning, so a hidden page doesn't ask. A
    // failed question is swallowed and the facts from the last answer stay on screen.
    const ask = () => document.hidden || brain.estadoDoCelular?.().then(setPhone, () => {});
    ask();
    document.addEventListener('visibilitychange', ask); // the person comes back from Android's settings
    // Needs the same function that was added, or the listener would outlive the screen.
    return () => document.removeEventListener('visibilitychange', ask);
  }, []);
  // Nothing is drawn before the first answer, so the page doesn't claim that access is off while
  // it doesn't know. Without `estadoDoCelular`, or if the first question fails, it stays empty
  // until a later one succeeds.
  if (!phone) return null;

  // Picks the summary and the button's text, and the hint about restricted settings shows just
  // while this is false.
  const isOn = seesApps(phone);
  // The box changes at once, without waiting for the phone. The next time the page becomes
  // visible, the phone's own answer replaces this guess.
  const float = (bolha: boolean) => {
    setPhone({ ...phone, bolha });
    brain.bolha?.(bolha);
  };
  const addWidget = async () => {
    const answer = await brain.adicionarWidget?.().catch(() => null);
    // A missing method, a rejected call and a refusal look the same to the person: the hint on
    // placing the widget by hand. Success says nothing here.
    if (!answer?.ok) setPhone({ ...phone, widgetRefused: true });
  };
  return (
    <>
      <div className="summary card">
        <p>
          <b>{isOn ? tr('Ligado na Acessibilidade') : tr('Desligado na Acessibilidade')}</b>
          {isOn
            ? tr(
                'O Android deixa o Pevanto ver a mensagem que você envia nos aplicativos de conversa e qual aplicativo está na frente. É isso que faz o radar, o aviso de distração e o pet flutuante funcionarem.',
              )
            : tr('Sem isso o radar não lê suas mensagens e o pet não flutua. Toque abaixo, abra “Pevanto” e ligue “Usar Pevanto”.')}
        </p>
      </div>
      <div className="after">
        <button type="button" className="btn accent wide" onClick={() => brain.abrirAcessibilidade?.()}>
          {isOn ? tr('abrir a Acessibilidade') : tr('ligar na Acessibilidade')}
        </button>
      </div>
      {!isOn && (
        <p className="hint">
          {tr(
            'Se o Android disser que é uma “configuração restrita”: abra Informações do app do Pevanto, toque nos três pontinhos e em “Permitir configurações restritas”. Isso acontece com aplicativos instalados fora da loja.',
          )}
        </p>
      )}

      <span className="label">{tr('Pet flutuante')}</span>
      <Box on={phone.bolha} change={float} title={tr('Mostrar o pet por cima dos outros aplicativos')}>
        {tr(
          '— toque nele para abrir o Pevanto, arraste para mudar de lugar, segure para ele sumir por 1 hora. O número nele é o que espera sua decisão. Ele sai da frente enquanto você digita.',
        )}
      </Box>

      <span className="label">{tr('Widget')}</span>
      <p className="hint">{tr('O pet na tela inicial, com quantas tarefas estão abertas hoje e o que espera sua decisão.')}</p>
      <div className="after">
        <button type="button" className="btn wide" onClick={addWidget}>
          {tr('pôr o widget na tela inicial')}
        </button>
      </div>
      <Spoken>
        {phone.widgetRefused && (
          <p className="hint">
            {tr(
              'Seu Android não deixou o app pôr o widget sozinho. Segure num espaço vazio da tela inicial, toque em Widgets e procure o Pevanto.',
            )}
          </p>
        )}
      </Spoken>
    </>
  );
}

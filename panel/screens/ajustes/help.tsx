/** What Pevanto can do, beyond what the panel shows. */
import type { ReactNode } from 'react';
import { MOBILE, tr } from '../../page/globals.ts';
import { useValue } from '../../page/state.ts';
import type { AreaProps } from './areas.ts';
import { TourAgain } from './tour-again.tsx';

/**
 * Chooses one of two fixed lists by platform; the tour button stands under both. The capture
 * shortcut comes from the stored choices, so the help shows the one in force.
 */
export function HelpArea({ settings }: AreaProps) {
  const { shortcuts } = useValue(settings).choices;
  return (
    <>
      {MOBILE ? <OnThePhone /> : <OnTheComputer shortcut={shortcuts.capture} />}
      <TourAgain settings={settings}>{tr('↺ rever a apresentação')}</TourAgain>
    </>
  );
}

/**
 * One entry of the help. The glyph is decoration and hidden from screen readers, so the title has
 * to say enough by itself. The children land inside a `p`, so they have to be text or inline
 * elements; a block such as a list would be invalid there.
 */
export function Feature({ glyph, title, children }: { glyph: string; title: string; children: ReactNode }) {
  return (
    <div className="feature">
      <i aria-hidden="true">{glyph}</i>
      <p>
        <b>{title}</b>
        {children}
      </p>
    </div>
  );
}

/**
 * An empty `shortcut` makes the first entry name the tray menu instead of a key. That sentence is
 * joined from three pieces, and the last begins with its full stop, so a translation has to fit
 * the pieces around the key.
 */
function OnTheComputer({ shortcut }: { shortcut: string }) {
  return (
    <>
      <Feature glyph="⌁" title={tr('Guardar algo de qualquer aplicativo')}>
        {tr('Selecione e copie um trecho. Depois use')} {shortcut ? <kbd className="key">{shortcut}</kbd> : tr('menu da bandeja')}
        {tr('. Com sua autorização, a tela dá contexto e o Pevanto cria uma tarefa.')}
      </Feature>
      <Feature glyph="↔" title={tr('Mover o companheiro')}>
        {tr('Segure e arraste o pet. A posição fica guardada para a próxima vez; um clique curto continua abrindo o painel.')}
      </Feature>
      <Feature glyph="—" title={tr('Esconder durante uma apresentação')}>
        {tr(
          'Clique no ícone do Pevanto perto do relógio ou abra o menu com o botão direito e escolha “Esconder”. Clique no ícone novamente para chamar o pet.',
        )}
      </Feature>
      <Feature glyph="☰" title={tr('Encontrar tudo na bandeja')}>
        {tr('O menu do ícone também oferece captura, diagnóstico e encerramento completo do aplicativo.')}
      </Feature>
    </>
  );
}

/**
 * Takes no props, as nothing here depends on stored choices. Two entries send the person to "No
 * celular", an area that the menu has only on the phone.
 */
function OnThePhone() {
  return (
    <>
      <Feature glyph="✦" title={tr('O pet por cima dos outros aplicativos')}>
        {tr(
          'Toque nele para abrir o Pevanto, arraste para mudar de lugar e segure para ele sumir por 1 hora. O número nele é o que espera sua decisão.',
        )}
      </Feature>
      <Feature glyph="⌁" title={tr('Promessas das suas conversas')}>
        {tr(
          'Quando você promete algo no WhatsApp, Telegram, Teams e afins, eu anoto e pergunto aqui antes de virar tarefa. Precisa estar ligado em Ajustes → No celular.',
        )}
      </Feature>
      <Feature glyph="◉" title={tr('Falar em vez de escrever')}>
        {tr('No Despejar, toque no microfone. A fala vira texto aqui no celular.')}
      </Feature>
      <Feature glyph="▣" title={tr('Na tela inicial')}>
        {tr('O widget mostra o pet e o que está aberto hoje. Ponha em Ajustes → No celular.')}
      </Feature>
    </>
  );
}

/** Accounts and links that bring the day's meetings. */
import { useState } from 'react';
import type { ConnectedAccount, Provider } from '../../../desktop/bridge/records/calendars.ts';
import { Icon } from '../../icons/icon.tsx';
import { MOBILE, tr } from '../../page/globals.ts';
import { useValue } from '../../page/state.ts';
import { Dot } from '../dot.tsx';
import { connect, disconnect } from './accounts.ts';
import type { AreaProps } from './areas.ts';
import { Status } from './controls.tsx';
import { GoogleMark } from './google-mark.tsx';
import { IcalLinks } from './ical-links.tsx';
import type { Settings } from './settings.ts';

/**
 * Warnings come first, one for each issue, whatever its fix is. Then the phone gets a hint about
 * iCal and the computer gets the card for accounts; the links and the status line follow on both.
 * Only issues whose `fix` is "reconnect" reach the card as `lost`: with issue a to reconnect and
 * issue b needing something else, both are warned about and `lost` is `['a']`.
 */
export function CalendarArea({ settings, calendarIssues }: AreaProps) {
  const { choices } = useValue(settings);
  return (
    <>
      {calendarIssues.map((issue) => (
        <p className="warning" key={issue.id}>
          <Icon name="bell" size={16} />
          <span>
            <b>
              <bdi>{issue.label}</bdi> {tr('parou de responder.')}
            </b>{' '}
            {issue.text}
          </span>
        </p>
      ))}
      {MOBILE ? (
        <p className="hint">
          {tr(
            'No celular a agenda entra por link iCal: cole abaixo o endereço da sua agenda. O Pevanto só lê os títulos e horários, para mostrar as reuniões no Hoje.',
          )}
        </p>
      ) : (
        <ConnectionCard settings={settings} lost={calendarIssues.filter(({ fix }) => fix === 'reconnect').map(({ id }) => id)} />
      )}
      {choices.calendarHelpVideo && <CalendarHelpVideo />}
      <IcalLinks settings={settings} />
      <Status settings={settings} area="calendar" />
    </>
  );
}

/** `lost` accounts have to be connected again. */
function ConnectionCard({ settings, lost }: { settings: Settings; lost: string[] }) {
  const { choices } = useValue(settings);
  // Availability is told per provider, so one button can show without the other. With neither, a
  // warning points to the iCal link.
  const { accounts, oauthAvailable } = choices;
  const google = accounts.filter((a) => a.provider === 'google');
  // Decides the text of the Google button. With no Google account it is false and the button
  // offers a first connection; with one that works it is true and offers another account. With two
  // of which one is lost it is false again, because signing in is then the way to bring the lost
  // one back.
  const another = google.length > 0 && !google.some((a) => lost.includes(a.id));
  return (
    <section className="card connect">
      <h2>{tr('Conecte uma vez. O Pevanto acompanha as reuniões.')}</h2>
      <p className="hint">{tr('Acesso somente de leitura. O app não cria, altera nem apaga eventos.')}</p>
      <p className="hint">
        <b>{tr('Antes de conectar')}</b>{' '}
        {tr(
          'O Pevanto acessa o e-mail da conta, a lista de calendários e os títulos e horários dos eventos visíveis. Isso serve para mostrar reuniões e evitar conflitos no seu plano. Os tokens ficam criptografados neste computador; os dados não são usados para anúncios nem vendidos.',
        )}
      </p>
      <button type="button" className="link" onClick={() => settings.brain.openPublicPage?.('privacy')}>
        {tr('Como seus dados são usados')}
      </button>
      {accounts.map((account) => (
        <Account key={account.id} account={account} lost={lost.includes(account.id)} remove={() => disconnect(settings, account.id)} />
      ))}
      {oauthAvailable.google && (
        <ConnectButton settings={settings} provider="google" waiting={tr('abrindo o Google…')}>
          <GoogleMark /> {another ? tr('conectar outra conta Google') : tr('Conectar Google Agenda')}
        </ConnectButton>
      )}
      {oauthAvailable.microsoft && (
        <ConnectButton settings={settings} provider="microsoft" waiting={tr('abrindo a Microsoft…')}>
          {tr('Conectar Outlook')}
        </ConnectButton>
      )}
      {!oauthAvailable.google && !oauthAvailable.microsoft && (
        <p className="warning">{tr('A conexão direta não está configurada nesta cópia. O link iCal continua disponível abaixo.')}</p>
      )}
    </section>
  );
}

/**
 * Removal starts at the first click, without a question. The text for a lost account takes the
 * place of the provider's, and a provider that isn't Google reads as Microsoft.
 */
function Account({ account, lost, remove }: { account: ConnectedAccount; lost: boolean; remove(): void }) {
  // Falls back to the address when the label is empty. The × button uses it too, so that a screen
  // reader can tell the accounts' buttons apart.
  const label = account.label || account.email;
  return (
    <div className="account">
      <Dot tint={account.tint} />
      <span>
        <b>{label}</b>
        {lost ? tr('parou de responder.') : account.provider === 'google' ? tr('Google conectado') : tr('Microsoft conectado')}
      </span>
      <button type="button" className="close" title={tr('desconectar conta')} aria-label={`${tr('desconectar')} ${label}`} onClick={remove}>
        ×
      </button>
    </div>
  );
}

/**
 * `waiting` replaces `children` while this provider's own sign-in is running.
 */
interface ConnectProps {
  settings: Settings;
  provider: Provider;
  waiting: string;
  children: React.ReactNode;
}
function ConnectButton({ settings, provider, waiting, children }: ConnectProps) {
  // Shared by both buttons, so that one sign-in runs at a time: while `connecting` is "google",
  // both are disabled but only the Google one shows its waiting text.
  const { connecting } = useValue(settings);
  return (
    <button type="button" className="btn wide" disabled={connecting !== null} onClick={() => connect(settings, provider)}>
      {connecting === provider ? waiting : children}
    </button>
  );
}

/** Plays while the pointer is over it. Copies of the program without the clip don't show it. */
function CalendarHelpVideo() {
  // Set when the video fails to load; the whole card then goes, not just the player, until the
  // area is opened anew.
  const [missing, setMissing] = useState(false);
  if (missing) return null;
  // The `!` holds because the video is always drawn inside the section that has the pointer
  // handlers.
  const clip = (card: HTMLElement) => card.querySelector('video')!;
  const play = (video: HTMLVideoElement) => {
    // Set again at each start, since the person may have turned the sound on with the controls and
    // browsers can refuse to play with sound before a click.
    video.muted = true;
    // The promise rejects when the pointer leaves before playback has begun or the browser
    // refuses; a preview that doesn't start needs no message.
    video.play().catch(() => {});
  };
  // Rewinds as well, so the next visit starts from the beginning.
  const stop = (video: HTMLVideoElement) => {
    video.pause();
    video.currentTime = 0;
  };
  return (
    <section
      className="card clip"
      onPointerEnter={(event) => play(clip(event.currentTarget))}
      onPointerLeave={(event) => stop(clip(event.currentTarget))}
    >
      <b>{tr('Veja como conectar')}</b>
      <p className="hint">{tr('a prévia toca ao passar o mouse; clique no vídeo para controlar')}</p>
      <video src="assets/calendar-help.mp4" muted playsInline controls preload="metadata" onError={() => setMissing(true)} />
    </section>
  );
}

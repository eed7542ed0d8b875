/*
 * Shows a card about the speech model once the desktop bridge has answered that speech is
 * supported, and nothing before that. The status fetched on mount decides the wording, the size
 * and whether there is a delete button. Deleting swaps in the status that comes with the answer,
 * so the card changes without a second query.
 */
import { useEffect, useState } from 'react';
import type { VoiceStatus } from '../../desktop/bridge/records/speech.ts';
import { brain, tr } from '../page/globals.ts';
import { megabytes } from './voice-model.ts';

/** The privacy settings tell what the speech model is for, how large it is, and let it be deleted. */
export function VoiceModelSetting() {
  const [status, setStatus] = useState<VoiceStatus | null>(null);
  const [deleting, setDeleting] = useState(false);
  useEffect(() => {
    brain
      .voiceStatus?.()
      .then(setStatus)
      .catch(() => {});
  }, []);
  // Also covers a missing or failed voiceStatus, because the catch above leaves status at null.
  if (!status?.supported) return null;

  async function remove() {
    setDeleting(true);
    // Without a status in the answer the old one stays, and the button becomes usable again for
    // another try.
    const answer = await brain.voiceRemoveModel?.().catch(() => null);
    if (answer?.status) setStatus(answer.status);
    setDeleting(false);
  }
  const size = megabytes(status);
  return (
    <div className="learned card">
      <p>
        <b>{tr('Falar em vez de escrever')}</b>{' '}
        {tr('— em Despejar, a fala vira texto aqui no seu computador. O áudio fica nele e é apagado logo depois.')}{' '}
        {status.modelReady
          ? `${tr('O modelo de voz (')}${size} ${tr('MB) está baixado.')}`
          : tr('O modelo de voz ({a} MB) só é baixado se você usar a fala, com sua confirmação.', { a: size })}
      </p>
      {status.modelReady && (
        <button type="button" className="link" disabled={deleting} onClick={remove}>
          {deleting ? tr('apagando…') : tr('apagar o modelo de voz')}
        </button>
      )}
    </div>
  );
}

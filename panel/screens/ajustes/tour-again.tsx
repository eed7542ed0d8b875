import type { ReactNode } from 'react';
import { forget } from '../../page/storage.ts';
import type { Settings } from './settings.ts';

/** The page loads as on a first run: the introduction plays, and the hover tips are on again. */
export function TourAgain({ settings, children }: { settings: Settings; children: ReactNode }) {
  const play = () => {
    settings.keepTyped(true);
    forget('zalmir.tour', 'zalmir.opens', 'zalmir.tips');
    settings.brain.reload?.();
  };
  return (
    <div className="after">
      <button type="button" className="btn wide" onClick={play}>
        {children}
      </button>
    </div>
  );
}

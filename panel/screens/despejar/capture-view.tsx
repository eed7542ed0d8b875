import type { PageData } from '../../../desktop/contract.ts';
import { tr } from '../../page/globals.ts';

export interface CaptureProps {
  /** The unsent text lives in the root, so that nothing that takes over the panel can lose it. */
  draft: string;
  setDraft(text: string): void;
  onData(fresh: PageData): void;
  onSorted(): void; // back to Hoje
  listen: number; // a new number switches the microphone on once; 0 = none
  onListening(): void; // the number was used
  onRecording(on: boolean): void; // nothing takes over the panel meanwhile
}

export function CaptureView(_props: CaptureProps) {
  return (
    <div className="panel-body">
      <h1 className="title">{tr('Despejar')}</h1>
    </div>
  );
}

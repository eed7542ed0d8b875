import type { Commitment, InboxItem, LedgerSnapshot, PageData, ReviewItem } from '../../../desktop/contract.ts';
import { tr } from '../../page/globals.ts';
import type { Toast } from '../../page/toast.ts';

export interface CommitmentReviewProps {
  reviews: ReviewItem[];
  learner: LedgerSnapshot['learner'];
  inbox: InboxItem[];
  commitmentOf: ReadonlyMap<string, Commitment>; // by task or inbox item id
  full: boolean; // today has no room
  cap: number;
  onData(fresh: PageData): void;
  offerUndo: Toast['offerUndo'];
  offerNotice: Toast['offerNotice'];
}

export function CommitmentReviewView(_props: CommitmentReviewProps) {
  return (
    <div className="panel-body">
      <h1 className="title">{tr('Revisar')}</h1>
    </div>
  );
}

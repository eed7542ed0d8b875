import type { DayActions } from '../../page/actions.ts';
import type { Lists } from '../../page/derive.ts';
import { tr } from '../../page/globals.ts';
import type { Page } from '../../page/page.ts';

export function HojeView(_props: { page: Page; lists: Lists; actions: DayActions }) {
  return (
    <div className="panel-body hoje">
      <h1 className="title">{tr('Hoje')}</h1>
    </div>
  );
}

/*
 * Shows a search box over the page that runs a command or leads to a task. Commands and tasks are
 * turned into the same `Item` shape, filtered by the typed text and cut to a fixed number. The
 * keyboard stays in the input the whole time, and `at` marks the current row for arrows, Enter and
 * pointer alike. Running an item closes the palette first and then acts. Focus returns to where it
 * was when the palette unmounts.
 */
import { type KeyboardEvent, useEffect, useId, useRef, useState } from 'react';
import { Icon, type IconName } from '../../icons/icon.tsx';
import type { Lists } from '../../page/derive.ts';
import { MOBILE, tr } from '../../page/globals.ts';
import type { Page } from '../../page/page.ts';
import { useValue } from '../../page/state.ts';
import { intoView } from '../into-view.ts';
import { usePressOutside } from '../use-press-outside.ts';

interface Item {
  /**
   * Serves as the React key. Commands have none and are keyed by label, so two commands must not
   * share one.
   */
  id?: string; // of a task: two can read the same
  label: string;
  icon: IconName;
  act(): void;
}
const MOST = 9;
/**
 * Splits accented letters into letter and mark, then drops the marks, so "reuniao" finds
 * "Reunião". Query and labels both pass through it; folding just one side would make accented text
 * miss.
 */
const fold = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '');

/** Every main action and everything that is still to do, one search away. */
export function CommandPalette({ page, lists }: { page: Page; lists: Lists }) {
  const commands = useCommands(page);
  const tasks = useTasks(page, lists);
  const [query, setQuery] = useState('');
  const [at, setAt] = useState(0);
  const list = useId();
  const box = useRef<HTMLDivElement>(null);
  // Read during the first render, before `autoFocus` moves the focus to the input.
  const before = useRef(document.activeElement);
  const close = () => page.go.palette(false);

  const wanted = fold(query.trim());
  const matches = (item: Item) => fold(item.label).includes(wanted);
  // A blank query matches every command, since each string includes the empty one, and leaves the
  // tasks out. Commands come first, so the cut at nine drops tasks before them: 3 matching
  // commands leave room for 6 tasks.
  const items = [...commands, ...(wanted ? tasks : [])].filter(matches).slice(0, MOST);
  const run = (item?: Item) => {
    // Enter with no results arrives here with undefined and leaves the palette open.
    if (!item) return;
    close();
    item.act();
  };

  usePressOutside(box, close);
  // Runs on unmount, so focus goes back however the palette was closed.
  useEffect(() => () => (before.current as HTMLElement | null)?.focus?.(), []);

  const onKeyDown = (event: KeyboardEvent) => {
    const acts: Record<string, () => void> = {
      // The arrows stop at the ends instead of wrapping round.
      ArrowDown: () => setAt(Math.min(at + 1, items.length - 1)),
      ArrowUp: () => setAt(Math.max(at - 1, 0)),
      Enter: () => run(items[at]),
      Escape: close,
      Tab: () => {}, // the box keeps the keyboard until the palette closes
    };
    const act = acts[event.key];
    // While an input method is composing, Enter and the arrows belong to it; Enter may only be
    // confirming a character. Keys not in the table go on to the input as ordinary typing.
    if (!act || event.nativeEvent.isComposing) return;
    event.preventDefault();
    act();
  };

  return (
    <div className="palette-veil">
      <div className="palette" role="dialog" aria-modal="true" aria-label={tr('o que você quer fazer?')} ref={box}>
        <div className="palette-search">
          <Icon name="search" size={17} />
          <input
            // biome-ignore lint/a11y/noAutofocus: the person asked to search
            autoFocus
            role="combobox"
            aria-expanded="true"
            aria-controls={list}
            aria-activedescendant={items[at] && `${list}-${at}`}
            aria-label={tr('buscar')}
            placeholder={tr('O que você quer fazer? (ou busque uma tarefa)')}
            value={query}
            onChange={(event) => {
              setQuery(event.target.value);
              // The list changes with the text, and an old position could point past its end or at
              // a different item.
              setAt(0);
            }}
            onKeyDown={onKeyDown}
          />
        </div>
        {!MOBILE && <kbd className="key">Esc</kbd>}
        <div className="palette-list" role="listbox" id={list}>
          {items.map((item, i) => (
            <button
              type="button"
              role="option"
              key={item.id ?? item.label}
              id={`${list}-${i}`}
              aria-selected={i === at}
              tabIndex={-1}
              ref={i === at ? intoView : undefined}
              className={i === at ? 'on' : undefined}
              onPointerMove={() => setAt(i)}
              onClick={() => run(item)}
            >
              <Icon name={item.icon} size={17} />
              <span className="few-lines">{item.label}</span>
            </button>
          ))}
          {!items.length && (
            <p className="hint">
              {tr('Nada com “')}
              {query}
              {tr('”.')}
            </p>
          )}
        </div>
      </div>
    </div>
  );
}

/** Today's first, then what waits elsewhere; each leads to where it is. */
function useTasks({ go, store }: Page, { open, inbox, parked, scheduled }: Lists): Item[] {
  const { choosing = [] } = useValue(store).data;
  // Rows lead to their own task by default. Inbox items pass a `show` that ignores the id and
  // opens the commitments screen.
  const from = (icon: IconName, tasks: { id: string; text: string }[], show: (id: string) => void = go.showTask) =>
    tasks.map(({ id, text }): Item => ({ id, label: text, icon, act: () => show(id) }));
  return [
    ...from('check', open),
    ...from('home', choosing),
    ...from('review', inbox, () => go.show('commitments')),
    ...from('park', [...parked, ...scheduled]),
  ];
}

function useCommands({ brain, focus, go, tweaks }: Page): Item[] {
  // Read through `useValue` so that the focus entry's label follows the running block: it offers
  // to go back while one is unfinished, and to start one otherwise.
  const { block } = useValue(focus);
  const { ringMic } = useValue(tweaks);
  const items: (Item | false)[] = [
    { label: tr('Despejar escrevendo'), icon: 'pen', act: () => go.show('capture') },
    { label: tr('Despejar falando'), icon: 'chat', act: ringMic === 'panel' ? go.listen : go.speakNow },
    { label: tr('Ver o Hoje'), icon: 'home', act: () => go.show('now') },
    { label: tr('Revisar'), icon: 'review', act: () => go.show('commitments') },
    {
      label: block && !block.finished ? tr('Voltar ao foco') : tr('Começar foco (escolha a tarefa)'),
      icon: 'deadline',
      // The same screen in both cases; the entry doesn't start a focus by itself.
      act: () => go.show('now'),
    },
    !MOBILE && {
      label: tr('Esconder o pet por 1 hora'),
      icon: 'park',
      // The 60 is the hour named in the label. `snoozePet` is optional, and without it this only
      // closes.
      act: () => {
        go.close();
        brain.snoozePet?.(60);
      },
    },
    { label: tr('Abrir os ajustes'), icon: 'gear', act: () => go.showArea('menu') },
  ];
  // On mobile the pet entry is `false`; it has to go before the labels are read for matching.
  return items.filter((item) => item !== false);
}

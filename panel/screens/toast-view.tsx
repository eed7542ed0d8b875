/*
 * Shows the current notice and keeps it waiting while the pointer or the keyboard is on it. The
 * toast state owns the notice; this code only reports hold and release, and passes on undo or
 * close. A new notice number mounts a fresh view.
 */
import { useLayoutEffect, useRef } from 'react';
import { Icon } from '../icons/icon.tsx';
import { tr } from '../page/globals.ts';
import { Spoken } from '../page/spoken.tsx';
import { useValue } from '../page/state.ts';
import type { Notice, Toast } from '../page/toast.ts';

/** The one notice at the foot of the pet. */
export function ToastView({ toast }: { toast: Toast }) {
  const { notice } = useValue(toast);
  return <Spoken>{notice && <NoticeView key={notice.n} notice={notice} toast={toast} />}</Spoken>;
}

/** The keyboard goes back to where it came from. */
function NoticeView({ notice: { message, undo, small }, toast }: { notice: Notice; toast: Toast }) {
  const hold = () => toast.hold(true);
  const release = () => toast.hold(false);
  const box = useRef<HTMLDivElement>(null);
  const cameFrom = useRef<EventTarget>(null);
  // Must be a layout effect: its cleanup runs before the element leaves the document, while
  // activeElement can still be inside. The box is copied beforehand because React may have cleared
  // the ref by then. Focus moves back only if the notice still had it.
  useLayoutEffect(() => {
    const own = box.current;
    return () => {
      if (own?.contains(document.activeElement) && cameFrom.current instanceof HTMLElement) cameFrom.current.focus();
    };
  }, []);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only waits while somebody is on it
    <div
      className={small ? 'undo-toast small' : 'undo-toast'}
      ref={box}
      onPointerEnter={hold}
      onPointerLeave={release}
      onFocus={(event) => {
        // relatedTarget is what had the focus before, and null if nothing did; the cleanup then
        // leaves the focus alone.
        cameFrom.current = event.relatedTarget;
        hold();
      }}
      onBlur={release}
    >
      <Icon name={small ? 'check' : undo ? 'arrow' : 'bell'} size={small ? 16 : 17} />
      <span>{message}</span>
      {undo ? (
        <button type="button" onClick={toast.undo}>
          {tr('desfazer')}
        </button>
      ) : (
        <button type="button" className="close" aria-label={tr('fechar')} onClick={toast.close}>
          ×
        </button>
      )}
    </div>
  );
}

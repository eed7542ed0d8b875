import { Icon } from '../icons/icon.tsx';
import { tr } from '../page/globals.ts';
import { useValue } from '../page/state.ts';
import type { Toast } from '../page/toast.ts';

/** The one notice at the foot of the pet. */
export function ToastView({ toast }: { toast: Toast }) {
  const { notice } = useValue(toast);
  if (!notice) return null;
  const { message, undo, small } = notice;
  return (
    <div className={small ? 'undo-toast small' : 'undo-toast'} role="status">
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

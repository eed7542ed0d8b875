/*
 * Renders a greeting by the hour, an invitation and two ways on. It keeps no state: both buttons
 * call straight back to the caller, which decides what comes next. The hint about parked tasks
 * appears only when there is at least one.
 */
import { Icon } from '../../icons/icon.tsx';
import { tr, trn } from '../../page/globals.ts';

/** Greets the person before the day has been built, and invites a dump. */
export function StartGate({ parked, dump, skip }: { parked: number; dump(): void; skip(): void }) {
  // Read from the device's clock at each render, without a timer, so an open gate changes its
  // greeting only when it renders again. Hours 0 to 11 give the morning text, 12 to 17 the
  // afternoon one, 18 to 23 the evening one.
  const hour = new Date().getHours();
  return (
    <div className="panel-body">
      <div className="gate">
        <h1 className="title">{hour < 12 ? tr('Bom dia') : hour < 18 ? tr('Boa tarde') : tr('Boa noite')}</h1>
        <p className="lead">
          {tr(
            'Seu dia ainda não foi montado. Me conta o que você precisa fazer hoje — bagunçado, do seu jeito. Eu organizo numa lista, e você faz na ordem que quiser.',
          )}
        </p>
        <button type="button" className="btn accent wide" onClick={dump}>
          <Icon name="spark" /> {tr('despejar meu dia')}
        </button>
        <button type="button" className="btn plain wide" onClick={skip}>
          {tr('agora não — mostrar o que já está aberto')}
        </button>
        {parked > 0 && (
          <p className="hint">
            {trn(
              parked,
              '{n} coisa guardada do dia anterior continua no cofre — nada se perde.',
              '{n} coisas guardadas do dia anterior continuam no cofre — nada se perde.',
            )}
          </p>
        )}
      </div>
    </div>
  );
}

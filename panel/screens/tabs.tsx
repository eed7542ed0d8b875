/** The row over every screen: four tabs, then search, help and the way out. */
import { Icon, type IconName } from '../icons/icon.tsx';
import { countUse } from '../page/day-texts.ts';
import { MOBILE, tr } from '../page/globals.ts';
import type { Page } from '../page/page.ts';
import type { View } from '../page/routes.ts';
import { useValue } from '../page/state.ts';

/**
 * The badge is a ready sum from the caller and is drawn on the review tab only, when it is above
 * 0.
 */
export function Tabs({ page, badge }: { page: Page; badge: number }) {
  const { go, place } = page;
  const { view, area } = useValue(place);
  // Help is an area within the settings view, so the view alone cannot tell which button to light.
  // Subtracting help below keeps the gear and the question mark from being lit together.
  const help = view === 'settings' && area === 'help';
  const settings = view === 'settings' && !help;
  // Only the plain tabs are listed here; the gear is written out separately because a second press
  // on it leads back. The count strings are keys for countUse and stay untranslated.
  const tabs: { to: View; icon: IconName; name: string; tip: string; count: string }[] = [
    { to: 'now', icon: 'home', name: tr('Hoje'), tip: tr('hoje: sua lista do dia, até 6'), count: 'tab_hoje' },
    { to: 'capture', icon: 'pen', name: tr('Despejar'), tip: tr('esvazia a cabeça — eu organizo pra você'), count: 'tab_despejar' },
    {
      to: 'commitments',
      icon: 'review',
      name: tr('Revisar'),
      tip: tr('revise o que o Pevanto entendeu das suas conversas'),
      count: 'tab_revisar',
    },
  ];
  return (
    <nav className="modes">
      {tabs.map(({ to, icon, name, tip, count }) => (
        <button
          type="button"
          key={to}
          className={view === to ? 'on' : undefined}
          aria-current={view === to ? 'page' : undefined}
          data-tip={tip}
          onClick={() => {
            // Counted at every press, also on the tab that is already open.
            countUse(count);
            go.show(to);
          }}
        >
          <Icon name={icon} size={19} />
          {name}
          {to === 'commitments' && badge > 0 && <span className="review-badge">{badge}</span>}
        </button>
      ))}
      <button
        type="button"
        className={settings ? 'gear on' : 'gear'}
        aria-current={settings ? 'page' : undefined}
        aria-label={tr('ajustes')}
        data-tip={tr('ajustes — calendário, balão, privacidade')}
        data-side="right"
        onClick={() => {
          // Pressing the gear inside settings returns to the day's list and is not counted as a
          // use. From help, settings is false, so the same press opens the settings menu.
          if (settings) return go.show('now');
          countUse('tab_ajustes');
          go.showArea('menu');
        }}
      >
        <Icon name="gear" size={19} />
        {tr('Ajustes')}
      </button>
      <Tool name="find" label={tr('buscar e atalhos')} tip={tr('buscar e atalhos (Ctrl+K)')} icon="search" act={() => go.palette(true)} />
      <Tool
        name="help-btn"
        label={tr('ajuda e recursos')}
        tip={tr('o que o Pevanto consegue fazer')}
        text="?"
        on={help}
        act={() => go.showArea('help')}
      />
      {!MOBILE && <Tool name="x" label={tr('fechar')} tip={tr('fechar — eu continuo no canto')} text="×" act={go.close} />}
    </nav>
  );
}

/**
 * Give either icon or text; when both are set the icon is drawn.
 */
interface ToolProps {
  name: string;
  label: string;
  tip: string;
  icon?: IconName;
  text?: string;
  on?: boolean;
  act: () => void;
}
/**
 * The content is a bare sign such as "?" or "×", so aria-label is what gives the button a name for
 * screen readers.
 */
function Tool({ name, label, tip, icon, text, on, act }: ToolProps) {
  return (
    <button type="button" className={`tool ${name}${on ? ' on' : ''}`} aria-label={label} data-tip={tip} data-side="right" onClick={act}>
      {icon ? <Icon name={icon} size={17} /> : text}
    </button>
  );
}

/** The two that watch while the person works elsewhere: the radar for promises, and the distraction warning. */
import { MOBILE, tr } from '../../page/globals.ts';
import { useValue } from '../../page/state.ts';
import { Choices } from '../choices.tsx';
import { Box, Switch } from './controls.tsx';
import type { Settings } from './settings.ts';

/**
 * Includes 30, the value shown before the saved choices arrive.
 */
const MINUTES = [10, 20, 30, 45];

/**
 * The switch for any app is nested: it shows only on the computer, with the radar on and the main
 * process reporting it as available. Turning the radar off hides it, but nothing here resets
 * `radarAnyApp`.
 */
export function RadarSetting({ settings }: { settings: Settings }) {
  const { radarConsent, radarAnyAppAvailable } = useValue(settings).choices;
  return (
    <>
      <hr className="rule" />
      <Switch settings={settings} choice="radarConsent" title={tr('Radar de compromissos (beta)')}>
        {tr(
          '— no Windows, observa a mensagem que você envia em aplicativos de comunicação compatíveis e procura promessas que podem virar trabalho seu. Não captura teclas, ignora senhas e vem ligado; desligue quando quiser.',
        )}
      </Switch>
      <p className="hint">
        <b>{tr('Lido aqui, pelo Osterlo. A conversa fica no seu computador.')}</b>{' '}
        {tr(
          'Para entender o que “isso” ou “ela” significam, o radar lê as últimas 4 linhas visíveis (incluindo mensagens de outras pessoas), usa naquele instante e descarta: delas só pode ficar, no texto da tarefa, o que pediram ou perguntaram a você e do que se trata, e o diagnóstico anota apenas quantas linhas foram usadas. Funciona sem internet. Sem screenshot. A sua própria mensagem fica salva, como evidência da tarefa, e a decisão continua sua em',
        )}{' '}
        <b>{tr('Revisar')}</b>.
      </p>
      {!MOBILE && radarConsent && radarAnyAppAvailable && (
        <div className="inner">
          <Switch settings={settings} choice="radarAnyApp" title={tr('Ler mensagens de qualquer app')}>
            {tr(
              '— além de WhatsApp, Teams, Slack, Discord e e-mail, o radar lê a mensagem que você envia em qualquer programa de conversa (Telegram, Messenger, Google Chat…). Só conta como enviada quando o texto aparece na conversa.',
            )}
          </Switch>
          <p className="hint">
            {tr(
              'Nunca lê: terminal, editor de código, Word, Excel, PowerPoint, documentos e planilhas online, gerenciador de senhas, banco, conversa com IA e o próprio Pevanto. Vem desligado.',
            )}
          </p>
        </div>
      )}
    </>
  );
}

/**
 * With the warning off, the sites and the minutes are hidden and not cleared, so they are there
 * again when it is turned back on.
 */
export function DistractionSetting({ settings }: { settings: Settings }) {
  // These include choices still on their way. Picking 45 changes the selected option and the
  // sentence above it to “se você passar 45 min” at once; if the main process refuses, both fall
  // back to the saved number and the reason appears in the 'privacy' area.
  const { focusGuardConsent, focusGuardMinutes } = useValue(settings).choices;
  return (
    <div className="distraction">
      <hr className="rule" />
      <Switch settings={settings} choice="focusGuardConsent" title={tr('Aviso de distração')}>
        {tr('— se você passar')} {focusGuardMinutes}{' '}
        {tr(
          'min rolando os sites marcados, o pet pergunta se aquilo é trabalho, pausa ou se você quer ver sua lista. Vem ligado; desligue quando quiser.',
        )}
      </Switch>
      {focusGuardConsent && (
        <div className="inner">
          <p className="hint">
            <b>{tr('Quais sites contam')}</b>
          </p>
          <Sites settings={settings} />
          <p className="hint ahead">
            <b>{tr('Avisar depois de')}</b>
          </p>
          <Choices
            name={tr('Avisar depois de')}
            value={focusGuardMinutes}
            options={MINUTES.map((value) => ({ value, text: `${value} min` }))}
            choose={(focusGuardMinutes) => settings.save('privacy', { focusGuardMinutes })}
          />
        </div>
      )}
      <p className="hint">
        <b>{tr('Só conta quando você está mexendo.')}</b>{' '}
        {tr('Música tocando em outra aba ou um vídeo rodando sem você encostar em nada não contam, e trocar de aba não zera a conta.')}{' '}
        <b>{tr('Nada sai do seu computador:')}</b>{' '}
        {tr(
          'um helper do Windows confere só se a janela da frente é de um navegador num site marcado e descarta o título na hora. Não lê endereço nem conteúdo da página, não captura teclas, não tira screenshot e não olha a sua rede. No computador fica só quantas vezes você respondeu, e o diagnóstico anota o site e os minutos quando o aviso aparece.',
        )}
      </p>
    </div>
  );
}

/**
 * The catalog gives the boxes and their order, while the saved choice is just a list of ids. A
 * marked id that the catalog lacks has no box, and it stays in the list when others are changed.
 */
function Sites({ settings }: { settings: Settings }) {
  const { focusGuardCatalog, focusGuardSites: marked } = useValue(settings).choices;
  const mark = (id: string, on: boolean) => {
    // Taking the id out first, whether it is being marked or unmarked, keeps it from being listed
    // twice. With ['a', 'b'], marking 'a' gives ['b', 'a'] and unmarking it gives ['b'].
    const others = marked.filter((site) => site !== id);
    // `save` replaces the whole list, so the other marks must be sent along. `marked` already
    // holds marks still on their way: starting from ['a'], marking 'b' and then 'c' sends ['a',
    // 'b'] and then ['a', 'b', 'c'], so the second save doesn't undo the first.
    return settings.save('privacy', { focusGuardSites: on ? [...others, id] : others });
  };
  return (
    <>
      <div className="sites">
        {focusGuardCatalog.map(({ id, label }) => (
          <Box key={id} on={marked.includes(id)} change={(on) => mark(id, on)}>
            {label}
          </Box>
        ))}
      </div>
      {!marked.length && <p className="hint">{tr('Nenhum site marcado: o aviso não procura nada.')}</p>}
    </>
  );
}

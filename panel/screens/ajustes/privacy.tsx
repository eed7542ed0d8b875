/** What stays, what leaves, and the switches of everything that watches or sends. */
import { MOBILE, tr } from '../../page/globals.ts';
import { useValue } from '../../page/state.ts';
import type { Tweaks } from '../../page/tweaks.ts';
import { VoiceModelSetting } from '../../voice/voice-model-setting.tsx';
import { Choices } from '../choices.tsx';
import type { AreaProps } from './areas.ts';
import { Status, Switch } from './controls.tsx';
import { Learned } from './learned.tsx';
import type { Settings } from './settings.ts';
import { DistractionSetting, RadarSetting } from './watching.tsx';

/**
 * Two kinds of conditions decide what appears. MOBILE hides what belongs to the computer: sharing
 * data, capturing and the ring's microphone. The radar and the distraction warning go by what the
 * main process reports as available. `Status` at the end is for the area 'privacy', the name under
 * which `Learned` and the choices in watching.tsx report, so a new setting on this page should use
 * it too.
 */
export function PrivacyArea({ settings, tweaks, setTweaks }: AreaProps) {
  // Until `load` has its answer, these are the values of `UNKNOWN`, where the radar and the
  // distraction warning count as unavailable, so both sections join the page afterwards. Of
  // `anonId` the first eight characters are shown: 'abcdefghijkl' reads 'abcdefgh…'. Without a
  // code the whole line is left out.
  const { choices } = useValue(settings);
  return (
    <>
      <Summary />
      <Switch settings={settings} choice="usageCounts" title={tr('Contagens anônimas de uso')}>
        {tr(
          '— só números, como quantas tarefas você concluiu ou quantas mensagens o radar viu, sob um código aleatório. Nunca o que você escreve. Vem ligado; desligue quando quiser.',
        )}
      </Switch>
      {!MOBILE && (
        <>
          <Switch settings={settings} choice="shareData" title={tr('Ajudar a melhorar o Pevanto')}>
            {tr(
              '— permite armazenar seus despejos e planos sob um código aleatório. Pode conter nomes ou informações que você escreveu; vem desligado por padrão.',
            )}
          </Switch>
          <p className="hint">{tr('O Despejar funciona sem internet. Links secretos e credenciais do calendário ficam no computador.')}</p>
        </>
      )}
      <div className="link-row">
        <button type="button" className="link" onClick={() => settings.brain.openPublicPage?.('privacy')}>
          {tr('Política de privacidade')}
        </button>
        <button type="button" className="link" onClick={() => settings.brain.openPublicPage?.('terms')}>
          {tr('Termos de uso')}
        </button>
      </div>
      {!MOBILE && <CaptureSetting settings={settings} />}
      <VoiceModelSetting />
      {!MOBILE && <RingMicrophone tweaks={tweaks} setTweaks={setTweaks} />}
      {choices.radarAvailable && <RadarSetting settings={settings} />}
      {choices.focusGuardAvailable && <DistractionSetting settings={settings} />}
      <Learned settings={settings} />
      {choices.anonId && (
        <p className="hint">
          {tr('código de dados:')} <b>{choices.anonId.slice(0, 8)}…</b>
          {tr(
            MOBILE
              ? '. Use este código no Feedback para pedir a exclusão das contagens.'
              : '. Use este código no Feedback para pedir a exclusão dos registros de melhoria.',
          )}
        </p>
      )}
      <Status settings={settings} area="privacy" />
    </>
  );
}

/**
 * Fixed text that depends on the platform and doesn't look at the switches, hence wording such as
 * “se ligadas”. A change in what the app keeps or sends has to be carried by hand into both
 * variants, the phone's and the computer's.
 */
function Summary() {
  return (
    <div className="summary card">
      <p>
        <b>{tr(MOBILE ? 'Fica no seu celular' : 'Fica no seu computador')}</b>
        {tr(
          MOBILE
            ? 'Tudo: suas tarefas, o que você despeja, as mensagens que o radar lê e o aviso de distração. Quem lê é o Osterlo, aqui mesmo.'
            : 'Suas tarefas. O que você despeja, escrito ou falado: a fala vira texto aqui (Whisper) e quem organiza é o Osterlo, o modelo do Pevanto, também aqui. As conversas que o radar lê. O aviso de distração.',
        )}
      </p>
      <p>
        <b>{tr('Vai pra internet só')}</b>
        {tr(
          MOBILE
            ? 'A leitura dos links de agenda que você colocar. O download do modelo de voz, uma vez, se você usar a fala. A mensagem de Feedback, quando você envia. E as contagens anônimas, só números, se ligadas.'
            : '“Guardar pro pet”, quando você usa. O texto de uma tarefa, quando você pede pra quebrar em passos. A leitura das agendas que você conectar. O download do modelo de voz, uma vez, se você usar a fala. A mensagem de Feedback, quando você envia. As contagens anônimas, só números, se ligadas. E a busca por atualização.',
        )}
      </p>
    </div>
  );
}

/**
 * The sentence is put together around the shortcut: with 'Ctrl+K' it reads “— ao usar Ctrl+K, uma
 * imagem…”. The last piece brings its own comma, and JSX drops the line break before it, so no
 * space gets in between.
 */
function CaptureSetting({ settings }: { settings: Settings }) {
  // Without a shortcut for capturing, the sentence names the tray menu instead.
  const { shortcuts } = useValue(settings).choices;
  return (
    <>
      <hr className="rule" />
      <Switch settings={settings} choice="captureConsent" title={tr('Permitir “Guardar pro pet”')}>
        {tr('— ao usar')} {shortcuts.capture || tr('o menu da bandeja')}
        {tr(
          ', uma imagem da tela principal e o texto copiado são enviados uma vez para extrair a tarefa. A imagem não é salva pelo Pevanto.',
        )}
      </Switch>
      <p className="hint">
        {tr('Revise o que está visível antes de capturar. Senhas, conversas e documentos abertos podem aparecer na imagem.')}
      </p>
    </>
  );
}

/**
 * This choice is part of `tweaks` and goes through `setTweaks`, not through `settings.save`, so it
 * has no refusal to report in the area's status. Just the changed key is handed over.
 */
function RingMicrophone({ tweaks, setTweaks }: Pick<AreaProps, 'tweaks' | 'setTweaks'>) {
  // Any value but 'panel' counts as 'here', so one of the two options is selected even when
  // nothing was chosen yet. The type argument ties the options to the values that `Tweaks` allows.
  return (
    <>
      <span className="label">{tr('Microfone no atalho do pet')}</span>
      <Choices<Tweaks['ringMic']>
        name={tr('Microfone no atalho do pet')}
        value={tweaks.ringMic === 'panel' ? 'panel' : 'here'}
        options={[
          { value: 'here', text: tr('Gravar ali mesmo') },
          { value: 'panel', text: tr('Abrir o Despejar') },
        ]}
        choose={(ringMic) => setTweaks({ ringMic })}
      />
      <p className="hint">
        {tr('Ali mesmo: você fala, eu escrevo e organizo sem abrir o painel. Se algo falhar, o texto espera no Despejar.')}
      </p>
    </>
  );
}

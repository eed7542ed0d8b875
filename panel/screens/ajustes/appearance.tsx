/** The language, how everything looks, and how the day starts. */
import type { Lang } from '../../../desktop/bridge/records/language.ts';
import type { PlanningMode } from '../../../desktop/bridge/records/settings.ts';
import type { BalloonLeader, PetChoice } from '../../page/companion-props.ts';
import { getLang, MOBILE, outside, tr } from '../../page/globals.ts';
import { useValue } from '../../page/state.ts';
import { keepOnce, takeKept } from '../../page/storage.ts';
import type { Tweaks } from '../../page/tweaks.ts';
import type { PetKind } from '../../pets/contract.ts';
import { PetPreview } from '../../pets/pet-preview.tsx';
import { Choices, Radio, RadioGroup } from '../choices.tsx';
import type { AreaProps } from './areas.ts';
import { Box, Status, Switch } from './controls.tsx';
import type { Settings } from './settings.ts';
import { TourAgain } from './tour-again.tsx';

/**
 * Kept in lowercase: the stored accent is lowered before it is compared, so an entry with capitals
 * would never show as chosen.
 */
const FIXED_COLOURS = ['#e8b24e', '#dd7a52', '#9a78c8', '#4fa6a0', '#d65f7a'];
/**
 * A platform without an entry here is shown as Windows in the switch for opening at login.
 */
const SYSTEMS: Record<string, string> = { linux: 'Linux', darwin: 'macOS' };

/**
 * The choices here go to different places: theme, colours and pet style through `setTweaks`, the
 * language through the bridge, and opening at login and the start of the day through `settings`.
 * The fixed colours appear only while the interface doesn't follow the pet. On the phone the
 * balloon, the hover tips and opening at login are left out.
 */
export function AppearanceArea(props: AreaProps) {
  // `look` is what is shown as in force, `tweaks` is what was stored. With the theme mode on
  // "system", `look.theme` still says light or dark, and the hint under the choice needs that.
  const { settings, look, preferences, chooseBalloon, setTips, tweaks, setTweaks } = props;
  const { choices } = useValue(settings);
  return (
    <>
      <span className="label">{tr('Idioma')}</span>
      <Choices<Lang>
        name={tr('Idioma do app')}
        value={getLang()}
        options={[
          { value: 'pt', text: 'Português', lang: 'pt-BR' },
          { value: 'en', text: 'English', lang: 'en' },
        ]}
        choose={(lang) => changeLanguage(settings, lang)}
      />
      <p className="hint">{tr('O app reinicia a tela para trocar o idioma.')}</p>

      <span className="label">Interface</span>
      <Choices<Tweaks['theme']>
        name={tr('Tema da interface')}
        value={look.themeMode}
        options={[
          { value: 'system', text: tr('Sistema') },
          { value: 'light', text: tr('Claro') },
          { value: 'dark', text: tr('Escuro') },
        ]}
        choose={(theme) => setTweaks({ theme })}
      />
      <p className="hint">
        {look.themeMode === 'system'
          ? tr('Acompanha o computador; agora está {a}.', { a: tr(look.theme === 'light' ? 'claro' : 'escuro') })
          : tr('A escolha vale somente neste computador.')}
      </p>
      <Box on={look.follows} change={(followPetTheme) => setTweaks({ followPetTheme })} title={tr('Cores acompanham o pet')}>
        {tr(
          '— Pevanto usa âmbar e espaço profundo; Luna usa lavanda e azul-noturno. O sprite original não é alterado. Desative para manter uma cor fixa.',
        )}
      </Box>
      {!look.follows && (
        <>
          <span className="label">{tr('Cor fixa')}</span>
          <RadioGroup name={tr('Cor fixa da interface')} className="swatches">
            {FIXED_COLOURS.map((accent) => (
              <Radio
                key={accent}
                name={accent}
                tint={accent}
                on={String(tweaks.accent).toLowerCase() === accent}
                choose={() => setTweaks({ accent })}
              />
            ))}
          </RadioGroup>
        </>
      )}

      <PetChoices {...props} />

      {!MOBILE && (
        <>
          <span className="label">{tr('O que lidera no balão')}</span>
          <p className="hint ahead">
            {tr('com o pet fechado, ele mostra')} <b>{tr('quantas tarefas')}</b> {tr('estão abertas ou sua próxima')} <b>{tr('reunião')}</b>
            {tr('. você escolhe qual fica em destaque — a reunião')} <b>{tr('sempre')}</b> {tr('aparece.')}
          </p>
          <Choices<BalloonLeader>
            name={tr('O que lidera no balão')}
            value={preferences.leader}
            options={[
              { value: 'smart', text: tr('Inteligente') },
              { value: 'task', text: tr('Tarefas') },
              { value: 'meeting', text: tr('Reunião') },
            ]}
            choose={chooseBalloon}
          />
          <p className="hint">{tr('Inteligente = reunião quando está perto, senão quantas estão abertas.')}</p>
        </>
      )}

      <DayStart settings={settings} />

      {!MOBILE && (
        <>
          <Box on={preferences.tips} change={setTips} title={tr('Dicas ao passar o mouse')}>
            {tr('— os balõezinhos dourados que explicam cada botão. somem sozinhos quando você pega o jeito.')}
          </Box>
          <Switch settings={settings} area="appearance" choice="openAtLogin" title={tr('Abrir junto com o sistema')}>
            {tr('— inicia o Pevanto quando você entra no')} {SYSTEMS[choices.platform] ?? 'Windows'}.
          </Switch>
        </>
      )}
      <TourAgain settings={settings}>{tr('↺ ver a introdução de novo')}</TourAgain>
      <p className="hint">{tr('reroda a apresentação do começo — útil pra rever o que cada coisa faz.')}</p>
    </>
  );
}

/** The main process loads the page again in the new language; the panel comes back to this area with what was typed. */
async function changeLanguage(settings: Settings, lang: Lang) {
  // Choosing the language already in use must not cost a reload.
  if (lang === getLang()) return;
  // The typed text and the area are put away before the request, because the reload can end this
  // function before the line after the `await` runs.
  settings.keepTyped(true);
  keepOnce('area', 'appearance');
  // A missing method gives `undefined` and a rejected call gives `null`; both go on to the failure
  // path below.
  const answer = await settings.brain.setLanguage?.(lang).catch(() => null);
  if (answer?.ok) return;
  // No reload is coming, so what was kept is taken out again. Left there, it would be picked up by
  // some later load that has nothing to do with this choice.
  takeKept('area');
  takeKept('typed');
  // The bridge's own error comes first; the general text stands in when there is none or it is
  // empty.
  settings.say('appearance', answer?.error || tr('não consegui trocar o idioma'), true);
}

/**
 * Two steps in one block: which pet, and how that pet is drawn. The style card below the pets
 * edits the chosen pet alone, so the other one keeps its style for when it is chosen again.
 * Restoring does the same as choosing 3D.
 */
function PetChoices({ look, preferences, choosePet, tweaks, setTweaks }: AreaProps) {
  const luna = preferences.pet === 'luna';
  // Used as a computed key in `setTweaks`: with Luna chosen, picking Pixel sends `{ lunaStyle:
  // 'pixel' }`, otherwise `{ zalmirStyle: 'pixel' }`. The names have to match the fields of
  // `Tweaks`.
  const style = luna ? 'lunaStyle' : 'zalmirStyle';
  const title = luna ? tr('Visual da Luna') : tr('Visual do Pevanto');
  // Each preview follows its own pet's stored style, whichever pet is chosen. Luna depends on what
  // `outside` holds: with `LUNA64` but no `LUNA3D` she can be chosen and her preview is the pixel
  // one even if the style says 3D; with neither, `here` is false, the button is disabled and its
  // text says so.
  const pets: { id: PetChoice; name: string; text: string; kind: PetKind; here: boolean }[] = [
    {
      id: 'pevanto',
      name: 'Pevanto',
      text: tr('cada tarefa acende uma luz no anel'),
      kind: tweaks.zalmirStyle === 'pixel' ? 'pevanto' : 'pevanto3d',
      here: true,
    },
    {
      id: 'luna',
      name: 'Luna',
      text: tr('fase lunar real · offline'),
      kind: tweaks.lunaStyle === 'pixel' || !outside.LUNA3D ? 'luna' : 'luna3d',
      here: Boolean(outside.LUNA3D || outside.LUNA64),
    },
  ];
  return (
    <>
      <span className="label">{tr('Seu companheiro')}</span>
      {/* biome-ignore lint/a11y/useSemanticElements: two buttons, not a form */}
      <div className="cards pets" role="group" aria-label={tr('Escolher companheiro')}>
        {pets.map(({ id, name, text, kind, here }) => (
          <button
            type="button"
            key={id}
            className={preferences.pet === id ? 'on' : undefined}
            aria-pressed={preferences.pet === id}
            disabled={!here}
            onClick={() => choosePet(id)}
          >
            <PetPreview kind={kind} />
            <b>{name}</b>
            {here ? text : tr('ainda não está nesta cópia')}
          </button>
        ))}
      </div>
      <p className="hint">
        {tr(
          'A Luna acompanha a fase real da Lua usando somente a data do computador. Clique no pet para abrir; arraste para deixá-lo em outra posição.',
        )}
      </p>
      <section className="look card">
        <div className="row">
          {title}
          <button type="button" className="link" onClick={() => setTweaks({ [style]: '3d' })}>
            {tr('restaurar')}
          </button>
        </div>
        <Choices<Tweaks['lunaStyle']>
          name={title}
          value={look.pixelWish ? 'pixel' : '3d'}
          options={[
            { value: '3d', text: '3D' },
            { value: 'pixel', text: 'Pixel' },
          ]}
          choose={(look) => setTweaks({ [style]: look })}
        />
        <p className="hint">
          {tr(
            'Só muda o visual neste computador. O Pixel é mais leve: usa menos memória e dispensa a placa de vídeo. Trocar reabre o pet em um segundo.',
          )}
        </p>
      </section>
    </>
  );
}

/**
 * The `Status` in here serves the whole area: a failed change of language, said under
 * "appearance", also shows at this place. Moving or hiding this block would take those messages
 * along.
 */
function DayStart({ settings }: { settings: Settings }) {
  const { choices } = useValue(settings);
  // Builds the props that both radios share. With "daily-dump" stored, `start('passive')` has `on`
  // false and `start('daily-dump')` has it true, so the two can't both be on.
  const start = (planningMode: PlanningMode) => ({
    on: choices.planningMode === planningMode,
    // Nothing is marked locally; `on` is read from the settings, so the radio moves when they hold
    // the new mode.
    choose: () => settings.save('appearance', { planningMode }, tr('não consegui salvar como o dia começa')),
  });
  // The hint about the radar depends on `radarAvailable`, so it isn't shown where the radar can't
  // be used.
  return (
    <>
      <span className="label">{tr('Como o Pevanto começa o dia')}</span>
      <RadioGroup name={tr('Como começar o dia')} className="cards day-start">
        <Radio {...start('passive')}>
          <b>{tr('Acompanhar automaticamente')}</b>
          {tr('abre o que já está pendente e recebe capturas ou compromissos do radar. Despejar continua opcional.')}
        </Radio>
        <Radio {...start('daily-dump')}>
          <b>{tr('Pedir um despejo diário')}</b>
          {tr('pergunta o que está na sua cabeça uma vez por dia. Você ainda pode pular quando não quiser.')}
        </Radio>
      </RadioGroup>
      <Status settings={settings} area="appearance" />
      {choices.radarAvailable && (
        <p className="hint">
          {tr(
            'O radar vem ligado (dá pra desligar em Privacidade) e observa mensagens que você envia em aplicativos compatíveis, mais as últimas linhas visíveis da conversa para entender o contexto; nunca o histórico inteiro.',
          )}
        </p>
      )}
    </>
  );
}

/**
 * What "Ajustes" knows: the choices that the main process has saved, and over them those on their way there. A refused
 * one falls away by itself, so that no switch shows what isn't so.
 */
import type { CalendarFeed, Provider } from '../../../desktop/bridge/records/calendars.ts';
import type { SettingsPatch, SettingsSnapshot } from '../../../desktop/bridge/records/settings.ts';
import { type PageBrain, tr } from '../../page/globals.ts';
import type { SettingsArea } from '../../page/routes.ts';
import { createState } from '../../page/state.ts';
import { keepOnce, takeKept } from '../../page/storage.ts';

/** A line for the person, in the area where they did something. */
export interface Said {
  area: SettingsArea;
  text: string;
  fault?: boolean;
}
/** Typed and not yet sent. */
interface Typed {
  feedback: string;
  links: CalendarFeed[] | null; // the iCal links once edited
}
interface State extends Typed {
  known: boolean; // the saved choices have arrived
  choices: SettingsSnapshot;
  said: Said | null;
  connecting: Provider | null;
  sending: boolean; // feedback, also while another area is shown
}
type Choice = Omit<SettingsPatch, 'key' | 'calendars'>;

/** Shown until the saved choices are known. */
const UNKNOWN: SettingsSnapshot = {
  hasKey: false,
  calendars: [],
  accounts: [],
  oauthAvailable: { google: false, microsoft: false },
  shareData: false,
  usageCounts: true,
  captureConsent: false,
  radarConsent: false,
  radarAnyApp: false,
  radarAnyAppAvailable: false,
  radarAvailable: false,
  focusGuardConsent: false,
  focusGuardAvailable: false,
  focusGuardSites: [],
  focusGuardMinutes: 30,
  focusGuardCatalog: [],
  planningMode: 'passive',
  taskLearning: { durationCorrections: 0, orderCorrections: 0 },
  openAtLogin: true,
  anonId: '',
  platform: 'win32',
  shortcuts: { capture: '' },
  calendarHelpVideo: false,
};

export type Settings = ReturnType<typeof createSettings>;

export function createSettings(brain: PageBrain) {
  let saved = UNKNOWN;
  let onTheWay: Choice[] = [];
  const state = createState<State>({
    known: false,
    choices: saved,
    said: null,
    connecting: null,
    sending: false,
    feedback: '',
    links: null,
    ...takeKept<Typed>('typed'),
  });
  const show = () => state.set({ choices: Object.assign({}, saved, ...onTheWay) });
  const say = (area: SettingsArea, text: string, fault = false) => state.set({ said: text ? { area, text, fault } : null });

  return {
    ...state,
    brain,
    say,
    /** What the main process answered. */
    adopt(edits: Partial<SettingsSnapshot>) {
      saved = { ...saved, ...edits };
      show();
    },
    async load() {
      const snapshot = await brain.getSettings?.().catch(() => null);
      if (!snapshot) return;
      saved = { ...UNKNOWN, ...snapshot };
      show();
      state.set({ known: true });
    },
    /** Saves one choice, shown at once. `refusal` replaces the main process's own sentence. */
    async save(area: SettingsArea, choice: Choice, refusal = '') {
      onTheWay.push(choice);
      say(area, '');
      show();
      if (!brain.saveSettings && !refusal) return; // a page without a main process is only looked at
      const answer = await brain.saveSettings?.(choice).catch((error: Error) => ({ ok: false as const, error: error.message }));
      if (answer?.ok) saved = { ...saved, ...choice };
      onTheWay = onTheWay.filter((one) => one !== choice);
      show();
      if (!answer?.ok) say(area, refusal || tr('Nada mudou: {a}', { a: answer?.error || tr('não consegui salvar os ajustes') }), true);
    },
    /** For the screen's next opening. Links that weren't saved come back only when the page loads anew under the person. */
    keepTyped(reload = false) {
      const { feedback, links } = state.get();
      keepOnce('typed', { feedback, links: reload ? links : null } satisfies Typed);
    },
  };
}

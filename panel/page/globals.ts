/** What the page finds outside its modules: set by the bridge and by the plain scripts before this one runs. */
import type { Brain, PetAPI } from '../../desktop/bridge/brain.ts';
import type { PageData } from '../../desktop/bridge/records/page.ts';
import type { ReleaseEntry } from '../release-notes.ts';
import { createTexts, type Texts, type Values } from '../texts.ts';

/** What the page reads of the phone's state. */
export interface PhoneFacts {
  acessibilidade: boolean; // Android's Accessibility service for the app is on
  consentiu?: boolean; // the disclosure was agreed to
  bolha: boolean; // the pet floats over other apps
}
/** Operations that only the phone's bridge has. */
interface PhoneBrain {
  despejoPendente(): Promise<string>;
  despejoPendenteVisto(): void;
  estadoDoCelular(): Promise<PhoneFacts>;
  abrirAcessibilidade(): Promise<unknown>;
  respostaAcessibilidade(ok: boolean): Promise<unknown>;
  bolha(on: boolean): void;
  adicionarWidget(): Promise<{ ok: boolean }>;
  sair(): void;
}
/** Any operation may be missing: on the phone, or on a page without a main process. */
export type PageBrain = Partial<Brain & PhoneBrain>;

export interface Outside {
  ZALMIR_DATA?: PageData;
  brain?: PageBrain;
  petAPI?: Partial<PetAPI>;
  PEVANTO_I18N?: Texts;
  PEVANTO_RELEASES?: Record<string, ReleaseEntry>;
  PEVANTO_MOBILE?: boolean;
  // set by the pets' own scripts; their modules know the types
  ZALMIR64?: any;
  LUNA64?: any;
  LUNA_MAPA?: any;
  ZALMIR3D?: any;
  LUNA3D?: any;
  ZalmirGL?: any;
  LunaGL?: any;
}

export const outside = globalThis as unknown as Outside;
export const brain: PageBrain = outside.brain ?? {};
export const petAPI: Partial<PetAPI> = outside.petAPI ?? {};
export const MOBILE = Boolean(outside.PEVANTO_MOBILE);

const plain = createTexts({});
const texts = () => outside.PEVANTO_I18N ?? plain;
export const tr = (text: unknown, values?: Values) => texts().tr(text, values);
export const trn = (n: unknown, one: string, many: string, values?: Values) => texts().trn(n, one, many, values);
export const locale = () => texts().locale();
export const getLang = () => texts().getLang();

/** The Android part of the app, as the page uses it. Each method takes one record; they run one at a time, in call order. */
import type { FocusDriftNudge } from '../../desktop/bridge/records/focus.ts';
import type { VoiceDownloadResult, VoiceProgress, VoiceStatus } from '../../desktop/bridge/records/speech.ts';

export interface PhoneState {
  versao: string;
  idioma: string; // of the system, such as "pt-BR"
  acessibilidade: boolean; // Android's Accessibility service for the app is on
  consentiu: boolean; // what it reads was agreed to
  bolha: boolean; // the pet floats over other apps
  widget: boolean;
  modelo: boolean; // the local model came with the app
  depuracao: boolean; // a debug build
  emulador: boolean;
}
/** A promise that the radar found; kept on the native side until it is confirmed. */
export interface PhoneRadarEntry {
  id?: string;
  promessa: boolean;
  confianca: number;
  tarefa?: string; // the first task; the only one in entries of older versions
  tarefas?: { tarefa: string; frase?: string }[];
  mensagem: string;
  pacote: string; // the chat app's Android package
  app: string;
  conversa: string; // the chat's name, usually the other person's
  em: number; // when it was sent
}
export interface WidgetSummary {
  abertas: number;
  feitas: number;
  entrada: number;
  teto: number;
  textos: string[];
}
interface NativeTranscript {
  ok: boolean;
  text?: string;
  audioSeconds?: number;
  tookMs?: number;
  reason?: string;
}

export interface PhoneEvents {
  promessas: undefined;
  retomou: undefined; // the app is back on screen
  abrir: { tela?: string }; // kept until the page listens
  voltar: undefined; // Android's back key
  foco: FocusDriftNudge;
  vozProgresso: VoiceProgress;
}

export interface NativePart {
  estado(): Promise<PhoneState>;
  /** Rejects with "pasta-ilegivel" when the folder itself can't be read. */
  lerArquivos(): Promise<{ arquivos: Record<string, string>; ilegiveis: string[] }>;
  gravar(file: { caminho: string; texto: string }): Promise<unknown>;
  apagar(file: { caminho: string }): Promise<unknown>;
  pegarPromessas(): Promise<{ lista: PhoneRadarEntry[] }>;
  confirmarPromessas(done: { ids: string[] }): Promise<unknown>;
  /** Each count is handed over once. */
  tirarContagens(): Promise<{ dias: Record<string, Record<string, number>> }>;
  atualizarResumo(shown: { resumo: WidgetSummary; radar: boolean }): Promise<unknown>;
  imagemDoPet(picture: { png: string }): Promise<unknown>;
  pronta(): Promise<unknown>;
  escolhaDoFoco(answer: { decisao: string }): Promise<unknown>;
  sessaoDeFoco(session: { ativa: boolean }): Promise<unknown>;
  abrirPagina(page: { pagina: string }): Promise<unknown>;
  abrirReuniao(meeting: { url: string }): Promise<{ ok: true } | { ok: false; error: string }>;
  abrirAcessibilidade(): Promise<unknown>;
  sair(): Promise<unknown>;
  bolha(pet: { ligada: boolean }): Promise<unknown>;
  adicionarWidget(): Promise<{ ok: boolean }>;
  vozEstado(): Promise<VoiceStatus>;
  vozBaixar(): Promise<VoiceDownloadResult>;
  vozCancelar(): Promise<boolean>;
  vozApagar(): Promise<{ ok: boolean; status: VoiceStatus }>;
  vozPedaco(piece: { id: string; dados: string }): Promise<unknown>;
  vozDescartar(recording: { id: string }): Promise<unknown>;
  vozTranscrever(recording: { id: string; idioma: 'pt' | 'en' }): Promise<NativeTranscript>;
  addListener<K extends keyof PhoneEvents>(event: K, heard: (value: PhoneEvents[K]) => void): Promise<{ remove(): Promise<void> }>;
}

/** The synchronous half, in both pages. Answers of the model come back through `__pevantoModelo`. */
export interface NativeObject {
  modeloExiste(): string; // JSON: { existe }
  asset(name: string): string | null | undefined;
  pedir(id: string, tipo: number, json: string): void;
  resultado(id: string, json: string): void; // radar page only
  pronto(): void; // radar page only
}

/** Set by the app's web view. */
export const phone = globalThis as { PevantoNativo?: NativeObject };

/** The two reading models on this computer, one a language, and the one that the app's language asks for. */
import { dirname, join, resolve } from 'node:path';
import { getLang } from '../../panel/i18n.ts';
import type { Log } from '../app/app.ts';
import type { DayPlan } from '../bridge/records/day.ts';
import type { Lang } from '../bridge/records/language.ts';
import { APP_DIR, DATA_DIR } from '../files/paths.ts';
import { where } from '../files/where.ts';
import { planoDoDespejo } from './despejo/plano-local.ts';
import { criarOsterlo, linguaDaMensagem, type OsterloHandle, type OsterloOptions } from './index.ts';
import { arquivosProntos } from './leitor.ts';
import { nodeProcess } from './processo-node.ts';

export interface LocalModels {
  pt: OsterloHandle;
  en: OsterloHandle;
  current(): OsterloHandle;
  dumps: { available(): boolean; read(dump: string, today: string): Promise<DayPlan> };
  /** Ends both processes; what waits on them is read again. */
  stop(): void;
  /** The program ends: nothing starts a process any more. */
  quit(): void;
}

/** Starts nothing: a model's process begins with the first text to read. */
export function createLocalModels({
  folder = osterloDir,
  lang = getLang,
  log = () => {},
  fork = nodeProcess(),
  ...limits
}: Partial<Pick<OsterloOptions, 'fork' | 'limiteMs' | 'ociosoMs'>> & {
  folder?: (lang: Lang) => string;
  lang?: () => Lang;
  log?: Log;
} = {}): LocalModels {
  const pt = criarOsterlo({ ...limits, fork, dir: folder('pt'), log });
  const en = criarOsterlo({ ...limits, fork, dir: folder('en'), log: (phrase, facts) => log(`[en] ${phrase}`, facts) });
  const current = () => (lang() === 'en' ? en : pt);
  /** Whoever writes Portuguese in an English program is read in Portuguese; the program's language decides where the text doesn't. */
  const readerOf = (dump: string) => {
    const asked = { pt, en, '': current() }[linguaDaMensagem(dump)];
    return asked.despejoDisponivel() ? asked : current();
  };
  return {
    pt,
    en,
    current,
    dumps: {
      available: () => current().despejoDisponivel(),
      read: async (dump, today) => planoDoDespejo(await readerOf(dump).despejar(dump, today), today),
    },
    stop() {
      pt.parar();
      en.parar();
    },
    quit() {
      pt.encerrar();
      en.encerrar();
    },
  };
}

/** The model folder of a language: one that was named, else the first complete one, else where one would be installed. */
export function osterloDir(lang: Lang, env: NodeJS.ProcessEnv = process.env): string {
  const name = lang === 'en' ? 'osterlo-en' : 'osterlo';
  const named = lang === 'en' ? env.PEVANTO_OSTERLO_EN_DIR : env.PEVANTO_OSTERLO_DIR;
  if (named) return resolve(named);
  const places = [...(where.installed ? [dirname(APP_DIR)] : []), join(APP_DIR, 'vendor'), DATA_DIR].map((place) => join(place, name));
  return places.find(arquivosProntos) ?? places[0]!;
}

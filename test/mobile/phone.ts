/**
 * The phone's own side without its page: the code that ships, bundled once. Each `start` is a new life of the app over what the
 * disk holds; dropping it is Android ending the app.
 */
import { build } from 'esbuild';
import { onTestFinished } from 'vitest';
import { PHONE_DEFINES, phoneModules } from '../../mobile/scripts/www.mjs';
import type { Core, Start } from '../../mobile/src/core.ts';
import { type Answers, createStandIn, type Disk } from '../../mobile/stand-in/native-part.ts';

export { foundPromise } from '../../mobile/stand-in/native-part.ts';

const MODULES = { core: 'core.ts', gravacoes: 'gravacoes.ts', modelo: 'modelo.ts', vfs: 'vfs.ts', texts: '../../panel/i18n.ts' };
export interface Modules {
  core: typeof import('../../mobile/src/core.ts');
  gravacoes: typeof import('../../mobile/src/gravacoes.ts');
  modelo: typeof import('../../mobile/src/modelo.ts');
  vfs: typeof import('../../mobile/src/vfs.ts');
  texts: typeof import('../../panel/i18n.ts');
}

let bundled: Promise<() => Modules> | undefined;

async function bundle(): Promise<() => Modules> {
  const contents = Object.entries(MODULES).map(([name, file]) => `export * as ${name} from './mobile/src/${file}';`);
  const { outputFiles } = await build({
    stdin: { contents: contents.join('\n'), resolveDir: process.cwd() },
    bundle: true,
    write: false,
    platform: 'browser',
    format: 'iife',
    globalName: 'phone',
    define: PHONE_DEFINES,
    plugins: [phoneModules],
  });
  return new Function(`${outputFiles[0]!.text}; return phone;`) as () => Modules;
}

/** The disk as it was after each single write: the app may have been ended at any of them. */
export function moments(disk: Disk) {
  const all = [structuredClone(disk)];
  return { all, kept: () => void all.push(structuredClone(disk)) };
}

/** A fresh instance of everything, as a page that has just loaded. */
export async function modules(): Promise<Modules> {
  bundled ??= bundle();
  return (await bundled)();
}

export const emptyDisk = (files: Record<string, string> = {}): Disk => ({ files, promises: [] });
/** Answers of a phone whose disk refuses some of the files for as long as `refuses` says so. */
export const refusing = (disk: Disk, refuses: (path: string) => boolean): Answers => ({
  gravar({ caminho, texto }) {
    if (refuses(caminho)) throw new Error('ENOSPC');
    disk.files[caminho] = texto;
  },
});
export const stored = (disk: Disk, name: string) => JSON.parse(disk.files[`/data/${name}`] ?? 'null');

type Asked = { [K in keyof Core['requests']]: (...args: any[]) => any };
export interface Life {
  answers?: Answers;
  idioma?: string;
  ilegiveis?: string[];
  model?: Start['model'];
  clock?: () => number;
  /** Hears of every change of the disk. */
  kept?: () => void;
}

export async function start(disk: Disk, { answers, idioma = 'pt-BR', ilegiveis = [], model, clock, kept }: Life = {}) {
  const { core: code, gravacoes, vfs, texts } = await modules();
  const native = createStandIn(disk, answers, kept);
  const logged: unknown[][] = [];
  const pushed: [name: string, value: unknown][] = [];
  let core: Core | undefined;
  const writes = gravacoes.criarGravacoes({
    gravar: (caminho, texto) => native.gravar({ caminho, texto }),
    apagar: (caminho) => native.apagar({ caminho }),
    aoFalhar: () => core?.discoFalhou(true),
    aoVoltar: () => core?.discoFalhou(false),
    esperaMs: 1,
  });
  core = code.boot({
    arquivos: { ...disk.files },
    ilegiveis,
    persistir: (path, text) => void writes.gravarArquivo(path, text),
    writes,
    estado: { ...native.state, idioma },
    native,
    model: model ?? { disponivel: () => false, despejar: () => Promise.reject(new Error('no model')) },
    log: (...parts) => void logged.push(parts),
    push: (name, value) => void pushed.push([name, value]),
    reload: () => void pushed.push(['reload', undefined]),
    clock,
  });
  onTestFinished(() => vfs._aoGravar(null)); // an ended app writes nothing
  const started = core;
  return {
    ...started,
    native,
    writes,
    logged,
    pushed,
    texts,
    vfs,
    ask: started.requests as unknown as Asked,
    /** Everything that was changed is on the disk. */
    settled: () => writes.terminadas(),
    data: () => started.requests['get-data']() as any,
  };
}

/**
 * From the folder in memory to the phone's disk. Every finished write goes at once, since a page that Android ends takes with
 * it what still waits. One that fails is tried again, always with the file's newest content.
 */
import { errorText } from '../../desktop/files/error-text.ts';

interface WriteThroughOptions {
  gravar(path: string, text: string): Promise<unknown>; // done once it is on the disk
  apagar(path: string): Promise<unknown>;
  aoFalhar?(path: string): void; // a file was given up on
  aoVoltar?(): void; // every file is saved again
  log?(...parts: unknown[]): void;
  calado?(path: string): boolean; // nobody needs to hear that this one failed
  esperaMs?: number;
}
export type WriteThrough = ReturnType<typeof criarGravacoes>;
/** What one file should hold; null: it was deleted. */
interface Content {
  text: string | null;
}

const TRIES = 3;

export function criarGravacoes(o: WriteThroughOptions) {
  const { aoFalhar = () => {}, aoVoltar = () => {}, log = () => {}, calado = () => false, esperaMs = 400 } = o;
  const newest = new Map<string, Content>();
  const onDisk = new Map<string, Content>(); // as this run left it there
  const unsaved = new Set<string>();
  const onTheWay = new Set<Promise<void>>();
  const recovered: (() => void)[] = []; // who waits for the disk

  function send(path: string): Promise<void> {
    const sending = attempts(path).finally(() => onTheWay.delete(sending));
    onTheWay.add(sending);
    return sending;
  }

  /** Leaves the field to a newer content, whose own sending decides. */
  async function attempts(path: string): Promise<void> {
    for (let attempt = 1; ; attempt++) {
      const content = newest.get(path);
      if (!content) return;
      try {
        await (content.text === null ? o.apagar(path) : o.gravar(path, content.text));
        onDisk.set(path, content);
        if (newest.get(path) === content) settled(path);
        return;
      } catch (error) {
        if (newest.get(path) !== content) return;
        if (attempt === TRIES) return giveUp(path, error);
        await new Promise((done) => setTimeout(done, esperaMs * attempt));
        if (newest.get(path) !== content) return;
      }
    }
  }

  function settled(path: string) {
    if (!unsaved.delete(path) || unsaved.size) return;
    log('gravar voltou');
    aoVoltar();
    for (const go of recovered.splice(0)) go();
  }

  function giveUp(path: string, error: unknown) {
    if (calado(path)) return;
    if (!unsaved.has(path)) log('gravar FALHOU', { arquivo: path.split('/').pop(), erro: errorText(error, 80) });
    unsaved.add(path);
    aoFalhar(path);
  }

  async function terminadas(): Promise<void> {
    while (onTheWay.size) await Promise.all(onTheWay);
  }

  return {
    /** A missing text deletes the file. Never fails. */
    gravarArquivo(path: string, text?: string | null): Promise<void> {
      newest.set(path, { text: text ?? null });
      return send(path);
    },
    /** Every file that was given up on, once more. */
    tentarNaoSalvos(except = ''): void {
      for (const path of unsaved) if (path !== except) void send(path);
    },
    /** Everything handed over until now is on the disk, or given up on. */
    terminadas,
    /** Everything is on the disk: for as long as something can't be saved, this waits. */
    async tudoSalvo(): Promise<void> {
      await terminadas();
      while (unsaved.size) {
        await new Promise<void>((go) => recovered.push(go));
        await terminadas();
      }
    },
    /** What the disk holds of a file that this run has written; null: nothing. */
    noDisco: (path: string): string | null | undefined => onDisk.get(path)?.text,
    naoSalvo: (path: string): boolean => unsaved.has(path),
    quantosNaoSalvos: (): number => unsaved.size,
  };
}

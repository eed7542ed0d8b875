/** The page without a screen that the native side opens to read the messages somebody sends: what did they promise? */
import { errorText } from '../../desktop/files/error-text.ts';
import { tryTo } from '../../desktop/files/try-to.ts';
import { lerMensagem } from '../../desktop/osterlo/index.ts';
import { teachModelWords } from '../../desktop/radar/words.ts';
import { createModel, MODEL_DIR } from './modelo.ts';
import { phone } from './native.ts';

interface RadarPageAnswer {
  ok: boolean;
  promessa?: boolean;
  confianca?: number;
  tarefa?: string;
  tarefas?: { tarefa: string; frase: string }[]; // one a promise
  ms?: number;
  erro?: string;
}

const model = createModel();
/**
 * Holds the promise itself, not a flag, so that readings which start together wait for one and the
 * same load.
 */
let words: Promise<void> | undefined;

/** Without them the reading mends no typing slips; they aren't tried for again. */
const learnWords = () =>
  (words ??= model.files().then(
    () =>
      teachModelWords(
        (lang) => (lang === 'pt' ? MODEL_DIR : ''),
        () => {},
      ),
    () => {},
  ));

/**
 * Fulfils in either case: a failure becomes an answer with `ok: false`, so `lerRadar` has
 * something to hand over for each id.
 */
async function read(request: string): Promise<RadarPageAnswer> {
  const started = performance.now();
  try {
    const { mensagem, contexto } = recordIn(request);
    await learnWords();
    const { lidas, promessas } = await lerMensagem(model.ler, String(mensagem ?? ''), Array.isArray(contexto) ? contexto : [], {
      lingua: 'pt',
    });
    // The confidence is that of the first promise, else of the first reading, else 0. `tarefa`
    // repeats the first entry of `tarefas`.
    return {
      ok: true,
      promessa: promessas.length > 0,
      confianca: (promessas[0] ?? lidas[0])?.confianca ?? 0,
      tarefa: promessas[0]?.tarefa ?? '',
      tarefas: promessas.map(({ tarefa, frase }) => ({ tarefa, frase })),
      ms: Math.round(performance.now() - started),
    };
  } catch (error) {
    return { ok: false, erro: errorText(error, 200) };
  }
}

/**
 * Text that isn't JSON, or is just `null`, gives an empty record: the message is then read as ""
 * and the context as [].
 */
const recordIn = (text: string): { mensagem?: unknown; contexto?: unknown } => tryTo(() => JSON.parse(text)) ?? {};

// The answer goes back through `resultado` under the id it was asked with, not as a return value.
Object.assign(globalThis, {
  async lerRadar(id: string, request: string) {
    phone.PevantoNativo?.resultado(id, JSON.stringify(await read(request)));
  },
});
// By now `lerRadar` is in place, so a request may follow at once.
addEventListener('load', () => phone.PevantoNativo?.pronto());

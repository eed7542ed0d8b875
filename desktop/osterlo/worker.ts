/** The code of the model's process: answers requests with the two readers, on one loaded model. */
import { constants, setPriority } from 'node:os';
import { criarDespejoNeural } from './despejo/despejo-neural.ts';
import { abrirSessao, criarLeitor } from './leitor.ts';
import type { OsterloReply, OsterloRequest } from './processo.ts';
import { runtimePadrao } from './sessao.ts';

try {
  setPriority(constants.priority.PRIORITY_BELOW_NORMAL); // before the model's threads start, which inherit it
} catch {}

/** Made at the first call and kept, unless it fails. */
function umaVez<T>(fazer: () => Promise<T>): () => Promise<T> {
  let feito: Promise<T> | undefined;
  return () => {
    feito ??= fazer().catch((e) => {
      feito = undefined;
      throw e;
    });
    return feito;
  };
}

function modelo(dir: string) {
  const sessao = umaVez(async () => {
    const ort = await runtimePadrao();
    return { ort, sessao: await abrirSessao(dir, ort) };
  });
  return {
    dir,
    abrindo: false,
    sessao,
    radar: umaVez(async () => criarLeitor(dir, await sessao())),
    despejo: umaVez(async () => criarDespejoNeural(dir, await sessao())),
  };
}
let atual = modelo('');

async function responder(pedido: OsterloRequest): Promise<OsterloReply> {
  try {
    if (atual.dir !== pedido.dir) atual = modelo(pedido.dir);
    const m = atual;
    const abre = !m.abrindo;
    m.abrindo = true;
    const antes = performance.now();
    await m.sessao().catch((e) => {
      m.abrindo = false;
      throw e;
    });
    const inicio = performance.now();
    const resultado =
      pedido.tipo === 'despejar'
        ? await (await m.despejo()).despejar(pedido.texto, { hoje: meioDia(pedido.hoje) })
        : await (await m.radar()).ler(pedido.msg, pedido.ctx);
    const ms = Math.round(performance.now() - inicio);
    return { id: pedido.id, ok: true, resultado, ms, cargaMs: abre ? Math.max(1, Math.round(inicio - antes)) : 0 };
  } catch (e) {
    return { id: pedido.id, ok: false, erro: String((e as Error)?.message ?? e).slice(0, 200) };
  }
}

/** Noon, so that the day never shifts; now, when no day was given. */
function meioDia(hoje: string): Date {
  const [, ano, mes, dia] = /^(\d{4})-(\d{2})-(\d{2})$/.exec(hoje) ?? [];
  return ano ? new Date(Number(ano), Number(mes) - 1, Number(dia), 12) : new Date();
}

// Electron gives its helper processes a port; plain Node.js a channel, which closes when the program ends.
const porta = (process as any).parentPort;
if (porta) porta.on('message', async ({ data }: { data: OsterloRequest }) => porta.postMessage(await responder(data)));
else {
  process.on('message', async (pedido: OsterloRequest) => process.send?.(await responder(pedido)));
  process.once('disconnect', () => process.exit(0));
}

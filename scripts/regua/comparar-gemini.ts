// What the cloud model makes of the exported proof messages, and what it bills for them. Each message costs a call:
// `node scripts/run.mjs scripts/regua/comparar-gemini.ts FOLDER OUTPUT.json`, the folder being one that exportar.ts wrote with --reais.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { escreverFora, noProjeto } from './fora-do-projeto.ts';
import { chaveDaNuvem, criarNuvem } from './nuvem.ts';

export async function main([pasta, saida]: string[], { env = process.env } = {}): Promise<number> {
  if (!pasta || !saida) {
    console.log('uso: node scripts/run.mjs scripts/regua/comparar-gemini.ts <pasta> <saida.json>');
    return 1;
  }
  if (noProjeto(saida)) {
    console.log('o arquivo de saída não pode ficar dentro do projeto'); // told before any call is paid
    return 1;
  }
  process.env.GEMINI_API_KEY = chaveDaNuvem(env); // where the service's handler looks
  const ler = (nome: string): any[] => JSON.parse(readFileSync(join(pasta, nome), 'utf8'));
  const mensagens = { regua: ler('regua-pt.json').filter((caso) => !caso.ambigua), reais: ler('reais.json') };
  const inicio = performance.now();
  const { uso, parar } = contarUso();
  const resultado = { regua: [] as object[], reais: [] as object[], uso };
  const escrever = (mais: object) => escreverFora(saida, { ...resultado, ...mais });
  const nuvem = criarNuvem('Gemini');
  try {
    for (const lista of ['regua', 'reais'] as const)
      for (const { msg, ctx = [] } of mensagens[lista]) {
        resultado[lista].push({ msg, tarefas: await nuvem(msg, ctx, '', 'medium') });
        process.stdout.write('.');
      }
  } catch (erro) {
    console.log(`\nparou: ${(erro as Error).message}`);
    escrever({ parcial: true });
    return 1;
  } finally {
    parar();
  }
  const segundos = Math.round((performance.now() - inicio) / 1000);
  escrever({ segundos });
  const { chamadas, entrada, saida: resposta, pensamento } = uso;
  console.log(`\n${chamadas} chamadas · entrada ${entrada} · resposta ${resposta} · pensamento ${pensamento} tokens · ${segundos}s`);
  return 0;
}

/** Looks at every answer before the service's handler reads it. */
function contarUso() {
  const uso = { chamadas: 0, entrada: 0, saida: 0, pensamento: 0 };
  const original = globalThis.fetch;
  globalThis.fetch = async (...pedido) => {
    const resposta = await original(...pedido);
    const corpo = await resposta
      .clone()
      .json()
      .catch(() => undefined);
    if (corpo !== undefined) {
      uso.chamadas++;
      uso.entrada += corpo?.usageMetadata?.promptTokenCount ?? 0;
      uso.saida += corpo?.usageMetadata?.candidatesTokenCount ?? 0;
      uso.pensamento += corpo?.usageMetadata?.thoughtsTokenCount ?? 0;
    }
    return resposta;
  };
  return {
    uso,
    parar() {
      globalThis.fetch = original;
    },
  };
}

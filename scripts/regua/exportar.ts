// Hands the radar's proof sets to whoever trains models, each message with today's verdict of the filter:
// `node scripts/run.mjs scripts/regua/exportar.ts FOLDER [--reais]`.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { casosPt, provaV2, type RadarRulerCase } from './casos.ts';
import { filtrar } from './filtro.ts';
import { escreverFora, noProjeto } from './fora-do-projeto.ts';
import { capturasRevisadas, livroDeCompromissos } from './reais.ts';

/**
 * Returns 1 with the reason logged when no folder is named or the folder lies in the project, and
 * 0 once the files are written.
 */
export function main([pasta, ...opcoes]: string[], { env = process.env, log = console.log } = {}): number {
  const recusar = (motivo: string) => {
    log(motivo);
    return 1;
  };
  if (!pasta) return recusar('uso: node scripts/run.mjs scripts/regua/exportar.ts <pasta> [--reais]');
  // Asked before the folder is made, so a refused path leaves no empty folder inside the project.
  // `escreverFora` asks again for each file, since a file in the folder may itself be a link that
  // leads back in.
  if (noProjeto(pasta)) return recusar('a pasta de saída não pode ficar dentro do projeto');

  mkdirSync(pasta, { recursive: true });
  const escrever = (nome: string, registros: object[]) => {
    const arquivo = join(pasta, nome);
    escreverFora(arquivo, registros);
    return arquivo;
  };
  // `ctx` is filled in so that each record has the list even when the case has none; the verdict
  // comes from the same message and context.
  const comFiltro = (caso: RadarRulerCase) => ({ ...caso, ctx: caso.ctx ?? [], filtro: filtrar(caso.msg, caso.ctx).passa });
  const regua = casosPt().map(comFiltro);
  log(`régua: ${regua.length} mensagens -> ${escrever('regua-pt.json', regua)}`);
  const prova = provaV2().map(comFiltro);
  log(`prova v2: ${prova.length} mensagens -> ${escrever('prova-v2.json', prova)}`);

  if (opcoes.includes('--reais')) {
    const reais = capturasRevisadas(livroDeCompromissos(env)).map(({ evidence, reviewStatus, text = '' }) => {
      // Any status but "accepted" makes the capture a counterexample, and its `text` is then left
      // out of `sua`.
      const promessa = reviewStatus === 'accepted';
      return { msg: evidence, ctx: [], promessa, sua: promessa ? text : '', filtro: filtrar(evidence).passa };
    });
    log(`seus casos reais: ${reais.length} -> ${escrever('reais.json', reais)} (fora do projeto)`);
  }
  return 0;
}

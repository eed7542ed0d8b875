// Gathers reviewed captures into a private ruler outside the project. They are real messages, so only numbers are printed:
// `node scripts/run.mjs ml/radar/juntar_reais.ts commitments.json [...]`.
import { existsSync, readFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { writeAll } from '../../desktop/files/safe-json.ts';

interface ReviewedCapture {
  msg: string;
  promessa: boolean;
  sua: string; // the task as the person left it
  modelo: string; // as the radar first wrote it
  canal: string;
  quando: number;
}

const REGUA = join(homedir(), 'pevanto-treino', 'reais.json');
const texto = (valor: unknown) => String(valor ?? '');
const identidade = ({ quando, msg }: ReviewedCapture) => `${quando}|${msg}`;

export function main(
  livros: string[],
  { regua = process.env.PEVANTO_REAIS || REGUA, log = console.log as (linha: string) => unknown } = {},
): number {
  if (!livros.length) {
    log('uso: node scripts/run.mjs ml/radar/juntar_reais.ts <commitments.json> [...]');
    return 2;
  }
  const casos = new Map(lerRegua(regua).map((caso) => [identidade(caso), caso]));
  let [novos, semRevisao] = [0, 0];
  for (const compromisso of livros.flatMap((livro) => JSON.parse(readFileSync(livro, 'utf8')).commitments ?? [])) {
    if (compromisso?.origin !== 'commitment-radar') continue;
    const { reviewStatus, evidence, text, modelText, channel, createdAt } = compromisso;
    const promessa = reviewStatus === 'accepted';
    if (!promessa && reviewStatus !== 'rejected') {
      semRevisao++;
      continue;
    }
    const caso: ReviewedCapture = {
      msg: texto(evidence),
      promessa,
      sua: promessa ? texto(text) : '',
      modelo: texto(modelText || text),
      canal: texto(channel),
      quando: createdAt,
    };
    if (!caso.msg) continue;
    if (!casos.has(identidade(caso))) novos++;
    casos.set(identidade(caso), caso);
  }

  const todos = [...casos.values()].sort((a, b) => a.quando - b.quando);
  if (!writeAll([{ file: regua, text: JSON.stringify(todos, null, 1) }])) throw new Error(`não consegui gravar ${regua}`);
  const aceitos = todos.filter(({ promessa }) => promessa);
  const corrigidos = aceitos.filter(({ sua, modelo }) => sua !== modelo).length;
  log(
    `régua real: ${todos.length} casos (${novos} novos) — ${aceitos.length} aceitos (${corrigidos} com a tarefa corrigida), ${todos.length - aceitos.length} recusados; fora: ${semRevisao} ainda sem revisão`,
  );
  return 0;
}

/** A ruler that can't be read stops the run: written anew it would lose its earlier cases. */
function lerRegua(arquivo: string): ReviewedCapture[] {
  if (!existsSync(arquivo)) return [];
  const casos = JSON.parse(readFileSync(arquivo, 'utf8'));
  if (!Array.isArray(casos)) throw new Error(`${arquivo} não é uma lista`);
  return casos;
}

// What the radar's reader makes of the messages that the helper saw: `node scripts/run.mjs prototipos/radar-linux/ponta_a_ponta.ts`.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { APP_DIR } from '../../desktop/files/paths.ts';
import { lerMensagem } from '../../desktop/osterlo/index.ts';
import { criarLeitor } from '../../desktop/osterlo/leitor.ts';
import { osterloDir } from '../../desktop/osterlo/local-model.ts';

const SAIDA_DO_AJUDANTE = join(APP_DIR, 'data', 'radar_ff_auto.jsonl');

/**
 * Answers an exit code instead of throwing: 0 after the last row, 1 at the first failure, be it
 * the model, the file or a row that isn't valid JSON. A caller can replace both the input file and
 * the log.
 */
export async function main(_args: string[] = [], { arquivo = SAIDA_DO_AJUDANTE, log = console.log as (linha: string) => unknown } = {}) {
  try {
    const inicio = performance.now();
    const leitor = await criarLeitor(osterloDir('pt'));
    log(`modelo carregado no Linux em ${Math.round(performance.now() - inicio)} ms`);
    // Blank lines and other output mixed into the file are passed over, since only rows starting
    // with a brace are parsed.
    const linhas = readFileSync(arquivo, 'utf8')
      .split('\n')
      .filter((linha) => linha.startsWith('{'));
    for (const linha of linhas) {
      const { kind, text, context = [] } = JSON.parse(linha);
      if (kind !== 'sent') continue;
      // The clock starts after parsing and skipping, so the printed time covers one reading alone.
      const antes = performance.now();
      const { promessas } = await lerMensagem(leitor.ler, text, context);
      const ms = String(Math.round(performance.now() - antes)).padStart(4);
      // Padding keeps the columns aligned; a text longer than 44 characters is printed whole and
      // pushes the arrow to the right.
      log(
        `${ms} ms  ${promessas.length ? 'PROMESSA' : '   -    '}  ${text.padEnd(44)} -> ${promessas.map(({ tarefa }) => tarefa).join(' | ')}`,
      );
    }
    return 0;
  } catch (erro) {
    console.error('ERRO', (erro as Error).message);
    return 1;
  }
}

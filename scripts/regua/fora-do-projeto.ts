/** Files with real messages: never inside the project, not even through a link, and for their owner's eyes only. */
import { chmodSync, existsSync, realpathSync, writeFileSync } from 'node:fs';
import { basename, dirname, join, resolve, sep } from 'node:path';
import { APP_DIR } from '../../desktop/files/paths.ts';

/** Where a path leads once its links are followed; what doesn't exist yet lies below what does. */
function semAtalhos(caminho: string): string {
  const inteiro = resolve(caminho);
  return existsSync(inteiro) || dirname(inteiro) === inteiro
    ? realpathSync(inteiro)
    : join(semAtalhos(dirname(inteiro)), basename(inteiro));
}
export const noProjeto = (caminho: string): boolean => (semAtalhos(caminho) + sep).startsWith(realpathSync(APP_DIR) + sep);

export function escreverFora(arquivo: string, dados: unknown, recuo = 1): void {
  if (noProjeto(arquivo)) throw new Error(`${arquivo} não pode ficar dentro do projeto`);
  writeFileSync(arquivo, JSON.stringify(dados, null, recuo), { mode: 0o600 });
  chmodSync(arquivo, 0o600); // an older file keeps its own rights
}

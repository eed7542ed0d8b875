/** Compares what a reader made of one dump with what it should have made. */
import type { DumpResult } from '../../desktop/osterlo/despejo-neural.ts';
import { type DumpProofCase, dobrar, type KeyList } from './despejos.ts';

export const novosTotais = () => ({
  hoje: 0,
  hojeOk: 0,
  guardar: 0,
  guardarOk: 0,
  dueTot: 0,
  dueOk: 0,
  qualquer: 0,
  qualquerOk: 0,
  lugarErrado: 0,
  nada: 0,
  tempo: 0,
  tempoOk: 0,
  inventadas: 0,
});
export type DumpTotals = ReturnType<typeof novosTotais>;

/** Adds one case to the totals and gives its errors; a task meets one expectation only. */
export function pontuar(caso: DumpProofCase, lido: DumpResult, totais: DumpTotals): string[] {
  const erros: string[] = [];
  const hoje = new Set(lido.hoje);
  const guardadas = new Set(lido.guardadas);
  const tem = (chave: KeyList) => (tarefa: { text: string }) => chave.every((palavra) => dobrar(tarefa.text).includes(palavra));
  function pegar<T extends { text: string }>(lista: Set<T>, chave: KeyList): T | undefined {
    const achada = [...lista].find(tem(chave));
    if (achada) lista.delete(achada);
    return achada;
  }

  for (const chave of caso.hoje) {
    totais.hoje++;
    if (pegar(hoje, chave)) totais.hojeOk++;
    else if (pegar(guardadas, chave)) {
      totais.lugarErrado++;
      erros.push(`em Hoje, saiu nas guardadas: ${chave}`);
    } else erros.push(`faltou em Hoje: ${chave}`);
  }
  for (const { chave, por, due } of caso.guardar) {
    totais.guardar++;
    const item = pegar(guardadas, chave);
    if (item) {
      if ((por === 'outra') === (item.por === 'outra pessoa')) totais.guardarOk++;
      else erros.push(`guardada pelo motivo errado: ${chave} (${item.por})`);
      if (!due) continue;
      totais.dueTot++;
      if (item.due === due) totais.dueOk++;
      else erros.push(`data ${chave}: ${item.due || 'nenhuma'} (esperado ${due})`);
    } else if (pegar(hoje, chave)) {
      totais.lugarErrado++;
      erros.push(`nas guardadas, saiu em Hoje: ${chave}`);
    } else erros.push(`faltou nas guardadas: ${chave}`);
  }
  for (const chave of caso.qualquer) {
    totais.qualquer++;
    if (pegar(hoje, chave) ?? pegar(guardadas, chave)) totais.qualquerOk++;
    else erros.push(`faltou (hoje ou guardadas): ${chave}`);
  }
  for (const chave of caso.nada) {
    if (!(pegar(hoje, chave) ?? pegar(guardadas, chave))) continue;
    totais.nada++;
    erros.push(`virou tarefa e não devia: ${chave}`);
  }
  for (const { chave, min } of caso.tempo) {
    totais.tempo++;
    const tarefa = lido.hoje.find(tem(chave));
    if (tarefa?.timebox_min === min) totais.tempoOk++;
    else erros.push(`tempo ${chave}: ${tarefa?.timebox_min ?? '-'} (esperado ${min})`);
  }
  totais.inventadas += hoje.size + guardadas.size;
  for (const { text } of hoje) erros.push(`inventada em Hoje: "${text}"`);
  for (const { text } of guardadas) erros.push(`inventada nas guardadas: "${text}"`);
  return erros;
}

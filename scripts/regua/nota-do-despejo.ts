/** Compares what a reader made of one dump with what it should have made. */
import type { DumpResult } from '../../desktop/osterlo/despejo/despejo-neural.ts';
import { horaDoPrazo } from '../../desktop/osterlo/despejo/hora.ts';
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
  hora: 0,
  horaOk: 0,
  perdidas: 0, // their words stand in no task at all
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

  const tudo = [...hoje, ...guardadas];
  function faltou(chave: KeyList, onde: string) {
    const juntada = tudo.some(tem(chave));
    if (!juntada) totais.perdidas++;
    erros.push(`${juntada ? 'junta com outra' : 'PERDIDA'}, era de ${onde}: ${chave}`);
  }

  for (const chave of caso.hoje) {
    totais.hoje++;
    if (pegar(hoje, chave)) totais.hojeOk++;
    else if (pegar(guardadas, chave)) {
      totais.lugarErrado++;
      erros.push(`em Hoje, saiu nas guardadas: ${chave}`);
    } else faltou(chave, 'Hoje');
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
    } else faltou(chave, 'guardadas');
  }
  for (const chave of caso.qualquer) {
    totais.qualquer++;
    if (pegar(hoje, chave) ?? pegar(guardadas, chave)) totais.qualquerOk++;
    else faltou(chave, 'hoje ou guardadas');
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
  for (const { chave, before } of caso.hora) {
    totais.hora++;
    const lida = horaDoPrazo(lido.hoje.find(tem(chave))?.prazo ?? '');
    if (lida === before) totais.horaOk++;
    else erros.push(`hora ${chave}: ${lida || '-'} (esperado ${before})`);
  }
  totais.inventadas += hoje.size + guardadas.size;
  for (const { text } of hoje) erros.push(`inventada em Hoje: "${text}"`);
  for (const { text } of guardadas) erros.push(`inventada nas guardadas: "${text}"`);
  return erros;
}

/** The English arithmetic of a brain dump and of a task's deadline. */
export { acharTempo, acharTempos, minutos } from '../ingles/duracoes.ts';
export { acharPrazo, acharQuandos, dataDoPrazo, RELOGIO } from '../ingles/prazos.ts';
export { comoTarefa, soFuncional } from '../ingles/tarefa.ts';
export { iso } from '../quando/calendario.ts';

/** The Portuguese arithmetic of a brain dump. */

export { acharPrazo as _acharPrazo, acharTempo as _acharTempo, dataDoPrazo as _dataDoPrazo, iso as _iso } from './portugues/prazos.ts';
export { imperativo as _imperativo } from './portugues/tarefa.ts';

/** The Portuguese arithmetic of a brain dump, and the reader that does with rules alone. */

export { acharPrazo as _acharPrazo, acharTempo as _acharTempo, dataDoPrazo as _dataDoPrazo, iso as _iso } from '../portugues/prazos.ts';
export { imperativo as _imperativo } from '../portugues/tarefa.ts';
export { cortar as _cortar, limpar as _limpar } from './despejo-cortes.ts';
export { despejar } from './despejo-regras.ts';

/** The local language model, as the rest of the program sees it. */
export { criarOsterlo, type OsterloHandle, type OsterloOptions } from './processo.ts';

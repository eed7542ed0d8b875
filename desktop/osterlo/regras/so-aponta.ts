/** Whether a task names its thing: "Levar o meu" and "Export it again" only point at it. */
import { conjunto, letras, separar } from '../palavras.ts';
import { semPrazo } from './listas.ts';

const APONTA = conjunto(`
  o a os as um uma uns umas dois duas ambos ele ela eles elas meu minha meus minhas dele dela deles delas isso isto esse essa outro outra mesmo mesma parte resto novo nova pra pro para
  it them him her that this these those one ones some both all a the an of new spare same other rest few couple mine part to for up out off back over down`);
/** "burn it for grandpa" */
const PRONOME = /^(?:it|them|him|ele|ela|eles|elas)$/;
/** Verbs that need no thing, or have a person for it. */
const SOZINHO = conjunto(`
  ligar ir vir passar voltar chegar avisar falar conversar retornar responder sair ficar subir descer aparecer esperar cozinhar dirigir almocar jantar
  dormir ajudar telefonar comecar tentar pagar
  call ring phone text go come be reply talk speak get wait drive cook help pop swing stay stop try host let run meet join check ask look hoover vacuum`);

export function soAponta(tarefa: string): boolean {
  const [verbo = '', ...resto] = separar(semPrazo(tarefa).texto).map(letras);
  return resto.length ? resto.every((w) => APONTA.has(w)) || PRONOME.test(resto[0]!) : !SOZINHO.has(verbo);
}

/** "tenho sim o vaso, separo um pra você": what a task only points at, the person named just before. */
import { conjunto, letras, separar } from '../palavras.ts';
import { ehTarefa, type PartReading, textoDe } from './leitura.ts';
import { dentroDe, semFim, semPrazo } from './listas.ts';

/** Words that name a thing only together with what was said before. */
const APONTA = conjunto(`
  o a os as um uma uns umas dois duas ambos ele ela eles elas dele dela deles delas isso isto esse essa outro outra mesmo mesma parte resto novo nova pra pro para
  it them him her that this these those one ones some both all a the an of new spare same other rest few couple mine part to for up out off back over down`);
/** "burn it for grandpa" */
const PRONOME = /^(?:it|them|him|ele|ela|eles|elas)$/;
/** Verbs that need no thing, or have a person for it. */
const SOZINHO = conjunto(`
  ligar ir vir passar voltar chegar avisar falar conversar retornar responder sair ficar subir descer aparecer esperar cozinhar dirigir almocar jantar
  dormir ajudar telefonar comecar tentar pagar
  call ring phone text go come be reply talk speak get wait drive cook help pop swing stay stop try host let run meet join check ask look hoover vacuum`);
/** What stands right before the verb and belongs to it. */
const DO_VERBO = conjunto(
  'e eu te ja entao ai vou deixa que a gente and i ill im will we well gonna going to let me just so but mas then ok sorry desculpa',
);
const BASTAM = 3;
const CABEM = 10;

export function comACoisaDeAntes<T extends PartReading>(lida: T, frase: string, fraseAntes: string): T {
  const { texto, prazo } = semPrazo(lida.tarefa ?? '');
  const [verbo = '', ...resto] = separar(texto).map(letras);
  const aponta = resto.length ? resto.every((w) => APONTA.has(w)) || PRONOME.test(resto[0]!) : !SOZINHO.has(verbo);
  if (!ehTarefa(lida) || !aponta) return lida;
  const [acao = ''] = (lida.partes?.acao ?? []).map(textoDe);
  const naFrase = frase.slice(0, Math.max(0, frase.indexOf(acao))).replace(dentroDe(prazo), '');
  const coisa = [naFrase, fraseAntes].map(fimDe).find(Boolean);
  return coisa ? { ...lida, tarefa: `${texto} — ${coisa}${prazo}`, assunto: true } : lida;
}

/** The last words of a text, or nothing when it says too little. */
function fimDe(texto: string): string {
  const ditas = semFim(separar(texto), (w) => DO_VERBO.has(letras(w)));
  return ditas.length < BASTAM
    ? ''
    : ditas
        .slice(-CABEM)
        .join(' ')
        .replace(/[\s,;:.-]+$/, '');
}

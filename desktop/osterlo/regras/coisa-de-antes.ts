/** "tenho sim o vaso, separo um pra você": what a task only points at, the person named just before. */
import { conjunto, letras, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito } from './conversa.ts';
import { ehTarefa, type PartReading, textoDe } from './leitura.ts';
import { dentroDe, semFim, semPrazo } from './listas.ts';
import { mesmoFeito } from './pedido.ts';

/** Words that name a thing only together with what was said before. */
const APONTA = conjunto(`
  o a os as um uma uns umas dois duas ambos ele ela eles elas meu minha meus minhas dele dela deles delas isso isto esse essa outro outra mesmo mesma parte resto novo nova pra pro para
  it them him her that this these those one ones some both all a the an of new spare same other rest few couple mine part to for up out off back over down`);
/** "burn it for grandpa" */
const PRONOME = /^(?:it|them|him|ele|ela|eles|elas)$/;
/** "can you do that today", but "that wardrobe" and "it's the carburettor" */
const SO_APONTA = /^\s*(?:\S+\s+){0,3}(?:it(?!['’]s)|that(?:['’]?s| today| now|$)|he|she|him|they|them)(?!\p{L})/iu;
/** "tell your nan I'll send some over" */
const RECADO = /^\s*(?:tell|let|di(?:z|ga)|fal[ae]|avis[ae])(?!\p{L})/iu;
/** Verbs that need no thing, or have a person for it. */
const SOZINHO = conjunto(`
  ligar ir vir passar voltar chegar avisar falar conversar retornar responder sair ficar subir descer aparecer esperar cozinhar dirigir almocar jantar
  dormir ajudar telefonar comecar tentar pagar
  call ring phone text go come be reply talk speak get wait drive cook help pop swing stay stop try host let run meet join check ask look hoover vacuum`);
/** What stands right before the verb and belongs to it. */
const DO_VERBO = conjunto(
  'e eu te ja entao ai vou deixa que a gente and i ill im will we well gonna going to let me just so but mas then ok sorry desculpa can could would you u ya pls please kindly are still da pra pode tem como tu vc voce me',
);
const BASTAM = 3;
const CABEM = 10;
const CABEM_DA_CONVERSA = 14;

/** "Levar o meu", "Export it again" */
export function soAponta(tarefa: string): boolean {
  const [verbo = '', ...resto] = separar(semPrazo(tarefa).texto).map(letras);
  return resto.length ? resto.every((w) => APONTA.has(w)) || PRONOME.test(resto[0]!) : !SOZINHO.has(verbo);
}

export function comACoisaDeAntes<T extends PartReading>(lida: T, frase: string, fraseAntes: string, linhas?: Conversa): T {
  if (!ehTarefa(lida) || lida.pedido || !soAponta(lida.tarefa)) return lida;
  const { texto, prazo } = semPrazo(lida.tarefa);
  const verbo = letras(separar(texto)[0]);
  const [acao = ''] = (lida.partes?.acao ?? []).map(textoDe);
  const naFrase = frase.slice(0, Math.max(0, frase.indexOf(acao))).replace(dentroDe(prazo), '');
  const coisa = [naFrase, fraseAntes].map((dita) => fimDe(dita)).find(Boolean) || daConversa(lida, verbo, linhas);
  return coisa ? { ...lida, tarefa: `${texto} — ${coisa}${prazo}`, assunto: true } : lida;
}

/** "bring it in", after "you've still got my lunchbox, can you bring it in": what the asking row says before its verb. What others only tell stays out. */
function daConversa({ lingua, tarefa, vistas = [] }: PartReading, verbo: string, linhas: Conversa): string {
  const falas = contextoParaModelo(linhas).map(dito);
  const idioma = lingua === 'en' ? 'en' : 'pt';
  const lugarDoVerbo = (fala: string) => separar(fala).findIndex((w) => mesmoFeito(letras(w), verbo, idioma));
  const pedido = falas.findLast((fala) => lugarDoVerbo(fala) >= 0);
  if (pedido) return fimDe(separar(pedido).slice(0, lugarDoVerbo(pedido)).join(' '), CABEM_DA_CONVERSA);
  const dois = AMBOS.test(tarefa) && falas.findLast((fala) => vistas.some((vista) => fala.includes(vista)));
  return dois ? fimDe(dois, CABEM_DA_CONVERSA) : '';
}
/** "faço os dois": one thing is only half of it. */
export const AMBOS = /^\S+ (?:[oa]s )?(?:dois|duas|ambos|ambas|both)(?!\p{L})/iu;

/** The last words of a text, or nothing when it says too little, or itself only points at something. */
function fimDe(texto: string, cabem = CABEM): string {
  const ditas = semFim(separar(texto), (w) => DO_VERBO.has(letras(w)));
  const diz = (parte: string) => (parte.match(/[\p{L}\p{N}'’]+/gu) ?? []).length >= BASTAM && !SO_APONTA.test(parte) && !RECADO.test(parte);
  return !ditas
    .join(' ')
    .split(/[,.;!?]/)
    .some(diz)
    ? ''
    : ditas
        .slice(-cabem)
        .join(' ')
        .replace(/^[^\p{L}\p{N}]+|[\s,;:.-]+$/gu, '');
}

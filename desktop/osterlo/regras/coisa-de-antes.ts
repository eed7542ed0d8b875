/** "tenho sim o vaso, separo um pra você": what a task only points at was named before, in the message or by the other side. */
import { conjunto, letras, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito, ultimaVez } from './conversa.ts';
import { type PartReading, textoDe } from './leitura.ts';
import { dentroDe, semFim, semPrazo } from './listas.ts';

/** Words that name a thing only together with what was said before. */
const APONTA = conjunto(`
  o a os as um uma uns umas dois duas ambos both ele ela eles elas dele dela deles delas isso isto esse essa outro outra mesmo mesma parte resto novo nova pra pro para
  it them him her that this these those one ones some both all em am the a an of new spare same other rest few couple mine yours his her hers their theirs part to for up out off
  back over down`);
/** "burn it for grandpa" */
const PRONOME = /^(?:it|them|him|em|ele|ela|eles|elas)$/;
/** Verbs that say nothing alone. */
const GENERICO = conjunto('fazer resolver arrumar ver terminar do sort fix finish handle');
/** Verbs that need no thing, or have a person for it. */
const SOZINHO = conjunto(`
  ligar ir vir passar voltar chegar avisar falar conversar retornar responder sair ficar subir descer aparecer esperar cozinhar dirigir almocar jantar
  dormir ajudar telefonar comecar tentar pagar
  call ring phone text go come be reply talk speak get wait drive cook help pop swing stay stop try host let run meet join check ask look hoover vacuum`);
/** What stands right before the verb and belongs to it. */
const DO_VERBO = conjunto(
  'e eu te ja entao ai vou deixa que a gente and i ill im will we well gonna going to let me just so but mas then ok sorry desculpa',
);
const UMA =
  /^\S+ (?:mais )?(?:(?:uma?|outr[oa])(?: (?:d[eo]|n[oa]|em|nov[oa]|pr[ao])(?!\p{L}).*)?|(?:uma?|dois|duas|três|\d+) (?:latas?|caixas?|pacotes?|sacos?|garrafas?|litros?|quilos?))$/iu;
/** "deixo na recepção" */
const SO_ONDE = /^(?:Deixar|Entregar|Colocar|Levar|Buscar|Pegar|Procurar) (?:n[oa]s?|em) \P{Lu}+$/u;
/** "Bom dia, Sr. Paulo! [Separei o material.]" */
const SAUDA = /^(?:oi|olá|bom dia|boa (?:tarde|noite)|hi|hello)(?!\p{L})[^!?]{0,30}?(?:!|(?<!sra?|dra?)\.) /iu;
const BASTAM = 3;
const CABEM = 10;

export function comACoisaDeAntes<T extends PartReading>(lida: T, frase: string, fraseAntes: string, linhas: Conversa): T {
  const { texto, prazo } = semPrazo(lida.tarefa ?? '');
  const [verbo = '', ...resto] = separar(texto).map(letras);
  const umDe = lida.lingua !== 'en' && UMA.test(texto); // "levo uma de casa", "compro duas latas"
  const avisa = verbo === 'let' && resto.includes('know');
  const soAponta = umDe || (resto.length ? resto.every((w) => APONTA.has(w)) || (!avisa && PRONOME.test(resto[0]!)) : GENERICO.has(verbo));
  const semCoisa = (!resto.length && !SOZINHO.has(verbo)) || SO_ONDE.test(texto); // "Levar (no sábado)"
  if (!lida.promessa || lida.assunto || !(soAponta || semCoisa)) return lida;
  const [acao = ''] = (lida.partes?.acao ?? []).map(textoDe);
  const naFrase = frase.slice(0, Math.max(0, frase.indexOf(acao))).replace(dentroDe(prazo), '');
  const lidas = contextoParaModelo(linhas);
  const pedido = lidas.map(dito).findLast((fala) => fala.endsWith('?')) ?? ultimaVez(lidas).map(dito).join('. ');
  const assunto = [naFrase, fraseAntes.replace(SAUDA, ''), soAponta || lida.contextLines ? pedido : ''].map(trecho).find(Boolean);
  return assunto ? { ...lida, tarefa: `${texto} — ${assunto}${prazo}`, assunto: true } : lida;
}

/** The last words of a text, or nothing when it says too little. */
function trecho(texto: string): string {
  const palavras = semFim(separar(texto), (w) => DO_VERBO.has(letras(w)));
  return palavras.length < BASTAM
    ? ''
    : palavras
        .slice(-CABEM)
        .join(' ')
        .replace(/[\s,;:.-]+$/, '');
}

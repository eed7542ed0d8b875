/** Says a short answer in the words that the model knows best; what it means stays the same. */
import { letras, palavra, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito, quemPediu, ultimaVez } from './conversa.ts';
import { SOLTA_FIM } from './listas.ts';
import { pedeAlgoEn } from './partes-en.ts';
import { verboDoPedidoPT } from './verbo-do-pedido.ts';
import { ehVerbo, type Idioma } from './vocabulario.ts';

const SO_OK = /^(?:ok(?:ay)?|okey|blz|beleza|t[áa](?: bo[mn])?|certo|claro|sure|yep|yes|👍)(?: (?:minha|meu) \p{L}+)?[\s.!]*$/iu;
/** What people call each other: "filho, traz pão", "levo sim mãe". */
const CHAMAM = 'm[ãa]e|pai|mainha|painho|filh[oa]|ti[ao]|v[óôo]|irm[ãa]o?|amor|mor|vida|flor|querid[oa]|linda|amig[ao]|man[oa]|cara|uai';
const CHAMA_NO_FIM = new RegExp(
  `(?<!(?<!\\p{L})(?:[dnp]?r?[oa]s?|ao|um|uma|de|com|e|para|minha|meu|[st]eu|[st]ua|noss[ao]|ess[ea]|aquel[ea]|outr[ao])),? (?:${CHAMAM})(?=[\\s.!]*$|,)`,
  'iu',
);
/** "yep no probs", "sure, give me two minutes", "of course, have a lovely time!" */
const SIM_EN =
  /^(?:(?:ok(?:ay)?|ye[psh]|yeah|yup|aye|sure(?: thing)?|sweet(?: as)?|(?:of )?course|no (?:probs?|problem|worries)|happy to|gladly|certainly|absolutely)[\s,.!]*)+(?:(?:give me|have a|enjoy) [^.?!]{2,30})?[\s.!]*$/iu;
/** "claro minha filha, quatro horas tô lá" */
const SIM_TO_LA =
  /^(?:claro|sim|certo|ok|blz|beleza|t[áa](?: bo[mn])?|com certeza)(?: (?:minha|meu) \p{L}+)?, (.{3,25}) t[ôo]u? (?:l[áa]|a[ií])[\s.!]*$/iu;
/** "não esquece o protetor" → "não esqueço" */
const NAO_ESQUECO_PT = /^n[ãa]o (?:vou )?esque(?:ço|co|cer)(?: n[ãa]o)?[\s.!]*$/iu;
const NAO_ESQUECA = /^(?:please )?don['’]?t forget/i;
const NAO_ESQUECO = /^(?:(?:no|yes|ok)[, ]+)?i won['’]?t(?: forget)?[\s.!]*$/i;
/** "já" alone would say that it is done. */
const JA_JA = /^((?:já|ja) (?:já|ja)),? ((?:eu )?\p{L}+o .*?)([.!]*)$/iu;
/** "ajudo, que horas?" */
const SO_PERGUNTA_DETALHE = /^((?:eu )?\p{L}+o(?: sim)?),? (?:a )?(?:que horas?|que dia|quando|onde|qual)(?: [^,.!?]{1,20})?\?+$/iu;
/** "copy, doing it at 4" copies nothing. */
const ENTENDIDO = /^(?:copy|roger)(?: that)?,? (?=\p{L}+ing |i['’]?ll |will )/iu;
/** "ok will get", after "we are out of dal" */
const SEM_COISA = /^(?:(?:ok(?:ay)?|sure|yep|yes)[\s,]+)?(?:(?:i['’]?ll|i will|will) )(get|grab|buy)[\s.!]*$/i;

/** "amanhã sem falta", "tá quase! hoje no fim do dia", after "cadê a escala?" */
const SO_QUANDO =
  /^(?:[^.!?,]{2,25}[.!,] ?){0,2}((?:hoje|amanh[ãa]|hj|at[ée] (?:hoje|amanh[ãa]|\p{L}+)|(?:in|by|in the post) \p{L}+|today|tonight|tomorrow)(?: [^.!?]{2,25})?)[.!]*$/iu;
const FALTA_ALGO =
  /^(?:cad[êe]|kd|falt(?:a|ou) (?:o|a|os|as|seu|sua)|you (?:forgot|still owe)|where(?:['’]?s| is| are) (?:the|my))(?!\p{L})/iu;

export function respostaClara(escrita: string, linhas: Conversa, lingua: Idioma): string {
  const mensagem = semNomeNoFim(semChamar(escrita, quemPediu(linhas)), quemPediu(linhas));
  const [pedido = ''] = ultimaVez(contextoParaModelo(linhas)).map(dito).slice(-1);
  const [, quando] = (FALTA_ALGO.test(pedido) && SO_QUANDO.exec(mensagem)) || [];
  if (quando) return lingua === 'en' ? `I'll send it ${quando}` : `te mando ${quando}`;
  if (lingua === 'en' && SIM_EN.test(mensagem)) return pedeAlgoEn(pedido) ? 'will do' : mensagem;
  if (lingua === 'en' && NAO_ESQUECO.test(mensagem) && (NAO_ESQUECA.test(pedido) || (/forget/i.test(mensagem) && pedeAlgoEn(pedido))))
    return 'will do';
  if (lingua === 'pt' && (SO_OK.test(mensagem) || NAO_ESQUECO_PT.test(mensagem))) return pedeAlgo(pedido) ? 'pode deixar' : mensagem;
  if (lingua === 'pt' && SIM_TO_LA.test(mensagem) && pedeAlgo(pedido)) return mensagem.replace(SIM_TO_LA, 'pode deixar, $1');
  if (lingua === 'en') return mensagem.replace(ENTENDIDO, '').replace(SEM_COISA, "I'll $1 it");
  return mensagem.replace(CHAMA_NO_FIM, '').replace(JA_JA, '$2 $1$3').replace(SO_PERGUNTA_DETALHE, '$1');
}

/** "ok amma will call him today", said to Amma: it isn't she who will */
const semChamar = (mensagem: string, quem: string): string =>
  mensagem.replace(/^(ok(?:ay)?|yes|yeah|yep|sure|no|sim|t[áa]|claro),? (\p{L}+),?(?= )/iu, (tudo, sim, nome) =>
    nome.toLowerCase() === quem.toLowerCase() ? `${sim},` : tudo,
  );

/** "te passo ate sexta dona sonia" */
function semNomeNoFim(mensagem: string, quem: string): string {
  const [ditas, nome] = [separar(mensagem), separar(quem)];
  const chama =
    nome.length > 1 && letras(ditas.slice(-nome.length).join('')) === letras(quem) && !SOLTA_FIM.has(letras(ditas.at(-nome.length - 1)));
  return chama ? ditas.slice(0, -nome.length).join(' ').replace(/,$/, '') : mensagem;
}

/** "tira a carne do freezer", "amor, compra pão", "consegue ver a nota?" */
function pedeAlgo(fala: string): boolean {
  const [primeira = ''] = /\p{L}+/u.exec(fala.replace(VOCATIVO, '')) ?? [];
  const ordem =
    /(?:[ae]|^(?:traz|faz|p[õo]e|v[êe]))$/iu.test(primeira) &&
    ehVerbo([primeira.toLowerCase()], 0) &&
    (VOCATIVO.test(fala) || !/\?\s*$/.test(fala)) &&
    !ACONTECE.test(fala);
  return ordem || verboDoPedidoPT([fala]) !== '';
}
const VOCATIVO = new RegExp(`^(?:\\p{L}+,|${CHAMAM}) `, 'iu');
/** "chega amanhã a encomenda", "leva um tempinho" */
const ACONTECE = palavra(
  '^(?:chega|começa|abre|fecha|sai|acaba|termina|falta|vence|está|era|pode|parece|faz (?:tempo|frio|calor|\\d)|leva um tempo?\\p{L}*|demora)',
);

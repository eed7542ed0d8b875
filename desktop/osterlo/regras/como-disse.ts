/** What the person wrote, as a task: their own sentence without its beginning. */
import { infinitivo } from '../montagem.ts';
import { aparar, letras, maiuscula, palavra, semAcento, separar } from '../palavras.ts';
import { FRASE } from './conversa.ts';
import { restoDaFrase } from './frase.ts';
import { type PartReading, textoDe } from './leitura.ts';
import { semSaudacao } from './limpeza.ts';
import { dentroDe } from './listas.ts';
import { verbosPt } from './vocabulario.ts';

type Lida = PartReading & { frase: string };

const MAIS_LONGA = 18; // words
const PONTAS = /[\s,.!:;-]/;
const SOLTA = / (?:the|an?|in|on|at|to|by|[oa]s?|[dn][oa]s?|de|em|até|às?)$/i;
/** "[no worries I'll] let the landlord know", "[k ill] give it to him" */
const ABERTURA =
  /^(?:(?:k+|(?:ha){2,}h?|omg|ugh|fine|sorry|sounds good|ok(?:ay)?|sure(?: thing)?|no (?:worries|problem|probs?)|yeah|yep|yes|alright|cool|beleza|blz|fechado|combinado|tranquilo|certo|tá bom|tá|sim)[\s,.!-]+)*(?:(?:[^—]{0,40}?(?<!\p{L})(?:i['’]?ll?|i (?:will|shall)|i['’]?m (?:gonna|going to)|(?<=(?:^|[.,!] |ok |yes |aye )(?:i )?)(?:will|gonna|can))|vou(?= (?:\p{L}{1,3} )?\p{L}+[aeio]r(?!\p{L})))\s+)?/iu;
const DISSO = palavra('it|them|that|some|one');
const UMA_COISA = palavra('(?:the|my|your|those) \\p{L}{3,}');

/** The sentence without its "ok, I'll" and without its day: "Run it over to Sue". */
export function comoDisse(frase: string, prazo: string): string {
  const toda = semSaudacao(frase);
  const [abertura = ''] = ABERTURA.exec(toda) ?? [];
  const aponta = DISSO.test(toda.slice(abertura.length)) && UMA_COISA.test(abertura); // "leave the rubbish, I'll take it down"
  const ditas = (aponta ? toda : toda.slice(abertura.length)).match(FRASE) ?? [];
  while (ditas.length > 1 && separar(ditas.join('')).length > MAIS_LONGA) ditas.shift();
  const dita = separar(ditas.join('')).slice(-MAIS_LONGA).join(' ');
  return maiuscula(aparar(semODia(dita.replace(BEIJOS, ''), prazo), PONTAS));
}
/** "pop it through your door [xx]" */
const BEIJOS =
  /(?<=\S \S+)(?:[\s,.!]+(?:x+|lol|(?:ha){2,}h?|k{3,}|i (?:swear|promise)|promise|\p{Extended_Pictographic}\u{FE0F}?))+[\s.!]*$/iu;

/** "come weds after college and sort it" → "come and sort it"; "levo mais 5 sacos" keeps what only looked like a deadline. */
function semODia(dita: string, prazo: string): string {
  const lugar = prazo ? dita.indexOf(prazo) : -1;
  if (lugar < 0 || SOLTA.test(prazo)) return dita;
  const antes = aparar(dita.slice(0, lugar), PONTAS);
  const depois = dita.slice(lugar + prazo.length);
  return separar(antes + depois).length > 1 && !SOLTA.test(antes) && SEGUE.test(depois) ? antes + depois : dita;
}
/** After these the sentence goes on without its day, unlike "on my way [to work]". */
const SEGUE =
  /^(?:[\s.!?,]*$|[.!?,] | (?:and|e|with|for|x+|love|com|sem|i|eu|on (?:my|the|your) way|when|after|before|quando|depois|antes|n[ao] (?:volta|ida|caminho))(?!['’\p{L}]) ?)/iu;

/** A task of the message's own words alone: the sentence itself, where the network may have mistaken which words make it. */
export function comoSeDisse(lida: Lida, texto: string, prazo: string): string {
  const { lingua, frase, partes, propriaIncerta } = lida;
  const dele = dentroDe(prazo);
  const dias = partes.prazo.map(textoDe).filter((dia) => frase.includes(dia));
  if (dias.length > 1 && E_MAIS.test(texto)) return comoDisse(frase, ''); // "do the hall on Monday and look at that radiator tonight"
  if (deOutraFrase(lida)) return comoDisse(soOFeito(lida), dele) + prazo;
  if (quebrada(texto)) {
    const feito = oFeito(lida, dele); // "falar com o síndico sobre o barulho"
    return (feito.includes(' ') && !quebrada(feito) ? feito : comoDisse(frase, dele)) + prazo;
  }
  if (lingua !== 'en') return texto + prazo;
  const trocada = !texto.includes(' — ') && !naOrdem(texto, frase);
  // an English sentence without its "I'll" is a task as it stands, unless it speaks to somebody
  return (trocada || (propriaIncerta && !A_VOCE.test(frase)) ? comoDisse(frase, dele) : texto) + prazo;
}
/** "see if I got the extras", after "I'll go through the extras and see if I got it", says something else. */
function naOrdem(tarefa: string, frase: string): boolean {
  const dita = frase.toLowerCase();
  let desde = 0;
  return separar(tarefa.toLowerCase()).every((palavra) => {
    const lugar = dita.indexOf(palavra, desde);
    if (lugar < 0) return !dita.includes(palavra); // "him" for "you"
    desde = lugar + palavra.length;
    return true;
  });
}
/** "a chart of the last (12 months)", "confirmar com o sobre o cachorro": a word is missing that the network took for something else. */
export const quebrada = (texto: string): boolean => [CORTADA, FALTA_UMA, SEM_COISA].some((padrao) => padrao.test(texto));
const CORTADA = / (?:the (?:bloody|damn|fucking)|the|an?|of|from|for|last|next|my|his|your|i|she|he|they|we|who)$/i;
const FALTA_UMA = / (?:[oa]s?|[dn][oa]s?|ao|pr[oa]|com|para) (?:sobre|se|com|para|pra|por) /i;
/** "levar sobre polvos", after "tenho um livro sobre polvos, levo amanhã" */
const SEM_COISA = /^(?:levar|trazer|mandar|pegar|buscar|comprar|entregar) (?:sobre|e|que) /i;
const E_MAIS = / (?:and|e) \p{L}/iu;
const A_VOCE = palavra('you|your|yours|u|ur|ya');

/** "compro. pipoca é por tua conta", "ponto facultativo. tiro foto em casa": the thing that was marked belongs to another sentence. */
function deOutraFrase({ lingua, frase, partes }: Lida): boolean {
  if (lingua === 'en') return false;
  const marcadas = (pecas: PartReading['partes']['acao']) => pecas.map(textoDe).filter((peca) => frase.includes(peca));
  const [feito] = marcadas(partes.acao);
  const dela = feito && (frase.match(FRASE) ?? []).flatMap((dita) => dita.split(ELES_FAZEM)).find((dita) => dita.includes(feito));
  const coisas = marcadas(partes.objeto);
  return !!dela && coisas.length > 0 && !coisas.some((coisa) => dela.includes(coisa) || ARTIGO.test(coisa));
}
/** "busco vocês quinta, [levem protetor que o sol não perdoa]", "o café é das 7 às 10, [e já eu subo pra ver isso]" */
const ELES_FAZEM = /, (?=(?:mas |e )?(?:me )?\p{L}+(?:em|am) )|, e (?=[^,]{0,30} eu )/u;
const ARTIGO = /^(?:[oa]s?|meus?|minhas?|[st]eus?|[st]uas?) /i; // "o relatório? mando hoje"

/** Of "good thanks! I'll send it tonight" the sentence that has the deed, of "me. which one is it?" what is no question. */
export function soOFeito({ frase, partes }: Lida): string {
  const feitos = partes.acao.map(textoDe);
  const todas = frase.match(FRASE) ?? [];
  const ditas = todas.filter((dita) => feitos.some((feito) => dita.includes(feito)));
  return (ditas.length ? ditas : todas.filter((dita) => !dita.includes('?'))).join('').trim() || frase;
}
/** "tenho sim, levo na missa" → "Levar na missa", if nothing that was marked stands before: "a conclusão eu faço" */
export function oFeito({ lingua, tarefa, partes, frase }: Lida, prazo: string): string {
  const [verbo = ''] = separar(tarefa);
  const ehDele = (dita: string) => EU_FACO.test(dita) && semAcento(infinitivo(dita, verbosPt())) === semAcento(verbo);
  if (lingua === 'en' || !verbo.endsWith('r') || !separar(frase).some((dita) => ehDele(letras(dita)))) return '';
  const resto = restoDaFrase(frase, verbo, prazo);
  const feito = (/^(?:que|e|fala|avisa|diz)$/i.test(resto[0] ?? '') ? [verbo] : [verbo, ...resto]).join(' '); // "te passo amanhã que tá no outro celular", "levo e aproveito pra fugir"
  const marcadas = [...partes.objeto, ...partes.pessoa].map(textoDe).filter((marcada) => frase.includes(marcada));
  return marcadas.every((marcada) => feito.includes(marcada)) ? feito : '';
}
/** "levo", "levar", "levarei", but not "leva a chave" */
const EU_FACO = /(?:o|r|rei)$/;

/** What did the network overlook? "não paguei o jardineiro ainda", "the clippers need sharpening": one line too many is better than a thing lost. */
import { conjunto, palavra, semAcento } from '../palavras.ts';
import { formaDe } from '../verbos.ts';
import { POR_QUE } from './apartes.ts';
import type { Coisa, Despejo, Dito, Palavra } from './coisa.ts';
import { cruza, ehCoisa, primeira } from './coisa.ts';
import { nadaAFazer } from './ja-feitas.ts';
import { E_QUEBRADO, semSolto } from './onde-comeca.ts';

export function comQuaseVistas(coisas: Coisa[], d: Despejo): Coisa[] {
  const mais = oracoes(d).flatMap((oracao) => naOracao(oracao, d) ?? []);
  if (!mais.length) return coisas;
  // "[an answer about the Leeds job] and haven't booked the van"
  const restam = coisas.flatMap((c) => {
    const outra = mais.find((outra) => cruza(c, outra));
    if (!outra) return [c];
    const fim = semSolto(d.texto, c.ini, outra.ini);
    const diz = outra.ini > c.ini + MAIS_QUE_UM_ARTIGO && fim > c.ini + 1 && !d.lingua.soFuncional(d.texto.slice(c.ini, fim)); // "I still [haven't paid]"
    return diz ? [{ ...c, fim }] : [];
  });
  return [...restam, ...mais].sort((a, b) => a.ini - b.ini);
}

/** The thing that a clause names, where the network marked none in it. */
function naOracao(oracao: readonly Palavra[], d: Despejo): Coisa | undefined {
  const { texto, lugar } = d;
  const livres = oracao.filter((p) => !p.dita);
  const soltas = livres.slice(livres.findIndex((p) => !ABRE.has(texto.slice(p.ini, p.fim).toLowerCase())));
  if (!soltas.length) return;
  const media = soltas.reduce((soma, p) => soma + p.quase, 0) / soltas.length;
  const nada = media < d.duvida - 0.8; // the network is sure of it
  const [ini, fim] = [soltas[0]!.ini, soltas.at(-1)!.fim];
  const c: Coisa = { ini, fim, tipo: 'HOJE', quando: [], certeza: 0 };
  const outra = soltas.find((p, i) => i > 1 && p.abre > 0 && d.infinitivo(texto.slice(p.ini, p.fim)))?.ini ?? fim; // "não paguei a luz [ligar pro Zé]"
  const falta = aindaFalta(texto.slice(ini, outra).trimEnd(), d);
  const marcada = soltas.find((p) => ehCoisa(p.tipo));
  // "the stats thing, which I haven't even opened"
  const varias = soltas.filter((p) => ehCoisa(p.tipo) && p.abre > 0 && p.ini < outra).length > 1; // "charger nightie car seat isn't in yet"
  if (falta && !nada && !varias && !(marcada && NEGA.test(texto.slice(marcada.fim, fim)))) return { ...c, fim: outra, falta };
  if (marcada) return;

  const [dito, inteira] = [texto.slice(ini, fim), texto.slice(oracao[0]!.ini, oracao.at(-1)!.fim)];
  const leva = d.ditos.some((q) => q.min && /^ ?$/.test(texto.slice(q.fim, ini)));
  if (leva && /^(?:de|of|pr[ao]|para|for) \p{L}{3}/iu.test(dito)) return c; // "e uma hora [de costura]"
  const semQuando = texto.slice(livres[0]!.ini, fim);
  const combinada = temHoraMarcada(oracao[0]!.ini, semQuando, d);
  if (nada && !combinada) return;
  const ditos = d.ditos.filter((q) => lugar.oracao(q.ini) === lugar.oracao(oracao[0]!.ini));
  if (soltas.length < 3 && ditos.some((q) => q.min)) return; // "arranjo da valsa, [uns 40 min dá]"
  const dias = ditos.filter((q) => q.due > d.hoje || q.hora);
  // "uma entrevista saiu: terça às 9h", "story time's at 10:30"
  const marcou = !POR_QUE.test(inteira) && (combinada || dias.some((q) => q.hora && q.due > d.hoje));
  if ((!/\s/.test(dito) && !entreCoisas(d, ini)) || (texto.charAt(fim) === ':' && !marcou)) return;

  const pedida = PEDE.test(inteira) || (combinada && PEDE.test(semQuando));
  const pede = marcou || pedida;
  const pendente = PENDENTE.test(inteira);
  const precisa = pendente || d.infinitivo(primeira(dito.replace(/^(?:um|algum) dia (?:quem sabe )?/i, '')));
  if (!pede) {
    const quebrada = pendente && /^(?:the|my|our) /i.test(dito); // "the drain is clogged", but "I think the fern is dead"
    if (!quebrada && media < d.duvida + (precisa || dias.length ? -0.5 : AFIRMA.test(dito) ? 1.5 : 0.3)) return;
    const marca = dias.length && VOU.test(dito); // "we're moving on the 18th"
    if (!precisa && !marca && [dito, inteira].some((dita) => COMENTARIO.test(dita))) return;
  }
  if (nadaAFazer(c, d)) return;
  const tipo = oracao.length > soltas.length && !precisa ? 'DATA' : 'HOJE';
  const soNome = fim - (marcou ? (/(?:['’]s| is| é| eh)$/i.exec(dito)?.[0].length ?? 0) : 0);
  const tenho = /^(?:got|é|eh|tenho(?! que| q| de)) /i.exec(dito)?.[0].length ?? 0;
  return {
    ...c,
    ini: marcou ? ini + tenho : ini,
    fim: pendente ? oracao.at(-1)!.fim : soNome,
    tipo,
    comoEsta: !pedida && !d.infinitivo(primeira(dito)),
  };
}

/** "we're moving on the 18th", "I've a hair appointment at 4", "tenho dentista às 15h" */
const VOU =
  /(?:^|\s)(?:i['’]?m|we['’]?re) \p{L}+ing(?!\p{L})|^(?:i|we)(?:['’]?ve| have)(?: got)? (?:an?|my|the) |^(?:eu )?tenho (?!que|q |de )|^a gente \p{L}+ /iu;
/** Whatever the network thinks, the person has to be somewhere at an hour. */
function temHoraMarcada(ini: number, semQuando: string, { texto, ditos, lugar, hoje }: Despejo): boolean {
  const tenho = TENHO.test(semQuando) || PEDE.test(semQuando);
  return ditos.some((q) => {
    if (!q.hora || (q.due && q.due < hoje)) return false;
    const [comeca, acaba] = [q.ini, q.fim].map((onde) => lugar.oracao(onde) === lugar.oracao(ini)); // "amanhã três e meia tenho que estar lá"
    if (comeca && E_AS.test(texto.slice(Math.max(0, q.ini - 20), q.ini))) return true;
    if (!q.due) return false;
    return tenho ? comeca || acaba || abreFrase(q, ini, texto) : comeca && UMA_COISA.test(texto.slice(ini, q.ini));
  });
}
/** "I got Miss Yvonne at 10 this morning", "no domingo, às 8 horas, vamos votar" */
const TENHO =
  /^(?:(?:so|and|also|e|aí|então) )*(?:(?:eu )?tenho (?!que |q |de )|a gente (?:tem|vai) (?!que |q )|vamos |temos (?!que |q )|(?:é|eh) (?=[oa] \p{Lu})|(?:I|i|we)(?:['’]ve(?: got)?| have) (?!to )|(?:I|i|we) got (?=\p{Lu}))/u;
/** "and then [a full color] at 1 today" */
const UMA_COISA = /^(?:(?:and|then|e|depois) )?(?:an?|uma?) \p{L}+(?: \p{L}+){0,2} $/u;
/** "[No domingo, às 8 horas], vamos votar" */
const abreFrase = ({ ini, fim }: Dito, oracao: number, texto: string): boolean =>
  oracao === fim + 2 && texto[fim] === ',' && /(?:^|[.!?;\n]\s?|, e )$/.test(texto.slice(Math.max(0, ini - 4), ini));
/** "story time is [at half ten]" */
const E_AS = /(?:^|\s)(?!(?:it|that|there|what|here|s?he|who|isso|el[ea]) ?['’ ])\p{L}{3,}(?:['’]s| is| é| eh) $/iu;
const MAIS_QUE_UM_ARTIGO = 5;

/** "leite" on a line among other single things */
function entreCoisas({ texto, lugar }: Despejo, ini: number): boolean {
  const i = lugar.linha(ini);
  return (
    i > 0 &&
    texto
      .split('\n')
      .slice(i - 1, i + 2)
      .every((linha) => /^(?:[-*•] )?\p{L}+(?: \p{L}+)?$/u.test(linha.trim()))
  );
}

/** Words that only lead over to a clause. */
const ABRE = conjunto('talvez maybe perhaps e and mas but also so então entao aí ai também tambem tb then i we eu still ainda até agora');

const outraFalta = (texto: string, p: Palavra): boolean =>
  /^nem$/i.test(texto.slice(p.ini, p.fim))
    ? /(?:^|\s)(?:n[ãa]o|nem) [^.,;\n]*$/i.test(texto.slice(Math.max(0, p.ini - 60), p.ini))
    : EU_NAO.test(texto.slice(p.ini, p.fim + 12));
const EU_NAO = /^(?:eu|i) (?:still |ainda )?(?:n[ãa]o|nunca|never|haven|didn)/i;
function oracoes({ texto, palavras, lugar }: Despejo): Palavra[][] {
  const lista: Palavra[][] = [];
  for (const p of palavras) {
    const antes = lista.at(-1)?.at(-1);
    // "não renovei a carteirinha [nem avisei a escola]", "I never thanked Jo [I never rang the optician]"
    const abre = outraFalta(texto, p) || /[:()]/.test(texto.slice(antes?.fim, p.ini));
    if (antes && !abre && lugar.oracao(antes.ini) === lugar.oracao(p.ini)) lista.at(-1)!.push(p);
    else lista.push([p]);
  }
  return lista;
}

/** "não paguei o jardineiro ainda" → "pagar o jardineiro", "a mala nem comecei", "I never sent Ravi the invoice", "I owe Petra twenty quid" */
function aindaFalta(dito: string, { verbos }: Despejo): string | undefined {
  const sem = dito.replace(/\s(?:ainda|até hoje|yet|either)$/i, '');
  const [, devo, devido] = /^(owe|devo) (?=\p{L})(?!\p{L}+[aei]r(?!\p{L}))(.*)/iu.exec(sem) ?? [];
  if (devo) return `${/^owe/i.test(devo) ? 'pay' : 'pagar'} ${devido}`;
  const [, acho, sumida] = /^(?:(n[ãa]o (?:acho|encontro))|can['’]?t find) ((?:the|my|our|[oa]s?|meus?|minhas?) .*)/i.exec(sem) ?? [];
  if (sumida) return `${acho ? 'achar' : 'find'} ${sumida}`; // "I can't find the puppet"
  const [, daCoisa] = QUE_NAO_FIZ.exec(sem) ?? [];
  if (daCoisa) return daCoisa;
  const [, coisa = '', feito = '', resto = ''] = NAO_FIZ.exec(sem) ?? [];
  const verbo = feito && formaDe(verbos, semAcento(feito));
  if (/^(?:the|my|our) /i.test(coisa) && !/\s(?:i|we) $/i.test(coisa)) return; // "the boiler man never turned up"
  if (coisa && !verbo) return sem; // "a mala nem comecei"
  if (verbo && !NAO_CONTA.has(verbo) && (coisa || resto) && !/^ (?:(?:quase )?(?:nada|anything|much)|is|é)(?!\p{L})/iu.test(resto))
    return `${verbo} ${(coisa || resto).trim()}`;
  if (verbo && !NAO_CONTA.has(verbo) && !resto && A_COISA_EU.test(sem)) return sem;
  return POR_FAZER.test(dito) ? dito : undefined;
}
/** "agenda of the june meeting I have still not written" */
const A_COISA_EU = /^(?!(?:i|we|eu|and|but|so|that|what|if|since|e|mas|que|se|n[ãa]o) )(?:\p{L}+ ){2,5}(?:i|eu) /iu;
/** "a festa da Bia que eu nem comecei a organizar" */
const QUE_NAO_FIZ =
  /^((?:the|my|[oa]s?|meus?|minhas?) \S+(?: \S+){0,3}?) (?:que|q|which|that) (?:(?:eu|i) (?:ainda |still )?(?:n[ãa]o|nem|nunca|haven['’]?t|never) |(?:n[ãa]o|nem|nunca) \p{L}+(?:ei|[^aeou]i)(?!\p{L}))/iu;
const NAO_FIZ =
  /^(?:.*\s(?:i|we|eu|que|q|porque) (?:(?:still|ainda) )?)?((?:the|my|[oa]s?|meus?|minhas?) (?:\p{L}+ ){1,4})?(?:(?:n[ãa]o|nem|nunca)(?: o| a| me| lhe)? (?=\p{L}+(?:ei|[^aeou]i|iz)(?!\p{L}))|(?:haven['’]?t|have (?:still )?not|didn['’]?t|did not|never)(?: yet| even| actually)? )(\p{L}+)((?: .*)?)$/iu;
const NEGA = /\s(?:which|que|q) (?:i|eu )?.*(?:n[ãa]o|nem|n['’]?t|never)\s/iu;
/** What one didn't do in these is told, and nothing to catch up on. */
const NAO_CONTA = conjunto(`
  dormir comer ir ver saber rodar entender gostar parar conseguir querer poder ter beber sentir acordar aguentar almoçar jantar falar pensar ser achar dizer dar
  sleep eat be have see know understand like mean think go want get stop feel hear say ask expect realise realize enjoy make come need let give tell use look`);
/** "the permits are not made", "o contrato não pode passar de sexta", "the car seat isn't in the car yet" */
const POR_FAZER = new RegExp(
  `^(?!(?:it|he|she|they|that['’]?s) ).*\\s(?:${[
    "(?:not|isn['’]?t|aren['’]?t|hasn['’]?t|haven['’]?t) .*\\syet",
    '(?:needs? (?:done|doing)|n[ãa]o pode passar de)(?: .*)?',
    "(?:not|isn['’]?t|aren['’]?t) (?:paid|made|ordered|done|sent|booked|started|signed|packed)",
    '(?:was |were )?never (?:got |been )?(?:told|paid|done|sent|signed|booked|\\p{L}{3,}ed)',
    '(?:ainda )?(?:n[ãa]o|nem) (?:foi|t[áa]|est[áa])(?: nem)? (?:pront|pag|feit|come[çc]ad|marcad|comprad|assinad|enviad)[oa]s?|ainda n[ãa]o (?:foi|t[áa]|est[áa]).*',
  ].join('|')})$`,
  'iu',
);
/** Whoever writes so has something to do, whatever the network thinks. */
const PEDE =
  /^(?:(?:e|and|mas|but|so|also|tamb[ée]m|eu|i|we|ainda|still) )*(?:preciso|tenho (?:que|q|de)|n[ãa]o (?:posso )?es?qu?e[cs]\p{L}+|esqueci d[aeo]|lembrar|t[ôo] devendo|forgot to|need to|have to|gotta|got to|don['’]?t (?:let me )?forget|remember to) (?!be honest|say |admit |dizer )\p{L}/iu;
/** "a horta tá bonita", "the bus was late": a statement is less likely to be a thing than mere words, "festa da Bia". */
const AFIRMA = palavra(
  'é|eh|era|t[áa](?! (?:falt|acab|venc)ando)|t[ãa]o|tava|est[áa]|foi|ficou|diz|dizia|falou|tem|tinha|só|n[ãa]o|quero|queria|is|are|was|were|has|have|had|goes|just|let|got|said|says|need|they|he|she|we|not|no|finish|dead|fine',
);
/** What is late, broken or needed waits for somebody: "a vacina do Tom venceu", "the dishwasher is leaking again", "travel card is finished buy another". */
const PENDENTE = new RegExp(
  `(?:${[
    '(?:^|\\s)(?:o|a|os|as|meus?|minhas?) (?!(?:[ôo]nibus|trem|voo|metr[ôo]|dia|gente|chefe) ).*\\s(?:atrasad[oa]s?|vencid[oa]s?|vence(?:u|ram)?|quebr(?:ou|ad[oa])|queim(?:ou|ad[oa])|entupi(?:u|d[oa])|pif(?:ou|ad[oa])|vazando|pingando|falhando|fazendo barulho|parou de funcionar)',
    '\\s(?:(?:buy|get|order) (?:another|more|(?:a )?new(?: one)?)|(?:comprar|pegar|pedir) (?:outr[oa]|mais))$',
    `^we(?:['’]re| are) (?:\\p{L}+ )?(?:low on|out of) .*|(?:^|\\s)(?:the|my|our) (?!(?:bus|train|flight|day) ).*\\s(?:overdue|expire[sd]?|wo?n[’']?t start|needs? \\p{L}+ing|has to be|must \\p{L}+|${E_QUEBRADO}|(?:is|are|[’']s) (?:still )?(?:(?:running|nearly|almost) out|due))`,
  ].join('|')})(?!\\p{L})`,
  'iu',
);
/** Told or asked, rather than to do: "that's fine", "a gente toca", "por que será" */
const COMENTARIO = new RegExp(
  `^\\W*(?:${[
    "(?:i(?:ve|m|ll|d)?|we|you|he|she|they)(?:['’]\\p{L}+)?(?! (?:need|have to|gotta|got to|should|must|want)) ",
    "it(?:['’]?s)? |that['’]?s |my \\p{L}+ (?:hurts?|aches?|(?:is|are) killing) |(?:it|that|this)['’]?ll |there(?:['’]?s)? |who |what |why |how |if |because |cos |no |thank|sort of|kind of|later$|not |do |have |\\d+ |(?:first|second|third|last) (?:one|time) |(?!need|feed|weed)\\p{L}{2,}ed (?:the|an?|my|it|all|to) ",
    "but (?!.*(?:need|have to|must|should|gotta))|(?:would|it[’']?d) be |(?:paid|took|got|went|had|made|sent|bought|found|told|gave) (?:the|an?|my|it|all|to) ",
    'mas (?!.*(?:falta|precis|tenho|tem que))|t[áô] (?!faltando|acabando|vencend|sem )|(?:\\p{L}{2,}ei|\\p{L}+(?:[ae]bi|[er]di|ati|enti)) ',
    'eu (?!preciso|tenho|devo|vou)|a gente (?!precisa|tem que)|quem |por ?qu[eê] |pq |se |que |q |n[ãa]o (?!esque)|todo mundo|diz |ah$|pera$|querid[oa] |(?:primeira|segunda|terceira) vez|.*(?<!\\p{L})eu (?!esquec|perd)\\p{L}+(?:ei|i)$|(?:\\p{L}+ ){1,2}(?:called|rang|phoned|ligou)$',
  ].join('|')})`,
  'iu',
);

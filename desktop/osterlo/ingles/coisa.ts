/** English: what the words of a deed point at: "I'll put it back up" → "put the fence panel back up" */
import { conjunto, escapar, palavra } from '../palavras.ts';
import { type Cena, naBocaDaPessoa } from './cena.ts';
import type { Feito } from './feito.ts';

/** The thing goes first, then who gets it: "send me the deck" → "send the deck to Milo" */
const LEVAR = conjunto('send bring forward pass lend share show return resend deliver hand drop post mail transfer');
/** These are done to a person, or to nothing. */
const FALAR = conjunto(
  'call ring phone text email message ask tell meet remind visit see talk speak chat write wait go come swing pop nip work apologise thank help',
);

const FIM =
  '(?=$|[,.]| (?:up|out|off|down|back|over|in|on|at|to|for|with|from|by|into|through|round|away|apart|home|together|again|behind|under|the|an?|some|my|first|when|and|online|done|ready|sorted)(?!\\p{L}))';
/** "it", but not "that wardrobe" */
const COISA = new RegExp(
  `(?<!\\p{L})(?:(?:it|them|['’]?em)(?![\\p{L}'’])|(?:that one|this one|some more|that|this|those|these|some|any|more|one|both)${FIM})`,
  'iu',
);
const ALGUEM = new RegExp(`(?<!\\p{L})(?:(?:him|them)(?![\\p{L}'’])|her${FIM})`, 'iu');
/** Whoever the person writes with: "me" in what was asked, "you" in the answer. */
const OUTRO = [
  /^(?:me|us)(?![\p{L}'’])|(?<=(?:send|give|bring|show|tell|lend|text|email) )(?:me|us)(?![\p{L}'’])|(?<!\p{L})(to|for|with|from) (?:me|us)(?!\p{L})/iu,
  /^(?:you|u|ya)(?![\p{L}'’])|(?<!\p{L})(to|for|with|from) (?:you|u|ya)(?!\p{L})/iu,
];
const LUGAR = /^(?:(?:up|out|off|down|in|on|over|back|round|at|to|for|with|from|by|into|behind|under|online|again|home)(?!\p{L})|$)/iu;

/** A task that names nothing, or points at something. */
export const soAponta = (tarefa: string): boolean => {
  const [, resto = ''] = /^\S+ ?(.*?)(?: \(.*)?$/s.exec(tarefa) ?? [];
  return !resto || COISA.test(resto) || ALGUEM.test(resto);
};

/** A deed as the person would note it, with the names that the conversation has for what it points at. */
export function comoTarefa(cena: Cena, feito: Feito, daConversa: boolean): string {
  const { quem } = cena.linha;
  const { verbo, fala } = semRecado(feito);
  const dita = comOutro(verbo, fala, quem, OUTRO[daConversa ? 0 : 1]!);
  const tarefa = comNomes(cena, { ...feito, verbo, fala: daConversa ? naBocaDaPessoa(dita, quem) : dita });
  return feito.inteira && !daConversa ? tarefa : paraQuem(cena, tarefa);
}

/** "let me have the sheet" → "send me the sheet", "scan and send you" → "scan" */
const semRecado = ({ verbo, fala }: Feito) =>
  verbo === 'let' && / have /.test(fala)
    ? { verbo: 'send', fala: fala.replace(' have ', ' ') }
    : { verbo, fala: fala.replace(/(?:^| )(?:and|&) \p{L}+(?: back)?(?: to)? (?:you|u|ya)(?: back)?$/iu, '') };

/** "send me the deck" → "send the deck to Milo"; where nobody is known, nobody is named. */
function comOutro(verbo: string, fala: string, quem: string, outro: RegExp): string {
  const [dito, preposicao = ''] = outro.exec(fala) ?? [];
  if (!dito) return fala;
  const sem = fala.replace(dito, '').replace(/\s+/g, ' ').trim();
  if (!quem) return sem;
  return LEVAR.has(verbo) ? `${sem} to ${quem}`.trim() : fala.replace(dito, `${preposicao} ${quem}`.trim());
}

function comNomes({ ctxTxt, coisas, coisasDaConversa, pessoaDaConversa: pessoa }: Cena, { verbo, fala, inteira, antes }: Feito): string {
  const [pronome = ''] = COISA.exec(fala) ?? [];
  const varias = /^them$/i.test(pronome) ? coisasDaConversa.find((dita) => VARIOS.test(dita)) : undefined; // "an email, three books are overdue"
  const coisa = antes || (coisas.length && !DE_ISSO.test(fala) ? '' : (varias ?? coisasDaConversa[0] ?? ''));
  if (verbo === 'do' && /^(?:it|that|this)$/i.test(pronome) && fala.startsWith(pronome)) return coisa && `take care of ${coisa}`;
  if (!pronome && !inteira && LUGAR.test(fala) && !ALGUEM.test(fala)) {
    const oQue = FALAR.has(verbo) || !coisa ? pessoa : coisa;
    return `${verbo} ${noLugar(`${oQue} ${fala}`.trim(), oQue)}`.trim();
  }
  const serve =
    coisa &&
    !fala.includes(coisa) &&
    !(/^one$/i.test(pronome) && VARIOS.test(coisa)) &&
    !(/^it$/i.test(pronome) && dizAlgo(coisa, ctxTxt)) &&
    !(FALAR.has(verbo) && /^them/i.test(fala)) && // "ring them", after "did they ever pay that invoice"
    (pronome.toLowerCase() !== 'them' || VARIOS.test(coisa) || !pessoa);
  const comCoisa = serve && pronome ? noLugar(fala.replace(COISA, quanto(pronome.toLowerCase(), coisa)), coisa) : fala;
  const quem = pessoa || (FALAR.has(verbo) || comCoisa.includes(coisa) ? '' : coisa);
  return `${verbo} ${quem ? comCoisa.replace(ALGUEM, quem) : comCoisa}`.trim();
}
/** "the customer in Leeds says his invoice is missing, resend it": not the customer. */
const dizAlgo = (quem: string, texto: string): boolean =>
  new RegExp(`${escapar(quem)}(?: (?:in|from|at) \\S+)? (?:says?|said|wants|asked|told)(?!\\p{L})`, 'iu').test(texto);
/** "a bolt on it", but "a ticket with IT" */
const DE_ISSO = /(?<= (?:of|on|for|to|in|with) )(?:it|them|that)$/;
/** "the blue tent off" → "off the blue tent" */
const noLugar = (fala: string, coisa: string): string => {
  const [, particula = ''] = /^ (up|out|off|down|in)$/.exec(fala.slice(coisa.length)) ?? [];
  return particula && coisa.includes(' ') && fala.startsWith(coisa) ? `${particula} ${coisa}` : fala;
};

/** "send the deck", asked for by Milo, goes to him, if nobody else is named. */
function paraQuem({ ctxTxt, pessoaDaConversa, linha, coisasDaConversa }: Cena, tarefa: string): string {
  const [verbo = ''] = tarefa.split(' ');
  const coisa = coisasDaConversa.find((c) => tarefa.includes(c));
  const quem = pessoaDaConversa || (PRA_TODOS.test(ctxTxt.slice(linha.ini, linha.fim)) ? '' : linha.quem);
  const semDestino = coisa && /^(?: (?:over|round|back|off))?$/.test(tarefa.slice(tarefa.indexOf(coisa) + coisa.length));
  return LEVAR.has(verbo) && quem && semDestino && !JA_VAI_A.test(tarefa) && !tarefa.includes(linha.quem) && !tarefa.includes(quem)
    ? `${tarefa} ${verbo === 'share' ? 'with' : 'to'} ${quem}`
    : tarefa;
}
/** "send the invoice to Chinedu", asked for by Ann */
const JA_VAI_A = / (?:to|for) (?:the |my )?\p{Lu}/u;
/** "who's bringing ice?" */
const PRA_TODOS = palavra("who(?:['’]?s)?|any(?:one|body)|some(?:one|body)");
const VARIOS = /(?:[^s]s|people|children)(?: (?:of|for|from|on|in|to) .*)?$/i;
/** "get some" of "the milk" is "get milk". */
const quanto = (pronome: string, coisa: string): string =>
  /^(?:some|any|more|some more|one)$/.test(pronome)
    ? (/more/.test(pronome) ? 'more ' : pronome === 'one' ? 'a ' : '') + coisa.replace(/^(?:the|an?|my|some) /i, '')
    : coisa;

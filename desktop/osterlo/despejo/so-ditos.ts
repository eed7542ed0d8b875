/** What the model took for a task although the words around it say that there is nothing to do. */
import { soContado } from './contados.ts';
import type { DumpSpan } from './marcas.ts';

/** "don't [buy food]" is nothing to do, "não [esquecer a chave]" is, with its "não". */
const NAO = /(?:^|[\s,(])((?:don['’]?t|do not|n[ãa]o) )$/i;
const SEM_FALTA = /^(?:esque|perder|deixar|forget|miss|lose)/i;
const NAO_VOU =
  /(?:^|[\s,(])(?:not (?:going to|gonna)|won['’]?t|(?:don['’]?t|do not) (?:need|have) to|n[ãa]o (?:vou|preciso|precisa|quero)(?: mais)?) $/i;
/** "se [ele não responder]" only supposes; "se [a encomenda chegar levar pra Jô]" says what to do then. */
const SE = /(?:^|[\r\n,.;!?(]\s*)((?:if|unless|se)(?: (?:i|we|you|he|she|they|it|ele|ela|eu))? )$/i;
const SO_SUPOE = 3; // words
/** "Kenny has the kids so i [can sleep]" */
const PRA_PODER = /\sso (?:that )?(?:i|we) can /i;

/** Idle words that look like a thing, what is left alone, and what is only supposed. */
const NADA = new RegExp(
  `^(?:${[
    "maybe|talvez|thank (?:god|goodness|heavens)|gra[çc]as a deus|sort of|kind of|that['’]?s (?:fine|it|all|me)(?!\\p{L}).*",
    "(?:haven|hasn|didn)['’]?t .*|not (?!(?:to )?forget).*|n[ãa]o (?:vou|preciso|precisa|quero) .*|\\p{L}+ n[ãa]o",
    '(?:if|unless)(?: \\S+){1,5}|antes que \\p{L}+|apesar de tudo|[úu]ltimo dia|said (?:it|he|she|they|that)(?!\\p{L}).*|disse(?:ram)? que (?!eu ).*',
  ].join('|')})$`,
  'iu',
);
/** "passport photos DONE", "swap with Del - done", but not "get the report done"; "sun cream (got it)", "money already given" */
const JA_TEM = /\s(?:DONE|FEITO)\W*$|[(,–-] ?(?:got (?:it|them)|done|feit[oa])\W*$|\salready \p{L}+(?:ed|en|id|nt|ne)$/u;
/** "electricity bill paid", "room is booked", "internet paga ontem"; but "get the freezer fixed" and "multa não paga" are to do */
const RESOLVIDO = `(?:${[
  '(?:paid|cancell?ed|sorted|fixed|renewed|returned|delivered|collected|refunded|submitted|sent|(?:is|are|all) (?:booked|signed|packed|done))',
  '(?:pag|cancelad|resolvid|consertad|renovad|devolvid|enviad|retirad|reembolsad|combinad|reservad)[oa]s?|entregues?|(?:t[áa]|foi|j[áa]) feit[oa]|j[áa] chegou',
].join('|')})(?: (?:yesterday|today|already|last|ontem|hoje|j[áa]|gra[çc]as|thank).*)?`;
const RESOLVIDO_NO_FIM = new RegExp(`(?:^|\\s)${RESOLVIDO}$`, 'i');
const SO_RESOLVIDO = new RegExp(`^\\S+ ${RESOLVIDO}$`, 'i');
/** "dishwasher delivered 2pm" */
const HOJE_AINDA = /\d|today|tonight|noon|morning|afternoon|evening|hoje|noite|tarde|manh[ãa]/i;
const FALTA =
  /(?<!\p{L})(?:not|un|never|half|nearly|almost|needs?|wants?|get|have|be|being|needing|must|should|n[ãa]o|falta|estar|quase|precis\p{L}+|quer\p{L}*|ser)(?!\p{L})/iu;
const FIM_DA_ORACAO = '(?= *(?:$|[.,;!\\r\\n]| (?:and|but|so|e|mas) ))';
const RESOLVIDO_DEPOIS = new RegExp(`^ (?:(?:is|are|was|got|foi|t[áa]) )?${RESOLVIDO}${FIM_DA_ORACAO}`, 'i');
/** "lunch with Steve is off", "the load got cancelled"; but "tell Jo that the party is off" is to do */
const CAIU =
  '(?<!\\s)\\s+(?:(?:is|are|was|got|(?:has )?been) (?:off|cancell?ed|called off)|(?:has|have) (?:come|arrived)|(?:foi|t[áa]) cancelad[oa])';
const CAIU_NO_FIM = new RegExp(`${CAIU}(?: (?:today|this|next|hoje|ess[ae]|est[ae]).*)?$`, 'iu');
const CAIU_DEPOIS = new RegExp(`^(?: \\d+)?${CAIU}${FIM_DA_ORACAO}`, 'iu');
/** "[comprar fralda], não, pera, isso tem", "[imposto] já foi", "[plano] - já paguei", "[bins], done" */
const FEITO = new RegExp(
  `^(?:${[
    '[ ,]*(?:n[ãa]o[ ,]+)?(?:pera|espera)[ ,]+isso (?:j[áa] )?(?:tem|foi)',
    ' *[ ,–-] *(?:isso )?j[áa] (?:foi|fiz|paguei)| +already| *[,(–-] *(?:already )?done(?! by)| *[,(–-] *feit[oa]s?(?= *(?:$|[).,;!\\r\\n]))',
    '[ ,]*no,? wait,? \\p{L}+ (?:got|did|has|paid) (?:that|it)',
  ].join('|')})(?!\\p{L})`,
  'iu',
);
/** "I've paid [the window cleaner]", "finally sorted [the passport thing]"; but "haven't done [the passport]" */
const JA_FIZ =
  /(?<!\p{L})(?:(?:i|we)(?:['’]ve)?|already|finally|just|eu|j[áa]|finalmente) (?:(?:already|finally|just|j[áa]) )?(?:paid|sorted|done|did|bought|finished|cleaned|fixed|paguei|comprei|terminei|resolvi|lavei|limpei|fiz) $/iu;
/** "toda vez que [abro o arquivo]", "o menino novo não sabe nem [entrar no sistema]" */
const COSTUMA =
  /(?<!\p{L})(?:(?:toda|cada) vez que|sempre que|every ?time i|whenever i|n[ãa]o sabem?(?: nem)?|doesn['’]?t (?:even )?know how to) (?:eu )?$/iu;

/** "then tell Jo that the party is off" */
const TAMBEM = /^(?:(?:then|also|please|pls|just|and|depois|tamb[ée]m|a[íi]|e) )+/i;

const antesDe = (texto: string, ini: number): string => texto.slice(Math.max(0, ini - 20), ini);

export function soDito(texto: string, t: DumpSpan, infinitivo: (palavra: string) => boolean, aindaVem: boolean): boolean {
  const { ini, fim, prazo } = t;
  const [antes, dito, depois] = [
    antesDe(texto, ini),
    texto.slice(ini, fim),
    texto.slice(fim, fim + 40).replace(prazo ? ` ${prazo}` : '', ''),
  ];
  const negada = NAO_VOU.test(antes) || (NAO.test(antes) && !SEM_FALTA.test(dito));
  const feita = [JA_FIZ, COSTUMA].some((padrao) => padrao.test(texto.slice(Math.max(0, ini - 40), ini)));
  const suposta = (SE.test(antes) && dito.split(' ').length <= SO_SUPOE) || PRA_PODER.test(antes + dito);
  const pede = infinitivo(dito.replace(TAMBEM, '').split(' ', 1)[0]!) && !SO_RESOLVIDO.test(dito); // "rent paid" has no verb to begin with
  const pergunta = /^ *\?/.test(depois); // "rent paid?" is to be looked up
  const caiu = !pede && !pergunta && (CAIU_NO_FIM.test(dito) || CAIU_DEPOIS.test(depois));
  if (negada || caiu || aindaVem) return negada || caiu; // "viagem sexta, já paguei" is still to come
  const resolvido =
    !pede &&
    !pergunta &&
    !HOJE_AINDA.test(prazo ?? '') &&
    !FALTA.test(antes.split(/[\r\n.,;]/).at(-1) + dito) &&
    (RESOLVIDO_NO_FIM.test(dito) || RESOLVIDO_DEPOIS.test(depois));
  return feita || suposta || resolvido || soContado(texto, t) || NADA.test(dito) || JA_TEM.test(dito) || FEITO.test(depois);
}

/** The words of a task, with the "não" or "se" that it can't do without. */
export function comSeuInicio(texto: string, { ini, fim }: DumpSpan): string {
  const [antes, dito] = [antesDe(texto, ini), texto.slice(ini, fim)];
  return ((SEM_FALTA.test(dito) && NAO.exec(antes)?.[1]) || SE.exec(antes)?.[1] || '') + dito;
}

/** Is it done already, or was there never anything to do? "luz, já paguei", "don't buy milk", "the landlord put the rent up". */
import { palavras } from '../palavras.ts';
import type { Coisa, Despejo } from './coisa.ts';
import { CERTO, primeira } from './coisa.ts';
import { PRA_MIM } from './rotulos.ts';

export const semFeitas = (coisas: Coisa[], d: Despejo): Coisa[] => {
  const riscados = riscadosEm(d.texto);
  return coisas.filter((c) => !riscados.some(([ini, fim]) => ini <= c.ini && c.ini < fim) && (c.falta || !nadaAFazer(c, d)));
};

const ou = (lista: string): string => palavras(lista).join('|');
const um = (formas: readonly string[], antes = '', depois = ''): RegExp => new RegExp(`${antes}(?:${formas.join('|')})${depois}`, 'iu');
const FIM = '(?= *(?:$|[.,;!)\\r\\n]| (?:and|but|so|e|mas) ))';

/** What was asked for, promised or spoilt leaves something to do. */
const SEGUE = ou(`
  promis book sort cancell cancel order swapp call ask email text invit want smash chew scratch dent damag ripp flood crack block stain spill soak
  ruin wreck ne fe ble bre we se shr she embe spe he procee excee`);
/** The words right before it. */
const ANTES = um(
  [
    "(?<!still )(?:don['’]?t|do not|n[ãa]o)", // "don't [buy food]", but "still don't [pay the bill]"; see NAO_ESQUECE
    '(?:i|we) did (?:finally|already|just|actually|manage to)',
    "not (?:going to|gonna)|won['’]?t|(?:don['’]?t|do not) (?:need|have) to|n[ãa]o (?:vou|preciso|precisa|quero)(?: mais)?",
    "(?:toda|cada) vez que(?: eu)?|sempre que(?: eu)?|every ?time i|whenever i|n[ãa]o sabem?(?: nem)?|doesn['’]?t (?:even )?know how to",
  ],
  "(?<![\\p{L}’'])",
  ' $',
);
/** "já comprei [o pão]", "already paid [the rent]", but "tirar o visto já tirei [arranjar adaptador]" */
const JA_FIZ = um(
  [
    `(?:(?:i|we)['’]?ve (?:(?:already|finally|just) )?(?:\\p{L}{2,}ed|paid|done|sent|bought|made|taken|written)|(?:(?<=^|[\\n.,;] ?)|(?:i|we|already|finally|just|and) )(?:paid|sorted|done|did|bought|picked up|sent|(?!(?:${SEGUE})ed|need)\\p{L}{2,}ed))(?: (?:the|my)(?: \\p{L}+)?)?`,
    '(?:(?:j[áa]|finalmente) \\p{L}+(?:ei|i)|(?:eu )?(?:paguei|comprei|terminei|resolvi|lavei|limpei|fiz))(?: [oa]s?(?: \\p{L}+)?)?',
    'so (?:that )?(?:i|we) can',
  ],
  "(?<![\\p{L}’'])",
  ' $',
);
const NAO_ESQUECE = /^(?:esque|perder|deixar|forget|miss|lose)/i;

/** "se ele [não responder]" only supposes; "se [a encomenda chegar levar pra Jô]" says what to do then. */
const SE = /(?:^|[\r\n,.;!?(]\s*)(?:if|unless|se)(?: (?:i|we|you|he|she|they|it|ele|ela|eu))? $/i;

/** Out of reach, and nothing to do: "quem me dera ter dinheiro", "I wish we could move to the seaside" */
const SONHO =
  /(?<!\p{L})(?:i (?:just )?wish |want to drop everything|if (?:i|we) won|(?:would|it['’]?d) be so (?:nice|lovely|good) to|quem me dera|se (?:eu|a gente) ganhasse|queria (?:s[óo] )?largar tudo|(?:ia|seria) (?:ser )?t[ãa]o bom)(?!.* (?:but|need|have to|mas|precis|tenho) )/iu;
/** "rent paid", "internet paga ontem", "room is booked", "a excursão foi cancelada" */
const RESOLVIDA = [
  '(?:pa(?:id|yed)|settled|done|came|all checked|cancell?ed|sorted|fixed|renewed|returned|delivered|collected|refunded|submitted|sent|(?:is|are|all) (?:booked|signed|packed|done|off)|(?:has|have) (?:come|arrived))',
  '(?:pag|cancelad|resolvid|consertad|renovad|devolvid|enviad|retirad|reembolsad|combinad|reservad)[oa]s?|entregues?|chegou|(?:t[áa]|foi|j[áa]) feit[oa]',
].join('|');
const AINDA_FALTA =
  /(?<!\p{L})(?:not|un|never|half|nearly|almost|needs?|wants?|get|getting|gets|have|will|vai|be|being|must|should|n[ãa]o|nem|falta|estar|quase|precis\p{L}+|quer\p{L}*|ser)(?!\p{L})/iu;
const NELA_RESOLVIDA = um([RESOLVIDA], '^\\S.*\\s', '(?: (?:yesterday|today|already|last|ontem|hoje|j[áa]|gra[çc]as|thank).*)?$');
const FOI = /\s(?:is|are|was|were|been|got|foi|t[áa]|est[áa]) /iu;
const SO_RESOLVIDA = um([RESOLVIDA], '^\\S+ ', '$');
const DEPOIS_RESOLVIDA = um([RESOLVIDA], '^(?! (?:and|then|e) )(?: [\\p{L}\\d]+){0,4}? (?:(?:is|are|was|got|has been|foi|t[áa]) )?', FIM);
/** "the load for Regina got cancelled", "lunch with Steve is off" */
const CAIU =
  /^(?:(?! and | e |[\n.,;!?]).)*\s(?:(?:is|are|was|got|been) (?:off|cancell?ed|called off)|(?:foi|t[áa]) cancelad[oa])(?!\p{L})/iu;

/** Words that look like a thing, and name nothing to do. */
const NELA = um(
  [
    "(?:nothing|nada)(?!\\p{L}).*|maybe|talvez|any ?time|thank(?: you|s| god| goodness| heavens)?|(?:god|heaven|deus) \\p{L}.*|ô \\p{L}+|o que (?:eu|a gente) (?:tenho|tem|preciso|precisa) .*|what (?:i|we) (?!.* (?:is|was) ).*|gra[çc]as a deus|sort of|kind of|that['’]?s (?:fine|it|all|me)(?!\\p{L}).*|no rush|called|again|fine|sure|n[ãa]o|on hold|at most|(?:they|he|she)['’](?:re|s)",
    PRA_MIM,
    'not (?!(?:to )?forget).*|n[ãa]o (?:vou|preciso|precisa|quero) .*|\\p{L}+ n[ãa]o',
    '(?:if|unless)(?: \\S+){1,5}|antes que \\p{L}+|apesar de tudo|said (?:it|he|she|they|that)(?!\\p{L}).*|disse(?:ram)? que (?!eu ).*',
    '.* - (?:done|feit[oa])|.*\\((?:got (?:it|them)|done|feit[oa])\\)?|.* already \\p{L}+(?:ed|en|id|nt|ne)|(?:have )?already \\p{L}+ed .*|saw an? .*',
  ],
  '^',
  '$',
);
const NAO_FOI = /^(?:haven|hasn|didn)['’]?t /i;
/** "[imposto] já foi", "[plano] - já paguei", "[bins], done", "[sun cream] (got it)" */
const DEPOIS = um(
  [
    ' *[ ,(–—-] *(?:isso |eu )?j[áa] (?:foi|fiz|paguei|comprei|\\p{L}+ei(?=\\W*(?:$|[).;!\\r\\n]))|tem|t[áa] pront[oa]s?|est[áa] pront[oa]s?)|(?: came| arrived)? +already| *[,(–—-] *(?:already )?(?:done(?! by)|got (?:it|them))| *[,(–—-] *feit[oa]s?(?= *(?:$|[).,;!\\r\\n]))',
  ],
  '^',
  '(?!\\p{L})',
);
/** "[comprar fralda], não, pera, isso tem", "[collect the parcel] no wait Declan got that" */
const PERA =
  /^[ ,]*(?:(?:n[ãa]o[ ,]+)?(?:pera|espera)[ ,]+isso (?:j[áa] )?(?:tem|foi)|no,? wait,? (?:i|\p{L}+) (?:got|did|has|paid) (?:that|it))(?!\p{L})/iu;

/** Who or what did it, and what it did: "my new boss shouted at me", "marmita azedou", "os pais dela tão furiosos" */
const ALGO = "(?:the|my|our|his|her|their|an?|\\p{L}+['’]s) (?:[\\p{L}'’-]+ ){1,3}?";
const ALGO_PT = '(?:[oa]s?|uma?|meus?|minhas?|noss[oa]s?) (?:(?!que )[\\p{L}-]+ ){1,3}?|(?!que |\\p{L}+[aei]r )[\\p{L}-]+ ';
const SEGUE_PT = ou(`
  acab falt ca queim quebr venc fur risc rach emperr arrebent rasgu? estrag vaz entup par sum pif trav trinc solt descol estour bloque
  deslig apag atras serv ped mand cobr fal promet fic fiqu marc marqu remarc remarqu desmarc cham convid combin avis deix esquec sobr perd
  molh manch encolh cheg abr sa mud aument sub fech volt liber dev precis pior top oferec emprest compr ger entr arranh amass ro mastig
  derram derrub suj vomit destru com comec começ bat inund aceit encomend ach est consert`);
const CONTADA = new RegExp(
  `^(?:${[
    `(?:${ALGO}|\\p{Lu}?[\\p{L}'’-]+ )(?!(?:${SEGUE})ed )\\p{L}{2,}ed (?:${ou('the a an my me us it him his her them our their at')}) `,
    `${ALGO}(?:threw|slept|rang|talked|moaned|laughed|shouted|argued|put (?:the|my|our|it|me) .*(?:up|down|off)|went (?:well|ok|fine|great|home|back))`,
    `${ALGO}(?:is|are|was|were|keeps?) (?:(?:so|all|still|always|really) )*(?:crying|shouting|yelling|screaming|complaining|moaning|buzzing|barking|furious|angry|upset|annoyed|late)`,
    `(?:${ALGO_PT})(?:(?:já|ja|só|me|nos|hoje|ontem|ainda|todo) )*(?!(?:${SEGUE_PT})(?:ou|iu|aram|eram|iram))\\p{Ll}{2,}(?:ou|iu|aram|eram|iram)(?!\\p{L})`,
    `(?:${ALGO_PT})(?:t[áa]|t[ãa]o|est[áa]|est[ãa]o|fica|ficam|vive) (?:(?:só|muito|todo|toda|sempre) )*(?:chorando|gritando|reclamando|ligando|latindo|furios|brav|chatead|nervos|triste|irritad)`,
    `${ALGO}(?:was|were) \\p{L}+ing `,
    `(?:saw|ate|slept|watched|cried|alphabetised|cleaned|washed|paid|finished|cooked|sent) (?:an?|the|my|all|some) `,
    `(?!(?:${SEGUE_PT}|s|l|r|h|d|fr)ei)\\p{Ll}{2,}ei (?:[oa]s?|uma?|que|tudo|n[ao]|com) |(?:fingi|fiz|fui|(?:re)?escrevi|respondi|vendi|assisti) \\p{L}+`,
  ].join('|')})`,
  'u',
);

export function nadaAFazer({ ini, fim, quando, tipo, certeza }: Coisa, { texto, infinitivo, hoje }: Despejo): boolean {
  const [antes, nela, depois] = [texto.slice(Math.max(0, ini - 40), ini), texto.slice(ini, fim), texto.slice(fim, fim + 40)];
  const oracao = nela + /^[^\r\n.,:;!?()]*/.exec(depois)![0];
  const contada = () => !/[,;:] /.test(nela) && CONTADA.test(`${oracao.charAt(0).toLowerCase()}${oracao.slice(1)} `);
  if (tipo === 'OUTRA')
    return (
      JA.test(nela) ||
      (!quando.some(({ due }) => due > hoje) && contada()) ||
      (!AINDA_FALTA.test(nela) && FOI.test(nela) && NELA_RESOLVIDA.test(nela))
    ); // "Ellie is getting the wifi sorted" is still to come
  if (EXCLAMA.test(nela) && !quando.some(({ hora }) => hora)) return true;
  if (ANTES.test(antes) && !NAO_ESQUECE.test(nela)) return true;
  if (JA_FIZ.test(antes) && !(certeza >= CERTO && infinitivo(primeira(nela)))) return true;
  if (SE.test(antes) && nela.split(' ').length < 4) return true;
  const frase = texto.slice(Math.max(0, ini - 120), ini).split(/[\r\n.;!?]/);
  if (
    SONHO.test(frase.at(-1) + nela) ||
    (/^\s*(?:and|e) /i.test(frase.at(-1)!) && SONHO.test(frase.at(-2) ?? '') && /^(?:have|be|live|ter|ser|viver)/i.test(nela))
  )
    return true;
  if (!infinitivo(primeira(nela)) && CAIU.test(nela + depois)) return true;
  // "viagem sexta, já paguei" is still to come
  if (quando.some(({ due }) => due > hoje || (due === hoje && quando.some(({ hora }) => hora)))) return false;
  if (/\s(?:DONE|FEITO)$/.test(nela) || NELA.test(nela) || (certeza < CERTO && NAO_FOI.test(nela))) return true;
  if (PERA.test(depois)) return true;
  // "[imposto] já foi", but "[ligar pra minha esposa] a carga já foi"
  if (DEPOIS.test(depois) && !(infinitivo(primeira(nela)) && /^ *\p{L}/u.test(depois))) return true;
  if (/^ *\?/.test(depois) || (infinitivo(primeira(nela)) && !SO_RESOLVIDA.test(nela))) return false; // "rent paid?" is to be looked up
  if (JA.test((/(?:j[áa]|already) $/i.exec(antes)?.[0] ?? '') + nela)) return true; // "a cuca a mãe já encomendou", "Jess already picked up the dry cleaning"
  const falta = AINDA_FALTA.test(antes.split(/[\r\n.,;]/).at(-1) + nela);
  if (!falta && (NELA_RESOLVIDA.test(nela) || DEPOIS_RESOLVIDA.test(depois))) return true;
  return !falta && contada();
}

/** "gym done this morning, [get in]", "did the reading!!! [look at me]" */
const EXCLAMA =
  /^(?:get in|come on|go on|go me|look at (?:me|us)|let me (?:see|think)|let['’]?s (?:go|see)|here we go|(?:olha|veja) s[óo]|olha (?:eu|isso)|vamos (?:l[áa]|ver)|deixa eu (?:ver|pensar)|(?:deixe|deixa)-me ver|bora(?: l[áa])?)$/i;
const JA =
  /(?:^| )(?:j[áa] (?!venc|acab|quebr|passou)\p{L}+(?:ou|eu|iu|ei|i|aram|eram|iram)|already \p{L}+(?:ed|en|nt|id|ne|ght|ut|ot))(?!\p{L})/iu;

/** What was ticked off, before or behind its mark, "✅ mercado, ✅ academia", what is struck through, and what stands under "done:". */
function riscadosEm(texto: string): [ini: number, fim: number][] {
  const lugares = (padrao: RegExp, dentro = texto, desde = 0) =>
    Array.from(dentro.matchAll(padrao), (m): [number, number] => [desde + m.index, desde + m.index + m[0].length]);
  const marcados = Array.from(texto.matchAll(/^.*[✅☑✔].*$/gm)).flatMap((linha) =>
    lugares(
      /^\P{L}*[✅☑✔]/u.test(linha[0]) ? /[✅☑✔](?:(?! falta )[^✅☑✔,;])*/g : /(?<![^✅☑✔,;.!?])[^✅☑✔,;.!?]*[✅☑✔]/g,
      linha[0],
      linha.index,
    ),
  );
  return [...marcados, ...RISCADOS.flatMap((padrao) => lugares(padrao))];
}
const RISCADOS = [
  /^[^\S\n]*(?:[-*•][^\S\n]*)?\[x\].*$|~~[^~\n]+~~/gim,
  /(?<=^|\n)(?:[Dd]one|DONE|[Ff]inished|[Ff]eitos?|FEITO|[Jj]á feito|JÁ FEITO|[Rr]esolvidos?)[^\S\n]*\n(?:(?!\p{Lu}{2}[\p{Lu} ]*\n).*\S.*(?:\n|$))+/gu,
  /(?<=^|[.!?]\s)[^\S\n]*(?:all |already |tudo |things i have )?(?:done|finished|sorted|cancell?ed|feit[oa]s?|cancelad[oa]s?|j[áa] fiz|prontos?)(?: [^:.\n]{1,30})?:(?:[^\S\n]*\n(?:(?!.*:\s*$).*\S.*(?:\n|$))+|(?:(?![.!?]\s).)+)/gimu,
];

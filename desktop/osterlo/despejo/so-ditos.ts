/** What the model took for a task although the words around it say that there is nothing to do. */
import type { DumpSpan } from './marcas.ts';

/** "don't [buy food]" is nothing to do, "não [esquecer a chave]" is, with its "não". */
const NAO = /(?:^|[\s,(])((?:don['’]?t|do not|n[ãa]o) )$/i;
const SEM_FALTA = /^(?:esque|perder|deixar|forget|miss|lose)/i;
const NAO_VOU =
  /(?:^|[\s,(])(?:not (?:going to|gonna)|won['’]?t|(?:don['’]?t|do not) (?:need|have) to|n[ãa]o (?:vou|preciso|precisa|quero)) $/i;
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
    '(?:if|unless)(?: \\S+){1,5}',
  ].join('|')})$`,
  'iu',
);
/** "passport photos DONE", but not "get the report done"; "sun cream (got it)" */
const JA_TEM = /\s(?:DONE|FEITO)\W*$|[(,–-] ?got (?:it|them)\W*$/u;
/** "electricity bill paid", "internet paga"; but "get the freezer fixed" and "multa não paga" are to do */
const RESOLVIDO = /\s(?:paid|sorted|fixed|pag[oa]s?|resolvid[oa]s?|consertad[oa]s?)$/i;
const FALTA = /(?<!\p{L})(?:not|un|never|needs?|wants?|get|have|n[ãa]o|falta|precis\p{L}+|quer\p{L}*|ser)(?!\p{L})/iu;
/** "lunch with Steve is off", "the load got cancelled"; but "tell Jo that the party is off" is to do */
const CAIU =
  '\\s+(?:(?:is|are|was|got|(?:has )?been) (?:off|cancell?ed|called off)|(?:has|have) (?:come|arrived)|(?:foi|t[áa]) cancelad[oa])';
const CAIU_NO_FIM = new RegExp(`${CAIU}$`, 'iu');
const CAIU_DEPOIS = new RegExp(`^${CAIU}(?= *(?:$|[.,;!\\r\\n]| (?:and|but|so|e|mas) ))`, 'iu');
/** "[comprar fralda], não, pera, isso tem", "[imposto] já foi", "[plano] - já paguei", "[bins], done" */
const FEITO = new RegExp(
  `^(?:${[
    '[ ,]*(?:n[ãa]o[ ,]+)?(?:pera|espera)[ ,]+isso (?:j[áa] )?(?:tem|foi)',
    ' *[ ,–-] *(?:isso )?j[áa] (?:foi|fiz|paguei)| +already| *[,(–-] *(?:already )?done(?! by)',
  ].join('|')})(?!\\p{L})`,
  'iu',
);

const antesDe = (texto: string, ini: number): string => texto.slice(Math.max(0, ini - 20), ini);

export function soDito(texto: string, { ini, fim }: DumpSpan, infinitivo: (palavra: string) => boolean): boolean {
  const [antes, dito, depois] = [antesDe(texto, ini), texto.slice(ini, fim), texto.slice(fim, fim + 40)];
  const negada = NAO_VOU.test(antes) || (NAO.test(antes) && !SEM_FALTA.test(dito));
  const suposta = (SE.test(antes) && dito.split(' ').length <= SO_SUPOE) || PRA_PODER.test(antes + dito);
  const caiu = (CAIU_NO_FIM.test(dito) || CAIU_DEPOIS.test(depois)) && !infinitivo(dito.split(' ', 1)[0]!);
  const resolvido = RESOLVIDO.test(dito) && !FALTA.test(antes + dito) && !infinitivo(dito.split(' ', 1)[0]!);
  return negada || suposta || caiu || resolvido || NADA.test(dito) || JA_TEM.test(dito) || FEITO.test(depois);
}

/** The words of a task, with the "não" or "se" that it can't do without. */
export function comSeuInicio(texto: string, { ini, fim }: DumpSpan): string {
  const [antes, dito] = [antesDe(texto, ini), texto.slice(ini, fim)];
  return ((SEM_FALTA.test(dito) && NAO.exec(antes)?.[1]) || SE.exec(antes)?.[1] || '') + dito;
}

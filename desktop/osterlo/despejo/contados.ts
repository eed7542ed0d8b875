/** "The landlord put the rent up", "marmita azedou", "my sister is crying on the phone": how the day goes, and nothing to do. */
import { palavras } from '../palavras.ts';
import type { DumpSpan } from './marcas.ts';

const ou = (lista: string): string => palavras(lista).join('|');

/** Who or what did it: "my new boss", "Coach", "o técnico do time"; "then [bleed the radiators]" and "ligar [tadeu]" name nobody. */
const ALGO = "(?:the|my|our|his|her|their|an?|\\p{L}+['’]s) (?:[\\p{L}'’-]+ ){1,3}?";
const NINGUEM = ou(
  "do don't please then also now just so and or but must should can could will would to gotta go get buy try help ask find i'll maybe ok still whoever",
);
const AINDA_EN = `(?:(?:${ou('just already then also finally even only all')}) )*`;
const QUEM_EN = `(?:${ALGO}|(?!(?:${NINGUEM}) )[\\p{L}'’-]+ )${AINDA_EN}`;
const QUEM_PT =
  '(?:(?:[oa]s?|uma?|meus?|minhas?|noss[oa]s?|seu|dona) (?:(?!que )[\\p{L}-]+ ){1,3}?|(?!que |\\p{L}+[aei]r )[\\p{L}-]+ )(?:(?:já|ja|só|me|nos|hoje|ontem|ainda|todo) )*';

/** What was asked for, promised or spoilt leaves something to do, "my boss asked me for the rota", and some verbs only end like "fixed". */
const SEGUE_EN = ou(`
  promis book sort cancell cancel order swapp call ask email text invit want smash chew scratch dent damag ripp flood crack block stain spill soak
  ruin wreck ne fe ble bre we se shr she embe spe he procee excee`);
/** A form like "fixed" needs what was fixed behind it: "kitchen tap fixed" may be a wish. */
const FEZ_EN = [
  `(?!(?:${SEGUE_EN})ed )\\p{L}{2,}ed (?:${ou('the a an my me us it him his her them our their at')}|\\p{Lu}\\p{Ll})`,
  `(?:is|are|was|were) (?:${ou('fixed renewed paid sorted refunded delivered')})`,
  `went (?:${ou('well ok fine great home back')})|gave (?!up|out)|${ou('threw slept rang talked moaned laughed shouted argued')}`,
].join('|');
/** Such verbs look the same in "please let the cat in". */
const FEZ_COM_SUJEITO = `${ALGO}${AINDA_EN}(?:put (?:the|my|our|it|me) .*(?:up|down|off)|let (?:\\p{L}+ ){1,3}(?:go|down))`;
/** "chuveiro queimou", "a escola pediu cartolina", "emprestei o livro" */
const SEGUE_PT = ou(`
  acab falt ca queim quebr venc fur risc rach emperr arrebent rasgu? estrag vaz entup par sum pif trav trinc solt descol estour bloque
  deslig apag atras serv ped mand cobr fal promet fic fiqu marc marqu remarc remarqu desmarc cham convid combin avis deix esquec sobr perd
  molh manch encolh cheg abr sa mud aument sub fech volt liber dev precis pior top oferec emprest compr ger entr arranh amass ro mastig
  derram derrub suj vomit destru com comec começ bat inund aceit encomend ach est consert`);
const FEZ_PT = [
  '(?:t[áa]|est[áa]|foi) (?:pag|fechad|resolvid|consertad|enviad|renovad)[oa]',
  `(?!(?:${SEGUE_PT})(?:ou|iu|aram|eram|iram))\\p{Ll}{2,}(?:ou|iu|aram|eram|iram)`,
  `(?:${ou('vend escrev receb respond mex corr morr nasc chov atend beb aprend entend defend varr resolv prend')})eu`, // "chapeu" is none
].join('|');

/** "my phone keeps buzzing", "os pais dela tão furiosos" */
const SENTE_EN = [
  `(?:is|are|was|were|keeps?) (?:(?:so|all|still|always|really) )*(?:${ou(`
    crying shouting yelling screaming complaining moaning buzzing barking drilling snoring blasting furious angry upset annoyed slow boring awful`)})`,
  "(?:keeps?|(?:has|have) been|won['’]t stop) (?:calling|ringing|texting|asking)|(?<=(?:bus|train|flight) )(?:was )?late",
].join('|');
const SENTE_PT = `(?<=telefone )toca|(?:t[áa]|t[ãa]o|est[áa]|est[ãa]o|fica|ficam|vive|não para de) (?:(?:só|muito|todo|toda|sempre) )*(?:${ou(`
  chorando gritando reclamando ligando latindo perguntando berrando
  furios[oa]s? brav[oa]s? chatead[oa]s? nervos[oa]s? tristes? irritad[oa]s?`)})`;

const CONTADO = new RegExp(
  `^(?:${QUEM_EN}(?:${FEZ_EN}|${SENTE_EN})|${FEZ_COM_SUJEITO}|${QUEM_PT}(?:${FEZ_PT}|${SENTE_PT}))(?<= \\p{Lu}\\p{Ll}|(?!\\p{L}))`,
  'u',
);
/** "Saw a heron", "entreguei as alegações"; but "still haven't [opened the envelope]" and "o bolo que já encomendei" */
const EU_FIZ = new RegExp(
  `^(?:${[
    `(?:saw an?|(?:${ou('ate slept watched cried alphabetised cleaned washed paid finished cooked')}) (?:${ou('a an the my all some')}))`,
    `(?!(?:${SEGUE_PT}|s|l|r|h|d|fr)ei)\\p{Ll}{2,}ei (?:[oa]s?|uma?|que|tudo|n[ao]|com)`,
    '(?:fingi|fiz|fui|(?:re)?escrevi|respondi|vendi|assisti) \\p{L}+|vi (?:[oa]s?|uma?|\\p{L}+) \\p{L}+',
    'ainda bem .*',
  ].join('|')})(?!\\p{L})`,
  'u',
);
const NAO_FIZ = /(?:n['’]?t|not|never|n[ãa]o|nem)(?: \p{L}+)? $/iu;

const RESTO = /^[^\r\n.,;:!?()]{0,40}/; // of the clause
export function soContado(texto: string, { ini, fim }: DumpSpan): boolean {
  const dito = texto.charAt(ini).toLowerCase() + texto.slice(ini + 1, fim);
  if (/[,;:] /.test(dito)) return false; // "the school sent the form, sign it"
  return (
    CONTADO.test(dito + RESTO.exec(texto.slice(fim))![0]) || (EU_FIZ.test(dito) && !NAO_FIZ.test(texto.slice(Math.max(0, ini - 20), ini)))
  );
}

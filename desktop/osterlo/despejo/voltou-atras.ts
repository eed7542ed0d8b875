/** Days and hours that nothing is on. "dentista sexta, não, sábado às 10", "on monday no sorry not monday it's tuesday": only the last one was meant. */

import { FALADA } from '../portugues/horas.ts';
import type { Achado } from '../quando/frases.ts';
import { horaDoPrazo } from '../quando/hora.ts';
import { soDia } from '../quando/sem-dia.ts';
import type { Lingua } from './lingua.ts';

const VOLTA = new RegExp(
  `^[ ,.–-]*(?:(?:${[
    "(?:it['’]?s )?now(?: it['’]?s)?|agora (?:é|eh)|no(?=,)|no wait|sorry|wait|actually|i mean|make (?:that|it)|or rather|scratch that|oops|(?:no )?i (?:tell a )?lie|my mistake|(?:hang|hold)(?: on)?|no(?= (?:sorry|wait|actually|not |i |hang |hold |it['’]?s ))",
    'n[ãa]o(?=,| pera| espera| n[ãa]o | minto| digo| desculpa| calma| mentira| errei| (?:é|eh) *$|[ ,]*$)|pera[íi]?|espera|digo|ali[áa]s|ops|quer dizer|na verdade|ou melhor|minto|mentira|errei|calma|desculpa',
  ].join('|')})[ ,.–-]+)+(?:(?:not|n[ãa]o|it['’]?s|é|eh) )*$`,
  'iu',
);
/** "dentist moved from tuesday [to wednesday]" */
const MUDOU =
  /(?:moved|changed|pushed|switched|shifted|postponed|bumped|mudou|mudad[oa]|passou|remarcad[oa]|adiad[oa]|transferid[oa]) (from |de )$/i;
/** "a call mudou [de 14h] pra 16h30" */
const MUDOU_DE_HORA =
  /(?<!\p{L})(moved|changed|pushed|bumped|mudou|passou|remarcad[oa]|adiad[oa]) (?:from|de|das) \d{1,2}(?:[h:.]\d{0,2})?(?= (?:to|pr[ao]s?|para(?: as)?) \d)/giu;
/** "sexta às [14h, não,] 15h", "no posto [às sete não] às seis e meia" */
const UMA_HORA = `(?:\\d{1,2}h(?:[0-5]\\d)?|às (?:${FALADA})(?: e \\p{L}+)?)`;
const OUTRA_HORA = new RegExp(`(?<![\\p{L}\\d])${UMA_HORA},? (?:n[ãa]o|digo|ali[áa]s|ops|minto),? (?=${UMA_HORA}(?!\\p{L}))`, 'giu');
/** "thursday at [one no sorry] one thirty" */
const DITA_EN = '(?:one|two|three|four|five|six|seven|eight|nine|ten|eleven|twelve)';
const OUTRA_HORA_EN = new RegExp(
  `(?<=(?:^|\\s)(?:at|by|before) )${DITA_EN}(?: \\p{L}+)?,? (?:no|sorry|wait|actually|i mean)(?:,? (?:no|sorry|wait|actually|i mean))*,? (?:at )?(?=(?:half )?${DITA_EN}(?!\\p{L}))`,
  'giu',
);
/** "[it's 2am] and I can't sleep, call the dentist", "calor do inferno [já seis da manhã]": when it is written, nothing's hour */
const HORA_DITA = `(?:(?:\\d{1,2}(?:[.:]\\d\\d)?|${DITA_EN}) ?[ap]m|half ${DITA_EN}|(?:\\d{1,2}|${FALADA})(?: e \\p{L}+)?(?: horas)? da (?:manhã|tarde|noite|madrugada))`;
const AGORA = new RegExp(
  `(?:^\\s*(?:(?:god|ugh|omg|ok|right|so|nossa|gente|ai|bom)[ ,]+)*(?:it['’]?s|it is|s[ãa]o)(?: (?:only|nearly|almost|like))?|(?<!\\p{L})(?:it['’]?s already|já(?: são)?)) ${HORA_DITA}(?!\\p{L})(?! (?:on |to(?:day|night|morrow)|\\p{L}{2,6}day|mon|tues?|wed|thurs?|fri|sat|sun)(?!\\p{L}))(?: already)?`,
  'giu',
);
const PRA = /^ (?:to|pr[ao]|para) /i;
/** "… sexta não espera [sexta ela não abre é] no sábado" */
const POR_QUE = /^(?: [\p{L}'’]+){0,4} (?:it['’]?s |é |eh )?$/iu;

/** The text without the days and hours that were taken back, and without the hour at which it is written. */
export function semVoltas(texto: string, lingua: Lingua, hoje: Date, quandos = lingua.acharQuandos(texto)): string {
  const semHora = texto.replace(AGORA, '').replace(MUDOU_DE_HORA, '$1').replace(OUTRA_HORA, '').replace(OUTRA_HORA_EN, '');
  if (semHora !== texto) return semVoltas(semHora, lingua, hoje);
  const dia = ({ texto }: Achado) => lingua.dataDoPrazo(texto, hoje).due;
  const cabe = (velho: Achado, novo: Achado) =>
    (!dia(velho) || dia(novo) !== '') && (!horaDoPrazo(velho.texto) || horaDoPrazo(novo.texto) !== '');
  const entre = (a: Achado, b: Achado) => texto.slice(a.fim, b.ini);
  return quandos.reduceRight((resto, velho, i) => {
    let novo = quandos[i + 1];
    const mudou =
      novo && PRA.test(`${entre(velho, novo)}${novo.texto} `) ? MUDOU.exec(texto.slice(Math.max(0, velho.ini - 25), velho.ini)) : null;
    if (novo && mudou) return resto.slice(0, velho.ini - mudou[1]!.length) + resto.slice(novo.ini);
    if (!novo || !VOLTA.test(entre(velho, novo))) return resto;
    const outro = quandos[i + 2];
    const diz = outro ? entre(novo, outro) : '';
    if (outro && dia(novo) === dia(velho) && POR_QUE.test(diz) && !VOLTA.test(diz)) novo = outro;
    if (cabe(velho, novo)) return resto.slice(0, velho.ini) + resto.slice(novo.ini);
    // "amanhã às duas não às três": the day holds
    const soAHora = dia(velho) && !dia(novo) && horaDoPrazo(velho.texto) && horaDoPrazo(novo.texto);
    return soAHora ? `${resto.slice(0, velho.ini)}${soDia(velho.texto)} ${resto.slice(novo.ini)}` : resto;
  }, texto);
}

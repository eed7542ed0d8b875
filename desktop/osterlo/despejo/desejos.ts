/** "maybe learn guitar someday" is a mere wish: kept, but not offered for today. */
import { palavra } from '../palavras.ts';
import type { DumpSpan } from './marcas.ts';

/** Not "two for one day", nor "um dia de spa". */
const UM_DIA = '(?<!(?:for|in|off|just|only|per|por|em|de|só|mais) )(?:some ?day|one day|um dia|algum dia)(?! (?:d[eo]s?|of|off) )';
const TALVEZ =
  "(?:(?:maybe|perhaps|talvez|quem sabe|ainda|eu|i(?:['’]?d)?|we(?:['’]?d)?|would|want|wanna|love|like|to|quero|queria|gostaria|de)[\\s,]+)*";
/** The clause up to the task: "one day I'd love to [see Japan]" */
const ANTES = new RegExp(`(?:^|,|\\s(?:e|and|but|mas)\\s)\\s*${TALVEZ}${UM_DIA}[\\s,]+${TALVEZ}$`, 'iu');
const NO_COMECO = new RegExp(`^${TALVEZ}${UM_DIA}[\\s,]`, 'iu');
const NO_FIM = new RegExp(`^[^,]*(?<!\\p{L})${UM_DIA}$`, 'iu');
const PERTO = 50;

export function ehDesejo(texto: string, { ini, fim }: DumpSpan): boolean {
  const antes = texto.slice(Math.max(0, ini - PERTO), ini).split(/[\r\n.;!?]/);
  const ate = fim + /^[^\r\n,.;!?)]*/.exec(texto.slice(fim, fim + PERTO))![0].trimEnd().length;
  return ANTES.test(antes.at(-1)!) || NO_COMECO.test(texto.slice(ini, fim)) || NO_FIM.test(texto.slice(ini, ate));
}

/** Out of reach, and nothing to do: "quem me dera ter dinheiro", "would be so nice to play the cello. And have a dog" */
const SONHO = palavra(
  [
    "i (?:just )?wish (?:(?:i|we) (?:could|had|was|were)|some(?:body|one) would)|(?:just )?want to drop everything|if (?:i|we) won|(?:would|it['’]?d) be so (?:nice|lovely|good) to",
    'quem me dera|se (?:eu|a gente) ganhasse|queria (?:s[óo] )?largar tudo|(?:ia|seria) (?:ser )?t[ãa]o bom',
  ].join('|'),
);
/** "And have a dog" dreams on; "And call the dentist" doesn't. */
const CONTINUA = /^\s*(?:and|or|e|ou) (?:have|be|live|never|ter|ser|viver|morar|nunca|quem)\s/i;
const ACORDA = palavra('need|needs|have to|got to|gotta|must|should|but|anyway|precis\\p{L}+|tenho (?:que|de)|mas|falta|enfim');

export function ehSonho(texto: string, { ini, fim }: DumpSpan): boolean {
  const frases = texto.slice(0, fim).split(/[\r\n]+|[.!?;]+(?=\s)/);
  const primeira = frases.findLastIndex((frase, i) => i === 0 || !CONTINUA.test(frase));
  const dita = frases.slice(primeira).join(' ');
  const sonho = SONHO.exec(dita);
  return sonho !== null && !ACORDA.test(dita.slice(sonho.index, dita.length - (fim - ini)));
}

/** What the model took for a task although the words around it say that there is nothing to do. */
import type { DumpSpan } from './trechos.ts';

/** "Kenny has the kids so i [can sleep]" */
const PRA_PODER = /\sso (?:that )?(?:i|we) can /i;
/** ", se ele [não responder]" */
const SE = /(?:^|[\r\n,.;!?(]\s*)(?:if|unless|se)(?: (?:i|we|you|he|she|they|it|ele|ela|eu))? $/i;
const COMECA_COM_SE = /^(?:if|unless)(?: \S+){1,4}$/i;
/** "don't [buy food]" is nothing to do, "não [esquecer a chave]" is, with its "não". */
const NAO = /(?:^|[\s,(])((?:don['’]?t|do not|n[ãa]o) )$/i;
const NAO_VOU =
  /(?:^|[\s,(])(?:not (?:going to|gonna)|won['’]?t|(?:don['’]?t|do not) (?:need|have) to|n[ãa]o (?:vou|preciso|precisa|quero)) $/i;
const SEM_FALTA = /^(?:esque|perder|deixar|forget|miss|lose)/i;
/** Idle words that look like a thing. */
const NADA =
  /^(?:maybe|talvez|(?:haven|hasn|didn)['’]?t .*|thank god|sort of|kind of|gra[çc]as a deus|that['’]?s (?:fine|it|all|me)(?!\p{L}).*)$/iu;
/** "[comprar fralda], não, pera, isso tem", "[imposto] já foi", "[bins], done" */
const FEITO =
  /^(?:[\s,]*(?:n[ãa]o[\s,]+)?(?:pera|espera)[\s,]+isso (?:j[áa] )?(?:tem|foi)|[\s,]+(?:isso )?j[áa] (?:foi|fiz|paguei)|\s+already|\s*[,(–-]\s*(?:already )?done)(?!\p{L})/iu;

/** The words of a task, with the "não" that it can't do without. */
export function comSeuNao(texto: string, { ini, fim }: DumpSpan): string {
  const dito = texto.slice(ini, fim);
  return SEM_FALTA.test(dito) ? (NAO.exec(texto.slice(Math.max(0, ini - 20), ini))?.[1] ?? '') + dito : dito;
}

export function soDito(texto: string, { ini, fim }: DumpSpan): boolean {
  const antes = texto.slice(Math.max(0, ini - 20), ini);
  return (
    (NAO.test(antes) && !SEM_FALTA.test(texto.slice(ini, fim))) ||
    NAO_VOU.test(antes) ||
    /^n[ãa]o (?:vou|preciso|precisa|quero) /i.test(texto.slice(ini, fim)) ||
    NADA.test(texto.slice(ini, fim)) ||
    PRA_PODER.test(antes + texto.slice(ini, ini + 4)) ||
    SE.test(antes) ||
    COMECA_COM_SE.test(texto.slice(ini, fim)) ||
    FEITO.test(texto.slice(fim, fim + 40))
  );
}

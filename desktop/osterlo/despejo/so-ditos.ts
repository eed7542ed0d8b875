/** What the model took for a task although the words around it say that there is nothing to do. */
import type { DumpSpan } from './trechos.ts';

/** "Kenny has the kids so i [can sleep]" */
const PRA_PODER = /\sso (?:that )?(?:i|we) can /i;
/** ", se ele [não responder]" */
const SE = /(?:^|[\r\n,.;!?(]\s*)(?:if|unless|se)(?: (?:i|we|you|he|she|they|it|ele|ela|eu))? $/i;
const COMECA_COM_SE = /^(?:if|unless)(?: \S+){1,4}$/i;
/** "[comprar fralda], não, pera, isso tem", "[imposto] já foi", "[bins], done" */
const FEITO =
  /^(?:[\s,]*(?:n[ãa]o[\s,]+)?(?:pera|espera)[\s,]+isso (?:j[áa] )?(?:tem|foi)|[\s,]+(?:isso )?j[áa] (?:foi|fiz|paguei)|\s*[,(–-]\s*(?:already )?done)(?!\p{L})/iu;

export function soDito(texto: string, { ini, fim }: DumpSpan): boolean {
  const antes = texto.slice(Math.max(0, ini - 20), ini);
  return (
    PRA_PODER.test(antes + texto.slice(ini, ini + 4)) ||
    SE.test(antes) ||
    COMECA_COM_SE.test(texto.slice(ini, fim)) ||
    FEITO.test(texto.slice(fim, fim + 40))
  );
}

/** "consegui o telefone da diarista, te passo já": the thing is what was just found. Portuguese only. */
import { letras, palavra, separar } from '../palavras.ts';
import { ehTarefa, type PartReading, textoDe } from './leitura.ts';
import { semPrazo } from './listas.ts';

const DAR = 'passo|mando|envio|encaminho|entrego|devolvo|trago|levo|separo|guardo|empresto|deixo';
/**
 * The thing runs up to the comma and can hold no punctuation itself. The verb lands in group 2
 * after "te", in group 3 before "um". The closing lookahead drops "te passo o endereço", where the
 * verb brings its own thing.
 */
const ACHEI = palavra(
  `(?:consegui|achei|encontrei|peguei|comprei|tenho)(?: sim| aqui)? ((?:[oa]s?|uma?|seus?|suas?) [^,.;!?]{3,50}), (?:e )?(?:já )?(?:te (${DAR})|(${DAR}) uma?)(?! (?:[oa]s?|uma?|meus?|minhas?|n[oa]s?|em|até) )`,
);

/** "deixa a louça aí que eu lavo" */
const DEIXA_QUE_EU = palavra('deixa ((?:[oa]s?|[st]eus?|[st]uas?) [^,.;!?]{3,40}?)(?: a[ií])? que eu (\\p{L}+)');

export function comACoisaAchada<T extends PartReading>(lida: T, frase: string): T {
  const [, deixada = '', feito] = (lida.lingua !== 'en' && ehTarefa(lida) && DEIXA_QUE_EU.exec(frase)) || [];
  // The verb must be one that the reading marked as the action; otherwise the sentence still gets
  // its chance with `ACHEI`.
  if (feito && (lida.partes?.acao ?? []).some((acao) => letras(textoDe(acao)) === letras(feito))) {
    const { texto, prazo } = semPrazo(lida.tarefa);
    // Only the task's first word stays, so "Lavar" becomes "Lavar a louça", with the deadline put
    // back at the end.
    return { ...lida, tarefa: `${separar(texto)[0]} ${deixada}${prazo}` };
  }
  const [, coisa = '', te, um] = (lida.lingua !== 'en' && ehTarefa(lida) && ACHEI.exec(frase)) || [];
  const verbo = te ?? um;
  // Without a match, or when the matched verb isn't the task's action, the same object goes back
  // unchanged.
  if (!verbo || !(lida.partes?.acao ?? []).some((acao) => letras(textoDe(acao)) === letras(verbo))) return lida;
  const { texto, prazo } = semPrazo(lida.tarefa);
  return { ...lida, tarefa: `${separar(texto)[0]} ${coisa}${prazo}` };
}

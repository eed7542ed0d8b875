/** Portuguese: a stretch of a dump as a to-do line. */
import { aparar, conjunto, maiuscula, pares, semAcento, separar } from '../palavras.ts';
import { formaDe, infinitivosDe, type Verbos } from '../verbos.ts';

const SEGUE_IMPERATIVO = conjunto(`
  o a os as um uma uns umas com pro pra pros pras para no na nos nas se lá la aquele aquela aquilo esse essa isso meu minha meus minhas seu
  sua tudo ao aos`);
const NUNCA_IMPERATIVO = conjunto('fica ta esta e era pode deu vale parece acha sabe tem vai vem so da');
const IMPERATIVOS = pares('faz:fazer traz:trazer poe:pôr pede:pedir le:ler ve:ver da:dar diz:dizer');

/** "liga pro banco" → "ligar"; an empty text when the first word is no imperative. */
export function imperativo(texto: string, infinitivos: ReadonlySet<string> | null | undefined): string {
  const [primeira, segunda] = separar(texto);
  if (!infinitivos || !primeira || !segunda || !SEGUE_IMPERATIVO.has(segunda.toLowerCase())) return '';
  const w = semAcento(primeira);
  if (NUNCA_IMPERATIVO.has(w) && primeira !== 'dá') return '';
  return IMPERATIVOS.get(w) ?? (infinitivos.has(`${w}r`) ? `${w}r` : '');
}

const REGE_DE = conjunto('cuidar precisar gostar tratar');
const DE = conjunto('de do da dos das');
/** Things that look like a form of a verb, unless an article follows: "visita na fábrica", but "visita a vó". */
const COISAS = conjunto(
  semAcento(`
  acerto almoço anúncio aperto arranjo aterro aumento aviso azulejo borda bota caminho canto catálogo cerca cerco cola coleta conserto consulta
  conta costura cota desconto despacho despejo documento encontro ensaio ensino entrega entrevista escala escova fatura ficha firma fita furo giro
  guia janta junta lista lixo luto mato matrícula muda negócio óleo parafuso parcela parto peça piloto planta posto prática prego prêmio processo
  programa projeto prova ralo reboco reembolso reforma reserva retiro revista risco rodo rótulo saco simulado solda soldado tampa tempero trança
  trato treino troca trocado vacina vela venda visita vistoria voto`),
);
const ARTIGOS = conjunto('o a os as um uma');

/** "passo no mercado." → "Passar no mercado"; "conta de luz" and "lixo" stay things. */
export function comoTarefa(texto: string, verbos: Verbos | null | undefined): string {
  const t = aparar(texto, /[\s\-–*•·,;:.]/, /[\s,;:.!?(\-–/]/)
    .replace(/^(?:(?:ah|uai|aff|eita|hum)[\s,]+)+/i, '')
    .replace(/^(?:eu )?quero (?:\S+ )?(?:pra|para) (?=\p{L}+[aei]r(?: |$))/iu, '') // "quero 1h pra estudar"
    .replace(/^(?:eu )?(?:tenho (?:que|q|de)|preciso|vou) (?=\p{L}+[aeio]r(?: |$))/iu, '')
    .replace(/^(?:d[aeo]s?|é|eh)\s+/i, '') // "não esquecer [da conta de luz]"
    .replace(/\s+(?:p|pr[ao]s?|para|n[ao]|em|at[ée]|(?:que |(?<!quanto ))(?:é|eh)|uns|umas|por|tem que|(?:que )?vence)$/i, ''); // "vistoria p/ [semana que vem]", "luz vence [dia 5]"
  const [primeira = '', segunda = ''] = t.split(/\s+/, 2);
  const w = semAcento(primeira);
  let verbo = '';
  const coisa = COISAS.has(w) && !ARTIGOS.has(segunda.toLowerCase());
  if (segunda && !coisa && !/[aeio]r$/.test(w)) {
    verbo = formaDe(verbos, w);
    if (DE.has(segunda.toLowerCase()) && !REGE_DE.has(verbo)) verbo = '';
    verbo ||= imperativo(t, infinitivosDe(verbos));
  }
  return maiuscula(verbo ? verbo + t.slice(primeira.length) : t);
}

const FUNCIONAL = conjunto(`
  o a os as um uma uns umas de do da dos das no na nos nas em pro pra pros pras para por pelo pela com sem e ou mas que se eu tu ele ela eles
  elas me te lhe meu minha meus minhas seu sua seus suas dele dela isso isto aquilo esse essa este esta ai la aqui ja nao sim so tb tbm ne
  entao ainda quero queria`);
/** "Minha" or "Ela" alone is a broken fragment, never a task. */
export function soFuncional(texto: string): boolean {
  const lista = semAcento(texto).match(/\p{L}+/gu) ?? [];
  return (lista.length === 1 && FUNCIONAL.has(lista[0]!)) || /^la pel[oa]s?$/.test(lista.join(' ')); // "churrasco sábado, [lá pelo] meio-dia"
}

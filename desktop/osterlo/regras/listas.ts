/** Words and shapes that several reading rules share. */
import { comMaiuscula, conjunto, letras, semAcento } from '../palavras.ts';
import { POSSESSIVOS, PRONOMES } from '../portugues/pedacos.ts';

/** Words that name no thing of their own. */
export const NAO_E_COISA: ReadonlySet<string> = new Set([
  ...conjunto('o a os as um uma uns umas de do da dos das no na nos nas em sobre com pra pro para ao'),
  ...POSSESSIVOS,
]);
export const ehPronome = (palavra: string): boolean => PRONOMES.has(palavra);
/** What the model takes for a thing in "pago sim". */
export const OBJETO_VAZIO = conjunto('ss s sim sss blz ok pode deixa fechado beleza claro isso certo');

/** Whether some piece names a thing. */
export const temCoisa = (pedacos: readonly string[] | undefined): boolean =>
  (pedacos ?? []).some((pedaco) =>
    semAcento(pedaco)
      .split(/[^a-z0-9]+/)
      .some((w) => w && !NAO_E_COISA.has(w) && !ehPronome(w) && !OBJETO_VAZIO.has(w)),
  );

/** Fillers, and words that hang loose, at the end of a stretch of a message. */
export const ENCHE_FIM = conjunto(`
  sim ss sss s ja aqui agora ai la blz beleza ok okay entao mesmo tb tbm tambem viu ta kk kkk kkkk rs haha pode deixar claro fechado
  ainda perai agr eu mesma obrigado obrigada brigado brigada valeu`);
export const SOLTA_FIM = conjunto(`
  o a os as um uma de da do das dos e em no na nos nas pra pro para com que por pelo pela pelos pelas ao aos ate nele nela neles nelas`);

/** Nouns that end like a verb: "café e açúcar" is one errand. */
export const NOMES_COMO_VERBOS = conjunto(`
  acucar altar avatar bazar bar celular dolar escolar exemplar familiar hamburguer lar lider lugar mar milhar militar mulher
  par particular pilar polegar popular poster qualquer radar reporter similar super talher titular vapor ziper`);

const RISO = /^(?:a?(?:h[aeiu]){2,}h?|(?:[aeiu]h){2,}[aeiu]?|k{2,}|rs+|hu[ae]{2,}|ksk[ks]*|hihi[a-z]*)$/;
export const ehRiso = (palavra: string): boolean => RISO.test(letras(palavra));

/** "passo aí às 7", "subo aí depois da janta": going there is no deed of its own. */
export const VOU_AI = /(?<!\p{L})(?:passo|vou|subo|desço|volto|chego|apareço|corro) (?:a[ií]|l[aá])(?!\p{L})/iu;
export const IR = /^(?:passar|subir|descer|voltar|chegar|aparecer|correr|ir)(?!\p{L})/iu;

const NOME = "\\p{Lu}[\\p{L}'’-]*";
const PARA_OU_COM = '(?:para|pra|pro|com|ao|à)\\s+(?:[oa]\\s+)?';
/** " para a Dalva" at the end of a task. */
export const PESSOA_FIM = new RegExp(`(?<=\\S)\\s+${PARA_OU_COM}${NOME}(?:\\s+${NOME})?$`, 'u');
const TITULOS =
  'seu|sr\\.?|sra\\.?|dona|dr\\.?|dra\\.?|prof\\.?|professor|professora|tia|tio|cliente|paciente|vizinh[oa]|s[ií]ndic[oa]|porteiro|motorista|enf\\.|pr\\.|pastor|irmã|irmão|mestre|bab[áa]|diarista|gerente';
export const TRATAMENTO = new RegExp(`^(?:${TITULOS})$`, 'i');
const TITULO = comMaiuscula(TITULOS);
/** A text that says for or with whom. */
export const JA_TEM_PESSOA = new RegExp(`(?<!\\p{L})${PARA_OU_COM}(?:(?:${TITULO})\\s+)?\\p{Lu}`, 'u');

/** A task and its deadline, the group in parentheses that ends it: "Pagar a luz", " (amanhã)". */
export function semPrazo(tarefa: string): { texto: string; prazo: string } {
  const fim = tarefa.trimEnd().length - 1;
  const abre = tarefa.charAt(fim) === ')' ? tarefa.indexOf('(', tarefa.lastIndexOf(')', fim - 1) + 1) : -1;
  if (abre < 0) return { texto: tarefa, prazo: '' };
  const texto = tarefa.slice(0, abre).trimEnd();
  return { texto, prazo: tarefa.slice(texto.length) };
}
/** What stands between the parentheses. */
export const dentroDe = (prazo: string): string => prazo.trim().slice(1, -1);

/** "a TI", "o DAS": no small words. */
const SIGLA = /^\p{Lu}{2,}$/u;
/** Drops words from the end while they say nothing; the first `ficam` stay. */
export function semFim(lista: readonly string[], vazia: (palavra: string) => boolean, ficam = 0): string[] {
  let fim = lista.length;
  while (fim > ficam && vazia(lista[fim - 1]!) && !SIGLA.test(lista[fim - 1]!)) fim--;
  return lista.slice(0, fim);
}

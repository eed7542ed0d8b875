/** The words that a Portuguese message or request has after a verb, up to where another sentence begins. */
import { conjunto, letras, pares, semAcento, separar } from '../palavras.ts';
import { formaDe } from '../verbos.ts';
import { SOLTA_FIM } from './listas.ts';
import { ehInfinitivo, ehVerbo, verbosPt } from './vocabulario.ts';

const FECHA_TRECHO = conjunto('se mas pq porque caso quando pois enquanto');
/** After "e", these begin another sentence. */
const OUTRA_FRASE = conjunto(`
  amanha hoje depois dps sabado domingo segunda terca quarta quinta sexta eu te t ja ai la vou vamos bora eles elas ele ela voces vcs voce vc tu retorno
  nao ninguem`);
/** "confere se o pix caiu": there "se" is part of the thing. */
const CONFERIR = /^(?:chec|confer|confir|verific|vej|sab|pergunt|test|olh|(?:ver|vi|sei)$)/;
const PRONOME_SOLTO = conjunto('isso isto aquilo nisso disso naquilo daquilo ele ela eles elas');
const DEMONSTRATIVO = conjunto('esse essa este esta esses essas estes estas');
/** "dar uma olhada no texto" is "olhar o texto". */
const SEM_EM = pares('no:o na:a nos:os nas:as nisso:isso nele:ele nela:ela');
const CABEM = 9;

/** "a ata da reunião" in "vou revisar a ata da reunião e amanhã te mando" */
export function trechoDoVerbo(mensagem: string, verbo: string): string[] {
  const inteiro = semAcento(verbo);
  const raiz = inteiro.length >= 5 ? inteiro.slice(0, -2) : '';
  const lista = separar(mensagem);
  const simples = lista.map(letras);
  const comecaAssim = simples.findIndex((w) => w === inteiro || (raiz && w.startsWith(raiz)));
  const lugar = comecaAssim < 0 ? simples.findIndex((w) => formaDe(verbosPt(), w) === inteiro) : comecaAssim; // "peço"
  if (lugar < 0 || /[,.;!?]$/.test(lista[lugar]!)) return [];
  const tomadas = palavrasSeguidas(lista, lugar + 1, (i) => acaba(simples, i), { emLista: lista[lugar]!.endsWith(':') });
  const [primeira = '', ...resto] = tomadas;
  const artigo = simples[lugar - 1] === 'uma' && inteiro !== 'passar' && SEM_EM.get(letras(primeira));
  return artigo ? [artigo, ...resto] : tomadas;
}

/** Words from a place on, while `para` says of none that it ends them and no mark does; the commas of a list stay. */
export function palavrasSeguidas(
  lista: readonly string[],
  inicio: number,
  para: (i: number) => boolean,
  { cabem = CABEM, emLista = false } = {},
): string[] {
  const simples = lista.map(letras);
  const tomadas: string[] = [];
  let desde = inicio;
  for (let i = inicio; i < lista.length && i < desde + cabem; i++) {
    if (/^[.!?;]/.test(lista[i]!) || para(i)) break;
    const [palavra = ''] = lista[i]!.split(/[.!?;,/\\]+$/, 1);
    const segue = lista[i]!.endsWith(',') && (emLista || segueLista(lista, simples, i + 1));
    if (palavra) tomadas.push(segue ? `${palavra},` : palavra);
    if (segue) desde = i + 1;
    else if (/[.!?;,]$/.test(lista[i]!)) break;
  }
  return tomadas;
}

/** "essa pra Dalva" → "pra Dalva"; "essa planilha" stays. */
export function semPronomeNaFrente(lista: readonly string[]): string[] {
  const solto = (palavra: string, i: number) =>
    PRONOME_SOLTO.has(letras(palavra)) ||
    (DEMONSTRATIVO.has(letras(palavra)) && (i === lista.length - 1 || SOLTA_FIM.has(letras(lista[i + 1]))));
  const inicio = lista.findIndex((palavra, i) => !solto(palavra, i));
  return inicio < 0 ? [] : lista.slice(inicio);
}

/** "leite, pão e café": short things with an "e" before the last. */
function segueLista(lista: readonly string[], simples: readonly string[], inicio: number): boolean {
  let desde = inicio;
  for (let i = inicio; i < lista.length && i <= desde + 3; i++) {
    if (simples[i] === 'e' && !lista[i]!.startsWith('é')) return i > desde && i < lista.length - 1 && !acaba(simples, i);
    const outraFrase = acaba(simples, i) || OUTRA_FRASE.has(simples[i]!) || ehVerbo(simples, i) || ehInfinitivo(simples[i]!);
    if (outraFrase || /[.!?;]$/.test(lista[i]!)) return false;
    if (lista[i]!.endsWith(',')) desde = i + 1;
  }
  return false;
}

/** Whether another sentence begins at a word, given the letters of all. */
export function acaba(simples: readonly string[], i: number): boolean {
  const [esta = '', depois = '', alem = ''] = simples.slice(i, i + 3);
  if (esta === 'se') return !simples.slice(Math.max(0, i - 6), i).some((w) => CONFERIR.test(w)); // "ver com o RH se dá"
  if (esta === 'e')
    return (
      FECHA_TRECHO.has(depois) ||
      OUTRA_FRASE.has(depois) ||
      ehVerbo(simples, i + 1) ||
      simples.slice(i + 2, i + 5).some((w) => /^(?:pode|podem|vai|vao)$/.test(w)) || // "e a senhora pode buscar"
      (depois === 'a' && /^(?:gente|tarde|noite)$/.test(alem))
    );
  if (/^(?:ja vou|pode ser|que eu|sou eu|fi(?:que|ca) (?:tranquil|sossegad|de).*)$/.test(`${esta} ${depois}`)) return true;
  if (esta === 'pode' && /[aei]r$/.test(depois)) return true; // "levo dia 6 pode avisar o mecânico"
  return FECHA_TRECHO.has(esta) || esta === 'senao' || esta === 'vou' || esta === 'vamos';
}

/** Undoes what a fast keyboard does to words, and tells in which language a message is written. */
import { conjunto, maiuscula, semAcento } from '../palavras.ts';
import { formaDe } from '../verbos.ts';
import { ehRiso } from './listas.ts';
import { comAcento, dicionario, ehInfinitivo, type Idioma, infinitivosPerto, verbosPt } from './vocabulario.ts';

/** Words that only English writes; "me" counts, although Portuguese has it too. */
const SO_EN = conjunto(`
  the i i'm i'll i've i'd you you're your will would should could can't don't won't it it's is are was were be been have has had this that
  these those with for of and or but we we'll they he she his her my me our us what when where which who how please thanks thank just about
  from by on at if not get send let know sure okay tomorrow today tonight morning later soon`);

/** Words that only Portuguese writes. */
const SO_PT = conjunto(`
  de que o os não nao eu vou você voce vc vcs pra para com uma um se mas na em isso isto tá ta já ja também tambem te aí ai aqui então entao
  blz sim mais muito pode depois hoje amanhã amanha agora tudo fazer estou tô meu minha ele ela foi é e vai vamos tem tenho preciso mando
  passo vejo falo`);

/** Links and addresses stay as typed. */
const ENDERECO = /:\/\/|www\.|@/i;
/** "Mrs Potts" */
const NOME = /^\p{Lu}\p{Ll}/u;
const TRES_IGUAIS = /(\p{L})\1{2,}/gu;
const COMECO_DOBRADO = /^(\p{L})\1/iu;
/** Consonants that no word doubles; "rr" only at its end. */
const DOBRA_ERRADA = /([bcdfgjkpqtvxzwy])\1|rr$/gi;
const MAIS_LONGA = 40; // no word is longer

export const corrigirDigitacao = (texto: string, lingua: Idioma = 'pt'): string =>
  String(texto ?? '').replace(/\S+/g, (pedaco, lugar: number) =>
    ENDERECO.test(pedaco) || (lingua === 'en' && lugar > 0 && NOME.test(pedaco))
      ? pedaco
      : pedaco.replace(/\p{L}+/gu, (palavra) => corrigirPalavra(palavra, lingua === 'en' ? 'en' : 'pt')),
  );

function corrigirPalavra(palavra: string, lingua: Idioma): string {
  const sigla = palavra === palavra.toUpperCase();
  if (palavra.length < 3 || sigla || /kk/i.test(palavra) || ehRiso(palavra)) return palavra;
  const dupla = semComecoDobrado(palavra.replace(TRES_IGUAIS, '$1$1'));
  const simples = semComecoDobrado(palavra.replace(TRES_IGUAIS, '$1'));
  const lista = dicionario(lingua);
  if (!lista) return /[rs]{2}/i.test(dupla) ? dupla : simples;

  const conhecida = (w: string) =>
    w.length <= MAIS_LONGA && (lista.has(w.toLowerCase()) || (lingua === 'pt' && formaDe(verbosPt(), semAcento(w)) !== ''));
  if (conhecida(dupla)) return dupla;
  if (conhecida(simples)) return simples;
  if (dupla.length >= 5 && dupla.length <= MAIS_LONGA + 1) {
    const emendas = [...dupla.matchAll(DOBRA_ERRADA)]
      .map(({ index }) => dupla.slice(0, index + 1) + dupla.slice(index + 2))
      .filter(conhecida);
    if (emendas.length === 1) return emendas[0]!;
  }
  return dupla === palavra ? palavra : simples;
}

/** "Ttrocar" → "Trocar"; "aah" and "llama" may begin so. */
const semComecoDobrado = (palavra: string): string =>
  palavra.length < 4 ? palavra : palavra.replace(COMECO_DOBRADO, (par, letra) => (/[aeioul]/i.test(letra) ? par : letra));

/** The verb that opens a Portuguese task: "Envviar o boleto" → "Enviar o boleto", "Almocar" → "Almoçar". */
export function corrigirVerbo(tarefa: string): string {
  const [digitado = ''] = /^\p{L}+/u.exec(tarefa) ?? [];
  if (!digitado) return tarefa;
  let verbo = digitado.replace(TRES_IGUAIS, '$1').replace(COMECO_DOBRADO, (par, letra) => (/[aeiou]/i.test(letra) ? par : letra));
  const simples = semAcento(verbo);
  const lista = dicionario('pt');
  if (ehInfinitivo(`${simples}r`) && !/[aei]r$/.test(simples)) verbo = `${simples}r`; // "vou busca ela"
  const conhecido = lista?.has(verbo.toLowerCase()) || lista?.has(simples) || ehInfinitivo(simples) || comAcento(simples);
  if (!conhecido && /..[aei]r$/.test(simples) && simples.length >= 5) {
    const perto = infinitivosPerto(simples).filter((infinitivo) => umaLetra(infinitivo, simples));
    if (perto.length === 1) verbo = perto[0]!;
  }
  verbo = comAcento(verbo.toLowerCase()) ?? verbo;
  if (verbo === digitado) return tarefa;
  return (/^\p{Lu}/u.test(digitado) ? maiuscula(verbo) : verbo) + tarefa.slice(digitado.length);
}

/** One word is the other with one letter more, or with two neighbours exchanged: "evniar". */
function umaLetra(a: string, b: string): boolean {
  if (a.length === b.length) {
    const i = [...a].findIndex((letra, n) => letra !== b[n]);
    return i >= 0 && a.slice(0, i) + a[i + 1] + a[i] + a.slice(i + 2) === b;
  }
  const [curta, longa] = a.length < b.length ? [a, b] : [b, a];
  if (longa.length - curta.length !== 1) return false;
  let i = 0;
  while (i < curta.length && curta[i] === longa[i]) i++;
  return longa.slice(i + 1) === curta.slice(i);
}

/** An empty text when the words don't tell. */
export function linguaDaMensagem(texto: string): Idioma | '' {
  const lista =
    String(texto ?? '')
      .toLowerCase()
      .replace(/[’`]/g, "'")
      .match(/[\p{L}']+/gu) ?? [];
  const en = lista.filter((palavra) => SO_EN.has(palavra)).length;
  const pt = lista.filter((palavra) => SO_PT.has(palavra)).length;
  if (en >= 2 && en > pt * 2) return 'en';
  if (pt >= 1 && pt >= en) return 'pt';
  return en >= 1 && !pt && lista.length <= 4 ? 'en' : pelosDicionarios(lista);
}

/** "ill fix the gate sunday": whose model knows more of the words that the other lacks. */
function pelosDicionarios(lista: readonly string[]): Idioma | '' {
  const [en, pt] = [dicionario('en'), dicionario('pt')];
  if (!en || !pt) return '';
  const saldo = lista.reduce((soma, w) => soma + Number(en.has(w)) - Number(pt.has(w)), 0);
  return saldo > 0 ? 'en' : saldo < 0 ? 'pt' : '';
}

/** "groceries", "work" or "MERCADO:" on a line of its own, with things beneath, is a heading and no task. */
import { conjunto, palavras, semAcento } from '../palavras.ts';
import type { DumpSpan } from './marcas.ts';

export const AREAS = conjunto(`
  work home house school uni kids family personal admin health errands chores todo misc
  trabalho casa escola faculdade facul filhos familia pessoal saude geral tarefas afazeres`);
/** These are errands, too: "mercado" over "leite" is a heading, over "lavanderia" it is none. */
export const LOJAS = conjunto('groceries grocery shopping supermarket store mercado supermercado mercadinho compras feira');
const MANTIMENTO = new RegExp(
  `^(?:${palavras(`
    milk eggs? bread rice beans coffee tea sugar salt oil butter cheese ham yogh?urt bananas? apples? tomato potato onions? garlic meat chicken fish
    pasta flour cereal juice water beer wine snacks nappies diapers toilet soap detergent shampoo spinach
    leite ovos? pao arroz feijao cafe cha acucar sal oleo azeite manteiga queijo presunto iogurte banana maca tomate batata cebola alho carne frango
    peixe macarrao farinha suco agua cerveja vinho fralda papel sabao detergente sabonete shampoo racao fruta verdura legume`).join('|')})`,
);
/** Whatever stands beneath them, these are things to see to. */
const COMPROMISSOS = conjunto(`
  dentist doctor gp vet physio therapy haircut gym bank pharmacy chemist mot passport laundry rent
  dentista medico veterinario fisio terapia academia banco farmacia cabeleireiro manicure correio lavanderia aluguel ipva iptu cnh rg cpf das inss`);
const LINHA = /^(#{1,3} *)?(\p{L}[\p{L}. &'’/-]*?) *(:)?$/u;
const MARCADOR = /^(?:[-*•·]|\d{1,2}[.)]|\[ ?\])\s/;

export function ehCabecalho(texto: string, t: DumpSpan, infinitivo: (palavra: string) => boolean): boolean {
  const fim = texto.indexOf('\n', t.fim);
  const inicio = texto.lastIndexOf('\n', t.ini - 1) + 1;
  const linha = texto.slice(inicio, Math.max(inicio, fim));
  const [, cerquilha, nome = '', doisPontos] = LINHA.exec(linha.trim()) ?? [];
  const abaixo = texto.slice(fim + 1).replace(/^(?:[^\S\n]*\n)+/, '');
  const ditas = semAcento(nome).split(' ');
  if (!nome || !abaixo.trim() || ditas.length > 4) return false;
  const verbo = (dita: string) => dita.includes(' ') && infinitivo(dita.split(' ', 1)[0]!);
  if (AREAS.has(ditas[0]!) && ditas.length === 1) return true;
  if (verbo(nome)) return false;
  if (!COMPROMISSOS.has(ditas[0]!) && porMaiusculas(texto, linha.trim(), verbo)) return true;
  if (ditas.length > 3) return false;
  if (cerquilha || doisPontos) return true;
  const lista = abaixo.split(/\n\s*\n/, 1)[0]!.split('\n');
  if (semMarcador(texto, (dita) => infinitivo(dita.split(' ', 1)[0]!)).includes(linha.trim())) return true;
  if (recuo(lista[0]!) > recuo(linha) && !MARCADOR.test(linha.trim())) return true;
  const abreBloco = !texto.slice(0, inicio).trim() || /\n\s*\n$/.test(texto.slice(0, inicio));
  if (abreBloco && lista.every((dita) => MARCADOR.test(dita.trim()))) return true;
  return LOJAS.has(ditas[0]!) && ditas.length === 1 && MANTIMENTO.test(semAcento(lista[0]!.trim()));
}

/** "Church", "- banners", "- choir", "Me", "- passport": the lines without a mark, where there are several and one begins the text. */
function semMarcador(texto: string, verbo: (dita: string) => boolean): string[] {
  const linhas = texto
    .split('\n')
    .map((dita) => dita.trim())
    .filter(Boolean);
  const marcada = (dita = '') => MARCADOR.test(dita);
  const soltas = linhas.filter((dita) => !marcada(dita));
  const abremLista = linhas.every((dita, i) => marcada(dita) || marcada(linhas[i + 1]));
  return soltas.length > 1 && !marcada(linhas[0]) && abremLista && !soltas.some(verbo) ? soltas : [];
}

const recuo = (linha: string): number => linha.length - linha.trimStart().length;

/** "DAD", two things, "MUM", two more: where capitals set the first line of every group apart, these lines are headings. */
function porMaiusculas(texto: string, linha: string, verbo: (dita: string) => boolean): boolean {
  const blocos = texto
    .trim()
    .split(/\n\s*\n/)
    .map((bloco) => bloco.split('\n').map((dita) => dita.trim()));
  const temNome = ([primeira = '', ...resto]: string[]) =>
    NOME.test(primeira) && !verbo(primeira) && resto.length > 0 && !resto.some((dita) => NOME.test(dita));
  if (blocos.length > 1 && blocos.every(temNome)) return blocos.some(([primeira]) => primeira === linha);
  const linhas = blocos.flat();
  const gritadas = linhas.filter((dita) => GRITADA.test(dita));
  const nomes = gritadas.length > 1 ? gritadas : linhas.filter((dita) => UMA_PALAVRA.test(dita));
  const miudas = linhas.filter((dita) => !/^\p{Lu}/u.test(dita));
  const destacam = nomes === gritadas || miudas.length > (linhas.length - nomes.length) / 2; // "Laundry" over "Call mum" is a task
  const lugares = nomes.map((dita) => linhas.indexOf(dita));
  const agrupam = lugares[0] === 0 && lugares.every((lugar, i) => !i || lugar - lugares[i - 1]! >= MENOR_GRUPO);
  return nomes.length > 1 && nomes.includes(linha) && !nomes.some(verbo) && destacam && agrupam && lugares.at(-1)! < linhas.length - 1;
}
const MENOR_GRUPO = 3; // lines, with the heading; the last one may be shorter
const NOME = /^\p{Lu}[\p{L}.&'’/-]*(?: [\p{L}.&'’/-]+){0,3}$/u;
const GRITADA = /^\p{Lu}{2}[\p{Lu} &/-]*$/u;
const UMA_PALAVRA = /^\p{Lu}\p{Ll}+$/u;

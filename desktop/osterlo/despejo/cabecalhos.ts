/** "groceries", "work" or "MERCADO:" on a line of its own, with things beneath, is a heading and no task. */
import { conjunto, palavras, semAcento } from '../palavras.ts';
import type { DumpSpan } from './marcas.ts';

const AREAS = conjunto(`
  work home house school uni kids family personal admin health errands chores todo misc
  trabalho casa escola faculdade facul filhos familia pessoal saude geral tarefas afazeres`);
/** These are errands, too: "mercado" over "leite" is a heading, over "lavanderia" it is none. */
const LOJAS = conjunto('groceries grocery shopping supermarket store mercado supermercado mercadinho compras feira');
const MANTIMENTO = new RegExp(
  `^(?:${palavras(`
    milk eggs? bread rice beans coffee tea sugar salt oil butter cheese ham yogh?urt bananas? apples? tomato potato onions? garlic meat chicken fish
    pasta flour cereal juice water beer wine snacks nappies diapers toilet soap detergent shampoo spinach
    leite ovos? pao arroz feijao cafe cha acucar sal oleo azeite manteiga queijo presunto iogurte banana maca tomate batata cebola alho carne frango
    peixe macarrao farinha suco agua cerveja vinho fralda papel sabao detergente sabonete shampoo racao fruta verdura legume`).join('|')})`,
);
const LINHA = /^(#{1,3} *)?(\p{L}[\p{L} &'’/-]*?) *(:)?$/u;
const MARCADOR = /^(?:[-*•·]|\d{1,2}[.)]|\[ ?\])\s/;

export function ehCabecalho(texto: string, t: DumpSpan, infinitivo: (palavra: string) => boolean): boolean {
  const fim = texto.indexOf('\n', t.fim);
  const inicio = texto.lastIndexOf('\n', t.ini - 1) + 1;
  const [, cerquilha, nome = '', doisPontos] = (fim > 0 && LINHA.exec(texto.slice(inicio, fim).trim())) || [];
  const abaixo = texto.slice(fim + 1).trimStart();
  const ditas = semAcento(nome).split(' ');
  if (!nome || !abaixo || ditas.length > 3) return false;
  const verbo = (linha: string) => linha.includes(' ') && infinitivo(linha.split(' ', 1)[0]!);
  if (AREAS.has(ditas[0]!) && ditas.length === 1) return true;
  if (cerquilha || doisPontos) return !verbo(nome);
  const lista = abaixo.split(/\n\s*\n/, 1)[0]!.split('\n');
  const abreBloco = !texto.slice(0, inicio).trim() || /\n\s*\n$/.test(texto.slice(0, inicio));
  if (abreBloco && lista.every((linha) => MARCADOR.test(linha.trim()))) return !verbo(nome);
  return LOJAS.has(ditas[0]!) && ditas.length === 1 && MANTIMENTO.test(semAcento(lista[0]!.trim()));
}

/** Takes out of a task what isn't part of it: the name the person is called by, laughter, fillers, spoken tics. */
import { aparar, conjunto, escapar, letras, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito } from './conversa.ts';
import { dentroDe, ehRiso, OBJETO_VAZIO, SOLTA_FIM, semFim, semPrazo } from './listas.ts';

const SAUDACAO =
  /^(?:oi|olá|ola|opa|bom\s+dia|boa\s+tarde|boa\s+noite|e\s+aí|e\s+ai|eai|fala|salve|hey|hi|hello|dear|prezad[oa]|car[oa])[,!]?\s+/i;
const NUNCA_NOME = conjunto('Oi Opa Ok Blz Sim Não Nao Bom Boa Hey Hi Hello Yes No Sure Thanks Obrigado Obrigada');
/** The person's own openings: "Claro, Iara!" */
const NUNCA_NOME_NA_MENSAGEM = new Set([...NUNCA_NOME, ...conjunto('Eu Fechado Beleza Claro')]);
const CHAMADO = "\\p{Lu}[\\p{L}'’-]+";
const NO_INICIO = new RegExp(`^(${CHAMADO}(?:\\s+${CHAMADO})?)\\s*(?:[,!:]|(?=eu |i['’]ll ))`, 'u');
const NO_FIM = new RegExp(`,\\s*(${CHAMADO})$`, 'u');
const MULETA_FIM = conjunto('ne tipo ai hein viu sabe entendeu pronto ok blz kk');
const SEM_O_RESTO = new Set([...SOLTA_FIM, ...conjunto('sobre num numa ate')]);

/** What the others call the person: "Bom dia Teresa, consegue revisar o texto?" */
export const vocativos = (linhas: Conversa): Set<string> =>
  new Set(contextoParaModelo(linhas).flatMap((linha) => chamados(dito(linha), NUNCA_NOME)));
/** What the person calls the other side. */
export const vocativosDaMensagem = (mensagem: string): Set<string> => new Set(chamados(mensagem, NUNCA_NOME_NA_MENSAGEM));

function chamados(texto: string, nunca: ReadonlySet<string>): string[] {
  const fala = texto.trim().replace(SAUDACAO, '');
  return [NO_INICIO.exec(fala)?.[1], NO_FIM.exec(aparar(fala, /\s/, /[\s?!.]/))?.[1]].filter(
    (nome) => nome !== undefined && !nunca.has(nome),
  ) as string[];
}

export function semVocativo(tarefa: string, nomes: Iterable<string>): string {
  let t = tarefa;
  for (const nome of nomes) {
    const inteiro = `${escapar(nome)}(?!\\p{L})`;
    t = t
      .replace(
        new RegExp(`(?<!\\s)\\s+(?:para|pra|pro|com|to|for|with)\\s+(?:[oa]\\s+)?${inteiro}((?:\\s+[\\p{L}\\p{N}]+)*)`, 'iu'),
        (_, depois: string) => depois.replace(/^(?:\s+\p{Lu}\p{L}*)+/u, ''), // "Renata RH", as the chat is called
      )
      .replace(new RegExp(`^(\\p{L}+)\\s+${inteiro}\\s*`, 'u'), '$1 ');
  }
  return t.replace(/\s{2,}/g, ' ').trim();
}

/** "Pagar sim para Elisa (haha)" → "Pagar para Elisa" */
export function limparTarefa(tarefa: string, nomes: Iterable<string>): string {
  const inteira = semVocativo(tarefa, nomes) || tarefa;
  const { texto, prazo } = semPrazo(inteira);
  const [verbo = '', ...resto] = separar(texto);
  const dentro = separar(dentroDe(prazo));
  const ri = dentro.length > 0 && dentro.every(ehRiso);
  const fica = resto.findIndex((palavra) => !OBJETO_VAZIO.has(letras(palavra)));
  const vazias = fica < 0 ? resto.length : fica;
  const limpo = vazias ? [verbo, ...resto.slice(vazias)].join(' ') : texto;
  return ri ? limpo : limpo + prazo;
}

/** "Revisar o texto né (sexta)" → "Revisar o texto (sexta)", "Mandar a nota pra" → "Mandar a nota" */
export function semMuletaNoFim(tarefa: string): string {
  const { texto, prazo } = semPrazo(tarefa);
  return semFim(separar(texto), (palavra) => MULETA_FIM.has(letras(palavra)) || SEM_O_RESTO.has(letras(palavra)), 1).join(' ') + prazo;
}

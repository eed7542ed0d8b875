/** Repairs a Portuguese task from the words that the message itself has after the verb. */
import { conjunto, letras, letrasEDigitos, maiuscula, pares, semAcento, separar } from '../palavras.ts';
import { acharPrazo } from '../portugues/prazos.ts';
import { formaDe } from '../verbos.ts';
import type { ModelReading } from './leitura.ts';
import { dentroDe, ENCHE_FIM, ehRiso, JA_TEM_PESSOA, NOMES_COMO_VERBOS, PESSOA_FIM, SOLTA_FIM, semFim, semPrazo } from './listas.ts';
import { dicionario, ehInfinitivo, ehVerbo, verbosPt } from './vocabulario.ts';

const FECHA_TRECHO = conjunto('se mas pq porque caso quando pois enquanto');
/** After "e", these begin another sentence. */
const OUTRA_FRASE = conjunto(`
  amanha hoje depois dps sabado domingo segunda terca quarta quinta sexta eu te t ja ai la vou vamos bora eles elas ele ela voces vcs voce vc retorno`);
/** "confere se o pix caiu": there "se" is part of the thing. */
const CONFERIR = /^(?:chec|confer|confir|verific|vej|sab|pergunt|test|olh|(?:ver|vi|sei)$)/;
const PRONOME_SOLTO = conjunto('isso isto aquilo nisso disso naquilo daquilo ele ela eles elas');
const DEMONSTRATIVO = conjunto('esse essa este esta esses essas estes estas');
const PARA = conjunto('pra para pro');
const VOCE = conjunto('voce vc vcs ti voces');
const PREP = conjunto('em pra para com');
const MAIS_PALAVRAS = 9;
/** "dar uma olhada no texto" is "olhar o texto". */
const SEM_EM = pares('no:o na:a nos:os nas:as nisso:isso nele:ele nela:ela');

/** "vou", "deixa eu só" and then the verb, on the message without accents; "por" is a verb only right after such a sign. */
const PROMETE = 'vou|vamos|deixa eu|deixa que eu|deixa|posso|consigo|preciso';
const MARCA_COMPROMISSO = new RegExp(
  [
    `(?:^|[\\s,])(?:${PROMETE}|eu|ja|te|lhe)\\s+(?:(?:entao|mesmo|\\S{1,4})\\s+){0,2}`,
    `(?!(?:${[...NOMES_COMO_VERBOS].join('|')})\\b)([a-z]*[aei]r|[a-z]+por|(?<=(?:${PROMETE})\\s+)por)\\b`,
  ].join(''),
);
const DAQUI = /(?<!\p{L})daqui\s+a\s+(?:pouco|pouquinho|\d+\s*(?:min|minutos?|h|horas?)|uma\s+hora|meia\s+hora)(?!\p{L})/iu;
const VERBO_DO_LUGAR =
  /(?<!\p{L})(?:passar|passo|passa|ir|vou|vamos|dar\s+uma\s+passada)\s+(n[oa]s?|pel[oa]s?|em)\s+((?:[^\s,.;!?]+\s+){1,3}?)(\p{L}*[aei]r)(?!\p{L})/iu;

/** "Levar a moto" from "levo a moto no mecânico" → "Levar a moto no mecânico" */
export function completarPelaFrase<T extends ModelReading | undefined>(lida: T, mensagem: string): T {
  if (!lida || lida.lingua === 'en') return lida;
  const inteira = prazoInteiro(lida, mensagem);
  const { texto, prazo } = semPrazo(inteira.tarefa ?? '');
  const pessoa = PESSOA_FIM.exec(texto.trim())?.[0] ?? '';
  let [verbo = '', ...doModelo] = separar(texto.trim().slice(0, pessoa ? -pessoa.length : undefined));
  const temTarefa = inteira.promessa && verbo !== '';
  if (!temTarefa) {
    verbo = (inteira.confianca >= 0.9 && MARCA_COMPROMISSO.exec(semAcento(mensagem))?.[1]) || '';
    doModelo = [];
  }
  const meio = verbo && escolherMeio(doModelo, restoDaFrase(mensagem, verbo, dentroDe(prazo)), pessoa);
  if (!meio) return inteira;
  const quem = semAcento(separar(pessoa).at(-1));
  const jaDiz = JA_TEM_PESSOA.test(` ${meio.join(' ')}`) || (quem && meio.some((palavra) => semAcento(palavra) === quem));
  const [coisa, quando] = prazo ? [meio.join(' '), dentroDe(prazo)] : comPrazoNoFim(meio.join(' '));
  const tarefa = `${maiuscula(semAcento(verbo))} ${coisa}${jaDiz ? '' : pessoa}${quando && ` (${quando})`}`;
  return { ...inteira, promessa: true, tarefa, pelaFrase: true };
}

/** The words between the verb and the person, when the message has better ones than the model marked. */
function escolherMeio(doModelo: string[], daMensagem: string[], pessoa: string): string[] | null {
  if (daMensagem.length <= doModelo.length) return null;
  if (doModelo.length <= 1) return daMensagem;
  const repete = (lista: string[]) => doModelo.every((palavra, i) => letrasEDigitos(palavra) === letrasEDigitos(lista[i]));
  const [primeira = '', ...resto] = daMensagem;
  if (PREP.has(semAcento(primeira)) && !PREP.has(semAcento(doModelo[0])) && repete(resto)) return [primeira, ...doModelo];
  if (!repete(daMensagem)) return null;
  const daPessoa = separar(semAcento(pessoa));
  const soPessoa = daMensagem.slice(doModelo.length).every((w) => SOLTA_FIM.has(semAcento(w)) || daPessoa.includes(semAcento(w)));
  return pessoa && soPessoa ? null : daMensagem;
}

/** "o recibo e a nota amanhã", where the model marked no deadline; "a reunião de sexta" has none. */
function comPrazoNoFim(texto: string): [coisa: string, quando: string] {
  const { ini, fim } = acharPrazo(texto) ?? { ini: 0, fim: 0 };
  const coisa = texto.slice(0, ini).trimEnd();
  return coisa && fim === texto.length && !/\sd[eao]s?$/i.test(coisa) ? [coisa, texto.slice(ini)] : [texto, ''];
}

/** "Ligar (daqui)" → "Ligar (daqui a 10 min)" */
function prazoInteiro<T extends ModelReading>(lida: T, mensagem: string): T {
  const { texto, prazo } = semPrazo(lida.tarefa ?? '');
  const inteiro = /^daqui(?:\s+a)?$/i.test(dentroDe(prazo).trim()) && DAQUI.exec(mensagem)?.[0];
  return inteiro ? { ...lida, tarefa: `${texto} (${inteiro})` } : lida;
}

/** What the message says after a verb, without the deadline, the other side and what only fills. */
function restoDaFrase(mensagem: string, verbo: string, prazo: string): string[] {
  const ditas = trechoDoVerbo(mensagem, verbo).filter((palavra) => !ehRiso(palavra));
  const uteis = semFim(tirarPrazo(ditas, prazo), (palavra) => ENCHE_FIM.has(letras(palavra)) || SOLTA_FIM.has(semAcento(palavra)));
  const semVoce = uteis.filter((palavra, i) => {
    const [antes, esta, depois] = [uteis[i - 1], palavra, uteis[i + 1]].map(semAcento);
    return esta !== 'contigo' && !(PARA.has(esta!) && VOCE.has(depois!)) && !(PARA.has(antes!) && VOCE.has(esta!));
  });
  const resto = semPronomeNaFrente(semVoce);
  return (resto.length ? resto : semVoce).map((palavra, i, todas) => (i === todas.length - 1 ? palavra.replace(/,$/, '') : palavra));
}

/** "essa pra Dalva" → "pra Dalva"; "essa planilha" stays. */
export function semPronomeNaFrente(lista: readonly string[]): string[] {
  const solto = (palavra: string, i: number) =>
    PRONOME_SOLTO.has(letras(palavra)) ||
    (DEMONSTRATIVO.has(letras(palavra)) && (i === lista.length - 1 || SOLTA_FIM.has(letras(lista[i + 1]))));
  const inicio = lista.findIndex((palavra, i) => !solto(palavra, i));
  return inicio < 0 ? [] : lista.slice(inicio);
}

function trechoDoVerbo(mensagem: string, verbo: string): string[] {
  const inteiro = semAcento(verbo);
  const raiz = inteiro.length >= 5 ? inteiro.slice(0, -2) : '';
  const lista = separar(mensagem);
  const simples = lista.map(letras);
  const comecaAssim = simples.findIndex((w) => w === inteiro || (raiz && w.startsWith(raiz)));
  const lugar = comecaAssim < 0 ? simples.findIndex((w) => formaDe(verbosPt(), w) === inteiro) : comecaAssim; // "peço"
  if (lugar < 0 || /[,.;!?]$/.test(lista[lugar]!)) return [];
  const tomadas: string[] = [];
  let desde = lugar;
  for (let i = lugar + 1; i < lista.length && i <= desde + MAIS_PALAVRAS; i++) {
    if (/^[.!?;]/.test(lista[i]!) || acaba(simples, i)) break;
    const [palavra = ''] = lista[i]!.split(/[.!?;,/\\]+$/, 1);
    const segue = lista[i]!.endsWith(',') && (lista[lugar]!.endsWith(':') || segueLista(lista, simples, i + 1));
    if (palavra) tomadas.push(segue ? `${palavra},` : palavra);
    if (segue) desde = i;
    else if (/[.!?;,]$/.test(lista[i]!)) break;
  }
  const [primeira = '', ...resto] = tomadas;
  const artigo = simples[lugar - 1] === 'uma' && inteiro !== 'passar' && SEM_EM.get(letras(primeira));
  return artigo ? [artigo, ...resto] : tomadas;
}

/** "leite, pão e café": short things with an "e" before the last. */
export function segueLista(lista: readonly string[], simples: readonly string[], inicio: number): boolean {
  let desde = inicio;
  for (let i = inicio; i < lista.length && i <= desde + 3; i++) {
    if (simples[i] === 'e') return i > desde && i < lista.length - 1 && !acaba(simples, i);
    const outraFrase = acaba(simples, i) || OUTRA_FRASE.has(simples[i]!) || ehVerbo(simples, i) || ehInfinitivo(simples[i]!);
    if (outraFrase || /[.!?;]$/.test(lista[i]!)) return false;
    if (lista[i]!.endsWith(',')) desde = i + 1;
  }
  return false;
}

/** Whether another sentence begins at a word, given the letters of all. */
function acaba(simples: readonly string[], i: number): boolean {
  const [antes = '', esta = '', depois = '', alem = ''] = simples.slice(i - 1, i + 3);
  if (esta === 'se') return !CONFERIR.test(antes);
  if (esta === 'e')
    return (
      FECHA_TRECHO.has(depois) ||
      OUTRA_FRASE.has(depois) ||
      ehVerbo(simples, i + 1) ||
      (depois === 'a' && /^(?:gente|tarde|noite)$/.test(alem))
    );
  if (/^(?:ja vou|pode ser|que eu|sou eu|fi(?:que|ca) (?:tranquil|sossegad|de).*)$/.test(`${esta} ${depois}`)) return true;
  return FECHA_TRECHO.has(esta) || esta === 'senao' || esta === 'vou' || esta === 'vamos';
}

/** Also takes a deadline that the words only begin: "até o" of "até o fim do dia". */
function tirarPrazo(lista: string[], prazo: string): string[] {
  const dito = separar(prazo).map(letrasEDigitos).filter(Boolean);
  const simples = lista.map(letrasEDigitos);
  const igual = (de: number, ate: number) => simples.slice(de, ate).every((w, i) => w === dito[i]);
  if (!dito.length) return lista;
  for (let i = 0; i + dito.length <= lista.length; i++) {
    const depois = i + dito.length;
    const segue = /[aei]r$/.test(simples[depois] ?? ''); // "antes da festa começar"
    if (igual(i, depois)) return segue ? lista.slice(0, i) : lista.toSpliced(i, dito.length);
  }
  for (let i = Math.max(1, lista.length - dito.length); i < lista.length; i++) if (igual(i, lista.length)) return lista.slice(0, i);
  return lista;
}

/** "Ir na padaria" from "vou na padaria buscar o bolo" → "Buscar o bolo na padaria" */
export function verboDepoisDoLugar<T extends ModelReading | undefined>(lida: T, mensagem: string): T {
  if (!lida?.promessa || lida.lingua === 'en' || !/^(?:passar|ir)(?!\S)/.test(semAcento(lida.tarefa))) return lida;
  const [, em = '', lugar = '', ida = ''] = VERBO_DO_LUGAR.exec(mensagem) ?? [];
  const verbo = semAcento(ida);
  const conhecido = ehInfinitivo(verbo) || dicionario('pt')?.has(ida.toLowerCase()) || dicionario('pt')?.has(verbo);
  if (!verbo || !conhecido || verbo === 'passar' || verbo === 'ir') return lida;
  const { prazo } = semPrazo(lida.tarefa);
  const coisa = restoDaFrase(mensagem, verbo, dentroDe(prazo));
  if (!coisa.length) return lida;
  return { ...lida, tarefa: [maiuscula(verbo), ...coisa, em, lugar.trim()].join(' ') + prazo, verboDoLugar: true };
}

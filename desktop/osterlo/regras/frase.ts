/** Repairs a Portuguese task from the words that the message itself has after the verb. */
import { conjunto, letras, letrasEDigitos, maiuscula, semAcento, separar } from '../palavras.ts';
import { acharPrazo } from '../portugues/prazos.ts';
import { semPronomeNaFrente, trechoDoVerbo } from './depois-do-verbo.ts';
import type { ModelReading } from './leitura.ts';
import { dentroDe, ENCHE_FIM, ehRiso, JA_TEM_PESSOA, NOMES_COMO_VERBOS, PESSOA_FIM, SOLTA_FIM, semFim, semPrazo } from './listas.ts';
import { dicionario, ehInfinitivo } from './vocabulario.ts';

const PARA = conjunto('pra para pro');
const VOCE = conjunto('voce vc vcs tu ti voces');
const PREP = conjunto('em pra para com');
/** "vou", "deixa eu só" and then the verb, on the message without accents; "por" is a verb only right after such a sign. */
const PROMETE = 'vou|vamos|deixa eu|deixa que eu|deixa|posso|consigo|preciso';
const MARCA_COMPROMISSO = new RegExp(
  [
    `(?:^|[\\s,])(?:${PROMETE}|eu|ja|te|lhe)\\s+(?:(?:entao|mesmo|\\S{1,4})\\s+){0,2}`,
    `(?!(?:${[...NOMES_COMO_VERBOS].join('|')})\\b)([a-z]*[aei]r|[a-z]+por|(?<=(?:${PROMETE})\\s+)por)\\b`,
  ].join(''),
);
/** Deadlines that are a clause of their own: they end where it does. */
const QUANDO_ACONTECER = /^(?:quando|assim que|logo que|depois que)(?!\p{L})/iu;
/** "assim que eu chegar em casa [eu olho]" */
const ATE_O_FIM = /^(?:(?!\s(?:e|mas|aí|pode ser)\s|(?<!assim|logo|depois)\sque eu\s|(?<!que|quando)\seu\s)[^.,;!?()\n]){1,60}/iu;
const DAQUI = /(?<!\p{L})daqui\s+a\s+(?:pouco|pouquinho|\d+\s*(?:min|minutos?|h|horas?)|uma\s+hora|meia\s+hora)(?!\p{L})/iu;

/** "pedir pro Leandro trocar a fechadura", "avisar a Bia que o ensaio mudou": what is said belongs to it. */
const DIZER = /^(?:pedir|avisar|lembrar|falar|dizer)$/i;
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
  const diz = DIZER.test(verbo) ? restoDaFrase(mensagem, verbo, dentroDe(prazo)) : [];
  if (
    temTarefa &&
    diz.slice(1).some((w, i, todas) => (i > 0 || i < todas.length - 1) && (semAcento(w) === 'que' || /^\p{Ll}{2,}[aei]r$/u.test(w)))
  ) {
    return { ...inteira, tarefa: `${verbo} ${diz.join(' ')}${prazo}`, pelaFrase: true };
  }
  const meio = verbo && escolherMeio(doModelo, restoDaFrase(mensagem, verbo, dentroDe(prazo)), pessoa);
  if (!meio) return inteira;
  const quem = semAcento(separar(pessoa).at(-1));
  const jaDiz = JA_TEM_PESSOA.test(` ${meio.join(' ')}`) || (quem && meio.some((palavra) => semAcento(palavra) === quem));
  const [coisa, quando] = prazo ? [meio.join(' '), dentroDe(prazo)] : comPrazoNoFim(meio.join(' '));
  const tarefa = `${maiuscula(semAcento(verbo))} ${coisa}${jaDiz ? '' : pessoa}${quando && ` (${quando})`}`;
  return { ...inteira, promessa: true, tarefa, pelaFrase: true };
}

/** "ligo pra ela": somebody that only the conversation names. */
export const ELE = /(?<!\p{L})((?:para|pra|com|a) )?el[ae]s?(?!\p{L})/iu;

/** "ligo pro síndico", "passo no correio": whom or where says enough, whatever was talked about before. */
export function dizComQuem(lida: ModelReading, mensagem: string): boolean {
  const { texto, prazo } = semPrazo(lida.tarefa ?? '');
  const [verbo = ''] = separar(texto);
  return lida.lingua !== 'en' && FALAR_OU_IR.test(verbo) && QUEM_OU_ONDE.test(restoDaFrase(mensagem, verbo, dentroDe(prazo)).join(' '));
}
const FALAR_OU_IR = /^(?:ligar|telefonar|falar|conversar|visitar|encontrar|avisar|chamar|passar|ir)$/i;
const QUEM_OU_ONDE = /^(?:pr[ao]s?|para|com|n[oa]s?|[oa]s?|ao|à|minha|meu) (?!el[ae]s?(?!\p{L}))\p{L}{2}/iu;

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

/** "Ligar (daqui)" → "Ligar (daqui a 10 min)", "Avisar (quando estiver)" → "Avisar (quando estiver pronta)" */
function prazoInteiro<T extends ModelReading>(lida: T, mensagem: string): T {
  const { texto, prazo } = semPrazo(lida.tarefa ?? '');
  const dito = dentroDe(prazo).trim();
  const achado = dito ? mensagem.indexOf(dito) : -1;
  const lugar = QUANDO_ACONTECER.test(mensagem.slice(achado)) ? achado : -1;
  const [clausula = ''] = lugar < 0 ? [] : (ATE_O_FIM.exec(mensagem.slice(lugar)) ?? []);
  const inteiro = /^daqui(?:\s+a)?$/i.test(dito) ? DAQUI.exec(mensagem)?.[0] : clausula.trim();
  return inteiro ? { ...lida, tarefa: `${texto} (${inteiro})` } : lida;
}

/** "ligo sim mãe", but "ligo pra mãe" */
const CHAMADA = conjunto(
  'mae pai vo tia tio filho filha amor mano mana amiga amigo patrao chefe doutor doutora comadre compadre primo prima po',
);
const DE_ALGUEM = /^(?:[oa]s?|d[aeo]|n[ao]|pr[ao]|para|com|meu|minha|seu|sua|teu|tua|e)$/;
/** Without the fillers at the end, and without whom the person talks to. */
function semChamar(ditas: readonly string[]): string[] {
  const lista = semFim(ditas, (palavra) => ENCHE_FIM.has(letras(palavra)) || SOLTA_FIM.has(semAcento(palavra)));
  const chama = CHAMADA.has(letras(lista.at(-1))) && !DE_ALGUEM.test(letras(lista.at(-2)) || 'e');
  return chama ? semChamar(lista.slice(0, -1)) : lista;
}

const SEM_FALTA = /,? sem falta(?!\p{L})/iu;
/** What the message says after a verb, without the deadline, the other side and what only fills. */
function restoDaFrase(mensagem: string, verbo: string, prazo: string): string[] {
  const ditas = trechoDoVerbo(mensagem.replace(SEM_FALTA, ''), verbo).filter(
    (palavra) => !ehRiso(palavra) && letrasEDigitos(palavra) !== '',
  );
  const uteis = semChamar(tirarPrazo(ditas, prazo));
  const semVoce = uteis.filter((palavra, i) => {
    const [antes, esta, depois, alem] = [uteis[i - 1], palavra, uteis[i + 1], uteis[i + 2]].map(semAcento);
    const fazer = /[aei]r$/; // "levo o vestido pra vc provar"
    const paraVoce = (para = '', voce = '', verbo = '') => PARA.has(para) && VOCE.has(voce) && !fazer.test(verbo);
    return esta !== 'contigo' && !paraVoce(esta, depois, alem) && !paraVoce(antes, esta, depois);
  });
  const resto = semPronomeNaFrente(semVoce);
  return (resto.length ? resto : semVoce).map((palavra, i, todas) => (i === todas.length - 1 ? palavra.replace(/,$/, '') : palavra));
}

/** Also takes a deadline that the words only begin: "até o" of "até o fim do dia". */
function tirarPrazo(lista: string[], prazo: string): string[] {
  const dito = separar(prazo).map(letrasEDigitos).filter(Boolean);
  const simples = lista.map(letrasEDigitos);
  const igual = (de: number, ate: number) => simples.slice(de, ate).every((w, i) => w === dito[i]);
  if (!dito.length) return lista;
  for (let i = 0; i + dito.length <= lista.length; i++) {
    const depois = i + dito.length;
    const segue = /[aei]r$|^(?:eu|vc|voce|tu|el[ae]s?)$/.test(simples[depois] ?? ''); // "antes da festa começar", "hoje vc descansa"
    if (igual(i, depois)) return segue ? lista.slice(0, i) : lista.toSpliced(i, dito.length);
  }
  for (let i = Math.max(1, lista.length - dito.length); i < lista.length; i++) if (igual(i, lista.length)) return lista.slice(0, i);
  return lista;
}

const VERBO_DO_LUGAR =
  /(?<!\p{L})(?:passar|passo|passa|ir|vou|vamos|dar\s+uma\s+passada)\s+(n[oa]s?|pel[oa]s?|em)\s+((?:[^\s,.;!?]+\s+){1,3}?)(\p{L}*[aei]r)(?!\p{L})/iu;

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

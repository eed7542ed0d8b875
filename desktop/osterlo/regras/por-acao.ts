/** "I'll strip the beds and after lunch I'll take the bins out": the model marks two deeds, so each is read on its own. */

import { acharQuandos as quandosEn } from '../ingles/prazos.ts';
import { conjunto, DEPOIS, escapar, letras, palavra, semAcento, separar } from '../palavras.ts';
import { acharQuandos as quandosPt } from '../portugues/prazos.ts';
import { ehTarefa, type PartReading, partesPt, textoDe } from './leitura.ts';
import { dentroDe, IR, semPrazo, VOU_AI } from './listas.ts';
import { soVai } from './partes-en.ts';
import { ehVerbo } from './vocabulario.ts';

/** What may part two deeds. */
const LIGA = new RegExp(`[,;]\\s+(?:(?:and|e|then|aí)\\s+)?|(?<!\\s)\\s+(?:and then|and|n|&|then|thn|e|aí|depois)${DEPOIS}\\s*`, 'giu');
/** How the first one was promised; the second is promised alike. */
const PROMETE = palavra(
  "i['’]?ll|il|i will|we['’]ll|we will|i['’]?m (?:going to|gonna)|gonna|gna|going to|let me|lemme|i can|wil|will|vou|vo|vamos|posso|consigo",
);
/** To tell how it went is no deed of its own. */
const SO_AVISA = palavra(
  '(?:let|tell|update|text|ping) (?:you|u)|(?:get|come|revert) back|te (?:aviso|falo|digo|retorno|conto)|(?:aviso|falo|retorno)(?: (?:aqui|voce|vc))?',
  '',
);
const APONTA = conjunto('it them that this these those you u me up out off down back ele ela isso te voce vc');

/** Done to somebody, not to the thing before. */
const FALA = /^(?:call|ring|phone|text|message|tell|ask|lig(?:o|ar)|fal(?:o|ar)|avis(?:o|ar))$/i;
const ELE = palavra('it|them|ele|ela|eles|elas');
const PRA_ELE = palavra('(?:pra|para|com) (?:ele|ela)s?');
const LIGA_NO_FIM = new RegExp(`(?:${LIGA.source})$`, 'iu');

/** A marked deed and its part of the sentence. */
interface Feito {
  acao: string;
  texto: string;
  ini: number; // where the part begins
  depois: string; // what the part says after the deed
}

/** The parts, as they are read; none when the sentence is about one deed. */
export function porAcao(lida: PartReading, frase: string): string[] {
  const feitos = acharFeitos((lida.partes?.acao ?? []).map(textoDe), frase);
  if (lida.lingua === 'en' && feitos.slice(0, -1).some((feito) => soVai(feito.texto))) return [];
  if (feitos.length === 1) return cadaUmaNaSuaHora(feitos[0]!, frase, lida.lingua === 'en');
  const partes = feitos.map((feito, n) => (n ? seguinte(feito, feitos[n - 1]!, lida, frase) : temCoisa(feito) ? feito.texto : ''));
  return partes.length > 1 && partes.every(Boolean) ? partes : [];
}

/** "pego o bolo às 4 e as crianças às 5": one deed, done to each thing at its hour. */
function cadaUmaNaSuaHora({ ini, texto, depois }: Feito, frase: string, ingles: boolean): string[] {
  if (!E_OUTRA.test(depois)) return [];
  const desde = ini + texto.length - depois.length;
  const quandos = (ingles ? quandosEn : quandosPt)(frase);
  const [uma, outra] = quandos.filter((quando) => quando.ini >= desde);
  if (!uma || !outra) return [];
  const entre = frase.slice(uma.fim, outra.ini);
  const e = E_OUTRA.exec(entre);
  const ditas = separar(entre).map(letras);
  const outroFaz = ditas.length > 3 && (ehVerbo(ditas, ditas.length - 1) || /[aei]r$/.test(ditas.at(-1)!)); // "e o rapaz pega amanhã"
  if (e?.index !== 0 || ditas.length > 6 || outroFaz) return [];
  return [frase.slice(0, uma.fim), frase.slice(0, desde + 1) + entre.slice(e[0].length) + frase.slice(outra.ini)];
}
const ARTIGO = '(?:the|an?|my|your|our|his|her|[oa]s?|uma?|meus?|minhas?)\\s';
const E_OUTRA = new RegExp(`(?:,|\\s+(?:and|e))\\s+(?=${ARTIGO})`, 'iu');

function acharFeitos(acoes: readonly string[], frase: string): Feito[] {
  const cortes: { acao: string; ini: number; fim: number }[] = [];
  let desde = 0;
  for (const acao of acoes) {
    const lugar = frase.slice(desde).search(palavra(escapar(acao), '')); // no "get" in "Target"
    if (lugar < 0) continue;
    const liga = cortes.length ? [...frase.slice(desde, desde + lugar).matchAll(LIGA)].at(-1) : undefined;
    const fim = desde + lugar + acao.length;
    if (liga || !cortes.length) cortes.push({ acao, ini: liga ? desde + liga.index + liga[0].length : 0, fim });
    desde = fim;
  }
  return cortes.map(({ acao, ini, fim }, n) => {
    const ate = cortes[n + 1]?.ini ?? frase.length;
    const ateAqui = (de: number) => frase.slice(de, ate).replace(LIGA_NO_FIM, '');
    return { acao, ini, texto: ateAqui(ini), depois: ateAqui(fim) };
  });
}

const temCoisa = ({ depois }: Feito): boolean => separar(depois).some((w) => !APONTA.has(letras(w)));

/** A later deed, promised like the first one; it is done to the thing of the one before when it names none. */
function seguinte(feito: Feito, anterior: Feito, { partes, lingua }: PartReading, frase: string): string {
  const { acao, texto, ini } = feito;
  const coisas = (partes?.objeto ?? []).map(textoDe).filter((coisa) => frase.includes(coisa));
  const antes = coisas.filter((coisa) => frase.indexOf(coisa) < ini);
  const deAntes = coisas.some((coisa) => texto.includes(coisa))
    ? undefined
    : (antes.find((coisa) => anterior.depois.includes(coisa)) ?? antes.at(-1));
  const dizQuando = (partes?.prazo ?? []).some((prazo) => texto.includes(textoDe(prazo)));
  if (SO_AVISA.test(semAcento(texto)) || !(temCoisa(feito) || (deAntes && dizQuando))) return '';

  const promete = PROMETE.exec(frase)?.[0];
  const infinitivo = lingua === 'en' ? !/ing?$/i.test(acao) : /r$/i.test(acao);
  const prometida = promete && infinitivo && !PROMETE.test(texto) ? `${promete} ${texto}` : texto;
  if (!deAntes) return prometida;
  if (FALA.test(acao)) return prometida; // "do the note and call them"
  const praEle = PRA_ELE.test(texto); // "envio pra ele" → "envio a proposta pra ele"
  if (ELE.test(texto) && !praEle) return prometida.replace(ELE, deAntes); // "sign it" → "sign the form"
  return temCoisa(feito) && !praEle ? prometida : prometida.replace(acao, `${acao} ${deAntes}`); // "quinta busco" → "quinta busco o carro"
}

/** "preparo a proposta [e] te envio amanhã" → "te envio a proposta amanhã" */
export function comACoisaDoFeito(frase: string, antes: (PartReading & { frase: string }) | undefined): string {
  const [coisa = ''] =
    antes && !/[.!?]$/.test(antes.frase) && ehTarefa(antes) ? (partesPt(antes)?.objeto ?? []).filter((c) => antes.frase.includes(c)) : [];
  return /^(?:[oa]s?|uma?|meus?|minhas?|[st]eus?|[st]uas?) /.test(coisa)
    ? frase.replace(SEM_A_COISA, (feito) => `${feito} ${coisa.replace(/^um(a?) /, (_, a) => `${a || 'o'} `)}`)
    : frase;
}
const SEM_A_COISA =
  /^((?:vou )?(?:(?:te|lhe) )?(?:mando|mandar|envio|enviar|entrego|entregar|devolvo|devolver|deixo|compartilho|levo|levar|encaminho))(?= (?:a(?:[ií]|qui) )?(?:com|pr[ao]|para|ao|à|n[ao]|em|hoje|ainda|depois|logo|agora|est[ae]|amanh[ãa]|at[ée]|segunda|terça|quarta|quinta|sexta|sábado|domingo)(?!\p{L}))/iu;

const SO_DIZ = /^(?:falar|avisar|contar|dizer|retornar|get back|let (?:you|them|\p{Lu}\p{L}+) know)$/iu;
/** "termino aqui e mando o link" says when. */
const TERMINO = /^(?:eu |só |vou )*(?:termin|acab)(?:o|ar)(?: (?:aqui|aq|isso|aí))?$/iu;
const TE_AVISO =
  /^(?:vou |eu |já |depois )*(?:te|lhe) (?:aviso|falo|conto|digo|retorno|avisar|falar|contar)(?: (?:aqui|já|logo|depois|hoje))*[\s.!]*$/iu;
/** "sábado passo aí" */
const SO_VOU = / (?:a[ií]|l[aá])[\s.!]*$/iu;
/** "te aviso", and nothing else */
export const soAvisa = ({ frase }: { frase: string }): boolean => TE_AVISO.test(frase);

/** "passo aí às 7 e te pego", "vejo o preço e te conto": going there and telling how it went are no deeds of their own. */
export function soOFeito<T extends PartReading & { frase: string }>(promessas: readonly T[]): readonly T[] {
  const vai = (lida: T) =>
    lida.lingua !== 'en' && VOU_AI.test(lida.frase) && (IR.test(lida.tarefa) || lida.verboDoPedido === true || SO_VOU.test(lida.frase));
  const diz = (lida: T) => TE_AVISO.test(lida.frase) || SO_DIZ.test(semPrazo(lida.tarefa).texto);
  const aceita = (lida: T) => lida.contextLines > 0 && /^(?:Take care of|Cuidar d)/.test(lida.tarefa); // "it's with me. I'll bring it over"
  const coisa = (lida: T) => textoDe(lida.partes?.objeto?.[0] ?? '');
  /** "tadinha. levo amanhã", after "me empresta o livro?": taken on, then said. */
  const repete = (lida: T) =>
    lida.verboDoPedido === true &&
    promessas.some((outra) => !outra.verboDoPedido && outra.contextLines > 0 && coisa(outra) && coisa(outra) === coisa(lida));
  const feitos = promessas.filter((lida) => !vai(lida) && !diz(lida) && !aceita(lida) && !repete(lida) && !TERMINO.test(lida.frase));
  if (!feitos.length || feitos.length === promessas.length) return promessas;
  const quando = ({ tarefa, partes }: T) => semPrazo(tarefa).prazo || (partes?.prazo?.length ? ` (${textoDe(partes.prazo[0]!)})` : '');
  const [ida = ''] = promessas.filter(vai).map(quando);
  return feitos.map((lida) => {
    const { texto, prazo } = semPrazo(lida.tarefa);
    const dito = prazo !== '' && lida.frase.includes(dentroDe(prazo)); // else it is the conversation's
    return { ...lida, tarefa: texto + ((dito && prazo) || ida || prazo) };
  });
}

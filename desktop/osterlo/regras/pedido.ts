/** What a message leaves open, the request that it answers may say: the verb, or the thing. Portuguese only. */
import { montarTarefa, verboDePerifrase } from '../montagem.ts';
import { ANTES, conjunto, letras, palavra, pares, semAcento, separar } from '../palavras.ts';
import { formaDe } from '../verbos.ts';
import { type ContextLine, dito } from './conversa.ts';
import { segueLista, semPronomeNaFrente } from './frase.ts';
import { ehTarefa, type ModelReading, partesPt } from './leitura.ts';
import { ENCHE_FIM, ehPronome, ehRiso, NAO_E_COISA, OBJETO_VAZIO, SOLTA_FIM, semFim } from './listas.ts';
import { ehInfinitivo, verbosPt } from './vocabulario.ts';

const VERBO_LEVE = conjunto('ficar deixar poder contar');
/** "fico com essa", "pode deixar": the verb is the request's. */
const LEVE_NA_MENSAGEM = palavra(
  'podem? deixar|deixa (?:comigo|que eu|eu)|(?:fico|ficamos|fica) (?:com|responsavel|responsaveis)|contar? comigo',
  '',
);
const NAO_E_O_PEDIDO = conjunto('poder deixar ficar contar ser estar ter ir haver');
/** "alguém pode revisar"; looked for at every place, as one sign may follow another. */
const PEDIDO = new RegExp(
  [
    `${ANTES}(?=(?:consegue|conseguiria|pode|podia|poderia|podes|da pra|tem como|teria como|quem|alguem`,
    '|tem que|precisa|precisamos|falta|lembra de|esquece de)\\s+(?:(?:me|nos|te|lhe|ainda|so|ja|vc|voce)\\s+)*([a-z]+))',
  ].join(''),
  'gu',
);
const PEDIDO_ME = new RegExp(`${ANTES}(?:me|nos)\\s+([a-z]+)`, 'u');
const PEDIDO_IRREGULAR = pares(`
  faz:fazer faca:fazer refaz:refazer refaca:refazer traz:trazer traga:trazer tras:trazer diz:dizer diga:dizer ve:ver veja:ver poe:por ponha:por`);
const MANDAR = conjunto('mandar enviar passar encaminhar repassar');
const FIM_DO_OBJETO = conjunto(`
  pra pro para pras pros com ate hoje hj amanha ainda agora depois logo antes cedo quando se mas pq porque caso pois por pf pfv pls favor que
  tb tbm tambem ai la aqui ja segunda terca quarta quinta sexta sabado domingo semana`);
/** "me busca às 18h" names no thing. */
const HORA = /^(?:às|daqui|mais (?:tarde|cedo))(?!\p{L})/iu;
/** What a task has after its thing: a person, a deadline. */
const FIM_DA_COISA = /^(?:$| \(| (?:para|com|sobre|ao|à) )/;
const MAIS_PALAVRAS = 8;

/** "eu fico com essa", after "quem leva o projetor?" → "Levar o projetor" */
export function comVerboDoPedido<T extends ModelReading | undefined>(lida: T, mensagem: string, linhas: readonly ContextLine[]): T {
  const partes = partesPt(lida);
  if (!lida || !partes || !verbosPt() || !(lida.confianca >= 0.5)) return lida;
  const verbo = semAcento(separar(lida.tarefa)[0]);
  const leve = VERBO_LEVE.has(verbo) && (verbo === 'poder' || LEVE_NA_MENSAGEM.test(semAcento(mensagem)));
  const daMensagem = partes.objeto.filter((coisa) => mensagem.includes(coisa));
  const soFazer = verbo === 'fazer' && !temCoisa(daMensagem);
  if (/[aeio]r$/.test(verbo) && !leve && !soFazer) return lida;
  const comCoisa = linhas.filter((linha) => partes.objeto.some((coisa) => linha.includes(coisa)));
  const pedido = verboDoPedidoPT(comCoisa) || (soFazer && comCoisa.length ? '' : verboDoPedidoPT(linhas));
  const tarefa = pedido && montarTarefa({ ...partes, acao: [pedido] }, verbosPt(), mensagem);
  return tarefa ? { ...lida, promessa: true, tarefa, verboDoPedido: true } : lida;
}

/** "te mando amanhã", after "me manda o recibo?" → "Mandar o recibo (amanhã)"; `linha` is the request. */
export function comObjetoDoPedido<T extends ModelReading | undefined>(
  lida: T,
  mensagem: string,
  linhas: readonly ContextLine[],
): { lida: T; linha?: ContextLine } {
  const partes = partesPt(lida);
  if (!lida || !partes || !ehTarefa(lida) || temCoisa(partes.objeto) || temCoisa(partes.palpite)) return { lida };
  const verbo = semAcento(separar(lida.tarefa)[0]);
  const pedido = acharObjeto(linhas, verbo);
  const tarefa = pedido && montarTarefa({ ...partes, acao: [verbo], objeto: [pedido.coisa], palpite: [] }, verbosPt(), mensagem);
  return tarefa ? { lida: { ...lida, tarefa, objetoDoPedido: true }, linha: pedido.linha } : { lida };
}

/** "Comprar leite, pão", after "compra leite, pão e ovos?" → "Comprar leite, pão e ovos" */
export function comListaDoPedido<T extends ModelReading | undefined>(lida: T, linhas: readonly ContextLine[]): T {
  const [verbo = ''] = separar(lida?.tarefa ?? '');
  const pedido = partesPt(lida) && acharObjeto(linhas, semAcento(verbo));
  if (!lida || !pedido) return lida;
  const { coisa } = pedido;
  const resto = lida.tarefa.slice(verbo.length + 1);
  const pontos = [...coisa.matchAll(/,| e /g)].map(({ index }) => index);
  const fim = pontos.findLast((i) => resto.startsWith(coisa.slice(0, i)) && FIM_DA_COISA.test(resto.slice(i)));
  return fim ? { ...lida, tarefa: `${verbo} ${coisa}${resto.slice(fim)}` } : lida;
}

/** The infinitive of what the newest request asks for. */
export function verboDoPedidoPT(linhas: readonly ContextLine[]): string {
  for (const linha of linhas.toReversed()) {
    const texto = semAcento(dito(linha));
    for (const pedida of [...texto.matchAll(PEDIDO), PEDIDO_ME.exec(texto)]) {
      const infinitivo = infinitivoDoPedido(pedida?.[1] ?? '');
      const verbo = infinitivo === 'dar' ? verboDePerifrase([], texto) : infinitivo;
      if (verbo && !NAO_E_O_PEDIDO.has(verbo)) return verbo;
    }
  }
  return '';
}

/** "pega" → "pegar" */
const infinitivoDoPedido = (w: string): string => formaDe(verbosPt(), w) || ([w, `${w}r`].find(ehInfinitivo) ?? '');

/** The thing that the newest request with the task's verb names. */
export const objetoDoPedidoPT = (linhas: readonly ContextLine[], verbo: string): string => acharObjeto(linhas, verbo)?.coisa ?? '';

function acharObjeto(linhas: readonly ContextLine[], verbo: string): { coisa: string; linha: ContextLine } | null {
  if (!verbosPt() || !verbo) return null;
  for (const linha of linhas.toReversed()) {
    const lista = separar(dito(linha));
    const simples = lista.map((w) => semAcento(w).replace(/[^a-z0-9-]+/g, ''));
    const lugar = lista.findIndex((w, i) => !/[,.;!?]$/.test(w) && mesmoVerbo(simples[i]!, verbo));
    if (lugar < 0) continue;
    const praMim = simples[lugar + 1] === 'pra' && /^(?:mim|gente)$/.test(simples[lugar + 2] ?? '');
    const coisa: string[] = [];
    const inicio = lugar + (praMim ? 3 : 1);
    for (let i = inicio; i < lista.length && i < inicio + MAIS_PALAVRAS; i++) {
      const w = lista[i]!;
      if (FIM_DO_OBJETO.has(letras(w)) || ehRiso(w) || HORA.test(`${w} ${lista[i + 1]}`)) break;
      const segue = w.endsWith(',') && segueLista(lista, simples, i + 1);
      coisa.push(segue ? w : w.replace(/[,.;!?]+$/, ''));
      if (!segue && /[,.;!?]$/.test(w)) break;
    }
    const uteis = semPronomeNaFrente(semFim(coisa, (w) => SOLTA_FIM.has(semAcento(w)) || ENCHE_FIM.has(semAcento(w))))
      .join(' ')
      .replace(/,$/, '');
    if (temCoisa([uteis])) return { coisa: uteis.replace(/^(?:[OA]s?|Uma?)(?=\s)/, (artigo) => artigo.toLowerCase()), linha };
  }
  return null;
}

/** "pegue", "refaz" and "manda" ask for what "pegar", "refazer" and "enviar" do. */
function mesmoVerbo(pedida: string, verbo: string): boolean {
  const raiz = pedida.endsWith('e') ? pedida.slice(0, -1) : '';
  const formas = [
    pedida,
    `${pedida}r`,
    ...(raiz ? [`${raiz}ar`, `${raiz}er`, `${raiz}ir`] : []),
    pedida.endsWith('que') ? `${pedida.slice(0, -3)}car` : '',
    pedida.endsWith('gue') ? `${pedida.slice(0, -3)}gar` : '',
    PEDIDO_IRREGULAR.get(pedida) ?? '',
  ];
  const infinitivo = formaDe(verbosPt(), pedida) || formas.find((w) => w && (w === verbo || ehInfinitivo(w)));
  return infinitivo === verbo || (MANDAR.has(infinitivo ?? '') && MANDAR.has(verbo));
}

/** A promise that names nothing to act on: "te mando amanhã", "faço isso". */
export function semObjetoPT(lida: ModelReading | undefined): boolean {
  const objeto = partesPt(lida)?.objeto;
  return !!lida?.promessa && Array.isArray(objeto) && !temCoisa(objeto);
}

const temCoisa = (pedacos: readonly string[] | undefined): boolean =>
  (pedacos ?? []).some((pedaco) =>
    semAcento(pedaco)
      .split(/[^a-z0-9]+/)
      .some((w) => w && !NAO_E_COISA.has(w) && !ehPronome(w) && !OBJETO_VAZIO.has(w)),
  );

/** "te mando amanhã" names no thing: the request that it answers does, and so the rest of a list. Portuguese only. */
import { montarTarefa } from '../montagem.ts';
import { conjunto, letras, pares, semAcento, separar } from '../palavras.ts';
import { formaDe } from '../verbos.ts';
import { type ContextLine, dito } from './conversa.ts';
import { palavrasSeguidas, semPronomeNaFrente } from './depois-do-verbo.ts';
import { ehTarefa, type ModelReading, partesPt } from './leitura.ts';
import { ENCHE_FIM, ehPronome, ehRiso, NAO_E_COISA, OBJETO_VAZIO, SOLTA_FIM, semFim } from './listas.ts';
import { ehInfinitivo, verbosPt } from './vocabulario.ts';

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

/** "o link" goes on with " da playlist daquela festa", "o segundo" with " andar". */
const DE_QUE = /^(?:\s+(?:andar|passad[ao])(?!\p{L})|(?:\s+(?:d[aeo]s?|d(?:aquel|ess|est)[ae]s?)\s+[^\s,.;!?]+){1,3})/iu;
/** "Ficar a recepção", after "precisamos de alguém na recepção" */
const FICAR = /^(Ficar|Ir|Jogar) ([oa]s? [^()]+?)(?= \(|$)/;
/** "Mandar o link", after "perdi o link da playlist" → "Mandar o link da playlist" */
export function comCoisaInteira<T extends ModelReading | undefined>(lida: T, mensagem: string, linhas: readonly ContextLine[]): T {
  const partes = partesPt(lida);
  if (!lida || !partes) return lida;
  const [ficar = '', verbo, coisaDele] = FICAR.exec(lida.tarefa) ?? [];
  if (coisaDele) {
    const onde = linhas.some((dita) => dita.includes(` n${coisaDele}`));
    const comQuem = coisaDele.indexOf(' com '); // "fico com a Alice", after "a creche vai fechar"
    if (comQuem > 0) return { ...lida, tarefa: verbo + coisaDele.slice(comQuem) + lida.tarefa.slice(ficar.length) };
    return { ...lida, tarefa: `${verbo} ${onde ? 'n' : verbo === 'Ficar' ? 'com ' : ''}${coisaDele}${lida.tarefa.slice(ficar.length)}` };
  }
  for (const coisa of [...partes.objeto, ...(partes.palpite ?? [])]) {
    const linha = mensagem.includes(coisa) || !lida.tarefa.includes(coisa) ? undefined : linhas.find((dita) => dita.includes(coisa));
    const resto = linha && DE_QUE.exec(linha.slice(linha.indexOf(coisa) + coisa.length))?.[0];
    if (resto && !lida.tarefa.includes(coisa + resto)) return { ...lida, tarefa: lida.tarefa.replace(coisa, coisa + resto) };
  }
  return lida;
}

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
    const para = (i: number) => FIM_DO_OBJETO.has(letras(lista[i])) || ehRiso(lista[i]!) || HORA.test(`${lista[i]} ${lista[i + 1]}`);
    const ditas = palavrasSeguidas(lista, lugar + (praMim ? 3 : 1), para, { cabem: 8 });
    const uteis = semPronomeNaFrente(semFim(ditas, (w) => SOLTA_FIM.has(semAcento(w)) || ENCHE_FIM.has(semAcento(w))))
      .join(' ')
      .replace(/,$/, '');
    if (temCoisa([uteis])) return { coisa: uteis.replace(/^(?:[OA]s?|Uma?)(?=\s)/, (artigo) => artigo.toLowerCase()), linha };
  }
  return null;
}

/** "pegue", "refaz" and "manda" ask for what "pegar", "refazer" and "enviar" do. */
export function mesmoVerbo(pedida: string, verbo: string): boolean {
  if (pedida === 'de' || pedida === 'da') return false; // "esqueci de dar o xarope"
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

export const temCoisa = (pedacos: readonly string[] | undefined): boolean =>
  (pedacos ?? []).some((pedaco) =>
    semAcento(pedaco)
      .split(/[^a-z0-9]+/)
      .some((w) => w && !NAO_E_COISA.has(w) && !ehPronome(w) && !OBJETO_VAZIO.has(w)),
  );

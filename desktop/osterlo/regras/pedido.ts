/** What the conversation asks of the person, for a promise that leaves it open: "pode deixar", "te mando amanhã". Portuguese only. */
import { infinitivoDoPedido, montarTarefa, segueACoisa, type TaskPieces, verboDePerifrase } from '../montagem.ts';
import { ANTES, conjunto, letras, palavra, semAcento, separar } from '../palavras.ts';
import { acharPrazo } from '../portugues/prazos.ts';
import { type ContextLine, dito as falaDe, quemPediu } from './conversa.ts';
import { acaba, palavrasSeguidas, semPronomeNaFrente } from './depois-do-verbo.ts';
import { ehTarefa, type ModelReading, partesPt } from './leitura.ts';
import { dentroDe, ENCHE_FIM, ehRiso, IR, PESSOA_FIM, SOLTA_FIM, semFim, semPrazo, temCoisa, VOU_AI } from './listas.ts';
import { type Idioma, verbosPt } from './vocabulario.ts';

/** "fico com essa", "pode deixar": the verb is the request's. */
const VERBO_LEVE = conjunto('ficar deixar poder contar');
const LEVE_NA_MENSAGEM = palavra(
  'podem? deixar|deixa (?:comigo|que eu|eu)|(?:fico|ficamos|fica) (?:com|responsavel|responsaveis)|contar? comigo',
  '',
);
const NAO_E_O_PEDIDO = conjunto('poder deixar ficar contar ser estar ter ir vir haver');
/** "alguém pode revisar"; looked for at every place, as one sign may follow another. */
const PEDIDO = new RegExp(
  [
    `${ANTES}(?=(?:consegue|conseguiria|pode|podia|poderia|podes|da pra|tem como|teria como|quem|alguem`,
    '|tem que|precisa|precisamos|falta|lembra de|esquece de)\\s+(?:(?:me|nos|te|lhe|ainda|so|ja|vc|voce)\\s+)*([a-z]+))',
  ].join(''),
  'gu',
);
const PEDIDO_ME = new RegExp(`${ANTES}(?:me|nos)\\s+([a-z]+)`, 'u');
/** "ele me bateu", "eu pago": told, not asked. */
const CONTADO = /(?:[oiu]|[aei]ram|ava|avam)$/;

/** "eu fico com essa", after "quem leva o projetor?" → "Levar o projetor" */
export function comVerboDoPedido<T extends ModelReading | undefined>(lida: T, mensagem: string, linhas: readonly ContextLine[]): T {
  const partes = partesPt(lida);
  if (!lida || !partes || !verbosPt() || !(lida.confianca >= 0.5)) return lida;
  const verbo = semAcento(separar(lida.tarefa)[0]);
  const leve = VERBO_LEVE.has(verbo) && (verbo === 'poder' || LEVE_NA_MENSAGEM.test(semAcento(mensagem)));
  const soFazer = verbo === 'fazer' || (IR.test(verbo) && VOU_AI.test(mensagem)); // "faço sim", "subo aí depois da janta"
  const proprio = !leve && !(soFazer && !temCoisa(partes.objeto.filter((coisa) => mensagem.includes(coisa))));
  if (/[aeio]r$/.test(verbo) && proprio) return lida;
  const marcado = partes.acao.filter((acao) => !mensagem.includes(acao)).map((acao) => infinitivoDoPedido(letras(acao), verbosPt()));
  const semVerbo = lida.confianca >= 0.9 && temCoisa(partes.objeto) ? 'cuidar' : ''; // "amanhã sem falta", after "faltou o comprovante"
  const pedido = marcado.find((acao) => acao && !NAO_E_O_PEDIDO.has(acao)) || verboDoPedidoPT(linhas) || (!lida.tarefa && semVerbo);
  const tarefa = pedido && montarTarefa({ ...partes, acao: [pedido] }, verbosPt(), mensagem);
  return tarefa ? { ...lida, promessa: true, tarefa, verboDoPedido: true } : lida;
}

/** The infinitive of what the newest request asks for. */
export function verboDoPedidoPT(linhas: readonly ContextLine[]): string {
  for (const linha of linhas.toReversed()) {
    const texto = semAcento(falaDe(linha));
    for (const pedida of [...texto.matchAll(PEDIDO), PEDIDO_ME.exec(texto)]) {
      const infinitivo = CONTADO.test(pedida?.[1] ?? '') ? '' : infinitivoDoPedido(pedida?.[1] ?? '', verbosPt());
      const verbo = infinitivo === 'dar' ? verboDePerifrase([], texto) : infinitivo;
      if (verbo && !NAO_E_O_PEDIDO.has(verbo)) return verbo;
    }
  }
  return '';
}

/** "te mando amanhã", after "me manda o recibo?" → "Mandar o recibo (amanhã)"; `linha` is the request. */
export function comObjetoDoPedido<T extends ModelReading | undefined>(
  lida: T,
  mensagem: string,
  linhas: readonly ContextLine[],
): { lida: T; linha?: ContextLine } {
  const partes = partesPt(lida);
  if (!lida || !partes || !ehTarefa(lida) || temCoisa(partes.objeto)) return { lida };
  const verbo = semAcento(separar(lida.tarefa)[0]);
  const pedido = acharPedido(linhas, verbo);
  const objeto = [semDias(pedido?.coisa ?? '', partes)];
  const tarefa = temCoisa(objeto) && montarTarefa({ ...partes, acao: [verbo], objeto, palpite: [] }, verbosPt(), mensagem);
  return tarefa ? { lida: { ...lida, tarefa, objetoDoPedido: true }, linha: pedido?.linha } : { lida };
}

/** "o carro [a partir das 17h]" */
const semDias = (dito: string, { prazo }: Pick<TaskPieces, 'prazo'>): string =>
  prazo.reduce((resto, dia) => resto.replace(dia, ''), dito).trim();

/** "eu aviso", after "alguém avisa o Téo que a aula mudou?" → "Avisar o Téo que a aula mudou" */
export function comPedidoInteiro<T extends ModelReading | undefined>(lida: T, mensagem: string, linhas: readonly ContextLine[]): T {
  const partes = partesPt(lida);
  if (!lida || !partes || !ehTarefa(lida)) return lida;
  const { texto, prazo } = semPrazo(lida.tarefa);
  const [verbo = ''] = separar(texto);
  if (lida.objetoDoPedido && !DIZER.test(verbo)) return lida;
  const pedido = acharPedido(linhas, semAcento(verbo));
  if (!pedido && verbo === 'Avisar' && linhas.some((linha) => ME_AVISA.test(falaDe(linha)))) {
    const coisa = texto.slice(verbo.length + 1).replace(/^(?:meu|minh)(a?)(s?) /, (_, a: string, s: string) => `${a || 'o'}${s} `);
    return { ...lida, tarefa: [verbo, quemPediu(linhas), coisa && `sobre ${coisa}`].filter(Boolean).join(' ') + prazo };
  }
  const quem = quemPediu(linhas);
  const [, aEle = ''] = linhas.map((linha) => LIGA_PRA_ELE.exec(falaDe(linha))).findLast(Boolean) ?? [];
  if (!pedido && aEle && /^(?:Ligar|Falar)$/.test(verbo) && quem && texto.includes(quem))
    return { ...lida, tarefa: `${verbo} ${aEle}${prazo}` };
  if (!pedido) return TE_PEGO.test(mensagem) ? { ...lida, tarefa: `${verbo} ${quemPediu(linhas)}${prazo}` } : lida;
  const dito = ateACoisa(semDias(pedido.inteiro.replace(dentroDe(prazo), ''), partes), verbo, partes.objeto);
  const marcada = partes.objeto.find((coisa) => temCoisa([coisa]) && !mensagem.includes(coisa) && !dito.includes(coisa));
  if (marcada && !SO_ONDE.test(dito) && !dizACoisa(dito)) return lida; // "a televisão fala inglês", "vem ajeitar antes da missa"
  if (IR.test(verbo) && /^n[oa]s? /i.test(dito)) return { ...lida, tarefa: `${verbo} ${dito}${marcada ? ` — ${marcada}` : ''}${prazo}` }; // "acabou a ração, passa no mercado?"
  const inteiro = marcada && SO_ONDE.test(dito) ? `${marcada} ${dito}` : dito; // "tens aquele vestido? me empresta pro casamento"
  const fim = PESSOA_FIM.exec(texto)?.[0] ?? '';
  const pessoa = PARA_ALGUEM.test(` ${inteiro}`) || inteiro.includes(separar(fim).at(-1) ?? '') ? '' : fim;
  return temCoisa([inteiro]) ? { ...lida, tarefa: `${verbo} ${inteiro}${pessoa}${prazo}`, objetoDoPedido: true } : lida;
}

/** "um pedaço", "cotação em três lugares", but neither "rosa" nor "antes da missa" */
const dizACoisa = (dito: string): boolean => {
  const [primeira = '', ...resto] = separar(semAcento(dito));
  return ARTIGO.test(primeira) || (resto.length > 1 && !FIM_DO_OBJETO.has(primeira) && !SOLTA_FIM.has(primeira) && primeira !== 'so');
};
const ARTIGO = /^(?:[oa]s?|uns|uma?s?|algu.*|\d.*|[mst]eus?|minhas?|[st]uas?)$/;

/** "a reserva [que ficou na mochila]", "um tacacá [pelamor]"; but "avisar o Téo que a aula mudou" */
function ateACoisa(inteiro: string, verbo: string, marcadas: readonly string[]): string {
  if (DIZER.test(verbo)) return inteiro;
  const coisa = marcadas.find((marcada) => temCoisa([marcada]) && inteiro.includes(marcada)) ?? '';
  const fim = inteiro.indexOf(coisa) + coisa.length;
  const segue = !coisa || segueACoisa(coisa, inteiro.slice(fim));
  return segue ? inteiro.replace(/ (?:q|que) .*/, '') : inteiro.slice(0, fim);
}
const DIZER = /^(?:avisar|falar|dizer|pedir|perguntar|lembrar|ver|conferir|confirmar|checar)$/i;

/** "quando minha insulina chegar me avisa" */
const ME_AVISA = /(?<!\p{L})(?:me|nos) avis(?:a|e|ar)\s*(?:$|[?.,!])/iu;
/** Somebody else is to be called than who asks. */
const LIGA_PRA_ELE = /(?<!\p{L})(?:lig|fal)(?:a|ar|e|ue) ((?:pr[ao]|para|com) el[ae]s?)(?!\p{L})/iu;
/** "fiquei sem carona", "te pego às 7" */
const TE_PEGO = /(?<!\p{L})te (?:pego|busco|encontro)(?=\s*(?:$|[.,!]|[àa]s |hoje|amanhã))/iu;
const PARA_ALGUEM = /\s(?:pr[ao]s?|para|com|ao|à)\s/i;

const MANDAR = conjunto('mandar enviar passar encaminhar repassar');
const FIM_DO_OBJETO = conjunto(`
  pra pro para pras pros com ate hoje hj amanha ainda agora depois logo antes cedo quando se mas pq porque caso pois por pf pfv pls favor que
  tb tbm tambem ai la aqui ja segunda terca quarta quinta sexta sabado domingo semana`);
const FAVOR = conjunto('eu pf pfv pfvr pls favor ai ainda senao amor vida mor amiga amigo miga mano cara');
/** "as plantas morrem se ninguém regar" */
const NINGUEM = /^(?:nao|n|nem|ninguem|sem)$/;
/** "me busca às 18h" names no thing. */
const HORA = /^(?:às|daqui|mais (?:tarde|cedo))(?!\p{L})/iu;
const SO_ONDE = /^(?:n[oa]s?|em|ao|à|até|pr[ao]|para|com) /i;
const MIM = / pr[ao] (?:mim|gente|n[óo]s)(?!\p{L})/iu;

interface Pedido {
  coisa: string; // "o recibo" of "me manda o recibo pro contador até sexta?"
  inteiro: string; // "o recibo pro contador"
  linha: ContextLine;
}
/** The thing that the newest request with the task's verb names. */
export const objetoDoPedidoPT = (linhas: readonly ContextLine[], verbo: string): string => acharPedido(linhas, verbo)?.coisa ?? '';

function acharPedido(linhas: readonly ContextLine[], verbo: string): Pedido | null {
  if (!verbosPt() || !verbo) return null;
  for (const linha of linhas.toReversed()) {
    const lista = separar(falaDe(linha));
    const simples = lista.map((w) => semAcento(w).replace(/[^a-z0-9-]+/g, ''));
    const pede = (i: number) => !/[,.;!?]$/.test(lista[i]!) && !CONTADO.test(simples[i]!) && !NINGUEM.test(simples[i - 1] ?? '');
    const lugar = simples.findIndex((w, i) => pede(i) && mesmoVerbo(w, verbo));
    if (lugar < 0) continue;
    const praMim = simples[lugar + 1] === 'pra' && /^(?:mim|gente)$/.test(simples[lugar + 2] ?? '');
    const ditas = (cabem: number, para: (i: number) => boolean) =>
      palavrasSeguidas(lista, lugar + (praMim ? 3 : 1), (i) => para(i) || ehRiso(lista[i]!), { cabem });
    const coisa = enxuta(ditas(8, (i) => FIM_DO_OBJETO.has(letras(lista[i])) || HORA.test(`${lista[i]} ${lista[i + 1]}`)));
    const tudo = ditas(12, (i) => acaba(simples, i) || FAVOR.has(simples[i]!));
    const dito = enxuta(separar(semQuando(tudo.join(' ').replace(MIM, ''))));
    const quem = simples[lugar - 1] === 'me' && SO_ONDE.test(dito) ? `${quemPediu([linha])} ` : ''; // "me leva na escola?"
    if (temCoisa([quem + dito])) return { coisa: temCoisa([coisa]) ? quem + coisa : '', inteiro: quem + dito, linha };
  }
  return null;
}

/** The request's own day: the answer may have named another. */
function semQuando(dita: string): string {
  const quando = acharPrazo(dita);
  return quando ? `${dita.slice(0, quando.ini)} ${dita.slice(quando.fim)}` : dita;
}
const enxuta = (ditas: readonly string[]): string =>
  semPronomeNaFrente(semFim(ditas, (w) => SOLTA_FIM.has(semAcento(w)) || ENCHE_FIM.has(semAcento(w))))
    .join(' ')
    .replace(/,$/, '')
    .replace(/^(?:[OA]s?|Uma?)(?=\s)/, (artigo) => artigo.toLowerCase());

/** "pegue", "refaz" and "manda" ask for what "pegar", "refazer" and "enviar" do. */
function mesmoVerbo(pedida: string, verbo: string): boolean {
  if (pedida === 'de' || pedida === 'da') return false; // "esqueci de dar o xarope"
  const infinitivo = infinitivoDoPedido(pedida, verbosPt(), verbo);
  return infinitivo === verbo || (MANDAR.has(infinitivo ?? '') && MANDAR.has(verbo));
}

/** A word of a request, and the verb of a task. */
export function mesmoFeito(dita: string, verbo: string, lingua: Idioma): boolean {
  if (lingua === 'pt') return mesmoVerbo(dita, verbo);
  const raiz = verbo.replace(/e$/, '');
  return raiz.length > 1 && dita.startsWith(raiz) && /^(?:e?[sd]?|.?ing?)$/.test(dita.slice(raiz.length)); // "do" is in "doing", not in "dog"
}

const NAO = {
  pt: '(?:nao|n|nem|nunca|jamais|evita|evite|(?:para|pare|chega) de)(?: (?:precisa|e pra|vai|vem|me|te|se|pode|quero que))* ',
  en: "(?:don'?t|do not|doesn'?t|never|stop|avoid|no need to|not to)(?: (?:have|need|want you|bother|you) to| bother| please)* ",
};
/** Taking care of a thing does whatever was asked about it. */
const CUIDAR = /^(?:cuidar|take|do)$/;
const NAO_ESQUECA = /^(?:esque|deix|forget)/;
/** "não paga o boleto ainda", answered with "ok", asks for no payment; "não esquece de pagar" does. */
export function pedeQueNao(linhas: readonly ContextLine[], tarefa: string, mensagem: string, lingua: Idioma): boolean {
  const [verbo = '', ...coisa] = separar(tarefa).map(letras);
  const igual = (dita: string) => mesmoFeito(dita, verbo, lingua);
  if (!verbo || separar(mensagem).map(letras).some(igual)) return false;
  const nega = new RegExp(`${ANTES}${NAO[lingua]}$`, 'u');
  const pedidos = linhas.flatMap((linha) => {
    const dita = semAcento(falaDe(linha)).replaceAll('’', "'");
    const dessa = CUIDAR.test(verbo) && coisa.some((w) => w.length > 3 && dita.includes(w));
    return [...dita.matchAll(/[a-z]+/g)].flatMap(({ 0: w, index }) => {
      const negado = nega.test(dita.slice(0, index));
      return igual(w) || (dessa && negado && !NAO_ESQUECA.test(w)) ? [negado] : [];
    });
  });
  return pedidos.length > 0 && pedidos.every(Boolean);
}

/** A promise that names nothing to act on: "te mando amanhã", "faço isso". */
export function semObjetoPT(lida: ModelReading | undefined): boolean {
  const objeto = partesPt(lida)?.objeto;
  return !!lida?.promessa && Array.isArray(objeto) && !temCoisa(objeto);
}

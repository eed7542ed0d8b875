/** What the conversation asks of the person, for a promise that leaves it open: "pode deixar", "te mando amanhã". Portuguese only. */
import { infinitivoDoPedido, montarTarefa, type TaskPieces, verboDePerifrase } from '../montagem.ts';
import { ANTES, conjunto, letras, palavra, semAcento, separar } from '../palavras.ts';
import { type ContextLine, FRASE, dito as falaDe, PEDE } from './conversa.ts';
import { palavrasSeguidas, semPronomeNaFrente } from './depois-do-verbo.ts';
import { ehTarefa, type ModelReading, partesPt } from './leitura.ts';
import { ENCHE_FIM, ehRiso, IR, SOLTA_FIM, semFim, temCoisa, VOU_AI } from './listas.ts';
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
    `${ANTES}(?<!(?:nao|n|nem) )(?=(?:consegue|conseguiria|pode|podia|poderia|podes|da pra|tem como|teria como|quem|alguem`,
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
  const semVerbo = lida.confianca >= 0.9 && temCoisa(partes.objeto.filter((coisa) => !/^\p{Ll}+[io]u$/u.test(coisa))) ? 'cuidar' : ''; // "amanhã sem falta", after "faltou o comprovante"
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

const MANDAR = conjunto('mandar enviar passar encaminhar repassar');
const FIM_DO_OBJETO = conjunto(`
  pra pro para pras pros com ate hoje hj amanha ainda agora depois logo antes cedo quando se mas pq porque caso pois por pf pfv pls favor que
  tb tbm tambem ai la aqui ja segunda terca quarta quinta sexta sabado domingo semana`);
const _FAVOR = conjunto('eu pf pfv pfvr pls favor ai ainda senao amor vida mor amiga amigo miga mano cara');
/** "as plantas morrem se ninguém regar" */
const NINGUEM = /^(?:nao|n|nem|ninguem|sem)$/;
/** "me busca às 18h" names no thing. */
const HORA = /^(?:às|daqui|mais (?:tarde|cedo))(?!\p{L})/iu;
const _MIM = / pr[ao] (?:mim|gente|n[óo]s)(?!\p{L})/iu;

/** The thing that the newest request with the task's verb names: "o recibo" of "me manda o recibo pro contador até sexta?" */
export const objetoDoPedidoPT = (linhas: readonly ContextLine[], verbo: string): string => acharPedido(linhas, verbo)?.coisa ?? '';

function acharPedido(linhas: readonly ContextLine[], verbo: string): { coisa: string; linha: ContextLine } | null {
  if (!verbosPt() || !verbo) return null;
  for (const linha of linhas.toReversed()) {
    const lista = separar(falaDe(linha));
    const simples = lista.map((w) => semAcento(w).replace(/[^a-z0-9-]+/g, ''));
    const pede = (i: number) => !/[,.;!?]$/.test(lista[i]!) && !CONTADO.test(simples[i]!) && !NINGUEM.test(simples[i - 1] ?? '');
    const lugar = simples.findIndex((w, i) => pede(i) && mesmoVerbo(w, verbo));
    if (lugar < 0) continue;
    const praMim = simples[lugar + 1] === 'pra' && /^(?:mim|gente)$/.test(simples[lugar + 2] ?? '');
    const acaba = (i: number) => ehRiso(lista[i]!) || FIM_DO_OBJETO.has(letras(lista[i])) || HORA.test(`${lista[i]} ${lista[i + 1]}`);
    const coisa = enxuta(palavrasSeguidas(lista, lugar + (praMim ? 3 : 1), acaba, { cabem: 8 }));
    if (temCoisa([coisa])) return { coisa, linha };
  }
  return null;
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
function mesmoFeito(dita: string, verbo: string, lingua: Idioma): boolean {
  if (lingua === 'pt') return mesmoVerbo(dita, verbo);
  const raiz = verbo.replace(/e$/, '');
  return raiz.length > 1 && dita.startsWith(raiz) && /^(?:e?[sd]?|.?ing?)$/.test(dita.slice(raiz.length)); // "do" is in "doing", not in "dog"
}

const NAO = {
  pt: '(?:nao|n|nem|nunca|jamais|evita|evite|(?:para|pare|chega) de)(?: (?:precisa|mais|e pra|vai|vem|me|te|se|pode|quero que))* ',
  en: "(?:don'?t|do not|doesn'?t|never|stop|avoid|no need to|not to)(?: (?:have|need|want you|bother|you) to| bother| please)* ",
};
/** "não fala nada pra ela, hein" */
const SO_NAO = {
  pt: /^(?:(?:mas|e|so|ah|por favor),? )*(?:nao|n) (?!esque|deix|precis|tem|da |vai|e )\w+[ae](?!\w)/,
  en: /^(?:(?:but|and|just|oh|please),? )*(?:don'?t|do not) (?!forget|you|know|think|have|suppose)\w+/,
};
/** "não conta pra mãe", "don't you be buying me anything" */
const CALAR =
  /(?<!\w)(?:(?:nao|n) (?:comenta|conta|fala|diz|diga|espalha|mostra|compra)|(?:don'?t|do not)(?: you)?(?: be)? (?:tell|say|mention|buy)(?:ing)?)(?!\w)/;
/** Taking care of a thing does whatever was asked about it. */
const CUIDAR = /^(?:cuidar|take|do)$/;
const NAO_ESQUECA = /^(?:esque|deix|forget)/;
/** "não paga o boleto ainda", answered with "ok", asks for no payment; "não esquece de pagar" does. Who says more than a few words says what they do. */
export function pedeQueNao(linhas: readonly ContextLine[], tarefa: string, mensagem: string, lingua: Idioma): boolean {
  const [verbo = '', ...coisa] = separar(tarefa).map(letras);
  const igual = (dita: string) => mesmoFeito(dita, verbo, lingua);
  const resposta = separar(mensagem).map(letras);
  if (!verbo || resposta.length > 4 || resposta.some(igual)) return false;
  const nega = new RegExp(`${ANTES}${NAO[lingua]}$`, 'u');
  const ditas = linhas.flatMap((linha) => falaDe(linha).match(FRASE) ?? []).map((frase) => semAcento(frase).trim().replaceAll('’', "'"));
  const pedidos = ditas.flatMap((dita) => {
    const dessa = CUIDAR.test(verbo) && coisa.some((w) => w.length > 3 && dita.includes(w));
    return [...dita.matchAll(/[a-z]+/g)].flatMap(({ 0: w, index }) => {
      const negado = nega.test(dita.slice(0, index));
      return (igual(w) && !(lingua === 'pt' && CONTADO.test(w))) || (dessa && negado && !NAO_ESQUECA.test(w) && !CONTADO.test(w))
        ? [negado]
        : []; // "não recebi os informes" asks for them
    });
  });
  const soCalar = ditas.some((dita) => CALAR.test(dita)) && ditas.every((dita) => CALAR.test(dita) || !PEDE.test(dita));
  const soNao = SO_NAO[lingua].test(ditas.at(-1) ?? '') || soCalar;
  return pedidos.length ? pedidos.every(Boolean) : soNao;
}

/** A promise that names nothing to act on: "te mando amanhã", "faço isso". */
export function semObjetoPT(lida: ModelReading | undefined): boolean {
  const objeto = partesPt(lida)?.objeto;
  return !!lida?.promessa && Array.isArray(objeto) && !temCoisa(objeto);
}

/** What was asked of the person, in the words of who asked. */
import type { JanelaLida } from './montagem.ts';
import { comMaiuscula, semAcento, separar } from './palavras.ts';
import { SEP_CTX } from './preparar.ts';
import { FRASE, PEDE, remetente } from './regras/conversa.ts';
import { maior, softmax } from './sessao.ts';

export interface AskedWords {
  pedido: string; // "Henrik: Please check if your passport is still valid"; empty when the message answers nothing that stands there
  daLinha: number; // which row it stands in
  seguro: boolean;
  ouEntao: string; // another that may be meant as well; empty where the first is sure
  incerto: boolean; // a task made of the marked words may say something else than was asked
  propriaIncerta: boolean; // the same of the message's own words
}

/** How sure the marks must be on average: below this every second task was wrong, above it one in seven. */
const CERTO = 0.82;
/** Of each marked word, where a whole chat's request becomes a task of its own words. */
const CADA_UMA = 0.84;
/** Of the message's own words: below this most tasks had lost some. */
const PROPRIA = 0.55;
const CABEM = 200;
const FEITO = /acao|ACTION/;
const FEITO_OU_COISA = /acao|ACTION|objeto|OBJECT/;
/** "kkk", "Hi Anil,", "Marcelo,", but not "Friday," */
const ABERTURA = new RegExp(
  `^(?:${[
    '(?:[Kk]{2,}|(?:[Hh]a){2,}h?|(?:rs)+|lol)[\\s,]+',
    `(?:${comMaiuscula('oi|olá|ei|ó|ah|oh|bah|então|olha|gente|hi|hey|hello|say|here|so|well|ok|dear|sorry|bom dia|boa tarde|boa noite')})(?: \\S+){0,2}, `,
    '(?!Hoje|Amanh|Segunda|Ter[çc]a|Quarta|Quinta|Sexta|S[áa]bado|Domingo|\\p{L}+day|To(?:morrow|night))(?:\\p{Lu}\\p{L}+\\.? ?){1,2}, ',
  ].join('|')})+(?=\\S+ \\S+ \\S)`,
  'u',
);
/** From here on a word surely enough names a deed. */
const PEDIDO = 0.3;
/** Less sure, it mostly was another sentence where the chat began above what the model reads. */
const SEGURO = 0.6;
/** So surely must the message answer nothing that stands there: a request beside a task that says all does no harm. */
const NADA = 0.8;
/** From here on another sentence may be what was answered: one time in three it is. */
const OUTRA = 0.05;
/** So many words that the task needs make a sentence part of the request: "[the certificate ran out]. can someone renew it?" */
const PALAVRAS = 1;

type JanelaApontada = JanelaLida & {
  logitPedido: readonly number[]; // where the message points in the conversation; at the first place: nowhere
  logitCitado: readonly number[]; // whether a task made of it needs the word's sentence
};
interface Frase {
  linha: number;
  nome: string;
  dita: string;
  ini: number;
  fim: number;
  vez: number; // how likely the message answers it
  citadas: number; // how many of its words a task needs
  feito: number; // how much its likeliest word looks like the deed that was asked for
}
interface Marca {
  ini: number;
  feito: boolean;
  certeza: number;
}

export function pedidoDito(janela: JanelaApontada, tags: readonly string[]): AskedWords {
  const { seq, logitTags } = janela;
  const proprias = logitTags.filter((valores, i) => seq[i] === 1 && FEITO_OU_COISA.test(tags[maior(valores)] ?? ''));
  const propriaIncerta = proprias.some((valores) => softmax(valores)[maior(valores)]! < PROPRIA);
  return { ...pedidoDaConversa(janela, tags), propriaIncerta };
}

function pedidoDaConversa(janela: JanelaApontada, tags: readonly string[]): Omit<AskedWords, 'propriaIncerta'> {
  const { ctxTxt, msg, offsets, seq, logitTags } = janela;
  const marcas = logitTags.flatMap((valores, i): Marca[] => {
    const papel = seq[i] === 0 ? (tags[maior(valores)] ?? '') : '';
    if (!FEITO_OU_COISA.test(papel)) return [];
    return [{ ini: offsets[i]![0], feito: FEITO.test(papel), certeza: 1 - softmax(valores)[tags.indexOf('O')]! }];
  });
  const vezes = softmax(janela.logitPedido);
  const frases = frasesDaConversa(janela, tags, vezes);
  const [pedido, ...outras] = frases.toSorted((a, b) => b.vez - a.vez);
  const nenhum = { pedido: '', daLinha: -1, seguro: false, ouEntao: '', incerto: false };
  if (!pedido || vezes[0]! >= NADA) return nenhum; // it answers nothing that stands there
  const dele = [pedido];
  for (const frase of outras.toSorted((a, b) => b.citadas - a.citadas)) {
    const cabe = [...dele, frase].reduce((soma, { dita }) => soma + dita.length, 0) <= CABEM;
    if (frase.nome === pedido.nome && frase.citadas >= PALAVRAS && cabe) dele.push(frase);
  }
  const outra = outras.find((frase) => !dele.includes(frase));
  const numaConversa = ctxTxt.includes(SEP_CTX); // between several rows too much can be mistaken
  const certeza = marcas.reduce((soma, marca) => soma + marca.certeza, 0) / marcas.length;
  const nele = ({ ini }: Marca) => dele.some((frase) => frase.ini <= ini && ini < frase.fim);
  return {
    pedido: comNome(pedido.nome, juntarFrases(dele)),
    daLinha: pedido.linha,
    seguro: dele.reduce((soma, { vez }) => soma + vez, 0) >= SEGURO,
    ouEntao: outra && outra.vez >= OUTRA ? comNome(outra.nome, outra.dita) : '',
    incerto: numaConversa
      ? !(retomado(marcas, ctxTxt, msg) && marcas.every((marca) => nele(marca) && marca.certeza >= CADA_UMA))
      : !marcas.every(nele) || (pedido.feito >= PEDIDO && certeza < CERTO),
  };
}

/** The sentences of the rows, and how likely each is what the message answers. */
function frasesDaConversa(
  { ctxTxt, offsets, seq, logitTags, logitCitado }: JanelaApontada,
  tags: readonly string[],
  vezes: readonly number[],
): Frase[] {
  const feitos = tags.flatMap((tag, i) => (FEITO.test(tag) ? [i] : []));
  const doContexto = offsets.flatMap(([ini], i) =>
    seq[i] === 0 ? [{ ini, vez: vezes[i]!, citada: softmax([0, logitCitado[i]!])[1]!, chances: softmax(logitTags[i]!) }] : [],
  );
  const tocadas = doContexto.filter(({ chances }) => maior(chances) !== tags.indexOf('O')).map(({ ini }) => ini);
  let desde = 0;
  return ctxTxt.split(SEP_CTX).flatMap((linha, n) => {
    const nome = remetente(linha);
    const fala = desde + nome.length + 2;
    const daLinha = [...linha.slice(nome.length + 2).matchAll(FRASE)].map(({ 0: frase, index }, i): Frase => {
      const [ini, fim] = [i ? fala + index : desde, fala + index + frase.length];
      const nela = doContexto.filter((peca) => peca.ini >= ini && peca.ini < fim);
      return {
        linha: n,
        nome,
        dita: soOPedido(
          frase,
          tocadas.map((lugar) => lugar - fala - index),
        ),
        ini,
        fim,
        vez: nela.reduce((soma, { vez }) => soma + vez, 0),
        citadas: nela.reduce((soma, { citada }) => soma + citada, 0),
        feito: Math.max(0, ...nela.flatMap(({ chances }) => feitos.map((papel) => chances[papel]!))),
      };
    });
    desde += linha.length + SEP_CTX.length;
    return daLinha;
  });
}

/** "eu levo", after "alguém *leva* _o bolo_?": the answer has the verb of the request, and its thing stands right behind it. */
function retomado(marcas: readonly Marca[], ctxTxt: string, msg: string): boolean {
  const coisa = marcas.find(({ feito }) => !feito);
  const feito = marcas.findLast(({ feito }) => feito);
  if (!coisa || !feito || feito.ini > coisa.ini || ctxTxt.slice(feito.ini, coisa.ini).includes(SEP_CTX)) return false;
  const [verbo = '', ...entre] = separar(ctxTxt.slice(feito.ini, coisa.ini));
  const raiz = semAcento(verbo).slice(0, 3);
  return (
    entre.length <= 2 &&
    !DIZER.test(verbo) &&
    !SO_DELE.test(ctxTxt.slice(coisa.ini)) &&
    semAcento(msg)
      .split(/[^a-z]+/)
      .some((palavra) => palavra === 'faco' || (raiz.length > 2 && palavra !== 'assim' && palavra.startsWith(raiz)))
  );
}

/** Of what is to be said, the words count: "fala umas palavras na hora do bolo". */
const DIZER = /^(?:fal|di[gz]|avis|pergunt|cont|tell|ask|say|let)/i;
/** "leva [o meu] junto" */
const SO_DELE = /^(?:[oa]s? )?(?:meus?|minhas?) (?:junto|tamb[ée]m|tb|a[ií]|l[áa])(?!\p{L})/iu;

/** "my husband hit me again, [can I sleep at yours?]": a sentence from the clause on that asks, and in which something was marked. */
function soOPedido(frase: string, tocadas: readonly number[]): string {
  const nela = tocadas.filter((lugar) => lugar >= 0 && lugar < frase.length);
  const inicios = [...frase.matchAll(/, /g)].map(({ index }) => index + 2);
  const marcada = nela.length ? (inicios.findLast((ini) => ini <= Math.min(...nela)) ?? 0) : 0;
  const pedido = frase.slice(marcada);
  return (PEDE.test(pedido) && separar(pedido).length > 2 ? pedido : frase).trim().replace(ABERTURA, '');
}

const comNome = (nome: string, dita: string): string => `${nome.replace(/^~\s*/, '')}: ${dita}`;

/** "The form is on the table. can you post it?" */
function juntarFrases(dele: readonly Frase[]): string {
  const ditas = dele.toSorted((a, b) => a.ini - b.ini).map(({ dita }) => dita);
  const todas = ditas.map((dita, i) => (i < ditas.length - 1 && !/[.!?]$/.test(dita) ? `${dita}.` : dita)).join(' ');
  const juntas = todas.replace(/(?<!\.)\.$/, '');
  return juntas.replace(/ \(([^()]*)\)$/, ', $1'); // what a task has in brackets at its end is its day
}

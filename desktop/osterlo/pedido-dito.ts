/** What was asked of the person, in the words of who asked. */
import type { JanelaLida } from './montagem.ts';
import { comMaiuscula, separar } from './palavras.ts';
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

/** How sure the marks must be on average where a single row was answered: below this a task made of them was often none. */
const CERTO = 0.9;
/** Of the message's own words: below this most tasks had lost some. */
const PROPRIA = 0.9;
const CABEM = 200;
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
/** Among the sentences, where one must be meant. Less sure, it mostly was another where the chat began above what the model reads. */
const SEGURO = 0.6;
/** So surely must the message answer nothing that stands there: a request beside a task that says all does little harm. */
const NADA = 0.95;
/** From here on another sentence may be what was answered: mostly it is, or belongs to it. */
const OUTRA = 0.2;
/** So surely must a note need a sentence to quote it beside the request: "[the certificate ran out]. can someone renew it?" */
const PRECISA = 0.15;
/** And one of few words, which mostly is "good good": */
const PRECISA_CURTA = 0.3;
const CURTA = 4;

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
  citada: number; // how surely a task needs it
}

export function pedidoDito(janela: JanelaApontada, tags: readonly string[]): AskedWords {
  const { seq, logitTags } = janela;
  const proprias = logitTags.filter((valores, i) => seq[i] === 1 && FEITO_OU_COISA.test(tags[maior(valores)] ?? ''));
  const propriaIncerta = proprias.some((valores) => softmax(valores)[maior(valores)]! < PROPRIA);
  return { ...pedidoDaConversa(janela, tags), propriaIncerta };
}

function pedidoDaConversa(janela: JanelaApontada, tags: readonly string[]): Omit<AskedWords, 'propriaIncerta'> {
  const { offsets, seq, logitTags } = janela;
  const marcas = logitTags.flatMap((valores, i) => {
    const papel = seq[i] === 0 ? (tags[maior(valores)] ?? '') : '';
    return FEITO_OU_COISA.test(papel) ? [{ ini: offsets[i]![0], certeza: 1 - softmax(valores)[tags.indexOf('O')]! }] : [];
  });
  const vezes = softmax(janela.logitPedido);
  const frases = frasesDaConversa(janela, tags, vezes);
  const [pedido, ...outras] = frases.toSorted((a, b) => b.vez - a.vez);
  const nenhum = { pedido: '', daLinha: -1, seguro: false, ouEntao: '', incerto: false };
  if (!pedido || vezes[0]! >= NADA) return nenhum; // it answers nothing that stands there
  const dele = [pedido];
  for (const frase of outras.toSorted((a, b) => b.citada - a.citada)) {
    const cabe = [...dele, frase].reduce((soma, { dita }) => soma + dita.length, 0) <= CABEM;
    if (frase.nome === pedido.nome && precisa(frase) && cabe) dele.push(frase);
  }
  const outra = outras.find((frase) => !dele.includes(frase));
  const certeza = marcas.reduce((soma, marca) => soma + marca.certeza, 0) / marcas.length;
  const tudoNele = marcas.every(({ ini }) => pedido.ini <= ini && ini < pedido.fim);
  return {
    pedido: comNome(pedido.nome, juntarFrases(dele)),
    daLinha: pedido.linha,
    seguro: dele.reduce((soma, { vez }) => soma + vez, 0) >= SEGURO * (1 - vezes[0]!),
    ouEntao: outra && outra.vez >= OUTRA ? comNome(outra.nome, outra.dita) : '',
    incerto: dele.length > 1 || !tudoNele || certeza < CERTO,
  };
}

const precisa = ({ dita, citada }: Frase): boolean => citada >= (separar(dita).length < CURTA ? PRECISA_CURTA : PRECISA);

/** The sentences of the rows, and how likely each is what the message answers. */
function frasesDaConversa(
  { ctxTxt, offsets, seq, logitTags, logitCitado }: JanelaApontada,
  tags: readonly string[],
  vezes: readonly number[],
): Frase[] {
  const doContexto = offsets.flatMap(([ini], i) =>
    seq[i] === 0 ? [{ ini, vez: vezes[i]!, citada: softmax([0, logitCitado[i]!])[1]!, papel: maior(logitTags[i]!) }] : [],
  );
  const tocadas = doContexto.filter(({ papel }) => papel !== tags.indexOf('O')).map(({ ini }) => ini);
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
        citada: Math.max(0, ...nela.map(({ citada }) => citada)),
      };
    });
    desde += linha.length + SEP_CTX.length;
    return daLinha;
  });
}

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

/** What was asked of the person, in the words of who asked. */
import type { JanelaLida } from './montagem.ts';
import { SEP_CTX } from './preparar.ts';
import { remetente } from './regras/conversa.ts';
import { maior, softmax } from './sessao.ts';

export interface AskedWords {
  pedido: string; // "Henrik: Please check if your passport is still valid"; empty when no deed was asked for
  incerto: boolean; // the network may have marked other words than those that are meant, or joined what stands apart
}

/** On the average of the marked words: below this every second task was wrong, above it one in seven. */
const CERTO = 0.88;
const CABEM = 140;
const FEITO = /acao|ACTION/;
const FEITO_OU_COISA = /acao|ACTION|objeto|OBJECT/;
const FRASE = /(?:[^.!?]|[.!?](?=\S))+[.!?]*/g;
const RISO = /^(?:k{2,}|(?:ha){2,}h?|(?:rs)+|lol)[\s,]+/i;

interface Frase {
  nome: string;
  dita: string;
  pede: boolean;
  coisa: boolean;
}

export function pedidoDito({ ctxTxt, offsets, seq, logitTags }: JanelaLida, tags: readonly string[]): AskedWords {
  const marcas = logitTags.flatMap((valores, i) => {
    const papel = seq[i] === 0 ? (tags[maior(valores)] ?? '') : '';
    if (!FEITO_OU_COISA.test(papel)) return [];
    const certeza = 1 - softmax(valores)[tags.indexOf('O')]!;
    return [{ ini: offsets[i]![0], feito: FEITO.test(papel), certeza }];
  });
  let desde = 0;
  const frases = ctxTxt.split(SEP_CTX).flatMap((linha): Frase[] => {
    const nome = remetente(linha);
    const fala = desde + nome.length + 2;
    const dela = [...linha.slice(nome.length + 2).matchAll(FRASE)].map(({ 0: dita, index }) => {
      const ini = fala + index;
      const suas = marcas.filter((marca) => marca.ini >= ini && marca.ini < ini + dita.length);
      return { nome, dita: dita.trim().replace(RISO, ''), pede: suas.some(({ feito }) => feito), coisa: suas.some(({ feito }) => !feito) };
    });
    desde += linha.length + SEP_CTX.length;
    return dela;
  });
  const pedido = frases.findLast(({ pede }) => pede);
  if (!pedido) return { pedido: '', incerto: false };
  const juntou = !pedido.coisa && frases.some(({ coisa }) => coisa); // "my sister loved that polish. can you bring it?"
  const certeza = marcas.reduce((soma, marca) => soma + marca.certeza, 0) / marcas.length;
  return { pedido: comoSeDisse(pedido, frases), incerto: juntou || certeza < CERTO };
}

/** The sentence that asks, with what else the network marked of the same person's: "The logo is too big. reduce it and resend" */
function comoSeDisse(pedido: Frase, frases: readonly Frase[]): string {
  const ditas = frases.filter(({ nome, pede, coisa }) => (pede || coisa) && nome === pedido.nome).map(({ dita }) => dita);
  const todas = ditas.map((dita, i) => (i < ditas.length - 1 && !/[.!?]$/.test(dita) ? `${dita}.` : dita)).join(' ');
  const dito = todas.length <= CABEM ? todas : pedido.dita;
  return `${pedido.nome.replace(/^~\s*/, '')}: ${dito.replace(/ \(([^()]*)\)$/, ', $1')}`; // what a task has in brackets at its end is its day
}

/** What was asked of the person, in the words of who asked. */
import type { JanelaLida } from './montagem.ts';
import { letras, semAcento, separar } from './palavras.ts';
import { SEP_CTX } from './preparar.ts';
import { CONTA_DE_SI, FRASE, PEDE, radicais, remetente, temRaiz } from './regras/conversa.ts';
import { maior, softmax } from './sessao.ts';

export interface AskedWords {
  pedido: string; // "Henrik: Please check if your passport is still valid"; empty when nothing there was meant
  outros: string[]; // what else was asked
  soACoisa: boolean; // no deed was asked for: "Lia: can I borrow the drill?" names the thing alone
  incerto: boolean; // a task made of the marked words may say something else than was asked
  propriaIncerta: boolean; // the same of the message's own words
  emGrupo: boolean; // several people speak
}

/** How sure the marks must be on average: below this every second task was wrong, above it one in seven. */
const CERTO = 0.88;
/** Of each marked word, where a whole chat's request becomes a task of its own words. */
const CADA_UMA = 0.9;
/** Of the message's own words: below this most tasks had lost some. */
const PROPRIA = 0.55;
const CABEM = 140;
const FEITO = /acao|ACTION/;
const FEITO_OU_COISA = /acao|ACTION|objeto|OBJECT/;
const RISO = /^(?:k{2,}|(?:ha){2,}h?|(?:rs)+|lol)[\s,]+/i;
/** "could you restart it?", but not "Sofia is out at five, can you fetch her?" */
const APONTA = /^(?:[^\s,]+ ){0,9}(?:it|them|her|him|el[ae]s?|del[ae]s?|nel[ae]s?|isso|disso|nisso)(?!\p{L})/iu;

interface Frase {
  nome: string;
  dita: string;
  feito: boolean;
  coisa: boolean;
}
interface Marca {
  ini: number;
  feito: boolean;
  certeza: number;
}

export function pedidoDito(janela: JanelaLida, tags: readonly string[]): AskedWords {
  const { seq, logitTags } = janela;
  const proprias = logitTags.filter((valores, i) => seq[i] === 1 && FEITO_OU_COISA.test(tags[maior(valores)] ?? ''));
  const propriaIncerta = proprias.some((valores) => softmax(valores)[maior(valores)]! < PROPRIA);
  return { ...pedidoDaConversa(janela, tags), propriaIncerta };
}

function pedidoDaConversa(
  { ctxTxt, msg, offsets, seq, logitTags }: JanelaLida,
  tags: readonly string[],
): Omit<AskedWords, 'propriaIncerta'> {
  const marcas = logitTags.flatMap((valores, i): Marca[] => {
    const papel = seq[i] === 0 ? (tags[maior(valores)] ?? '') : '';
    if (!FEITO_OU_COISA.test(papel)) return [];
    return [{ ini: offsets[i]![0], feito: FEITO.test(papel), certeza: 1 - softmax(valores)[tags.indexOf('O')]! }];
  });
  const tocadas = offsets.flatMap(([ini], i) => (seq[i] === 0 && maior(logitTags[i]!) !== tags.indexOf('O') ? [ini] : []));
  let desde = 0;
  const frases = ctxTxt.split(SEP_CTX).flatMap((linha): Frase[] => {
    const nome = remetente(linha);
    const fala = desde + nome.length + 2;
    const dela = [...linha.slice(nome.length + 2).matchAll(FRASE)].map(({ 0: dita, index }) => {
      const ini = fala + index;
      const suas = marcas.filter((marca) => marca.ini >= ini && marca.ini < ini + dita.length);
      return {
        nome,
        dita: soOPedido(
          dita,
          tocadas.map((lugar) => lugar - ini),
        ),
        feito: suas.some(({ feito }) => feito),
        coisa: suas.some(({ feito }) => !feito),
      };
    });
    desde += linha.length + SEP_CTX.length;
    return dela;
  });
  const nomes = new Set(frases.map(({ nome }) => primeiroNome(nome)));
  const paraOutro = ({ dita }: Frase) => nomes.size > 1 && nomes.has(primeiroNome(dita)); // "Gareth bring a coat", in a group with Gareth
  const pede = (frase: Frase) => !paraOutro(frase) && (PEDE.test(frase.dita) || !CONTA_DE_SI.test(frase.dita));
  const pedido = frases.findLast((frase) => frase.feito && pede(frase)) ?? frases.findLast(({ feito }) => feito);
  const coisa = frases.findLast((frase) => frase.coisa && pede(frase)) ?? frases.findLast(({ coisa }) => coisa);
  const dela = respondida(frases.filter(pede), msg, pedido ?? coisa);
  const marcada = dela ?? pedido ?? coisa;
  const numaConversa = ctxTxt.includes(SEP_CTX); // between several rows too much can be mistaken
  const juntas = !pedido || pedido.coisa || !coisa; // unlike "my sister loved that polish. can you bring it?"
  const certeza = marcas.reduce((soma, marca) => soma + marca.certeza, 0) / marcas.length;
  return {
    ...(marcada
      ? comoSeDisse(
          marcada,
          frases.filter((frase) => !paraOutro(frase)),
          msg,
        )
      : { pedido: '', outros: [] }),
    soACoisa: !pedido && !dela,
    emGrupo: nomes.size > 1,
    incerto: numaConversa
      ? !!marcada && !(pedido?.coisa && !dela && retomado(marcas, ctxTxt, msg) && marcas.every((marca) => marca.certeza >= CADA_UMA))
      : !juntas || (!!pedido && certeza < CERTO),
  };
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
      .some((palavra) => palavra === 'faco' || (raiz.length > 2 && palavra.startsWith(raiz)))
  );
}

/** Of what is to be said, the words count: "fala umas palavras na hora do bolo". */
const DIZER = /^(?:fal|di[gz]|avis|pergunt|cont|tell|ask|say|let)/i;
/** "leva [o meu] junto" */
const SO_DELE = /^(?:[oa]s? )?(?:meus?|minhas?) (?:junto|tamb[ée]m|tb|a[ií]|l[áa])(?!\p{L})/iu;

/** "I can do the 22nd, Sally" answers whoever spoke of the 22nd, whatever the network marked. */
function respondida(frases: readonly Frase[], msg: string, marcada: Frase | undefined): Frase | undefined {
  if (marcada && emComum(marcada, msg)) return;
  return frases.findLast((frase) => PEDE.test(frase.dita) && emComum(frase, msg));
}
function emComum({ dita }: Frase, msg: string): boolean {
  const ditas = radicais(msg);
  return radicais(dita).some((raiz) => temRaiz(ditas, raiz));
}
/** "my husband hit me again, [can I sleep at yours?]": a sentence from the clause on in which something was marked. */
function soOPedido(frase: string, tocadas: readonly number[]): string {
  const inicios = [0, ...[...frase.matchAll(/, /g)].map(({ index }) => index + 2)];
  const marcada = inicios.findLast((ini) => ini <= Math.min(...tocadas.filter((lugar) => lugar >= 0))) ?? 0;
  return frase
    .slice(tocadas.some((lugar) => lugar >= 0 && lugar < frase.length) ? marcada : 0)
    .trim()
    .replace(RISO, '');
}

/** The sentence that asks; behind it the one that names its thing, or what "it" is: "Ana: reduce it and resend. The logo is too big" */
function comoSeDisse(pedido: Frase, frases: readonly Frase[], msg: string): Pick<AskedWords, 'pedido' | 'outros'> {
  const semCoisa = !pedido.coisa || APONTA.test(pedido.dita);
  const suas = frases.filter((frase) => frase !== pedido && frase.nome === pedido.nome);
  const antes = suas.findLast(
    (frase) => frases.indexOf(frase) < frases.indexOf(pedido) && PEDE.test(frase.dita) && frase.dita.includes(' '),
  );
  const coisas = semCoisa ? suas.filter(({ coisa }) => coisa) : [];
  const outros = suas.filter(
    (frase) => !coisas.includes(frase) && (frase.feito || frase.coisa) && (PEDE.test(frase.dita) || emComum(frase, msg)),
  );
  const ditas = [pedido, ...(semCoisa && antes && !coisas.length && !outros.length ? [antes] : coisas)].map(({ dita }) => dita);
  const dito = juntarFrases(ditas).replace(/ \(([^()]*)\)$/, ', $1'); // what a task has in brackets at its end is its day
  return { pedido: `${pedido.nome.replace(/^~\s*/, '')}: ${dito}`, outros: outros.map(({ dita }) => dita) };
}
/** "can you post it? The form is on the table"; the first alone, where all are too long. */
export function juntarFrases(frases: readonly string[]): string {
  const todas = frases.map((dita, i) => (i < frases.length - 1 && !/[.!?]$/.test(dita) ? `${dita}.` : dita)).join(' ');
  return (todas.length <= CABEM ? todas : frases[0]!).replace(/(?<!\.)\.$/, '');
}
const primeiroNome = (texto: string): string => letras(separar(texto.replace(/^~/, ''))[0]);

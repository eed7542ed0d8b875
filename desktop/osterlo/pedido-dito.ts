/** What was asked of the person, in the words of who asked. */
import type { JanelaLida } from './montagem.ts';
import { semAcento, separar } from './palavras.ts';
import { SEP_CTX } from './preparar.ts';
import { CONTA_DE_SI, FALTA, FRASE, nomeDe, PEDE, radicais, remetente, temRaiz } from './regras/conversa.ts';
import { maior, softmax } from './sessao.ts';

export interface AskedWords {
  pedido: string; // "Henrik: Please check if your passport is still valid"; empty when nothing there was dizAlgo
  outros: string[]; // what else was asked
  seguro: boolean; // no other sentence of the chat may as well have been meant
  ouEntao: string; // the next likely one, if there is any
  soACoisa: boolean; // no deed was asked for: "Lia: can I borrow the drill?" names the thing alone
  incerto: boolean; // a task made of the marked words may say something else than was asked
  propriaIncerta: boolean; // the same of the message's own words
  emGrupo: boolean; // several people speak
}

/** How sure the marks must be on average: below this every second task was wrong, above it one in seven. */
const CERTO = 0.82;
/** Of each marked word, where a whole chat's request becomes a task of its own words. */
const CADA_UMA = 0.84;
/** Of the message's own words: below this most tasks had lost some. */
const PROPRIA = 0.55;
const CABEM = 140;
const FEITO = /acao|ACTION/;
const COISA = /objeto|OBJECT/;
const FEITO_OU_COISA = /acao|ACTION|objeto|OBJECT/;
const RISO = /^(?:k{2,}|(?:ha){2,}h?|(?:rs)+|lol)[\s,]+/i;
/** From here on a sentence surely enough asks for a deed, or names the thing. */
const PEDIDO = 0.3;
const COISA_DITA = 0.2;
const COISA_CERTA = 0.6;
const TALVEZ = 0.1;
const EM_COMUM = 0.2;
const EM_FALTA = 0.3;
/** So much likelier than any other, nineteen in twenty were what was asked; below it three in four. */
const SEGURO = 0.4;

/** "could you restart it?", but neither "Sofia is out at five, can you fetch her?" nor "bring my hoodie, I left it at yours" */
const APONTA =
  /^(?:(?!(?:the|an?|my|your|our|his|her|those|[oa]s?|uma?|meus?|minhas?|[st]eus?|[st]uas?) |\p{L}+['’]s )[^\s,]+ ){0,9}(?:it|them|her|him|el[ae]s?|del[ae]s?|nel[ae]s?|isso|disso|nisso|one(?=$|[.!?,]| (?:today|please|pls))|some|um peda[çc]o)(?!\p{L})/iu;
const NOME_NO_MEIO = /\s\p{Lu}\p{Ll}+.* (?:it|them|her|him|el[ae]s?|del[ae]s?)(?!\p{L})/u;
const soAponta = (dita: string): boolean => APONTA.test(dita) && !NOME_NO_MEIO.test(dita);

interface Frase {
  nome: string;
  dita: string;
  feito: number; // how much its likeliest word looks like the deed that was asked for
  coisa: number; // the same for the thing
  peso: number;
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

function pedidoDaConversa(janela: JanelaLida, tags: readonly string[]): Omit<AskedWords, 'propriaIncerta'> {
  const { ctxTxt, msg, offsets, seq, logitTags } = janela;
  const marcas = logitTags.flatMap((valores, i): Marca[] => {
    const papel = seq[i] === 0 ? (tags[maior(valores)] ?? '') : '';
    if (!FEITO_OU_COISA.test(papel)) return [];
    return [{ ini: offsets[i]![0], feito: FEITO.test(papel), certeza: 1 - softmax(valores)[tags.indexOf('O')]! }];
  });
  const frases = frasesDaConversa(janela, tags);
  const coisa = maisProvavel(frases, ({ coisa, peso }) => coisa + peso);
  const dita = maisProvavel(frases, chance);
  const temPedido = (dita?.feito ?? 0) >= PEDIDO;
  const dizAlgo = !!dita && Math.max(dita.feito, dita.coisa) >= TALVEZ;
  const numaConversa = ctxTxt.includes(SEP_CTX); // between several rows too much can be mistaken
  const juntas = !temPedido || dita === coisa || !coisa || coisa.coisa < 0.5; // unlike "my sister loved that polish. can you bring it?"
  const certeza = marcas.reduce((soma, marca) => soma + marca.certeza, 0) / marcas.length;
  return {
    ...(dizAlgo ? comoSeDisse(dita, frases) : { pedido: '', outros: [], seguro: false, ouEntao: '' }),
    soACoisa: !temPedido,
    emGrupo: new Set(frases.map(({ nome }) => nome)).size > 1,
    incerto: numaConversa
      ? dizAlgo && !(dita === coisa && retomado(marcas, ctxTxt, msg) && marcas.every((marca) => marca.certeza >= CADA_UMA))
      : !juntas || (temPedido && certeza < CERTO),
  };
}

const maisProvavel = (frases: readonly Frase[], quanto: (frase: Frase) => number): Frase | undefined =>
  frases.reduce<Frase | undefined>((a, b) => (a && quanto(a) > quanto(b) ? a : b), undefined);
const chance = ({ feito, coisa, peso }: Frase): number => Math.max(feito, 0.85 * coisa) + peso;

/** The sentences of the rows, and how much each looks like what was asked. */
function frasesDaConversa({ ctxTxt, msg, offsets, seq, logitTags }: JanelaLida, tags: readonly string[]): Frase[] {
  const doPapel = (papel: RegExp) => tags.flatMap((tag, i) => (papel.test(tag) ? [i] : []));
  const [feitos, coisas] = [doPapel(FEITO), doPapel(COISA)];
  const chances = logitTags.map((valores, i) => (seq[i] === 0 ? softmax(valores) : []));
  const tocadas = offsets.flatMap(([ini], i) => (seq[i] === 0 && maior(logitTags[i]!) !== tags.indexOf('O') ? [ini] : []));
  const linhas = ctxTxt.split(SEP_CTX);
  const nomes = linhas.map((linha) => nomeDe(remetente(linha)));
  const ditas = radicais(msg);
  let desde = 0;
  return linhas.flatMap((linha, n): Frase[] => {
    const nome = remetente(linha);
    const fala = desde + nome.length + 2;
    desde += linha.length + SEP_CTX.length;
    return [...linha.slice(nome.length + 2).matchAll(FRASE)].map(({ 0: frase, index }) => {
      const ini = fala + index;
      const nela = chances.filter((_, i) => seq[i] === 0 && offsets[i]![0] >= ini && offsets[i]![0] < ini + frase.length);
      const maisAlta = (papeis: readonly number[]) => Math.max(0, ...nela.flatMap((valores) => papeis.map((papel) => valores[papel]!)));
      const aOutro = nomes.some((outro, i) => outro !== nomes[n] && nomes[i] === nomeDe(frase)); // "Gareth bring a coat", in a group with Gareth
      const emComum = radicais(frase).some((raiz) => temRaiz(ditas, raiz)); // "I can do the 22nd" answers whoever spoke of the 22nd
      const dita = soOPedido(
        frase,
        tocadas.map((lugar) => lugar - ini),
      );
      return {
        nome,
        dita,
        feito: maisAlta(feitos),
        coisa: maisAlta(coisas),
        peso:
          (emComum ? EM_COMUM : 0) +
          (FALTA.test(frase) ? EM_FALTA : 0) -
          (CONTA_DE_SI.test(dita) && !PEDE.test(dita) ? PEDIDO : 0) -
          Number(aOutro),
      };
    });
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
      .some((palavra) => palavra === 'faco' || (raiz.length > 2 && palavra.startsWith(raiz)))
  );
}

/** Of what is to be said, the words count: "fala umas palavras na hora do bolo". */
const DIZER = /^(?:fal|di[gz]|avis|pergunt|cont|tell|ask|say|let)/i;
/** "leva [o meu] junto" */
const SO_DELE = /^(?:[oa]s? )?(?:meus?|minhas?) (?:junto|tamb[ée]m|tb|a[ií]|l[áa])(?!\p{L})/iu;

/** "my husband hit me again, [can I sleep at yours?]": a sentence from the clause on in which something was marked. */
function soOPedido(frase: string, tocadas: readonly number[]): string {
  const inicios = [0, ...[...frase.matchAll(/, /g)].map(({ index }) => index + 2)];
  const marcada = inicios.findLast((ini) => ini <= Math.min(...tocadas.filter((lugar) => lugar >= 0))) ?? 0;
  return frase
    .slice(tocadas.some((lugar) => lugar >= 0 && lugar < frase.length) ? marcada : 0)
    .trim()
    .replace(RISO, '');
}

/** The sentence that asks, and the one that names its thing: "Ana: reduce it and resend. The logo is too big" */
function comoSeDisse(pedido: Frase, frases: readonly Frase[]): Pick<AskedWords, 'pedido' | 'outros' | 'seguro' | 'ouEntao'> {
  const suas = frases.filter(({ nome }) => nome === pedido.nome);
  const coisa = maisProvavel(suas, ({ coisa, peso }) => coisa + Math.min(peso, 0))!;
  const dela = coisa !== pedido && coisa.coisa >= COISA_DITA ? coisa : undefined;
  const antes = frases
    .slice(0, frases.indexOf(pedido))
    .findLast(({ nome, dita }) => nome === pedido.nome && PEDE.test(dita) && dita.includes(' '));
  const aponta = soAponta(pedido.dita);
  const aoLado = frases[frases.indexOf(pedido) - 1]; // "Now the programme. Can somebody collect it?"
  const vizinha = aponta && aoLado?.nome === pedido.nome && aoLado.coisa >= TALVEZ && (dela?.coisa ?? 0) < COISA_CERTA ? aoLado : undefined;
  const ditas = [pedido, vizinha ?? dela ?? (aponta || pedido.coisa < PEDIDO ? antes : undefined)].filter((frase) => frase !== undefined);
  const outros = suas.filter((frase) => !ditas.includes(frase) && frase.feito >= 0.5 && PEDE.test(frase.dita));
  const dito = juntarFrases(ditas.map(({ dita }) => dita)).replace(/ \(([^()]*)\)$/, ', $1'); // what a task has in brackets at its end is its day
  const ouEntao = maisProvavel(
    frases.filter((frase) => !ditas.includes(frase)),
    chance,
  );
  const seguro = !ouEntao || chance(pedido) - chance(ouEntao) >= SEGURO;
  return {
    pedido: comNome(pedido.nome, dito),
    outros: outros.map(({ dita }) => dita),
    seguro,
    ouEntao: ouEntao && chance(ouEntao) >= PEDIDO ? comNome(ouEntao.nome, ouEntao.dita) : '',
  };
}
const comNome = (nome: string, dita: string): string => `${nome.replace(/^~\s*/, '')}: ${dita}`;

/** "can you post it? The form is on the table"; the first alone, where all are too long. */
export function juntarFrases(frases: readonly string[]): string {
  const todas = frases.map((dita, i) => (i < frases.length - 1 && !/[.!?]$/.test(dita) ? `${dita}.` : dita)).join(' ');
  return (todas.length <= CABEM ? todas : frases[0]!).replace(/(?<!\.)\.$/, '');
}

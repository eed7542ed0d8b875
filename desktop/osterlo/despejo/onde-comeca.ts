/** Which words are one thing? "ligar pro banco pagar a luz" are two, "mandar o relatório [até sexta] pro Nuno" is one. */
import { ABREVIADAS, conjunto } from '../palavras.ts';
import { CERTO, type Coisa, type Despejo, ehCoisa, maisVotado, numeroDaLista, type Palavra, primeiraDesde } from './coisa.ts';

const QUASE_CERTO = 0.5;
/** No thing ends in one of these: "conferir se eu [anexei o contrato]". */
const LIGA = conjunto(`
  de do da dos das no na nos nas em num numa pro pra pros pras para pelo pela com sem sobre por o a os as um uma aquele aquela meu minha meus minhas
  que pq porque cuz se ta tá pode because cause cos bc it of the an my your his her our for with from at to if about is are can could would should must deve
  i he she eu`);
/** "passar na farmácia [pegar o remédio]" is one errand. */
const VAI_A = /^(?:passar|passo|vou|ir|voltar|dar um pulo) (?:n[ao]s?|em|at[ée]|l[áa])(?: \p{L}+){1,4}$/iu;
const FOI_A = /\s(?:vai|vem|passa) (?:n[ao]s?|em|l[áa]|aqui)(?: \p{L}+){0,4}$/iu;
/** "o corte do Theo [e da] Nina" */
const DE = /^\s*(?:e|and) (?:d[aeo]s?|of)\s/i;
const MAIS_UMA = /(?:^|\s)(?:e|and) $/i;

const ABREVIADA = new RegExp(`^(?:${ABREVIADAS})$`, 'i');

/** "comprar linha [o zíper já comprei]", "ligar pra minha esposa [a carga já foi liberada]" */
const E_JA_FEITO =
  /(?<=\S \S+)(?: (?:e|and))? (?:[oa]s?|the) (?:\p{L}+ ){1,2}(?:j[áa] (?:\p{L}{2,}ei|fiz|foi)|(?:pay|paid|done|sorted|fixed|is paid|is done) already)(?!\p{L}).*$/iu;
/** "change my password [cause it leaked]", "feed the cat, [not gonna do the dishes]", "the passport [ugh]" */
const SO_DIZ = /(?<=\S \S+),?\s(?:(?:cause|cuz|cos|because|porque|pq) \S.*|not (?:gonna|going to|doing) .*|ugh|lol|haha)$/i;
/** "mandar a cotação [e]", "ring Jo [erm need] to tax the van" */
const SOLTO_NO_FIM =
  /(?:(?<!\s)\s+(?:(?:(?:has been|was|got|is) )?(?:moved|changed|pushed|shifted|bumped|postponed)(?: back| forward| me| us| it)? to|(?:mudou|passou|ficou|fica) pr[ao]|(?:is|are) now|agora é|(?:erm|uhm?|hmm|ahn)(?: (?:i )?need(?: to)?)?|e|and|mas|but|a[íi]|ent[ãa]o|then|so|eu|i|que el[ae]|which|that['’]?s|is|are|é|because|cause|cuz|cos|pq|porque|for|got|the|que|if|still|also|tamb[ée]m|s[óo]|only))+$/i;

const LONGO = 200;
/** Where a thing ends, without what only leads over to the next one. */
export const semSolto = (texto: string, ini: number, fim: number): number => {
  const dito = texto.slice(Math.max(ini, fim - LONGO), fim - numeroDaLista(texto, fim)).trimEnd();
  return (
    Math.max(ini, fim - LONGO) + dito.length - ((E_JA_FEITO.exec(dito) ?? SO_DIZ.exec(dito) ?? SOLTO_NO_FIM.exec(dito))?.[0].length ?? 0)
  );
};

export function coisasMarcadas(_: Coisa[], d: Despejo): Coisa[] {
  const grupos: Palavra[][] = [];
  for (const p of d.palavras) {
    const grupo = grupos.at(-1);
    // "my passport [expires in march]": a word that the network half saw goes on with the thing beside it
    if (grupo && quaseSegue(d, grupo.at(-1)!, p)) grupo.push({ ...p, tipo: grupo[0]!.tipo });
    if (p.dita || !ehCoisa(p.tipo)) continue;
    if (grupo && continua(d, grupo, p)) grupo.push(p);
    else grupos.push([...quaseAntes(d, p), p]);
  }
  return grupos
    .filter((grupo) => {
      const sobra = ehSobra(d.texto, grupo);
      if (sobra) for (const p of grupo) p.tipo = '';
      return !sobra;
    })
    .map((grupo, i, todos) => {
      const tipo = maisVotado(grupo.map(({ tipo }) => tipo as Coisa['tipo']));
      const dita = grupo.at(-1)!.fim;
      const seguinte = Math.min(
        todos[i + 1]?.[0]?.ini ?? d.texto.length,
        d.ditos.find((q) => q.ini >= dita && !q.min)?.ini ?? d.texto.length,
      );
      const fim = ateOFim(d.texto, dita, seguinte);
      const ini = inicioDe(d.texto, grupo[0]!.ini, fim);
      const inteira = semSolto(d.texto, ini, fim);
      const soNome =
        /^(?!.*\s(?:to|at|from|for) ).*['’]s$/i.test(d.texto.slice(ini, inteira)) && d.ditos.some((q) => q.ini === inteira + 1)
          ? inteira - 2
          : inteira; // "interview's thursday"
      return { ini, fim: soNome, tipo, quando: [], certeza: grupo[0]!.abre };
    })
    .filter(({ ini, fim }) => /\p{L}{2}|\d\p{L}/u.test(d.texto.slice(ini, fim)) && !d.lingua.soFuncional(d.texto.slice(ini, fim)));
}

/** "[Under-15s] play saturday": the word before, which looked like a thing of no certain kind */
function quaseAntes({ texto, palavras }: Despejo, p: Palavra): Palavra[] {
  const antes = palavras[primeiraDesde(palavras, p.ini) - 1];
  const nela = antes && !antes.tipo && !antes.dita && antes.quase > 1 && /^ $/.test(texto.slice(antes.fim, p.ini));
  return nela && !LEVA_ADIANTE.test(texto.slice(antes.ini, antes.fim)) ? [{ ...antes, tipo: p.tipo, abre: p.abre }] : [];
}

const quaseSegue = ({ texto, lugar, duvida }: Despejo, antes: Palavra, p: Palavra): boolean =>
  !p.dita &&
  !p.tipo &&
  p.quase >= duvida &&
  /^[ \t]+$/.test(texto.slice(antes.fim, p.ini)) &&
  lugar.oracao(antes.ini) === lugar.oracao(p.ini) &&
  !LEVA_ADIANTE.test(texto.slice(p.ini, p.fim));
/** Words that begin a clause of their own. */
const LEVA_ADIANTE =
  /^(?:e|and|i|eu|he|she|we|they|it|el[ea]s?|que|q|that|which|is|are|so|then|but|mas|ent[ãa]o|a[íi]|still|also|oh|ah|um|uh|because|pq|porque)$/i;

/** "I'm a [plumber] for God's sake": a weak mark that should go on with a thing, but stands alone, is none. */
const ehSobra = (texto: string, grupo: readonly Palavra[]): boolean =>
  grupo[0]!.abre === 0 &&
  !/^(?:eu|i)$/i.test(texto.slice(grupo[0]!.ini, grupo[0]!.fim)) &&
  grupo.every(({ quase }) => quase < SOBRA) &&
  !/(?:^|[\r\n.,;!?]| \/|(?:min|hour|hora)\p{L}* (?:of|de))[^\p{L}\d]*$/iu.test(
    texto.slice(Math.max(0, grupo[0]!.ini - 14), grupo[0]!.ini),
  );
const SOBRA = 1.5;

/** "the wifi [is down]", "my tutor [he is waiting for the essay]": what is to be done about it is in these words. */
export const E_QUEBRADO =
  "(?:is|are|['’]s) (?:still )?(?:down|broken|leaking|dripping|slipping|squeaking|jammed|stuck|clogged|blocked|cracked|dead|overdue)(?!\\p{L})";
const PIFOU = new RegExp(`^ ${E_QUEBRADO}`, 'iu');
const ESPERA = /^ (?:s?he |they )?(?:is|are|['’]s) (?:still )?waiting (?:(?:for|on) (?:the |my |an? )?\p{L}+)?/iu;
/** "fazer aquele curso de [cerâmica]": no thing ends in such a word. */
function ateOFim(texto: string, fim: number, seguinte = texto.length): number {
  const resto = texto.slice(fim, Math.min(seguinte, fim + 60));
  const conta = PIFOU.exec(resto) ?? ESPERA.exec(resto);
  if (conta) return fim + conta[0].length;
  const aberta = /(?:\s(?:d[aeo]s?|com|pr[ao]|sem|sobre|of|to|with|from|about)|getting)$/i.test(texto.slice(Math.max(0, fim - 7), fim));
  return aberta ? fim + /^[^\r\n,;.!?()]{0,40}(?!\p{L})/u.exec(texto.slice(fim, seguinte))![0].trimEnd().length : fim;
}

/** Without a small word before it, and with the one that it can't do without: "[não] esquecer a chave". */
function inicioDe(texto: string, ini: number, fim: number): number {
  const dito = texto.slice(ini, fim);
  const nao =
    /^(?:esque|perder|deixar|forget|miss|lose)/i.test(dito) &&
    /(?:^|\s)(n[ãa]o|don['’]?t|do not) $/i.exec(texto.slice(Math.max(0, ini - 8), ini));
  return nao ? ini - nao[1]!.length - 1 : ini + (/^(?:of|de|que|q|and|e) /i.exec(dito)?.[0].length ?? 0);
}

/** A word beside the thing before it, and what stands between them. */
interface Encontro {
  grupo: readonly Palavra[]; // the words of the thing so far
  antes: Palavra; // the last of them
  p: Palavra;
  entre: string;
  semDitos: string; // `entre` without days, hours and lengths
  soLiga: boolean; // there are only small words in it
  dito: string; // the thing so far, its last word, and this one
  dita: string;
  esta: string;
  maisUma: boolean; // "and" or "e" comes right before it
  abre: boolean; // the network rather sees a new thing
  abertura: string; // the thing's first word
  outroDono: boolean; // one of them is somebody else's, the other isn't
  verbo(palavra: string): boolean;
  infinitivo(palavra: string): boolean;
}

/** The first that fits says whether the word goes on with the thing. */
const REGRAS: [segue: boolean, cabe: (x: Encontro) => boolean][] = [
  [false, ({ entre }) => /[\r\n;]| \/ /.test(entre)], // "pão / leite"
  [true, ({ entre, dita, p, abertura, infinitivo }) => entre === ' ' && /^\d+$/.test(dita) && infinitivo(abertura) && p.abre < CERTO], // "find 3 [pay stubs]"
  [false, ({ entre, dita }) => /[.!?] /.test(entre) && !(/^\. $/.test(entre) && ABREVIADA.test(dita))], // but "ligar pra dra. [Helena]", "vistoria do apto. [71]"
  [false, ({ entre, esta }) => entre.includes(',') && /^(?:then|depois)$/i.test(esta)], // "laundrette, [then the football]"
  [
    false,
    ({ entre, p, antes, abertura, infinitivo, esta }) =>
      entre.includes(',') &&
      !(/^, ?$/.test(entre) && vaiAdiante(antes, p) && !(infinitivo(abertura) && infinitivo(esta)) && !PRECISA.test(esta)),
  ], // but "a sheet, [white, king size]", "balcão, [limpar]"
  [false, ({ entre, abertura, esta }) => /^ & $/.test(entre) && [abertura, esta].every((dita) => ARTIGO.test(dita))], // "the thank you notes & [the garage door guy]"
  [false, ({ entre, antes }) => antes.tipo === 'OUTRA' && / (?:eu|i) $/i.test(entre)], // "o marido busca as crianças eu [levo no futebol]"
  [true, ({ entre, semDitos, antes }) => antes.tipo === 'OUTRA' && semDitos !== entre && /^\s*(?:pr[ao]|para|to) $/i.test(semDitos)], // "o Rui vem às 7 pra [pegar a escada]"
  [false, ({ entre, antes, p, abre }) => PORQUE.test(entre) && antes.tipo !== p.tipo && abre], // "estudar porque [a prova é sexta]"
  [true, ({ entre, semDitos, soLiga, p }) => TEM_PALAVRA.test(entre) && semDitos === entre && soLiga && p.abre < CERTO], // "refill the prescription at [Walgreens]"
  [false, ({ entre, semDitos, esta }) => semDitos !== entre && /^(?:e|and)$/i.test(esta)], // "uma call 14h30 [e as crianças] 15h15"
  [false, ({ entre, semDitos, esta }) => semDitos !== entre && /^ \d{1,2}(?: ?min\p{L}*)? (?:de|of)(?: |$)/u.test(entre + esta)], // "20 min de piano e 10 de [alongamento]"
  [true, ({ entre, semDitos, soLiga, antes, p }) => semDitos !== entre && soLiga && vaiAdiante(antes, p)], // "mandar o relatório até sexta [pro Nuno]"
  [
    true,
    ({ entre, semDitos, antes, dito, esta, infinitivo }) =>
      antes.tipo === 'OUTRA' && semDitos !== entre && !semDitos.trim() && FOI_A.test(dito) && infinitivo(esta),
  ], // "a Neide vai na cooperativa hoje [pegar o cheque]"
  [true, ({ entre, antes, p }) => ESPERA.test(entre) && vaiAdiante(antes, p)], // "my tutor he is waiting [for the essay]"
  [false, ({ entre }) => TEM_PALAVRA.test(entre)],
  [
    false,
    ({ maisUma, p, grupo, antes, infinitivo, esta }) =>
      maisUma && p.abre > 0 && infinitivo(esta) && grupo.length > 2 && antes.tipo !== 'OUTRA',
  ], // "buy stamps and [tell Ollie]"
  [
    false,
    ({ maisUma, grupo, abre, outroDono, verbo, infinitivo, abertura, esta, dita }) =>
      (maisUma || grupo.length > 2 || (infinitivo(abertura) && ALGUEM.test(esta))) && abre && outroDono && !verbo(dita),
  ], // "season the chicken and [Marcia brings the drinks]", "comprar mais [o Beto traz a escada]"
  [false, ({ maisUma, antes, abre, esta }) => maisUma && antes.tipo === 'OUTRA' && abre && ALGUEM.test(esta)], // "my daughter's cooking and [the man from Sky is coming]"
  [false, ({ maisUma, grupo, p, infinitivo, dito }) => maisUma && grupo.length === 2 && p.abre > 0 && !infinitivo(dito.split(' ', 1)[0]!)], // "wipes and [calpol]"
  [false, ({ antes, grupo, esta, dita }) => antes.tipo === 'OUTRA' && grupo.length > 2 && /^(?:eu|i)$/i.test(esta) && !LIGA.has(dita)], // "o Léo busca as crianças e [eu levo no futebol]"
  [true, ({ dito, p }) => VAI_A.test(dito) && p.abre < CERTO], // "passar na farmácia [pegar o remédio]"
  [true, ({ dita, p }) => LIGA.has(dita) && p.abre < CERTO], // "conferir se eu [anexei o contrato]"
  [true, ({ verbo, esta, p }) => p.abre < (verbo(esta) ? QUASE_CERTO : CERTO)], // "começar aquele [trabalho]"
];
const CURTA = 8; // words
const PORQUE = /^,? (?:pq|porque|because|bc|cos|cuz|cause) $/i;
const vaiAdiante = (antes: Palavra, p: Palavra): boolean => p.abre === 0 && p.tipo === antes.tipo;
const PRECISA = /^(?:i|we|need|eu|preciso|tenho|falta)$/i; // "get the freezer fixed, [need the printer sorted]"
const ARTIGO = /^(?:the|an?|my|our|[oa]s?|uma?|meus?|minhas?)$/i;
const TEM_PALAVRA = /[\p{L}\d]/u;
const ALGUEM = /^(?:\p{Lu}|(?:the|my|[oa]s?|minha|meu)$)/u;

function continua({ texto, infinitivo, verbo, ditos }: Despejo, grupo: readonly Palavra[], p: Palavra): boolean {
  const antes = grupo.at(-1)!;
  const entre = texto.slice(antes.fim, p.ini);
  const temPalavra = TEM_PALAVRA.test(entre);
  const deles = temPalavra ? ditos.slice(primeiraDesde(ditos, antes.fim), primeiraDesde(ditos, p.ini)) : [];
  const semDitos = deles.reduceRight((r, q) => (q.ini < antes.fim ? r : r.slice(0, q.ini - antes.fim) + r.slice(q.fim - antes.fim)), entre);
  const ditas = temPalavra ? (semDitos.toLowerCase().match(/[\p{L}\d]+/gu) ?? []) : [];
  const encontro: Encontro = {
    // written out: spreading another object here took a sixth of the time
    grupo,
    antes,
    p,
    entre,
    semDitos,
    infinitivo,
    verbo,
    soLiga: ditas.length < 4 && ditas.every((w, i) => LIGA.has(w) || (!i && DE.test(semDitos))),
    dito: grupo.length > CURTA ? '' : texto.slice(grupo[0]!.ini, antes.fim),
    dita: texto.slice(antes.ini, antes.fim).toLowerCase(),
    esta: texto.slice(p.ini, p.fim),
    maisUma: MAIS_UMA.test(texto.slice(Math.max(0, p.ini - 5), p.ini)),
    abertura: texto.slice(grupo[0]!.ini, grupo[0]!.fim),
    abre: p.abre > QUASE_CERTO,
    outroDono: (antes.tipo === 'OUTRA') !== (p.tipo === 'OUTRA'),
  };
  return REGRAS.find(([, cabe]) => cabe(encontro))?.[0] ?? false;
}

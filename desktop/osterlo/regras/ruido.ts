/** What is said around a promise: "haha ok Sue, … xx" */
import { aparar, conjunto, letras, maiuscula, palavra, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, remetente } from './conversa.ts';
import { ehRiso } from './listas.ts';

const RUIDO = conjunto(`
  yes yeah yesh yep yup ya aye sure ok okay k kk right alright fine cool lol omg aww aw oh ah haha great lovely perfect no worries problem prob probs bother nae
  thanks thank sorry god bless sweet righto alrighty wonderful grand regards hi hiya hey hello morning afternoon evening sir maam ma reverend father coach auntie uncle sis bro dear darling mate x xx xxx then so and
  oi ola bom boa dia tarde noite sim claro beleza blz fechado combinado certo perfeito tranquilo opa oxe oxente vixe egua uai bah nossa ai ta bom e entao viu visse ne kkk rs obrigado obrigada valeu desculpa relaxa
  mana mano amor vida mae pai tia tio filho filha querido querida professor professora doutor doutora pastor chefe patrao sargento dona seu senhor senhora`);
/** "put me down", "consider it done", "conta comigo" say no more than "ok". */
const ACEITA = new Set([
  ...RUIDO,
  ...conjunto(`
  will do can i ill id im on it got that this to with me leave you u for is am be love would happy absolutely consider say less of course
  put down my pleasure honour done deal but now the fair enough sounds both all not at please good thing wont gladly
  eu faco fazer faz vou pode deixar deixa comigo cmg conta contar consigo posso isso ja aqui por com certeza tudo bem prazer maior mesmo o a os as dois duas que pra`),
]);
/** "right [I'll go round]", but not "fine dining it is" */
const EU = conjunto('i ill im id will eu vou te ja');
export const EU_VOU = "i['’]?ll|i will|i['’]?m (?:gonna|going to)";
/** "[I'll] go round tonight", "[vou] chamar o técnico": a task begins with its deed, unless it speaks to somebody: "I'll send you the list". */
const VOU = new RegExp(`^(?:${EU_VOU}|i shall|gonna|will|let me) (?=\\p{L})|^(?:eu )?vou (?=\\p{L}+[aeio]r(?!\\p{L}))`, 'iu');
const VOCE = palavra('you|u|ya|ye|your|yours|ur|yous|us|te|voc[êe]s?|vcs?|contigo|seus?|suas?|teus?|tuas?');
/** At its marks and emojis, but not "two loaves, and a pot of jam". */
const PEDACOS =
  /(?<=[,.!?]|\p{Extended_Pictographic}\u{FE0F}?|(?:^| )(?:k{3,}|(?:ha){2,}h?|lol)) +(?!\p{Extended_Pictographic}|(?<=, +)(?:and|e|&|or|ou) )/iu;
const PONTA = /[\s,.!:;-]/;
const CARINHA =
  /(?<![\s,.!\p{Extended_Pictographic}])(?:[\s,.!]*(?:\p{Extended_Pictographic}[\u{1F3FB}-\u{1F3FF}\u{FE0F}\u{200D}]*|(?<= )x+))+$/u;

/** A sentence without what only surrounds it, in a chat with these people; empty when it says no more than yes, and when. */
export function semRuido(frase: string, quando: string, linhas: Conversa, marcas: readonly string[]): string {
  const nomes = new Set(contextoParaModelo(linhas).flatMap((linha) => separar(remetente(linha)).map(letras)));
  const so = (palavras: ReadonlySet<string>) => (dita: string) =>
    separar(dita)
      .map(letras)
      .every((palavra) => !palavra || palavras.has(palavra) || nomes.has(palavra) || ehRiso(palavra));
  const pedacos = frase.replace(/^@\S+ (?:\p{Lu}\p{L}+ )?/u, '').split(PEDACOS);
  if (so(ACEITA)(pedacos.join(' ').replace(quando, ' '))) return '';
  const marcado = (pedaco: string) => marcas.some((marca) => pedaco.includes(marca));
  const diz = (pedaco: string) => separar(pedaco).length > 2 || marcado(pedaco); // "deep breath, I'll sort it"
  const [de, ate] = [
    pedacos.findIndex((pedaco) => diz(pedaco) && !so(RUIDO)(pedaco)),
    pedacos.findLastIndex((pedaco) => !so(RUIDO)(pedaco)),
  ];
  const soAceita = de < 0 || (de > 0 && so(ACEITA)(pedacos[0]!) && !pedacos.slice(de).some(marcado)); // "aye nae bother, have a ball"
  if (marcas.length && soAceita) return '';
  const ditas = separar(aparar(pedacos.slice(Math.max(0, de), ate + 1 || undefined).join(' '), PONTA).replace(CARINHA, ''));
  const eu = ditas.findIndex((dita) => !RUIDO.has(letras(dita)) && !ehRiso(dita));
  const dita = (EU.has(letras(ditas[eu])) ? ditas.slice(eu) : ditas).join(' ');
  return VOCE.test(dita) || !VOU.test(dita) ? dita : maiuscula(dita.replace(VOU, ''));
}

/** "…, Att., Renata Prado" */
export const semAssinatura = (mensagem: string): string => mensagem.replace(ASSINATURA, '$1');
const ASSINATURA =
  /([.!?,\n])\s{0,3}(?:att|abs|atenciosamente|abra[çc]os?|(?:kind |best |warm )?regards|best wishes|yours sincerely|cheers)[,.!]*(?:\s+\p{Lu}[\p{L}.]*){0,4}\s*$/iu;

/** "yep cake's on me", "vou. só terminar a janta" */
export const comecaComSim = (frase: string): boolean => SIM.test(frase);
const SIM =
  /^\P{L}*(?:(?:e|and|but|mas|phew|lol|(?:a?ha){2,}h?|k{3,})(?!\p{L})\P{L}*)*(?:ye+[ahsp]*|yup|aye|ok|sure|will do|of course|sim|vou|claro|pode deixar|deixa comigo|fechado)(?!\p{L})/iu;

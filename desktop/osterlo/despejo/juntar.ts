/** Which marked stretches of a dump are one task, and which one is two. */
import { conjunto } from '../palavras.ts';
import { separarDuas } from './duas-em-uma.ts';
import { CERTEZA, type DumpSpan } from './marcas.ts';

type Infinitivo = (palavra: string) => boolean;

/** No task ends in one of these, and none begins with "da": "abrir a carta do [banco]". */
const LIGA = conjunto(`
  de do da dos das no na nos nas em pro pra pros pras para pelo pela com o a os as um uma aquele aquela meu minha meus minhas
  que pq porque se because cause cos bc it of the an my your his her our for with from at to se ta tá can could would should pode i he she eu`);
/** "ligar pra dra. [Helena]" */
const ABREVIADA = /(?:^|\s)(?:dra?|sra?|profa?|av|mrs?|ms|st|sgt|ext|re)$/i;
const CONTINUA = /^[ \t]+(?:(?:e|and) )?(?:d[aeo]s?|of)[ \t]/i;

/** "Levar" marked one way and "o gato na vacina" another are one task; two of one kind side by side are two. */
export function juntar(texto: string, trechos: readonly DumpSpan[], infinitivo: Infinitivo = () => false): DumpSpan[] {
  const lista: DumpSpan[] = [];
  let antes: DumpSpan | undefined; // the last task, with the deadlines inside it
  let comPrazo: DumpSpan | undefined; // the last task, when a deadline has come behind it
  for (const t of trechos) {
    if (comPrazo && t.tarefa && ondeFica(texto, comPrazo, t, infinitivo)) {
      comPrazo.fim = t.fim;
      continue;
    }
    if (antes && t.tarefa && (t.corte ?? 0) < CERTEZA && continua(texto, antes, t, infinitivo)) {
      if (t.fim - t.ini > antes.fim - antes.ini) antes.tipo = t.tipo;
      antes.fim = t.fim;
      continue;
    }
    const s = { ...t };
    lista.push(s);
    if (s.tarefa) [antes, comPrazo] = [s, undefined];
    else if (antes && s.fim > antes.fim) [antes, comPrazo] = [undefined, antes];
  }
  return lista
    .map((t) => (ehMinha(texto, t, infinitivo) ? { ...t, tipo: 'HOJE' } : t))
    .flatMap((t) => separarDuas(texto, t, infinitivo))
    .sort((a, b) => a.ini - b.ini);
}

/** "the setlist needs finishing" and "only thing left is the bins" name nobody who does it. */
const A_FAZER =
  /^(?:the )?only thing left |\s(?:needs? (?:\p{L}{2,}ing|to be \p{L}+ed|doing)|precisam? (?:ser \p{L}+d[oa]s?|de (?:conserto|reparo|limpeza|revis[ãa]o|troca)))$/iu;

/** "toner: pedir" */
const SO_O_VERBO = /^\p{L}+: (\p{L}+)$/u;
/** "ver se o João vai", "ring the dentist for him": who is told to do it is the person, unless a name stands before, "Márcio: ver o reembolso". */
function ehMinha(texto: string, t: DumpSpan, infinitivo: Infinitivo): boolean {
  if (t.tipo !== 'OUTRA') return false;
  const dito = texto.slice(t.ini, t.fim);
  if (A_FAZER.test(dito) || infinitivo(SO_O_VERBO.exec(dito)?.[1] ?? '')) return true;
  if (!/(?:^|[\r\n.,;!?(/-]|\s(?:e|and|then|depois))\s*$/i.test(texto.slice(Math.max(0, t.ini - 10), t.ini))) return false;
  return infinitivo((MANDA.exec(dito) ?? MANDA_ALGUEM.exec(dito))?.[1] ?? '') && !ESPERA.test(dito);
}
/** "esperar a Jana", "ver se o Rui pagou" */
const ESPERA = /^(?:esperar|aguardar|wait) |\s(?:se|if|whether) .*(?:\p{L}{2}(?:ou|iu|eu|ed)|has|have)(?!\p{L})/iu;
const MANDA_ALGUEM = /^(\p{Ll}+) \p{Lu}/u;
const MANDA = /^(\p{L}+) (?:[oa]s?|uma?|se|com|quem|pr[ao]|para|n[ao]|the|an?|my|your|his|her|our|if|who|whether|with|up) /iu;

const LUGAR =
  /^(?:n[ao]s? )?(?:sala|bloco|port[ãa]o|bar|restaurante|caf[ée]|shopping|escrit[óo]rio|cl[íi]nica|hospital|cart[óo]rio|clube|room|gate)(?!\p{L})/iu;
/** "jantar 19h [com a Ana]", "sign up tomorrow [at the desk]" */
const SEGUE = /^(?:re|com|pr[ao]|para|em|n[ao]s?|d[aeo]s?|sobre|at|on|with|in|about|from) /i;
/** "confirmar quinta 19h [no bar do Zeca]", "prova 8h [sala 203]" */
function ondeFica(texto: string, antes: DumpSpan, t: DumpSpan, infinitivo: Infinitivo): boolean {
  const [lugar, ...resto] = texto
    .slice(t.ini, t.fim)
    .replace(/^n[ao]s? /i, '')
    .split(' ');
  const [entre, dito] = [texto.slice(antes.fim, t.ini), texto.slice(t.ini, t.fim)];
  if (!/^(?!.* (?:e|and|but|mas) )[^;.!?()\r\n]{1,30}$/i.test(entre)) return false;
  if (entre.includes(',')) return /\d/.test(entre) && /^(?:n[ao]|at|in) (?:the )?\p{L}+$/iu.test(dito); // "terça, 14h15, [no fórum]"
  const praIsso = /^(?:pr[ao]|para|to) /i.test(dito) || (antes.tipo === 'OUTRA' && /\s(?:pr[ao]|para|to) $/i.test(entre)); // "vem às 7 pra [pegar a escada]"
  const aberto = /\s(?:n[ao]s?|em|com|d[aeo]s?|at|in|with|for|of) $/i.test(entre); // "no sábado no [meu lugar]"
  return (
    praIsso || (aberto && !infinitivo(dito.split(' ', 1)[0]!)) || ((LUGAR.test(lugar!) || SEGUE.test(dito)) && !resto.some(infinitivo))
  );
}

const MAL_ABRE = 0.5;
function continua(texto: string, antes: DumpSpan, t: DumpSpan, infinitivo: Infinitivo): boolean {
  const [dita, entre, esta] = [texto.slice(antes.ini, antes.fim), texto.slice(antes.fim, t.ini), texto.slice(t.ini, t.fim)];
  if (ABREVIADA.test(dita) && /^[.:][ \t]*$/.test(entre)) return true;
  if (!/^d[aeo]s? /i.test(dita) && CONTINUA.test(texto.slice(antes.fim, t.ini + 4))) return true;
  if (!/^[ \t]*$/.test(entre)) return false;
  const ditas = dita.split(/\s+/);
  const nova = ditas.length > 1 && infinitivo(ditas[0]!) && infinitivo(esta.split(/\s/, 1)[0]!); // "fill in the sheet [call Perth]"
  const outraCoisa = ditas.length === 2 && /^(?:and|e)$/i.test(ditas[1]!); // "wipes and [calpol]"
  if (t.corte! < MAL_ABRE && !nova && !outraCoisa) return true; // the model itself hardly sees a new task
  const deOutro = ditas.length > 2 && [antes.tipo, t.tipo].includes('OUTRA'); // "call the doctor [their dad picks them up]"
  const aberta =
    LIGA.has(ditas.at(-1)!.toLowerCase()) ||
    / falta \d{1,2}$/.test(dita) ||
    (ditas.length === 2 && /^\d{1,2}$/.test(ditas[1]!) && infinitivo(ditas[0]!)) ||
    (infinitivo(ditas.at(-1)!) && ARTIGO.test(esta));
  return aberta || ELA_TEM.test(dita + entre + esta.slice(0, 5)) || SEGUE.test(esta) || (antes.tipo !== t.tipo && !nova && !deOutro);
}
/** "levar a vó no postinho, ela [tem exame]" */
const ELA_TEM = / (?:el[ae]|they|it) +(?:tem|vai|has|is|are|will)(?!\p{L})\S*\s?\S*$/iu;
/** "vem pegar [a escada]" */
const ARTIGO = /^(?:[oa]s?|uma?|the|an?|my|your) /i;

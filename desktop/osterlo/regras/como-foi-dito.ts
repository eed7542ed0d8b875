/** The task's last form. Where rows of a chat had to be understood, it says what the person wrote and what that answers, and guesses nothing. */
import { escapar, maiuscula, palavra, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito, FRASE, remetente } from './conversa.ts';
import { type ModelReading, type PartReading, type ReadMessage, textoDe } from './leitura.ts';
import { dentroDe, semPrazo } from './listas.ts';
import { diaDito, dizQuando, ehDiaOuHora, prazoDele, quandoDito, quandosDitos } from './prazo-da-tarefa.ts';
import { comecaComSim, EU_VOU, semRuido } from './ruido.ts';
import { soAponta } from './so-aponta.ts';

export type Lida = PartReading & { frase: string; enviada: string }; // the sentence as it was sent

/**
 * After "Lia: can I borrow the drill?" and other rows     becomes
 *   "sure", which says nothing itself                     Lia: can I borrow the drill?
 *   "haha ok, I'll drop it round on Friday"               Drop it round on Friday — Lia: can I borrow the drill? (on Friday)
 */
export async function comoFoiDito<T extends Lida>(lidas: readonly T[], mensagem: string, linhas: Conversa, ler: ReadMessage): Promise<T[]> {
  const ditas = contextoParaModelo(linhas);
  const curta = separar(mensagem).length <= POUCAS && lidas.every(({ contextLines, pedido }) => contextLines && pedido);
  const certas = (ditas.length < 2 || curta) && lidas.every((lida) => ehCerta(lida) && !(lida.contextLines && lidas.length > 1));
  if (certas || !lidas.length) return lidas.map((lida) => comDia(lida, linhas));
  if (!ditas.length) return [...new Set(lidas.map(({ enviada }) => enviada))].flatMap((enviada) => daFrase(lidas, enviada, mensagem));

  const inteira = await ler(mensagem, ditas);
  const marcadas = marcasDe(inteira).filter((marca) => mensagem.includes(marca));
  const marcada = (frase: string) => marcadas.some((marca) => frase.includes(marca));
  const doDia = umaPorDia(lidas.filter((lida) => (!lida.contextLines || lida.doProprio) && marcada(lida.frase)));
  if (doDia.length > 1)
    return Promise.all(
      doDia.map(async (lida) => {
        const dividida = doDia.some((outra) => outra !== lida && outra.enviada === lida.enviada);
        const frase = dividida ? lida.frase : lida.enviada;
        return comOQuePediram(lida, [frase], await ler(frase, ditas), linhas);
      }),
    );
  const frases = frasesDe(mensagem).filter((frase) => marcada(frase) || comecaComSim(frase));
  const marcadasEm = lidas.filter(({ frase }) => marcada(frase));
  const lida = marcadasEm.find(diaDito) ?? marcadasEm[0] ?? lidas[0]!;
  return [comOQuePediram(lida, frases.length ? frases : lidas.map(({ enviada }) => enviada), inteira, linhas)];
}

const frasesDe = (mensagem: string): string[] => (mensagem.match(FRASE) ?? []).map((frase) => frase.trim());
const feitosDe = ({ partes }: Partial<ModelReading>): string[] => [...(partes?.acao ?? []), ...(partes?.objeto ?? [])].map(textoDe);
const marcasDe = (lida: Partial<ModelReading>): string[] => [...feitosDe(lida), ...(lida.partes?.prazo ?? []).map(textoDe)];

/** Deeds are one task, unless each has its own day. */
const umaPorDia = <T extends Lida>(lidas: readonly T[]): T[] => {
  const dias = new Map(lidas.map((lida) => [diaDito(lida), lida] as const).toReversed());
  return dias.size > 1 ? [...dias].flatMap(([dia, lida]) => (dia ? [lida] : [])).toReversed() : [...lidas.slice(0, 1)];
};

/** Without a conversation: the sentence's deeds where all are certain, else the sentence, with the one before it that it points at. */
function daFrase<T extends Lida>(lidas: readonly T[], enviada: string, mensagem: string): T[] {
  const suas = lidas.filter((lida) => lida.enviada === enviada);
  if (suas.every(ehCerta)) return suas.map((lida) => comDia(lida, []));
  const doDia = umaPorDia(suas);
  if (doDia.length > 1) return doDia.map((lida) => comOQuePediram(lida, [soAponta(lida.tarefa) ? enviada : lida.frase], {}, []));
  const frases = frasesDe(mensagem);
  const lugar = frases.findIndex((frase) => enviada.startsWith(frase));
  const antes = suas.some(({ tarefa }) => soAponta(tarefa)) ? frases.slice(Math.max(0, lugar - 1), lugar) : [];
  return [comOQuePediram(suas.find(diaDito) ?? suas[0]!, [...antes, enviada], {}, [])];
}

const POUCAS = 3; // "eu levo", after "quem leva o bolo?" and other rows

/** Whether the task that was put together can stand: of the message alone, or of the one row that it answers. */
const ehCerta = (lida: Lida): boolean => !DUVIDAS.some((vale) => vale(lida, semPrazo(lida.tarefa).texto));

/** What a task put together may have lost. */
const DUVIDAS: ((lida: Lida, texto: string) => boolean | undefined)[] = [
  ({ contextLines, propriaIncerta, incerto }) => (contextLines ? incerto : propriaIncerta), // the network isn't sure which words make it
  ({ semVerbo }) => semVerbo,
  (lida) => lida.lingua === 'en' && lida.semObjeto && !lida.contextLines, // "sure, I'll print 5 copies", of what?
  (_, texto) => soAponta(texto),
  ({ frase, enviada, contextLines }, texto) => frase !== enviada && (contextLines > 0 || !texto.includes(' ')), // "passo lá e [pego]"
  ({ frase, partes }) => LIGA.test(entreFeitos(frase, (partes?.acao ?? []).map(textoDe))), // "update the rota and stick it on the wall"
  (lida) => quandosDitos(lida).length > 1, // "the cake at 4 and the kids at 5"
  ({ lingua, tarefa }) => !!semPrazo(tarefa).prazo && !dizQuando(lingua, dentroDe(semPrazo(tarefa).prazo)), // "sort out the invoice (thing)"
  ({ frase, contextLines }, texto) => (contextLines > 0 ? QUEM.test(texto) : !texto.includes(' ') && QUEM.test(frase)), // "Ligar", of "ligo pra ele"
  ({ frase, contextLines }, texto) => {
    const [dele] = DE_QUEM.exec(texto) ?? [];
    return !!dele && (contextLines > 0 || !frase.includes(dele)); // "Revisar minha apresentação", which is Marcos's
  },
  ({ pedido = '' }) => ME_LEVA.test(pedido), // "Levar na escola", after "me leva na escola?"
  ({ contextLines }, texto) => contextLines > 0 && CUIDA.test(texto), // no deed was found: "Take care of the stall"
  (_, texto) => FALTA_ALGO.some((falta) => falta.test(texto)),
];
const entreFeitos = (frase: string, feitos: readonly string[]): string => {
  const lugares = feitos.map((feito) => frase.search(palavra(escapar(feito), ''))).filter((lugar) => lugar >= 0);
  return frase.slice(Math.min(...lugares), Math.max(...lugares));
};
const LIGA = /\s(?:and|n|&|then|e|aí|depois)\s/iu;
const QUEM = palavra('her|him|them|it|el[ae]s?');
const DE_QUEM = palavra('your|ur|my|[st]eus?|[st]uas?|meus?|minhas?');
const ME_LEVA = /(?<!\p{L})(?:me|nos) (?:lev|busc|acompanh|encontr|peg(?:a|ar|ue)(?!\p{L}))/iu;
const CUIDA = /^(?:cuidar d|take care of )/i;
/** "a chart of the last (12 months)", "confirmar com o sobre o cachorro", "levar sobre polvos" */
const FALTA_ALGO = [
  / (?:a partir|the (?:bloody|damn|fucking)|the|an?|of|from|for|last|next|my|his|your|i|she|he|they|we|who)$/i,
  / (?:[oa]s?|[dn][oa]s?|ao|pr[oa]|com|para|sobre) (?:sobre|se|com|para|pra|por|que) /i,
  /^(?:levar|trazer|mandar|pegar|buscar|comprar|entregar) (?:sobre|e|que) /i,
];

function comDia<T extends Lida>(lida: T, linhas: Conversa): T {
  const { texto, prazo } = semPrazo(lida.tarefa);
  const quando = prazo || diaDito(lida);
  return { ...lida, tarefa: texto + (contextoParaModelo(linhas).length > 1 ? prazoDele(lida, quando, linhas)[0] : quando) };
}

function comOQuePediram<T extends Lida>(lida: T, frases: readonly string[], lido: Partial<ModelReading>, linhas: Conversa): T {
  const { pedido = '', ouEntao = '' } = lido;
  const { prazo } = semPrazo(lida.tarefa);
  const sua = { ...lida, frase: frases.join(' '), pedido }; // "Fico eu. O senhor terá a minuta [na quinta]"
  const [dele] = prazoDele(sua, prazo || diaDito(sua), linhas);
  const marcado = quandoDito(sua, dentroDe(dele));
  const marcas = marcasDe(lido);
  const ditas = [...new Set(frases)].map((frase) => [frase, semRuido(frase, marcado, linhas, marcas)] as const);
  const aceitou = !!pedido && ditas.some(([, dita]) => !dita); // "I can do both. [I walk past there every day]"
  const diz = (frase: string) => !aceitou || PROMETO.test(frase) || feitosDe(lido).some((feito) => frase.includes(feito));
  const disse = ditas.flatMap(([frase, dita]) => (dita && diz(frase) ? [dita] : [])).join('. ');
  const quando = ehDiaOuHora(lida.lingua, marcado) || !disse.includes(marcado) ? marcado : ''; // "when I'm home" stands there already
  const partes = [maiuscula(disse || (pedido ? '' : lida.frase)), umDosDois(pedido, ouEntao) || comQuemFalava(lida, linhas)];
  return { ...lida, tarefa: partes.filter(Boolean).join(' — ') + (quando && ` (${quando})`) };
}

/** "yes ma'am! [I'll bring my mac and cheese]" */
const PROMETO = palavra(`${EU_VOU}|vou`);

/** "on it", after "the staging cert expires friday" and "someone has to call the bank": the person knows which. */
function umDosDois(pedido: string, ouEntao: string): string {
  if (!ouEntao || pedido.includes(dito(ouEntao))) return pedido;
  return `${pedido} / ${remetente(ouEntao) === remetente(pedido) ? dito(ouEntao) : ouEntao}`;
}

/** Where nothing that the program sees was answered: at least in which chat. */
function comQuemFalava({ lingua }: Lida, linhas: Conversa): string {
  const nomes = new Set(contextoParaModelo(linhas).map((linha) => remetente(linha).replace(/^~\s*/, '')));
  return nomes.size ? `${lingua === 'en' ? 'in the chat with' : 'na conversa com'} ${[...nomes].join(', ')}` : '';
}

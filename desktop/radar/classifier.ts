/** What a sent message does, told by its words alone: a promise, news about an older one, or talk. */
import { conjunto, palavras } from '../osterlo/palavras.ts';
import { acharPrazo } from '../osterlo/portugues/prazos.ts';
import { foldForCompare, normalizeMessage, says } from './message.ts';

type EventType = 'PROMISE' | 'PROGRESS' | 'DELIVERY' | 'DELEGATION' | 'DEADLINE_CHANGE' | 'CANCELLATION' | 'CHAT';
export interface OutgoingVerdict {
  eventType: EventType;
  confidence: 'high' | 'medium' | 'none';
  reason: string;
}

const any = (words: string) => `(?:${palavras(words).join('|')})`;

const ACTIONS = any(`
  agendar atualizar checar compartilhar conferir confirmar entregar enviar fazer finalizar ligar mandar marcar olhar
  organizar passar preparar providenciar responder resolver retornar revisar terminar ver verificar`);
const PRESENT_VERBS = any(`
  envio mando respondo retorno confirmo entrego finalizo termino faco faço reviso verifico checo marco agendo falo aviso passo vejo
  olho escrevo chamo ligo levo trago subo combino assumo fecho resolvo cuido adianto peco peço separo organizo preparo providencio`);
const HANDED_ON = any('fazer enviar mandar revisar resolver entregar');
const WORKDAY = '(?:amanh[ãa]|segunda|ter[çc]a|quarta|quinta|sexta)(?=[ .!?…]|$)';

const CANCELLATION_PATTERNS = [
  says(`n[ãa]o vou conseguir ${any('fazer enviar mandar entregar terminar finalizar')}`),
  says('cancela|cancelado|deixa pra l[áa]|n[ãa]o precisa mais'),
];
const DELIVERY_PATTERNS = [
  says('enviei|mandei|encaminhei|compartilhei|entreguei'),
  says('atualizei|adicionei|inclu[íi]|corrigi|revisei|resolvi|finalizei|terminei|conclu[íi]'),
  says('segue|aqui est[áa]|est[áa] aqui'),
  /^(?:feito|pronto|prontinho|resolvido|finalizado)[!.… ]*$/iu,
  says(`i(?:['’]ve| have) ${any('sent finished updated shared delivered fixed')}`),
];
const DELEGATION_PATTERNS = [
  says(`pedi para(?![\\p{L}\\p{N}]).* ${HANDED_ON}`),
  says(`(?<=[\\p{L}\\p{N}].* )ficou de ${HANDED_ON}`), // "O Teo ficou de mandar": somebody has to be named
];
const DEADLINE_CHANGE_PATTERNS = [
  says(`(?:fica|deixa) para ${WORKDAY}`),
  says('preciso de mais prazo'),
  says(`posso ${any('entregar enviar mandar fazer')} ${WORKDAY}`),
];
const PROGRESS_PATTERNS = [
  says(`(?:estou|t[ôo]) ${any('fazendo revisando resolvendo preparando finalizando terminando')}`),
  says('comecei'),
];

const NEGATIVE_OR_UNCERTAIN = says('n[ãa]o vou|talvez|quem sabe|se eu conseguir|n[ãa]o consigo|n[ãa]o poderei|pode ser que');
const OPINION_CLAUSE = says('vejo que');
const CONDITIONAL_ACTION = says(`acho que|vou ver se|se ${any('passar der aprovar conseguir puder houver')}`);
const STRONG_PATTERNS = [
  says(`vou (?:te |lhe )?${ACTIONS}`),
  says(`vou dar uma? ${any('revisada olhada conferida checada organizada ajustada resolvida')}`),
  says(PRESENT_VERBS),
  says('deixa comigo|pode comigo|pode deixar'),
  says(`fico de (?:te |lhe )?${any('enviar mandar fazer revisar verificar confirmar retornar falar avisar passar ver olhar')}`),
  says(`i(?:['’]ll| will) ${any('send do review check confirm finish call reply deliver')}`),
];
const CONTEXTUAL_ACK = says(any('beleza combinado fechado perfeito show ok okay'));
const FUTURE_OR_DEADLINE =
  /(?<![\p{L}\p{N}])(?:amanh[ãa]|hoje|mais tarde|at[ée] (?:segunda|ter[çc]a|quarta|quinta|sexta|s[áa]bado|domingo)|depois|em \d+ (?:minuto|hora|dia))/iu;

/** The first that fits decides, so that a delivery with a new promise in it is a delivery. */
const NEWS: (OutgoingVerdict & { patterns: RegExp[] })[] = [
  { eventType: 'CANCELLATION', confidence: 'high', reason: 'explicit-cancellation', patterns: CANCELLATION_PATTERNS },
  { eventType: 'DELIVERY', confidence: 'high', reason: 'delivery-language', patterns: DELIVERY_PATTERNS },
  { eventType: 'DELEGATION', confidence: 'high', reason: 'delegation-language', patterns: DELEGATION_PATTERNS },
  { eventType: 'DEADLINE_CHANGE', confidence: 'medium', reason: 'deadline-change-language', patterns: DEADLINE_CHANGE_PATTERNS },
  { eventType: 'PROGRESS', confidence: 'medium', reason: 'progress-language', patterns: PROGRESS_PATTERNS },
];
const chat = (reason = ''): OutgoingVerdict => ({ eventType: 'CHAT', confidence: 'none', reason });
const promise = (confidence: 'high' | 'medium', reason: string): OutgoingVerdict => ({ eventType: 'PROMISE', confidence, reason });

/** "[09:12, 03/02/2027] Teo:", as chat programs copy a row. */
const EXPORTED_CHAT_ROW = /\[\d{1,2}:\d{2}(?!\d)[^\]]*\] *[^:]{1,80}:/gu;

export function classifyOutgoingEvent(message: unknown): OutgoingVerdict {
  const text = normalizeMessage(message);
  if (text.length < 3) return chat();
  const pasted = [...text.matchAll(EXPORTED_CHAT_ROW)];
  if (pasted.length >= 2) {
    const own = text.slice(0, pasted[0]!.index).trim(); // the rest are other people's promises
    return own ? classifyOutgoingEvent(own) : chat('quoted-transcript');
  }
  const isSaid = (pattern: RegExp) => pattern.test(text);
  const news = NEWS.find(({ patterns }) => patterns.some(isSaid));
  if (news) return { eventType: news.eventType, confidence: news.confidence, reason: news.reason };
  if (isSaid(NEGATIVE_OR_UNCERTAIN) || isSaid(OPINION_CLAUSE)) return chat();
  if (STRONG_PATTERNS.some(isSaid)) {
    return isSaid(CONDITIONAL_ACTION) ? promise('medium', 'conditional-action') : promise('high', 'explicit-action');
  }
  return isSaid(CONTEXTUAL_ACK) && isSaid(FUTURE_OR_DEADLINE) ? promise('medium', 'ack-with-deadline') : chat();
}

export function classifyCommitment(message: unknown): Pick<OutgoingVerdict, 'confidence' | 'reason'> {
  const { eventType, confidence, reason } = classifyOutgoingEvent(message);
  return eventType === 'PROMISE' ? { confidence, reason } : { confidence: 'none', reason: '' };
}

/** "Era pra hoje, posso mandar quinta às 10h?" → "quinta às 10h" */
export function newDeadline(message: unknown): string {
  const text = normalizeMessage(message);
  const said = DEADLINE_CHANGE_PATTERNS.map((pattern) => text.search(pattern)).find((at) => at >= 0);
  const words = said === undefined ? undefined : acharPrazo(text.slice(said))?.texto;
  return words?.replace(/^para /i, '') ?? '';
}

const LAUGHTER = /^(?:k+|(?:ha)+h?|(?:he)+h?|(?:hua)+|(?:rs)+|(?:ks)+|(?:ah)+|(?:eh)+)$/;

/** Whether the model should see what the words alone call talk: "blz" answers a request, "kkkk" and a bare link don't. */
export function worthReading(message: unknown): boolean {
  const letters = normalizeMessage(message)
    .replace(/https?:\/\/\S*/gi, '')
    .replace(/\P{L}/gu, '')
    .toLowerCase();
  return letters !== '' && !LAUGHTER.test(letters);
}

const KEEPS_OPEN = ['PROGRESS', 'DEADLINE_CHANGE', 'DELEGATION'];
const FILLER_WORDS = conjunto(`
  para pra pro com um uma uns umas de da do das dos no na nos nas em os as ao aos que isso isto essa esse hoje amanha depois sobre pelo pela
  vou te me lhe voce vc eu the and for with this that will to it them you of on in`);

/** Whether the task says only what the promise that this message moved says already, and that one stays open. */
export function repeatsOpenCommitment(
  task: unknown,
  { eventType = '', commitmentText = '' }: { eventType?: string; commitmentText?: string } = {},
): boolean {
  if (!KEEPS_OPEN.includes(eventType.toUpperCase())) return false;
  const ownWords = String(task ?? '').split(' — ')[0]; // what was asked stands behind them
  const [said, open] = [contentWords(ownWords), contentWords(commitmentText)];
  return said.size > 0 && [...said].every((word) => open.has(word));
}

/** A task's deadline stands in parentheses. */
function contentWords(value: unknown): Set<string> {
  const words = foldForCompare(normalizeMessage(value).replace(/\([^)]*\)/g, ' ')).match(/[a-z0-9]{2,}/g) ?? [];
  return new Set(words.filter((word) => !FILLER_WORDS.has(word)));
}

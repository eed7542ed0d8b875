/** Where a message was sent and to whom, as far as the window and its rows tell. */
import { contextoParaModelo } from '../osterlo/index.ts';
import { escapar } from '../osterlo/palavras.ts';
import { normalizeMessage, says } from './message.ts';

const SEPARATOR = '[-–—|·]';

/** The first that fits; a browser's window is known by its title. */
const CHANNELS: { channel: string; processes: string[]; title: RegExp }[] = [
  { channel: 'whatsapp', processes: ['whatsapp'], title: /whatsapp/i },
  { channel: 'outlook', processes: ['outlook'], title: /outlook/i },
  { channel: 'gmail', processes: [], title: /gmail|google mail/i },
  { channel: 'teams', processes: ['teams', 'ms-teams'], title: says('teams') },
  { channel: 'slack', processes: ['slack'], title: /slack/i },
  { channel: 'linkedin', processes: [], title: /linkedin/i },
  { channel: 'discord', processes: ['discord'], title: /discord/i },
];
/** "qualquer": an app outside the helper's own list. */
const CHANNEL_GROUP = new Map([
  ['whatsapp', 'whatsapp'],
  ['gmail', 'email'],
  ['outlook', 'email'],
  ['teams', 'chat'],
  ['slack', 'chat'],
  ['linkedin', 'chat'],
  ['discord', 'discord'],
  ['qualquer', 'any'],
]);

export function channelOf(processName: unknown, title: unknown): string {
  const [process, shown] = [textOf(processName).toLowerCase(), textOf(title)];
  return CHANNELS.find((c) => c.processes.includes(process) || c.title.test(shown))?.channel ?? 'outro';
}

/** Under which name a channel is counted; "" for none. */
export function channelGroup(channel: unknown): string {
  return CHANNEL_GROUP.get(textOf(channel)) ?? '';
}

const APP_NAMES = ['WhatsApp', 'LinkedIn', 'Gmail', 'Google Mail', 'Outlook', 'Microsoft Teams', 'Teams', 'Slack', 'Discord'];
const BROWSERS = ['Microsoft Edge', 'Google Chrome', 'Mozilla Firefox', 'Brave'];
const PROFILE = 'personal|work|pessoal|trabalho';
const UNREAD = /^(?:\(\d+\)|•)\s*/;
const PRIVATE = '(?: \\([^()]*\\)| Private Browsing)?'; // "Google Chrome (Incognito)"
const NO_PERSON = [
  says('and \\d+ more pages?|e mais \\d+ páginas?'), // a browser's group of tabs
  new RegExp(
    `^(?:whatsapp(?: web)?|(?:microsoft )?teams|messenger|telegram|${[...APP_NAMES, ...BROWSERS].join('|')})(?:\\s*${SEPARATOR}\\s*(?:${PROFILE}))?$`,
    'i',
  ),
  new RegExp(`^(?:${PROFILE}|new tab|nova guia)$`, 'i'),
  /https?:\/\//i,
  /^.{61}/su,
];

/** "(4) Gilda - WhatsApp" → "Gilda"; "" when nothing is left that could be somebody. */
export function personFromWindowTitle(title: unknown, processName: unknown = ''): string {
  let name = visible(textOf(title)).replace(UNREAD, '');
  for (const app of [visible(textOf(processName)), ...APP_NAMES, ...BROWSERS].filter(Boolean)) {
    const literal = escapar(app);
    const window = BROWSERS.includes(app) ? PRIVATE : '';
    name = name
      .replace(new RegExp(`\\s*${SEPARATOR}\\s*${literal}${window}\\s*$`, 'i'), '')
      .replace(new RegExp(`^${literal}\\s*${SEPARATOR}\\s*`, 'i'), '');
  }
  name = name.replace(UNREAD, '').trim();
  return NO_PERSON.some((shape) => shape.test(name)) ? '' : name;
}

/** The chat's name as its message box gives it, without the box's own placeholder. */
export function normalizeConversationName(value: unknown): string {
  const name = normalizeMessage(value).slice(0, 100);
  return /^(?:whatsapp|type a message|digite uma mensagem|conversation|chat)$/i.test(name) ? '' : name;
}

/** The name in a form that the model's reader takes for a sender: "vovó" → "Vovó", "Gilda (trabalho)" → "Gilda". */
export function nameForReader(chatName: unknown): string {
  const name = textOf(chatName).trim();
  if (!name || readerTakesAsName(name)) return name;
  const words = visible(name)
    .replace(/^[^\p{L}\p{N}+]+/u, '')
    .replace(/(?:\s*\([^()]*\))+$/, '')
    .trim()
    .split(' ')
    .slice(0, 4)
    .join(' ');
  const shaped = words.replace(/^\p{Ll}/u, (first) => first.toLocaleUpperCase('pt-BR'));
  const bare = shaped.replace(/[^\p{L}\p{N}.'-]+$/u, '').trim();
  return [shaped, bare].find(readerTakesAsName) ?? '';
}

export interface LabelledContext {
  context: string[];
  conversation: string; // the chat's own name: promises are kept and found under it
  otherSide: string; // the name that the other side's rows got
  label: '' | 'sem-nome' | 'ajustado' | 'titulo' | 'conversa'; // for the log: how they got it
}

const THEM_ROW = /^Them:\s+/;

/** A chat of two shows no names: the rows of the other side come as "Them: …" and get the chat's name. */
export function contextForReader(
  rows: unknown,
  { conversation = '', title = '', processName = '' }: { conversation?: string; title?: string; processName?: string } = {},
): LabelledContext {
  const all: string[] = Array.isArray(rows) ? rows.map(textOf) : [];
  const isThem = (row: string) => THEM_ROW.test(row);
  const other = conversation || personFromWindowTitle(title, processName);
  const isGroup = contextoParaModelo(all.filter((row) => !isThem(row))).length > 0;
  const shaped = isGroup ? '' : nameForReader(other);
  const name = shaped || other;

  const context = all.flatMap((row) => {
    if (!isThem(row)) return [row];
    const body = row.replace(THEM_ROW, '');
    if (name) return [`${name}: ${body}`];
    return contextoParaModelo([body]).length ? [] : [body]; // "Almoço: sexta às 12" would pass for a row of Almoço's
  });
  const labelled = all.some(isThem);
  const how = !name ? 'sem-nome' : shaped && shaped !== other ? 'ajustado' : conversation ? 'conversa' : 'titulo';
  return { context, conversation, otherSide: labelled ? name : '', label: labelled ? how : '' };
}

function readerTakesAsName(name: string): boolean {
  return name !== '' && !/^(?:them|you|você|voce)$/i.test(name) && contextoParaModelo([`${name}: x`]).length === 1;
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '');

/** An invisible character inside a browser's name would hide it from every rule. */
function visible(text: string): string {
  return text
    .replace(/[\u200B-\u200D\u2060\uFEFF\u00A0]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
}

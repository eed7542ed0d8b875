/** English: for or with whom a task is, and the word that stands before them. */
import { conjunto, palavra } from '../palavras.ts';
import type { Cena } from './cena.ts';

const frases = (lista: string) => new Set(lista.split(',').map((f) => f.trim()));
/** The person follows with no word before it: "Call Milo". */
const DIRETO = frases(
  'call,email,text,message,ring,phone,remind,ask,tell,help,meet,invite,notify,thank,brief,contact,update,ping,pay,nudge,chase,cover,loop,call back,ring back,get back,follow up,reply,respond,answer,join,visit,see',
);
const COM_TO = conjunto(
  'send give show pass hand lend forward return bring share deliver sign submit resend mail post introduce explain present talk speak write get email text message',
);
const COM_WITH = frases('check,confirm,coordinate,talk,speak,sync,discuss,catch up,sort,work,follow,meet,chat,go over,go through');
export const COM_PREPOSICAO = /^(?:to|with|for|from|past|by) /i;
const VOCE = palavra('you|u|ya|your|yours');
const EU = palavra('me|us');

/** The first of these who is somebody; nobody who is named in the thing already. */
export function pessoaDaTarefa(c: Cena, objeto: string, pedidoA = ''): string {
  const candidatas = [
    /^(?:you|u|ya|him|her|them)$/i.test(pedidoA) ? '' : pedidoA, // "ask Milo to book the room"
    c.pessoas[0],
    (VOCE.test(c.msg) || EU.test(c.pedido)) && c.quemPediu,
    !c.falantes.includes(c.pessoaDaConversa) && /^\p{Lu}/u.test(c.pessoaDaConversa) && c.pessoaDaConversa,
  ];
  const pessoa = candidatas.find(Boolean) || '';
  return objeto.toLowerCase().includes(pessoa.toLowerCase().replace(COM_PREPOSICAO, '')) ? '' : pessoa;
}

/** "I'll book Dr Lee": the person is what the task is about. */
export const ehACoisa = (verbo: string): boolean => !DIRETO.has(verbo) && !COM_WITH.has(verbo) && !COM_TO.has(verbo.split(' ')[0]!);

/** "email the deck" goes to Milo, "email Milo" is about the deck. */
export const ehDireto = ({ msg, pedido }: Cena, verbo: string, objeto: string): boolean =>
  DIRETO.has(verbo) && !(objeto && `${msg} ${pedido}`.toLowerCase().includes(`${verbo} ${objeto}`.toLowerCase()));

export function comPreposicao(pessoa: string, verbo: string, msg: string, direto: boolean): string {
  if (!pessoa || COM_PREPOSICAO.test(pessoa)) return pessoa;
  if (verbo === 'get back' || verbo === 'reply' || verbo === 'respond') return `to ${pessoa}`;
  if (verbo === 'follow up' || verbo === 'follow') return `with ${pessoa}`;
  if (direto) return pessoa;
  if (COM_WITH.has(verbo) && palavra('with').test(msg)) return `with ${pessoa}`;
  if (COM_TO.has(verbo.split(' ')[0]!)) return `to ${pessoa}`;
  return `${COM_WITH.has(verbo) ? 'with' : 'for'} ${pessoa}`;
}

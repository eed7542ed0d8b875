/** English: what a promised task is done to. */
import { ANTES } from '../palavras.ts';
import type { Cena } from './cena.ts';
import { SEGUE_COISA } from './lista.ts';
import { objetoDepoisDoVerbo } from './objeto.ts';
import { _lema } from './palavras.ts';
import { COM_PREPOSICAO, ehACoisa } from './pessoa.ts';

/** The first of these that is something: named in the message, right behind the verb, in the conversation, where it's done. */
export function objetoDaTarefa(cena: Cena, verbo: string): string {
  const seguinte = (solto: boolean) =>
    cena.marcouCoisa ? '' : objetoDepoisDoVerbo(cena.limpa.replace(cena.prazo, ','), verbo, cena.verbos, solto);
  const falada = cena.pessoas.length && FALAR.test(verbo) ? '' : cena.coisasDaConversa.at(-1); // "I'll text Dana", after "what time is the gig?"
  return deDepois(cena, verbo) || cena.coisas[0] || seguinte(false) || falada || seguinte(true) || paraOnde(cena);
}

const FALAR = /^(?:call|ring|phone|text|email|message|talk|speak|chat|ask|tell|meet|visit|see)(?: |$)/;

/** "I haven't forgotten your birthday, I'm making the brownies": the one behind the verb, when only the other was marked. */
function deDepois({ coisas: [coisa = ''], msg, limpa, acoes, verbos }: Cena, verbo: string): string {
  const antes = coisa !== '' && acoes.length > 0 && msg.indexOf(coisa) >= 0 && msg.indexOf(coisa) < acoes.at(-1)!.ini;
  return antes ? objetoDepoisDoVerbo(limpa.slice(acoes.at(-1)!.ini), verbo, verbos) : '';
}

/** "at the station" in "I'll drop you at the station", "them at mum's" in "drop them at mum's" */
function paraOnde({ msg, acoes, pessoas, prazo }: Cena): string {
  const ultima = acoes.at(-1);
  const depois = ultima && !pessoas.length ? msg.slice(ultima.fim).replace(prazo, '') : '';
  const [pronome = ''] = /^\s+(?:you|u|us|it|him|her|them)(?=\s)/i.exec(depois) ?? [];
  const onde = SEGUE_COISA.exec(depois.slice(pronome.length).replace(/^\s+(?:up|out|off|down|back|over)(?=\s)/i, ''))?.[0] ?? '';
  return onde && (/^\s+(?:you|u|us)$/i.test(pronome) ? onde : pronome + onde).trim();
}

const QUANDO =
  /\s(?:(?:and|&) (?:get back|come back|let (?:you|u)|tell (?:you|u)|i'?ll)|first thing|tomorrow|today|tonight|asap|later|this|next|by|before|after|(?:on|at)(?=\s+(?:\d|noon|half|lunch|the \d|mon|tue|wed|thu|fri|sat|sun)))(?![\p{L}\p{N}_])/iu;
/** "ask Milo to book the room", "see if Ann has the key": what follows is the thing. */
export function oQueDiz({ limpa, prazo, verbos }: Cena, verbo: string): { quem: string; coisa: string } | null {
  const quem = /^(?:ask|tell|remind|get)$/.test(verbo)
    ? "([\\p{L}'-]+(?:\\s+[\\p{L}'-]{2,})?)\\s+"
    : /^(?:see|check)$/.test(verbo)
      ? "((?:with\\s+[\\p{L}'-]+(?:\\s+[\\p{L}'-]{2,})?\\s+)?)"
      : '';
  const m = quem && new RegExp(`${ANTES}${verbo}\\s+${quem}(to|if|whether)\\s+([^.,;!?]{3,70})`, 'iu').exec(limpa.replace(prazo, ''));
  if (!m || /^(?:me|us)(?!\S)/i.test(m[1]!)) return null;
  if (verbo === 'get' && !_lema(m[3]!.split(' ')[0]!, verbos)) return null; // "get comments to you"
  const coisa = m[3]!.slice(0, QUANDO.exec(m[3]!)?.index).trim();
  return { quem: m[1]!.trim(), coisa: coisa && `${m[2]!.toLowerCase()} ${coisa}` };
}

/** No thing is named: a pronoun stands for it, or the person is what the task is about. */
export function semCoisa({ aponta, pessoas }: Cena, verbo: string, pessoa: string): [objeto: string, pessoa: string] {
  if (!pessoas.length || COM_PREPOSICAO.test(pessoa)) return ['', pessoa];
  return ehACoisa(verbo) ? [aponta || pessoa, ''] : ['', pessoa]; // "book Dr Lee", but "we owe Ann a photo, I'll print it"
}

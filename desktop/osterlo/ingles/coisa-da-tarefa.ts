/** English: what a promised task is done to. */
import { ANTES } from '../palavras.ts';
import type { Cena } from './cena.ts';
import { SEGUE_COISA } from './lista.ts';
import { objetoDepoisDoVerbo } from './objeto.ts';
import { COM_PREPOSICAO, ehACoisa } from './pessoa.ts';

const COM_ON = /^(?:get back|call back|follow up)$/;
/** The first of these that is something: named in the message, right behind the verb, in the conversation, where it's done. */
export function objetoDaTarefa(cena: Cena, verbo: string): string {
  const seguinte = (solto: boolean) =>
    cena.marcouCoisa ? '' : objetoDepoisDoVerbo(cena.limpa.replace(cena.prazo, ','), verbo, cena.verbos, solto);
  const objeto = deDepois(cena, verbo) || comFim(cena, verbo) || seguinte(false) || levada(cena) || seguinte(true) || paraOnde(cena);
  if (!COM_ON.test(verbo)) return objeto;
  return objeto && !/^(?:the )?(?:status|answer|reply)/i.test(objeto) ? `on ${objeto}` : '';
}

/** "I haven't forgotten your birthday, I'm making the brownies": the one behind the verb, when only the other was marked. */
function deDepois({ coisas: [coisa = ''], msg, limpa, acoes, verbos }: Cena, verbo: string): string {
  const antes = coisa !== '' && acoes.length > 0 && msg.indexOf(coisa) >= 0 && msg.indexOf(coisa) < acoes.at(-1)!.ini;
  return antes ? objetoDepoisDoVerbo(limpa.slice(acoes.at(-1)!.ini), verbo, verbos) : '';
}

/** "I left my bag", "I'll bring it to college" → "Ben's bag to college" */
function levada(cena: Cena): string {
  const coisa = cena.coisasDaConversa.at(-1) ?? '';
  const onde = coisa ? /^(?:it|them) ((?:to|at|in|into|on) .+)/i.exec(paraOnde(cena))?.[1] : '';
  return onde ? `${coisa} ${onde}` : coisa;
}

/** The thing that the message names: "the kettle on" in "put the kettle on", "the roof" for "look at" in "look at the roof". */
function comFim({ coisas: [coisa = ''], msg, prazo }: Cena, verbo: string): string {
  const lugar = coisa ? msg.indexOf(coisa) : -1;
  const fim = lugar < 0 ? '' : (/^\s+(?:in|on)(?=\s*(?:[.,;!?]|$))/i.exec(msg.slice(lugar + coisa.length).replace(prazo, ''))?.[0] ?? '');
  const [preposicao = ''] = coisa.split(' ', 1);
  return (verbo.endsWith(` ${preposicao}`) ? coisa.slice(preposicao.length + 1) : coisa) + fim;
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
export function oQueDiz({ limpa, prazo }: Cena, verbo: string): { quem: string; coisa: string } | null {
  const quem = /^(?:ask|tell|remind|get)$/.test(verbo)
    ? "([\\p{L}'-]+(?:\\s+[\\p{L}'-]{2,})?)\\s+"
    : /^(?:see|check)$/.test(verbo)
      ? "((?:with\\s+[\\p{L}'-]+(?:\\s+[\\p{L}'-]{2,})?\\s+)?)"
      : '';
  const m = quem && new RegExp(`${ANTES}${verbo}\\s+${quem}(to|if|whether)\\s+([^.,;!?]{3,70})`, 'iu').exec(limpa.replace(prazo, ''));
  if (!m || /^(?:me|us)(?!\S)/i.test(m[1]!)) return null;
  const coisa = m[3]!.slice(0, QUANDO.exec(m[3]!)?.index).trim();
  return { quem: m[1]!.trim(), coisa: coisa && `${m[2]!.toLowerCase()} ${coisa}` };
}

const COM_ALGUEM = /(?<!\S)(?:it|them)(?=\s+(?:(?:up|over|out|back)\s+)?(?:with|to|for|from|past|by)\s)/i;
const ENTRE = /\s(it|them|him|her)\s+(?:up|out|off|down|back|over|through)(?![\p{L}'])/iu;
/** No thing is named: a pronoun stands for it, or the person is what the task is about. */
export function semCoisa({ msg, aponta, pessoas }: Cena, verbo: string, pessoa: string): [objeto: string, pessoa: string] {
  if (!pessoa) return [verbo.includes(' ') ? (ENTRE.exec(msg)?.[1]?.toLowerCase() ?? '') : '', '']; // "pick him up"
  if (!pessoas.length) return ['', pessoa];
  if (COM_PREPOSICAO.test(pessoa)) return [COM_ALGUEM.exec(msg)?.[0] ?? '', pessoa]; // "raise it with the registrar"
  return ehACoisa(verbo) ? [aponta || pessoa, ''] : ['', pessoa]; // "book Dr Lee", but "we owe Ann a photo, I'll print it"
}

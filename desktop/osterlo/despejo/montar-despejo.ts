/** From the marked stretches of a dump to what it gives: today's tasks, and what is kept for later or for others. */
import { aparar, maiuscula, palavra, semAcento } from '../palavras.ts';
import { iso } from '../quando/calendario.ts';
import type { Verbos } from '../verbos.ts';
import { ehCabecalho } from './cabecalhos.ts';
import { soContado } from './contados.ts';
import { ditoAntes } from './de-quem-se-fala.ts';
import { ehDesejo, ehSonho } from './desejos.ts';
import type { Lingua } from './lingua.ts';
import type { DumpSpan } from './marcas.ts';
import type { DumpResult } from './resultado.ts';
import { comSeuInicio, soDito } from './so-ditos.ts';

export function montarDespejo(texto: string, trechos: readonly DumpSpan[], lingua: Lingua, verbos: Verbos, dia: Date): DumpResult {
  const r: DumpResult = { hoje: [], guardadas: [], ignorados: [] };
  const feitas = jaFeitas(texto);
  const dadas = new Set<string>();
  const infinitivo = (palavra: string) => lingua.infinitivo(palavra, verbos);
  for (const t of trechos) {
    const cru = comSeuInicio(texto, t).replace(t.tipo === 'DATA' && t.prazo ? E_QUANDO : '', '');
    if (!t.tarefa || feitas.some(([ini, fim]) => ini <= t.ini && t.ini < fim)) continue;
    if (!/\p{L}{2}/u.test(cru) || lingua.soFuncional(cru)) continue;
    if (ehSonho(texto, t)) continue;
    if (ehCabecalho(texto, t, infinitivo)) continue;
    const dito = t.tipo === 'OUTRA' || t.comoEsta ? maiuscula(aparar(cru, /\s/, /[\s,;:.!?(]/)) : lingua.comoTarefa(cru, verbos);
    const { prazo = '', tempo } = t;
    const { due, ateh } = prazo && !REPETE.test(prazo) ? lingua.dataDoPrazo(prazo, dia) : { due: '', ateh: false };
    if (t.tipo === 'OUTRA' ? soContado(texto, t) : soDito(texto, t, infinitivo, due > iso(dia))) continue;
    const antes = ditoAntes(texto, t.ini, dito);
    if (antes) tirarOsDitos(r, texto, trechos, antes, dito);
    const text = antes ? `${dito} — ${antes}` : dito;
    const dita = `${semAcento(text)} ${due}`; // "natação quinta e natação no sábado" are two
    if (dadas.has(dita)) continue;
    dadas.add(dita);

    if (t.tipo === 'OUTRA')
      r.guardadas.push({ text: prazo && !cru.includes(prazo) ? `${text} (${prazo})` : text, por: 'outra pessoa', due: '' });
    else if (!due && ehDesejo(texto, t)) r.guardadas.push({ text, por: 'data', due, prazo });
    else if (due > iso(dia) && !ateh && ehDoDia(t, prazo, dito)) r.guardadas.push({ text, por: 'data', due, prazo });
    else r.hoje.push({ text, prazo, due, timebox_min: tempo ? lingua.minutos(tempo) : 0, importance: 3, fonte: 'neural' });
  }
  return r;
}

/** What now stands in the line of the task that points at it needs no line of its own, unless it is a task, too. */
function tirarOsDitos(r: DumpResult, texto: string, trechos: readonly DumpSpan[], antes: string, dito: string): void {
  // "the car makes a noise, ask Joe to look at it"
  const soDela = trechos.some((outro) => outro.comoEsta && texto.slice(outro.ini, outro.fim) === antes);
  // "tem a multa que eu tenho que pagar ela"
  r.hoje = r.hoje.filter(({ text }) => text !== `Tem ${antes}` && !(soDela && text === maiuscula(antes)));
  // "Amir needs trousers so I need to get them"
  if (ARRANJA.test(dito)) r.guardadas = r.guardadas.filter(({ text }) => !(PRECISA.test(text) && antes.endsWith(text)));
}
const PRECISA = /\s(?:needs?|precisam?) /i;
const ARRANJA = /^(?:get|buy|order|comprar|pegar|buscar|arranjar) /i;

/** "my appointment [is now] October 20", "dentista [mudou] pra quinta" */
const E_QUANDO =
  /(?<! que .*| me)(?:\s+(?:is|are|now|é|eh|agora|(?:got |was |has been )?(?:moved|pushed|changed)(?: (?:back|forward))?(?: to)?|mudou|passou|ficou|foi))+$/i;
/** "every day this week" begins today. */
const REPETE = palavra('every|each|tod[ao]s?|cada');
/** "estudar pra sexta", "reading for tomorrow": the work comes before that day. */
const PARA_O_DIA = /^(?:pr[ao]|para|for)\s/i;
/** "book a hotel for the 12th": on that day it would be too late. */
const ANTES_DO_DIA = /^(?:book|reserve|order|buy|reservar|encomendar|comprar)\s/i;
/** "book a room for the workshop [on the 14th]": the day is the workshop's. */
const PRA_ALGO = new RegExp(`${ANTES_DO_DIA.source}.* (?:for|pr[ao]|para) `, 'i');
/** "prazo do edital: sexta", "gift for Leo (saturday)" */
const ATE_O_DIA = /^(?:birthday )?(?:gift|present|presente)(?!\p{L})|(?<!\p{L})(?:deadline|prazo)(?!\p{L})/iu;
const ehDoDia = (t: DumpSpan, prazo: string, dito: string): boolean =>
  !ATE_O_DIA.test(dito) &&
  !PRA_ALGO.test(dito) &&
  (PARA_O_DIA.test(prazo) ? t.tipo === 'DATA' && !ANTES_DO_DIA.test(dito) : t.tipo === 'DATA' || t.aoLado === true);

/** What was ticked off, before or behind its mark, "✅ mercado, ✅ academia", and what is struck through, and lists of what is done. */
function jaFeitas(texto: string): [ini: number, fim: number][] {
  const feitas = Array.from(texto.matchAll(/^[^\S\n]*(?:[-*•][^\S\n]*)?\[x\].*$|~~[^~\n]+~~/gim));
  const marcas = Array.from(texto.matchAll(/^.*[✅☑✔].*$/gm)).flatMap((linha) => {
    const padrao = /^\P{L}*[✅☑✔]/u.test(linha[0]) ? DEPOIS_DA_MARCA : ATE_A_MARCA;
    return Array.from(linha[0].matchAll(padrao), (m): [number, number] => [linha.index + m.index, linha.index + m.index + m[0].length]);
  });
  const listas = [LISTA_DO_FEITO, BLOCO_DO_FEITO].flatMap((padrao) => Array.from(texto.matchAll(padrao)));
  return [...[...feitas, ...listas].map((m): [number, number] => [m.index, m.index + m[0].length]), ...marcas];
}
/** "Done today: cleaned the fridge, paid the window cleaner." to the sentence's end, or the lines beneath to the next blank one */
const LISTA_DO_FEITO =
  /(?<=^|[.!?]\s)[^\S\n]*(?:all |already |tudo )?(?:done|finished|sorted|cancell?ed|feit[oa]s?|cancelad[oa]s?|j[áa] fiz|prontos?)(?: (?:today|yesterday|so far|already|hoje|ontem|j[áa]))?:(?:[^\S\n]*\n(?:(?!.*:\s*$).*\S.*(?:\n|$))+|(?:(?![.!?]\s).)+)/gimu;
/** "JÁ FEITO" over things to the next blank line, "Resolvido" over marked ones; "Home" or "FALTA" among them opens another list */
const FEITO = `(?:${['done', 'finished', 'feito', 'feitos', 'já feito', 'resolvido', 'resolvidos'].flatMap((w) => [w, maiuscula(w), w.toUpperCase()]).join('|')})[^\\S\\n]*\\n`;
const COISA_FEITA = '(?!\\p{Lu}\\p{L}*[^\\S\\n]*(?:\\n|$)|\\p{Lu}{2}[\\p{Lu} ]*(?:\\n|$)|(?:falta|ainda|still|left|to ?do))';
const BLOCO_DO_FEITO = new RegExp(
  `(?<=(?<![^])|\\n[^\\S\\n]*\\n)${FEITO}(?:${COISA_FEITA}.*\\S.*(?:\\n|$))+|(?<=\\n)${FEITO}(?:[-*•].*(?:\\n|$))+`,
  'gu',
);
const DEPOIS_DA_MARCA = /[✅☑✔](?:(?! falta |[.!?]\s)[^✅☑✔,;])*/g;
const ATE_A_MARCA = /(?<![^✅☑✔,;.!?])[^✅☑✔,;.!?]*[✅☑✔]/g;

/** A thing in words, and in its place: today's tasks, or what is kept for later and for others. */
import { aparar, maiuscula, semAcento } from '../palavras.ts';
import type { Coisa, Despejo } from './coisa.ts';
import { ditoAntes } from './de-quem-se-fala.ts';
import type { DumpResult } from './resultado.ts';

export function dizer(coisas: readonly Coisa[], d: Despejo): DumpResult {
  const r: DumpResult = { hoje: [], guardadas: [], ignorados: [] };
  const dadas = new Set<string>();
  const apontadas = new Set<string>();
  for (const c of coisas) {
    const cru = d.texto.slice(c.ini, c.fim);
    const dito = c.falta
      ? maiuscula(c.falta)
      : c.tipo === 'OUTRA' || c.comoEsta || ehEvento(c, d)
        ? maiuscula(aparar(cru, /\s/, /[\s,;:.!?(]/))
        : d.lingua.comoTarefa(cru.replace(/^(?:pra|para) (?=\p{L}+r(?:\s|$))/iu, ''), d.verbos);
    const antes = c.tipo === 'OUTRA' ? '' : ditoAntes(d.texto, c.ini, dito);
    if (antes) apontadas.add(maiuscula(antes));
    const text = antes ? `${dito} — ${antes}` : dito;
    const quando = [...c.quando].sort((a, b) => Number(!a.due) - Number(!b.due));
    const prazo = quando.map(({ texto }) => texto).join(' ');
    const due = quando.find(({ due }) => due >= d.hoje)?.due ?? ''; // what is overdue is today's, with its words beside it
    const dita = `${semAcento(text)} ${due}`; // "natação quinta e natação no sábado" are two
    if (dadas.has(dita)) continue;
    dadas.add(dita);
    if (c.tipo === 'OUTRA')
      r.guardadas.push({ text: prazo && !cru.includes(prazo) ? `${text} (${prazo})` : text, por: 'outra pessoa', due: '' });
    else if ((!due && ehDesejo(c, d)) || ehDoDia(c, text, due, d.hoje)) r.guardadas.push({ text, por: 'data', due, prazo });
    else r.hoje.push({ text, prazo, due, timebox_min: c.leva?.min ?? 0, importance: 3, fonte: 'neural' });
  }
  // "o termômetro pifou, comprar outro": one line says both
  const soDita = (text: string) =>
    apontadas.has(text) && coisas.some((c) => c.comoEsta && !c.quando.length && maiuscula(d.texto.slice(c.ini, c.fim)) === text);
  return { ...r, hoje: r.hoje.filter(({ text }) => !soDita(text)) };
}

/** "[babysitting for the Nguyens] fri at 6" has a name of its own, "I'm [picking up the cake] friday" is a deed. */
const ehEvento = ({ ini, fim, tipo }: Coisa, { texto }: Despejo): boolean =>
  tipo === 'DATA' &&
  /^\p{L}{2,}ing\s/iu.test(texto.slice(ini, fim)) &&
  !/(?:['’]?m|['’]re|am|are|be|is|start|and) $/i.test(texto.slice(Math.max(0, ini - 8), ini));

/** What stands on a later day waits for it; a mere limit leaves it in today. */
const ehDoDia = (c: Coisa, dito: string, due: string, hoje: string): boolean =>
  due > hoje &&
  !c.quando.some(({ ateh, due }) => ateh && due) && // "monday, drop it off by 8"
  !ANTES_DO_DIA.test(dito) &&
  (c.tipo === 'DATA' || c.quando.some(({ junto, due, texto }) => junto && due && !PARA_O_DIA.test(texto)));
/** "prazo do edital: sexta", "gift for Leo (saturday)", "book a room for the workshop [on the 14th]": on that day it would be too late. */
const ANTES_DO_DIA =
  /^(?:book|reserve|reservar) .*\(|^(?:(?:buy|get|comprar) )?(?:(?:an?|the|o|um) )?(?:birthday )?(?:gift|present|presente)(?!\p{L})|(?<!\p{L})(?:deadline|prazo)(?!\p{L})|^(?:book|reserve|order|buy|reservar|encomendar|comprar) .*(?: for| pr[ao]| para) /iu;
/** "estudar pra sexta", "reading for tomorrow": the work comes before that day. */
const PARA_O_DIA = /^(?:pr[ao]|para|for)\s/i;

/** "maybe learn guitar some day", "um dia quem sabe aprender violão": a mere wish is kept, but not offered for today. */
const UM_DIA =
  /(?:^|[\s,])(?:(?<!(?:for|in|off|just|only|per|por|em|de|só|mais) )(?:some ?day|one day|um dia|algum dia))(?! (?:d[eo]s?|of|off) )(?![\p{L}])/iu;
/** "queria voltar a correr, mas não agora": beside these the network tells a wish from a task. */
const QUERIA = /^(?:quer(?:o|ia)|gostaria|adoraria|(?:(?:i|eu)['’]?d? )?(?:would )?(?:love|like)|i wish)(?!\p{L})/iu;
const ehDesejo = (c: Coisa, { texto }: Despejo): boolean =>
  (c.tipo === 'DATA' && !c.quando.length && QUERIA.test(texto.slice(c.ini, c.fim))) ||
  UM_DIA.test(
    texto
      .slice(Math.max(0, c.ini - 30), c.ini)
      .split(/[\r\n.,;!?]/)
      .at(-1)! +
      texto.slice(c.ini, c.fim) +
      /^[^\r\n.,;!?]{0,12}/.exec(texto.slice(c.fim))![0],
  );

/** Completes what the model cut short, so that no word of a deadline or a duration is lost. */
import { ehEspera } from './hora.ts';
import type { Lingua } from './lingua.ts';
import type { DumpSpan } from './trechos.ts';

const PERTO = 60; // no deadline is longer
/** "[2 hours]" after "in" tells when, not how long. */
const ESPERA_ANTES = /(?<![\p{L}\p{N}])(?:in|within|daqui(?:\s+a)?|dentro de|em)\s+(?:\p{L}+\s+){0,2}$/iu;
/** "[duas horas] e meia" */
const RESTO_DO_TEMPO = /^\s+(?:e|and)\s+(?:meia|a half|\d{1,2}\s*min\p{L}*)(?!\p{L})/iu;
/** 8 "[da noite]", 8 "[tonight]" */
const PARTE_DO_DIA = /^(?:da (?:manh|tarde|noite)|tonight|in the (?:morning|afternoon|evening))/i;
const HORA_ANTES = /(?<![^\s(,])\d{1,2}(?:[:h]\d{2}|h)?\s+$/i;
const ENTRE_TAREFA_E_PRAZO = /^[^\S\r\n]*[,(–-]?[^\S\r\n]*/;

/** "o Léo busca as crianças [eu] levo no futebol": from there on it is the person's own. */
const EU =
  /(?:^|(?<!(?:^|\s)(?:que|se|quando|como|onde|that|what|when|if|where|like))\s)(?:(?:e|and|mas|but)\s+)?(?:eu|i)\s+(?=\p{L}{2})/iu;
export function separarMinhas(texto: string, trechos: readonly DumpSpan[]): DumpSpan[] {
  return trechos.flatMap((t) => {
    const eu = t.tipo === 'OUTRA' && EU.exec(texto.slice(t.ini, t.fim));
    if (!eu) return [t];
    const corte = t.ini + eu.index;
    const minha: DumpSpan = { ...t, tipo: 'HOJE', ini: corte + eu[0].length };
    return eu.index ? [{ ...t, fim: corte }, minha] : [minha];
  });
}

export function completar(texto: string, trechos: readonly DumpSpan[], lingua: Lingua): DumpSpan[] {
  const lista: DumpSpan[] = [];
  for (const [i, t] of trechos.entries()) {
    const s = { ...t };
    const antes = lista.at(-1);
    if (antes && !antes.tarefa && s.ini < antes.fim) {
      s.ini = antes.fim; // the deadline before has grown into it
      if (!texto.slice(s.ini, s.fim).trim()) continue;
    }
    if (s.comoEsta && prazoEm(texto, s.ini, lingua) >= s.fim - s.ini)
      Object.assign(s, { tipo: 'PRAZO', tarefa: false, comoEsta: undefined });
    if (!s.tarefa) crescer(texto, s, lingua);
    if (antes?.tarefa && !s.tarefa && s.ini < t.ini && antes.fim <= t.ini) antes.fim = Math.min(antes.fim, s.ini);
    lista.push(s);
    const esquecido = s.tarefa && prazoDepois(texto, s.fim, trechos[i + 1]?.ini ?? texto.length, lingua);
    if (esquecido) lista.push(esquecido);
  }
  return lista;
}

function crescer(texto: string, s: DumpSpan, lingua: Lingua): void {
  const espera = ESPERA_ANTES.exec(texto.slice(Math.max(0, s.ini - PERTO), s.ini))?.[0] ?? '';
  if (espera && ehEspera(espera + texto.slice(s.ini, s.fim))) {
    s.ini -= espera.length;
    s.tipo = 'PRAZO';
  } else if (s.tipo === 'TEMPO') {
    s.fim += RESTO_DO_TEMPO.exec(texto.slice(s.fim, s.fim + PERTO))?.[0].length ?? 0;
  } else {
    if (PARTE_DO_DIA.test(texto.slice(s.ini, s.fim)))
      s.ini -= HORA_ANTES.exec(texto.slice(Math.max(0, s.ini - PERTO), s.ini))?.[0].length ?? 0;
    s.fim = Math.max(s.fim, s.ini + prazoEm(texto, s.ini, lingua));
  }
}

/** "gym 7am": a deadline right behind a task, where the model marked nothing. */
function prazoDepois(texto: string, fim: number, ate: number, lingua: Lingua): DumpSpan | null {
  const ini = fim + ENTRE_TAREFA_E_PRAZO.exec(texto.slice(fim, fim + PERTO))![0].length;
  const tamanho = ini < ate ? prazoEm(texto, ini, lingua) : 0;
  return tamanho ? { tipo: 'PRAZO', ini, fim: ini + tamanho, tarefa: false } : null;
}

/** The length of the deadline that starts at a place, 0 when none does. */
function prazoEm(texto: string, ini: number, lingua: Lingua): number {
  const [linha = ''] = texto.slice(ini, ini + PERTO).split(/[\r\n]/, 1);
  const achado = lingua.acharPrazo(linha);
  return achado?.ini === 0 ? achado.texto.length : 0;
}

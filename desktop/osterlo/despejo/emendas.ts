/** Mends what the model marked by what the rules know of days and hours, so that no word of them is lost. */
import { palavra, palavras } from '../palavras.ts';
import type { Achado } from '../quando/frases.ts';
import { ehEspera, horaDoPrazo } from './hora.ts';
import type { Lingua } from './lingua.ts';
import { type Lugares, lugares } from './lugares.ts';
import type { DumpSpan } from './marcas.ts';
import { comQuantoLeva } from './quanto-leva.ts';

/** "o Léo busca as crianças [eu] levo no futebol": from there on it is the person's own. */
const EU =
  /(?:^|(?<!(?:^|\s)(?:que|se|quando|como|onde|that|what|when|if|where|like))\s)(?:(?:e|and|mas|but)\s+)?(?:eu|i)\s+(?=\p{L}{2})/iu;
/** "lunchboxes - me" */
const E_COMIGO = / [-–] (?:me|eu)$/i;
export function separarMinhas(texto: string, trechos: readonly DumpSpan[]): DumpSpan[] {
  return trechos.flatMap((t) => {
    const dito = texto.slice(t.ini, t.fim);
    const comigo = t.tarefa && E_COMIGO.exec(dito);
    if (comigo) return [{ ...t, tipo: 'HOJE', fim: t.ini + comigo.index }];
    const eu = t.tipo === 'OUTRA' && EU.exec(dito);
    if (!eu) return [t];
    const corte = t.ini + eu.index;
    const minha: DumpSpan = { ...t, tipo: 'HOJE', ini: corte + eu[0].length };
    return eu.index ? [{ ...t, fim: corte }, minha] : [minha];
  });
}

export function completar(texto: string, trechos: readonly DumpSpan[], lingua: Lingua): DumpSpan[] {
  const tempos = comQuantoLeva(texto, lingua.acharTempos(texto));
  // "leva 1h30" is no half past one
  const ditos = lingua.acharQuandos(texto).filter((q) => !tempos.some((d) => d.ini < q.ini && q.fim <= d.fim));
  const quandos = ditos.filter((q) => !DA_COISA.test(texto.slice(Math.max(0, q.ini - 20), q.ini)) && !/^das \S+$/i.test(q.texto));
  const lugar = lugares(texto);
  const limpos = trechos
    .map((t, i) => semConector(texto, ateOFim(texto, t, trechos[i + 1])))
    .filter((t) => !t.tarefa || !(lingua.soFuncional(texto.slice(t.ini, t.fim)) || SO_VENCE.test(texto.slice(t.ini, t.fim))));
  const tarefas = limpos.filter((t) => t.tarefa);
  const prazos: DumpSpan[] = [];
  for (const t of limpos) {
    if (t.tarefa) continue;
    const dito = texto.slice(t.ini, t.fim);
    if (/^(?:or|ou) /i.test(dito)) continue; // "on the way home, or tomorrow"
    const dizQuando = [...ditos, ...tempos].some((q) => cruza(q, t)) || falaDeTempo(dito, lingua);
    const dona = tarefas.find((tarefa) => (dizQuando ? dizQual(texto, tarefa, t) : encosta(texto, tarefa, t)));
    if (dona) [dona.ini, dona.fim] = [Math.min(dona.ini, t.ini), Math.max(dona.fim, t.fim + Number(texto[t.fim] === ')'))];
    else if (dizQuando) prazos.push(...porVirgula(texto, t).map((p) => crescer(texto, p, quandos, tempos, lingua)));
  }
  for (const q of quandos) if (!prazos.some((p) => cruza(p, q)) && diz(q, tarefas, lugar)) prazos.push(prazo(q));
  for (const d of tempos)
    if (!prazos.some((p) => cruza(p, d)) && dura(texto, d, tarefas, lingua)) prazos.push({ ...prazo(d), tipo: 'TEMPO' });
  const unicos = duasHoras(
    texto,
    prazos.filter((p, i) => !prazos.slice(0, i).some((outro) => cruza(outro, p))),
  );
  return [...tarefas.flatMap((t) => semPrazos(texto, t, unicos)), ...unicos].sort((a, b) => a.ini - b.ini);
}

/** What is no day, hour or length that the rules know, but may say when all the same; "-" and "o" are left to what follows. */
function falaDeTempo(dito: string, lingua: Lingua): boolean {
  const vazio = !/[\p{L}\d]/u.test(dito) || lingua.soFuncional(dito);
  return vazio || DIZ_QUANDO.test(dito) || horaDoPrazo(dito) !== '' || lingua.dataDoPrazo(dito, new Date(0)).due !== '';
}
/** "antes de ir", "in an hour", "asap" name no day, but tell when; "(feriado de abril)", "até 50 reais" and "tho" don't. */
const DIZ_QUANDO = palavra(
  `${palavras(`
    antes depois quando logo cedo cedinho tarde noite manhã manha madrugada agora já ja volta fim almoço ainda hora semana mês ano urgente
    before b4 after until till when while once soon later now morning afternoon evening night hour lunch asap urgent every week month year
    spring summer autumn winter next way daqui vence fecha expira due closes expires renews`).join(
    '|',
  )}|assim que|at[ée](?! \\d+ \\p{L}{2})`,
);
/** "dispensar a faxineira do [dia 12]", "escrever pro Edu confirmando [quinta 19h]", "ring them about [thursday]": the day says which one. */
const DE = /\sd[aeo]s? *$/i;
function dizQual(texto: string, tarefa: DumpSpan, t: DumpSpan): boolean {
  if (tarefa.ini < t.ini && t.ini - tarefa.fim < 5 && CONFIRMA.test(texto.slice(tarefa.ini, t.ini))) {
    tarefa.tipo = 'HOJE';
    return true;
  }
  return tarefa.tipo !== 'DATA' && tarefa.fim <= t.ini && t.ini - tarefa.fim < 5 && DE.test(texto.slice(tarefa.fim - 3, t.ini));
}
const CONFIRMA =
  /(?<!\p{L})(?:(?:confirm(?:ar?|ando|ing)?|pedir? folga|(?:about|sobre|re)(?: the| [oa])?|about \p{L}+ing)(?: (?:pr?a|for|n[ao]|on))?|^\p{L}+[aei]r .*\sd[ao]) *$/iu;
const encosta = (texto: string, tarefa: DumpSpan, t: DumpSpan): boolean =>
  cruza(tarefa, t) || /^ ?\(?$/.test(tarefa.fim <= t.ini ? texto.slice(tarefa.fim, t.ini) : texto.slice(t.fim, tarefa.ini));
/** "ligar pro seguro, [fecha] às 17h" */
const SO_VENCE = /^(?:they )?(?:vence|fecha|expira|closes?|expires|renews)$/i;
/** "mandar a cotação [e]" */
const CONECTOR = /(?:(?<!\s)\s+(?:e|and|mas|but|a[íi]|ent[ãa]o|then|so|eu|i|que el[ae]|which|that['’]?s))+$/i;
/** "comprar linha [o zíper já comprei ontem]", "phone the pastor [and the light bill pay already]" */
const E_JA_FEITO =
  /(?<=\S \S+)(?: (?:e|and))? (?:[oa]s?|the) (?:\p{L}+ ){1,2}(?:j[áa] (?:\p{L}{2,}ei|fiz|foi)|(?:pay|paid|done|sorted|fixed|is paid|is done) already)(?!\p{L}).*$/iu;
/** "3) mandar a nota [4]) cochilo" */
const NUMERADA = /(?<=^[^(]*) \d{1,2}$/;
const semConector = (texto: string, t: DumpSpan): DumpSpan => {
  const dito = texto.slice(t.ini, t.fim);
  const solto = t.tarefa && (E_JA_FEITO.exec(dito) ?? (texto.charAt(t.fim) === ')' ? NUMERADA : CONECTOR).exec(dito));
  return { ...t, fim: t.fim - (solto ? solto[0].length : 0) };
};

/** No task ends in one of these: "conferir se eu [anexei o contrato]". */
const FALTA_O_RESTO =
  /(?:^|\s)(?:d[ae]|que|se|eu|pra|para|pro|com|sem|sobre|num|numa|o|os|um|uma|meu|minha|por|antes|depois|porque|to|the|of|if|for|with|my|a|is|are|from|about|before|after|until|because|bc|cuz|pq|one)$/i;
const FIM_DA_ORACAO = /[\r\n,;.!?()]|\s\/\s|$/;
function ateOFim(texto: string, t: DumpSpan, seguinte: DumpSpan | undefined): DumpSpan {
  if (!t.tarefa || !FALTA_O_RESTO.test(texto.slice(t.ini, t.fim))) return t;
  const fim = Math.min(t.fim + texto.slice(t.fim).search(FIM_DA_ORACAO), seguinte?.ini ?? texto.length);
  return { ...t, fim: t.fim + texto.slice(t.fim, fim).trimEnd().length };
}

type Lugar = Pick<Achado, 'ini' | 'fim'>;
const cruza = (a: Lugar, b: Lugar): boolean => a.ini < b.fim && b.ini < a.fim;
const prazo = ({ ini, fim }: Lugar): DumpSpan => ({ tipo: 'PRAZO', ini, fim, tarefa: false });

/** "13h, 16h30": the end of one line and the beginning of the next. */
function porVirgula(texto: string, t: DumpSpan): DumpSpan[] {
  const virgula = texto.slice(t.ini, t.fim).search(/(?<=\d\s?(?:h|[ap]m)?), \d/i);
  return virgula < 0
    ? [t]
    : [
        { ...t, fim: t.ini + virgula },
        { ...t, ini: t.ini + virgula + 2 },
      ];
}

/** "remédio [8h] e [20h]" */
function duasHoras(texto: string, prazos: readonly DumpSpan[]): DumpSpan[] {
  const hora = ({ ini, fim }: DumpSpan) => horaDoPrazo(texto.slice(ini, fim)) !== '';
  const lista: DumpSpan[] = [];
  for (const p of [...prazos].sort((a, b) => a.ini - b.ini)) {
    const antes = lista.at(-1);
    const junta =
      antes &&
      hora(antes) &&
      hora(p) &&
      /^ (?:e|and) $/i.test(texto.slice(antes.fim, p.ini)) &&
      /^ *(?:$|[\n,;.!])/.test(texto.slice(p.fim));
    if (junta) lista.splice(-1, 1, { ...antes, fim: p.fim });
    else lista.push(p);
  }
  return lista;
}

/** A deadline or a duration with all its words: "8 [da noite]", "[duas horas] e meia". */
function crescer(texto: string, t: DumpSpan, quandos: readonly Achado[], tempos: readonly Achado[], lingua: Lingua): DumpSpan {
  const ditos = quandos.filter((q) => cruza(q, t));
  const dura = !ditos.length || (t.tipo === 'TEMPO' && !ditos.some((q) => ehEspera(q.texto)));
  const dele = dura ? tempos.filter((q) => cruza(q, t)) : ditos;
  if (!dele.length) return t;
  const [ini, fim] = [dele[0]!.ini, dele.at(-1)!.fim];
  // "no sábado [no]": a loose word more is none of it
  const vazio = (de: number, ate: number) =>
    de >= ate || !/[\p{L}\d]/u.test(texto.slice(de, ate)) || lingua.soFuncional(texto.slice(de, ate));
  return { ...t, ini: vazio(t.ini, ini) ? ini : Math.min(t.ini, ini), fim: vazio(fim, t.fim) ? fim : Math.max(t.fim, fim) };
}

/** "a reunião de sexta", "das 15h", "every monday": such days say which one, not when something is due. */
const DA_COISA =
  /(?<![\p{L}\p{N}])(?:confirm(?:ar?|ando|ing)?|d[aeo]s?|tod[ao]s?(?: [ao]s?)?|cada|desde|of|the|about|every|each|since|last|this|past|than|or|ou|to)\s+$/iu;
/** Words that the model passed over say when a task is due if they open or end it, or stand in its clause. */
function diz(q: Achado, tarefas: readonly DumpSpan[], lugar: Lugares): boolean {
  const dona = tarefas.find((t) => cruza(t, q));
  // "ask whether she can come [on tuesday]" is for today; "call com o investidor [16h30]" says when
  if (dona) return q.ini <= dona.ini || (q.fim >= dona.fim && (dona.tipo === 'DATA' || /\d(?:h|:|[ap]m)/i.test(q.texto)));
  return tarefas.some((t) => (t.fim <= q.ini ? lugar.oracao(t.fim) === lugar.oracao(q.ini) : lugar.oracao(q.fim) === lugar.oracao(t.ini)));
}

const MUITO_TEMPO = 240; // "plantão 12h" is the name of a shift
/** "ler 1:30h", "terminar o resumo, uns 45 minutos": a length behind a task, or at its end, that the model passed over. */
function dura(texto: string, d: Achado, tarefas: readonly DumpSpan[], lingua: Lingua): boolean {
  if (lingua.minutos(d.texto) > MUITO_TEMPO) return false;
  return tarefas.some((t) =>
    cruza(t, d) ? d.ini > t.ini && d.fim >= t.fim : t.fim <= d.ini && ATE_O_TEMPO.test(texto.slice(t.fim, d.ini)),
  );
}
const ATE_O_TEMPO = /^[ ,(~–-]{0,4}(?:uns |umas )?$/i;

/** A task without the deadlines at its ends; one that was nothing else is none. What others do stays in the person's words. */
function semPrazos(texto: string, t: DumpSpan, prazos: readonly DumpSpan[]): DumpSpan[] {
  if (t.tipo === 'OUTRA') return [t];
  const s = { ...t };
  for (const p of prazos) {
    if (!cruza(p, s)) continue;
    if (p.ini <= s.ini) s.ini = p.fim;
    else if (p.fim >= s.fim - Number(texto[p.fim] === ')')) s.fim = p.ini;
  }
  return s.ini < s.fim && /\p{L}{2}/u.test(texto.slice(s.ini, s.fim)) ? [s] : [];
}

/** When is a task due? Only what the message says, or what was asked for, and all of it. */
import * as en from '../ingles/prazos.ts';
import { palavra, separar } from '../palavras.ts';
import * as pt from '../portugues/prazos.ts';
import { horaDoPrazo } from '../quando/hora.ts';
import { semDia, soDia } from '../quando/sem-dia.ts';
import { type Conversa, FRASE } from './conversa.ts';
import type { PartReading } from './leitura.ts';
import { dentroDe, semPrazo } from './listas.ts';

type Lida = PartReading & { frase: string };

const prazosEm = (lingua: string) => (lingua === 'en' ? en : pt);

/** The deadline, and whether it was told in another row than the request: there an hour is mostly another thing's. */
export function prazoDele(lida: Lida, prazo: string, linhas: Conversa): [prazo: string, deOutraFrase: boolean] {
  const [dele, deOutraFrase] = prazoDito(lida, prazo, linhas);
  return [comODia(lida, dele), deOutraFrase];
}
function prazoDito(lida: Lida, prazo: string, linhas: Conversa): [prazo: string, deOutraFrase: boolean] {
  const { lingua, frase, pedido = '' } = lida;
  const dele = dentroDe(prazo);
  if (!dele) return [diaDito(lida), false];
  const naFrase = frase.toLowerCase().includes(dele.toLowerCase()); // a shouted message is read in small letters
  const proprio = naFrase ? undefined : prazosEm(lingua).acharQuandos(frase).at(-1);
  if (proprio) return [` (${proprio.texto})`, false]; // "I'll come after church tomorrow", after "it must be paid before Friday"
  const daConversa = linhas?.some((linha) => linha?.includes(dele)) ?? true; // not from another sentence of the message
  const deOutraFrase = !naFrase && daConversa && !pedido.includes(dele);
  if (!naFrase && linhas?.some((linha) => deOutroFato(linha ?? '', dele))) return ['', deOutraFrase];
  const doPedido = deOutraFrase && prazosEm(lingua).acharPrazo(pedido);
  if (doPedido) {
    const antes = pedido.slice(0, doPedido.ini);
    const eDele = !/ (?:d[aeo]|of|from) $/i.test(antes) && !deOutroFato(pedido, doPedido.texto); // not "o atestado do dia 12"
    return [eDele ? ` (${doPedido.texto})` : '', false];
  }
  const deOutraCoisa = !pedido || (TEM_HORA.test(dele) && (SO_HORA.test(dele) || !E_LA.test(pedido)));
  return [deOutraFrase && deOutraCoisa ? '' : prazo, deOutraFrase];
}

/** "14h tô aí", after "pode vir amanhã?", is tomorrow, but "te mando às 15h", after "preciso até sexta", today. */
function comODia({ lingua, frase, pedido = '' }: Lida, prazo: string): string {
  const hora = dentroDe(prazo);
  if (!frase.includes(hora) || !horaDoPrazo(hora) || semDia(hora) !== hora || !VOU_LA.test(frase)) return prazo;
  const pergunta = (pedido.match(FRASE) ?? []).filter((dita) => PERGUNTA.test(dita)).join('');
  const dias = prazosEm(lingua)
    .acharQuandos(pergunta)
    .filter(({ texto }) => semDia(texto) !== texto);
  const [dia] = dias;
  return dia && dias.length === 1 && !LIMITE.test(dia.texto) ? ` (${soDia(dia.texto)} ${hora})` : prazo;
}
const PERGUNTA = /\?|(?<!\p{L})(?:pode|can|could)(?!\p{L})/iu;
const LIMITE = /^(?:at[ée]|pr[ao]|para|by|before|until|till?|for|due) /i;
/** Where somebody comes at an hour, it is the day that was asked for. */
const VOU_LA = palavra(
  "t[ôo] (?:a[íi]|l[áa])|chego|passo|estarei|busco|pego|pode marcar|be there|see (?:you|u)|come|pop|pick|works|i['’]?ll be",
);

/** The day or the hour of a message in which the network marked none: "amanhã cedo", "at 6:40", but not "as duas", "gimme til 6", "monday's dentist" */
export function diaDito({ lingua, frase }: Lida): string {
  const dito = prazosEm(lingua)
    .acharQuandos(frase)
    .findLast(
      ({ texto, ini, fim }) =>
        (semDia(texto) !== texto || /\d[:h]/.test(texto)) && !DE_UM_DIA.test(frase.slice(0, ini)) && !/^['’]s/.test(frase.slice(fim)),
    );
  return dito ? ` (${dito.texto})` : '';
}
const DE_UM_DIA = /(?:^| )(?:my|your|the|of|d[aeo]) $/i;

/** "dá comida pro Mingau? volto segunda", "we're away til Tuesday", "pergunta por você desde domingo", but "send it back by Friday" */
function deOutroFato(linha: string, dia: string): boolean {
  const [antes = '', depois] = linha.split(dia);
  if (depois === undefined) return false;
  if (/^(?:till?|until|até) /i.test(dia) && SEM.test(antes)) return true; // "I'm without a car til Friday"
  return (
    (!/^(?:by|before|até) /i.test(dia) && (VOLTO.test(antes) || (PASSOU.test(antes) && !AINDA_VEM.test(dia)))) ||
    / (?:desde|since) $/i.test(antes) ||
    /^ vez/i.test(depois)
  );
}
const SEM = /\s(?:sem|without|out|off|away|gone|fora|fechad[oa]|closed)(?: \S+){0,2} $/i;
/** "o cimento deu só pra hoje", "they had their baby Tuesday" */
const PASSOU =
  /(?:^|\s)(?:\p{L}{2,}[eio]u(?<!(?:^|\s)(?:meu|seu|teu|vou|sou|estou))|had|was|were|went|came|\p{L}{3,}ed(?<!need))(?: (?!to )\S+){0,2} $/iu;
const AINDA_VEM = /amanh[ãa]|tomorrow|tmrw|^for /i;
const VOLTO =
  /(?:^|\s)(?:(?:told|asked|texted|warned|avisei|falei|pedi)(?: \S+){0,2}|volt(?:o|a|amos)|viaj(?:o|amos)|back|til+|until|away) (?:s[óo] |em |n[ao] |on |the )?$/i;

/** "vou ligar pra clínica hoje e cobrar": both today, whatever day the conversation names */
export function comODiaDeAntes<T extends Lida>(lida: T, i: number, todas: readonly T[]): T {
  const proprio = (outra: T | undefined) => {
    const { prazo } = semPrazo(outra?.tarefa ?? '');
    return prazo && outra!.frase.includes(dentroDe(prazo)) ? prazo : '';
  };
  const { texto, prazo } = semPrazo(lida.tarefa);
  const antes = proprio(todas[i - 1]);
  return prazo && antes && !proprio(lida) ? { ...lida, tarefa: texto + antes } : lida;
}

/** Behind a quotation stands a day, an hour, or the person's own "after tea"; the request's "when you come" is in its words. */
export const quandoDito = ({ lingua, pedido = '' }: Lida, marcado: string): string =>
  ehDiaOuHora(lingua, marcado) || (!pedido.includes(marcado) && DIZ_QUANDO.test(marcado)) ? marcado : '';
const ehDiaOuHora = (lingua: string, marcado: string): boolean => (prazosEm(lingua).acharPrazo(marcado) || horaDoPrazo(marcado)) !== '';
const DIZ_QUANDO = palavra(
  'when|while|till? \\p{L}+|until \\p{L}+|once|after|before|first|later|now|soon|asap|morning|afternoon|evening|night|lunch|tea|dinner|break|work|way|bit|minute|sec|close|' +
    'quando|enquanto|at[ée] \\p{L}+|qdo|qnd|depois|dps|antes|assim|j[áa]|agora|hj|cedo|cedinho|tarde|noite|madruga|volta|caminho|almo[çc]o',
);
/** "show Amara around" and "sort out the invoice thing" have no deadline at their end: what was taken for one stands in its place. */
export function soComPrazo<T extends Lida>(lida: T): T {
  const { texto, prazo } = semPrazo(lida.tarefa);
  const dito = dentroDe(prazo);
  if (!dito || ehDiaOuHora(lida.lingua, dito) || DIZ_QUANDO.test(dito)) return lida;
  if (texto.includes(dito)) return { ...lida, tarefa: texto };
  const [disse = '', ...pediram] = texto.split(' — ');
  const palavras = separar(disse);
  const antes = lida.frase.includes(dito) ? separar(lida.frase.split(dito)[0]!) : [];
  const com = /^(?:d[aeo]s?|of|the)$/i.test(antes.at(-1) ?? '') ? [antes.pop()!, dito] : [dito]; // "no bar [da Augusta]"
  const lugar = palavras.lastIndexOf(antes.at(-1) ?? '') + 1 || Number(antes.length > 0 && palavras.length === 1); // "consigo [umas 10]"
  return lugar ? { ...lida, tarefa: [palavras.toSpliced(lugar, 0, ...com).join(' '), ...pediram].join(' — ') } : lida;
}
const TEM_HORA = /\d[:.h]|\dh?$/i;
const SO_HORA = /^\D{0,5}\d/;
/** An hour that was told of something else in the chat is the request's where it happens there: "please bring the x-ray". */
const E_LA = /(?<!\p{L})(?:bring|wear|open|come|traga|traz|leve|leva|abr[ae]|abrir|ler)(?!\p{L})/iu;

/** "after the cake", where the network marked only "after the" */
export function comPrazoInteiro<T extends Lida>(lida: T): T {
  const { texto, prazo } = semPrazo(lida.tarefa);
  const dito = dentroDe(prazo);
  const falta = ABERTO.test(dito) ? /^ [\p{L}\d]+/u : SO_O_VERBO.test(dito) ? /^ (?:the|an?|my|[oa]s?|meus?|minhas?) \p{L}+/iu : undefined;
  const [resto = ''] = falta?.exec(lida.frase.split(dito)[1] ?? '') ?? [];
  return resto ? { ...lida, tarefa: texto.includes(dito + resto) ? texto : `${texto} (${dito}${resto})` } : lida;
}
/** "assim que terminar [o backup]" */
const SO_O_VERBO = /^(?:assim que|quando|depois de|when|once|as soon as|after)(?: \p{L}+)?(?: \p{L}{4,})$/iu;
const ABERTO = / (?:the|an?|my|his|her|i|he|she|they|[oa]s?|eu|el[ae]|meu|minha|d[aeo])$/i;

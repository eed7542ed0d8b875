/** When is a task due? Only what the message says, or what was asked for, and all of it. */
import * as en from '../ingles/prazos.ts';
import { palavra, separar } from '../palavras.ts';
import * as pt from '../portugues/prazos.ts';
import { horaDoPrazo } from '../quando/hora.ts';
import { semDia, soDia } from '../quando/sem-dia.ts';
import { type Conversa, dito, FRASE } from './conversa.ts';
import type { PartReading } from './leitura.ts';
import { dentroDe } from './listas.ts';

type Lida = PartReading & { frase: string };

const prazosEm = (lingua: string) => (lingua === 'en' ? en : pt);

/** The deadline, and whether it was told in another row than the request: there an hour is mostly another thing's. */
export function prazoDele(lida: Lida, prazo: string, linhas: Conversa): [prazo: string, deOutraFrase: boolean] {
  const [dele, deOutraFrase] = prazoDito(lida, prazo, linhas);
  const comDia = comODia(lida, dele);
  return [horaDeOutroDia(lida, comDia, linhas) ? '' : comDia, deOutraFrase];
}
/** "chego aí 7h15", in a chat that speaks of tomorrow: of which day is it? The task says the hour, and sets none. */
const horaDeOutroDia = ({ lingua }: Lida, prazo: string, linhas: Conversa): boolean => {
  const hora = dentroDe(prazo);
  const outroDia = (linha: string) =>
    prazosEm(lingua)
      .acharQuandos(linha)
      .some(({ texto }) => semDia(texto) !== texto && !HOJE.test(texto));
  return horaDoPrazo(hora) !== '' && semDia(hora) === hora && !HOJE.test(hora) && contextoDito(linhas).some(outroDia);
};
const HOJE = palavra('hoje|hj|today|tonight|this|now|agora|esta|hoj');
const contextoDito = (linhas: Conversa): string[] => (linhas ?? []).map((linha) => linha ?? '');

function prazoDito(lida: Lida, prazo: string, linhas: Conversa): [prazo: string, deOutraFrase: boolean] {
  const { lingua, frase, pedido = '' } = lida;
  const dele = dentroDe(prazo);
  if (!dele) return [diaDito(lida), false];
  const naFrase = frase.toLowerCase().includes(dele.toLowerCase()); // a shouted message is read in small letters
  const proprio = naFrase ? undefined : prazosEm(lingua).acharQuandos(frase).at(-1);
  if (proprio) return [` (${proprio.texto})`, false]; // "I'll come after church tomorrow", after "it must be paid before Friday"
  const limite = naFrase
    ? undefined
    : prazosEm(lingua)
        .acharQuandos(pedido)
        .find(({ texto }) => ATE.test(texto));
  if (limite && pedido.includes(dele)) return [` (${limite.texto})`, false]; // "by noon tomorrow please, the portal is down over the weekend"
  if (!naFrase && linhas?.some((linha) => soDizQuando(linha ?? '', dele))) return [prazo, false];
  const daConversa = linhas?.some((linha) => linha?.includes(dele)) ?? true; // not from another sentence of the message
  const deOutraFrase = !naFrase && daConversa && !pedido.includes(dele);
  if (!naFrase && linhas?.some((linha) => deOutroFato(linha ?? '', dele))) return ['', deOutraFrase];
  const doPedido = deOutraFrase && prazosEm(lingua).acharPrazo(pedido);
  if (doPedido) {
    const antes = pedido.slice(0, doPedido.ini);
    const eDele = !/ (?:d[aeo]|of|from) $/i.test(antes) && !deOutroFato(pedido, doPedido.texto); // not "o atestado do dia 12"
    return [eDele ? ` (${doPedido.texto})` : '', false];
  }
  const deOutraCoisa = !pedido || TEM_HORA.test(dele);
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
  return dia && dias.length === 1 ? ` (${soDia(dia.texto)} ${hora})` : prazo;
}
const PERGUNTA = /\?|(?<!\p{L})(?:pode|can|could)(?!\p{L})/iu;
const ATE = /^(?:by|before|até|antes) /i;
/** Where somebody comes at an hour, it is the day that was asked for. */
const VOU_LA = palavra(
  "t[ôo] (?:a[íi]|l[áa])|chego|passo|estarei|busco|pego|pode marcar|be there|see (?:you|u)|come|pop|pick|works|i['’]?ll be",
);

/** Every day and hour that a sentence names: "the cake at 4 and the kids at 5" has two. */
export const quandosDitos = ({ lingua, frase }: Lida): string[] =>
  prazosEm(lingua)
    .acharQuandos(frase)
    .map(({ texto }) => texto);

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
  return (
    (!/^(?:by|before|até) /i.test(dia) && (VOLTO.test(antes) || (PASSOU.test(antes) && !AINDA_VEM.test(dia)))) ||
    / (?:desde|since) $/i.test(antes) ||
    /^ vez/i.test(depois)
  );
}
/** "o cimento deu só pra hoje", "a travessa que emprestei na páscoa", "they had their baby Tuesday" */
const PASSOU =
  /(?:^|\s)(?:\p{L}+[eio]u(?<!(?:^|\s)(?:meu|seu|teu|you|vou|sou|dou|estou))|\p{L}{3,}(?<![aei]r)ei|had|was|were|went|came|\p{L}{3,}ed(?<!need))(?: (?!to )\S+){0,2} $/iu;
const AINDA_VEM = /amanh[ãa]|tomorrow|tmrw|^for /i;
const VOLTO =
  /(?:^|\s)(?:(?:told|asked|texted|warned|avisei|falei|pedi)(?: \S+){0,2}|volt(?:o|a|amos)|viaj(?:o|amos)|back|til+|until|away) (?:s[óo] |em |n[ao] |on |the )?$/i;

/** Behind a quotation stands a day, an hour, or the person's own "after tea"; the request's "when you come" is in its words. */
export const quandoDito = ({ lingua, pedido = '' }: Lida, marcado: string): string =>
  ehDiaOuHora(lingua, marcado) || (!pedido.includes(marcado) && DIZ_QUANDO.test(marcado)) ? marcado : '';
/** Whether words that were marked as a deadline are one: "on friday", "after tea", but not "around", "do mês" */
export const dizQuando = (lingua: string, marcado: string): boolean => ehDiaOuHora(lingua, marcado) || DIZ_QUANDO.test(marcado);
export const ehDiaOuHora = (lingua: string, marcado: string): boolean =>
  (prazosEm(lingua).acharPrazo(marcado) || horaDoPrazo(marcado)) !== '';
const DIZ_QUANDO = palavra(
  'when|while|till? \\p{L}+|until \\p{L}+|once|after|before|first|later|now|soon|asap|morning|afternoon|evening|night|lunch|tea|dinner|break|work|way|bit|minute|sec|close|' +
    'quando|enquanto|at[ée] \\p{L}+|qdo|qnd|depois|dps|antes|assim|j[áa]|agora|hj|cedo|cedinho|tarde|noite|madruga|volta|caminho|almo[çc]o',
);
/** "é quinta 9h", a row of its own behind the request, but not "volto dia 12" */
const soDizQuando = (linha: string, quando: string): boolean =>
  linha.includes(quando) && separar(dito(linha).replace(quando, ' ')).length < 3 && !deOutroFato(linha, quando);
const TEM_HORA = /\d[:.h]|\dh?$/i;

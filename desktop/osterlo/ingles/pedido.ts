/** English: what a request asks for, in its own words: "can you give Dave a lift?" → "give Dave a lift" */
import { conjunto, palavra, separar } from '../palavras.ts';
import { SEP_CTX } from '../preparar.ts';
import type { Cena } from './cena.ts';
import { _lema, DETERMINANTE, ehPronome, NAO_VERBO, strip, words } from './palavras.ts';
import type { MarkedSpan } from './pedacos.ts';
import { ateOFim, enxuto, semQuando } from './trecho.ts';

/** What is said belongs to it, its day too: "tell Sam the rehearsal moved to friday". */
const DIZER = /^(?:tell|remind|ask|warn|check)$/;
/** The thing goes first, then who gets it. */
export const LEVAR = conjunto('send bring forward pass lend share show return resend deliver hand drop post mail transfer');
const PREPOSICAO = palavra('to|for|with|from|at|about|in|on|of|if|by|my|your');
const A_MIM = palavra('(for|to|with) (?:me|us)', 'gi');
/** "let my sister in at 4" */
const DEIXA_ENTRAR = /^(?:let|bring|hand|fill|put)$/;
/** Asked as a favour: "have you paid the rent?" is none. */
const PEDE = palavra('(?:can|could|would|will) (?:you|u|ya|someone|somebody|anyone)|please|pls|plz|need (?:you|someone|somebody)');

/** "Mia needs picking up from netball", "the contract has to be signed", "we need the spreadsheet updated" */
const PRECISA = new RegExp(
  [
    '(?:^|[.,;:|!?]\\s+)(?!(?:it|they|that|this|he|she|we|i|you) )((?:[^\\s.,;:|!?]+\\s+){1,6}?)(?:still |just |really )*(?:needs?(?: to be| to get)?|(?:has|have) to be|(?:must|should) be)\\s+$',
    '(?<!\\p{L})(?:we|i) (?:still |just |really )*(?:need|want) ((?:the|my|your|our|this|that|these|those) (?:[^\\s.,;:|!?]+\\s+){1,4})$',
  ].join('|'),
  'iu',
);
/** What stands before the verb of a request. */
const PEDIR = palavra(
  [
    "(?:can|could|would|will|did|have|has) (?:you|u|ya|someone|somebody|anyone|anybody)|please|pls|plz|kindly|who(?:['’]?s| is| will| can)",
    '(?:need|want|needs|wants) (?:you|u|someone|somebody) to|(?:someone|somebody|we|you|u) (?:still )?(?:has to|have to|needs? to|must|should)',
  ].join('|'),
  'gi',
);
/** "RSVP" is a verb that the table lacks; "brother" is none, but is never marked. */
const base = (dito: string, verbos: Cena['verbos']): string => _lema(dito, verbos) || (/(?:ing|ed)$|^\p{L}?$/iu.test(dito) ? '' : dito);
const QUEM = palavra("who(?:['’]?s| is)");
const BUSCAR = conjunto('get fetch grab collect pick');
const SO_PARTICULA = /^\s*(?:out|off|on|in|home|back|to|here|there)(?!\p{L})/iu;
interface VerboDito {
  ini: number;
  dito: string;
  igual: boolean; // the answer takes up the same verb
}
/** Where the request says its verb: as marked, behind "can you", the one that the answer takes up, or "needs emptying". */
export function verboDito({ ctxTxt, acoesDaConversa, verbos }: Cena, proprio: string): VerboDito | null {
  const [meu = ''] = proprio.split(' ');
  const mesmo = (verbo: string) => verbo !== '' && (verbo === meu || (BUSCAR.has(verbo) && BUSCAR.has(meu)));
  const acoes = acoesDaConversa.filter((a) => base(separar(a.t)[0] ?? '', verbos));
  const linha = ctxTxt.lastIndexOf(SEP_CTX, acoes.at(-1)?.ini ?? ctxTxt.length);
  // "the client wants to move the call, can you tell Mike?"
  const pedida = ({ ini }: MarkedSpan) =>
    PEDE.test(
      ctxTxt
        .slice(0, ini)
        .split(/[.!?,;|]/)
        .at(-1)!,
    );
  const acao = acoes.find((a) => a.ini > linha && pedida(a)) ?? acoes.find((a) => a.ini > linha);
  if (acao) {
    const dito = separar(acao.t)[0]!;
    return { ini: acao.ini, dito, igual: mesmo(base(dito, verbos)) };
  }
  for (const { index, 0: dito } of ctxTxt.slice(linha + 1).matchAll(/[\p{L}'’]+/gu)) {
    const [ini, verbo] = [linha + 1 + index, _lema(dito, verbos)];
    const antes = ctxTxt.slice(linha + 1, ini);
    if (!verbo || DETERMINANTE.has(words(antes).at(-1) ?? '')) continue;
    const pede = [...antes.matchAll(PEDIR)].at(-1);
    const pedido = pede && words(antes.slice(pede.index + pede[0].length)).every((w) => NAO_VERBO.has(w));
    const pedeIgual = dito.toLowerCase() === verbo || (/ing$/i.test(dito) && QUEM.test(antes)); // no "signed", but "who's getting gran?"
    const igual = pedeIgual && mesmo(verbo) && !SO_PARTICULA.test(ctxTxt.slice(ini + dito.length));
    if (igual || (pedido && !NAO_VERBO.has(dito)) || (verbo !== dito && PRECISA.test(antes))) return { ini, dito, igual };
  }
  return null;
}

/** Taking on what was asked for: its verb is the request's. */
const ASSUMIR = palavra(
  '(?:take care of|handle|deal with|sort) (?:it|that|this)|get (?:it|that|this) done|get (?:it|them|that) back to you'.replaceAll(
    ' ',
    '\\s+',
  ),
);
/** "I can't take it anymore" asks for nothing. */
const NAO_PEDE = /^i (?:can['’]?t|cannot|couldn['’]?t)(?!\p{L})/iu;
/** "coming!" to "can you grab the door" */
const JA_VOU = /^(?:come|go|run|head)$/;
/** Whether the message only takes on what was asked for: "on it", "I'll do it", "I'll ring her" to "can you ring Ann?" */
export function soAceita(cena: Cena, proprio: string): boolean {
  const { msg, coisas, pedido } = cena;
  if (!proprio) return !coisas.length; // "curtains in your hallway by six" takes no verb from small talk
  if (NAO_PEDE.test(pedido) || coisas.length) return false;
  return ASSUMIR.test(msg) || (JA_VOU.test(proprio) && words(msg).length <= 3) || verboDito(cena, proprio)?.igual === true;
}
/** The request's verb and all that it says behind it, with whoever asked in the place of "me". */
export function oPedido(cena: Cena, proprio: string): string {
  const { ctxTxt, marcadas, coisasDaConversa, pedido, quemPediu, verbos } = cena;
  const achado = verboDito(cena, proprio);
  if (!achado) return '';
  const { ini, dito } = achado;
  const verbo = base(dito, verbos);
  const daConversa = (lista: readonly MarkedSpan[]) => lista.filter((s) => !s.seg);
  const depois = ini + dito.length;
  const prazos = DIZER.test(verbo) ? [] : daConversa(marcadas.prazo);
  const fala = enxuto(
    semQuando(ctxTxt, depois, ateOFim(ctxTxt, depois, daConversa(marcadas.objeto)), prazos)
      .replace(A_MIM, `$1 ${quemPediu}`)
      .replace(/(?<!\p{L})yours$/iu, 'mine')
      .replace(/(?<!\p{L})our(?!\p{L})/giu, 'the'),
    DEIXA_ENTRAR.test(verbo) ? /^in$/i : undefined,
  );
  const [, sujeito = '', coisaDita = ''] =
    (/(?:ed|ing|en|t)$/i.test(dito) && verbo !== dito.toLowerCase() && PRECISA.exec(ctxTxt.slice(0, ini))) || [];
  const precisa = (sujeito || coisaDita).trim();
  if (precisa) {
    const [particula = '', ...resto] = /^(?:up|out|off|down|back|in)(?: |$)/i.test(fala) ? separar(fala) : ['', fala];
    return [verbo, particula, precisa.replace(/^(?:The|My|Your)(?= )/, (a) => a.toLowerCase()), ...resto].filter(Boolean).join(' ');
  }
  const coisa = coisasDaConversa.at(-1) ?? '';
  if (strip(pedido).toLowerCase() === coisa.toLowerCase()) return `${verbo} ${coisa}`; // "sign the zoo thing", "which one?", "the slip"
  if (!fala || ehPronome(fala)) return coisa ? `${verbo} ${coisa}` : fala ? '' : verbo; // "have the invitations been printed?"

  const [, praMim, resto = ''] = /^(me|us)(?:\s+(.*))?$/is.exec(fala) ?? [];
  if (praMim && verbo === 'let') return `send ${resto.replace(/^have /i, '')} to ${quemPediu}`; // "let me have the sheet"
  if (praMim && !resto) return `${verbo} ${quemPediu}`;
  if (praMim)
    return LEVAR.has(verbo) && !/^(?:how|what|where|why|who) /i.test(resto)
      ? `${verbo} ${resto} to ${quemPediu}`
      : `${verbo} ${quemPediu} ${resto}`;
  const favor = /^(?:up|in|out)$/i.test(fala) || (verbo !== proprio && PEDE.test(ctxTxt.slice(0, ini)) && !PREPOSICAO.test(fala));
  return `${verbo} ${fala}${favor ? ` ${LEVAR.has(verbo) ? 'to' : 'for'} ${quemPediu}` : ''}`;
}

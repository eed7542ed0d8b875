/** "the gas bill is wrong and I have to [dispute it]": a task that only points at its thing says what was said before it, too. */
import { aparar, palavra, separar } from '../palavras.ts';

const APONTA = new RegExp(
  [
    '^(?:assino|devolvo|mando|envio|entrego|renovo|imprimo|renovar|buscar|pegar|devolver|entregar|comprar|trocar|pagar|assinar|imprimir|deixar)$', // "devolvo até quarta"
    '^(?:collect|return|finish|sign|buy|send|print|renew)$|^\\p{L}+ (?:another|outr[oa])$',
    '\\sabout that$|^\\p{L}+ that(?: \\p{L}+ed)?$|^\\p{L}+ and \\p{L}+ (?:it|that|this)(?: \\p{L}{2,3})?$',
    // "ring her about the car", but "look over her CV"
    '^\\p{L}+(?: (?!que|if|that)\\p{L}{2,4})? (?:it|them|her(?! (?!about|back|to|for|and|if|when|that|on|at|in|up|an?|the|some|know|later|today)\\p{L})|him|one(?= from| for|$)|ele|ela|eles|elas|isso)(?!\\p{L})',
    '\\s(?:pr[ao]|com|to|for|with) (?:her|him|ele|ela|eles|elas)(?!\\p{L})',
    // "fix the gate or look at it" names it itself
    '^(?!.*\\s(?:the|an?|my|your|[oa]s?|uma?|meus?|minhas?) ).*\\s(?:at|to|for|with|about|com|pr[ao]|sobre) (?:it|them|isso)(?!\\p{L})',
  ].join('|'),
  'iu',
);
/** Words between two clauses, which belong to neither. */
const LIGA =
  "(?:and|but|so|then|also|now|just|meanwhile|ok|i|we|i['’](?:ve|d|ll|m)|need|better|have|got|gotta|must|to|e|mas|a[íi]|ent[ãa]o|tamb[ée]m|eu|tenho|tem|que|q|preciso|vou|falta|agora|é|só|enfim|anyway|remember|told|um|uh|erm|ah)";
const NO_FIM = new RegExp(`(?:(?:^|[\\s,]+)${LIGA})+$`, 'i');
const NO_COMECO = new RegExp(`^(?:${LIGA}[\\s,]+)+`, 'i');
const ENTRE_ORACOES =
  /[.;!?,]\s+|\s(?:and|but|e|mas) (?=(?:i|eu) )|(?<!\s(?:if|se))(?:^|\s)(?:there['’]?s|there isn['’]?t(?: even)?|(?:n[ãa]o )?tem(?: nem)?) (?=(?:the|an?|[oa]s?|uma?) )/i; // "there's [the parking fine] I have to pay it"
const ISSO = palavra('it|them|isso|ele|ela');
const PERTO = 120;
const CABEM = 12;

/** The last words of the clause before; none when the task names its thing. */
export function ditoAntes(texto: string, ini: number, tarefa: string): string {
  const [nome = '', ...resto] = tarefa.replace(/ IT(?!\p{L})/u, '').split(', ');
  const nomeia = resto.length > 0 && nome.includes(' ') && !APONTA.test(nome); // "morador do 304 fumando, conversar com ele"
  if (nomeia || !APONTA.test([nome, ...resto].join(', '))) return '';
  const linhas = texto.slice(Math.max(0, ini - PERTO), ini).split('\n');
  const sozinha = !/\p{L}/u.test(linhas.at(-1)!) && ISSO.test(tarefa); // "present for Nan", and on the next line "wrap it"
  const naLinha = (linhas.at(sozinha ? -2 : -1) ?? '').replace(/^[\s*•·-]+/, '');
  const oracoes = aparar(aparar(naLinha, /\s/).replace(NO_FIM, ''), /[\s,.;:!?–-]/)
    .split(ENTRE_ORACOES)
    .map((oracao) => separar(oracao.replace(NO_COMECO, '')));
  const [ultima = [], penultima = []] = oracoes.reverse();
  const palavras = ultima.length < 4 && APONTA.test(ultima.join(' ')) ? penultima : ultima; // "then I sign it and send it back"
  return palavras.length > 1 || /^\p{Lu}/u.test(palavras[0] ?? '') ? palavras.slice(-CABEM).join(' ') : '';
}

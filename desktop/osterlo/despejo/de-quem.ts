/** Whose is it? "o técnico vem sábado 8h" is the person's own date, "ver se o João vai" their own task. */
import type { Coisa, Despejo } from './coisa.ts';
import { primeira } from './coisa.ts';

export function deQuem(todas: Coisa[], { texto, infinitivo, verbo, hoje }: Despejo): Coisa[] {
  const coisas = todas.flatMap((c) => soOUltimo(c, texto));
  const deOutros = listasDeOutros(texto);
  for (const c of coisas) {
    if (deOutros.some(([ini, fim]) => ini <= c.ini && c.ini < fim)) {
      c.tipo = 'OUTRA';
      continue;
    }
    const dito = texto.slice(c.ini, c.fim);
    const resto = /^ [-–][^\r\n.,;]{1,30}/.exec(texto.slice(c.fim, c.fim + CURTO))?.[0] ?? '';
    if (E_COM_OUTRO.test((dito + resto).slice(-CURTO))) {
      c.tipo = 'OUTRA';
      continue;
    }
    const comigo = / [-–] (?:me|eu)$/i.exec(dito); // "lunchboxes - me"
    if (comigo) [c.tipo, c.fim] = ['HOJE', c.ini + comigo.index];
    if (c.tipo !== 'OUTRA') continue;
    const eu = /^(?:eu|i) (?=\p{L}{2})/iu.exec(dito)?.[0].length ?? 0; // "[eu] levo no futebol"
    if (eu || /(?:^|\s)(?:eu|i) $/i.test(texto.slice(Math.max(0, c.ini - 4), c.ini))) {
      [c.tipo, c.ini] = ['HOJE', c.ini + eu];
      continue;
    }
    // "off on friday, [going to dad's to fix his gate]"
    if (/^(?:going|heading|popping|nipping) /i.test(dito)) {
      c.tipo = c.quando.some(({ due }) => due > hoje) ? 'DATA' : 'HOJE';
      continue;
    }
    const dia = c.quando.some(({ due, hora }) => due >= hoje || hora);
    const soNome = dito.split(' ').length < 5 && !/['’]s (?!\p{L}+$)|ing(?!\p{L})/u.test(dito) && !dito.split(' ').some(verbo); // "Callum's mum" at 3.20
    if (dia && (soNome || VEM.test(dito) || /^coming/i.test(c.quando[0]!.texto))) [c.tipo, c.comoEsta] = ['DATA', true];
    else if (
      A_FAZER.test(dito) ||
      infinitivo(/^\p{L}+:? (\p{L}+)$/u.exec(dito)?.[1] ?? '') ||
      (infinitivo(primeira(dito)) && MANDA.test(dito) && !ESPERA.test(dito))
    )
      c.tipo = 'HOJE';
  }
  return coisas.reduce<Coisa[]>((antes, c) => comQuemFaz(antes, c, texto), []);
}

/** "Jo is doing:", "Pro Otávio:" or "ESPERANDO OS OUTROS" over some lines: theirs, to the next heading or empty line */
const DE_OUTROS =
  /^(?:[Pp]r[ao] \p{Lu}\p{Ll}+|(?:[Pp]r[ao] )?(?:[Mm]eu marido|[Mm]inha (?:m[ãa]e|irm[ãa]|esposa|mulher))|[Mm]y (?:husband|wife|mum|mom|sister|brother)|\p{Lu}\p{Ll}+ (?:is doing|does|faz|cuida)|(?:[Ww]aiting (?:on|for)|WAITING (?:ON|FOR))(?: (?:others|OTHERS))?|[Ee]sperando(?: os outros)?|ESPERANDO(?: OS OUTROS)?) ?:?$/gmu;
const ACABA = /\n(?:[^\S\n]*\n|.*:[^\S\n]*(?:\n|$)|\p{Lu}{2}[\p{Lu} ]*(?:\n|$))/u;
const listasDeOutros = (texto: string): [ini: number, fim: number][] =>
  Array.from(texto.matchAll(DE_OUTROS), (m) => {
    const ini = m.index + m[0].length;
    const fim = texto.slice(ini).search(ACABA);
    return [ini, fim < 0 ? texto.length : ini + fim];
  });

/** "orders - Jye's job", "carro - é com o Pedro" */
const CURTO = 60;
const E_COM_OUTRO = /(?: [-–]|(?<= \p{L}+ \p{L}+)) (?:\p{L}+['’]s (?:job|turn|on it)|(?:é|eh|fica) com [oa] \p{L}+)$/iu;
/** Who comes on a day must be let in. */
export const VEM = new RegExp(
  `(?<!\\p{L})(?:${[
    'vem|vêm|virá|virão|chega|chegam|vai (?:vir|chegar|passar)|passa (?:aqui|em casa|na (?:obra|loja|escola))|(?:me|nos) atende|^[oa] (?:cara|mo[çc][oa]|rapaz|homem) d[aeo]s? \\p{L}+$|pode (?:ver|falar|atender|vir)|marcou|mandar? algu[ée]m|tem \\p{L}+$',
    '(?:me|nos) (?:busca|pega|leva|convidou|chamou)|me (?:buscar|pegar)',
    '(?:fetching|collecting|taking|driving|meeting|asked|invited|booked|picking) (?:me|us)',
    'coming|comes?|(?:guy|man|men|people|lady|bloke)(?: (?:got )?(?:moved|changed))?$|arriv(?:es?|ing)|visits?|delivery|land(?:s|ing)?|popping (?:round|in|over)|(?:off|over|round) here|can (?:do|see|fit|come)|sending (?:someone|somebody)|got (?!the |to |it|that|this|my )(?:his |her )?\\p{L}+$|ha(?:s|ve) (?!to |been |it|that|no |the (?:kids|children|boys|girls|baby|dog|car|van)$)(?:(?:the|an?|his|her|their) )?\\p{L}+$',
  ].join('|')})(?!\\p{L})(?! (?:buscar|pegar|with))`,
  'iu',
);
/** "the setlist needs finishing" names nobody who does it. */
const A_FAZER =
  /^(?:the )?only thing left |\s(?:(?:needs?|wants?) (?:\p{L}{2,}ing|to be \p{L}+ed|doing)|still to \p{L}+(?: \p{L}+)?|has to (?:be (?:\p{L}+ed|paid|done|sent|made|in)|go (?:out|in|off|back))|precisam? (?:ser \p{L}+d[oa]s?|de (?:conserto|reparo|limpeza|revis[ãa]o|troca)))$/iu;
const MANDA = /^\p{L}+ (?:[oa]s?|uma?|se|com|quem|pr[ao]|para|n[ao]|the|an?|my|your|his|her|our|if|who|whether|with|up|\p{Lu}\p{L}*) /u;
/** "esperar a Jana", "ver se o Rui pagou" */
const ESPERA = /^(?:esperar|aguardar|wait) |\s(?:se|if|whether) .*(?:\p{L}{2}(?:ou|iu|eu|ed)|has|have)(?!\p{L})/iu;

/** "pick up the cake, no wait, mum is doing that, ring dad": the cake is mum's. */
function comQuemFaz(antes: Coisa[], c: Coisa, texto: string): Coisa[] {
  const desde = antes.at(-1)?.fim ?? 0;
  if (c.ini < desde) {
    const [e] = /^ ?(?:[,;.]|e |and )\s*(?=\p{L})/iu.exec(texto.slice(desde, c.fim)) ?? [];
    return e ? [...antes, { ...c, ini: desde + e.length, tipo: 'HOJE' }] : antes;
  }
  const perto = Math.max(c.ini, c.fim - CURTO);
  const faz = OUTRO_FAZ.exec(texto.slice(perto, c.fim + CURTO));
  return [
    ...antes,
    faz && perto + faz.index <= c.fim ? { ...c, fim: perto + faz.index + faz[0].length, tipo: 'OUTRA', comoEsta: true } : c,
  ];
}
const OUTRO_FAZ = new RegExp(
  `[ ,.–-]+(?:${[
    "(?:no,? wait|no,? actually|oh wait|wait,? no)[, ]+(?!i(?: |['’]))(?:my )?\\p{L}+(?:['’]s| is|['’]ll| will)(?: already)? \\p{L}+ (?:that|those|it|them)",
    'n[ãa]o,? (?:pera[íi]?|espera|calma)[, ]+(?!eu )(?:[oa] |minha |meu )?\\p{L}+ (?:j[áa] )?(?:vai|t[áa]|est[áa]) \\p{L}+ isso',
  ].join('|')})(?!\\p{L})`,
  'iu',
);

/** "milk, the blue form - Dan's on it": the milk isn't Dan's. */
function soOUltimo(c: Coisa, texto: string): Coisa[] {
  const dito = texto.slice(c.ini, c.fim);
  const virgula = E_COM_OUTRO.test(dito.slice(-CURTO)) ? dito.lastIndexOf(', ') : -1;
  if (virgula < 0) return [c];
  return [
    { ...c, fim: c.ini + virgula },
    { ...c, ini: c.ini + virgula + 2 },
  ];
}

/** The radar's proof sets: invented messages, each with its right answer. */
import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { APP_DIR } from '../../desktop/files/paths.ts';

export interface RadarRulerCase {
  id: string;
  jeito: string; // the way of phrasing, by which reports are grouped
  promessa: boolean;
  ambigua?: true; // reasonable people disagree: stays outside the main score
  msg: string;
  ctx?: string[];
  chave?: string[]; // what the written task must contain, folded; only promises have it
  esperada?: string; // the task as somebody would write it; " + " parts two
  evento?: string;
}

export const casosPt = () => lerCasos('casos-pt.txt');
export const provaV2 = () => lerCasos('prova-v2.txt');

/**
 * `# prefix category [EVENT]` opens a category; `< Name: text` is a row of the conversation before the next message,
 * `< You: text` one of the person's own. A message followed by `//` is a promise; its keys stand behind, between
 * semicolons, and the task may stand before them: `ok mando // Mandar o recibo + Ligar para a Ana // recibo; ana`.
 */
export function lerCasos(arquivo: string): RadarRulerCase[] {
  const casos: RadarRulerCase[] = [];
  const contagem = new Map<string, number>();
  let [prefixo, jeito, evento]: (string | undefined)[] = ['c', 'conversa'];
  let ctx: string[] = [];
  for (const linha of readFileSync(resolve(APP_DIR, 'scripts', 'regua', arquivo), 'utf8')
    .trimEnd()
    .split('\n')) {
    if (!linha.trim()) continue;
    if (linha.startsWith('# ')) {
      [, prefixo = '', jeito = '', evento] = /^# (\S+) (.+?)(?: \[([A-Z]+)\])?$/.exec(linha)!;
      continue;
    }
    if (linha.startsWith('< ')) {
      ctx.push(linha.slice(2));
      continue;
    }
    const numero = (contagem.get(prefixo!) ?? 0) + 1;
    contagem.set(prefixo!, numero);
    const [msg = '', ...resto] = linha.split(/ \/\/ ?/);
    const chaves = resto.at(-1);
    casos.push({
      id: `${prefixo}-${String(numero).padStart(2, '0')}`,
      jeito: jeito!,
      promessa: chaves !== undefined,
      ...(/^a(?:mbigua)?(?:-|$)/.test(prefixo!) && { ambigua: true }),
      msg,
      ...(ctx.length && { ctx }),
      ...(chaves !== undefined && { chave: chaves ? chaves.split(/; | \+ /) : [] }),
      ...(resto.length > 1 && { esperada: resto[0]! }),
      ...(evento && { evento }),
    });
    ctx = [];
  }
  return casos;
}

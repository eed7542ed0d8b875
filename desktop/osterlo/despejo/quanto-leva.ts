/** "fix the bug, [should take] two hours", "arrumar o armário, [leva uns] 40 minutos": words that only say how long the task before them takes. */
import type { Achado } from '../quando/frases.ts';

const EM_INGLES = [
  "(?:(?:and|but|i think|i reckon|probably|prob|maybe) )*(?:(?:it|that|this|which)(?:['’]?(?:ll|d))? )?",
  "(?:(?:will|should|shouldn['’]?t|might|would|could|may|can|won['’]?t|probably|prob|only|just|maybe) )*",
  "(?:takes?|be|(?:it|that|this|which)(?:['’]?s| is)(?: (?:gonna|going to) (?:take|be))?)(?: (?:me|us))?",
  '(?: (?:all of|no more than|more than|less than|at least|at most|only|just|maybe|almost|nearly|another))*',
].join('');
const EM_PORTUGUES = [
  '(?:(?:e|mas|acho que|isso|isto|a[íi]|que|q|s[óo]|n[ãa]o|deve|vai|pode|provavelmente) )*',
  '(?:preciso de|precisa de|são|levar?|demorar?|d[áa]r?|durar?|gastar?|tomar?|toma|coisa de)',
  '(?: (?:uns|umas|mais ou menos|cerca de|no m[áa]ximo|pelo menos|quase|nem|s[óo]|mais de|menos de))*',
].join('');
const LEVA = new RegExp(`(?<![\\p{L}\\p{N}'’])(?:${EM_INGLES}|${EM_PORTUGUES}) $`, 'iu');
/** "take 20 minutes to stretch", "dar 10 minutos pro bolo", "be an hour early" */
const E_MAIS = /^ (?:to|of|early|late|away|ago|from|before|with|pr[ao]s?|para|d[aeo]|antes|com)(?!\p{L})/iu;
const PERTO = 60;

export const comQuantoLeva = (texto: string, tempos: readonly Achado[]): Achado[] =>
  tempos.map((d) => {
    const leva = E_MAIS.test(texto.slice(d.fim, d.fim + 10)) ? null : LEVA.exec(texto.slice(Math.max(0, d.ini - PERTO), d.ini));
    const ini = d.ini - (leva?.[0].length ?? 0);
    const fim = d.fim + (/^ (?:de (?:trabalho|trampo)|of work)(?!\p{L})/iu.exec(texto.slice(d.fim, d.fim + 15))?.[0].length ?? 0);
    return { texto: texto.slice(ini, fim), ini, fim };
  });

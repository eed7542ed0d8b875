/** Portuguese: cuts a brain dump into clauses, and takes off what stands before a task. */
import { ANTES, aparar, DEPOIS, letras, palavra, semAcento, separar } from '../../desktop/osterlo/palavras.ts';
import { imperativo } from '../../desktop/osterlo/portugues/tarefa.ts';

export interface DumpPiece {
  texto: string;
  feito: boolean; // its line was ticked off
  virgula: boolean; // it came after a comma
  linha: boolean; // it is a whole line
  grupo: number; // its sentence
}

/** Written with accents, matched with or without them; a blank is any run of blanks. */
export const comOuSem = (forma: string): string =>
  forma.replaceAll(' ', '\\s+').replace(/[áàãâéêíóôõúç]/g, (letra) => `[${letra}${semAcento(letra)}]`);

const CAIXA_FEITA = '(?:[✅✔☑]\\uFE0F?|\\[x\\])';
/** "- ", "2) ", "[ ] "; "14:30" is no list number. */
const MARCADOR = /^\s*(?:(?:[-*•·📌▪►→]+|\d{1,2}\s*[.)\-–:](?!\d))\s*)?(?:\[ ?\]\s*)?/u;
const LINHA_FEITA = new RegExp(`^\\s*(?:-\\s*)?${CAIXA_FEITA}`, 'iu');
export const INFINITIVO = `\\p{L}*[aei]r${DEPOIS}`;

/** A conjugated verb, a feeling, a comment. */
export const FINITO = palavra(
  `é|(?!quando)\\p{L}{2,}[aei]ndo|${comOuSem(
    'tô|tá|estou|está|eh|foi|era|vamos|pode|podem|deu|fui|tava|acho|sei|gosto|odeio|dormi|comi|tive|fiquei|fico|comecei|estava|parece|vence|levou|cobrou|começo|procrastinando|cansado|cansada',
  )}`,
);
const DIAS = 'segunda|terça|quarta|quinta|sexta|sábado|domingo';
const INICIO_VERBAL = new RegExp(
  `^(?:de\\s+)?(?:${INFINITIVO}|(?:${comOuSem(
    `não|tenho|preciso|tb|tbm|também|depois|tipo|aí|tô|vou|vo|vê|eu|se|dia|hoje|hj|amanhã|amnh|${DIAS}|semana|mês|antes|agora`,
  )}|\\d+\\s*(?:h|min))${DEPOIS})`,
  'iu',
);
const ENCHIMENTO = new RegExp(
  `^(?:(?:${comOuSem(
    'e|aí|deixa eu ver|tipo assim|tipo|também|tb|tbm|depois|então|bom|ah|né|mas|ok|blz|beleza|hoje|hj|agora|eu|urgente|se der|além disso|antes disso|primeiro|segundo|terceiro|por fim|pra começar|em primeiro lugar',
  )})(?:[\\s,:!]+|$))+`,
  'iu',
);
const OBRIGACAO = new RegExp(
  `^(?:eu\\s+)?(?:${comOuSem(
    '(?:tenho|tinha|tem|teria) (?:que|q)|precis\\p{L}*(?: de)?|não (?:posso )?esquecer d(?:e|as?|os?)|lembrar d[eao]|falta(?: só)?|bora|vou|vo|quero|devo|deixa eu',
  )})\\s+`,
  'iu',
);
const LIGACAO_SOLTA = new RegExp(`^(?:de|pra|pro|para)\\s+(?=${INFINITIVO})`, 'iu');
const CONECTOR = new RegExp(`(?<=\\S)(\\s+(?:${comOuSem('e|aí|também|tb|tbm|depois|então')})\\s+)(?=\\S)`, 'iu');
const FIM_FALADO = new RegExp(`(?<![\\s,])[\\s,]+(?:${comOuSem('né|tá|ok')})$`, 'iu');

export function cortar(texto: string, infinitivos: ReadonlySet<string>): DumpPiece[] {
  const lista: DumpPiece[] = [];
  let grupo = 0;
  for (const linha of texto.replaceAll('\r', '').split(/\n+/)) {
    const feito = LINHA_FEITA.test(linha);
    const frases = linha
      .replace(MARCADOR, '')
      .split(/(?<=[.!?;:])\s+|;\s*/)
      .filter((frase) => frase.trim() && !ehTitulo(frase));
    for (const frase of frases) {
      grupo++;
      const partes = frase.replace(/:\s*$/, '').split(/,\s*/);
      for (const [n, parte] of partes.entries()) {
        const pedacos = separarAcoes(parte, infinitivos);
        for (const [i, pedaco] of pedacos.entries()) {
          const inteira = frases.length === 1 && partes.length === 1 && pedacos.length === 1;
          lista.push({ texto: aparar(pedaco, /\s/, /[\s.!?;:,]/), feito, virgula: n > 0 && i === 0, linha: inteira, grupo });
        }
      }
    }
  }
  return lista.filter((pedaco) => /\p{L}/u.test(pedaco.texto));
}

/** "Casa:" heads a list; "Para levar amanhã:" says something. */
function ehTitulo(frase: string): boolean {
  const titulo = aparar(frase, /\s/, /[\s:]/);
  return /:\s*$/.test(frase) && separar(titulo).length <= 4 && !new RegExp(ANTES + INFINITIVO, 'iu').test(titulo) && !FINITO.test(titulo);
}

/** "pagar a luz e ligar pro banco" → two; "pão e leite" → one */
function separarAcoes(parte: string, infinitivos: ReadonlySet<string>): string[] {
  const [primeiro = '', ...resto] = parte.split(CONECTOR);
  const lista = [primeiro];
  for (let i = 0; i < resto.length; i += 2) {
    const [conector = '', pedaco = ''] = resto.slice(i, i + 2);
    if (comecaAcao(pedaco, infinitivos) || FINITO.test(pedaco)) lista.push(pedaco);
    else lista.push(lista.pop()! + conector + pedaco);
  }
  return lista;
}

export const comecaAcao = (texto: string, infinitivos: ReadonlySet<string>): boolean =>
  INICIO_VERBAL.test(texto) || imperativo(texto, infinitivos) !== '';

/** "aí tenho que ligar pro banco, tá" → "ligar pro banco" */
export function limpar(texto: string): string {
  let t = texto.trim();
  for (let vez = 0; vez < 4; vez++) {
    const antes = t;
    t = t.replace(ENCHIMENTO, '').replace(OBRIGACAO, '').replace(LIGACAO_SOLTA, '');
    if (t === antes) break;
  }
  return t.replace(FIM_FALADO, '').trim();
}

/** The person said that it is to be done: "tenho que", "não posso esquecer da". */
export function pediu(texto: string): boolean {
  let t = texto.trim();
  for (let vez = 0; vez < 4; vez++) t = t.replace(ENCHIMENTO, '');
  return OBRIGACAO.test(t);
}

export function comecaComVerbo(limpo: string, texto: string, infinitivos: ReadonlySet<string>): boolean {
  const verbo = new RegExp(`^${INFINITIVO}`, 'iu').test(limpo) || imperativo(limpo, infinitivos) !== '';
  return verbo && letras(separar(texto)[0]) !== '' && !FINITO.test(separar(texto)[0]!);
}

/** Says no to a promise that isn't one: a habit, somebody else's words, a wish, a guess, a task that names nothing to do. */
import { ANTES, DEPOIS, letras, palavra, semAcento, separar } from '../palavras.ts';
import type { ContextLine } from './conversa.ts';
import type { RefusalReason } from './leitura.ts';
import { ehPronome, NAO_E_COISA } from './listas.ts';
import { pedeQueNao } from './pedido.ts';
import type { Idioma } from './vocabulario.ts';

// Matched on the message without accents.
const SEMANA = 'segunda|terca|quarta|quinta|sexta';
const HABITO = palavra(
  [
    `sempre n[oa]s? (?:${SEMANA}|sabado|domingo)s?`,
    'sempre|costumo|costuma|geralmente|normalmente|as vezes|diariamente|semanalmente|mensalmente|quinzenalmente|anualmente',
    'todo (?:dia|mes|ano|sabado|domingo|fim de semana)',
    'todos os (?:dias|meses|sabados|domingos)',
    `toda (?:semana|vez|manha|tarde|noite|(?:${SEMANA})(?:\\s+e\\s+(?:${SEMANA}|sabado|domingo))?)`,
    'todas as (?:manhas|tardes|noites|semanas|segundas|tercas|quartas|quintas|sextas)',
    'tudo (?:o )?que (?:da|der|posso|puder)',
  ].join('|'),
  'g',
);
const HABITO_EN = palavra(
  'always|usually|normally|generally|typically|every (?:day|week|time|morning|night)|each (?:day|week)|i tend to|(?:whatever|everything) i can',
  'g',
);
/** Signs of a when; "ill" and "well" are also typed for "i'll" and "we'll". */
const QUANDO_EN = palavra("will|i'?ll|we'?ll|gonna|going to|tomorrow|tmrw|today|tonight|now|later|soon|next|let me|lemme|on it", '');
const QUANDO = palavra(
  `vou|vamos|vai|irei|amanha|hoje|agora|ja ja|depois|mais tarde|semana que vem|${SEMANA}|sabado|domingo|te (?:mando|passo|envio|aviso|ligo|chamo)|deixa que|deixa comigo|pode deixar|fica comigo`,
  '',
);
/** "e ela assim: eu vou trocar o pneu" */
const FALA_DE_OUTRO = palavra(
  '(?:ele|ela|eles|elas|o cara|a mina)\\s+(?:(?:falou|disse|fala|diz|vem|veio|mandou)\\s+)?(?:ah|tipo|assim)[ ,:]+(?:eu|a gente)',
  '',
);
const DESEJO = palavra('gostaria de', '');
/** "talvez seria bom trocar o fornecedor" */
const TALVEZ = palavra(`talvez${DEPOIS}[^]{0,40}${ANTES}(?:daria|poderia|podia|dava|seria)`, '');
/** "se o cliente aprovar vou ter que refazer", "teria que falar com o síndico" */
const SE_ACONTECER = palavra(`se${DEPOIS}[^]{2,80}${ANTES}(?:vou|vai|vamos|a gente vai)\\s+ter\\s+(?:que|de)|teria\\s+(?:que|de)`, '');
/** "hahaha vou virar milionário", "if this dog barks one more time I'll kill him" */
const EXAGERO = palavra(
  [
    'se (?:voce|vc|tu|ce) nao [^.!?]{3,60} eu (?:vou )?(?:jog|mat|sum)\\p{L}+|eu morro|(?:vou|to) morre(?:r|ndo)|(?:vou )?te mat(?:o|ar)',
    '(?:k{3,}|(?:ha){2,}h?|rs+) (?:eu )?vou (?:(?:vender|largar|jogar) tudo|(?:virar|ficar) (?:milionari|ric|famos)[oa])',
    "if [^.!?]{3,60} (?:one more time|again) (?:i'?ll|i will|i'?m gonna)|(?:throw|fling) myself|kill (?:myself|him|her|them|you)",
  ].join('|'),
  '',
);
/** "na reunião meu papel é cuidar das compras" */
const DESCRICAO = new RegExp(`^(?:\\S+\\s+){0,3}(?:minha parte|meu papel|minha funcao)\\s+eh?${DEPOIS}`, 'u');
const VAGA = /^ver o que (?:fazer|da|da pra fazer|faco|fazemos|a gente faz)$/;
const SO_TENTAR = /^(?:tentar|try)$/i;

/** Why a promise that the model found is none; an empty text when it stands. */
export function recusa(
  mensagem: string,
  lida: { promessa?: boolean; tarefa?: string; lingua?: string } | null | undefined,
  linhas: readonly ContextLine[] = [],
): RefusalReason | '' {
  if (lida?.promessa !== true) return '';
  const dita = dobrar(mensagem);
  const tarefa = semParenteses(lida.tarefa ?? '');
  const lingua = lida.lingua === 'en' ? 'en' : 'pt';
  if (pedeQueNao(linhas, tarefa, dita, lingua)) return 'nao-fazer';
  if (ehHabito(dita, lingua)) return 'habito';
  if (lingua === 'pt') {
    if (FALA_DE_OUTRO.test(dita)) return 'fala-de-outro';
    if (VAGA.test(semAcento(tarefa))) return 'vaga';
    if (DESEJO.test(dita) && !QUANDO.test(dita)) return 'desejo';
    if (TALVEZ.test(dita)) return 'hipotese';
    if (DESCRICAO.test(dita)) return 'descricao';
    if (SE_ACONTECER.test(dita)) return 'hipotese';
  }
  if (EXAGERO.test(dita)) return 'hipotese';
  if (SO_TENTAR.test(tarefa)) return 'so-tentar';
  const primeira = letras(separar(tarefa)[0]);
  return lingua === 'pt' && (NAO_E_COISA.has(primeira) || ehPronome(primeira)) ? 'sem-verbo' : '';
}

/** A routine with no sign of a when; the weekday in "toda sexta" is the habit's own. */
export function ehHabito(dita: string, lingua: Idioma): boolean {
  const [habito, quando] = lingua === 'en' ? [HABITO_EN, QUANDO_EN] : [HABITO, QUANDO];
  const resto = dita.replace(habito, ' ');
  return resto !== dita && !quando.test(resto);
}

/** Without accents and with plain apostrophes. */
export const dobrar = (mensagem: string): string => semAcento(mensagem).replace(/[’`]/g, "'").trim();

function semParenteses(tarefa: string): string {
  const t = tarefa.trim();
  return t.endsWith(')') && t.includes('(') ? t.slice(0, t.indexOf('(')).trimEnd() : t;
}

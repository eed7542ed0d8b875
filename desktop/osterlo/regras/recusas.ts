/** Says no to a promise that isn't one: a habit, somebody else's words, a wish, a guess, a task that names nothing to do. */
import { ANTES, conjunto, DEPOIS, letras, palavra, semAcento, separar } from '../palavras.ts';
import type { ContextLine } from './conversa.ts';
import type { RefusalReason } from './leitura.ts';
import { ehPronome, NAO_E_COISA } from './listas.ts';
import { pedeQueNao } from './pedido.ts';
import {
  AINDA_VEM_EN,
  DE_OUTRO_EN,
  EM_DUVIDA_EN,
  EU_EN,
  EXAGERO_EN,
  HABITO_EN,
  IA_EN,
  JA_FEZ_EN,
  MANDA_EN,
  NAO_PODE_EN,
  OFERTA_EN,
  PEDE_EN,
  PRA_PODER_EN,
  QUANDO_EN,
  SENTE_EN,
  TENTA_EN,
  VIAGEM_EN,
  VOU_EN,
} from './recusas-en.ts';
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
/** "how do you stay so calm?" asks for a habit. */
const COMO_CONSEGUE = palavra(
  'how do (?:you|u|ya) (?:stay|manage|cope|survive|keep|do it)|como (?:e )?(?:que? )?(?:voce|vc|ce|tu) (?:consegue|aguenta|faz pra)',
  '',
);
const QUANDO = palavra(
  `vou|vamos|vai|irei|amanha|hoje|agora|ja ja|depois|mais tarde|semana que vem|${SEMANA}|sabado|domingo|te (?:mando|passo|envio|aviso|ligo|chamo)|deixa que|deixa comigo|pode deixar|fica comigo`,
  '',
);
/** "e ela assim: eu vou trocar o pneu", "que Deus ilumine a semana", "a equipe de TI fará a atualização" */
const FALA_DE_OUTRO = palavra(
  '(?:ele|ela|eles|elas|o cara|a mina)\\s+(?:(?:falou|disse|fala|diz|vem|veio|mandou)\\s+)?(?:ah|tipo|assim)[ ,:]+(?:eu|a gente)|que deus|[oa] (?:equipe|empresa|escola|suporte|sindico|sindica|secretaria)[^.,!?]{0,30} (?:fara|ira|enviara|estara)',
  '',
);
/** "solicito o envio da segunda via" asks for it */
const SOLICITA = palavra('(?:solicito|solicitamos|requeiro) (?:que|[oa]s? (?:envio|gentileza|retorno|\\p{L}+(?:cao|coes|mento)))', '');
const DESEJO = palavra('gostaria de|quero um|voto (?:n[oa]|\\p{L}+)', ''); // "levo umas prendas. quero um porco"
/** "talvez seria bom trocar o fornecedor" */
const TALVEZ = palavra(`talvez${DEPOIS}[^]{0,40}${ANTES}(?:daria|poderia|podia|dava|seria)`, '');
/** "se o cliente aprovar vou ter que refazer", "teria que falar com o síndico" */
const SE_ACONTECER = palavra(`se${DEPOIS}[^]{2,80}${ANTES}(?:vou|vai|vamos|a gente vai)\\s+ter\\s+(?:que|de)|teria\\s+(?:que|de)`, '');
/** "se você não largar esse tablet eu jogo ele pela janela", "eu morro com você", "kkkk vou vender tudo", "hahaha vou virar milionário" */
export const EXAGERO = palavra(
  'se (?:voce|vc|tu|ce) nao [^.!?]{3,60} eu (?:vou )?(?:jog|mat|sum)\\p{L}+|eu morro|(?:vou|to) morre(?:r|ndo)|(?:vou )?te mat(?:o|ar)|(?:k{3,}|(?:ha){2,}h?|rs+) (?:eu )?vou (?:(?:vender|largar|jogar) tudo|(?:virar|ficar) (?:milionari|ric|famos)[oa])',
  '',
);
/** "sem chance de eu ir", "consertar o fogão não compensa", "trabalho até as 22h, não vou conseguir" */
const NEM_PENSAR = palavra(
  `sem chance|nem (?:pensar|mort[oa]|a pau|por (?:um|uma|dois|duas|tres|nada))|nao (?:compensa|vale a pena)|nem apareco|nao (?:vou (?:conseguir|poder)|vai dar)${DEPOIS}(?![^]*(?:mas|so|amanha|depois)${DEPOIS})`,
  '',
);
const EU = palavra('eu|vou|a gente|te|deixa|pode deixar', '');
/** "o porteiro já tá indo lá fechar" */
const OUTRO_FAZ = /^(?:[oa]s?|meus?|minhas?) \p{L}+ (?:ja )?(?:ta|tao|esta|estao) (?:\p{L}+ndo)(?!\p{L})/u;
/** "diga a ela que tá pago" */
const DIGA = /^(?:diga|diz|fala|fale|avisa|avise) (?:pr|para |a |que |com )/u;
/** "pode, mas volta antes das dez" only allows it, "tenta com o Igor" names somebody else. */
const PERMITE = /^pode(?: sim)?,? (?:mas|so que|desde que)(?!\p{L})|^tenta (?:com|[oa]) /u;
/** "será que eu mando hoje?", "se der eu apareço" */
const EM_DUVIDA = /^(?:\S+\s+)?sera que(?!\p{L})|^se der,? (?:eh? )?(?:eu|a gente)(?!\p{L})/u;
/** "na reunião meu papel é cuidar das compras" */
const DESCRICAO = new RegExp(`^(?:\\S+\\s+){0,3}(?:minha parte|meu papel|minha funcao)\\s+eh?${DEPOIS}`, 'u');
/** "odeio isso" */
const SENTIR = conjunto('odiar odeiar amar adorar');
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
  const ingles = lida.lingua === 'en';
  if (pedeQueNao(linhas, tarefa, dita, ingles ? 'en' : 'pt')) return 'nao-fazer';
  if (ehHabito(dita, ingles ? 'en' : 'pt') || linhas.some((linha) => COMO_CONSEGUE.test(semAcento(linha)))) return 'habito';
  if (!ingles) {
    if ([FALA_DE_OUTRO, SOLICITA, PERMITE].some((padrao) => padrao.test(dita))) return 'fala-de-outro';
    if ((OUTRO_FAZ.test(dita) || DIGA.test(dita)) && !EU.test(dita)) return 'fala-de-outro';
    if (VAGA.test(semAcento(tarefa))) return 'vaga';
    if (DESEJO.test(dita) && !QUANDO.test(dita)) return 'desejo';
    if (TALVEZ.test(dita)) return 'hipotese';
    if (DESCRICAO.test(dita)) return 'descricao';
    if ([SE_ACONTECER, EM_DUVIDA, EXAGERO, NEM_PENSAR].some((padrao) => padrao.test(dita))) return 'hipotese';
    const verbo = letras(separar(tarefa)[0]);
    if (jaFez(dita, verbo)) return 'descricao';
    if (palavra(`pode ${verbo}`, '').test(dita) && !/^pode /.test(dita) && !EU.test(dita)) return 'fala-de-outro'; // "paguei, pode olhar aí"
  } else {
    if ((DE_OUTRO_EN.test(dita) && !EU_EN.test(dita)) || TENTA_EN.test(dita)) return 'fala-de-outro';
    const [, nome] = MANDA_EN.exec(dita) ?? [];
    if (nome && !VOU_EN.test(dita) && linhas.some((linha) => semAcento(linha).startsWith(nome))) return 'fala-de-outro';
    if (SENTE_EN.test(dita) && !VOU_EN.test(dita)) return 'desejo';
    if (NAO_PODE_EN.test(dita) && !VOU_EN.test(dita)) return 'nao-fazer';
    if (VIAGEM_EN.test(tarefa)) return 'descricao';
    if (PEDE_EN.test(dita) && !EU_EN.test(dita.replace(PRA_PODER_EN, ''))) return 'fala-de-outro';
    if (JA_FEZ_EN.test(dita) && !AINDA_VEM_EN.test(dita)) return 'descricao';
    if (EXAGERO_EN.test(dita) || (OFERTA_EN.test(dita) && !VOU_EN.test(dita))) return 'hipotese';
    if (EM_DUVIDA_EN.test(dita) || (IA_EN.test(dita) && !VOU_EN.test(dita))) return 'hipotese';
  }
  if (SO_TENTAR.test(tarefa)) return 'so-tentar';
  const primeira = letras(separar(tarefa)[0]);
  if (!ingles && SENTIR.has(primeira)) return 'desejo';
  return !ingles && (NAO_E_COISA.has(primeira) || ehPronome(primeira)) ? 'sem-verbo' : '';
}

/** "molhei hoje cedo", read as "molhar" */
const jaFez = (dita: string, verbo: string): boolean =>
  /^\p{L}{2,}[aei]r$/u.test(verbo) &&
  palavra(`${verbo.slice(0, -2)}${verbo.endsWith('ar') ? 'ei' : 'i'}`, '').test(dita) &&
  !VAI_FAZER.test(dita);
const VAI_FAZER = palavra('\\p{L}+i nao|vou|vamos|te \\p{L}+o|amanha|depois|mais tarde', '');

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

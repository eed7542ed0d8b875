/** Adds to a Portuguese task what only its surroundings say: the subject of a vague one, and for or with whom. */
import { conjunto, escapar, letras, maiuscula, palavra, semAcento, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito, semRelogio } from './conversa.ts';
import { JA_TEM_PESSOA, PESSOA_FIM, semPrazo, TRATAMENTO } from './listas.ts';

const SO_ENCHE = conjunto('aqui ai la ja agora rapidinho rapido rapida sim so');
const VAGO = new Set([...SO_ENCHE, ...conjunto('tudo isso algo alguma algum coisa coisas mais facil melhor')]);
/** Verbs that say nothing alone. */
const GENERICO = conjunto('ver olhar arrumar resolver deixar achar fazer ajustar mexer cuidar checar conferir corrigir mudar melhorar dar');
const ENCHE_INICIO = conjunto('ah ahh ok blz bom entao tipo olha sim nossa bah pois e mas que tem eh');

const FALA_COM_VOCE = palavra('te|ti|contigo|você|voce|vc|lhe');
const COM_VOCES = palavra('vocês|voces|vcs');
const VERBO_COM = conjunto('conversar falar alinhar combinar reunir marcar ver checar confirmar discutir resolver decidir fechar');

/** "te levo no aeroporto" takes Teresa there; "te levo o bolo" takes it to her. */
const VERBO_DE_ALGUEM = conjunto('levar buscar pegar avisar ajudar chamar lembrar visitar encontrar acompanhar esperar responder');
const SEM_COISA = /^(?:$|(?:n[oa]s?|em|a[oà]s?|à|até|quando|se|sobre|de|d[oa]s?|com)(?!\p{L}))/iu;

/** "Corrigir rapidinho" → "Corrigir — o botão de salvar sumiu?" */
export function comAssunto<T extends { promessa?: boolean; tarefa?: string; lingua?: string; assunto?: true }>(
  lida: T,
  fraseAntes: string,
  linhas: Conversa,
): T & { assunto?: true } {
  const vago = lida.promessa && lida.tarefa && !lida.assunto && lida.lingua !== 'en' ? assuntoVago(lida.tarefa) : null;
  if (!vago) return lida;
  const assunto = trecho(fraseAntes, 9) || trecho(ultimaPergunta(linhas), 10);
  return assunto ? { ...lida, tarefa: `${vago.base} — ${assunto}${vago.prazo}`, assunto: true } : lida;
}

function assuntoVago(tarefa: string): { base: string; prazo: string } | null {
  const { texto, prazo } = semPrazo(tarefa);
  const inteiro = texto.trim();
  const pessoa = PESSOA_FIM.exec(inteiro)?.[0] ?? '';
  const [verbo, ...resto] = separar(inteiro.slice(0, inteiro.length - pessoa.length));
  if (!verbo) return null;
  const coisa = resto.map(letras).filter(Boolean);
  const vaga = coisa.length ? coisa.join(' ') !== 'mais' && coisa.every((w) => VAGO.has(w)) : GENERICO.has(semAcento(verbo));
  return vaga ? { base: [verbo, ...resto.filter((w) => !SO_ENCHE.has(letras(w)))].join(' ') + pessoa, prazo } : null;
}

/** The first words of a text without its opening fillers; fewer than three say too little. */
function trecho(texto: string, limite: number): string {
  const lista = separar(semRelogio(texto).replace(/\.{2,}|…/g, ' '));
  const inicio = lista.findIndex((w, i) => i === lista.length - 1 || !ENCHE_INICIO.has(letras(w)));
  const ficam = lista.slice(Math.max(0, inicio)).slice(0, limite);
  return ficam.length < 3 ? '' : ficam.join(' ').replace(/[,;:]+$/, '');
}

const ultimaPergunta = (linhas: Conversa): string =>
  contextoParaModelo(linhas)
    .slice(-2)
    .map(dito)
    .findLast((fala) => fala.endsWith('?')) ?? '';

const PARENTES = [
  [
    'a',
    'mãe irmã vó avó tia prima sogra filha cunhada sobrinha esposa síndica professora vizinha patroa escola coordenação corretora advogada',
  ],
  ['o', 'pai irmão vô avô tio primo sogro filho cunhado sobrinho marido síndico professor vizinho patrão banco contador advogado'],
].flatMap(([artigo, nomes]) => separar(nomes!).map((nome) => [maiuscula(nome), artigo!] as const));
const ARTIGO_DE = new Map(PARENTES);
const CHAMADO = new RegExp(
  `(?:(?<=\\s)(para|com|de) |(?<=^\\p{L}+ ))(${PARENTES.map(([nome]) => nome).join('|')})(?!\\p{L}|:| d[aeo] )`,
  'gu',
);
/** "o exame de Sogra", as the chat is called, is "o exame da sogra". */
export const comoSeDiz = (tarefa: string): string =>
  tarefa.replace(CHAMADO, (_, relacao: string | undefined, nome: string) => {
    const artigo = ARTIGO_DE.get(nome)!;
    return `${relacao === 'de' ? `d${artigo}` : relacao ? `${relacao} ${artigo}` : artigo} ${nome.toLowerCase()}`;
  });

/** "Passar as fotos (sábado)", promised to Teresa Lima with "vou te passar" → "Passar as fotos para Teresa (sábado)". */
export const comDestino = (tarefa: string, nome: string, frase: string): string => comoSeDiz(paraQuem(tarefa, nome, frase));

/** "separar uma sacola pra [vc] levar" */
const PRA_VOCE_FAZER = /(?<!\p{L})(pra|para) (?:voc[êe]|vc|tu)(?= \p{L}+[aei]r(?!\p{L}))/iu;
/** "Passar o meu — Ana: alguém me passa o resumo?" says who asked. */
const CITA = / — [^:—]{1,40}: /;

function paraQuem(tarefa: string, nome: string, frase: string): string {
  const primeiro = separar(String(nome ?? '').replace(/^\s*~/, '')).find((w) => !TRATAMENTO.test(w)) ?? '';
  if (!tarefa || !/^\p{Lu}/u.test(primeiro) || !FALA_COM_VOCE.test(frase) || CITA.test(tarefa)) return tarefa;
  const { texto, prazo } = semPrazo(tarefa);
  if (PRA_VOCE_FAZER.test(texto)) return texto.replace(PRA_VOCE_FAZER, `$1 ${primeiro}`) + prazo;
  if (
    JA_TEM_PESSOA.test(tarefa) ||
    palavra(escapar(semAcento(primeiro)), '').test(semAcento(tarefa)) ||
    FALA_COM_VOCE.test(texto) ||
    COM_VOCES.test(texto)
  )
    return tarefa;
  const [verbo = ''] = /^[a-z]+/.exec(semAcento(texto)) ?? [];
  const resto = texto.slice(verbo.length).trim();
  if (VERBO_DE_ALGUEM.has(verbo) && SEM_COISA.test(resto)) return `${texto.slice(0, verbo.length)} ${primeiro} ${resto}`.trimEnd() + prazo;
  return `${texto} ${VERBO_COM.has(verbo) ? 'com' : 'para'} ${primeiro}${prazo}`;
}

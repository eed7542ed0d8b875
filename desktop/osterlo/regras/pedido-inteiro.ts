/** "will do", after "can you tell Sam the rehearsal moved?": what the request says behind the task's verb is the task, word for word. */

import { acharPrazo as acharPrazoEn } from '../ingles/prazos.ts';
import { conjunto, letras, palavra, separar } from '../palavras.ts';
import { acharPrazo } from '../portugues/prazos.ts';
import { mesmoVerbo } from './coisa-do-pedido.ts';
import { type Conversa, contextoParaModelo, dito, remetente, ultimaVez } from './conversa.ts';
import { type PartReading, textoDe } from './leitura.ts';
import { dentroDe, ehPronome, ehRiso, NAO_E_COISA, semFim, semPrazo } from './listas.ts';
import { infinitivoDoPedido } from './verbo-do-pedido.ts';

/** Words that lead to another sentence, or to why and when. */
const ACABA = conjunto(`
  when if because cause cos cuz since unless but so its please pls plz thanks thank before after while asap
  quando se porque pq pois mas caso por pf pfv pls favor senao enquanto antes depois urgente`);
/** Words that hang loose at the end. */
export const SOLTA = conjunto(`
  to for with of in on at and or the a an my your me us you pra pro para com de do da em no na e o um uma que mim gente ai aqui hein ne ta love mate babe bro
  amor amiga amigo mano cara again too also tb tbm tambem`);
/** Words that don't say which thing is meant. */
const ENCHE = new Set([
  ...NAO_E_COISA,
  ...SOLTA,
  ...conjunto('that this it them both about para sobre your his her their our dois duas ambos two three tres copy copies copia copias'),
]);
/** "the tickets" and "a copy" are things, so a verb stands before neither. */
const ANTES_DE_NOME = palavra('the|a|an|my|your|his|her|their|our|o|as?|os|um|uma|meu|minha|seu|sua', '');
/** "talk to your brother" needs no other person. */
const COM_QUEM = /^(?:to|with|com|pra|pro|para|de)\s/i;
/** "liga pro contador e vê o prazo" → "e ver o prazo" */
const DEPOIS_DO_VERBO = conjunto('o a os as um uma se com pra pro');
const ESTA_SEMANA = / n?es[st][ae] (?:semana|mês)(?!\p{L})/iu;
/** "manda a ata pra todo mundo" */
const PRA_TODOS = /\spr[ao]s?\s/i;
/** "vc busca a encomenda ou eu busco?" */
const OU_EU = /^ou (?:eu|vc|voc[êe]|algu[ée]m)$/i;
const CABEM = 12;
const PARA_ALGUEM = /\s(?:para|for|to)\s+(?:[oa]\s+)?\p{Lu}[\p{L}'’-]*$/u;
/** "I'll fetch her" answers "I can't get Molly from school". */
const BUSCAR = conjunto('buscar pegar get fetch grab collect');

export function comOPedidoInteiro<T extends PartReading>(lida: T, frase: string, linhas: Conversa): T {
  if (lida.lingua === 'en' && !COPIAS.test(frase)) return lida; // the English assembly has done it
  if (!lida.promessa || !lida.tarefa || !lida.contextLines || temCoisaPropria(lida, frase)) return lida;
  const { texto, prazo } = semPrazo(lida.tarefa);
  const [verbo = '', ...resto] = separar(texto.replace(PARA_ALGUEM, ''));
  const vez = ultimaVez(contextoParaModelo(linhas));
  const quem = dizem(remetente(vez.at(-1)));
  const marcadas = [...new Set(dizem(resto.join(' ')))].filter((w) => !quem.includes(w) && !BUSCAR.has(w));
  for (const [i, linha] of [...vez.entries()].toReversed()) {
    if (i < vez.length - 1 && marcadas.some((w) => dizem(vez[i + 1]!).includes(w))) break; // "sign the zoo thing", "the slip"
    const pedido = depoisDoVerbo(dito(linha), verbo, lida.lingua === 'en', dentroDe(prazo));
    if (!pedido || /^pr[ao] \p{L}+r$/u.test(pedido)) continue; // "precisa reiniciar pra atualizar"
    const ditas = dizem(pedido);
    const outraCoisa = ditas.length > 0 && !marcadas.some((w) => ditas.includes(w)); // "any cake left? save me a slice"
    if (!outraCoisa && (ditas.length < marcadas.length + (COM_QUEM.test(pedido) ? 0 : 1) || !marcadas.every((w) => ditas.includes(w))))
      continue;
    const fim = /\s(?:para|to)\s+\p{Lu}[^()]*$/u.exec(texto)?.[0] ?? '';
    const para = dizem(fim).every((w) => quem.includes(w)) && !COM_QUEM.test(pedido) && !PRA_TODOS.test(pedido) ? fim : '';
    const copias = COPIAS.exec(frase)?.[0];
    return { ...lida, tarefa: `${verbo} ${copias ? `${copias}: ` : ''}${pedido}${para}${prazo}`, pedidoInteiro: true };
  }
  return lida;
}

/** Whether the message itself names the thing. */
export function temCoisaPropria(lida: PartReading, frase: string): boolean {
  const ditas = separar(frase).map(letras);
  const coisas = (lida.partes?.objeto ?? []).map(textoDe).filter((coisa) => !/^(?:n[oa]s?|em) | ones?$/i.test(coisa));
  return coisas.some((coisa) => dizem(coisa).some((w) => ditas.includes(w)));
}

/** "I'll print 5 copies" leaves open of what. */
export const COPIAS = palavra('(?:(?:\\d+|a|uma|two|duas|three|três) )?(?:cop(?:y|ies)|cópias?)(?! (?:of|d[aeo]s?) )');
/** "te entrego na faculdade" names a place, but no thing. */
const SO_LUGAR = /^(?:entregar|levar|devolver|trazer|deixar) (?:n[oa]s?|em) [^ ]+(?: \(|$)/i;
export const faltaACoisa = (tarefa: string): boolean => COPIAS.test(tarefa) || SO_LUGAR.test(tarefa);

const dizem = (texto: string): string[] =>
  separar(texto)
    .map(letras)
    .filter((w) => w && !ENCHE.has(w) && !ehPronome(w));

/** What a request says behind a verb, without its own day: the answer may have named another. */
export function depoisDoVerbo(fala: string, verbo: string, ingles: boolean, prazo = ''): string | null {
  const lista = separar(fala);
  const pedidos = BUSCAR.has(letras(verbo)) ? [letras(verbo), ...BUSCAR] : [letras(verbo)];
  const contado = (w: string) => !ingles && !fala.trimEnd().endsWith('?') && /(?:ou|eu|iu|ram)$/.test(w); // "ligou"
  const igual = (w: string) => !contado(w) && pedidos.some((pedido) => (ingles ? w === pedido : mesmoVerbo(w, pedido)));
  const lugar = lista.findIndex((w, i) => igual(letras(w)) && !/[,.;!?]$/.test(w) && !ANTES_DE_NOME.test(lista[i - 1] ?? ''));
  if (lugar < 0) return null;
  const ditas: string[] = [];
  for (const w of lista.slice(lugar + 1, lugar + 1 + CABEM)) {
    if ((ditas.length && (ACABA.has(letras(w)) || OU_EU.test(`${w} ${lista[lista.indexOf(w) + 1]}`))) || ehRiso(w)) break; // "check if" goes on
    ditas.push(
      !ingles && ditas.at(-1) === 'e' && DEPOIS_DO_VERBO.has(letras(lista[lista.indexOf(w) + 1])) ? infinitivoDoPedido(letras(w)) || w : w,
    );
    if (/[,.;!?]$/.test(w) && !/^(?:dra?|sra?|mrs?|ms)\.$/i.test(w)) break;
  }
  const inteiro = ditas
    .join(' ')
    .replace(ESTA_SEMANA, '')
    .replace(/[,.;:!?]+$/, '')
    .replace(prazo, ' ');
  const quando = (ingles ? acharPrazoEn : acharPrazo)(inteiro);
  const semQuando = quando ? `${inteiro.slice(0, quando.ini)} ${inteiro.slice(quando.fim)}` : inteiro;
  return semFim(separar(semQuando), (w) => SOLTA.has(letras(w))).join(' ');
}

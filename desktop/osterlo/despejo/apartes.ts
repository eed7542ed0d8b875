/** What somebody adds to a thing stays in its line: "a padaria (pão, queijo)", "library fines, pay that", "poster - Cass is on it". */
import { conjunto, palavra, palavras } from '../palavras.ts';
import { CERTEZA, type DumpSpan } from './marcas.ts';
import { E_COM_OUTRO } from './rotulos.ts';

type EhVerbo = (palavra: string) => boolean;

export function comApartes(texto: string, trechos: readonly DumpSpan[], ehVerbo: EhVerbo): DumpSpan[] {
  const lista: DumpSpan[] = [];
  let antes: DumpSpan | undefined; // the last task, unless a deadline came since
  let comPrazo: DumpSpan | undefined; // then it is this one
  for (const t of trechos) {
    const s = { ...t };
    const rotulo = t.tarefa && LISTA_DE.exec(texto.slice(Math.max(0, t.ini - 20), t.ini));
    if (rotulo) s.ini -= rotulo[1]!.length;
    if (t.tarefa) s.fim += aParentese(texto, t);
    const [dita, entre] = antes ? [texto.slice(antes.ini, antes.fim), texto.slice(antes.fim, s.ini)] : ['', ''];
    if (!s.tarefa) {
      if (antes && s.ini >= antes.fim && !/[\r\n(]/.test(entre)) [comPrazo, antes] = [antes, undefined];
      lista.push(s);
      continue;
    }
    // "bins out [tonight] - Rob's job"
    const cuida =
      comPrazo && !antes && /^[^\r\n.,;]* [-–] $/.test(texto.slice(comPrazo.fim, s.ini)) && OUTRO_CUIDA.test(texto.slice(s.ini, s.fim));
    if (comPrazo && cuida) {
      [comPrazo.tipo, comPrazo.fim] = ['OUTRA', s.fim];
      continue;
    }
    if (antes && FAZER_ISSO.test(texto.slice(s.ini, s.fim)) && /^[^\r\n]{0,30}$/.test(entre)) continue;
    const abre = (trecho: string) => ehVerbo(trecho.split(/\s/, 1)[0]!);
    const fim = antes ? fimDoAparte(texto, antes, s, abre) : 0;
    if (antes && fim) {
      if (s.tipo === 'OUTRA' && !abre(dita)) antes.tipo = 'OUTRA'; // the thing is somebody else's
      antes.fim = Math.max(antes.fim, fim);
      continue;
    }
    // "comprar", and the things on the lines below it
    if (antes && PEDE_COISA.has(dita.toLowerCase()) && /^\s*\n/.test(entre) && !abre(texto.slice(s.ini, s.fim))) lista.pop();
    lista.push(s);
    antes = s;
  }
  return lista.flatMap((t) => soOUltimo(texto, t));
}

/** "milk, the blue form - Dan's on it": the milk isn't Dan's. */
function soOUltimo(texto: string, t: DumpSpan): DumpSpan[] {
  const dito = texto.slice(t.ini, t.fim);
  const virgula = t.tipo === 'OUTRA' && E_COM_OUTRO.test(dito) ? dito.lastIndexOf(', ') : -1;
  if (virgula < 0) return [t];
  return [
    { ...t, tipo: 'HOJE', fim: t.ini + virgula },
    { ...t, ini: t.ini + virgula + 2 },
  ];
}

/** "bakery (bread, [cheese, ham)]": how much is missing of the parenthesis that a task opens. */
function aParentese(texto: string, { ini, fim }: DumpSpan): number {
  const aberta = /\([^)]*$/.test(texto.slice(ini, fim));
  return aberta ? (/^[^()\r\n]{0,60}\)/.exec(texto.slice(fim))?.[0].length ?? 0) : 0;
}

/** "[comprar:] leite, ovo", "[groceries -] milk, eggs" */
const LISTA_DE = /(?:^|[\s,;.])((?:comprar|mercado|compras|feira|buy|groceries|shopping)(?::| -)[ \t]*)$/i;
const PERTO = 30;
/** Where the line of the task before ends when this one is only said of it; 0 when it is a task of its own. */
function fimDoAparte(texto: string, antes: DumpSpan, t: DumpSpan, abre: (trecho: string) => boolean): number {
  if (t.ini < antes.fim) return t.fim;
  const [dita, entre, esta] = [texto.slice(antes.ini, antes.fim), texto.slice(antes.fim, t.ini), texto.slice(t.ini, t.fim)];
  if (/[\r\n]/.test(entre) || entre.length > PERTO) return 0;
  if (/^[^\S\n]*\([^)]*$/.test(entre)) return texto.indexOf(')', t.fim) + 1 || t.fim;
  if (
    PRECISA.test(entre) ||
    (PRECISA_DE.test(dita) && /^ *$/.test(entre)) ||
    /^(?:needs|precisa) /i.test(esta) ||
    /^(?:diz(?:em)?|disse|says?|said) \p{L}+$/iu.test(esta)
  )
    return t.fim;
  if (t.tipo === 'OUTRA') {
    const colada = /^\s*[,–:-]\s*$/.test(entre) || (entre === ' ' && !abre(dita)); // "orçamento do toldo [o Valdir manda]"
    return antes.tipo === 'HOJE' && colada && OUTRO_CUIDA.test(esta) ? t.fim : 0;
  }
  if (antes.tipo !== t.tipo) return 0;
  const incerta = (t.corte ?? 0) < CERTEZA;
  const caminho = incerta && VAI_A.test(dita) && dita.split(' ').length < 6 && /^ *$/.test(entre) && abre(esta);
  const maisUma =
    JUNTA_COISAS.test(dita) &&
    (/^(?:, ?(?:(?:and|e) )?| and | e )$/.test(entre) || (entre === ' ' && LISTA.test(dita))) &&
    (LISTA.test(dita) ? !(abre(esta) && RECADO.test(esta)) : incerta && esta.split(/\s+/).length < 4 && !abre(esta));
  const oQue =
    !abre(dita) &&
    ((SO_CHAMA.test(esta) && (/\S/.test(entre) || / the \p{L}+$/u.test(dita) || dita.split(/\s+/).length < 3)) ||
      (/^: ?$/.test(entre) && dita.split(/\s+/).length < 4)); // "Chapter 3: write the intro"
  return caminho || maisUma || oQue || (incerta && soRetoma(esta)) ? t.fim : 0;
}

/** "the form needs [Moira's signature]" */
const PRECISA = /^\s*(?:needs|precisa(?: d[aeo])?)(?: an?| the)?\s+$/i;
/** "the reading record needs [signing]" */
const PRECISA_DE = /\s(?:needs?|precisam? d[aeo])$/i;
/** "passar na farmácia [pegar o remédio]" is one errand. */
const VAI_A = /^(?:passar|passo|vou|ir|voltar|descer|subir|dar um pulo) (?:n[ao]s?|em|at[ée]|l[áa]) /i;
/** A verb and what it is done to, which no list of things holds. */
const RECADO = /^\p{L}+ (?:[oa]s?|uma?|pr[ao]|com|se|n[ao]s?|the|an?|my|to) /iu;
const LISTA = /^\p{L}+(?::| -) /u;
/** "buy tights, black", "bring forms, ID and two photos" */
const JUNTA_COISAS =
  /^(?:mercado|compras|feira|groceries|shopping|comprar|pegar|levar|trazer|buscar|devolver|pedir|buy|get|bring|return|pack|take|order|collect|grab|pick up)(?::| -)? /i;
/** "[a vitrine,] a Kelly disse que faz", "[the poster,] Cass is on it", "[bins -] Rob's job": who does it, but not what. */
const OUTRO_CUIDA = new RegExp(
  `^(?:ele|ela|he|she|they) (?:disse|falou|prometeu|said|says|promised)\\s|(?:^|\\s)(?:it|that|them|${palavras('faz fazem cuida resolve leva traz manda compra paga busca').join('|')})$|^diz(?:em)? |^\\p{L}+['’]s (?:job|turn|on it)$|^(?:é|eh|fica) com (?:[oa] )?\\p{L}+$`,
  'iu',
);
/** "psiquiatra!!! [ligar]", "férias: [pedir pro RH]" */
const SO_CHAMA = /^(?:(?:ligar|call|ring)(?: hoje| today| sem falta)*|pedir(?: pr[ao] \S+)?|ask(?: \S+)?)$/i;
/** "scan it", "write that up" */
const RETOMA = /^(?:(?:and|then|so|just|also) )*\p{L}+(?: \p{L}{2,3})? (?:it|that|them|this)(?: \p{L}{2,4})?(?: ?\+.*)?$/iu;
/** "meia de compressão, comprar": verbs that say nothing without their thing */
const PEDE_COISA = conjunto(`
  comprar mandar enviar renovar trocar pagar buscar pegar levar entregar devolver resolver marcar remarcar agendar imprimir assinar
  buy send get renew book fix return sign print`);
/** "unsubscribe from that magazine, have to [do it]" */
const FAZER_ISSO = /^(?:(?:\S+ to )?do (?:it|that|this)|fazer isso)$/i;
const ISSO = palavra('isso|isto|disso|nisso');
const soRetoma = (dito: string): boolean =>
  RETOMA.test(dito) || PEDE_COISA.has(dito.toLowerCase()) || (ISSO.test(dito) && dito.split(/\s+/).length < 4);

/** Which deadline and duration belongs to which task of a dump, and what a title such as "amanhã:" says of those below it. */
import { ehEspera, horaDoPrazo } from './hora.ts';
import type { Lingua } from './lingua.ts';
import type { DumpSpan } from './trechos.ts';

interface Titulo {
  ini: number;
  t: string;
  soNaLinha: boolean; // for the rest of its line, or for the lines below
}

interface Solto {
  s: DumpSpan;
  t: string;
  tipo: 'prazo' | 'tempo';
  certo: boolean; // it touches a task and says clearly when
  dona?: DumpSpan; // the task after it, on a line that puts the hours first: "8h academia 9h30 reunião"
}

const MAIS_QUE_TRABALHO = 480; // "até 18h" is never 18 hours of work
const MAIS_QUE_TRABALHO_NA_FRENTE = 300; // "lavar o carro 8h", but "8h academia"

export function darPrazos(texto: string, trechos: readonly DumpSpan[], lingua: Lingua, hoje: Date): void {
  const tarefas = trechos.filter((t) => t.tarefa);
  const lugar = lugares(texto);
  const titulos = diasSozinhos(texto, lingua);
  const soltos: Solto[] = [];
  let [linha, horaNaFrente] = [-1, false];
  for (const [i, s] of trechos.entries()) {
    const t = texto.slice(s.ini, s.fim);
    const dizQuando = /\d/.test(t) || (/\p{L}/u.test(t) && !lingua.soFuncional(t)); // a mere "-" or "o" doesn't
    if (s.tarefa || !dizQuando || titulos.some(({ ini, t }) => ini <= s.ini && s.ini < ini + t.length)) continue;
    const tipo = tipoCerto(s.tipo, t, lingua, vizinha(texto, s, trechos[i + 1]) !== undefined);
    const titulo = tipo === 'prazo' && tituloEm(texto, s, t);
    if (titulo) titulos.push(titulo);
    else {
      const [antes, depois] = [vizinha(texto, trechos[i - 1], s), vizinha(texto, s, trechos[i + 1])];
      const claro = tipo === 'tempo' || lingua.dataDoPrazo(t, hoje).due !== '' || horaDoPrazo(t) !== '';
      if (lugar.linha(s.ini) !== linha) [linha, horaNaFrente] = [lugar.linha(s.ini), !antes && depois !== undefined];
      soltos.push({ s, t, tipo, certo: claro && !!(antes || depois), dona: horaNaFrente ? depois : undefined });
    }
  }
  // The certain ones first: one whose task wasn't seen must not push the others on.
  for (const { s, t, tipo, dona: seguinte } of soltos.sort((a, b) => Number(b.certo) - Number(a.certo))) {
    const dona = maisPerto(tarefas, s, lugar);
    const completo = tipo === 'prazo' && dona?.prazo ? diaComHora(dona.prazo, t, lingua, hoje) : '';
    const livre = [seguinte, dona].find((tarefa) => tarefa && !tarefa[tipo]) ?? maisPerto(tarefas, s, lugar, tipo);
    if (dona && completo) dona.prazo = completo;
    else if (livre) livre[tipo] = t;
  }
  for (const tarefa of tarefas) tarefa.prazo ??= RELOGIO_NO_FIM.exec(texto.slice(tarefa.ini, tarefa.fim))?.[1];
  aplicarTitulos(texto, titulos, tarefas, lingua, hoje);
}

function aplicarTitulos(texto: string, titulos: Titulo[], tarefas: readonly DumpSpan[], lingua: Lingua, hoje: Date): void {
  titulos.sort((a, b) => a.ini - b.ini);
  for (const [i, titulo] of titulos.entries()) {
    const quebra = texto.slice(titulo.ini).search(/[\r\n]/);
    const fimDaLinha = quebra < 0 ? texto.length : titulo.ini + quebra;
    const ate = titulo.soNaLinha ? fimDaLinha : (titulos[i + 1]?.ini ?? texto.length);
    for (const tarefa of tarefas) {
      if (tarefa.ini <= titulo.ini || tarefa.ini >= ate) continue;
      if (!tarefa.prazo) tarefa.prazo = titulo.t;
      else if (/\d/.test(tarefa.prazo) && !lingua.dataDoPrazo(tarefa.prazo, hoje).due) tarefa.prazo = `${titulo.t} ${tarefa.prazo}`;
    }
  }
}

/** "call com o investidor 16h30", all of it marked as the task */
const RELOGIO_NO_FIM = /\s((?:[àa]s |at )?(?:[6-9]|[01]\d|2[0-3])(?:h|:)[0-5]\d)$/i;

/** The one of two neighbours that is a task, when only blanks stand between them. */
function vizinha(texto: string, a: DumpSpan | undefined, b: DumpSpan | undefined): DumpSpan | undefined {
  return a && b && /^[ \t]*$/.test(texto.slice(a.fim, b.ini)) ? [a, b].find((s) => s.tarefa) : undefined;
}

/** The model may take one for the other: "10 min" is a duration, "amanhã" and "até 18h" are deadlines. */
function tipoCerto(tipo: string, t: string, lingua: Lingua, antesDaTarefa: boolean): 'prazo' | 'tempo' {
  const minutos = lingua.minutos(t);
  const relogio = lingua.ehRelogio(t) || minutos > (antesDaTarefa ? MAIS_QUE_TRABALHO_NA_FRENTE : MAIS_QUE_TRABALHO);
  if (relogio) return 'prazo';
  const achado = lingua.acharPrazo(t);
  if (tipo === 'PRAZO') return minutos > 0 && !achado && !ehEspera(t) ? 'tempo' : 'prazo';
  return ehEspera(t) || (!minutos && (achado || horaDoPrazo(t))) ? 'prazo' : 'tempo';
}

/** "sexta reunião às 14h": two deadlines of one task, a day and its hour. */
function diaComHora(antes: string, t: string, lingua: Lingua, hoje: Date): string {
  const [dia, hora] = lingua.dataDoPrazo(antes, hoje).due ? [antes, t] : [t, antes];
  const completa = lingua.dataDoPrazo(dia, hoje).due && !horaDoPrazo(dia) && !lingua.dataDoPrazo(hora, hoje).due;
  return completa ? `${dia} ${hora}` : '';
}

const SO_MARCADOR = /^[\s\-*•·\d.)[\]]*(?:(?:\p{Extended_Pictographic}|\p{Emoji_Modifier}|\u{FE0F}|\u{200D}|\u{20E3})\s*)*$/u;
const MARCA_DE_TITULO = /[^\S\r\n]*(?:\([^)\r\n]*\)[^\S\r\n]*)?[:\-–]([^\S\r\n]*[\r\n])?/y;

function tituloEm(texto: string, s: DumpSpan, t: string): Titulo | null {
  const linha = Math.max(texto.lastIndexOf('\n', s.ini - 1), texto.lastIndexOf('\r', s.ini - 1)) + 1;
  MARCA_DE_TITULO.lastIndex = s.fim;
  const marca = MARCA_DE_TITULO.exec(texto);
  return marca && SO_MARCADOR.test(texto.slice(linha, s.ini)) ? { ini: s.ini, t, soNaLinha: !marca[1] } : null;
}

/** A line with nothing but a day, "# Quinta", is a title too. */
function diasSozinhos(texto: string, lingua: Lingua): Titulo[] {
  return [...texto.matchAll(/^([^\S\r\n]*(?:#{1,3}[^\S\r\n]*)?)(\p{L}[\p{L}\d /-]{1,30}?)[^\S\r\n]*[\r\n]/gmu)].flatMap(
    ([, marca = '', t = ''], i, todas) =>
      lingua.acharPrazo(t)?.texto === t ? [{ ini: todas[i]!.index + marca.length, t, soNaLinha: false }] : [],
  );
}

interface Lugares {
  linha(posicao: number): number;
  frase(posicao: number): number;
  fimDeFrase(posicao: number): boolean; // a sentence's mark stands right before it
}
function lugares(texto: string): Lugares {
  const contar = (padrao: RegExp) => {
    const contagem = new Uint32Array(texto.length + 2);
    for (const m of texto.matchAll(padrao)) contagem[m.index + 1] = 1;
    for (let i = 1; i < contagem.length; i++) contagem[i]! += contagem[i - 1]!;
    return (posicao: number) => contagem[posicao]!;
  };
  return { linha: contar(/[\r\n]/g), frase: contar(/[.;!?](?=\s)/g), fimDeFrase: (p) => p > 0 && '.;!?'.includes(texto.charAt(p - 1)) };
}

/** The nearest task on its line, one that has no `campo` yet if that is given; one of the same sentence goes first. */
function maisPerto(tarefas: readonly DumpSpan[], s: DumpSpan, lugar: Lugares, campo?: 'prazo' | 'tempo'): DumpSpan | undefined {
  const linha = lugar.linha(s.ini);
  let melhor: DumpSpan | undefined;
  let menor = Number.POSITIVE_INFINITY;
  for (const tarefa of tarefas) {
    if ((campo && tarefa[campo]) || lugar.linha(tarefa.ini) !== linha) continue;
    const [de, ate] = tarefa.ini < s.ini ? [tarefa.fim, s.ini] : [s.fim, tarefa.ini];
    const distancia = Math.max(0, ate - de);
    const outraFrase = distancia > 0 && (lugar.frase(de) !== lugar.frase(ate) || lugar.fimDeFrase(ate));
    const longe = distancia + (outraFrase ? 1e9 : 0);
    if (longe < menor) [melhor, menor] = [tarefa, longe];
  }
  return melhor;
}

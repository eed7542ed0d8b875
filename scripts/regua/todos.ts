// Every set of dumps through the reader: `node scripts/run.mjs scripts/regua/todos.ts [--todos] [--erros PART_OF_A_NAME] [--modelos FOLDER]`.
// Sums by language; `--todos` adds a line a set, `--erros` the errors of the sets that may be looked at.
import { readdirSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { APP_DIR } from '../../desktop/files/paths.ts';
import { criarDespejoNeural } from '../../desktop/osterlo/despejo/despejo-neural.ts';
import type { DumpResult } from '../../desktop/osterlo/despejo/resultado.ts';
import { osterloDir } from '../../desktop/osterlo/local-model.ts';
import { iso } from '../../desktop/osterlo/quando/calendario.ts';
import { horaDoPrazo } from '../../desktop/osterlo/quando/hora.ts';
import { usarRegiao } from '../../desktop/osterlo/quando/regiao.ts';
import { DIA_DE_REFERENCIA, type DumpProofCase, dobrar, lerDespejos } from './despejos.ts';
import { type DumpTotals, novosTotais, pontuar } from './nota-do-despejo.ts';

/**
 * Runs each despejos-*.txt set through the neural reader of its language and prints how much of it
 * came out right. Both readers are loaded once; then, file by file, the region is set, the cases
 * are read, and pontuar and horasErradas judge what the reader gives. The totals of a file are
 * added to its group, blind or seen by language, and to a grand total. The reader gets the same
 * reference day that HOJE is made from, so the results don't depend on the date of the run.
 */
const HOJE = iso(DIA_DE_REFERENCIA());
/**
 * The lookahead is case-sensitive: a name with despejos-cegos-E is open to view, while
 * despejos-cegos-en is still blind.
 */
const CEGOS = /despejos-cegos(?!-E)/; // only their totals may be seen
type Totais = DumpTotals & { erradas: number }; // hours shown that aren't the ones that the writer named

/**
 * Reports an hour only when the reader gave one and it fits none of the hours named for that
 * thing. A thing that isn't found, or one read without an hour, adds nothing here.
 */
function horasErradas(caso: DumpProofCase, { hoje, guardadas }: DumpResult): string[] {
  // Entries of the two lists don't all have prazo and due; a missing one becomes an empty string,
  // so that the code below can treat them alike.
  const itens = [...hoje, ...guardadas].map((t) => ({
    text: dobrar(t.text),
    prazo: 'prazo' in t ? t.prazo : '',
    due: 'due' in t ? t.due : '',
  }));
  const horas = new Map<string, string[]>(); // day and hour of one thing may stand apart
  // Entries with the same key words are gathered: one with no hour and one with 18:30 become a
  // single list of both, and matching either hour is enough.
  for (const { chave, hora } of caso.quando) horas.set(chave.join(' '), [...(horas.get(chave.join(' ')) ?? []), hora]);
  return [...horas].flatMap(([chave, ditas]) => {
    // The first item that contains every word of the key is taken, and a word may match inside a
    // longer one.
    const item = itens.find(({ text }) => chave.split(' ').every((palavra) => text.includes(palavra)));
    const lida = item ? horaDoPrazo(item.prazo) : '';
    // a later day keeps the writer's words, "sexta seis e meia", and sets no hour
    const doze = (hora: string) => (item!.due > HOJE ? `${Number(hora.slice(0, 2)) % 12}${hora.slice(2)}` : hora);
    // For a day after HOJE both hours are cut to a twelve-hour clock, so 18:30 and 06:30 both
    // become 6:30 and agree; for today they must be equal as written. Empty hours never match, so
    // an hour read where none was named is reported with "nenhuma". A lida that isn't empty
    // implies an item, which is why doze may rely on it.
    return lida && !ditas.some((hora) => hora && doze(hora) === doze(lida))
      ? [`hora ERRADA ${chave}: ${lida}, e não ${ditas.join(' ').trim() || 'nenhuma'}`]
      : [];
  });
}

export async function main(args: string[]): Promise<void> {
  const depoisDe = (opcao: string) => (args.includes(opcao) ? args[args.indexOf(opcao) + 1] : undefined);
  const [erros, modelos] = [depoisDe('--erros'), depoisDe('--modelos')];
  const leitor = (lingua: 'pt' | 'en') =>
    criarDespejoNeural(modelos ? resolve(modelos, lingua === 'en' ? 'osterlo-en' : 'osterlo') : osterloDir(lingua));
  const leitores = { pt: await leitor('pt'), en: await leitor('en') };
  const pasta = join(APP_DIR, 'scripts', 'regua');
  const somas = new Map<string, Totais>();
  mostrar('', ['today', 'later', 'lost', 'extra', 'told', 'days', 'hours', 'wrong h', 'length', 'faults']);
  for (const arquivo of readdirSync(pasta).filter((nome) => /^despejos-.*\.txt$/.test(nome))) {
    // With --erros the other files are skipped altogether, so the sums at the end cover only the
    // chosen sets.
    if (erros && !arquivo.includes(erros)) continue;
    const lingua = arquivo.includes('-en') ? 'en' : 'pt';
    // The region is shared state that outlasts a file, so it is set again for each one, before its
    // cases are read.
    usarRegiao(lingua === 'en' ? 'en-GB' : undefined);
    const t: Totais = { ...novosTotais(), erradas: 0 };
    for (const caso of lerDespejos(join(pasta, arquivo))) {
      const lido = await leitores[lingua].despejar(caso.texto, { hoje: DIA_DE_REFERENCIA() });
      const erradas = horasErradas(caso, lido);
      t.erradas += erradas.length;
      // pontuar gets t to add its points to, and what it returns is the list of faults to show.
      const faltas = [...pontuar(caso, lido, t), ...erradas];
      // A blind set never has its cases printed, even when --erros names it; its row of totals
      // still appears.
      if (erros && faltas.length && !CEGOS.test(arquivo)) mostrarCaso(caso, lido, faltas);
    }
    // Every file is added twice, to its own group and to "all", so the printed sums must not be
    // added together.
    for (const grupo of [`${CEGOS.test(arquivo) ? 'blind' : 'seen'} ${lingua}`, 'all']) {
      const soma = somas.get(grupo) ?? { ...novosTotais(), erradas: 0 };
      for (const nome of Object.keys(t) as (keyof Totais)[]) soma[nome] += t[nome];
      somas.set(grupo, soma);
    }
    if (erros || args.includes('--todos')) mostrar(arquivo, numeros(t));
  }
  for (const [grupo, soma] of somas) mostrar(grupo, numeros(soma));
}

function numeros(t: Totais): (string | number)[] {
  const partes = [
    [t.hojeOk, t.hoje],
    [t.guardarOk, t.guardar],
    [t.diasOk, t.dias],
    [t.horasOk, t.horas],
    [t.tempoOk + t.horaOk, t.tempo + t.hora],
  ] as const;
  // Adds up what is short in each pair: 8 of 10 and 3 of 4 give 3.
  const faltam = partes.reduce((soma, [certas, todas]) => soma + todas - certas, 0);
  const [hoje, depois, dias, horas, tempos] = partes.map((parte) => parte.join('/'));
  const faltas = faltam + t.inventadas + t.nada + t.erradas;
  // The order must follow the headings that main prints. t.perdidas has its own column but isn't
  // added to the faults.
  return [hoje!, depois!, t.perdidas, t.inventadas, t.nada, dias!, horas!, t.erradas, tempos!, faltas];
}

const mostrar = (nome: string, colunas: (string | number)[]) =>
  console.log(nome.padEnd(28) + colunas.map((coluna) => String(coluna).padStart(10)).join(''));

function mostrarCaso(caso: DumpProofCase, { hoje, guardadas }: DumpResult, faltas: string[]) {
  console.log(`\n[${caso.id}] ${caso.texto}`);
  for (const t of hoje) console.log(`   H ${t.text}  (${t.prazo}) ${t.due} ${t.timebox_min || ''}`);
  for (const g of guardadas) console.log(`   ${g.por === 'data' ? `D ${g.text}  (${g.prazo}) ${g.due}` : `O ${g.text}`}`);
  for (const falta of faltas) console.log(`      ! ${falta}`);
}

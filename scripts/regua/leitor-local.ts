// What the models of this computer make of the radar's proof sets, all reading rules included:
// `node scripts/run.mjs scripts/regua/leitor-local.ts [--detalhe] [FILE-pt.txt FILE-en.txt …] [--modelos FOLDER]`.
// `--detalhe` prints what is wrong, and where a set says the right task, every task beside it.
// A named file is read as English when its name ends in "-en". Models are looked for in FOLDER/osterlo and FOLDER/osterlo-en.
import { readFileSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';
import { APP_DIR } from '../../desktop/files/paths.ts';
import { comDestino, lerMensagem, quemPediu } from '../../desktop/osterlo/index.ts';
import { criarLeitor } from '../../desktop/osterlo/leitor.ts';
import { osterloDir } from '../../desktop/osterlo/local-model.ts';
import { semAcento } from '../../desktop/osterlo/palavras.ts';
import { nameForReader } from '../../desktop/radar/labels.ts';
import { teachModelWords } from '../../desktop/radar/words.ts';
import { casosPt, lerCasos, provaV2, type RadarRulerCase } from './casos.ts';
import { cobertura } from './cobertura.ts';
import { filtrar } from './filtro.ts';

/**
 * One message with its known answer. `certa` judges the tasks joined into one text, and is asked
 * only about promises for which something was found; `esperada` is merely printed, never scored.
 */
interface Prova {
  jeito: string;
  promessa: boolean;
  msg: string;
  ctx: string[];
  esperada?: string;
  certa(tarefa: string): boolean;
}

/**
 * Ambiguous cases are left out, so they count neither as promises nor as false alarms.
 */
const comChaves = (casos: RadarRulerCase[]): Prova[] =>
  casos
    .filter((caso) => !caso.ambigua)
    .map(({ ctx = [], chave = [], ...caso }) => ({
      ...caso,
      ctx,
      // Only the task loses its accents here, so the words of `chave` must be stored without them.
      // A word may stand inside a longer one, and a case without `chave` accepts any task.
      certa: (tarefa) => chave.every((palavra) => semAcento(tarefa).includes(palavra)),
    }));

/** A task may be worded in another way, as long as it keeps at least half of the words. */
const emIngles = (): Prova[] =>
  readFileSync(join(APP_DIR, 'ml', 'ingles', 'provas', 'radar-1.jsonl'), 'utf8')
    .split('\n')
    .filter(Boolean)
    .map((linha) => JSON.parse(linha))
    .map(({ msg, ctx, promise, items, shape }) => ({
      jeito: shape,
      promessa: promise,
      msg,
      ctx,
      // Each expected task is held against all the tasks found, joined as one text, so their
      // number and order don't matter.
      certa: (tarefa) => items.every(({ task }: { task: string }) => cobertura(task, tarefa) >= 0.5),
    }));

export async function main(args: string[]) {
  const onde = args.indexOf('--modelos');
  // `splice` takes the flag and its folder out of `args`; otherwise the folder, which has no
  // dashes, would be taken for a file of cases below. Without the flag `modelos` stays undefined
  // and the installed folders are used.
  const [, modelos] = onde < 0 ? [] : args.splice(onde, 2);
  const pasta = (lingua: 'pt' | 'en') =>
    modelos ? join(resolve(modelos), lingua === 'en' ? 'osterlo-en' : 'osterlo') : osterloDir(lingua);
  const detalhe = args.includes('--detalhe');
  const medir = (nome: string, lingua: 'pt' | 'en', provas: Prova[]) => medirCom(pasta(lingua), nome, lingua, provas, detalhe);

  // Gets the same `pasta` as the readers, so that words and models come from one place when
  // `--modelos` is given.
  teachModelWords(pasta, () => {});
  const arquivos = args.filter((arg) => !arg.startsWith('--'));
  for (const arquivo of arquivos)
    await medir(basename(arquivo, '.txt'), /-en\.txt$/.test(arquivo) ? 'en' : 'pt', comChaves(lerCasos(resolve(arquivo))));
  // Named files replace the built-in sets, they are not added to them.
  if (arquivos.length) return;
  await medir('régua', 'pt', comChaves(casosPt()));
  await medir('prova v2', 'pt', comChaves(provaV2()));
  await medir('inglês', 'en', emIngles());
  for (const nome of ['novas', 'cegas', 'cansadas', 'respostas']) {
    await medir(nome, 'pt', comChaves(lerCasos(`mensagens-${nome}.txt`)));
    await medir(`${nome} em inglês`, 'en', comChaves(lerCasos(`mensagens-${nome}-en.txt`)));
  }
}

/** "mum: can you …" reaches the reader as "Mum: can you …". */
const comoORadar = (linha: string): string => linha.replace(/^[^:]{1,60}(?=: )/, (nome) => nameForReader(nome) || nome);

/**
 * Opens one reader for the whole set, asks it message by message, and prints the totals and then a
 * line for each `jeito`.
 */
async function medirCom(dir: string, nome: string, lingua: 'pt' | 'en', provas: Prova[], detalhe: boolean) {
  const { ler, fechar } = await criarLeitor(dir);
  const nota = { achadas: 0, completas: 0, alarmes: 0 };
  const porJeito = new Map<string, { certos: number; total: number }>();
  for (const { jeito, promessa, msg, ctx, esperada, certa } of provas) {
    const linhas = ctx.map(comoORadar);
    // Only the completed text of the filter is used and its `passa` is ignored, so a message that
    // the radar would stop is still put to the model. The filter and the reader get the same
    // renamed lines.
    const { promessas } = await lerMensagem(ler, filtrar(msg, linhas).texto, linhas, { lingua });
    // Only Portuguese tasks get their destination added. Who asked is taken from the reading
    // itself, and from the context lines when the reading names nobody.
    const tarefa = promessas
      .map((lida) => (lingua === 'en' ? lida.tarefa : comDestino(lida.tarefa, lida.quemPediu || quemPediu(linhas), lida.frase)))
      .join(' | ');
    const achou = promessas.length > 0;
    // A promise is right when something was found and `certa` agrees; any other message is right
    // only when nothing was found.
    const certo = promessa ? achou && certa(tarefa) : !achou;
    if (!promessa) nota.alarmes += Number(achou);
    else {
      nota.achadas += Number(achou);
      nota.completas += Number(certo);
    }
    // Both kinds of message count here: with 3 of 4 right so far, one more miss makes it 3 of 5.
    const { certos, total } = porJeito.get(jeito) ?? { certos: 0, total: 0 };
    porJeito.set(jeito, { certos: certos + Number(certo), total: total + 1 });
    // Right answers are shown too when the set brings an expected task, so that the two wordings
    // can be compared by eye.
    if (!detalhe || (certo && !esperada)) continue;
    console.log(`   ${certo ? ' ' : '!'} [${jeito}] "${msg}" -> ${tarefa || '(nada)'}${esperada ? `  || ${esperada}` : ''}`);
  }
  await fechar();
  const promessas = provas.filter((prova) => prova.promessa).length;
  console.log(
    `\n${nome}: ${nota.achadas} de ${promessas} promessas achadas, ${nota.completas} com a tarefa certa; ${nota.alarmes} alarmes falsos em ${provas.length - promessas}`,
  );
  for (const [jeito, { certos, total }] of porJeito) console.log(`   ${`${certos}/${total}`.padStart(6)}  ${jeito}`);
}

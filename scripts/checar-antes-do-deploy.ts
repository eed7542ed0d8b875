// A look at a real data folder before a release: numbers, and what to expect of them. It changes nothing.
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { installedData } from './installed.ts';

const TRES_DIAS = 3 * 86_400_000;

export function main(_args: string[] = [], { env = process.env, log = console.log, agora = Date.now() } = {}) {
  // With || an empty variable also falls back to the installed folder.
  const pasta = env.PEVANTO_DATA_DIR || installedData(env);
  // Throws on a missing file or on broken JSON. The day's file therefore has to exist, while the
  // log and the commitments are looked for first.
  const ler = (nome: string) => JSON.parse(readFileSync(join(pasta, nome), 'utf8'));
  log(`dados: ${pasta}\n`);

  const arquivoDoLog = join(pasta, 'diagnostico.log');
  // Kept as bytes because the size below is in KB: an accented letter is one character of text but
  // two bytes in UTF-8. A missing log counts as an empty one.
  const diario = existsSync(arquivoDoLog) ? readFileSync(arquivoDoLog) : Buffer.alloc(0);
  const texto = diario.toString('utf8');
  // Splitting gives one piece more than there are marks: "a X b X c" falls into 3 pieces, so 2
  // marks.
  const vezes = (marca: string) => texto.split(marca).length - 1;
  const dia = ler('brivane.json');
  const tarefas: any[] = dia.tasks ?? [];
  // The 0 in Math.max stands in for an empty list, which would otherwise give -Infinity.
  log(`1. VIRADA DO DIA
   linhas "day rolled over" nesta sessão: ${vezes('day rolled over')}
   -> esperado: 1 por meia-noite atravessada. Muitas = guarda furada.
   aguardando triagem: ${tarefas.filter((t) => t.carried && !t.done).length}
   maior rollCount: ${Math.max(0, ...tarefas.map((t) => t.rollCount ?? 0))} dias
   -> rollCount tem que subir 1 por DIA. Se disparar, é bug.
   savedAt: ${new Date(dia.savedAt).toLocaleString('pt-BR')}
`);

  // The end is trimmed first, or a closing newline would make the last line an empty one.
  log(`2. LOG
   tamanho: ${Math.round(diario.length / 1024)} KB de 512 KB
   última linha escrita: ${texto.trimEnd().split('\n').at(-1)!.slice(0, 12)}  (tem que ser agora, não horas atrás)
   rotações: ${vezes('log rotacionado')}
   status ruído do radar: ${vezes('radar status')} linhas
   -> antes eram 83% do log. Agora tem que ser pouca coisa.
`);

  const livro = existsSync(join(pasta, 'commitments.json')) ? ler('commitments.json') : []; // none before the first promise
  // The book is either the list itself or an object around it, of which the first array value is
  // taken: { a: 1, b: [x] } gives [x]. With no array at all the list is empty.
  const compromissos: any[] = Array.isArray(livro) ? livro : (Object.values(livro).find(Array.isArray) ?? []);
  // An entry without createdAt counts as made in 1970 and so drops out; one exactly three days old
  // does too.
  const recentes = compromissos.filter((c) => agora - (c.createdAt ?? 0) < TRES_DIAS);
  log(`3. RADAR
   compromissos capturados nos últimos 3 dias: ${recentes.length}`);
  for (const c of recentes.slice(-5)) log(`     "${String(c.text ?? '').slice(0, 58)}"`);
  log(`   -> se PAROU de pescar promessa real, a regra "só trabalho" apertou demais.

4. LISTA
   pendentes: ${tarefas.filter((t) => t.mine && !t.done).length}  (o painel mostra 4; "ver tudo" abre todas)
   no cofre: ${(dia.parked ?? []).length}
   -> com "ver tudo" aberto, a lista rola dentro do painel. Confere se dá pra usar.`);
}

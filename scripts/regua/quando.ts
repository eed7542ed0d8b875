// Which day and hour the dump reader understands, in notes that say when in 320 ways a language: `quando.txt` and `quando-en.txt`.
// `node scripts/run.mjs scripts/regua/quando.ts [--detalhe]`; a row is "note | YYYY-MM-DD | HH:MM", "-" for none or either half of the day.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { APP_DIR } from '../../desktop/files/paths.ts';
import { criarDespejoNeural } from '../../desktop/osterlo/despejo/despejo-neural.ts';
import { osterloDir } from '../../desktop/osterlo/local-model.ts';
import { horaDoPrazo } from '../../desktop/osterlo/quando/hora.ts';
import { usarRegiao } from '../../desktop/osterlo/quando/regiao.ts';
import { DIA_DE_REFERENCIA } from './despejos.ts';

export async function main(args: string[]) {
  // Set once, before a reader exists, so both languages are measured under the same region.
  usarRegiao('en-GB');
  for (const lingua of ['pt', 'en'] as const) {
    const leitor = await criarDespejoNeural(osterloDir(lingua));
    const linhas = readFileSync(join(APP_DIR, 'scripts', 'regua', lingua === 'en' ? 'quando-en.txt' : 'quando.txt'), 'utf8')
      .trim()
      .split('\n');
    const nota = { dias: 0, horas: 0, diasErrados: 0, horasErradas: 0 };
    for (const linha of linhas) {
      const [dito = '', dia = '', hora = ''] = linha.split('|').map((parte) => parte.trim());
      const { hoje, guardadas } = await leitor.despejar(dito, { hoje: DIA_DE_REFERENCIA() });
      // Not each thing carries a `prazo`; one without it counts as naming no hour.
      const prazos = [...hoje, ...guardadas].map((coisa) => ({ due: coisa.due, hora: 'prazo' in coisa ? horaDoPrazo(coisa.prazo) : '' }));
      // An empty string gives way to an empty list, which `flatMap` drops, so only days that were
      // named remain.
      const dias = prazos.flatMap(({ due }) => due || []);
      const horas = prazos.flatMap(({ hora }) => hora || []);
      // For "-" the note passes when no day came out, as `every` is true of an empty list, or when
      // each is the one day allowed here. Otherwise one thing with the right day is enough,
      // whatever the others say.
      const diaCerto = dia === '-' ? dias.every((due) => due === '2026-09-30') : dias.includes(dia);
      // For "-" a single hour read is already a miss.
      const horaCerta = hora === '-' ? !horas.length : horas.includes(hora);
      nota.dias += Number(diaCerto);
      nota.horas += Number(horaCerta);
      // Wrong means that a day was given and it wasn't the right one. A note for which nothing was
      // read is neither right nor wrong, so the two counts may add up to less than the number of
      // notes.
      nota.diasErrados += Number(!diaCerto && dias.length > 0);
      nota.horasErradas += Number(!horaCerta && horas.length > 0);
      if (args.includes('--detalhe') && !(diaCerto && horaCerta)) console.log(`${linha}\n   ${JSON.stringify(prazos)}`);
    }
    await leitor.fechar();
    const { dias, horas, diasErrados, horasErradas } = nota;
    console.log(
      `${lingua}: de ${linhas.length} dias ${dias} certos, ${diasErrados} errados; horas ${horas} certas, ${horasErradas} erradas`,
    );
  }
}

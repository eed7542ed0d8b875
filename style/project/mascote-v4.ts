/*
 * Compares the 64-bit and 128-bit mascots with tweaks but without a data section.
 */
import { buildP128 } from './mascot/palettes.ts';
import { pevanto64, pevanto128 } from './mascot/sprites.ts';
import { openStudy } from './mascot/study.ts';
import { gen64, gen128 } from './mascot/styles.ts';
import { openTweaks } from './mascot/tweaks.tsx';

const [PEVANTO_64, PEVANTO_128] = [pevanto64(), pevanto128()];
openStudy([
  [PEVANTO_64, '64-bit', '96×96 px · ~24 cores · o aprovado: bandas, anel em faixas, rim light', 288],
  [PEVANTO_128, '128-bit', '144×144 px · ~29 cores · sub-faixas no anel, gap de Encke, terminador fundo', 432],
]);
// The largest style needs its mixed tones rebuilt from each chosen palette, as plain p64 lacks
// five keys it draws with.
openTweaks([
  [PEVANTO_64, gen64, ({ p64 }) => p64],
  [PEVANTO_128, gen128, ({ p64 }) => buildP128(p64)],
]);

/*
 * Compares the 32-bit and 64-bit mascots and opens the tweaks for both. Each sprite is made once
 * and shared by cards, data and tweaks, so a change made in place reaches all three.
 */
import { refreshData } from './mascot/data-text.ts';
import { pevanto32, pevanto64 } from './mascot/sprites.ts';
import { openStudy } from './mascot/study.ts';
import { gen32, gen64 } from './mascot/styles.ts';
import { openTweaks } from './mascot/tweaks.tsx';

const [PEVANTO_32, PEVANTO_64] = [pevanto32(), pevanto64()];
const data = [
  { key: 'p32', name: 'PEVANTO_32', head: 'PEVANTO_32 · 64×64 · ~20 cores', pet: PEVANTO_32 },
  { key: 'p64', name: 'PEVANTO_64', head: 'PEVANTO_64 · 96×96 · ~24 cores', pet: PEVANTO_64 },
];
openStudy(
  [
    [PEVANTO_32, '32-bit', '64×64 px · ~20 cores · o fofinho de antes, pra comparar', 192],
    [PEVANTO_64, '64-bit', '96×96 px · ~24 cores · sóbrio: bandas, anel em faixas, rim light', 288],
  ],
  data,
);
// Must follow `openStudy`, which builds the data section that the callback refreshes after each
// change.
openTweaks(
  [
    [PEVANTO_32, gen32, ({ p32 }) => p32],
    [PEVANTO_64, gen64, ({ p64 }) => p64],
  ],
  () => refreshData(data),
);

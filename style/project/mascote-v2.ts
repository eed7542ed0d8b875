/*
 * Shows the armless 16-bit mascot beside the 32-bit one. The same two sprite objects feed both the
 * cards and the data section, and no tweaks are opened here.
 */
import { pevanto16, pevanto32 } from './mascot/sprites.ts';
import { openStudy } from './mascot/study.ts';

const [PEVANTO_16, PEVANTO_32] = [pevanto16(false), pevanto32()];
openStudy(
  [
    [PEVANTO_16, '16-bit', '32×34 px · 14 cores · sombreamento + brilho (era SNES)', 128],
    [PEVANTO_32, '32-bit', '64×64 px · ~20 cores · alta cor, divisão de Cassini (era GBA/PS1)', 192],
  ],
  [
    { key: 'p16', name: 'PEVANTO_16', head: 'PEVANTO_16 · 32×34 · 14 cores', pet: PEVANTO_16 },
    { key: 'p32', name: 'PEVANTO_32', head: 'PEVANTO_32 · 64×64 · ~20 cores', pet: PEVANTO_32 },
  ],
);

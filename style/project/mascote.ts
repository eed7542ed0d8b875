/*
 * Builds the two sprites once, when the page loads, and passes the same objects to the study
 * twice: first with captions and a size, then as keyed, named entries.
 */
import { pevanto8, pevanto16 } from './mascot/sprites.ts';
import { openStudy } from './mascot/study.ts';

const [PEVANTO_8, PEVANTO_16] = [pevanto8(), pevanto16(true)];
document.documentElement.classList.add('standing');
openStudy(
  [
    [PEVANTO_8, '8-bit', '16×16 px · 4 cores + rosto · sem gradiente (era NES)', 128],
    [PEVANTO_16, '16-bit', '32×34 px · 14 cores · sombreamento + brilho (era SNES)', 128],
  ],
  [
    { key: 'p8', name: 'PEVANTO_8', head: 'PEVANTO_8 · 16×16 · 5 cores', pet: PEVANTO_8 },
    { key: 'p16', name: 'PEVANTO_16', head: 'PEVANTO_16 · 32×34 · 14 cores', pet: PEVANTO_16 },
  ],
);

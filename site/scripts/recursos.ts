/** The features page. */

import { placeStars, writeYear } from '../furniture.ts';
import type {} from '../page-globals.ts';
import { drawnPetsComeAlive } from '../pets/portraits.ts';

placeStars();
writeYear();
// If the SitePets global is absent, both mounts are skipped and the page carries on; the drawn
// pets below don't depend on it.
globalThis.SitePets?.mount(document.getElementById('pet-zal')!, { kind: 'pevanto', open: 4, size: 92 });
globalThis.SitePets?.mount(document.getElementById('pet-luna')!, { kind: 'luna', open: 3, size: 84 });
drawnPetsComeAlive(document.documentElement.dataset.theme === 'luna' ? 'luna' : 'pevanto');

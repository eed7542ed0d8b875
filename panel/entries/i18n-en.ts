/** The English table, for the scripts after it. */
import { EN } from '../i18n-en.ts';

Object.assign(globalThis, { PEVANTO_EN: EN });

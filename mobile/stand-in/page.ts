/** Before the page's own scripts, in a browser: the phone's disk lies in the browser's storage. */
import { createStandIn, type Disk } from './native-part.ts';

const KEY = 'phone';
const browser = localStorage; // the page puts its own in this place
const disk: Disk = { files: {}, promises: [], ...JSON.parse(browser.getItem(KEY) ?? '{}') };
const part = createStandIn(disk, {}, () => browser.setItem(KEY, JSON.stringify(disk)));
part.state.idioma = navigator.language;
Object.assign(globalThis, { PEVANTO_SUBSTITUTO: part, PEVANTO_DISCO: disk });

/** Before the page's own scripts, in a browser: the phone's disk lies in the browser's storage. */
import { createStandIn, type Disk } from './native-part.ts';

const KEY = 'phone';
const browser = localStorage; // the page puts its own in this place
const disk: Disk = { files: {}, promises: [], ...JSON.parse(browser.getItem(KEY) ?? '{}') };
const keep = () => browser.setItem(KEY, JSON.stringify(disk));
const sair = () => self !== top && location.replace('about:blank'); // beside the bar it really closes
const part = createStandIn(disk, { sair }, keep);
part.state.idioma = navigator.language;
/** For the tests, and for the bar beside the phone. */
const outside = { PEVANTO_SUBSTITUTO: part, PEVANTO_DISCO: disk, guardarDisco: keep };
Object.assign(globalThis, outside);
export type Outside = typeof outside;

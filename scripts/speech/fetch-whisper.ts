/** `npm run speech [-- --platform win32|linux]`: what the installers carry, into vendor/whisper. */
import { fetchWhisper, isTarget, readPins } from './speech-downloads.ts';

const option = process.argv.indexOf('--platform');
const target = option < 0 ? process.platform : (process.argv[option + 1] ?? '');
if (isTarget(target)) console.log(await fetchWhisper({ target, root: process.cwd(), pins: readPins(process.cwd()) }));
else console.log(`fetch-whisper: no transcriber for "${target}"; voice dumps stay off there.`);

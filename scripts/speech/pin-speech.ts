/** `node scripts/run.mjs scripts/speech/pin-speech.ts`: for a newer release, writes the published digests into desktop/speech/pins.json, to be looked at and committed. */
import { writeFileSync } from 'node:fs';
import { publishedPins, readPins } from './speech-downloads.ts';

const pins = await publishedPins(readPins(process.cwd()));
writeFileSync('desktop/speech/pins.json', `${JSON.stringify(pins, null, 2)}\n`);
console.log(JSON.stringify(pins, null, 2));

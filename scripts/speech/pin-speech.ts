/** `node scripts/run.mjs scripts/speech/pin-speech.ts`: for a newer release, writes the published digests into desktop/speech/pins.json, to be looked at and committed. */
import { writeFileSync } from 'node:fs';
import { publishedPins, readPins } from './speech-downloads.ts';

export async function main(): Promise<number> {
  try {
    const pins = JSON.stringify(await publishedPins(readPins(process.cwd())), null, 2);
    writeFileSync('desktop/speech/pins.json', `${pins}\n`);
    console.log(pins);
    return 0;
  } catch (e) {
    console.error((e as Error).message);
    return 1;
  }
}

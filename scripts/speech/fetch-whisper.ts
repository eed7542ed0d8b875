/** `npm run speech [-- --platform win32|linux]`: what the installers carry, into vendor/whisper. */
import { fetchWhisper, isTarget, readPins } from './speech-downloads.ts';

export async function main(args: string[] = []): Promise<number> {
  // Without the option, indexOf gives -1 and the running platform counts. With the option last and
  // no value, the target is '' and falls to the notice below.
  const option = args.indexOf('--platform');
  const target = option < 0 ? process.platform : (args[option + 1] ?? '');
  if (!isTarget(target)) {
    console.log(`fetch-whisper: no transcriber for "${target}"; voice dumps stay off there.`);
    // Returns 0, not 1: a platform without a transcriber isn't a failure.
    return 0;
  }
  try {
    console.log(await fetchWhisper({ target, root: process.cwd(), pins: readPins(process.cwd()) }));
    return 0;
  } catch (e) {
    console.error((e as Error).message);
    return 1;
  }
}

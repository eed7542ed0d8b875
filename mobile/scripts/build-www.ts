/** Everything that the Android project takes from this repository: `node scripts/run.mjs mobile/scripts/build-www.ts`. */
import { execFileSync } from 'node:child_process';
import { checkNotes, copyLicences, copyModel, copySpeechFile, writePublished } from './assets.ts';

export function main() {
  checkNotes();
  execFileSync(process.execPath, ['scripts/build.mjs', 'page', 'phone'], { stdio: 'inherit' });
  console.log('mobile/www');
  console.log(`osterlo: ${copyModel().join(', ') || 'igual'}`);
  copySpeechFile();
  console.log('voz');
  copyLicences();
  writePublished();
  console.log('www pronto.');
}

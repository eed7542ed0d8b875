// Everything that the Android project takes from this repository: `node mobile/scripts/build-www.mjs`, from its root.
import { execFileSync } from 'node:child_process';
import { checkNotes, copyLicences, copyModel, copySpeechFile, writePublished } from './assets.mjs';

checkNotes();
execFileSync(process.execPath, ['scripts/build.mjs', 'page', 'phone'], { stdio: 'inherit' });
console.log('mobile/www');
console.log(`osterlo: ${copyModel().join(', ') || 'igual'}`);
console.log(copySpeechFile() ? 'voz' : 'voz: sem o arquivo de silêncio (npm run speech)');
copyLicences();
await writePublished();
console.log('www pronto.');

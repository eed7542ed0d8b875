// Writes the tests' small model folders: `node scripts/run.mjs scripts/small-model.ts FOLDER` makes FOLDER/osterlo and FOLDER/osterlo-en.
import { join } from 'node:path';
import { writeSmallModel } from '../test/small-model.ts';

const [folder] = process.argv.slice(2);
if (!folder) throw new Error('Name the folder to write to');
console.log(writeSmallModel(join(folder, 'osterlo'), 'pt'));
console.log(writeSmallModel(join(folder, 'osterlo-en'), 'en'));

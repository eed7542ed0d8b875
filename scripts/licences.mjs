// The licence texts of all that the bundles hold and of what the installers bring along beside them, as one text.
import { readdirSync, readFileSync } from 'node:fs';

const BESIDE = 'build/licenses'; // of what comes without one: NAME-LICENSE.txt

/** `inputs`: every file that went into a bundle. */
export function licences(inputs) {
  const folders = new Set(inputs.map((file) => /^.*node_modules\/(?:@[^/]+\/)?[^/]+/.exec(file)?.[0]).filter(Boolean));
  const texts = new Map(readdirSync(BESIDE).map((file) => [file.replace('-LICENSE.txt', ''), readFileSync(`${BESIDE}/${file}`, 'utf8')]));
  for (const folder of folders) {
    const { name } = JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'));
    const files = readdirSync(folder).filter((file) => /^(licen[cs]e|notice|copying)/i.test(file));
    if (files.length) texts.set(name, files.map((file) => readFileSync(`${folder}/${file}`, 'utf8')).join('\n'));
    else if (!texts.has(name)) throw new Error(`${name} brings no licence text: put it into ${BESIDE}/${name}-LICENSE.txt`);
  }
  const line = '='.repeat(80);
  return [...texts]
    .sort(([a], [b]) => a.localeCompare(b))
    .map(([name, text]) => `${line}\n${name}\n${line}\n\n${text.trim()}\n`)
    .join('\n');
}

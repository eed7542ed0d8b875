// The app's shell comes with its source. Its members stay, without what they do.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const SOURCE = 'mobile/node_modules/@capacitor/android/capacitor/src/main/java';
const BODY = '{ throw new RuntimeException("stub"); }';

export function printShell(full, named) {
  const [home, name] = [full.slice(0, full.lastIndexOf('.')), full.slice(full.lastIndexOf('.') + 1)];
  const source = readFileSync(join(SOURCE, `${full.replaceAll('.', '/')}.java`), 'utf8').replace(/\/\*[\s\S]*?\*\/|^\s*\/\/.*/gm, '');
  const places = new Map(readdirSync(join(SOURCE, home.replaceAll('.', '/'))).map((file) => [file.replace('.java', ''), home]));
  for (const [, from, imported] of source.matchAll(/^import ([\w.]+)\.(\w+);/gm)) places.set(imported, from);
  const inFull = (text) =>
    text
      .replace(/@(?!interface)\w+(?:\(.*?\))?\s/g, '')
      .replace(/(?<![.\w])[A-Z]\w*/g, (one) => (one !== name && places.has(one) ? `${places.get(one)}.${one}` : one));

  if (source.includes('@interface')) return inFull(source.slice(source.indexOf('public @interface')));
  const [, parent] = /^public .*?class \w+([^{]*)\{/m.exec(source);
  const members = [...source.matchAll(/^ {4}((?:public|protected) (?!.*\b(?:class|interface|enum)\b)[^;{=]+?)(?: = [^;]*)?([;{])/gm)]
    .map(([, text, end]) => ({ text: text.replace(/\s+/g, ' '), own: /(\w+) ?(?:\(|$)/.exec(text)[1], end }))
    .filter(({ own }) => (own === name ? named.has(`new ${name}`) : named.has(own)))
    .map(({ text, end }) => inFull(text).replace(' final ', ' ') + (end === '{' ? BODY : ';'));
  if (!members.some((text) => text.startsWith(`public ${name}()`))) members.push(`public ${name}() {}`);
  return `public class ${name}${inFull(parent)} {\n${members.join('\n')}\n}`;
}

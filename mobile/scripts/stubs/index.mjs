// Android itself can't be had on every computer. These stubs stand in for it, so that `javac` can check each call of the phone's
// native part: made from what is published about it, with only the members that our classes name. They do nothing.
import { printType, readAndroid } from './android.mjs';
import { ONNX } from './onnx.mjs';
import { printResources } from './resources.mjs';
import { printShell } from './shell.mjs';

const NAMES = /\b(?:androidx?|com\.getcapacitor)(?:\.[a-z]\w*)*(?:\.[A-Z]\w*)+/g;

/** The package or the class. */
const around = (name) => name.slice(0, name.lastIndexOf('.'));

/** Files with their texts, for our own classes given as texts. */
export function makeStubs(sources, resources) {
  const ours = sources.join('\n');
  const named = new Set([...ours.match(/\w+/g), ...[...ours.matchAll(/\bnew (?:\w+\.)*(\w+)/g)].map(([, made]) => `new ${made}`)]);
  const android = readAndroid();
  const stubs = new Map([['app.pevanto.R', printResources(resources)]]);
  for (const [name, text] of Object.entries(ONNX)) stubs.set(`ai.onnxruntime.${name}`, `public ${text}`);

  const wanted = new Set(ours.match(NAMES)); // grows by what the stubs themselves name
  for (const name of wanted) {
    const type = android.get(name);
    if (name.startsWith('com.getcapacitor.')) stubs.set(name, printShell(name, named));
    const text = type ? printType(type, android, named, () => false) : (stubs.get(name) ?? '');
    for (const other of text.match(NAMES) ?? []) wanted.add(other);
    for (const within of type?.nested ?? []) if (named.has(within.name)) wanted.add(within.full);
    if (android.has(around(name))) wanted.add(around(name));
  }
  for (const name of wanted) {
    if (android.has(name) && !android.has(around(name)))
      stubs.set(
        name,
        printType(android.get(name), android, named, (one) => wanted.has(one.full)),
      );
  }
  return new Map([...stubs].map(([name, text]) => [`${name.replaceAll('.', '/')}.java`, `package ${around(name)};\n${text}\n`]));
}

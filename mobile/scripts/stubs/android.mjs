// Android's classes, from the declarations that NativeScript publishes for TypeScript.
import { readFileSync } from 'node:fs';
import { ANNOTATIONS, EXACT, EXCEPTIONS, kindOf, PROTECTED, THROWS } from './untold.mjs';

const FOLDER = 'mobile/node_modules/@nativescript/types-android/lib/android';
const TYPE = /^export (abstract )?class (\w+)(<.*?>)?(?: +extends (.+?))?(?: implements (.*))? \{$/;
const MEMBER = /^public (static )?(?:abstract )?(\w+)(?:<.*?>)?(?:\((.*)\))?: ?(.*);$/;
const CONSTRUCTOR = /^public constructor\((.*)\);$/;
const BODY = '{ throw new RuntimeException("stub"); }';

/** Every class by its full name, its members still as they are declared. */
export function readAndroid() {
  const types = new Map();
  for (const file of ['android-platform-37', 'androidx-32']) {
    const path = []; // the packages and classes around a line, by its depth
    let isNewer = false; // than the class: whoever implements it may leave it out
    for (const line of readFileSync(`${FOLDER}/${file}.d.ts`, 'utf8').replaceAll('globalAndroid.', 'android.').split('\n')) {
      const depth = line.search(/\S/);
      const text = line.trim();
      const room = /^(?:declare|export) (?:module|(?:abstract )?class) (\w+)/.exec(text);
      if (room) {
        path.length = depth;
        path[depth] = room[1];
        const [, abstract = '', name, generics = '', parent = '', interfaces = ''] = TYPE.exec(text) ?? [];
        if (!name) continue;
        const type = {
          full: path.join('.'),
          name,
          generics,
          abstract,
          parent: plain(parent),
          interfaces: interfaces.split(', '),
          members: [],
          nested: [],
        };
        types.set(type.full, type);
        types.get(path.slice(0, -1).join('.'))?.nested.push(type);
      } else if (text.startsWith('public constructor(implementation: {')) {
        types.get(path.join('.')).isInterface = true;
      } else if (text.startsWith('public ')) {
        types.get(path.slice(0, depth).join('.')).members.push({ text, isNewer });
      }
      isNewer = text.startsWith('/** @since');
    }
  }
  return types;
}

const plain = (name) => name.replace(/<.*/, '');

/** The members that our classes name, and what an interface asks of whoever implements it, by their signatures. */
function membersOf(type, named) {
  const members = new Map();
  for (const { text, isNewer } of type.members) {
    const made = CONSTRUCTOR.exec(text);
    if (made && !type.isInterface && named.has(`new ${type.name}`)) {
      const signature = `${type.name}(${parametersOf(made[1], type, 'constructor')})`;
      members.set(signature, { code: `public ${signature} ${BODY}` });
    }
    const [, isStatic = '', name, given, answer] = MEMBER.exec(text) ?? [];
    const isAsked = type.isInterface && given !== undefined && !isStatic && !isNewer;
    if (!name || name === 'class' || text.includes('org.xml') || !(isAsked || named.has(name))) continue;
    const own = `${type.name}.${name}`;
    if (EXACT[own]) {
      for (const signature of EXACT[own]) members.set(signature, { code: `public ${signature} ${BODY}` });
    } else if (given === undefined) {
      const value = /^(?:"[^"]*"|-?\d+)$/.test(answer) ? ` = ${answer}` : '';
      const java = answer.startsWith('"') ? 'String' : javaType(answer, type, name);
      members.set(name, { code: `public ${isStatic}${value && 'final '}${java} ${name}${value};` });
    } else {
      const signature = `${name}(${parametersOf(given, type, name)})`;
      const access = PROTECTED.test(own) ? 'protected' : 'public';
      const head = `${isStatic}${javaType(answer, type, name)} ${signature}${THROWS[own] ? ` throws ${THROWS[own]}` : ''}`;
      const code = `${access} ${type.isInterface && !isStatic ? 'default ' : ''}${head} ${BODY}`;
      members.set(signature, isAsked ? { code: `${head};`, filled: `public ${head} ${BODY}` } : { code });
    }
  }
  return members;
}

const parametersOf = (given, type, name) =>
  (given ? given.split(/, (?=\w+: )/) : []).map((one, at) => `${javaType(one.replace(/^\w+: /, ''), type, name)} p${at}`).join(', ');

function javaType(declared, type, member) {
  const name = declared.replace(/\/\*.*?\*\/| ?\| ?null/g, '').trim();
  const array = /^androidNative\.Array<(.*)>$/.exec(name);
  if (array) return `${javaType(array[1], type, member)}[]`;
  const kind = kindOf(`${type.full}.${member}`);
  if (name === 'number' || /^-?\d/.test(name)) return kind === 'long' || kind === 'float' ? kind : 'int';
  if (name === 'string') return kind === 'String' || member === 'toString' ? 'String' : 'CharSequence';
  if (name === 'any') return 'Object';
  const inJava = { any: '?', string: 'String', number: 'Integer' };
  return name.replace(/<.*>/, (generics) => generics.replace(/\b(?:any|string|number)\b/g, (one) => inJava[one]));
}

/** The class in Java, with those of the classes within it that `isWanted`. */
export function printType(type, types, named, isWanted, within = '') {
  if (ANNOTATIONS[type.full]) return `public ${ANNOTATIONS[type.full]}`;
  const members = new Map();
  const interfaces = type.interfaces.filter((name) => types.get(plain(name))?.isInterface && !name.includes('<'));
  const parent = types.get(type.parent);
  if (!type.isInterface) {
    members.set(`${type.name}()`, { code: `public ${type.name}() {}` });
    for (const name of interfaces)
      for (const [signature, { filled }] of membersOf(types.get(name), named)) if (filled) members.set(signature, { code: filled });
  }
  for (const [signature, member] of membersOf(type, named)) members.set(signature, member);
  const head = [
    `public ${within}${type.isInterface ? 'interface' : `${type.abstract}class`} ${type.name}${type.generics}`,
    EXCEPTIONS.includes(type.full) ? 'extends Exception' : parent && !parent.isInterface && !type.isInterface && `extends ${type.parent}`,
    !type.isInterface && interfaces.length > 0 && `implements ${interfaces.join(', ')}`,
  ];
  const nested = type.nested.filter(isWanted).map((one) => printType(one, types, named, isWanted, 'static '));
  return `${head.filter(Boolean).join(' ')} {\n${[...[...members.values()].map(({ code }) => code), ...nested].join('\n')}\n}`;
}

// Android itself can't be had on every computer. These stubs stand in for it, so that `javac` can check each call of the phone's
// native part: made from published declarations, with only the members that our classes name. They do nothing.
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';

/**
 * Turns the text of Java sources into a map from file names to stub classes that compile but can't
 * run. The TypeScript declarations are first read into a table of types. A work list then starts
 * from the sources' imports and follows each type that a kept signature mentions, until nothing
 * new turns up. Capacitor's classes are cut down from their Java source instead, and ONNX Runtime
 * and the annotations are written out by hand. One set of words found in the sources decides
 * throughout which members are kept, so finding types and writing them must use the same set.
 */
const PACKAGES = 'mobile/node_modules';
const DECLARATIONS = ['android-platform-37', 'androidx-32'].map(
  (name) => `${PACKAGES}/@nativescript/types-android/lib/android/${name}.d.ts`,
);
const SHELL = `${PACKAGES}/@capacitor/android/capacitor/src/main/java`;
const words = (text) => text.trim().split(/\s+/);

/**
 * The declarations know one kind of number and one kind of text, and no exceptions. A number is an int here and a text a
 * CharSequence, as the stricter choice, but for these members.
 */
const KINDS = {
  long: words(`Handler.postDelayed SystemClock.elapsedRealtime SystemClock.uptimeMillis`),
  float: words(`MotionEvent.getRawX MotionEvent.getRawY DisplayMetrics.density TextView.setTextSize View.setElevation View.setAlpha
    GradientDrawable.setCornerRadius`),
  String: words(`Context.getPackageName ContextWrapper.getPackageName Settings.Secure.getString Bundle.getString BaseBundle.getString
    Intent.getStringExtra Intent.getAction AccessibilityNodeInfo.getViewIdResourceName Context.getString PackageInfo.versionName
    ComponentName.flattenToString ComponentName.unflattenFromString Build.FINGERPRINT Build.HARDWARE Build.PRODUCT
    ApplicationInfo.packageName toString`),
};
/** Where that isn't enough: the whole member, in place of all its forms. */
const EXACT = {
  'Context.getString': ['String getString(int id)', 'String getString(int id, Object... values)'],
  'Resources.getString': ['String getString(int id)', 'String getString(int id, Object... values)'],
  'Resources.getQuantityString': ['String getQuantityString(int id, int quantity, Object... values)'],
  'Intent.putExtra': ['android.content.Intent putExtra(String name, String value)'],
  'Bundle.putByteArray': ['void putByteArray(String name, byte[] value)'],
  'Bundle.getByteArray': ['byte[] getByteArray(String name)'],
  'View.findViewById': ['<T extends android.view.View> T findViewById(int id)'],
};
/**
 * Java refuses a catch of a checked exception that the try block can't throw, so a missing entry
 * here makes correct code fail. The keys use the class's simple name.
 */
const THROWS = {
  'AssetManager.open': 'java.io.IOException',
  'Messenger.send': 'android.os.RemoteException',
  'PackageManager.getPackageInfo': 'android.content.pm.PackageManager.NameNotFoundException',
  'PackageManager.getApplicationInfo': 'android.content.pm.PackageManager.NameNotFoundException',
};
/** Everything else that the declarations show is public. */
const PROTECTED = /Activity\.on(?:Create|Destroy|NewIntent|Pause|PostCreate|Resume|Start|Stop)$|\.onServiceConnected$/;
/** The declarations take these for plain classes, and those below for something else. */
const CHECKED = words('android.os.RemoteException android.content.pm.PackageManager.NameNotFoundException android.util.AndroidException');

const ANNOTATIONS = {
  'android/webkit/JavascriptInterface': 'package android.webkit;\npublic @interface JavascriptInterface {}\n',
  'android/annotation/SuppressLint': 'package android.annotation;\npublic @interface SuppressLint { String[] value(); }\n',
};

/** What ONNX Runtime's Java library offers, as far as it is used. */
const ONNX = {
  OrtException: 'public class OrtException extends Exception {}',
  OnnxValue: 'public interface OnnxValue extends AutoCloseable { void close(); }',
  OnnxTensorLike: 'public abstract class OnnxTensorLike implements OnnxValue {}',
  TensorInfo: 'public class TensorInfo { public long[] getShape() { return null; } }',
  OnnxTensor: `public class OnnxTensor extends OnnxTensorLike {
    public static OnnxTensor createTensor(OrtEnvironment env, java.nio.LongBuffer data, long[] shape) throws OrtException { return null; }
    public java.nio.FloatBuffer getFloatBuffer() { return null; }
    public TensorInfo getInfo() { return null; }
    public void close() {}
  }`,
  OrtEnvironment: `public final class OrtEnvironment implements AutoCloseable {
    public static OrtEnvironment getEnvironment() { return null; }
    public OrtSession createSession(byte[] model, OrtSession.SessionOptions options) throws OrtException { return null; }
    public void close() {}
  }`,
  OrtSession: `public class OrtSession implements AutoCloseable {
    public java.util.Set<String> getInputNames() { return null; }
    public java.util.Set<String> getOutputNames() { return null; }
    public Result run(java.util.Map<String, ? extends OnnxTensorLike> inputs, java.util.Set<String> outputs) throws OrtException { return null; }
    public void close() throws OrtException {}
    public static class SessionOptions implements AutoCloseable {
      public void setIntraOpNumThreads(int threads) throws OrtException {}
      public void close() {}
    }
    public static class Result implements AutoCloseable, Iterable<java.util.Map.Entry<String, OnnxValue>> {
      public java.util.Iterator<java.util.Map.Entry<String, OnnxValue>> iterator() { return null; }
      public void close() {}
    }
  }`,
};

/** The stubs' file names with their texts, for sources given as texts. */
export function makeStubs(sources, resources) {
  // For `new LinearLayout.LayoutParams(` the set gets "LinearLayout" and "LayoutParams(". The
  // words aren't tied to a class, so a name used on one type keeps members of that name on the
  // others as well.
  const named = new Set(sources.join('\n').match(/(?<=\bnew (?:\w+\.)*)\w+\(|\w+/g)); // "Intent(" when one is made
  const known = readDeclarations(DECLARATIONS);
  const stubs = new Map(Object.entries(ONNX).map(([name, text]) => [`ai/onnxruntime/${name}.java`, `package ai.onnxruntime;\n${text}\n`]));
  stubs.set('app/pevanto/R.java', resourceClass(resources));

  const waiting = sources.flatMap((text) => [...text.matchAll(/^import ([\w.]+);/gm)].map(([, name]) => name));
  const wanted = new Map(); // the outermost class → the classes wanted of it
  const want = (name) => {
    if (name.startsWith('com.getcapacitor.')) return void addShell(name);
    if (!name.startsWith('android')) return;
    // Java allows one public top-level class per file, so nested classes are gathered under their
    // outer one: android.view.View.OnClickListener goes to android.view.View.
    const outer = name.replace(/(\.[A-Z]\w*).*/, '$1');
    // Classes refer to each other in circles; leaving out what is already wanted is what ends the
    // walk.
    if (!known.has(name) || wanted.get(outer)?.has(name)) return;
    if (!wanted.has(outer)) wanted.set(outer, new Set());
    wanted.get(outer).add(name);
    if (name !== outer) waiting.push(outer);
    const type = known.get(name);
    for (const nested of type.nested) if (named.has(nested.split('.').pop())) waiting.push(nested);
    // The stub's own signatures have to resolve too, so the types of its parent, interfaces and
    // kept members join the list.
    waiting.push(
      ...typesIn(
        `${type.parent} ${type.interfaces} ${membersOf(type, named)
          .map((m) => m.text)
          .join(' ')}`,
      ),
    );
  };
  const addShell = (name) => {
    const file = `${name.replaceAll('.', '/')}.java`;
    if (stubs.has(file)) return;
    stubs.set(file, shellClass(join(SHELL, file), named));
    waiting.push(...typesIn(stubs.get(file)));
  };
  // Nothing is written from the declarations until the list is empty, since a nested class may
  // turn up long after its outer class.
  while (waiting.length) want(waiting.pop());
  for (const [name, text] of Object.entries(ANNOTATIONS)) stubs.set(`${name}.java`, text);
  for (const [outer, parts] of wanted)
    if (!ANNOTATIONS[outer.replaceAll('.', '/')]) stubs.set(`${outer.replaceAll('.', '/')}.java`, classFile(outer, parts, known, named));
  return stubs;
}

/**
 * Finds full names only, from a lowercase package to the last capitalised part. Types of java.*
 * are passed over because the JDK has them.
 */
const typesIn = (text) => text.match(/\b(?:android|androidx|com\.getcapacitor)(?:\.[a-z]\w*)*(?:\.[A-Z]\w*)+/g) ?? [];

/**
 * Relies on the declarations' indentation: one leading character for each level of module or
 * class. A member belongs to the type whose path lies above its depth.
 */
function readDeclarations(files) {
  const known = new Map();
  for (const file of files) {
    const path = []; // by depth
    let since = 0;
    for (const line of readFileSync(file, 'utf8').replaceAll('globalAndroid.', 'android.').split('\n')) {
      const depth = line.search(/[^\t ]/);
      const text = line.trim();
      const opened = /^(?:declare|export) (?:module|(abstract )?class) (\w+)(<.*?>)?(?: +extends (.+?))?(?: implements (.*))? \{$/.exec(
        text,
      );
      if (opened) {
        const [, abstract, name, generics = '', parent = '', interfaces = ''] = opened;
        // Drops what is left of deeper or sibling blocks. After android.view.View, a module
        // `widget` at depth 1 leaves android.widget.
        path.length = depth;
        path[depth] = name;
        if (!/ class /.test(text)) continue;
        const full = path.join('.');
        known.set(full, {
          full,
          name,
          generics,
          abstract,
          parent: parent === 'java.lang.Object' ? '' : parent,
          interfaces,
          members: [],
          nested: [],
        });
        // Only a class inside a class is recorded here, for a package isn't in the table. The
        // outer class must have been read before its nested ones.
        known.get(path.slice(0, -1).join('.'))?.nested.push(full);
        continue;
      }
      const type = known.get(path.slice(0, depth).join('.'));
      if (!type || !text.startsWith('public ')) {
        // The API level holds only for the member on the very next line; any other line in between
        // sets it back to 0.
        since = Number(/@since (\d+)/.exec(text)?.[1] ?? 0);
        continue;
      }
      // A Java interface is declared as a class whose constructor takes an implementation. That
      // constructor marks the type and isn't kept as a member.
      if (text.startsWith('public constructor(implementation: {')) type.isInterface = true;
      else type.members.push({ text, since });
      since = 0;
    }
  }
  return known;
}

/** An interface that our classes implement by name, or that a lambda may be. Any other stays empty. */
const isToWrite = (type, named) =>
  type.isInterface &&
  (named.has(type.name) ||
    type.members.filter(({ text, since }) => !since && /^public (?!static|constructor)\w+\(/.test(text)).length === 1);

/** As Java, but for the body. */
function membersOf(type, named) {
  // Keyed by the Java signature, because different declarations can become the same one: two
  // overloads that each take a number both turn into `(int p0)`, and Java rejects the repetition.
  const members = new Map();
  for (const { text, since } of type.members) {
    // `given` is undefined for a field and an empty string for a method without parameters; the
    // steps below depend on that difference.
    const [, isStatic, name, , given, answer] = /^public (static )?(?:abstract )?(\w+)(<.*?>)?(?:\((.*)\))?: ?(.*);$/.exec(text) ?? [];
    const constructed = /^public constructor\((.*)\);$/.exec(text);
    if (constructed && !type.isInterface && named.has(`${type.name}(`)) {
      const parameters = parametersOf(constructed[1], type, 'constructor');
      members.set(`constructor(${parameters})`, { constructor: true, text: `${type.name}(${parameters})` });
    }
    const isAbstract = isToWrite(type, named) && !since; // what came later may be left out
    // An abstract method is kept even when no source names it: a lambda never mentions the method
    // that it implements, yet the interface must have exactly one. `class` is no legal name for a
    // Java member.
    if (!name || name === 'class' || !(named.has(name) || (isAbstract && !isStatic && given !== undefined))) continue;
    const exact = EXACT[`${type.name}.${name}`];
    if (exact) {
      for (const one of exact) members.set(one, { text: one });
      continue;
    }
    // The pattern also covers org.xmlpull, which the JDK doesn't have, so overloads that take its
    // types are left out.
    if (/\borg\.xml/.test(given)) continue;
    if (given === undefined) {
      // A literal type carries the constant's value: `public static ACTION_DOWN: 0;` becomes
      // `static final int ACTION_DOWN = 0`. Java needs such a constant for the labels of a switch.
      const value = /^("[^"]*"|-?\d+(?:\.\d+)?)$/.exec(answer)?.[0];
      const java = value?.startsWith('"') ? 'String' : javaType(answer, type, name);
      members.set(name, {
        field: true,
        text: `${isStatic ? 'static ' : ''}${value ? `final ${java} ${name} = ${value}` : `${java} ${name}`}`,
      });
      continue;
    }
    const parameters = parametersOf(given, type, name);
    const thrown = THROWS[`${type.name}.${name}`];
    members.set(`${name}(${parameters})`, {
      access: PROTECTED.test(`${type.full}.${name}`) ? 'protected' : 'public',
      isAbstract: isAbstract && !isStatic,
      text: `${isStatic ? 'static ' : ''}${javaType(answer, type, name, true)} ${name}(${parameters})${thrown ? ` throws ${thrown}` : ''}`,
    });
  }
  return [...members.values()];
}

/**
 * Splits only at a comma that a parameter name follows, so the comma within `Map<string, any>`
 * stays. `a: number, b: string` normally gives `int p0, CharSequence p1`.
 */
const parametersOf = (given, type, name) =>
  (given ? given.split(/, (?=\w+: )/) : []).map((one, at) => `${javaType(one.replace(/^\w+: /, ''), type, name)} p${at}`).join(', ');

/**
 * Translates one declared type for one member. The member's entry in KINDS applies to its
 * parameters as well as its answer, so postDelayed takes a long.
 */
function javaType(declared, type, member, answered = false) {
  const plain = declared
    .replace(/\/\*.*?\*\//g, '')
    .replace(/ ?\| ?null/g, '')
    .trim();
  const array = /^androidNative\.Array<(.*)>$/.exec(plain);
  if (array) return `${javaType(array[1], type, member, answered)}[]`;
  // The leading dot makes whole names match: `.android.os.Handler.postDelayed` ends in
  // `.Handler.postDelayed`. A bare `toString` matches on any type. The type is the one that
  // declares the member, so an override in a subclass needs its own entry.
  const kind = (name) => KINDS[name].some((one) => `.${type.full}.${member}`.endsWith(`.${one}`)) && name;
  if (plain === 'number' || /^-?\d/.test(plain)) return kind('long') || kind('float') || 'int';
  if (plain === 'string') return (answered || !member) && !kind('String') ? 'CharSequence' : kind('String') || 'CharSequence';
  if (plain === 'any') return 'Object';
  // Java's generics take no primitive types, so a number becomes Integer here and not int:
  // `java.util.List<number>` gives `java.util.List<Integer>`.
  return plain.replace(/<.*>/, (generics) =>
    generics
      .replace(/\bany\b/g, '?')
      .replace(/\bstring\b/g, 'String')
      .replace(/\bnumber\b/g, 'Integer'),
  );
}

function classFile(outer, wanted, known, named) {
  const write = (name, depth) => {
    const type = known.get(name);
    const kind = type.isInterface ? 'interface' : `${type.abstract ?? ''}class`;
    // What is thrown or caught must descend from Throwable, so the CHECKED classes extend
    // Exception directly. For the others a parent is written only if it is known and is a class;
    // its type arguments are dropped.
    const parent = CHECKED.includes(name)
      ? ' extends Exception'
      : known.has(type.parent.replace(/<.*/, '')) && !known.get(type.parent.replace(/<.*/, '')).isInterface && !type.isInterface
        ? ` extends ${type.parent.replace(/<.*/, '')}`
        : '';
    const interfaces = typesIn(type.interfaces).filter((one) => known.get(one)?.isInterface && !named.has(known.get(one).name));
    const also = interfaces.length && !type.isInterface ? ` implements ${interfaces.join(', ')}` : '';
    // A class that isn't abstract must implement what its interfaces ask for, so their members are
    // copied into it with bodies. The class's own members follow, without those whose text is the
    // same.
    const members = type.isInterface
      ? []
      : interfaces.flatMap((one) => membersOf(known.get(one), named)).map((m) => ({ ...m, isAbstract: false }));
    for (const one of membersOf(type, named)) if (!members.some(({ text }) => text === one.text)) members.push(one);
    // The stubs' constructors call no `super(...)`, so Java calls the parent's constructor without
    // parameters. Without this one, subclasses wouldn't compile.
    if (!type.isInterface && !members.some((m) => m.constructor && m.text.endsWith('()')))
      members.push({ constructor: true, text: `${type.name}()` });
    // A body that only throws suits any return type. In an interface, an instance method that
    // isn't abstract needs `default` to have a body.
    const lines = members.map(({ text, access = 'public', field, isAbstract }) => {
      if (field) return `public ${text};`;
      if (isAbstract) return `${text};`;
      return `${access} ${type.isInterface && !text.startsWith('static') ? 'default ' : ''}${text} { throw new RuntimeException("stub"); }`;
    });
    const nested = type.nested.filter((one) => wanted.has(one)).map((one) => write(one, depth + 1));
    return `public ${depth ? 'static ' : ''}${kind} ${type.name}${type.generics}${parent}${also} {\n${[...lines, ...nested].join('\n')}\n}`;
  };
  return `package ${outer.slice(0, outer.lastIndexOf('.'))};\n${write(outer, 0)}\n`;
}

/** The app's shell comes with its source: its members stay, without what they do. */
function shellClass(file, named) {
  // Comments go first, since the patterns below would also find a "package", brace or semicolon
  // inside them.
  const source = readFileSync(file, 'utf8')
    .replace(/\/\*[\s\S]*?\*\//g, '')
    .replace(/^\s*\/\/.*/gm, '');
  const [home] = /(?<=package )[\w.]+/.exec(source);
  const places = new Map([...source.matchAll(/^import ([\w.]+)\.(\w+);/gm)].map(([, from, name]) => [name, `${from}.${name}`]));
  // Java sees the classes of the same package without an import, so the folder's file names fill
  // in what the imports didn't name.
  for (const one of readdirSync(join(SHELL, home.replaceAll('.', '/')))) {
    const name = basename(one, '.java');
    if (!places.has(name) && one.endsWith('.java')) places.set(name, `${home}.${name}`);
  }
  // Writes class names in full, Bundle as android.os.Bundle, so that the stub needs no imports and
  // the walk can find the types it depends on. Names without a known place, such as String, stay
  // as they are.
  const resolved = (text) =>
    text.replace(/@(?!interface)\w+(\(.*?\))?\s/g, '').replace(/(?<![.\w])[A-Z]\w*/g, (name) => places.get(name) ?? name);
  const name = basename(file, '.java');
  // An annotation type is kept whole. Its own name was written in full as well, which a
  // declaration doesn't allow, so it is shortened again.
  if (source.includes('@interface')) return resolved(source.replace(/^import .*/gm, '')).replace(`${home}.${name}`, name);
  const [, header] = /^public ((?:abstract )?(?:class|interface|enum) [^{]+)\{/m.exec(source);
  // Exactly four spaces of indentation mean a direct member; what lies deeper, in method bodies or
  // nested classes, is passed over. A signature may run over several lines, and a field loses its
  // initial value.
  const members = [...source.matchAll(/^ {4}((?:public|protected) [^;{=]+?)(?: = [^;]*)?([;{])/gm)]
    .map(([, text, end]) => [text.replace(/\s+/g, ' ').trim(), end])
    .filter(
      ([text]) =>
        !/ (class|interface|enum) /.test(text) &&
        (named.has(/(\w+)(?: ?\(|$)/.exec(text)[1]) || (named.has(`${name}(`) && text.startsWith(`public ${name}(`))),
    )
    .map(
      ([text, end]) =>
        `${resolved(text)
          .replace(`${home}.${name}(`, `${name}(`)
          .replace(/ final /, ' ')}${end === '{' ? ' { throw new RuntimeException("stub"); }' : ';'}`,
    );
  const parent = resolved(header.replace(/^.*?(class|interface) \w+/, ''));
  // For the same reason as in classFile: a subclass may call it implicitly.
  if (!members.some((text) => text.startsWith(`public ${name}()`))) members.push(`public ${name}() {}`);
  return `package ${home};\npublic class ${name}${parent}{\n${members.join('\n')}\n}\n`;
}

/** Android's build makes the same class of the same files. */
function resourceClass(folder) {
  const ids = new Map();
  const add = (kind, name) => ids.set(kind, (ids.get(kind) ?? new Set()).add(name));
  for (const room of existsSync(folder) ? readdirSync(folder) : [])
    for (const file of readdirSync(join(folder, room))) {
      const text = file.endsWith('.xml') ? readFileSync(join(folder, room, file), 'utf8') : '';
      for (const [, name] of text.matchAll(/@\+id\/(\w+)/g)) add('id', name);
      // The folder up to its first hyphen is the kind, so drawable-hdpi/logo.png and
      // drawable/logo.png are both R.drawable.logo and the set keeps one. In a values folder the
      // tags tell the kind instead: `<string name="ok">` gives R.string.ok. An `<item>` is
      // skipped, as it usually belongs to a style.
      if (!room.startsWith('values')) add(room.split('-')[0], file.split('.')[0]);
      else for (const [, kind, name] of text.matchAll(/<(\w+) name="(\w+)"/g)) if (kind !== 'item') add(kind, name);
    }
  for (const [kind, name] of [
    ['string', 'app_name'],
    ['bool', 'speech'],
  ])
    add(kind, name); // from app/build.gradle
  // The number only has to be an int for the compiler. As all are 1, two ids of this class can't
  // be labels of the same switch.
  const kinds = [...ids].map(
    ([kind, names]) => `public static class ${kind} { ${[...names].map((name) => `public static final int ${name} = 1;`).join(' ')} }`,
  );
  return `package app.pevanto;\npublic final class R {\n${kinds.join('\n')}\n}\n`;
}

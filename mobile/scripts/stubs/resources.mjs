// The class R, as Android's build makes it of the files in `res`.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const FROM_GRADLE = ['string/app_name', 'bool/speech'];

export function printResources(folder) {
  const names = new Set(FROM_GRADLE);
  for (const room of readdirSync(folder))
    for (const file of readdirSync(join(folder, room))) {
      const text = file.endsWith('.xml') ? readFileSync(join(folder, room, file), 'utf8') : '';
      for (const [, id] of text.matchAll(/@\+(id\/\w+)/g)) names.add(id);
      if (!room.startsWith('values')) names.add(`${room.split('-')[0]}/${file.split('.')[0]}`);
      else for (const [, kind, name] of text.matchAll(/<(\w+) name="(\w+)"/g)) names.add(`${kind}/${name}`);
    }
  const kinds = [...new Set([...names].map((name) => name.split('/')[0]))].map((kind) => {
    const own = [...names].filter((name) => name.startsWith(`${kind}/`)).map((name) => name.split('/')[1]);
    return `public static class ${kind} { public static int ${own.join(', ')}; }`;
  });
  return `public final class R {\n${kinds.join('\n')}\n}`;
}

/** For whom a promise is: only what is shaped like a name is kept. */
import { clean } from './text.ts';

/** What stands where a name should: window titles, placeholders, pieces of a sentence. */
const NO_NAMES = [
  /\b(whatsapp|linkedin|gmail|outlook|teams|slack)\s+and\s+\d+\s+more\s+pages?\b/i, // "WhatsApp and 3 more pages"
  /^(local|unknown|n\/a|na|none|null|signal|undefined)$/i,
  /^(eu|você|voce|isso|isto|aquilo|o|a|um|uma)(?![\p{L}\p{M}\p{N}])/iu, // "o professor", but not "Olavo"
  /^(?!Grupo\s+[\p{Lu}\d])[Gg][Rr][Uu][Pp][Oo](?![\p{L}\p{M}\p{N}])/u, // "grupo do projeto", but not "Grupo Vela"
  /^(\S+\s+){5}\S/,
  /[.!?,;:]/,
  /^(?![\p{Lu}\d@+]).*\s/u, // "minha irmã"
];

export function cleanPerson(value: unknown): string {
  const title = clean(value, 100).replace(/^\(\d+\)\s*/, ''); // unread messages: "(4) Teodora"
  const name = clean(title.replace(/^(mensagem|conversa)\s+(da|de|do|com)\s+(?=\S)/i, ''), 100);
  return NO_NAMES.some((shape) => shape.test(name)) ? '' : name;
}

/** From the task's project, else from "Mensagem de Teodora no WhatsApp". */
export function personFrom(task: { project?: string }, source?: string): string {
  const project = clean(task.project, 100);
  if (project && !/^(geral|inbox)$/i.test(project)) return project;
  const after = /(?<![\p{L}\p{M}\p{N}])(?:da|de|do|para|com)\s+(.*)$/iu.exec(clean(source, 180))?.[1] ?? '';
  return clean(after.replace(/(^|\s)(no|na)\s+(whatsapp|gmail|outlook).*$/i, ''), 100);
}

/** A source that names only the program where the message was written. */
export const SO_PROGRAMA = /^(msedge|chrome|firefox|brave|opera|vivaldi|arc|whatsapp|telegram|discord|slack|teams|outlook)(\.exe)?$/i;

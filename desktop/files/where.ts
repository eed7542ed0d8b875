/**
 * Where the program runs: what its start knows before any store is imported. Set it first; `paths` reads it once.
 * Without it the program runs from a development tree.
 */
export interface Where {
  installed: boolean;
  userData: string; // the per-user folder of the installed program
  appFolder: string; // the folder that holds `desktop`; an archive in the installed program
}

export const where: Where = { installed: false, userData: '', appFolder: '' };

export function setWhere(facts: Partial<Where>) {
  Object.assign(where, facts);
}

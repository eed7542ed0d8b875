/** What a piece of work answers, or undefined when it throws: for what the program can do without. */
export function tryTo<T>(work: () => T): T | undefined {
  try {
    return work();
  } catch {
    return undefined;
  }
}

/** Who on a page waits for which notice, where its host hands them over one by one. */
export function createListeners() {
  const byName = new Map<string, Set<(value: any) => void>>();
  return {
    hear(name: string, f: (value: any) => void): () => void {
      const all = byName.get(name) ?? new Set();
      byName.set(name, all.add(f));
      return () => void all.delete(f);
    },
    push(name: string, value?: unknown): void {
      for (const f of [...(byName.get(name) ?? [])]) {
        try {
          f(value);
        } catch (error) {
          reportError(error); // the others still hear of it
        }
      }
    },
  };
}

/** The program's answers to the page's requests and messages, by name. */
export function createRequestTable() {
  const answers = new Map<string, (...args: any[]) => unknown>();
  return {
    answer: (name: string, f: (...args: any[]) => unknown) => void answers.set(name, f),
    async ask(name: string, args: unknown[]): Promise<unknown> {
      const f = answers.get(name);
      if (!f) throw new Error(`No such request: ${name}`);
      return f(...args);
    },
  };
}

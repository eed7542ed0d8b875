/** Long work in small pieces: the rest of the program gets its turn in between, and there is an end to it. */
const PIECE_MS = 10;

/** To be awaited often; fails once the work itself has taken longer than `most` milliseconds. */
export function createTurns(most: number): () => Promise<void> {
  let begun = performance.now();
  let worked = 0;
  return async () => {
    const now = performance.now();
    if (now - begun < PIECE_MS) return;
    worked += now - begun;
    if (worked > most) throw new Error(`gave up after ${most / 1000} s of work`);
    await new Promise((done) => setTimeout(done));
    begun = performance.now();
  };
}

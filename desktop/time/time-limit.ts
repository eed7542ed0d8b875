/** Does a piece of work that listens to its signal, and ends it after so long; the error then reads like the system's own. */
export async function withTimeLimit<T>(ms: number, work: (signal: AbortSignal) => Promise<T>): Promise<T> {
  const signal = AbortSignal.timeout(ms);
  try {
    return await work(signal);
  } catch (error) {
    throw signal.aborted ? new Error(`ETIMEDOUT after ${ms / 1000} s`) : error;
  }
}

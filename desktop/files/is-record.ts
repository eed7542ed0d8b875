/** Whether a value that came from a file, a model or another process is a record: neither a list nor nothing. */
export const isRecord = (value: unknown): value is Record<string, any> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** In place of `node:crypto`. */
export const randomUUID = (): string => crypto.randomUUID();

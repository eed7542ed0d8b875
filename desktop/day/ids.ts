/** Makes an id from a prefix that tells its origin. */
export type Ids = (prefix: string) => string;

/**
 * Prefix, time in base 36 and three letters of chance. The time only goes up, also when the clock doesn't; the letters
 * keep a program that starts with its clock set back from meeting its earlier ids.
 */
export function createIds(clock: () => number = () => Date.now(), random: () => number = Math.random): Ids {
  let last = 0;
  return (prefix) => {
    last = Math.max(last + 1, clock());
    const chance = Math.floor(random() * 36 ** 3);
    return prefix + last.toString(36) + chance.toString(36).padStart(3, '0');
  };
}

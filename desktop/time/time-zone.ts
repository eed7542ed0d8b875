/** Node keeps the time zone that it began in. Touching the variable has it ask the computer again: somebody travels. */
export function followTimeZone(env = process.env) {
  if (!env.TZ) delete env.TZ;
}

/** The local calendar day as YYYY-MM-DD, never the UTC one. */
export function dayKey(time: number | Date = Date.now()): string {
  const t = new Date(time);
  return `${t.getFullYear()}-${String(t.getMonth() + 1).padStart(2, '0')}-${String(t.getDate()).padStart(2, '0')}`;
}

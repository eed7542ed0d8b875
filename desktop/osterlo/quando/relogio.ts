/** Hours of the clock, as both languages' phrases give them. */

/** "HH:MM", or "" when the words leave open whether morning or evening is meant. */
export type Hora = string;
export function hhmm(hora: number, minutos = 0): Hora {
  const [h, m] = minutos === 60 ? [hora + 1, 0] : [hora, minutos];
  return `${String(h).padStart(2, '0')}:${String(m).padStart(2, '0')}`;
}
/** Nobody's day begins so early: "às 3", "at half five". */
export const daTarde = (hora: number): number => (hora >= 1 && hora <= 6 ? hora + 12 : hora);

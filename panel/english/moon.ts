/** The names of the Moon's phases. */
export const moon = {
  'Lua nova': 'New moon',
  Crescente: 'Waxing crescent',
  'Quarto crescente': 'First quarter',
  'Gibosa crescente': 'Waxing gibbous',
  'Lua cheia': 'Full moon',
  'Gibosa minguante': 'Waning gibbous',
  'Quarto minguante': 'Last quarter',
  Minguante: 'Waning crescent',
};

import { palavra } from '../palavras.ts';

export const HABITO_EN = palavra(
  'always|usually|normally|generally|typically|every (?:day|week|time|morning|night)|each (?:day|week)|i tend to|(?:whatever|everything) i can',
  'g',
);
/** Signs of a when; "ill" and "well" are also typed for "i'll" and "we'll". */
export const QUANDO_EN = palavra("will|i'?ll|we'?ll|gonna|going to|tomorrow|tmrw|today|tonight|now|later|soon|next|let me|lemme|on it", '');

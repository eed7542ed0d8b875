import { palavra } from '../palavras.ts';

export const HABITO_EN = palavra(
  'always|usually|normally|generally|typically|every (?:day|week|time|morning|night)|each (?:day|week)|i tend to|(?:whatever|everything) i can',
  'g',
);
/** Signs of a when; "ill" and "well" are also typed for "i'll" and "we'll". */
export const QUANDO_EN = palavra("will|i'?ll|we'?ll|gonna|going to|tomorrow|tmrw|today|tonight|now|later|soon|next|let me|lemme|on it", '');
/** "he told me hes gonna buy the tickets", with nothing that the person says of themselves. */
export const DE_OUTRO_EN = palavra("(?:(?!i|we|im)\\p{L}+'?s|(?:you|they)(?:'?re| are)|\\p{L}+ is) (?:gonna|going to)", '');
export const EU_EN = palavra("i|i'?ll|im|i'm|ima|we|we'?ll|we're|let me|lemme", '');
/** "if i can ill stop by", "i'll see what i can do", "we'll figure it out" */
export const EM_DUVIDA_EN =
  /^if i (?:can|could|get a chance|get the chance)(?!\p{L})|(?<!\p{L})see what (?:i|we) can do(?!\p{L})|(?<!\p{L})we'?ll figure (?:it|something) out(?!\p{L})/u;
/** "i was gonna call you but fell asleep" */
export const IA_EN = palavra('(?:i was|we were) (?:gonna|going to)', '');
export const VOU_EN = palavra("i'?ll|we'?ll|i will|i'?m (?:gonna|going to)|let me", '');

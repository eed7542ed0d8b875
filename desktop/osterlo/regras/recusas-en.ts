import { palavra, palavras } from '../palavras.ts';

export const HABITO_EN = palavra(
  'always|usually|normally|generally|typically|every (?:day|week|time|morning|night)|each (?:day|week)|i tend to|(?:whatever|everything) i can',
  'g',
);
/** Signs of a when; "ill" and "well" are also typed for "i'll" and "we'll". */
export const QUANDO_EN = palavra("will|i'?ll|we'?ll|gonna|going to|tomorrow|tmrw|today|tonight|now|later|soon|next|let me|lemme|on it", '');
/** "yep will send it", "thanks will do": none of these is who does it; and "you will have it by Monday" is promised. */
const NINGUEM = palavras(`
  it that this these those you me us him her them and but so then or yes yeah yep yup ya aye ok okay k sure course perfect great brilliant lovely
  amazing cool nice fine good right alright deal thanks thank thx ta cheers sorry please no nope not np worries problem lol haha hey hi hello
  mate love babe hun man bro dude pal all guys \\p{L}+ly def defo prob just also still now later soon today tonight tomorrow tmrw \\p{L}+day
  first there here home done noted understood too well time week morning afternoon evening night`).join('|');
const FAZENDO = '(?:gonna|going to|(?!going|coming|nothing)\\p{L}{2,}ing)';
/** "he told me hes gonna buy the tickets", "camila will send it", with nothing that the person says of themselves. */
export const DE_OUTRO_EN = palavra(
  [
    `(?:he|she|they|mum|mom|dad)(?:'?s|'?re| is| are) ${FAZENDO}`,
    "(?:(?!i|we|im|it|that|this)\\p{L}+'?s|(?:you|they)(?:'?re| are)) (?:gonna|going to)",
    `\\p{L}+ is ${FAZENDO}`,
    `(?!(?:${NINGUEM}) )\\p{L}{2,} (?:will|are going to) (?:be \\p{L}+ing|(?!(?:be|go|arrive|do)(?!\\p{L}))\\p{L}+)`,
  ].join('|'),
  '',
);
/** Also "mum's bringing the cake, will get candles" and "me and Nate". */
export const EU_EN = palavra(
  "i|i'?ll|im|i'm|ima|we|we'?ll|we're|let me|lemme|me and|and me|(?<=[,.;!?&] |(?:but|so) )(?:will|gonna|going to)",
  '',
);
/** "We dont do gas fires mate, try Ken": what the other one could do. */
export const TENTA_EN = /^(?:[^,.]{1,20}, )?(?:i|we) (?:don'?t|can'?t|cannot|won'?t) .{2,80}[,.;!-] ?(?:just |maybe )?try(?! to)(?!\p{L})/u;
/** "if we play that song one more time ill throw myself off the stage" */
export const EXAGERO_EN = palavra(
  "if [^.!?]{3,60} (?:one more time|again) (?:i'?ll|i will|i'?m gonna)|(?:throw|fling) myself|kill (?:myself|him|her|them|you)",
  '',
);
/** "I won't be able to make it tomorrow", "yeah go ahead and send it" */
export const NAO_PODE_EN = /(?<!\p{L})i (?:won'?t be able to|can'?t make it)(?!\p{L})|^(?:\S+ )?go ahead(?!\p{L})/u;
/** "I hate doing the tax return" */
export const SENTE_EN = /^i (?:really )?(?:hate|love|loathe|miss) \p{L}+ing(?!\p{L})/u;
/** "Min-jun, drop the numbers in the folder", said to one of the chat, but not "Sue, bought the milk" */
export const MANDA_EN =
  /^([\p{L}-]+), (?!will |can |got |have |need |did |put )(?!\p{L}+(?:ing|ed|ght) )\p{L}+ (?:the|your|it|them|me|us|him|her|an?|those|that) /u;
/** "taking an uber, dont worry": how somebody travels. */
export const VIAGEM_EN = /^(?:take|get|catch|grab) (?:an?|the) (?:uber|lyft|taxi|cab|bus|train|tube|metro|subway|tram)$/i;
/** "if i can ill stop by", "i'll see what i can do", "we'll figure it out" */
export const EM_DUVIDA_EN =
  /^if i (?:can|could|get a chance|get the chance)(?!\p{L})|(?<!\p{L})see what (?:i|we) can do(?!\p{L})|(?<!\p{L})we'?ll figure (?:it|something) out(?!\p{L})/u;
/** "i was gonna call you but fell asleep" */
export const IA_EN = palavra('(?:i was|we were) (?:gonna|going to)', '');
export const VOU_EN = palavra("i'?ll|we'?ll|i will|i'?m (?:gonna|going to)|let me", '');

/** "I've put your hose back in the shed", with nothing still to come; "I have choir at six" and "I've put it in my diary" aren't done */
export const JA_FEZ_EN = palavra(
  "(?:i'?ve|i have|we'?ve|we have) (?:just |already |now )?(?!noted|(?:put|added|written) .*(?:diary|calendar|list|down))(?:\\p{L}{2,}ed|put|sent|done|made|paid|bought|brought|taken|given|told|found|left|written)",
  '',
);
export const AINDA_VEM_EN = palavra("(?:i|we|you)'?ll|will|gonna|going to|let me|lemme|\\p{L}{2,}ing", '');
/** "I can help you move if you want, just say": an offer waits for its answer. */
export const OFERTA_EN = /^(?:\S+ ){0,3}(?:i|we) (?:can|could) .*(?:if (?:you|u) (?:want|like|need|fancy)|just say|just ask)(?!\p{L})/u;
/** "could you send me your details so we can set you up": the other one is asked. */
export const PEDE_EN = /^(?:\S+ ){0,3}(?:can|could|would|will) (?:you|u) /u;
export const PRA_PODER_EN = /\sso (?:that )?(?:i|we) can .*/u;

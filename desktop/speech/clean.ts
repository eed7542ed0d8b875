/** What the speech model writes for silence and noise; everything else is the person's. */
const BRACKETED = /\[[^\]\n]{1,60}\]/g;
const SOUND = /\((?:m[úu]sica|risos?|aplausos|sil[êe]ncio|inaud[íi]vel|ru[íi]do)(?!\p{L})[^)\n]{0,40}\)/giu;
/** Credit lines of volunteer subtitles, which the model learned by heart. */
const CREDITS = /^.*(?:legendas pela comunidade|amara\.org).*$/gim;

export const cleanTranscript = (text: unknown): string =>
  (text ? String(text) : '')
    .replace(BRACKETED, ' ')
    .replace(SOUND, ' ')
    .replace(CREDITS, ' ')
    .split(/\r?\n/)
    .map((line) => line.replace(/\s+/g, ' ').trim())
    .filter(Boolean)
    .join('\n');

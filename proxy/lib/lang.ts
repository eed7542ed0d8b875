type Lang = 'pt' | 'en';

export const langOf = (value: unknown): Lang => (value === 'en' ? 'en' : 'pt');

const ENGLISH = `

APP LANGUAGE: English. The user uses the app in English: write every field the user reads (task text, reason, note, steps) in natural English, even when parts of the input are in another language. Keep names of people, companies and products exactly as written.`;

/** What a prompt ends with, so that the answer is in the language of the app. */
export const languageLine = (lang: Lang) => (lang === 'en' ? ENGLISH : '');

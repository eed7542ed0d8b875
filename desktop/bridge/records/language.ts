/** The two languages of the program. */
export type Lang = 'pt' | 'en';

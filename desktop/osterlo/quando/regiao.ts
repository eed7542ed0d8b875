/** Where people write the month first: "12/10" is the tenth of December in New York, and the twelfth of October in London. */
import { palavras } from '../palavras.ts';

const MES_PRIMEIRO = palavras('US CA PH');
const ZONAS = new RegExp(
  `^(?:UTC|US/.+|Canada/.+|Asia/Manila|Pacific/Honolulu|America/(?:${palavras(`
    New_York Detroit Chicago Denver Boise Phoenix Los_Angeles Anchorage Juneau Louisville Indianapolis Indiana/.+ Kentucky/.+ North_Dakota/.+
    St_Johns Halifax Moncton Toronto Winnipeg Regina Edmonton Vancouver Whitehorse`).join('|')}))$`,
);
const regiaoDe = (locale = ''): string | undefined => /[-_]([A-Z]{2})(?![A-Za-z])/.exec(locale)?.[1];

/** By the region of a locale; one that names none, "en", leaves it to the time zone. */
export function escreveMesPrimeiro(locale: string, zona: string): boolean {
  const regiao = regiaoDe(locale);
  return regiao ? MES_PRIMEIRO.includes(regiao) : ZONAS.test(zona);
}

let escolhida: string | undefined;
/** From here on dates are read as in that locale; without one, as this computer writes them. */
export const usarRegiao = (locale?: string): void => {
  escolhida = locale;
};
export function mesPrimeiro(): boolean {
  const { locale, timeZone } = Intl.DateTimeFormat().resolvedOptions();
  const { LC_ALL, LC_TIME } = process.env; // Linux may have English words and German dates
  return escreveMesPrimeiro([escolhida, LC_ALL, LC_TIME].find(regiaoDe) ?? locale, timeZone);
}

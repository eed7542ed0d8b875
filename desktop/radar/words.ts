/** The words that the models of this computer know: the reading rules mend typing slips by them. */
import type { Log } from '../app/app.ts';
import type { Lang } from '../bridge/records/language.ts';
import { errorText } from '../files/error-text.ts';
import { usarDicionario, usarVerbos } from '../osterlo/index.ts';
import { ARQUIVOS, lerJson } from '../osterlo/leitor.ts';

/** A list that can't be read is done without. */
export function teachModelWords(folder: (lang: Lang) => string, log: Log) {
  try {
    usarVerbos(lerJson(folder('pt'), ARQUIVOS.verbos));
  } catch (error) {
    log('osterlo verbos indisponível', { erro: errorText(error, 120) });
  }
  for (const lingua of ['pt', 'en'] as const) {
    try {
      const verbs: Record<string, unknown> = lerJson(folder(lingua), ARQUIVOS.verbos);
      const vocabulary = Object.keys(lerJson(folder(lingua), ARQUIVOS.tokenizador).model.vocab).filter((word) => /^\p{L}+$/u.test(word));
      usarDicionario(lingua, [...vocabulary, ...Object.keys(verbs), ...Object.values(verbs).filter((verb) => typeof verb === 'string')]);
    } catch (error) {
      log('osterlo dicionario indisponível', { lingua, erro: errorText(error, 120) });
    }
  }
}

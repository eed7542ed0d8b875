/** "I'll strip the beds and after lunch I'll take the bins out": the model marks two deeds, so each is read on its own. */
import { conjunto, DEPOIS, escapar, letras, palavra, semAcento, separar } from '../palavras.ts';
import { type PartReading, textoDe } from './leitura.ts';

/** What may part two deeds. */
const LIGA = new RegExp(`[,;]\\s+(?:(?:and|e|then|aí)\\s+)?|\\s+(?:and then|and|n|&|then|thn|e|aí|depois)${DEPOIS}\\s*`, 'giu');
/** How the first one was promised; the second is promised alike. */
const PROMETE = palavra(
  "i['’]?ll|il|i will|we['’]ll|we will|i['’]?m (?:going to|gonna)|gonna|gna|going to|let me|lemme|i can|wil|will|vou|vo|vamos|posso|consigo",
);
/** To tell how it went is no deed of its own. */
const SO_AVISA = palavra(
  '(?:let|tell|update|text|ping) (?:you|u)|(?:get|come|revert) back|te (?:aviso|falo|digo|retorno|conto)|(?:aviso|falo|retorno)(?: (?:aqui|voce|vc))?',
  '',
);
const APONTA = conjunto('it them that this these those you u me up out off down back ele ela isso te voce vc');

export function porAcao(lida: PartReading, frase: string): string[] {
  const feitos: { de: number; acao: string; ini: number }[] = [];
  let desde = 0;
  for (const acao of (lida.partes?.acao ?? []).map(textoDe)) {
    const ini = desde + frase.slice(desde).search(palavra(escapar(acao), '')); // no "get" in "Target"
    if (ini < desde) continue;
    const liga = feitos.length ? [...frase.slice(desde, ini).matchAll(LIGA)].at(-1) : undefined;
    if (!feitos.length) feitos.push({ de: 0, acao, ini });
    else if (liga) feitos.push({ de: desde + liga.index + liga[0].length, acao, ini });
    desde = ini + acao.length;
  }
  const promete = PROMETE.exec(frase)?.[0] ?? '';
  const coisas = (lida.partes?.objeto ?? []).map(textoDe).filter((coisa) => frase.includes(coisa));
  const partes = feitos.map(({ de, acao, ini }, n) => {
    const ate = feitos[n + 1]?.de ?? frase.length;
    const texto = frase.slice(de, ate).replace(LIGA_NO_FIM, '');
    const ditas = separar(frase.slice(ini + acao.length, ate).replace(LIGA_NO_FIM, '')).filter((w) => !APONTA.has(letras(w)));
    const antes = coisas.filter((coisa) => frase.indexOf(coisa) < de);
    const doVerboAntes = antes.find((coisa) => frase.indexOf(coisa) > feitos[n - 1]!.ini) ?? antes.at(-1);
    const deAntes = coisas.some((coisa) => texto.includes(coisa)) ? undefined : doVerboAntes;
    const quando = (lida.partes?.prazo ?? []).map(textoDe).some((prazo) => texto.includes(prazo));
    const inteira = (ditas.length > 0 || (deAntes !== undefined && quando)) && !(n && SO_AVISA.test(semAcento(texto)));
    const igual = n > 0 && promete && !PROMETE.test(texto) && (lida.lingua === 'en' ? !/ing?$/i.test(acao) : /r$/i.test(acao));
    return {
      texto: (igual ? `${promete} ` : '') + (deAntes && (!ditas.length || ELE.test(texto)) ? comCoisa(texto, acao, deAntes) : texto),
      inteira,
    };
  });
  return partes.length > 1 && partes.every(({ inteira }) => inteira) ? partes.map(({ texto }) => texto) : [];
}
/** "quinta busco", after "terça levo o carro" → "quinta busco o carro" */
const comCoisa = (texto: string, acao: string, coisa: string): string =>
  ELE.test(texto) ? texto.replace(ELE, coisa) : texto.replace(acao, `${acao} ${coisa}`);
const ELE = palavra('it|them|ele|ela|eles|elas');
const LIGA_NO_FIM = new RegExp(`(?:${LIGA.source})$`, 'iu');

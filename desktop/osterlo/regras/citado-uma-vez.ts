/** Two tasks of one message don't quote the same request: it stays with the one whose words speak of it. */
import { soAponta } from './coisa-de-antes.ts';
import { comoDisse } from './como-disse.ts';
import { radicais, temRaiz } from './conversa.ts';
import type { PartReading } from './leitura.ts';
import { dentroDe, semPrazo } from './listas.ts';

export function citadoUmaVez<T extends PartReading & { frase: string }>(lidas: readonly T[]): T[] {
  const ditas = lidas.map((lida) => {
    const { texto, prazo } = semPrazo(lida.tarefa);
    const [disse = '', pediram] = texto.split(' — ');
    const precisa = soAponta(disse) || radicais(disse).some((raiz) => temRaiz(radicais(pediram ?? ''), raiz));
    return { lida, prazo, pediram: pediram ?? texto, ...(pediram ? { disse, precisa } : { disse: '', precisa: false }) };
  });
  for (const [i, esta] of ditas.entries()) {
    const antes = ditas
      .slice(0, i)
      .find((outra) => SO_VERBO.test(outra.disse) && SO_VERBO.test(esta.disse) && outra.pediram === esta.pediram);
    if (!antes) continue;
    antes.disse += ` ${esta.lida.lingua === 'en' ? 'and' : 'e'} ${esta.disse.toLowerCase()}`; // "compro agora e levo aí"
    antes.prazo ||= esta.prazo;
    ditas.splice(i, 1);
    break;
  }
  return ditas.flatMap((esta) => {
    const outras = ditas.filter((outra) => outra !== esta && outra.pediram === esta.pediram);
    if (!esta.disse) {
      if (!outras.some(({ precisa }) => precisa)) return [esta.lida];
      const { texto, prazo } = comoDisse(esta.lida.frase, dentroDe(esta.prazo));
      return esta.lida.doProprio ? [{ ...esta.lida, tarefa: texto + prazo }] : []; // "pro juiz eu ligo" is a deed of its own
    }
    const soDela = !esta.precisa && outras.some((outra) => !outra.disse || outra.precisa || ditas.indexOf(outra) < ditas.indexOf(esta));
    if (soDela) return [{ ...esta.lida, tarefa: esta.disse + esta.prazo }];
    const prazo = esta.prazo || (outras.find(({ disse, lida }) => !disse && !lida.doProprio)?.prazo ?? '');
    return [{ ...esta.lida, tarefa: `${esta.disse} — ${esta.pediram}${prazo}` }];
  });
}
const SO_VERBO = /^\S+$/;

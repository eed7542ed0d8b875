/** Two tasks of one message don't quote the same request: it stays with the one whose words speak of it. */
import { soAponta } from './coisa-de-antes.ts';
import { comoDisse } from './como-disse.ts';
import { radicais, temRaiz } from './conversa.ts';
import type { PartReading } from './leitura.ts';
import { dentroDe, semPrazo } from './listas.ts';

interface Dita {
  lida: PartReading;
  disse: string; // "Get there early"
  pediram: string; // "Sue: the fence is loose"
  prazo: string;
  precisa: boolean; // its words speak of the request
}

export function citadoUmaVez<T extends PartReading & { frase: string }>(lidas: readonly T[]): T[] {
  const ditas = lidas.map((lida): Dita & { lida: T } => {
    const { texto, prazo } = semPrazo(lida.tarefa);
    const [disse = '', pediram] = texto.split(' — ');
    const precisa = soAponta(disse) || radicais(disse).some((raiz) => temRaiz(radicais(pediram ?? ''), raiz));
    return { lida, prazo, pediram: pediram ?? texto, ...(pediram ? { disse, precisa } : { disse: '', precisa: false }) };
  });
  const juntas = (uma: Dita) => (outra: Dita) =>
    uma !== outra && SO_VERBO.test(uma.disse) && SO_VERBO.test(outra.disse) && uma.pediram === outra.pediram;
  const primeira = ditas.find((esta) => ditas.some(juntas(esta)));
  if (primeira) {
    const [outra] = ditas.splice(ditas.findIndex(juntas(primeira)), 1);
    primeira.disse += ` ${primeira.lida.lingua === 'en' ? 'and' : 'e'} ${outra!.disse.toLowerCase()}`; // "compro agora e levo aí"
    primeira.prazo ||= outra!.prazo;
  }
  return ditas.flatMap((esta) => {
    const outras = ditas.filter((outra) => outra !== esta && outra.pediram === esta.pediram);
    if (!esta.disse) {
      if (!outras.some(({ precisa }) => precisa)) return [esta.lida];
      const tarefa = comoDisse(esta.lida.frase, dentroDe(esta.prazo)) + esta.prazo;
      return esta.lida.doProprio ? [{ ...esta.lida, tarefa }] : []; // "pro juiz eu ligo" is a deed of its own
    }
    const soDela = !esta.precisa && outras.some((outra) => !outra.disse || outra.precisa || ditas.indexOf(outra) < ditas.indexOf(esta));
    if (soDela) return [{ ...esta.lida, tarefa: esta.disse + esta.prazo }];
    const prazo = esta.prazo || (outras.find(({ disse, lida }) => !disse && !lida.doProprio)?.prazo ?? '');
    return [{ ...esta.lida, tarefa: `${esta.disse} — ${esta.pediram}${prazo}` }];
  });
}
const SO_VERBO = /^\S+$/;

/** "passo na padaria buscar o bolo": the place is on the way, the errand is the task. Portuguese only. */
import { maiuscula, semAcento } from '../palavras.ts';
import { restoDaFrase } from './frase.ts';
import type { ModelReading } from './leitura.ts';
import { dentroDe, semPrazo } from './listas.ts';
import { dicionario, ehInfinitivo } from './vocabulario.ts';

const VERBO_DO_LUGAR =
  /(?<!\p{L})(?:passar|passo|passa|ir|vou|vamos|dar\s+uma\s+passada)\s+(n[oa]s?|pel[oa]s?|em)\s+((?:[^\s,.;!?]+\s+){1,3}?)(\p{L}*[aei]r)(?!\p{L})/iu;

/** "Ir na padaria" from "vou na padaria buscar o bolo" → "Buscar o bolo na padaria" */
export function verboDepoisDoLugar<T extends ModelReading | undefined>(lida: T, mensagem: string): T {
  if (!lida?.promessa || lida.lingua === 'en' || !/^(?:passar|ir)(?!\S)/.test(semAcento(lida.tarefa))) return lida;
  const [, em = '', lugar = '', ida = ''] = VERBO_DO_LUGAR.exec(mensagem) ?? [];
  const verbo = semAcento(ida);
  const conhecido = ehInfinitivo(verbo) || dicionario('pt')?.has(ida.toLowerCase()) || dicionario('pt')?.has(verbo);
  if (!verbo || !conhecido || verbo === 'passar' || verbo === 'ir') return lida;
  const { prazo } = semPrazo(lida.tarefa);
  const coisa = restoDaFrase(mensagem, verbo, dentroDe(prazo));
  if (!coisa.length) return lida;
  return { ...lida, tarefa: [maiuscula(verbo), ...coisa, em, lugar.trim()].join(' ') + prazo, verboDoLugar: true };
}

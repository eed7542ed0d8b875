/** A proof of brain dumps: each dump with what it should give, as if today were Wednesday 30 September 2026. */
import { readFileSync } from 'node:fs';
import { semAcento } from '../../desktop/osterlo/palavras.ts';

export const DIA_DE_REFERENCIA = () => new Date(2026, 8, 30);

/** Words that must all stand in one task's text: folded, without hyphens. */
export type KeyList = string[];
export interface DumpProofCase {
  id: string;
  jeito: string;
  texto: string;
  hoje: KeyList[];
  guardar: { chave: KeyList; por: 'outra' | 'data'; due?: string }[];
  qualquer: KeyList[]; // reasonable people disagree where these belong
  nada: KeyList[]; // must not become a task
  tempo: { chave: KeyList; min: number }[];
  hora: { chave: KeyList; before: string }[]; // by when today, "HH:MM"
  quando: Quando[];
}
/** A day or an hour that the writer names: it must stay with its thing. */
export interface Quando {
  chave: KeyList;
  palavras: string; // as written
  dia: string; // "YYYY-MM-DD", or "" for today
  hora: string; // "HH:MM", or ""
}

export const dobrar = (texto: string) => semAcento(texto).replaceAll('-', '');

/**
 * A case is a head `@ id jeito`, the dump's own lines, and lines of what is expected:
 * `= hoje luz; nota+fiscal`, `= outra planilha`, `= data dentista 2026-10-02`, `= qualquer …`, `= nada …`, `= tempo relatorio 60`, `= hora luz 15:00`,
 * `= quando dentista | amanhã às 9 | 2026-10-01 | 09:00` with a "-" for no day or hour.
 */
export function lerDespejos(arquivo: string): DumpProofCase[] {
  if (arquivo.endsWith('.jsonl')) return lerDespejosEmIngles(arquivo);
  const [, ...casos] = `\n${readFileSync(arquivo, 'utf8')}`.split('\n@ ');
  return casos.map((caso) => {
    const [cabeca = '', ...linhas] = caso.trimEnd().split('\n');
    const esperado = (tipo: string) =>
      linhas
        .filter((linha) => linha.startsWith(`= ${tipo} `))
        .flatMap((linha) => linha.slice(tipo.length + 3).split(';'))
        .map((entrada) => entrada.trim());
    const chave = (entrada: string) => entrada.split('+');
    const comValor = (entrada: string) => {
      const corte = entrada.lastIndexOf(' ');
      return { chave: chave(entrada.slice(0, corte)), valor: entrada.slice(corte + 1) };
    };
    const [id = ''] = cabeca.split(' ');
    return {
      id,
      jeito: cabeca.slice(id.length + 1),
      texto: linhas.filter((linha) => !linha.startsWith('= ')).join('\n'),
      hoje: esperado('hoje').map(chave),
      guardar: [
        ...esperado('outra').map((entrada) => ({ chave: chave(entrada), por: 'outra' as const })),
        ...esperado('data').map((entrada) => {
          const { chave, valor } = comValor(entrada);
          return { chave, por: 'data' as const, due: valor };
        }),
      ],
      qualquer: esperado('qualquer').map(chave),
      nada: esperado('nada').map(chave),
      tempo: esperado('tempo').map((entrada) => {
        const { chave, valor } = comValor(entrada);
        return { chave, min: Number(valor) };
      }),
      hora: esperado('hora').map((entrada) => {
        const { chave, valor } = comValor(entrada);
        return { chave, before: valor };
      }),
      quando: esperado('quando').map((entrada) => {
        const [coisa = '', palavras = '', dia = '-', hora = '-'] = entrada.split('|').map((campo) => campo.trim());
        return { chave: chave(coisa), palavras, dia: dia === '-' ? '' : dia, hora: hora === '-' ? '' : hora };
      }),
    };
  });
}

/** An English exam marks the tasks in the dump itself; the longest word of each is its key. */
function lerDespejosEmIngles(arquivo: string): DumpProofCase[] {
  const linhas = readFileSync(arquivo, 'utf8').split('\n').filter(Boolean);
  return linhas.map((linha, i) => {
    const { text, items, style } = JSON.parse(linha);
    const chaves = (tipo: string): KeyList[] =>
      items
        .filter(({ type }: any) => type === tipo)
        .map(({ t }: any) => [
          dobrar(t)
            .split(/[^a-z0-9']+/)
            .sort((a, b) => b.length - a.length)[0]!,
        ]);
    return {
      id: `en-${i + 1}`,
      jeito: style,
      texto: text,
      hoje: chaves('today'),
      guardar: [
        ...chaves('other').map((chave) => ({ chave, por: 'outra' as const })),
        ...chaves('date').map((chave) => ({ chave, por: 'data' as const })),
      ],
      qualquer: [],
      nada: [],
      tempo: [],
      hora: [],
      quando: [],
    };
  });
}

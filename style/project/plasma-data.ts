/*
 * Holds plain data without behaviour: starting tasks, shorter entries for further ones, and
 * palettes that map one-letter keys to hex colours. The extras lack id, urg and done, so code that
 * turns one into a Task has to supply those three.
 */
import type { Palette } from './mascot/palettes.ts';

export interface Task {
  id: string;
  text: string;
  tag: string;
  tint: string;
  urg: 'charged' | 'stirring';
  box: string;
  done: boolean;
}

/**
 * The readonly guards the array, not the objects in it: setting done on an entry would change the
 * shared seed, so copy a task before changing it.
 */
export const SEED_TASKS: readonly Task[] = [
  {
    id: 't-projeto',
    text: 'Terminar o projeto da semana',
    tag: 'Projeto',
    tint: '#e8b24e',
    urg: 'charged',
    box: 'manhã · 120min',
    done: false,
  },
  {
    id: 't0',
    text: 'Conferir as inscrições abertas',
    tag: 'Inscrições',
    tint: '#b48be0',
    urg: 'stirring',
    box: 'manhã · 30min',
    done: false,
  },
  { id: 't1', text: 'Responder e-mails da semana', tag: 'Admin', tint: '#7fb8e0', urg: 'stirring', box: 'tarde · 20min', done: false },
  {
    id: 't2',
    text: 'Revisar orçamento do trimestre',
    tag: 'Financeiro',
    tint: '#89d4a0',
    urg: 'charged',
    box: 'tarde · 45min',
    done: false,
  },
  { id: 't3', text: 'Caminhada + alongar', tag: 'Corpo', tint: '#ff9db0', urg: 'stirring', box: 'noite · 25min', done: false },
];

export const EXTRA = [
  { text: 'Organizar a mesa', tag: 'Casa', tint: '#c9a0ff', box: 'rápido · 10min' },
  { text: 'Beber água', tag: 'Corpo', tint: '#ff9db0', box: 'agora · 2min' },
  { text: 'Anotar 3 ideias', tag: 'Criativo', tint: '#f5c451', box: 'livre · 15min' },
  { text: 'Ligar pra família', tag: 'Pessoal', tint: '#89d4a0', box: 'noite · 20min' },
];

export const FACE_PAL_GOLD: Palette = { k: '#2a1e00', K: '#4a3510', w: '#ffffff' };
export const FACE_PAL_PLASMA: Palette = { k: '#06122a', K: '#123a6b', w: '#eafcff' };
/**
 * The spreads merge into one flat object, where a later row would win over an earlier one with the
 * same key. Case matters: q and Q are two colours.
 */
export const PAL_PLASMA: Palette = {
  ...{ q: '#ffffff', Q: '#eafcff', h: '#a6f6ff', H: '#5fe0ff', o: '#38b6ff', n: '#4f8bff', m: '#7a4fff' },
  ...{ s: '#9a37ff', t: '#c026d3', S: '#7e1e9c', T: '#3b0d5c', v: '#ff5ff5' },
  ...{ E: '#c9fbff', e: '#7fe8ff', c: '#38c6ff', C: '#2a6fdb', x: '#6a3fd6', X: '#3a1d6e' },
  ...{ A: '#ff9df6', a: '#c04fe0' },
};

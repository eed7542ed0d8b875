/** The English batches that models are trained on, and the exams that they must never hold a sentence of. */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { APP_DIR } from '../../desktop/files/paths.ts';

export const LOTES = join(APP_DIR, 'ml', 'ingles', 'lotes');
export const PROVAS = join(APP_DIR, 'ml', 'ingles', 'provas');

export const batchesIn = (folder: string): string[] =>
  existsSync(folder)
    ? readdirSync(folder)
        .filter((name) => name.endsWith('.jsonl'))
        .sort()
        .map((name) => join(folder, name))
    : [];
export const linesOf = (file: string): string[] => readFileSync(file, 'utf8').split(/\r?\n/);
export const isBlank = (line: string) => line.trim() === '';

/** What two spellings of one sentence have in common. */
export const sentenceKey = (text: unknown): string =>
  String(text ?? '')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
export const wordCount = (key: string) => key.split(' ').length;

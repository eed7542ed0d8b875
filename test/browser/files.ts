/** What a test's page is given for an address. */
import { readFileSync } from 'node:fs';
import { extname } from 'node:path';

const TYPES: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.woff2': 'font/woff2',
  '.png': 'image/png',
  '.webp': 'image/webp',
};

/** Null when there is no such file. */
export function fileAnswer(file: string) {
  try {
    return { body: readFileSync(file), contentType: TYPES[extname(file)] };
  } catch {
    return null;
  }
}
export const MISSING = { status: 404 };

/** Hands out the files of one folder, and nothing beside it. */
import { readFileSync, statSync } from 'node:fs';
import type { ServerResponse } from 'node:http';
import { extname, join, sep } from 'node:path';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};

export function serveFile(folder: string, path: string, res: ServerResponse): void {
  const file = fileAt(folder, path);
  if (!file) {
    res.writeHead(404, { 'Content-Type': 'text/plain; charset=utf-8' }).end('not found');
    return;
  }
  res.writeHead(200, { 'Content-Type': TYPES[extname(file)] ?? 'application/octet-stream' }).end(readFileSync(file));
}

/** "/en/" is its index, and a page is also found without its extension. */
function fileAt(folder: string, path: string): string | undefined {
  try {
    const asked = join(folder, decodeURIComponent(path));
    if (!`${asked}${sep}`.startsWith(`${join(folder)}${sep}`)) return undefined;
    return [asked, join(asked, 'index.html'), `${asked}.html`].find((file) => statSync(file, { throwIfNoEntry: false })?.isFile());
  } catch {
    return undefined; // no file can have such a name
  }
}

/** What a host answers when the page asks for one of its files. */
import { readFileSync } from 'node:fs';
import { extname, resolve, sep } from 'node:path';

interface PageFile {
  status: number;
  headers: Record<string, string>;
  body: Buffer;
}

/** `record` is made only for a page, so that each load has a fresh one. */
export function pageFile(root: string, path: string, record: () => unknown): PageFile {
  const folder = resolve(root);
  const type = extname(path);
  try {
    const file = resolve(folder, `.${decodeURIComponent(path)}`);
    if (!file.startsWith(folder + sep)) return nothing(403);
    const body = readFileSync(file);
    const headers = {
      'content-type': TYPES[type] ?? 'application/octet-stream',
      'cache-control': 'no-store',
      'x-content-type-options': 'nosniff',
    };
    if (type !== '.html') return { status: 200, headers, body };
    return { status: 200, headers: { ...headers, 'content-security-policy': POLICY }, body: withRecord(body.toString(), record()) };
  } catch {
    return nothing(404);
  }
}

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
  '.mp4': 'video/mp4',
  '.wasm': 'application/wasm',
  '.wav': 'audio/wav',
};
/** The page talks to nobody but its own host. */
const POLICY = [
  "default-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data: blob:",
  "media-src 'self' data: blob:",
  "worker-src 'self' blob:",
  "form-action 'none'",
  "base-uri 'none'",
].join('; ');

const nothing = (status: number): PageFile => ({ status, headers: {}, body: Buffer.alloc(0) });

/** Before all else in the page: its data, then the script that turns it into the page's globals. */
function withRecord(html: string, record: unknown): Buffer {
  const json = JSON.stringify(record ?? null).replace(/</g, '\\u003c');
  const first = `<script type="application/json" id="record">${json}</script><script src="shell-page.js"></script>`;
  return Buffer.from(html.replace(/<head[^>]*>/i, (head) => head + first));
}

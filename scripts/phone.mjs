// Shows the phone's page in a browser: `npm run phone`, then open the address that it prints. The day lasts in that browser.
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { extname, join, normalize } from 'node:path';
import { build } from 'esbuild';

const TYPES = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.woff2': 'font/woff2',
  '.png': 'image/png',
  '.webp': 'image/webp',
};
const { outputFiles } = await build({ entryPoints: ['mobile/stand-in/page.ts'], bundle: true, write: false, format: 'iife' });
const standIn = outputFiles[0].text;

const server = createServer((request, answer) => {
  const path = normalize(decodeURIComponent(new URL(request.url, 'http://localhost').pathname));
  try {
    if (path === '/stand-in.js') return answer.writeHead(200, { 'Content-Type': 'text/javascript' }).end(standIn);
    const file = path === '/' ? '/index.html' : path;
    const body = readFileSync(join('mobile/www', file));
    // The script goes in as the body's first element, so it runs before any script further down in
    // the body.
    const shown = file === '/index.html' ? body.toString().replace('<body>', '<body>\n  <script src="stand-in.js"></script>') : body;
    answer.writeHead(200, { 'Content-Type': TYPES[extname(file)] ?? 'application/octet-stream' }).end(shown);
  } catch {
    answer.writeHead(404).end();
  }
});
server.listen(Number(process.env.PORT) || 4180, '127.0.0.1', () => console.log(`http://localhost:${server.address().port}/`));

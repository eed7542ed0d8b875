/** Shows the phone's page in a browser: `npm run phone`, then open the address that it prints. The day lasts in that browser. */
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { build } from 'esbuild';
import { serveFile } from '../proxy/static.ts';

const PORT = Number(process.env.PORT) || 4180;
const { outputFiles } = await build({ entryPoints: ['mobile/stand-in/page.ts'], bundle: true, write: false, format: 'iife' });
const standIn = outputFiles[0]!.text;
const page = readFileSync('mobile/www/index.html', 'utf8').replace('<body>', '<body>\n  <script src="stand-in.js"></script>');

createServer((request, answer) => {
  const { pathname } = new URL(request.url ?? '/', 'http://localhost');
  if (pathname === '/stand-in.js') answer.writeHead(200, { 'Content-Type': 'text/javascript; charset=utf-8' }).end(standIn);
  else if (pathname === '/' || pathname === '/index.html') answer.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' }).end(page);
  else serveFile('mobile/www', pathname, answer);
}).listen(PORT, '127.0.0.1', () => console.log(`http://localhost:${PORT}/`));

/** Shows the phone's page in a browser: `npm run phone`, then open the address that it prints. The day lasts in that browser. */
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { build } from 'esbuild';
import { serveFile } from '../proxy/static.ts';

const PORT = Number(process.env.PORT) || 4180;
const STAND_IN = 'mobile/stand-in';
const { outputFiles } = await build({
  entryPoints: [`${STAND_IN}/page.ts`, `${STAND_IN}/bar.ts`],
  outdir: '/',
  bundle: true,
  write: false,
  format: 'iife',
});
const own = new Map([
  ['/', readFileSync(`${STAND_IN}/bar.html`, 'utf8')],
  ['/phone.html', readFileSync('mobile/www/index.html', 'utf8').replace('<body>', '<body>\n  <script src="page.js"></script>')],
  ...outputFiles.map(({ path, text }): [string, string] => [path, text]),
]);

createServer((request, answer) => {
  const { pathname } = new URL(request.url ?? '/', 'http://localhost');
  const text = own.get(pathname);
  if (text === undefined) return serveFile('mobile/www', pathname, answer);
  answer.writeHead(200, { 'Content-Type': `text/${pathname.endsWith('.js') ? 'javascript' : 'html'}; charset=utf-8` }).end(text);
}).listen(PORT, '127.0.0.1', () => console.log(`http://localhost:${PORT}/`));

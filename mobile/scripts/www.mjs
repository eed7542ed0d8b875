// The phone's web folder: the desktop's page, started by the phone's own bridge.
import { cpSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';

const WWW = 'mobile/www';
/** The oldest Android System WebView that runs the page, and the language that its scripts are built for. */
export const WEBVIEW_MINIMO = 110;

/** What the shared modules import of the desktop → the phone's own, one instance a bundle. Anything else of Node.js fails the build. */
const SWAPS = {
  'node:fs': 'vfs',
  'node:path': 'path-mini',
  'node:crypto': 'crypto-mini',
  'paths.ts': 'paths-mobile',
  'diag.ts': 'diag-mobile',
};
export const phoneModules = {
  name: 'phone-modules',
  setup(build) {
    build.onResolve({ filter: /^node:|\/(paths|diag)\.ts$/ }, ({ path }) => {
      const own = SWAPS[basename(path)];
      return own && { path: resolve(`mobile/src/${own}.ts`) };
    });
  },
};
export const PHONE_DEFINES = { 'process.env': '{}', 'process.platform': '"android"' };

export const phoneBundle = (web) => ({
  ...web,
  define: { ...web.define, ...PHONE_DEFINES },
  plugins: [phoneModules],
  sourcemap: false,
  outdir: WWW,
  entryPoints: {
    'mobile-bridge': 'mobile/src/bridge.ts',
    radar: 'mobile/src/radar.ts',
    'mobile-texto': 'mobile/src/mobile-texto.ts',
    'release-notes': 'mobile/src/novidades.ts',
  },
});

const ONLY_DESKTOP = ['index.html', 'release-notes.js', 'shell-page.js'];

/** Once both the page and the phone's own scripts are built. */
export function assembleWww(page = 'dist/page', www = WWW) {
  const wanted = (file) => !ONLY_DESKTOP.includes(basename(file)) && !/\.(map|mp4|md)$/.test(file);
  cpSync(page, www, { recursive: true, filter: wanted });
  writeFileSync(join(www, 'index.html'), phonePage(readFileSync(join(page, 'index.html'), 'utf8')));
  writeFileSync(join(www, 'radar.html'), '<!doctype html>\n<meta charset="utf-8">\n<body><script src="radar.js"></script></body>\n');
}

/** The desktop's page without its scripts: the bridge loads them once there is a day to show. */
export function phonePage(page) {
  const scripts = [...page.matchAll(/<script src="(.+?)"><\/script>/g)].map(([, src]) => src);
  if (!scripts.includes('app.js')) throw new Error('the page has changed: its last script, app.js, was not found');
  scripts.splice(scripts.indexOf('i18n.js') + 1, 0, 'mobile-texto.js');
  const early = scripts.map((src) => `  <link rel="preload" href="${src}" as="script">\n`).join('');
  const guard = readFileSync('mobile/src/webview-velho.js', 'utf8').replaceAll('WEBVIEW_MINIMO', WEBVIEW_MINIMO);
  const html = page
    .replace(/\n[^\n]*<!--.*?-->/gs, '')
    .replace(/\n[^\n]*<script src=.*?<\/script>/g, '')
    .replace(
      /(<meta name="viewport" content=").*?"/,
      '$1width=device-width, initial-scale=1.0, maximum-scale=1.0, user-scalable=no, viewport-fit=cover"',
    )
    .replace('</head>', () => `${early}  <script>\n${guard}</script>\n</head>`)
    .replace(
      '</body>',
      () => `  <script>PEVANTO_SCRIPTS = ${JSON.stringify(scripts)}</script>\n  <script src="mobile-bridge.js"></script>\n</body>`,
    );
  if (/<link[^>]+https?:/.test(html)) throw new Error('the page asks another host for a file');
  return html;
}

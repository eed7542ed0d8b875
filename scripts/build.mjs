// Writes every bundle to dist/. A name as argument builds only that one: `npm run build -- page`.
import { cpSync, existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { parse } from 'node:path';
import { build } from 'esbuild';
import { assembleWww, phoneBundle, WEBVIEW_MINIMO } from '../mobile/scripts/www.mjs';
import { assembleSite, siteBundle } from '../site/build.mjs';
import { licences } from './licences.mjs';
import { makePetTextures } from './pet-textures/index.mjs';

const common = {
  bundle: true,
  metafile: true,
  sourcemap: true,
  logLevel: 'warning',
  outdir: 'dist',
  loader: { '.woff2': 'file', '.png': 'file' },
};
const node = { ...common, platform: 'node', target: 'node20', format: 'esm', packages: 'external', entryNames: '[name]' };
const web = {
  ...common,
  platform: 'browser',
  target: `chrome${WEBVIEW_MINIMO}`, // the phone runs the same page
  format: 'iife',
  jsx: 'automatic',
  minify: true,
  define: {
    'process.env.NODE_ENV': '"production"',
    PET_PHOTOS: String(existsSync('dist/pets/photos.key')), // made by scripts/pet-art
  },
};

/** The page's scripts, each a bundle of its own, so that the phone and the site can load single ones. */
const scripts = readdirSync('panel/entries').map((file) => [parse(file).name, `panel/entries/${file}`]);

/** Each bundle: what goes in, and how. One whose source isn't there yet is passed over. */
const bundles = {
  // in parts, so that the browser is on its way before the rest is read
  desktop: [{ ...node, entryPoints: ['desktop/start/start.ts', 'desktop/osterlo/worker.ts'], outdir: 'dist/desktop', splitting: true }],
  page: [
    {
      ...web,
      entryPoints: { ...Object.fromEntries(scripts), page: 'panel/styles/page.css', 'shell-page': 'desktop/shell/page.ts' },
      outdir: 'dist/page',
      assetNames: 'fonts/[name]',
    },
  ],
};

bundles.phone = [phoneBundle(web)];
bundles.site = [siteBundle(web)];

const studies = readdirSync('style/project').filter((file) => /^(app|mascote)[^/]*\.tsx?$/.test(file)); // one a page
bundles.style = [{ ...web, entryPoints: studies.map((file) => `style/project/${file}`), outdir: 'dist/style', assetNames: 'fonts/[name]' }];

/** The installed program brings only the model's runtime as a package; a clone that never ran in Electron has no updater. */
const external = ['electron', 'onnxruntime-node', ...(existsSync('electron/node_modules/electron-updater') ? [] : ['electron-updater'])];
const electron = { ...node, packages: 'bundle', external, outdir: 'electron/dist' };
bundles.electron = [
  {
    ...electron,
    entryPoints: ['electron/start.ts', 'desktop/osterlo/worker.ts'],
    banner: { js: "import { createRequire } from 'node:module'; const require = createRequire(import.meta.url);" }, // some packages ask for it
  },
  { ...electron, format: 'cjs', entryPoints: { preload: 'electron/preload.ts' }, outExtension: { '.js': '.cjs' } }, // a sandboxed page takes no module
];

const only = process.argv.slice(2);
const wanted = (name) => !only.length || only.includes(name);
if (wanted('page')) {
  const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
  if (!readFileSync('panel/release-notes.ts', 'utf8').includes(`'${version}':`))
    throw new Error(`missing panel/release-notes.ts entry for version ${version}`);
}
const jobs = [];
for (const [name, parts] of Object.entries(bundles)) {
  if (!wanted(name)) continue;
  rmSync(parts[0].outdir, { recursive: true, force: true });
  mkdirSync(parts[0].outdir, { recursive: true });
  for (const part of parts) {
    const entryPoints = Array.isArray(part.entryPoints)
      ? part.entryPoints.filter((file) => existsSync(file))
      : Object.fromEntries(Object.entries(part.entryPoints).filter(([, file]) => existsSync(file)));
    if (Object.keys(entryPoints).length) jobs.push(build({ ...part, entryPoints }));
  }
}
const built = await Promise.all(jobs);
if (wanted('page') || wanted('site')) await makePetTextures('dist/pets');
if (wanted('site')) await assembleSite('dist/pets');
if (wanted('page')) {
  for (const pet of ['pevanto3d', 'luna3d']) cpSync(`dist/pets/${pet}`, `dist/page/assets/${pet}`, { recursive: true });
  const isBuilt = (line) => !/<script src="(.+?)"/.test(line) || existsSync(`dist/page/${RegExp.$1}`);
  writeFileSync('dist/page/index.html', readFileSync('panel/index.html', 'utf8').split('\n').filter(isBuilt).join('\n'));
}
if (existsSync('mobile/www') && existsSync('dist/page/index.html')) assembleWww();

/** What others get from us carries the licences of what it holds. */
const texts = licences(built.flatMap(({ metafile }) => Object.keys(metafile.inputs)));
for (const [name, folder] of Object.entries({ electron: 'dist', phone: 'mobile/www', site: 'dist/site' }))
  if (wanted(name)) writeFileSync(`${folder}/licences.txt`, texts);

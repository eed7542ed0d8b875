// The finished site: ten pages, their scripts and style sheet, and the site's own copies of the live pets.
import { cpSync, existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join, parse } from 'node:path';
import { build } from 'esbuild';
import { drawings } from '../scripts/pet-textures/index.mjs';

const SITE = 'dist/site';
const ICONS = { 'icon.png': 64, 'touch-icon.png': 180 }; // in a browser's tab, on a phone's home screen
const SHARED = ['zalmir-gl', 'luna-gl', 'release-notes']; // with the desktop's page

export const siteBundle = (web) => ({
  ...web,
  sourcemap: false,
  outdir: SITE,
  assetNames: 'fonts/[name]',
  entryPoints: {
    tema: 'site/tema.css',
    ...Object.fromEntries(readdirSync('site/scripts').map((file) => [parse(file).name, `site/scripts/${file}`])),
    ...Object.fromEntries(SHARED.map((name) => [name, `panel/entries/${name}.ts`])),
  },
});

/** Once the scripts are built and the pets' textures are made. */
export async function assembleSite(pets) {
  const { outputFiles } = await build({
    entryPoints: ['site/pages.ts'],
    bundle: true,
    write: false,
    platform: 'node',
    format: 'esm',
  });
  const { pages, stillPet } = await import(`data:text/javascript;base64,${Buffer.from(outputFiles[0].contents).toString('base64')}`);
  for (const [file, html] of pages()) {
    mkdirSync(dirname(join(SITE, file)), { recursive: true });
    writeFileSync(join(SITE, file), html);
  }
  const live = (file) => !/\.(webp|mp4)$/.test(file); // the photo layers are the desktop's
  for (const pet of ['pevanto3d', 'luna3d']) cpSync(join(pets, pet), join(SITE, 'assets', pet), { recursive: true, filter: live });
  const draw = await drawings();
  const icon = readFileSync('build/icon.png', 'base64');
  for (const [file, size] of Object.entries(ICONS)) {
    const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><image width="${size}" height="${size}" href="data:image/png;base64,${icon}"/></svg>`;
    writeFileSync(join(SITE, file), draw(drawing).asPng());
  }
  cpSync('site/og.png', join(SITE, 'og.png')); // taken by scripts/og/render.ts
  if (existsSync(join(pets, 'pet.png'))) cpSync(join(pets, 'pet.png'), join(SITE, 'pet.png'));
  else writeFileSync(join(SITE, 'pet.png'), draw(stillPet).asPng()); // until scripts/pet-art has made the real one
}

/** The sprites as text to copy into the sprite engine's tables. */
import type { Rows } from './grid.ts';
import type { Palette } from './palettes.ts';
import type { MascotSprite } from './sprites.ts';

/**
 * key is the id of the pre element that holds the text, so it must be unique in the page; name
 * becomes the constant's name in the exported code.
 */
export interface Exported {
  key: string;
  name: string;
  head: string;
  pet: MascotSprite;
}

export function fmt({ label, size, face, facePos, pal, facePal, frames, faces }: MascotSprite, name: string): string {
  const colours = (set: Palette) => Object.entries(set).map(([key, colour]) => `${key}:"${colour}"`);
  // Each row and each closing bracket brings its own line break, which is why the template below
  // puts the closing brace right after the drawings.
  const drawing = ([key, rows]: [string, Rows]) => `    ${key}: [\n${rows.map((row) => `      "${row}",\n`).join('')}    ],\n`;
  const drawings = (set: Record<string, Rows>) => Object.entries(set).map(drawing).join('');
  return `// ${label} — ${size.w}×${size.h} px
// esquema compatível com pets.ts: pal + linhas de string + face overlay
const ${name} = {
  label: "${label}",
  size: { w:${size.w}, h:${size.h} },
  face: "${face}", facePos: { x:${facePos.x}, y:${facePos.y} },
  pal: { ${colours(pal).join(', ')} },
  facePal: { ${colours(facePal).join(', ')} },
  frames: {
${drawings(frames)}  },
  faces: {
${drawings(faces)}  },
};
`;
}

export function buildData(section: HTMLElement, sprites: readonly Exported[]): void {
  section.innerHTML = `
    <h2>Sprites como dados</h2>
    <p>Os dados seguem o esquema do <code>pets.ts</code>: <code>pal</code> liga cada caractere a uma cor, o corpo são linhas de texto e os
      rostos se encaixam em <code>facePos</code>. <code>frames.idle</code> é o mapa normal; <code>frames.wave</code> é o corpo com o
      bracinho levantado, para a dança.</p>
    <div class="pair">${sprites.map(({ key, head }) => `<div><h3>${head} <button data-copy="${key}">copiar</button></h3><pre tabindex="0" id="${key}"></pre></div>`).join('')}</div>`;
  // The pre elements are written empty above and filled here. They are looked up through the
  // document, so the section must already be attached to it.
  refreshData(sprites);
  for (const button of section.querySelectorAll<HTMLElement>('[data-copy]')) {
    button.onclick = async () => {
      // Read from the page at the time of the click, so the button copies the latest text after
      // refreshData without a new handler.
      const text = document.getElementById(button.dataset.copy!)!.textContent!;
      // Both outcomes become a label, so a refused copy shows on the button instead of rejecting.
      button.textContent = await navigator.clipboard.writeText(text).then(
        () => 'copiado ✓',
        () => 'não copiou',
      );
      setTimeout(() => (button.textContent = 'copiar'), 1400);
    };
  }
}

/**
 * Sets textContent, so quotes and angle brackets in the export appear as typed instead of being
 * read as markup.
 */
export function refreshData(sprites: readonly Exported[]): void {
  for (const { key, name, pet } of sprites) document.getElementById(key)!.textContent = fmt(pet, name);
}

/** Runs in Chromium: draws the layers with the live renderers' own shaders and hands them back as WebP. */
import { createZalmir, ZalmirGL } from '../../panel/pets/3d/zalmir-gl.ts';
import { ZALMIR3D } from '../../panel/pets/3d/zalmir3d.ts';
import { svgOf, ZALMIR_DRAWINGS } from './drawings.ts';
import { LAYER_MAIN, PARTS, zalmirLayers } from './zalmir-layers.ts';

declare global {
  /** Given by the script that opens the page. */
  function save(name: string, base64: string): Promise<void>;
  var photograph: (density: string) => Promise<void>;
  var portrait: () => Promise<void>;
}

const RADIUS = 0.293; // of the frame's width
const QUALITY = 0.92;
globalThis.ZALMIR3D = ZALMIR3D;

const canvasOf = (scale: number) => {
  const width = ZALMIR3D.width;
  const height = Math.round(width * ZALMIR3D.aspect);
  return Object.assign(document.createElement('canvas'), { width: Math.round(width * scale), height: Math.round(height * scale) });
};

async function keep(canvas: HTMLCanvasElement, name: string, type = 'image/webp') {
  const blob = await new Promise<Blob | null>((done) => canvas.toBlob(done, type, QUALITY));
  const reader = new FileReader();
  await new Promise((done) => {
    reader.onload = done;
    reader.readAsDataURL(blob!);
  });
  await save(name, String(reader.result).split(',')[1]!);
}

globalThis.photograph = async (density) => {
  const scale = Number.parseFloat(density);
  const canvas = canvasOf(scale);
  const renderer = createZalmir(canvas, undefined, LAYER_MAIN)!;
  await renderer.ready;
  for (const { name, part, state, slot = -1 } of zalmirLayers()) {
    renderer.draw({ ...state, radius: RADIUS }, { uPart: PARTS.indexOf(part), uSlot: slot });
    await keep(canvas, `pevanto3d/${name}.${density}.webp`);
  }
  for (const [name, drawing] of Object.entries(ZALMIR_DRAWINGS)) {
    const image = new Image();
    image.src = `data:image/svg+xml,${encodeURIComponent(svgOf(drawing, 1 / RADIUS, canvas.height / canvas.width / RADIUS))}`;
    await image.decode();
    const flat = canvasOf(scale);
    flat.getContext('2d')!.drawImage(image, 0, 0, flat.width, flat.height);
    await keep(flat, `pevanto3d/${name}.${density}.webp`);
  }
};

/** The still pet of the web site: glad, three lights on. */
globalThis.portrait = async () => {
  const canvas = canvasOf(6);
  const renderer = ZalmirGL.create(canvas)!;
  await renderer.ready;
  renderer.draw({ face: 'happy', lit: 3, radius: RADIUS });
  await keep(canvas, 'pet.png', 'image/png');
};

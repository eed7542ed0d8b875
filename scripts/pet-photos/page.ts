/** Runs in Chromium: draws the layers with the live renderers' own shaders and hands them back as WebP. */
import { createZalmir, ZalmirGL } from '../../panel/pets/3d/zalmir-gl.ts';
import { ZALMIR3D } from '../../panel/pets/3d/zalmir3d.ts';
import { createLuna } from '../../panel/pets/luna/luna-gl.ts';
import { LUNA3D } from '../../panel/pets/luna/luna3d.ts';
import { LUNA_LAYER_MAIN, lunaLayers } from './luna-layers.ts';
import { LAYER_MAIN, PARTS, zalmirLayers } from './zalmir-layers.ts';

/**
 * The names by which the two sides call each other: save is called from here, the other two from
 * the script outside, so a new name must be changed there too.
 */
declare global {
  /** Given by the script that opens the page. */
  function save(name: string, base64: string): Promise<void>;
  var photograph: (density: string) => Promise<void>;
  var portrait: () => Promise<void>;
}

const RADIUS = 0.293; // of the ringed pet's frame
/**
 * Counts for WebP only: PNG has no loss and ignores it.
 */
const QUALITY = 0.92;
globalThis.ZALMIR3D = ZALMIR3D;

/**
 * The height is rounded in page pixels before it is scaled, so that every density keeps the same
 * proportions. Width 100 with aspect 0.804 is 80 high, and 160 at scale 2, not 161.
 */
const canvasOf = (width: number, aspect: number, scale: number) =>
  Object.assign(document.createElement('canvas'), {
    width: Math.round(width * scale),
    height: Math.round(Math.round(width * aspect) * scale),
  });

async function keep(canvas: HTMLCanvasElement, name: string, type = 'image/webp') {
  // Called in the same turn as the draw before it. Put no await between them: a WebGL canvas that
  // doesn't preserve its buffer may be empty once the browser has shown it.
  const blob = await new Promise<Blob | null>((done) => canvas.toBlob(done, type, QUALITY));
  const reader = new FileReader();
  await new Promise((done) => {
    reader.onload = done;
    reader.readAsDataURL(blob!);
  });
  // A data URL is "data:…;base64," and then the content, so the part after the comma is what save
  // expects.
  await save(name, String(reader.result).split(',')[1]!);
}

globalThis.photograph = async (density) => {
  // A density such as 2x gives the scale 2, while the text itself goes into the file names.
  const scale = Number.parseFloat(density);
  const zalmir = canvasOf(ZALMIR3D.width, ZALMIR3D.aspect, scale);
  const planet = createZalmir(zalmir, undefined, LAYER_MAIN)!;
  await planet.ready;
  // Slots count from 0, so −1 stands for a layer that has no light of its own.
  for (const { name, part, state, slot = -1 } of zalmirLayers()) {
    planet.draw({ ...state, radius: RADIUS }, { uPart: PARTS.indexOf(part), uSlot: slot });
    await keep(zalmir, `pevanto3d/${name}.${density}.webp`);
  }
  // The Moon's frame is square, hence the aspect of 1.
  const luna = canvasOf(LUNA3D.width, 1, scale);
  const moon = createLuna(luna, undefined, LUNA_LAYER_MAIN)!;
  await moon.ready;
  for (const { name, state, plain } of lunaLayers()) {
    moon.draw(state, { uPlain: plain });
    await keep(luna, `luna3d/${name}.${density}.webp`);
  }
};

/** The still pet of the web site: glad, three lights on. */
globalThis.portrait = async () => {
  // Scale 6 belongs to this picture alone. No main of a layer is handed over here, so the renderer
  // draws with its own.
  const canvas = canvasOf(ZALMIR3D.width, ZALMIR3D.aspect, 6);
  const renderer = ZalmirGL.create(canvas)!;
  await renderer.ready;
  renderer.draw({ face: 'happy', lit: 3, radius: RADIUS });
  await keep(canvas, 'pet.png', 'image/png');
};

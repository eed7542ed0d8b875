/** What the home-screen widget and the floating pet show: the day in numbers, and the pet as the screen draws it. */
import type { NativePart, WidgetSummary } from './native.ts';

const AFTER_A_BURST_MS = 300;
const AFTER_DRAWING_MS = 1200;
const SEEN = 8; // alpha above which a pixel belongs to the pet
const EDGE = 4;
const PREFIX = 'data:image/png;base64,';

interface WidgetOptions {
  native: Pick<NativePart, 'atualizarResumo' | 'imagemDoPet'>;
  summary(): { resumo: WidgetSummary; radar: boolean };
}

export function createWidget({ native, summary }: WidgetOptions) {
  let refreshing: ReturnType<typeof setTimeout>;
  let photographing: ReturnType<typeof setTimeout>;
  let lastPicture = '';

  function fotoDoPet() {
    clearTimeout(photographing);
    photographing = setTimeout(() => {
      try {
        const pet = document.querySelector<HTMLCanvasElement>('.pet-dock canvas');
        const picture = pet?.width ? recortado(pet) : '';
        if (!picture || picture === lastPicture) return;
        lastPicture = picture;
        native.imagemDoPet({ png: picture.slice(PREFIX.length) }).catch(() => {});
      } catch {} // a canvas that can't be read: the last picture stays
    }, AFTER_DRAWING_MS);
  }

  return {
    fotoDoPet,
    atualizarWidget() {
      clearTimeout(refreshing);
      refreshing = setTimeout(() => {
        native.atualizarResumo(summary()).catch(() => {});
        fotoDoPet();
      }, AFTER_A_BURST_MS);
    },
  };
}

/** The pet without the empty space around it, as a PNG data URL; "" when nothing is drawn. */
export function recortado(source: HTMLCanvasElement): string {
  const { width, height } = source;
  const copy = canvasOf(width, height);
  copy.drawImage(source, 0, 0);
  const { data } = copy.getImageData(0, 0, width, height);
  let [left, top, right, bottom] = [width, height, -1, -1];
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++)
      if (data[(y * width + x) * 4 + 3]! > SEEN) {
        left = Math.min(left, x);
        right = Math.max(right, x);
        top = Math.min(top, y);
        bottom = Math.max(bottom, y);
      }
  if (right < 0) return '';
  const cut = canvasOf(right - left + 1 + 2 * EDGE, bottom - top + 1 + 2 * EDGE);
  cut.drawImage(copy.canvas, EDGE - left, EDGE - top);
  return cut.canvas.toDataURL('image/png');
}

function canvasOf(width: number, height: number): CanvasRenderingContext2D {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  return canvas.getContext('2d', { willReadFrequently: true })!;
}

import type { CSSProperties, RefObject } from 'react';
import { dotSize, usePixelRatio, useWholePixels } from '../screen-pixels.ts';

const DOTS = 96;

/** The drawing of a pixel pet in the middle of its box, every dot equally large. */
export function PixelCanvas({ canvas, side }: { canvas: RefObject<HTMLCanvasElement | null>; side: number }) {
  const ratio = usePixelRatio();
  useWholePixels(canvas, ratio);
  const dot = dotSize(side, DOTS, ratio);
  const size = DOTS * dot;
  const edge = (side - size) / 2;
  const style = { '--dot': `${dot}px`, left: edge, top: edge, width: size, height: size } as CSSProperties;
  return <canvas ref={canvas} className="body" width={DOTS} height={DOTS} style={style} />;
}

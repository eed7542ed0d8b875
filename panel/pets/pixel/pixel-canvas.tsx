import { type CSSProperties, type RefObject, useLayoutEffect, useRef } from 'react';
import { usePixelRatio, useWholePixels } from '../screen-pixels.ts';
import { surface } from './raster.ts';

const DOTS = 96;
const DOT = 4; // canvas pixels a dot: shrunk from there, all dots look the same also at a scale of 125 or 150 %

interface PixelCanvasProps {
  canvas: RefObject<HTMLCanvasElement | null>;
  side: number;
  /** Draws the pet dot by dot; a new function when something on it has changed. */
  paint: (drawing: HTMLCanvasElement) => void;
}

/** The drawing of a pixel pet in the middle of its box, equally large on every screen. */
export function PixelCanvas({ canvas, side, paint }: PixelCanvasProps) {
  const drawing = useRef<HTMLCanvasElement>(undefined);
  const ratio = usePixelRatio();
  useWholePixels(canvas, ratio);
  useLayoutEffect(() => {
    const ctx = canvas.current?.getContext('2d');
    if (!ctx) return;
    drawing.current ??= surface(DOTS, DOTS);
    paint(drawing.current);
    ctx.imageSmoothingEnabled = false;
    ctx.clearRect(0, 0, DOTS * DOT, DOTS * DOT);
    ctx.drawImage(drawing.current, 0, 0, DOTS * DOT, DOTS * DOT);
  }, [canvas, paint]);
  const edge = (side - DOTS) / 2;
  const style = { '--step': `${Math.round(ratio) / ratio}px`, left: edge, top: edge, width: DOTS, height: DOTS } as CSSProperties;
  return <canvas ref={canvas} className="body" width={DOTS * DOT} height={DOTS * DOT} style={style} />;
}

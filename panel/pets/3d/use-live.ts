/** A canvas that a live renderer draws on, as long as the graphics card plays along. */
import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { inPage, usePixelRatio } from '../screen-pixels.ts';

interface Live<R> {
  canvas: RefObject<HTMLCanvasElement | null>;
  /** The canvas's key: after a graphics reset a fresh one takes its place. */
  edition: number;
  /** Device pixels a page pixel: a canvas that comes to a finer screen is empty until it is drawn anew. */
  ratio: number;
  /** Null until it can draw, after a loss, and for good where there is no WebGL 2. */
  renderer: R | null;
  /** It may still come: nothing need stand in for it yet. */
  loading: boolean;
}

export function useLive<R extends { drawable: Promise<unknown> }>(
  create: (canvas: HTMLCanvasElement) => R | null | undefined,
  width: number,
  height: number,
): Live<R> {
  const canvas = useRef<HTMLCanvasElement>(null);
  const [edition, setEdition] = useState(0);
  const ratio = usePixelRatio();
  const [state, setState] = useState<{ renderer: R | null; loading: boolean }>({ renderer: null, loading: true });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each edition of the canvas has to be sized
  useLayoutEffect(() => {
    if (!canvas.current) return;
    const size = { width: Math.round(width * ratio), height: Math.round(height * ratio) };
    Object.assign(canvas.current, size);
    for (const side of ['width', 'height'] as const) canvas.current.style[side] = inPage(size[side], ratio);
  }, [edition, ratio, width, height]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each edition of the canvas gets its renderer once
  useLayoutEffect(() => {
    const element = canvas.current;
    if (!element) return;
    const settle = (renderer: R | null) => setState({ renderer, loading: false });
    const renderer = create(element) ?? null;
    if (!renderer) return settle(null);

    let current = true;
    const lost = (event: Event) => {
      event.preventDefault(); // else it is never restored
      current = false;
      settle(null);
    };
    const restored = () => setEdition((edition) => edition + 1);
    element.addEventListener('webglcontextlost', lost);
    element.addEventListener('webglcontextrestored', restored);
    renderer.drawable.then(
      () => current && settle(renderer),
      () => current && settle(null),
    );
    return () => {
      current = false;
      element.removeEventListener('webglcontextlost', lost);
      element.removeEventListener('webglcontextrestored', restored);
      element.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext(); // a page may have few of them
    };
  }, [edition]);

  return { canvas, edition, ratio, ...state };
}

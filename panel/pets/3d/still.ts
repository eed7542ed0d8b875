/** One picture of a live pet, where no renderer is to stay; "" when it can't be drawn. It never changes: each is drawn once. */
export const zalmirStill = once((side) => still(side, globalThis.ZalmirGL?.create, (renderer) => renderer.draw({ radius: 0.293 })));

/** The Moon is full there, whatever the date: it shows the companion, not the sky. */
export const lunaStill = once((side) =>
  still(side, globalThis.LunaGL?.create, (renderer) => renderer.draw({ face: 'neutral', phase: 0.5, disc: 0.3225 })),
);

function once(make: (side: number) => Promise<string>) {
  const made = new Map<number, Promise<string>>();
  return async (side: number) => {
    const picture = made.get(side) ?? make(side);
    made.set(side, picture);
    if (!(await picture)) made.delete(side);
    return picture;
  };
}

async function still<R extends { drawable: Promise<unknown> }>(
  side: number,
  create: ((canvas: HTMLCanvasElement) => R | null) | undefined,
  draw: (renderer: R) => boolean,
): Promise<string> {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = side;
  const renderer = create?.(canvas);
  if (!renderer) return '';
  try {
    await renderer.drawable;
    return draw(renderer) ? canvas.toDataURL() : '';
  } catch {
    return '';
  } finally {
    canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
  }
}

/** One picture of the live pet, where no renderer is to stay; "" when it can't be drawn. */
export async function zalmirStill(side: number): Promise<string> {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = side;
  const renderer = globalThis.ZalmirGL?.create(canvas);
  try {
    await renderer?.ready;
    return renderer?.draw({ lit: 3, radius: 0.293 }) ? canvas.toDataURL() : '';
  } catch {
    return '';
  } finally {
    if (renderer) canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
  }
}

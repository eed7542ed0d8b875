/** What both live renderers need of WebGL 2: a context, a program that shades one quad, textures. */
import { pageStands } from '../page-stands.ts';

const QUAD = [-1, -1, 1, -1, -1, 1, 1, 1];
const VERTEX = `#version 300 es
in vec2 aPos;
void main() { gl_Position = vec4(aPos, 0.0, 1.0); }`;

interface Quad {
  gl: WebGL2RenderingContext;
  at: (uniform: string) => WebGLUniformLocation | null;
  /** Clears the whole canvas and shades it once, with these textures on units 0, 1, 2… */
  draw(textures: (WebGLTexture | undefined)[]): void;
}

/** Null without WebGL 2, or when the program can't be built: then the console says why. */
export function createQuad(canvas: HTMLCanvasElement | null, name: string, fragment: string): Quad | null {
  const gl = canvas?.getContext('webgl2', {
    alpha: true,
    premultipliedAlpha: true,
    antialias: false,
    preserveDrawingBuffer: true, // the phone's widget and screenshots copy the last frame later
    powerPreference: 'low-power',
  });
  if (!canvas || !gl) return null;
  const program = gl.createProgram();
  for (const [kind, source] of [
    [gl.VERTEX_SHADER, VERTEX],
    [gl.FRAGMENT_SHADER, fragment],
  ] as const) {
    const shader = gl.createShader(kind);
    if (!shader) return null; // the context was lost meanwhile
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS)) {
      console.warn(`${name} shader`, gl.getShaderInfoLog(shader));
      return null;
    }
    gl.attachShader(program, shader);
  }
  gl.linkProgram(program);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) {
    console.warn(`${name} shader`, gl.getProgramInfoLog(program));
    return null;
  }
  // biome-ignore lint/correctness/useHookAtTopLevel: WebGL's own name, no hook
  gl.useProgram(program);
  gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer());
  gl.bufferData(gl.ARRAY_BUFFER, new Float32Array(QUAD), gl.STATIC_DRAW);
  const corner = gl.getAttribLocation(program, 'aPos');
  gl.enableVertexAttribArray(corner);
  gl.vertexAttribPointer(corner, 2, gl.FLOAT, false, 0, 0);

  // the driver makes the program ready at its first use: now, while the textures load
  gl.drawArrays(gl.TRIANGLE_STRIP, 0, 4);
  gl.flush();

  const places = new Map<string, WebGLUniformLocation | null>();
  return {
    gl,
    at(uniform) {
      if (!places.has(uniform)) places.set(uniform, gl.getUniformLocation(program, uniform));
      return places.get(uniform) ?? null;
    },
    draw(textures) {
      gl.viewport(0, 0, canvas.width, canvas.height);
      gl.clearColor(0, 0, 0, 0);
      gl.clear(gl.COLOR_BUFFER_BIT);
      textures.forEach((texture, unit) => {
        gl.activeTexture(gl.TEXTURE0 + unit);
        gl.bindTexture(gl.TEXTURE_2D, texture ?? null);
      });
      gl.drawArrays(gl.TRIANGLE_STRIP, 0, 4);
    },
  };
}

/** Rejects with "NAME: could not load FILE". `wrap`: the picture goes round a globe. */
export function loadTexture(gl: WebGL2RenderingContext, name: string, dir: string, file: string, wrap: boolean): Promise<WebGLTexture> {
  return new Promise((resolve, reject) => {
    const image = new Image();
    image.onerror = () => reject(new Error(`${name}: could not load ${file}`));
    image.onload = () => {
      const texture = gl.createTexture();
      gl.bindTexture(gl.TEXTURE_2D, texture);
      gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, image);
      gl.generateMipmap(gl.TEXTURE_2D);
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR_MIPMAP_LINEAR);
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, gl.LINEAR);
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, wrap ? gl.REPEAT : gl.CLAMP_TO_EDGE);
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
      gl.flush(); // one is made ready while the next one is read
      resolve(texture);
    };
    image.src = dir + file;
  });
}

/** Each texture holds the page up for a moment: first those of the first frame, then the other faces one by one. */
export function loadInTurn(
  gl: WebGL2RenderingContext,
  load: (name: string) => Promise<unknown>,
  { body, faces, wears }: { body: string[]; faces: readonly string[]; wears: string },
) {
  const first = faces.filter((face) => face === 'neutral' || face === wears);
  const drawable = Promise.all([...body, ...first.map((face) => `face-${face}`)].map(load)).then(() => {});
  const ready = drawable.then(async () => {
    await pageStands();
    for (const face of faces) if (!first.includes(face) && !gl.isContextLost()) await load(`face-${face}`);
  });
  ready.catch(() => {}); // told to whoever waits for it
  return { drawable, ready };
}

/** A 3 × 3 matrix for `uniformMatrix3fv`, which reads columns. */
export const columns = (rows: readonly (readonly number[])[]) => [0, 1, 2].flatMap((column) => rows.map((row) => row[column]!));

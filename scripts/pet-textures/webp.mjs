// @ts-check
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import encode, { init } from '@jsquash/webp/encode.js';

let ready;

/** @param {{ width: number, height: number, pixels: Uint8Array }} image its colours multiplied by their opacity */
export async function webp({ width, height, pixels }) {
  ready ??= WebAssembly.compile(readFileSync(fileURLToPath(import.meta.resolve('@jsquash/webp/codec/enc/webp_enc_simd.wasm')))).then(init);
  await ready;
  const data = Uint8ClampedArray.from(pixels, (value, at) => (at % 4 === 3 ? value : (value * 255) / (pixels[at | 3] || 255)));
  return new Uint8Array(await encode(/** @type {any} */ ({ data, width, height }), { quality: 92 }));
}

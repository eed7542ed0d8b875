// Writes a 7 MB model in whisper.cpp's file format that "hears" the same words in any recording.
import { writeFileSync } from 'node:fs';
/**
 * Nearly all weights are zero, so the sound has no influence: the decoder's position alone chooses
 * the next token. Each word takes one of the S dimensions and the end takes the next, so there may
 * be at most 63 words; with more, the indexes would run into the following row.
 */
export function writeSayingModel(path, words) {
  const S = 64,
    VOCAB = 51865,
    END = 50257,
    out = [];
  const i32 = (...v) => out.push(Buffer.from(Int32Array.from(v).buffer));
  const f32 = (a) => Buffer.from(Float32Array.from(a).buffer);
  // The vocabulary, S, 1500, 448 and 80 return as tensor sizes below and must change together with
  // them.
  i32(0x67676d6c, VOCAB, 1500, S, 1, 1, 448, S, 1, 1, 80, 1, 80, 201);
  out.push(f32(Array(80 * 201).fill(0.01)));
  const tokens = [...words, 'x', ' ', ' -', " '"]; // the last three must exist
  i32(tokens.length);
  for (const t of tokens) {
    const b = Buffer.from(t);
    i32(b.length);
    out.push(b);
  }
  // Weights with two or more dimensions are written as half floats, the rest as 32-bit floats. In
  // a half tensor the set value is ignored and 5 is written. Dimensions go out in reverse,
  // innermost first.
  const tensor = (name, dims, set = [], fill = 0) => {
    // set: [index, value] pairs
    const n = dims.reduce((a, b) => a * b),
      half = dims.length > 1 && name.endsWith('.weight');
    i32(dims.length, name.length, half ? 1 : 0, ...[...dims].reverse());
    out.push(Buffer.from(name));
    const data = half ? new Uint16Array(n) : new Float32Array(n).fill(fill);
    for (const [k, v] of set) data[k] = half ? 0x4500 : v; // 0x4500 is 5 as a half float
    out.push(Buffer.from(data.buffer));
  };
  // A scale of 1 and a bias of 0 leave the normalised values as they are.
  const norm = (p) => {
    tensor(`${p}.weight`, [S], [], 1);
    tensor(`${p}.bias`, [S]);
  };
  for (const [side, ctx] of [
    ['encoder', 1500],
    ['decoder', 448],
  ]) {
    const at = []; // position 3 + k makes word k, then the end
    // With two words, position 3 marks dimension 0, position 4 dimension 1, and from position 5 on
    // dimension 2, which the end token's row answers to.
    if (side === 'decoder') for (let p = 3; p < ctx; p++) at.push([p * S + Math.min(p - 3, words.length), 50]);
    tensor(`${side}.positional_embedding`, [ctx, S], at);
    if (side === 'encoder') {
      tensor('encoder.conv1.weight', [S, 80, 3]);
      tensor('encoder.conv1.bias', [S, 1]);
      tensor('encoder.conv2.weight', [S, S, 3]);
      tensor('encoder.conv2.bias', [S, 1]);
      norm('encoder.ln_post');
    } else {
      tensor('decoder.token_embedding.weight', [VOCAB, S], [...words.map((_, k) => [k * S + k]), [END * S + words.length]]);
      norm('decoder.ln');
    }
    const b = `${side}.blocks.0.`;
    for (const a of side === 'decoder' ? ['attn', 'cross_attn'] : ['attn']) {
      for (const x of ['query', 'key', 'value', 'out']) {
        tensor(`${b}${a}.${x}.weight`, [S, S]);
        if (x !== 'key') tensor(`${b}${a}.${x}.bias`, [S]);
      }
      norm(`${b + a}_ln`);
    }
    tensor(`${b}mlp.0.weight`, [4 * S, S]);
    tensor(`${b}mlp.0.bias`, [4 * S]);
    tensor(`${b}mlp.2.weight`, [S, 4 * S]);
    tensor(`${b}mlp.2.bias`, [S]);
    norm(`${b}mlp_ln`);
  }
  writeFileSync(path, Buffer.concat(out));
}

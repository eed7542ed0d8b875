/** A soft grey map of the whole Moon, every two degrees: dark where her seas are. */
import seas from './seas.json'; // latitude, longitude, half height, half width in degrees, depth

const PASSO = 2;
const LATS = 91;
const LONS = 181;
const GROUND = 160;
const DEPTH = 75; // how much darker the deepest sea is
const SEAS = (seas as [number, number, number, number, number][]).map(([y, x, high, wide, depth]) => ({ y, x, high, wide, depth }));

export interface LunaMapa {
  passo: number; // degrees between samples
  lats: number; // from −90 northward
  lons: number; // from −180 eastward; the first and the last are one meridian
  tons: string; // a byte a sample in Base64, one latitude after the other
}

/** The tones are worked out when they are first read: most pages never show her in pixels. */
export function createLunaMapa(): LunaMapa {
  let tons = '';
  return {
    passo: PASSO,
    lats: LATS,
    lons: LONS,
    get tons() {
      tons ||= btoa(tones());
      return tons;
    },
  };
}

function tones(): string {
  let bytes = '';
  for (let row = 0; row < LATS; row++)
    for (let column = 0; column < LONS; column++) bytes += String.fromCharCode(tone(row * PASSO - 90, column * PASSO - 180));
  return bytes;
}

function tone(lat: number, lon: number): number {
  let sea = 0;
  for (const { y, x, high, wide, depth } of SEAS) {
    if (Math.abs(lat - y) > high * 1.24) continue;
    const east = (((lon - x + 540) % 360) - 180) * Math.cos((lat * Math.PI) / 180);
    const away = Math.hypot((lat - y) / high, east / wide);
    sea += depth * Math.min(1, Math.max(0, (1.24 - away) / 0.62)) * (1 - 0.8 * sea);
  }
  return Math.round(GROUND - DEPTH * Math.min(1.1, sea));
}

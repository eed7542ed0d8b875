/** The Moon as a globe of one-degree cells: seas, the main real craters, their bright rays and small pits. */
import type { LunaMapa } from './luna-mapa.ts';

const LONS = 361; // −180 … 180, the first and the last being one meridian
const LATS = 181;
const SEA_BELOW = 118; // of the map's tones
const D = Math.PI / 180;

export interface Terrain {
  offset: Int8Array; // shade steps, positive darker
  sea: Uint8Array;
  bright: Uint8Array; // lit crater walls, where the full moon sparkles
}

/** Latitude, longitude, diameter in km. */
const REAL: Record<string, [number, number, number]> = {
  Tycho: [-43.3, -11.2, 85],
  Copernicus: [9.6, -20.1, 93],
  Kepler: [8.1, -38, 31],
  Aristarchus: [23.7, -47.4, 40],
  Plato: [51.6, -9.4, 101],
  Grimaldi: [-5.2, -68.6, 172],
  Langrenus: [-8.9, 61, 132],
  Petavius: [-25.3, 60.4, 177],
  Hertzsprung: [2.6, -129.2, 536],
  Korolev: [-4, -157.4, 437],
  Apollo: [-36.1, -151.8, 537],
  Mendeleev: [5.7, 140.9, 313],
  Tsiolkovsky: [-20.4, 129.1, 185],
  Jackson: [22.4, -163.1, 71],
};
const PIT_BELOW = 75; // km
const PIT = 1.6; // degrees

/** The rays of young craters: bearing from north toward east, length, in degrees. */
// biome-ignore format: a table, one crater a row
const RAYS: Record<string, [number, number][]> = {
  Tycho: [[20, 75], [50, 35], [90, 30], [130, 25], [170, 20], [215, 25], [250, 35], [290, 40], [325, 45], [355, 50]],
  Copernicus: [[0, 12], [45, 15], [95, 14], [140, 12], [190, 16], [235, 13], [285, 15], [330, 12]],
  Kepler: [[10, 9], [80, 10], [150, 8], [220, 9], [290, 10]],
  Aristarchus: [[30, 7], [120, 6], [210, 7], [300, 6]],
  Jackson: [[0, 15], [70, 18], [140, 14], [210, 16], [290, 15]],
};

const wrap = (lon: number) => ((((lon + 180) % 360) + 360) % 360) - 180;
const cellAt = (lat: number, lon: number) => (lat + 90) * LONS + lon + 180;

/** The cell that shows a place; both in degrees. */
export const terrainAt = (lat: number, lon: number) => cellAt(Math.min(90, Math.max(-90, Math.round(lat))), wrap(Math.round(lon)));

export function createTerrain(map?: LunaMapa): Terrain {
  const size = LATS * LONS;
  const terrain = { offset: new Int8Array(size), sea: new Uint8Array(size), bright: new Uint8Array(size) };
  const claimed = new Uint8Array(size);
  /** The first feature to come keeps the cell. */
  const claim = (cell: number) => !claimed[cell] && Boolean(++claimed[cell]!);
  if (map) drawSeas(terrain, map);
  const craters = Object.values(REAL);

  for (const [lat, lon, km] of craters.filter(([, , km]) => km >= PIT_BELOW))
    near(lat, lon, Math.min(6, 3 + km / 80), 1.35, ({ cell, d, light }) => {
      if (!claim(cell)) return;
      if (d >= 1) terrain.offset[cell]! += light > 0.3 ? -1 : light < -0.25 ? 1 : 0;
      else if (light > 0.15 && d > 0.35) terrain.offset[cell]! += 3;
      else if (light < -0.3 && d > 0.5) {
        terrain.offset[cell]! -= 2;
        terrain.bright[cell] = 1;
      } else terrain.offset[cell]! += 2;
    });

  const rayed = new Uint8Array(size);
  for (const [name, rays] of Object.entries(RAYS)) {
    const [lat, lon] = REAL[name]!;
    near(lat, lon, 1, Math.max(...rays.map(([, length]) => length)), (place) => {
      if (claimed[place.cell] || rayed[place.cell] || place.d < 3 || !rays.some((ray) => onRay(ray, place))) return;
      rayed[place.cell] = 1;
      terrain.offset[place.cell]! -= 1;
    });
  }

  for (const [lat, lon] of craters.filter(([, , km]) => km < PIT_BELOW))
    near(lat, lon, PIT, 1, ({ cell, light }) => {
      if (claim(cell)) terrain.offset[cell]! += light < -0.2 ? -2 : 2;
    });

  for (const layer of Object.values(terrain)) for (let row = 0; row < LATS; row++) layer[row * LONS] = layer[row * LONS + LONS - 1]!;
  return terrain;
}

function drawSeas({ sea, offset }: Terrain, { tons, lons, passo }: LunaMapa): void {
  const tones = atob(tons);
  for (let lat = -90; lat <= 90; lat++)
    for (let lon = -180; lon <= 180; lon++) {
      const tone = tones.charCodeAt(Math.round((lat + 90) / passo) * lons + Math.round((lon + 180) / passo));
      if (tone < SEA_BELOW) sea[cellAt(lat, lon)] = offset[cellAt(lat, lon)] = 1;
    }
}

interface Place {
  cell: number;
  d: number; // from the middle, in radii
  east: number;
  north: number;
  light: number; // how far it lies toward the light, which comes from the north-west
}

/** Visits the cells within `reach` radii of a feature. */
function near(lat0: number, lon0: number, radius: number, reach: number, visit: (place: Place) => void): void {
  const span = Math.ceil(radius * reach + 1);
  const [row0, column0] = [Math.round(lat0), Math.round(lon0)];
  const [sin0, cos0] = [Math.sin(lat0 * D), Math.cos(lat0 * D)];
  for (let lat = Math.max(-90, row0 - span); lat <= Math.min(90, row0 + span); lat++) {
    const cos = Math.cos(lat * D);
    const wide = Math.min(180, Math.ceil(span / Math.max(0.05, cos)));
    for (let column = column0 - wide; column <= column0 + wide; column++) {
      const lon = wrap(column);
      if (lon === -180) continue; // it copies its twin at 180
      const turn = (lon - lon0) * D;
      const angle = Math.acos(Math.min(1, Math.max(-1, sin0 * Math.sin(lat * D) + cos0 * cos * Math.cos(turn))));
      const d = angle / D / radius;
      if (d >= reach) continue;
      const east = (Math.sin(turn) * cos) / D / radius;
      const north = (lat - lat0) / radius;
      visit({ cell: cellAt(lat, lon), d, east, north, light: 0.8 * north - 0.6 * east });
    }
  }
}

/** A ray grows thinner outward, and its far end breaks up. */
function onRay([bearing, length]: [number, number], { cell, d, east, north }: Place): boolean {
  const aside = wrap(Math.atan2(east, north) / D - bearing);
  const far = d / length;
  if (Math.abs(aside) > 60 || far > 1 || Math.abs(d * Math.sin(aside * D)) > 0.55 + 0.5 * (1 - far)) return false;
  return far <= 0.6 || (cell % LONS) % 2 === 0;
}

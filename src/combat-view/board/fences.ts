import { hexKey, sameHex } from '../../combat/rules/hex';
import type { Hex, TerrainGrid } from '../../combat/types';
import { remembered } from '../../data/remember';
import { combatTerrainVisualsById, type TerrainVisual } from '../../data/terrainVisuals';
import { hexToPixel } from './hexGeometry';

/*
 * A camp's fences are single hexes. Diagonal rows of them are drawn as one palisade. Fences that stand alone, right behind one another or
 * in a second row are drawn as barriers of spikes.
 */

/** A palisade runs up to the right or down to the right. */
const ways: readonly Hex[] = [
  { q: 1, r: -1 },
  { q: 1, r: 0 },
];

interface Run {
  readonly way: Hex;
  readonly hexes: readonly Hex[];
}

const step = (hex: Hex, way: Hex, steps = 1): Hex => ({ q: hex.q + way.q * steps, r: hex.r + way.r * steps });

/** All straight rows among the hexes, the longest first. */
function runsAmong(fences: ReadonlyMap<string, Hex>): readonly Run[] {
  return ways
    .flatMap((way) =>
      [...fences.values()]
        .filter((hex) => !fences.has(hexKey(step(hex, way, -1))))
        .map((first): Run => {
          const hexes = [first];
          while (fences.has(hexKey(step(hexes.at(-1)!, way)))) hexes.push(step(hexes.at(-1)!, way));
          return { way, hexes };
        }),
    )
    .filter(({ hexes }) => hexes.length > 1)
    .sort((a, b) => b.hexes.length - a.hexes.length);
}

/** Which fences are part of a palisade, and which way it runs there. No two of them stand right behind each other. */
export function findPalisades(fences: readonly Hex[]): ReadonlyMap<string, Hex> {
  const palisades = new Map<string, Hex>();
  const free = new Map(fences.map((hex) => [hexKey(hex), hex]));
  for (let [longest] = runsAmong(free); longest; [longest] = runsAmong(free)) {
    const { way, hexes } = longest;
    for (const hex of hexes) {
      palisades.set(hexKey(hex), way);
      free.delete(hexKey(hex));
    }
    for (const [key, hex] of free)
      if (hexes.some((other) => sameHex(hex, { q: other.q, r: other.r - 1 }) || sameHex(hex, { q: other.q, r: other.r + 1 })))
        free.delete(key);
  }
  return palisades;
}

const barriers = ['SIEGE_CHEVAL_DE_FRISE_NE', 'SIEGE_CHEVAL_DE_FRISE_NW'];

/** The look of each fence of a battlefield, by hex key. */
export const fenceVisuals = remembered((grid: TerrainGrid): ReadonlyMap<string, TerrainVisual> => {
  const palisade = combatTerrainVisualsById.get('FENCE');
  if (!palisade) return new Map();
  const fences = [...grid].flatMap(([key, { objectType }]) => {
    const [q, r] = key.split(',').map(Number) as [number, number];
    return objectType === 'FENCE' ? [{ q, r }] : [];
  });
  const found = findPalisades(fences);
  return new Map(
    fences.map((hex) => {
      const way = found.get(hexKey(hex));
      if (!way) return [hexKey(hex), combatTerrainVisualsById.get(barriers[Math.abs(hex.q) % 2]!) ?? palisade];
      const { x, y } = hexToPixel(way);
      return [hexKey(hex), { ...palisade, objectProjectionShearY: y / x }];
    }),
  );
});

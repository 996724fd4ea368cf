import { hexDirections, hexesWithin, hexKey } from '../rules/hex';

/**
 * The hexes of a field in a fixed order, that of `hexesWithin`. Ties are broken by it, so another order would give other fields.
 * While a field is generated, a hex is named by its place in this order; only the finished field uses text keys.
 */
export interface HexDisc {
  readonly radius: number;
  readonly count: number;
  readonly q: Int8Array;
  readonly r: Int8Array;
  readonly keys: readonly string[];
  /** Flat coordinates in which neighbours lie 1 apart. */
  readonly x: Float64Array;
  readonly y: Float64Array;
  /** Six places for each hex, in the order of `hexDirections`; −1 beyond the edge. */
  readonly neighbors: Int16Array;
  /** The places of the hexes in row 0, from west to east. */
  readonly middleRow: readonly number[];
}

export const hexToPlanar = (q: number, r: number): { x: number; y: number } => ({ x: (q * Math.sqrt(3)) / 2, y: r + q / 2 });

function measureDisc(radius: number): HexDisc {
  const hexes = hexesWithin(radius);
  const planar = hexes.map(({ q, r }) => hexToPlanar(q, r));
  const disc = {
    radius,
    count: hexes.length,
    q: Int8Array.from(hexes, ({ q }) => q),
    r: Int8Array.from(hexes, ({ r }) => r),
    keys: hexes.map(hexKey),
    x: Float64Array.from(planar, ({ x }) => x),
    y: Float64Array.from(planar, ({ y }) => y),
    neighbors: new Int16Array(hexes.length * 6),
    middleRow: hexes.flatMap(({ r }, place) => (r === 0 ? [place] : [])),
  };
  hexes.forEach(({ q, r }, place) =>
    hexDirections.forEach((step, i) => {
      disc.neighbors[place * 6 + i] = placeAt(disc, q + step.q, r + step.r);
    }),
  );
  return disc;
}

const discs = new Map<number, HexDisc>();

export function hexDisc(radius: number): HexDisc {
  let disc = discs.get(radius);
  if (!disc) discs.set(radius, (disc = measureDisc(radius)));
  return disc;
}

/** −1 outside. */
export function placeAt({ radius, middleRow }: Pick<HexDisc, 'radius' | 'middleRow'>, q: number, r: number): number {
  const isInside = Math.max(Math.abs(q), Math.abs(r), Math.abs(q + r)) <= radius;
  return isInside ? middleRow[q + radius]! + r : -1;
}

export const placesWhere = ({ count }: HexDisc, holds: (place: number) => boolean): number[] => {
  const places: number[] = [];
  for (let place = 0; place < count; place++) if (holds(place)) places.push(place);
  return places;
};

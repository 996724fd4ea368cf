import { roadDirections, type RoadConnections } from '../../world/gen/roadTiles';

/* Which road pieces make up a tile, for roads that are put together from pictures. Turns are in degrees, clockwise. */

export interface RoadSegment {
  readonly assetId: 'road_straight' | 'road_curve_gentle' | 'road_end_cap';
  readonly rotationDeg: number;
  /** A piece along a diagonal is longer, so that it reaches the corner. */
  readonly lengthScale: number;
}

export interface RoadTileShape {
  readonly kind: 'isolated' | 'endpoint' | 'straight' | 'curve' | 'joined' | 'junction';
  readonly segments: readonly RoadSegment[];
  /** Covers the place where arms meet. */
  readonly junction?: { readonly assetId: 'junction_clearing_a'; readonly scale: number };
}

const roadDiagonalScale = Math.SQRT2;
const clearing = { assetId: 'junction_clearing_a', scale: 0.46 } as const;

/** Clockwise from the north, in eighths of a turn. */
const waysOut = (connections: RoadConnections): number[] =>
  roadDirections.flatMap(({ key }, index) => (connections[key] ? [index] : []));

const isDiagonal = (way: number): boolean => way % 2 === 1;
const lengthScaleOf = (way: number): number => (isDiagonal(way) ? roadDiagonalScale : 1);

/** Without a turn, the cap leads from the middle to the south. */
const endCap = (way: number): RoadSegment => ({
  assetId: 'road_end_cap',
  rotationDeg: (way * 45 + 180) % 360,
  lengthScale: lengthScaleOf(way),
});

export function chooseRoadTileShape(connections: RoadConnections): RoadTileShape {
  const ways = waysOut(connections);
  const [first, second] = ways as [number, number];
  if (ways.length === 0) return { kind: 'isolated', segments: [], junction: clearing };
  if (ways.length === 1) return { kind: 'endpoint', segments: [endCap(first)] };
  if (ways.length > 2) return { kind: 'junction', segments: ways.map(endCap), junction: clearing };
  if (second - first === 4) {
    const straight = { assetId: 'road_straight', rotationDeg: first * 45, lengthScale: lengthScaleOf(first) } as const;
    return { kind: 'straight', segments: [straight] };
  }
  const isCorner = !isDiagonal(first) && !isDiagonal(second);
  if (!isCorner) return { kind: 'joined', segments: ways.map(endCap), junction: clearing };
  // without a turn, the curve joins east and south
  const clockwiseFirst = second - first === 2 ? first : second;
  const curve = { assetId: 'road_curve_gentle', rotationDeg: (clockwiseFirst * 45 + 270) % 360, lengthScale: 1 } as const;
  return { kind: 'curve', segments: [curve] };
}

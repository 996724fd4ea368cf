/*
 * Answers questions about the land at fractional tile positions: the tile and ground there,
 * whether something lies within a radius, and how far the nearest road is. Lookups go through one
 * index function that gives -1 off the map, so points outside read as no tile, no ground and no
 * road. Grounds are worked out once in the constructor and road lines on first use, and both are
 * kept. A field therefore has to be replaced, not reused, when its tiles change.
 */
import { pointSegmentDistanceSq } from '../../world/sim/places';
import type { WorldTile } from '../../world/types';
import type { Polyline } from '../borders/polylines';
import { getRoadStrokeSegments, type RoadStrokeSegment } from '../roads/roadStrokes';
import { worldMapSurfaceSettings as settings } from '../surface/surfaceSettings';
import { getWorldGroundType } from '../surface/terrainPresentation';

export const isForestTile = ({ type, environment }: WorldTile): boolean =>
  type === 'FOREST' || (type === 'SWAMP' && environment?.vegetation === 'FOREST');

export const isMountainTile = ({ type }: WorldTile): boolean => type === 'MOUNTAIN';

/** From a point to the nearest one of a tile's square. */
const tileRectDistance = (x: number, y: number, column: number, row: number): number =>
  Math.hypot(Math.max(column - x, 0, x - column - 1), Math.max(row - y, 0, y - row - 1));

/** A bent line as a few straight ones. */
const straighten = ({ start, center, end }: RoadStrokeSegment): Polyline =>
  Array.from({ length: settings.detailRoadDistanceSamples + 1 }, (_, step) => {
    // A quadratic Bézier curve with `center` as its control point: halfway, at t = 0.5, the
    // weights are 0.25, 0.5 and 0.25, so a bent line passes beside `center` and not through it.
    const t = step / settings.detailRoadDistanceSamples;
    const [before, between, after] = [(1 - t) ** 2, 2 * t * (1 - t), t ** 2];
    return {
      x: before * start.x + between * center.x + after * end.x,
      y: before * start.y + between * center.y + after * end.y,
    };
  });

/** What the placing of trees, rocks and the like needs to know about the land. Positions are in tile corners. */
export class WorldDetailField {
  readonly tiles: readonly WorldTile[];
  readonly mapSize: number;
  readonly #grounds: readonly string[];
  /**
   * Filled by `#roadsOf`, by tile index. Only road and city tiles on the map get an entry.
   */
  readonly #roads = new Map<number, readonly Polyline[]>();

  constructor(tiles: readonly WorldTile[], mapSize: number) {
    this.tiles = tiles;
    this.mapSize = mapSize;
    this.#grounds = tiles.map(getWorldGroundType);
  }

  /** -1 beyond the map. */
  #indexAt(x: number, y: number): number {
    // On a map 40 wide, (3.7, 2.1) becomes 2 * 40 + 3 = 83. Column and row are checked separately,
    // since a column of -1 would otherwise land on the last tile of the row before.
    const [column, row] = [Math.floor(x), Math.floor(y)];
    const isOnMap = column >= 0 && row >= 0 && column < this.mapSize && row < this.mapSize;
    return isOnMap ? row * this.mapSize + column : -1;
  }

  tile(x: number, y: number): WorldTile | undefined {
    return this.tiles[this.#indexAt(x, y)];
  }

  ground(x: number, y: number): string {
    return this.#grounds[this.#indexAt(x, y)] ?? '';
  }

  /** How many of the eight tiles around are mountains on the same ground. */
  mountainNeighbors(x: number, y: number): number {
    const own = this.ground(x, y);
    let count = 0;
    for (let dy = -1; dy <= 1; dy++) {
      for (let dx = -1; dx <= 1; dx++) {
        // Tiles off the map don't count, so a mountain at the map's edge has at most five such
        // neighbours and one in a corner three.
        const neighbour = dx === 0 && dy === 0 ? undefined : this.tile(x + dx, y + dy);
        if (neighbour && isMountainTile(neighbour) && this.ground(x + dx, y + dy) === own) count++;
      }
    }
    return count;
  }

  near(x: number, y: number, radius: number, test: (tile: WorldTile, ground: string) => boolean): boolean {
    const reach = Math.ceil(radius);
    const [column, row] = [Math.floor(x), Math.floor(y)];
    for (let tileY = row - reach; tileY <= row + reach; tileY++) {
      for (let tileX = column - reach; tileX <= column + reach; tileX++) {
        const index = this.#indexAt(tileX, tileY);
        // The loops cover a square of whole tiles; this cuts it down to the true radius. From x =
        // 3.7, column 5 in the same row is 1.3 away. With radius 0 only the point's own tile is
        // tested.
        if (index < 0 || tileRectDistance(x, y, tileX, tileY) > radius) continue;
        if (test(this.tiles[index]!, this.#grounds[index]!)) return true;
      }
    }
    return false;
  }

  /** Infinity when there is no road within reach. */
  roadDistance(x: number, y: number, reach: number): number {
    // Looks one tile further than asked, so the result can be a finite distance greater than
    // `reach`. Callers still have to compare it with their own limit.
    const tiles = Math.ceil(reach) + 1;
    const [column, row] = [Math.floor(x), Math.floor(y)];
    // Squares are compared and the root is taken once at the end; Infinity passes through it
    // unchanged.
    let nearestSq = Infinity;
    for (let tileY = row - tiles; tileY <= row + tiles; tileY++) {
      for (let tileX = column - tiles; tileX <= column + tiles; tileX++) {
        for (const road of this.#roadsOf(tileX, tileY))
          for (let i = 1; i < road.length; i++)
            nearestSq = Math.min(nearestSq, pointSegmentDistanceSq({ x, y }, road[i - 1]!, road[i]!));
      }
    }
    return Math.sqrt(nearestSq);
  }

  #roadsOf(x: number, y: number): readonly Polyline[] {
    const index = this.#indexAt(x, y);
    const type = this.tiles[index]?.type;
    // Cities have road strokes as well. Off the map the type is undefined, so the index -1 never
    // gets into the cache.
    if (type !== 'ROAD' && type !== 'CITY') return noRoads;
    let roads = this.#roads.get(index);
    if (!roads) {
      roads = getRoadStrokeSegments(this.tiles, this.mapSize, x, y).map(straighten);
      this.#roads.set(index, roads);
    }
    return roads;
  }
}

const noRoads: readonly Polyline[] = [];

/*
 * Puts up the fences of a battle layout. The layout's shape gives rules for straight segments,
 * which are turned into an ordered line of hexes inside the layout's bounds; fences then go on the
 * hexes that accept them, and next to the line if the target isn't met. Counts, lengths, mirroring
 * and tie-breaks all come from the seed with their own salts, so changing a salt changes the
 * fences that existing seeds produce.
 */
import { clamp } from '../../data/numbers';
import { hexDistance } from '../rules/hex';
import type { Hex } from '../types';
import type { FieldDraft } from './fieldDraft';
import { hashCell, seededIntInRange } from './fieldHash';
import { placeAt, placesWhere } from './hexDisc';
import { canBeShownAsObject, canPlaceTerrainObject, placeTerrainObject, type ObjectSite } from './objects';
import type { BattleLayoutShape } from './profiles';

/**
 * Inclusive on both ends, with each minimum no greater than its maximum; the layout's own values
 * may come in either order.
 */
interface Bounds {
  readonly minQ: number;
  readonly maxQ: number;
  readonly minR: number;
  readonly maxR: number;
}

/** A straight piece of fence: where it starts and which way it runs. */
interface Segment {
  /**
   * Hex k of the segment is (q + dq·k, r + dr·k).
   */
  readonly q: number;
  readonly r: number;
  readonly dq: number;
  readonly dr: number;
}

/**
 * `start` is the column near the western bound from which most shapes measure. Rules may reach
 * outside the bounds in r, because the line is cut to them afterwards.
 */
type SegmentRule = (start: number, length: number, bounds: Bounds) => Segment;

const run = (q: number, r: number, dq: number, dr: number): Segment => ({ q, r, dq, dr });

/**
 * The middle column, shifted by `side`: for columns 2 to 9 it is 6, or 7 with a side of 1.
 */
const strongpoint = ({ minQ, maxQ }: Bounds, side: number): number => clamp(Math.round((minQ + maxQ) / 2) + side, minQ, maxQ);

/** The segments of each shape in turn, again from the first when there are more. */
const segmentRules: Record<BattleLayoutShape['shape'], readonly SegmentRule[]> = {
  BROKEN_FRONT: [
    (q) => run(q, -2, 0, -1),
    (q, _, { maxQ }) => run(Math.min(maxQ, q + 1), 2, 0, 1),
    (q, length, { maxQ }) => run(Math.min(maxQ, q + 3), -Math.floor(length / 2), 1, 0),
  ],
  STAGGERED: [
    (q) => run(q, -1, 0, -1),
    (q, _, { maxQ }) => run(Math.min(maxQ, q + 2), 1, 0, 1),
    (q, _, { maxQ }) => run(Math.min(maxQ, q + 1), -5, 1, 0),
    (q, _, { maxQ }) => run(Math.min(maxQ, q + 1), 5, 1, -1),
  ],
  HALF_RING: [
    (q) => run(q, -2, 1, -1),
    (q) => run(q, 2, 0, 1),
    (q, _, { maxQ }) => run(Math.min(maxQ, q + 3), -6, 1, 0),
    (q, _, { maxQ }) => run(Math.min(maxQ, q + 3), 6, 1, -1),
  ],
  STRONGPOINT: [
    (_, __, bounds) => run(strongpoint(bounds, 0) - 1, -4, 1, 0),
    (_, __, bounds) => run(strongpoint(bounds, 1), 4, 0, -1),
  ],
  OPEN: [(q, _, { maxQ }) => run(Math.min(maxQ, q + 2), -6, 1, 0), (q, _, { maxQ }) => run(Math.min(maxQ, q + 2), 6, 1, 0)],
};

/** The hexes where the layout wants fences, mirrored in half of all camps. */
function proposeFenceLine(layout: BattleLayoutShape, { minQ, maxQ, minR, maxR }: Bounds, seed: number): readonly Hex[] {
  const segments = seededIntInRange(layout.segmentMin, layout.segmentMax, seed, 7010);
  // Mirroring flips the sign of r and is applied before the bounds check, so uneven bounds can cut
  // a mirrored line differently.
  const mirror = hashCell(7020, layout.layoutId.length, seed) < 0.5 ? -1 : 1;
  // Up to two columns in from the west, or fewer where the bounds are narrower than that.
  const start = minQ + seededIntInRange(0, Math.min(2, maxQ - minQ), seed, 7030);
  const rules = segmentRules[layout.shape];
  // Segments can cross or repeat. The map keeps each hex once, in the order it was first proposed,
  // which is the order fences are tried in.
  const line = new Map<string, Hex>();
  for (let i = 0; i < segments; i++) {
    const length = seededIntInRange(layout.segmentLengthMin, layout.segmentLengthMax, seed, 7100 + i);
    const segment = rules[i % rules.length]!(start, length, { minQ, maxQ, minR, maxR });
    // STAGGERED from column 4 with length 3 starts with (4, −1), (4, −2), (4, −3); mirrored, these
    // are (4, 1), (4, 2), (4, 3).
    for (let k = 0; k < length; k++) {
      const q = segment.q + segment.dq * k;
      const r = (segment.r + segment.dr * k) * mirror;
      const key = `${q},${r}`;
      if (q >= minQ && q <= maxQ && r >= minR && r <= maxR && !line.has(key)) line.set(key, { q, r });
    }
  }
  return [...line.values()];
}

/** Fences along the line, then beside it until there are enough; returns how many stand. */
export function placeLayoutFences(draft: FieldDraft, layout: BattleLayoutShape | undefined, site: ObjectSite): number {
  if (!layout || layout.fenceMax <= 0 || !canBeShownAsObject('FENCE')) return 0;
  const { disc } = draft;
  const { seed } = site;
  const bounds = {
    minQ: Math.min(layout.minQ, layout.maxQ),
    maxQ: Math.max(layout.minQ, layout.maxQ),
    minR: Math.min(layout.minR, layout.maxR),
    maxR: Math.max(layout.minR, layout.maxR),
  };
  // A target, not a promise: fewer stand when too few hexes accept a fence.
  const count = seededIntInRange(layout.fenceMin, layout.fenceMax, seed, 7000);
  const line = proposeFenceLine(layout, bounds, seed);
  let placed = 0;
  // `placed` runs on through both passes, so the second only fills the gap. It also shifts the
  // salt, giving each fence of a pass its own.
  const placeAlong = (places: readonly number[], salt: number): void => {
    for (const place of places) {
      if (placed >= count) return;
      if (place < 0 || !canPlaceTerrainObject(draft, place, 'FENCE', site)) continue;
      placeTerrainObject(draft, place, 'FENCE', seed, salt + placed);
      placed += 1;
    }
  };

  placeAlong(
    line.map(({ q, r }) => placeAt(disc, q, r)),
    7200,
  );
  // Without a line there is nothing to measure distance from, so no second pass is made.
  if (placed < count && line.length > 0) placeAlong(besideLine(), 7400);
  return placed;

  // Hexes within 2 of the line, nearest first, with ties broken by a seeded hash. The line's own
  // hexes are among them at distance 0.
  function besideLine(): readonly number[] {
    const distance = (place: number) =>
      line.reduce((least, hex) => Math.min(least, hexDistance(hex, { q: disc.q[place]!, r: disc.r[place]! })), Infinity);
    return placesWhere(disc, (place) => {
      const [q, r] = [disc.q[place]!, disc.r[place]!];
      return q >= bounds.minQ && q <= bounds.maxQ && r >= bounds.minR && r <= bounds.maxR;
    })
      .map((place) => ({
        place,
        distance: distance(place),
        hash: hashCell(disc.q[place]! + 7300, disc.r[place]!, seed),
      }))
      .filter(({ distance }) => distance <= 2)
      .sort((a, b) => a.distance - b.distance || a.hash - b.hash)
      .map(({ place }) => place);
  }
}

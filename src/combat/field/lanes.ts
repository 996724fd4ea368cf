/*
 * Finds, counts and opens separate ways from column 0 to the enemy's column. Each search runs over
 * the draft and a `taken` array; the way it finds is then marked there, so the next search has to
 * go elsewhere. Counting leaves the draft alone, while carving and clearing change it and mark
 * their lanes by the same rule. Natural land is carved with regard to heights, and siege maps only
 * lose objects. The crossing test is separate and looks at the whole width of the field.
 */
import { hashCell } from './fieldHash';
import { isStepTraversable, openPlaces, removeObject, type FieldDraft } from './fieldDraft';
import { placesWhere } from './hexDisc';
import { carveTerrainRoute } from './routes';
import { spread } from './spread';

/** How many separate ways must lead from the middle of the field to the enemy's line, and where that lies. */
export interface LaneDemand {
  readonly assaultTargetQ: number;
  readonly assaultMaxAbsR: number;
  readonly minAssaultLanes: number;
  /** Hexes between two lanes, themselves not counted. */
  readonly minLaneSeparation: number;
}

export const plainLaneDemand: LaneDemand = {
  assaultTargetQ: 3,
  assaultMaxAbsR: 5,
  minAssaultLanes: 1,
  minLaneSeparation: 0,
};

/**
 * A demand for more than 4 lanes could never be met by the count, and clearing would then remove
 * every obstacle it may touch.
 */
const mostLanesCounted = 4;

interface LaneSearch {
  /**
   * 1 for hexes that earlier lanes have used up. The caller keeps one array through all its
   * searches.
   */
  readonly taken: Uint8Array;
  /** False for siege maps, which have stairs: there, only obstacles count. */
  readonly knowsHeights: boolean;
  /**
   * Either the draft's `isOpen` or its `hasOpenGround`. With the second, a way may lead through
   * objects that can be removed.
   */
  readonly isFree: Uint8Array;
}

/** Lanes may share hexes in the first column and the last, but not between them. */
function findAssaultLane(draft: FieldDraft, { assaultTargetQ, assaultMaxAbsR }: LaneDemand, search: LaneSearch) {
  const { disc } = draft;
  const { taken, knowsHeights, isFree } = search;
  const isWithin = (place: number) => Math.abs(disc.r[place]!) <= assaultMaxAbsR;
  const isEnd = (place: number) => disc.q[place] === 0 || disc.q[place] === assaultTargetQ;
  // Starts nearest the middle row come first, with the place as tie-break: rows 0, −1, 1, −2, 2
  // and so on. The fixed order keeps the field the same for the same seed.
  const starts = placesWhere(disc, (place) => disc.q[place] === 0 && isWithin(place) && isFree[place] === 1).sort(
    (a, b) => Math.abs(disc.r[a]!) - Math.abs(disc.r[b]!) || a - b,
  );
  return spread(
    disc,
    starts,
    (to, from) =>
      isWithin(to) && (taken[to] === 0 || isEnd(to)) && isFree[to] === 1 && (!knowsHeights || isStepTraversable(draft, from, to)),
    (place) => disc.q[place] === assaultTargetQ && isWithin(place),
  ).way;
}

function reserveLaneCells(
  { disc }: FieldDraft,
  taken: Uint8Array,
  lane: readonly number[],
  { assaultTargetQ, minLaneSeparation }: LaneDemand,
): void {
  // The test for 0 comes first because neighbours beyond the edge are −1. Both end columns stay
  // unmarked, so lanes may share them.
  const isBetween = (place: number) => place >= 0 && disc.q[place]! > 0 && disc.q[place]! < assaultTargetQ;
  let ring = lane.filter(isBetween);
  for (const place of ring) taken[place] = 1;
  for (let width = 1; width < minLaneSeparation; width++) {
    // Steps one ring outwards. Places may turn up several times, which is harmless, as marking
    // them again changes nothing.
    ring = ring.flatMap((place) => [...disc.neighbors.subarray(place * 6, place * 6 + 6)]).filter(isBetween);
    for (const place of ring) taken[place] = 1;
  }
}

/**
 * Takes one way after another and never moves an earlier one to make room, so the result can be
 * lower than the best possible arrangement.
 */
export function countIndependentLanes(draft: FieldDraft, demand: LaneDemand, knowsHeights = true): number {
  const taken = new Uint8Array(draft.disc.count);
  for (let lanes = 0; lanes < mostLanesCounted; lanes++) {
    const lane = findAssaultLane(draft, demand, { taken, knowsHeights, isFree: draft.isOpen });
    if (!lane) return lanes;
    reserveLaneCells(draft, taken, lane, demand);
  }
  return mostLanesCounted;
}

/** The areas in the west and the east that a crossing has to connect. */
export const edges = { westMaxQ: -7, westMaxAbsR: 5, eastMinQ: 7, eastMaxAbsR: 6 };

export function hasWestEastCrossing(draft: FieldDraft, knowsHeights = true): boolean {
  const { disc, isOpen } = draft;
  // Only the starts are filtered for being open. A target is covered by the step rule, since it
  // has to be entered.
  const { way } = spread(
    disc,
    openPlaces(draft, -disc.radius, edges.westMaxQ, edges.westMaxAbsR),
    (to, from) => isOpen[to] === 1 && (!knowsHeights || isStepTraversable(draft, from, to)),
    (place) => disc.q[place]! >= edges.eastMinQ && Math.abs(disc.r[place]!) <= edges.eastMaxAbsR,
  );
  return way !== undefined;
}

/** Makes the missing lanes through natural land, as many as there is room for. */
export function carveAssaultLanes(draft: FieldDraft, demand: LaneDemand): void {
  const { disc, isOpen } = draft;
  const { assaultTargetQ, assaultMaxAbsR } = demand;
  const taken = new Uint8Array(disc.count);
  const isEnd = (place: number) => disc.q[place] === 0 || disc.q[place] === assaultTargetQ;
  for (let lanes = 0; lanes < demand.minAssaultLanes; lanes++) {
    // A way that exists already is used before any ground is changed, so only missing lanes are
    // carved.
    const lane =
      findAssaultLane(draft, demand, { taken, knowsHeights: true, isFree: isOpen }) ??
      carveTerrainRoute(draft, {
        starts: openPlaces(draft, 0, 0, assaultMaxAbsR),
        targets: placesWhere(disc, (place) => disc.q[place] === assaultTargetQ && Math.abs(disc.r[place]!) <= assaultMaxAbsR),
        // Keeps a new lane off the hexes of earlier ones, except in the end columns.
        mayUse: (place) => Math.abs(disc.r[place]!) <= assaultMaxAbsR && (isEnd(place) || taken[place] === 0),
      });
    // Without room for a lane there is nothing to mark, and the field stays with fewer lanes than
    // asked for.
    if (lane) reserveLaneCells(draft, taken, lane, demand);
  }
}

/** Removes objects on the way to a city wall. The ground itself can be walked on there. */
export function clearAssaultLanes(draft: FieldDraft, demand: LaneDemand, seed: number): void {
  const { disc, isOpen, hasOpenGround } = draft;
  const taken = new Uint8Array(disc.count);
  for (let lanes = 0; lanes < demand.minAssaultLanes; lanes++) {
    // Tries a way that is open now, then one through removable objects. If neither exists, the
    // empty lane clears and marks nothing.
    const lane =
      findAssaultLane(draft, demand, { taken, knowsHeights: false, isFree: isOpen }) ??
      findAssaultLane(draft, demand, { taken, knowsHeights: false, isFree: hasOpenGround }) ??
      [];
    // A closed hex can only come from the second search, where the ground below is open, so
    // removing its object is enough to open it.
    for (const place of lane) if (!isOpen[place]) removeObject(draft, place);
    reserveLaneCells(draft, taken, lane, demand);
  }
  // Asked again after each removal, as both parts read the draft as it stands at that moment.
  const isOpenEnough = () =>
    countIndependentLanes(draft, demand, false) >= demand.minAssaultLanes && hasWestEastCrossing(draft, false);
  // Obstacles near the middle, in an order drawn from the seed. Equal hashes keep the order of the
  // disc, because the sort is stable.
  const obstacles = placesWhere(disc, (place) => {
    const q = disc.q[place]!;
    return q >= -2 && q <= 4 && Math.abs(disc.r[place]!) <= 4 && !isOpen[place] && draft.cells[place]!.objectType !== undefined;
  }).sort((a, b) => hashCell(disc.q[a]! + 9000, disc.r[a]!, seed) - hashCell(disc.q[b]! + 9000, disc.r[b]!, seed));
  for (const place of obstacles) {
    // Checked before each removal, so clearing stops at the first moment when lanes and crossing
    // suffice.
    if (isOpenEnough()) return;
    removeObject(draft, place);
  }
}

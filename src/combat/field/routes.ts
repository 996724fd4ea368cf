/*
 * Searches for the cheapest walkable way between two sets of hexes, then reshapes the draft along
 * it. The search works on pairs of hex and ground level and changes nothing; the carving follows
 * the linked steps back from the end and lays the new heights. Connecting the deployment repeats
 * this hex by hex: carve from the main area to a hex outside it, then flood again from the same
 * anchor. The draft changes in place, so later routes build on earlier ones.
 */
import { BinaryHeap } from '../../data/binaryHeap';
import { combatConstants } from '../../data/combatConstants';
import { isStepTraversable, layCell, removeObject, terrainHeight, type FieldDraft } from './fieldDraft';
import { placesWhere } from './hexDisc';
import { spread } from './spread';

/* Makes missing ways through the land: raises or lowers ground and removes objects, as little as possible. */

interface RouteStep {
  readonly place: number;
  /** The level that the ground gets there. */
  readonly height: number;
  readonly cost: number;
  /**
   * Counts up with each push and breaks ties in cost, so that equally cheap steps leave the heap
   * in the order they came.
   */
  readonly order: number;
  readonly from: RouteStep | undefined;
}

export interface RouteRequest {
  readonly starts: readonly number[];
  readonly targets: readonly number[];
  readonly mayUse?: (place: number) => boolean;
}

/**
 * The search can meet a hex at several levels. A route that crossed it twice would ask for two
 * heights on one hex, so a step back onto its own way is refused.
 */
const visits = (step: RouteStep | undefined, place: number): boolean => {
  for (let at = step; at; at = at.from) if (at.place === place) return true;
  return false;
};

/** With `keepsLevel`, the target must keep its height. */
function findRoute(draft: FieldDraft, { starts, targets, mayUse }: RouteRequest, keepsLevel: boolean): RouteStep | undefined {
  const { disc, isOpen, hasOpenGround, groundHeight } = draft;
  const { maxTraversableHeightStep, terrainRouteHeightCost, terrainRouteObstacleCost } = combatConstants;
  const lowest = groundHeight.reduce((low, height) => Math.min(low, height));
  const highest = groundHeight.reduce((high, height) => Math.max(high, height));
  const levels = highest - lowest + 1;
  // One slot for each pair of hex and level. With levels 0 to 3 a hex has 4 slots, and hex 2 at
  // level 1 has slot 2 * 4 + 1 - 0 = 9.
  const best = new Float64Array(disc.count * levels).fill(Infinity);
  const isTarget = new Set(targets);
  const isFixed = new Set(starts);
  const waiting = new BinaryHeap<RouteStep>((a, b) => a.cost - b.cost || a.order - b.order);
  let order = 0;

  function offer(place: number, height: number, cost: number, from?: RouteStep): void {
    const state = place * levels + height - lowest;
    if (cost >= best[state]!) return;
    best[state] = cost;
    waiting.push({ place, height, cost, order: order++, from });
  }

  for (const place of starts) if (isOpen[place] && (mayUse?.(place) ?? true)) offer(place, groundHeight[place]!, 0);
  for (let step = waiting.pop(); step; step = waiting.pop()) {
    const { place, height, cost } = step;
    // Cheaper offers are pushed without taking the old ones out, so an outdated step is recognised
    // by its cost and dropped here.
    if (cost !== best[place * levels + height - lowest]) continue;
    if (isTarget.has(place) && (!keepsLevel || height === groundHeight[place])) return step;
    for (let i = place * 6; i < place * 6 + 6; i++) {
      const next = disc.neighbors[i]!;
      if (next < 0 || !hasOpenGround[next] || !(mayUse?.(next) ?? true) || visits(step, next)) continue;
      const level = groundHeight[next]!;
      const entry = cost + 1 + (isOpen[next] ? 0 : terrainRouteObstacleCost);
      const top = Math.min(highest, height + maxTraversableHeightStep);
      for (let to = Math.max(lowest, height - maxTraversableHeightStep); to <= top; to++) {
        // A start may be entered at its own level only. Elsewhere each level of change is paid
        // for: a closed hex two levels off costs 1 + terrainRouteObstacleCost + 2 *
        // terrainRouteHeightCost.
        if (to === level || !isFixed.has(next)) offer(next, to, entry + Math.abs(to - level) * terrainRouteHeightCost, step);
      }
    }
  }
  return undefined;
}

function levelGround(draft: FieldDraft, place: number, height: number): void {
  if (!draft.isOpen[place]) removeObject(draft, place);
  const cell = draft.cells[place]!;
  if (cell.groundHeight === height) return;
  layCell(draft, place, {
    ...cell,
    groundHeight: height,
    height: cell.objectType ? Math.max(height, terrainHeight(cell.type)) : height,
  });
}

/** Cuts the cheapest way from any start to any target and returns its hexes; the starts keep their levels. */
export function carveTerrainRoute(draft: FieldDraft, request: RouteRequest): readonly number[] | undefined {
  // A route that leaves the target's height alone is preferred even if it costs more; the second
  // search runs only when there is none.
  const end = findRoute(draft, request, true) ?? findRoute(draft, request, false);
  if (!end) return undefined;
  const steps: RouteStep[] = [];
  for (let step: RouteStep | undefined = end; step; step = step.from) steps.push(step);
  // reverse() turns the array itself, so the list returned below also runs from start to target.
  for (const { place, height } of steps.reverse()) levelGround(draft, place, height);
  return steps.map(({ place }) => place);
}

/** Everything that can be walked to from a hex, that hex first; nothing from a closed one. */
const floodReachableCells = (draft: FieldDraft, start: number): readonly number[] =>
  draft.isOpen[start]
    ? spread(draft.disc, [start], (to, from) => draft.isOpen[to] === 1 && isStepTraversable(draft, from, to)).order
    : [];

/** The largest connected area; of several, the first. */
function mainRegion(draft: FieldDraft): readonly number[] {
  const isVisited = new Uint8Array(draft.disc.count);
  let largest: readonly number[] = [];
  for (const start of placesWhere(draft.disc, (place) => draft.isOpen[place] === 1)) {
    if (isVisited[start]) continue;
    const region = floodReachableCells(draft, start);
    for (const place of region) isVisited[place] = 1;
    if (region.length > largest.length) largest = region;
  }
  return largest;
}

/** Connects the hexes where units start with the main area of the field. */
export function connectDeploymentCells(draft: FieldDraft, deployment: Iterable<number>): void {
  const { disc, hasOpenGround } = draft;
  let region = new Set(mainRegion(draft));
  // As one of the starts, the anchor keeps its level through each carving, so the floods below can
  // begin there again. Without any open hex there is no anchor and nothing to connect.
  const [anchor] = region;
  if (anchor === undefined) return;
  for (const place of deployment) {
    if (region.has(place) || !hasOpenGround[place]) continue;
    const key = disc.keys[place]!;
    if (!carveTerrainRoute(draft, { starts: [...region], targets: [place] }))
      throw new Error(`Cannot connect natural battlefield deployment at ${key}`);
    region = new Set(floodReachableCells(draft, anchor));
    if (!region.has(place)) throw new Error(`Invalid natural battlefield slope at ${key}`);
  }
}

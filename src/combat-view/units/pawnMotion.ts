import { uiConfig } from '../../data/uiConfig';
import type { PawnPoint } from './pawnBox';

/** Where a unit is seen, and the way it is on. */
export interface PawnPlace extends PawnPoint {
  readonly way?: Way;
}

interface Way {
  readonly from: PawnPoint;
  readonly to: PawnPoint;
  readonly startedAt: number;
  readonly durationMs: number;
  /** The share of the way that lies behind. */
  readonly progress: number;
}

const { combatUnitMoveLerpFactor: share, combatUnitMoveSnapDistancePx: snapDistance } = uiConfig;
/** Each of these steps covers the same share of the rest of the way, however fast the screen is. */
const stepMs = 1000 / uiConfig.combatUnitMoveReferenceFps;

const isSamePawnPosition = (a: PawnPoint, b: PawnPoint): boolean => a.x === b.x && a.y === b.y && a.groundY === b.groundY;

const pointOf = ({ x, y, groundY }: PawnPoint): PawnPoint => ({ x, y, groundY });

const between = (from: PawnPoint, to: PawnPoint, progress: number): PawnPoint => ({
  x: from.x + (to.x - from.x) * progress,
  y: from.y + (to.y - from.y) * progress,
  groundY: from.groundY + (to.groundY - from.groundY) * progress,
});

function setOut(place: PawnPlace, target: PawnPoint, now: number): PawnPlace {
  const distance = Math.max(Math.abs(target.x - place.x), Math.abs(target.y - place.y), Math.abs(target.groundY - place.groundY));
  if (distance <= snapDistance) return pointOf(target);
  const steps = Math.ceil(Math.log(snapDistance / distance) / Math.log(1 - share));
  // as if it had begun a step ago, so that the first frame moves already
  const way = {
    from: pointOf(place),
    to: pointOf(target),
    startedAt: now - stepMs,
    durationMs: (steps + 1) * stepMs,
    progress: 0,
  };
  return { ...pointOf(place), way };
}

/** The next place on the way to the target; the very same one when the unit stands there. A new target turns it where it is. */
export function stepPawnMotion(place: PawnPlace, target: PawnPoint, now: number): PawnPlace {
  const { way } = isSamePawnPosition(place.way?.to ?? place, target) ? place : (place = setOut(place, target, now));
  if (!way) return place;
  const elapsed = Math.max(0, now - way.startedAt);
  // allows for rounding errors, which grow with `now`
  if (elapsed + Number.EPSILON * Math.max(1, Math.abs(now)) >= way.durationMs) return way.to;
  const progress = 1 - (1 - share) ** (elapsed / stepMs);
  return { ...between(way.from, way.to, progress), way: { ...way, progress } };
}

/** The same place on land that is shown higher or lower than before; `yOf` gives the new height of a point. */
export function reprojectPawnMotion(place: PawnPlace, yOf: (point: PawnPoint) => number): PawnPlace {
  const moved = (point: PawnPoint): PawnPoint => ({ ...pointOf(point), y: yOf(point) });
  if (!place.way) return moved(place);
  const way = { ...place.way, from: moved(place.way.from), to: moved(place.way.to) };
  return { ...between(way.from, way.to, way.progress), way };
}

/*
 * Works out what can go wrong with a shot between two hexes: terrain that blocks sight, a unit or
 * object before the target that catches it, and a neighbour of the target that a miss may hit.
 * analyzeLineOfFire gathers this into one report and draws nothing. rollScatter makes the one
 * random decision and tells only whether the shot strays, not whom it hits. The one state kept
 * between calls is the cache of lines.
 */
import { combatConstants } from '../../data/combatConstants';
import { clamp } from '../../data/numbers';
import { getPerkEffectValue } from '../../data/perks';
import type { RandomSource } from '../../data/random';
import { combatTerrainTypes } from '../../data/terrainTypes';
import type { CombatState, CombatTerrainCell, CombatUnit, Hex, TerrainGrid } from '../types';
import { lineOfFireBlockChanceMultiplier } from './equipmentEffects';
import { findUnitAtHex, isActiveUnit } from './footprint';
import { axialToCube, cellAt, type CubePosition, hexDistance, hexNeighbors } from './hex';
import { getIntactShield } from './hitPerks';
import { hasPerk } from './perkEffects';

/** What may stop a shot over more than one hex, catch it, or be hit by a miss. */
export interface LineOfFireReport {
  readonly distance: number;
  readonly sightBlocked: boolean;
  /** In order from the shooter. */
  readonly sightBlockers: readonly SightBlocker[];
  /**
   * Empty while sight is blocked, because the shot isn't examined for obstructions then.
   */
  readonly obstructionCandidates: readonly ObstructionCandidate[];
  /**
   * One chance for the whole shot: two candidates don't raise it above that of one.
   */
  readonly obstructionBlockChance: number;
  readonly redirectHitPenalty: number;
  /**
   * Filled even when sight is blocked, and without regard to the shield, which only rollScatter
   * asks about.
   */
  readonly scatterCandidates: readonly CombatUnit[];
  readonly scatterChance: number;
  readonly scatterHitPenalty: number;
}

export interface SightBlocker {
  readonly pos: Hex;
  readonly terrainType: string;
  readonly height: number;
}

/** A unit or object beside the target, nearer to the shooter. */
export type ObstructionCandidate =
  | { readonly kind: 'UNIT'; readonly pos: Hex; readonly weight: number; readonly unit: CombatUnit }
  | { readonly kind: 'TERRAIN'; readonly pos: Hex; readonly weight: number; readonly terrainType: string };

type Grid = TerrainGrid | undefined;

/** Tables write a chance as 0.75 or as 75. */
function toChanceFraction(value: number): number {
  if (!Number.isFinite(value)) return 0;
  // So 75 becomes 0.75 and 250 becomes 1; exactly 1 is read as certainty, not as one percent.
  return clamp(value > 1 ? value / 100 : value, 0, 1);
}

// The line

/** The hex that a point between hexes lies in; a point on a border always falls to the same side. */
function roundToHex({ x, y, z }: CubePosition): Hex {
  // The rounded coordinates may no longer add up to 0, so one of them, the one moved farthest, is
  // worked out again from the other two. Halfway to 4,−1 the point is 2, −1.5, −0.5 and rounds to
  // 2, −1, 0. y and z are off by 0.5 each; the tie goes to z, which becomes 0 − 2 + 1 = −1.
  const [rx, ry, rz] = [Math.round(x), Math.round(y), Math.round(z)];
  const [dx, dy, dz] = [Math.abs(rx - x), Math.abs(ry - y), Math.abs(rz - z)];
  // Adding 0 turns −0 into 0.
  if (dx > dy && dx > dz) return { q: 0 - ry - rz, r: rz + 0 };
  return { q: rx + 0, r: dy > dz ? rz + 0 : 0 - rx - ry };
}

const lines = new Map<number, readonly Hex[]>();

/** The straight way from the centre to a hex; worked out once for each direction and length. */
function lineFromCentre(to: Hex): readonly Hex[] {
  // Packs the offset into one number, unique while r stays within −2048 to 2047: 4,−1 gives 16383,
  // while 0,4096 and 1,0 would share a key.
  const key = to.q * 4096 + to.r;
  let line = lines.get(key);
  if (!line) {
    const steps = hexDistance({ q: 0, r: 0 }, to);
    const { x, y, z } = axialToCube(to);
    line = Array.from({ length: steps + 1 }, (_, step) => {
      // A hex to itself has 0 steps, and 0 / 0 would give NaN.
      const share = steps === 0 ? 0 : step / steps;
      return roundToHex({ x: x * share, y: y * share, z: z * share });
    });
    lines.set(key, line);
  }
  return line;
}

/**
 * Works on the offset alone, so equal offsets round alike wherever they start. The hexes returned
 * are new objects, so the cached ones stay untouched.
 */
export const hexLine = (from: Hex, to: Hex): Hex[] =>
  lineFromCentre({ q: to.q - from.q, r: to.r - from.r }).map(({ q, r }) => ({ q: from.q + q, r: from.r + r }));

const cellHeight = (cell: CombatTerrainCell | undefined): number =>
  cell ? (cell.height ?? combatTerrainTypes.get(cell.type)?.height ?? 0) : 0;

export function getSightBlockers(from: Hex, to: Hex, grid: Grid): SightBlocker[] {
  if (!grid) return [];
  const targetHeight = cellHeight(cellAt(grid, to));
  // The higher end sets the eye line, so with one end on 3 a wall of 2 blocks neither the shot
  // down nor the shot up.
  const eyeLine = Math.max(cellHeight(cellAt(grid, from)), targetHeight);
  // The ends are cut off: cover on the target's own hex doesn't hide it, and adjacent hexes have
  // nothing between them.
  return hexLine(from, to)
    .slice(1, -1)
    .flatMap((pos) => {
      const cell = cellAt(grid, pos);
      if (!cell || !combatTerrainTypes.get(cell.type)?.blocksLineOfSight) return [];
      const height = cellHeight(cell);
      // A target as high as the wall can be seen over it.
      const isOverlooked = cell.type === 'CITY_WALL' && height <= targetHeight;
      // Equal height blocks: a boulder of 2 hides a target on 2, while a city wall of 2 doesn't.
      return height < eyeLine || isOverlooked ? [] : [{ pos, terrainType: cell.type, height }];
    });
}

// What catches the shot

/** Units of both teams may catch the shot, except an ally right beside the shooter. */
export function findObstructionCandidates(
  shooter: CombatUnit,
  target: CombatUnit,
  units: readonly CombatUnit[],
  grid: Grid,
): ObstructionCandidate[] {
  const distance = hexDistance(shooter.combatPos, target.combatPos);
  if (distance <= combatConstants.lineOfFireObstructionMinDistance) return [];
  const targetHeight = cellHeight(cellAt(grid, target.combatPos));

  return hexNeighbors(target.combatPos.q, target.combatPos.r)
    .flatMap((pos): ObstructionCandidate[] => {
      const toShooter = hexDistance(pos, shooter.combatPos);
      // Only neighbours nearer to the shooter lie before the target: one hex for a shot along an
      // axis, two for a skewed one.
      if (toShooter >= distance) return [];
      const cell = cellAt(grid, pos);
      // A target at least 2 higher is shot at over its neighbour, even if a unit stands there.
      if (targetHeight - cellHeight(cell) >= 2) return [];
      // A unit goes before the terrain it stands on, and an ally who leans aside takes that cover
      // out as well.
      const unit = findUnitAtHex(units, pos, ({ id }) => id !== shooter.id && id !== target.id);
      if (unit) {
        const leansAside = toShooter <= 1 && unit.team === shooter.team;
        return leansAside ? [] : [{ kind: 'UNIT', pos, weight: combatConstants.lineOfFireUnitWeight, unit }];
      }
      return cell && combatTerrainTypes.get(cell.type)?.lineOfFireCover
        ? [{ kind: 'TERRAIN', pos, weight: combatConstants.lineOfFireTerrainWeight, terrainType: cell.type }]
        : [];
    })
    .filter(({ weight }) => weight > 0);
}

export function lineOfFireBlockChance(shooter: CombatUnit, isObstructed: boolean): number {
  if (!isObstructed) return 0;
  const usual = toChanceFraction(combatConstants.lineOfFireBlockChance);
  // Math.min keeps the perk from raising the chance.
  const chance = hasPerk(shooter, 'bullseye')
    ? Math.min(usual, toChanceFraction(getPerkEffectValue('bullseye', 'lineOfFireBlockChance', usual)))
    : usual;
  return toChanceFraction(chance * lineOfFireBlockChanceMultiplier(shooter));
}

// Where a miss goes

export function scatterChance(shooter: CombatUnit): number {
  const chance = toChanceFraction(
    shooter.team === 'PLAYER' ? combatConstants.scatterPlayerChance : combatConstants.scatterNonPlayerChance,
  );
  if (!hasPerk(shooter, 'bullseye')) return chance;
  return toChanceFraction(chance * Math.max(0, getPerkEffectValue('bullseye', 'scatterChanceMult', 1)));
}

/** A stray shot of the player's units may hit their own side; one of the enemy's can't, by the present table. */
function getScatterCandidates(shooter: CombatUnit, target: CombatUnit, { units }: Pick<CombatState, 'units'>): CombatUnit[] {
  if (hexDistance(shooter.combatPos, target.combatPos) <= combatConstants.lineOfFireMinDistance) return [];
  const sparesFriends = shooter.team !== 'PLAYER' && combatConstants.scatterNonPlayerAvoidFriendly > 0;
  // A distance of exactly 1 leaves out the target itself, but takes in hexes behind it as well as
  // before it.
  return units.filter(
    (unit) =>
      hexDistance(unit.combatPos, target.combatPos) === 1 &&
      isActiveUnit(unit) &&
      unit.id !== shooter.id &&
      !(sparesFriends && unit.team === shooter.team),
  );
}

/** A shot that the shield stopped can't hit anybody else. */
function isTurnedByShield(target: CombatUnit, finalChance: number, defenseRoll: number): boolean {
  const shield = getIntactShield(target);
  if (!shield) return false;
  const wall = target.isShieldWall ? combatConstants.scatterShieldWallBonus : 0;
  const defense = Math.max(0, (shield.rangedBonus ?? shield.defenseBonus ?? 0) + wall);
  // The shield's span lies on top of the final chance: with a chance of 40, a defense of 10 and a
  // multiplier of 2, rolls up to 60 stop at it. A defense of 0 stops nothing, however low the
  // roll.
  return defense > 0 && defenseRoll <= finalChance + defense * combatConstants.scatterShieldDefenseMultiplier;
}

export function rollScatter(
  shooter: CombatUnit,
  target: CombatUnit,
  state: Pick<CombatState, 'units'>,
  finalChance: number,
  defenseRoll: number,
  random: RandomSource = Math.random,
): boolean {
  if (getScatterCandidates(shooter, target, state).length === 0) return false;
  // The order saves draws: with nobody beside the target, or the shot in the shield, random isn't
  // called and a seeded sequence stays where it was.
  return !isTurnedByShield(target, finalChance, defenseRoll) && random() < scatterChance(shooter);
}

// The report

export function analyzeLineOfFire(
  shooter: CombatUnit,
  target: CombatUnit,
  state: Pick<CombatState, 'units' | 'terrainGrid'>,
): LineOfFireReport {
  const sightBlockers = getSightBlockers(shooter.combatPos, target.combatPos, state.terrainGrid);
  const sightBlocked = sightBlockers.length > 0;
  const obstructionCandidates = sightBlocked ? [] : findObstructionCandidates(shooter, target, state.units, state.terrainGrid);
  return {
    distance: hexDistance(shooter.combatPos, target.combatPos),
    sightBlocked,
    sightBlockers,
    obstructionCandidates,
    obstructionBlockChance: lineOfFireBlockChance(shooter, obstructionCandidates.length > 0),
    redirectHitPenalty: Math.max(0, combatConstants.lineOfFireRedirectHitPenalty),
    scatterCandidates: getScatterCandidates(shooter, target, state),
    scatterChance: scatterChance(shooter),
    scatterHitPenalty: Math.max(0, combatConstants.scatterHitPenalty),
  };
}

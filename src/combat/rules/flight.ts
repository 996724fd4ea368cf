import { combatConstants } from '../../data/combatConstants';
import { clamp } from '../../data/numbers';
import type { MoraleState } from '../../people/types';
import type { BattleRandom, CombatState, CombatUnit, Hex, Team } from '../types';
import { getUnitFootprintHexes, isActiveUnit, unitsByHexCode } from './footprint';
import {
  canMoveAcrossHeight,
  hexCodeOf,
  hexDistance,
  hexKey,
  hexNeighbors,
  isBattlefieldEdgeHex,
  isInsideBattlefield,
} from './hex';
import { getMoraleIndex, type MoraleCheckResult, moraleFromIndex, rollMoraleCheck } from './morale';
import { isNetted } from './nets';
import { hasPerk, type Learned } from './perkEffects';
import { getSiegeGateBlockedHexes, isHexFreeOfSiegeGate, isPassableTerrainHex } from './siegeRam';

/** A hex of a search, and where it was reached from. */
interface Step {
  readonly hex: Hex;
  readonly from: Step | null;
}

function pathTo(end: Step): Hex[] {
  const path: Hex[] = [];
  for (let step = end; step.from; step = step.from) path.push(step.hex);
  return path.reverse();
}

/** How far the nearest enemy is from a hex; each hex is measured once. */
function measureThreat(unit: CombatUnit, { units }: CombatState): ((hex: Hex) => number) | null {
  const enemyHexes = units.filter((other) => other.team !== unit.team && isActiveUnit(other)).flatMap(getUnitFootprintHexes);
  if (enemyHexes.length === 0) return null;
  const measured = new Map<number, number>();
  return (hex) => {
    const code = hexCodeOf(hex);
    let distance = measured.get(code);
    if (distance === undefined) {
      distance = enemyHexes.reduce((least, enemy) => Math.min(least, hexDistance(enemy, hex)), Infinity);
      measured.set(code, distance);
    }
    return distance;
  };
}

/** The shortest way to the edge of the field. Among equally short ones it prefers hexes farther from enemies. */
function findWayOut(unit: CombatUnit, state: CombatState): Hex[] | null {
  const occupants = unitsByHexCode(state.units);
  const behindGate = getSiegeGateBlockedHexes(state);
  const threatOf = measureThreat(unit, state);
  const reached = new Set([hexCodeOf(unit.combatPos)]);

  const isOpen = (hex: Hex): boolean => {
    const occupant = occupants.get(hexCodeOf(hex));
    return (
      (!occupant || occupant.id === unit.id) &&
      isInsideBattlefield(hex, state) &&
      !(behindGate.size > 0 && behindGate.has(hexKey(hex))) &&
      isPassableTerrainHex(state, hex)
    );
  };

  const queue: Step[] = [{ hex: unit.combatPos, from: null }];
  for (const step of queue) {
    if (isBattlefieldEdgeHex(step.hex, state) && isHexFreeOfSiegeGate(state, step.hex)) return pathTo(step);
    const neighbors = hexNeighbors(step.hex.q, step.hex.r);
    if (threatOf) neighbors.sort((a, b) => threatOf(b) - threatOf(a));
    for (const hex of neighbors) {
      const code = hexCodeOf(hex);
      if (reached.has(code) || !isOpen(hex) || !canMoveAcrossHeight(state, step.hex, hex)) continue;
      reached.add(code);
      queue.push({ hex, from: step });
    }
  }
  return null;
}

/** This turn's steps towards the edge: empty for a unit that stands on it, null for one that can't flee. */
export function findFleePath(unit: CombatUnit, state: CombatState): readonly Hex[] | null {
  if (!isActiveUnit(unit) || isNetted(unit) || !isInsideBattlefield(unit.combatPos, state)) return null;
  if (isBattlefieldEdgeHex(unit.combatPos, state)) return [];
  const way = findWayOut(unit, state) ?? [];
  const isFree = (hex: Hex): boolean => isHexFreeOfSiegeGate(state, hex);
  // A fallen gate may be run through, but nobody stops in it: whoever stands right before it runs on to the first hex behind it.
  const stop = way.slice(0, combatConstants.moraleFleeMoveDistance).findLastIndex(isFree);
  const end = stop < 0 ? way.findIndex(isFree) : stop;
  return end < 0 ? null : way.slice(0, end + 1);
}

export function getFleeDestination(unit: CombatUnit, state: CombatState): Hex | null {
  const path = findFleePath(unit, state);
  return path && (path.at(-1) ?? unit.combatPos);
}

/** A fleeing unit may recover while no enemy is near. Null when there is nothing to check. */
export function checkFleeRecovery(unit: CombatUnit, state: CombatState, random?: BattleRandom): MoraleCheckResult | null {
  if (unit.morale !== 'FLEEING') return null;
  const isPursued = state.units.some(
    (other) =>
      other.team !== unit.team &&
      isActiveUnit(other) &&
      hexDistance(other.combatPos, unit.combatPos) <= combatConstants.moraleFleeRecoveryBlockEnemyRange,
  );
  return isPursued ? null : rollMoraleCheck(unit, state, 'TURN_START', random);
}

export interface RallyConfig {
  readonly abilityId: string;
  readonly displayName: string;
  readonly range: number;
  /** Morale steps up for units that are steady or wavering. */
  readonly defaultBoostSteps: number;
  /** Morale steps up for units that are breaking or fleeing. */
  readonly severeBoostSteps: number;
  readonly rallyEnhanced: boolean;
}

const shout: RallyConfig = {
  abilityId: 'RALLY_SKILL',
  displayName: '振军',
  range: combatConstants.moraleRallyRange,
  defaultBoostSteps: combatConstants.moraleRallyBoostSteps,
  severeBoostSteps: combatConstants.moraleRallySevereBoostSteps,
  rallyEnhanced: false,
};

const banner: RallyConfig = {
  abilityId: 'BANNER_INSPIRE_SKILL',
  displayName: '振奋',
  range: combatConstants.moraleBannerInspireRange,
  defaultBoostSteps: combatConstants.moraleBannerInspireBoostSteps,
  severeBoostSteps: combatConstants.moraleBannerInspireSevereBoostSteps,
  rallyEnhanced: false,
};

const bannerOfARallier: RallyConfig = {
  ...banner,
  range: combatConstants.moraleBannerInspireRallyRange,
  severeBoostSteps: combatConstants.moraleBannerInspireRallySevereBoostSteps,
  rallyEnhanced: true,
};

export function getRallyConfig(abilityId: string, unit: Learned): RallyConfig | null {
  if (abilityId === shout.abilityId) return shout;
  if (abilityId !== banner.abilityId) return null;
  return hasPerk(unit, 'rally') ? bannerOfARallier : banner;
}

export const getRallyBoostSteps = (config: RallyConfig, morale: MoraleState): number =>
  morale === 'FLEEING' || morale === 'BREAKING' ? config.severeBoostSteps : config.defaultBoostSteps;

export function raiseMorale(morale: MoraleState, steps: number): MoraleState {
  const index = getMoraleIndex(morale);
  return index < 0 ? morale : moraleFromIndex(clamp(index - steps, 0, index));
}

/** True when every unit of the team that counts is dead, gone or fleeing. */
export const isTeamRouted = (team: Team, { units }: Pick<CombatState, 'units'>): boolean =>
  !units.some(
    (unit) => unit.team === team && unit.countsForTeamRout !== false && isActiveUnit(unit) && unit.morale !== 'FLEEING',
  );

import { combatConstants } from '../../data/combatConstants';
import { getAiBehaviorConfig } from '../../data/creatures';
import { getWeaponClass } from '../../data/items/labels';
import type { WeaponClass } from '../../data/items/types';
import { remembered } from '../../data/remember';
import {
  canMoveAcrossHeight,
  distanceToBattlefieldEdge,
  hexCodeOf,
  hexDistance,
  hexFromCode,
  hexNeighbors,
  isInsideBattlefield,
} from '../rules/hex';
import { findZocFreeAttackers, isInEnemyZoc } from '../rules/zoneOfControl';
import type { CombatUnit, Hex, Team } from '../types';
import { type AiContext, isActionBlocked } from './context';
import { type ApproachField, blocksAiMovement, buildMeleeApproachField, waysFor } from './ground';
import { type ReachableHex, reachableHexes } from './reach';

/* Which places are worth standing on, and which of them to go to. */

const usualRanges: Partial<Record<WeaponClass, number>> = { bow: 4, crossbow: 4, throw: 3 };

/** How far from its target a unit likes to fight. */
export function getPreferredRange(unit: CombatUnit): number {
  const config = getAiBehaviorConfig(unit);
  if (config?.behaviorTree === 'GHOST' && config.preferredRange >= 1) return config.preferredRange;
  const { mainHand } = unit.equipment;
  if ((mainHand?.preferredRange ?? 0) >= 1) return mainHand!.preferredRange!;
  return usualRanges[getWeaponClass(mainHand) ?? 'sword'] ?? 1;
}

// Behind the line

/** The allies behind whom archers stay. */
export const getMeleeScreenAllies = remembered(({ allies }: AiContext): readonly CombatUnit[] =>
  allies.filter((ally) => getPreferredRange(ally) === 1),
);

/** Enemies come from the east: their front is at their westernmost unit, the player's at his easternmost. */
export const getFrontLineQ = (team: Team, allies: readonly CombatUnit[]): number =>
  allies.reduce(
    (front, { combatPos }) => (team === 'ENEMY' ? Math.min(front, combatPos.q) : Math.max(front, combatPos.q)),
    team === 'ENEMY' ? Infinity : -Infinity,
  );

/** Positive behind the line, negative ahead of it. */
export const getDepthBehindLine = (team: Team, hex: Hex, lineQ: number): number =>
  team === 'ENEMY' ? hex.q - lineQ : lineQ - hex.q;

export const isAheadOfFrontLine = (team: Team, hex: Hex, allies: readonly CombatUnit[]): boolean =>
  allies.length > 0 && getDepthBehindLine(team, hex, getFrontLineQ(team, allies)) < 0;

function applyRangedScreenScore(hex: Hex, score: number, context: AiContext): number {
  const { unit } = context;
  const screen = getMeleeScreenAllies(context);
  if (screen.length === 0 || getPreferredRange(unit) <= 1) return score;
  const { rangedScreenAheadBasePenalty, rangedScreenAheadTilePenalty } = combatConstants;
  const ahead = -getDepthBehindLine(unit.team, hex, getFrontLineQ(unit.team, screen));
  if (ahead > 0) return score - rangedScreenAheadBasePenalty - ahead * rangedScreenAheadTilePenalty;

  const distances = screen.map(({ combatPos }) => hexDistance(combatPos, hex));
  const closeBy = distances.filter((distance) => distance <= 2).length;
  const tooFar = Math.max(0, Math.min(...distances) - Math.max(0, combatConstants.rangedScreenSupportRadius));
  return score + combatConstants.rangedScreenNearbyAllyBonus * closeBy - rangedScreenAheadTilePenalty * tooFar;
}

// The worth of a place

function rangeScore(distance: number, preferredRange: number): number {
  if (preferredRange <= 1) return distance <= preferredRange ? 100 - 10 * distance : 80 - 5 * distance;
  return distance > preferredRange
    ? 100 - (distance - preferredRange) * combatConstants.aiPositionFarRangePenaltyPerHex
    : 100 - (preferredRange - distance) * combatConstants.aiPositionCloseRangePenaltyPerHex;
}

/** The penalty for a hex in an enemy's zone of control. */
function zocRisk(hex: Hex, distance: number, preferredRange: number, context: AiContext): number {
  const { unit, state, riskProfile: profile, hpPercent, moraleIndex, allies } = context;
  if (!isInEnemyZoc(hex, unit, state)) return 0;
  const threats = findZocFreeAttackers(hex, unit, state).length;
  const wounds = hpPercent < 0.25 ? Math.round(profile.lowHpPenalty * 1.4) : hpPercent < 0.5 ? profile.lowHpPenalty : 0;
  const fear = Math.max(0, moraleIndex - 1) * profile.lowMoralePenalty;
  const support = allies.filter(({ combatPos }) => hexDistance(combatPos, hex) === 1).length * profile.allySupportReduction;
  const engaged = preferredRange === 1 ? engagement(distance, profile.engageBonus) : 0;
  const penalty =
    profile.zocBasePenalty + (threats > 0 ? threats * profile.zocThreatPenalty : 8) + wounds + fear - support - engaged;
  return Math.max(0, penalty);
}

function engagement(distance: number, bonus: number): number {
  if (distance <= 1) return bonus;
  return distance === 2 ? Math.floor(bonus * 0.5) : 0;
}

/** Ranged units avoid the edge of the field, where they can't fall back. */
function edgePenalty(hex: Hex, preferredRange: number, { state }: AiContext): number {
  if (preferredRange <= 1) return 0;
  return Math.max(0, 3 - distanceToBattlefieldEdge(hex, state)) * 5;
}

/** The score of a hex before the side's tactic changes it. */
function scoreGround(hex: Hex, targetHex: Hex, preferredRange: number, context: AiContext): number {
  const distance = hexDistance(hex, targetHex);
  const score = rangeScore(distance, preferredRange) - zocRisk(hex, distance, preferredRange, context);
  return applyRangedScreenScore(hex, score, context);
}

/** How good a hex is for a unit that wants to fight the target from `preferredRange`. */
export function scorePosition(hex: Hex, targetHex: Hex, preferredRange: number, context: AiContext): number {
  const screened = scoreGround(hex, targetHex, preferredRange, context);
  const modified = context.tactics.positionModifier?.(hex, screened, context) ?? screened;
  return modified - edgePenalty(hex, preferredRange, context);
}

// The way to a target

const approachFields = remembered(({ unit, state }: AiContext) => {
  const fields = new Map<number, ApproachField>();
  return (targetHex: Hex): ApproachField => {
    const code = hexCodeOf(targetHex);
    let field = fields.get(code);
    if (!field) fields.set(code, (field = buildMeleeApproachField(unit, targetHex, state)));
    return field;
  };
});

/** Steps on foot until the unit stands beside the hex. */
export const walkTo = (targetHex: Hex, context: AiContext): number => approachFields(context)(targetHex)(context.unit.combatPos);

const furthestLook = 4;

/** Whether a few steps on from a hex lead nearer to the target, or into a dead end. */
function canProgressTowardTarget(hex: Hex, targetHex: Hex, { unit, state }: AiContext): boolean {
  const { stepsFrom, isBarred } = waysFor(unit, state);
  const distance = hexDistance(hex, targetHex);
  const seen = new Set([hexCodeOf(hex), hexCodeOf(unit.combatPos)]);
  let edge: readonly number[] = [hexCodeOf(hex)];
  for (let steps = 0; steps < furthestLook; steps++) {
    const next: number[] = [];
    for (const code of edge.flatMap(stepsFrom)) {
      if (seen.has(code) || isBarred(code)) continue;
      if (hexDistance(hexFromCode(code), targetHex) < distance) return true;
      seen.add(code);
      next.push(code);
    }
    edge = next;
  }
  return false;
}

/** All neighbouring hexes nearer to the target are blocked, so that the unit has to go round. */
function isBlockedFromCloserHexes(targetHex: Hex, { unit, state }: AiContext): boolean {
  const { combatPos } = unit;
  const distance = hexDistance(combatPos, targetHex);
  const closer = hexNeighbors(combatPos.q, combatPos.r).filter(
    (hex) => isInsideBattlefield(hex, state) && hexDistance(hex, targetHex) < distance,
  );
  const isShut = (hex: Hex) => blocksAiMovement(hex, unit, state) || !canMoveAcrossHeight(state, combatPos, hex);
  return closer.length > 0 && closer.every(isShut);
}

export interface ApproachOptions {
  /** Go nearer even where standing still looks better. */
  readonly allowFallbackAdvance?: boolean;
  /** The most action points to spend on the way. */
  readonly maxCost?: number;
  readonly isPositionAllowed?: (hex: Hex) => boolean;
}

interface Candidate extends ReachableHex {
  readonly score: number;
}

/** So badly wounded, or with such low morale, that it avoids danger. */
const isInEmergency = ({ hpPercent, moraleIndex, riskProfile }: AiContext): boolean =>
  hpPercent < riskProfile.emergencyHpThreshold || moraleIndex >= riskProfile.emergencyMoraleIndex;

/** Hanging back makes sense only while an unhurt ally fights on. Else two wounded sides would never attack each other. */
const isLastHope = ({ allies, moraleIndex, riskProfile }: AiContext): boolean =>
  moraleIndex < riskProfile.emergencyMoraleIndex &&
  allies.every(({ hp, maxHp, isCombatStructure }) => isCombatStructure || hp < maxHp / 2);

/** Where to go to fight the target from `preferredRange`, or null to stay. */
export function findApproachPosition(
  targetHex: Hex,
  preferredRange: number,
  context: AiContext,
  { allowFallbackAdvance = false, maxCost = Infinity, isPositionAllowed = () => true }: ApproachOptions = {},
): Hex | null {
  const { unit, blockedActions } = context;
  if (unit.currentAP < 2) return null;
  const candidates = [...reachableHexes(context).values()]
    .filter(({ pos, cost }) => cost <= maxCost && isPositionAllowed(pos))
    .filter(({ pos }) => !isActionBlocked({ type: 'MOVE', targetPos: pos }, blockedActions))
    .map((hex): Candidate => ({ ...hex, score: scorePosition(hex.pos, targetHex, preferredRange, context) - hex.cost }));
  const advances = allowFallbackAdvance && preferredRange === 1;
  const staying = scorePosition(unit.combatPos, targetHex, preferredRange, context);
  if (!advances) return findBetterPlace(candidates, staying);
  const onward = leadingOn(candidates, targetHex, context);
  return findDetour(onward, targetHex, context) ?? findBetterPlace(onward, staying) ?? findAdvance(onward, targetHex, context);
}

/** When the walk to the target is longer than it looks, round a marsh or up the stairs of a wall: the hex that shortens it most. */
function findDetour(candidates: readonly Candidate[], targetHex: Hex, context: AiContext): Hex | null {
  const { unit, state, inZoC } = context;
  if (!state.terrainGrid || inZoC || (isInEmergency(context) && !isLastHope(context))) return null;
  const stepsFrom = approachFields(context)(targetHex);
  const steps = stepsFrom(unit.combatPos);
  if (steps === Infinity || steps < hexDistance(unit.combatPos, targetHex)) return null;

  let best: (Candidate & { steps: number }) | null = null;
  for (const candidate of candidates) {
    const left = stepsFrom(candidate.pos);
    const isBetter = best ? left < best.steps || (left === best.steps && candidate.score > best.score) : left < steps;
    if (isBetter) best = { ...candidate, steps: left };
  }
  return best?.pos ?? null;
}

/** Leaves out hexes from which the way to the target is longer, even if they are nearer to it in a straight line. */
function leadingOn(candidates: readonly Candidate[], targetHex: Hex, context: AiContext): readonly Candidate[] {
  if (!context.state.terrainGrid || context.inZoC) return candidates;
  const stepsFrom = approachFields(context)(targetHex);
  const steps = stepsFrom(context.unit.combatPos);
  return candidates.filter(({ pos }) => stepsFrom(pos) <= steps);
}

/** The unit moves only if that gains more than 1 point. */
function findBetterPlace(candidates: readonly Candidate[], staying: number): Hex | null {
  let best: Candidate | null = null;
  for (const candidate of candidates) if (candidate.score > (best?.score ?? staying) + 1) best = candidate;
  return best?.pos ?? null;
}

/**
 * Whether the unit accepts the risk of a place nearer to the target. The tactic's bonus for allies beside it doesn't count here:
 * else the units of a formation would hold each other back for ever.
 */
function riskLimitOf(targetHex: Hex, context: AiContext): (place: Candidate) => boolean {
  if (isLastHope(context)) return () => true;
  if (isInEmergency(context)) return () => false;
  const least = scoreGround(context.unit.combatPos, targetHex, 1, context) - context.riskProfile.fallbackAdvanceTolerance;
  return ({ pos, cost }) => scoreGround(pos, targetHex, 1, context) - cost >= least;
}

/** Nearer to the target although no place there is good: as near as the risk allows, and of equally near places the best one. */
function findAdvance(candidates: readonly Candidate[], targetHex: Hex, context: AiContext): Hex | null {
  const distance = hexDistance(context.unit.combatPos, targetHex);
  const isAcceptable = riskLimitOf(targetHex, context);
  let best: (Candidate & { distance: number; leadsOn: boolean }) | null = null;
  for (const candidate of candidates) {
    const left = hexDistance(candidate.pos, targetHex);
    if (left > (best?.distance ?? distance)) continue;
    const leadsOn = left < distance || canProgressTowardTarget(candidate.pos, targetHex, context);
    const isBetter = !best || left < best.distance || (leadsOn === best.leadsOn ? candidate.score > best.score : leadsOn);
    if (isBetter && isAcceptable(candidate)) best = { ...candidate, distance: left, leadsOn };
  }
  const gains = best && (best.distance < distance || (best.leadsOn && isBlockedFromCloserHexes(targetHex, context)));
  return gains ? best!.pos : null;
}

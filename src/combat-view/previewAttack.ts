import { getAttackableHexes } from '../combat/attack/attackable';
import { specialAttacks } from '../combat/attack/specials';
import { computeSplitShieldDamage, type ShieldSplitResult } from '../combat/damage/splitShield';
import { getAttackHitBreakdown, isAttackAbility } from '../combat/engine/services';
import { isPlayerTurn } from '../combat/engine/turnOrder';
import { activeUnit, remainingFatigue } from '../combat/engine/units';
import { hasLanding } from '../combat/move/landing';
import { abilityRange, getAbilityApCost, getAbilityFatigueCost } from '../combat/rules/abilityCosts';
import { isActiveUnit, unitFootprintDistance } from '../combat/rules/footprint';
import { getHexLinkTarget } from '../combat/rules/foxLinks';
import { canReachAcrossHeight, hexKey } from '../combat/rules/hex';
import { type HitChanceBreakdown, isRangedAttack } from '../combat/rules/hitChance';
import { analyzeLineOfFire, type LineOfFireReport } from '../combat/rules/lineOfFire';
import type { CombatState, CombatUnit } from '../combat/types';
import type { Ability } from '../data/abilities';
import { remembered } from '../data/remember';
import type { BattleUi } from './battleUi';
import { attackTarget, pointedUnit } from './selection';

/** What an attack would do: for the odds above a target, the touch box, the tooltip, and the tap that strikes. */
export interface AttackPreview {
  /** False beyond the ability's reach, and for units that aren't enemies: then there is nothing to show. */
  readonly isInRange: boolean;
  /** Why the blow can't be struck from here, in the words of the log; null when it can. */
  readonly refusal: string | null;
  readonly sightBlocked: boolean;
  /** In percent, lowered by what stands in the line of fire. */
  readonly chance: number;
  /** "63%", or "必中". */
  readonly chanceText: string;
  readonly color: string;
  readonly breakdown: HitChanceBreakdown;
  /** For ranged attacks over more than one hex. */
  readonly fireAnalysis: LineOfFireReport | null;
  /** For `SPLIT_SHIELD`. */
  readonly shield: ShieldSplitResult | null;
  /** What the odds don't tell: a blow may land and come to nothing, or wound a friend. */
  readonly danger: string | null;
  /** What the attacker is short of. */
  readonly warnings: readonly string[];
}

const chanceColor = (chance: number): string => (chance >= 70 ? '#4ade80' : chance >= 40 ? '#facc15' : '#ef4444');

type Blow<T> = (state: CombatState, attacker: CombatUnit, target: CombatUnit, ability: Ability) => T;

/** Works it out once for each state, pair and ability: it may be asked in every frame. */
export function onceForEachBlow<T>(workOut: Blow<T>): Blow<T> {
  const known = remembered((_state: CombatState) => new Map<string, { readonly ability: Ability; readonly answer: T }>());
  return (state, attacker, target, ability) => {
    const answers = known(state);
    const key = `${attacker.id} ${target.id} ${ability.id}`;
    let found = answers.get(key);
    if (found?.ability !== ability) answers.set(key, (found = { ability, answer: workOut(state, attacker, target, ability) }));
    return found.answer;
  };
}

export const previewAttack = onceForEachBlow(workOut);

/**
 * The odds of the selected attack, by unit id: on touch layouts for all enemies in reach until one is chosen, else for the one that is
 * aimed at.
 */
export function shownOdds(state: CombatState, ui: BattleUi): ReadonlyMap<string, AttackPreview> {
  const attacker = isPlayerTurn(state) ? activeUnit(state) : undefined;
  const ability = ui.selectedAbility;
  const odds = new Map<string, AttackPreview>();
  if (!attacker || !ability || ui.capture) return odds;
  const inReach = getAttackableHexes(state, ability);
  const isOpen = ui.layout.isMobile && !attackTarget(state, ui);
  const aimedAt = pointedUnit(state, ui);
  for (const unit of state.units) {
    if (unit.team !== 'ENEMY' || !isActiveUnit(unit) || !inReach.has(hexKey(unit.combatPos))) continue;
    if (isOpen || unit === aimedAt) odds.set(unit.id, previewAttack(state, attacker, unit, ability));
  }
  return odds;
}

function workOut(state: CombatState, attacker: CombatUnit, target: CombatUnit, ability: Ability): AttackPreview {
  const distance = unitFootprintDistance(attacker, target);
  const [nearest, farthest] = abilityRange(attacker, ability);
  const isRanged = isRangedAttack(attacker, ability);
  const fireAnalysis = isRanged && distance > 1 ? analyzeLineOfFire(attacker, target, state) : null;
  const splitsShield = ability.id === 'SPLIT_SHIELD';
  const shield = splitsShield ? computeSplitShieldDamage(attacker, target) : null;
  const breakdown = getAttackHitBreakdown(attacker, target, state, ability);
  const chance = Math.round(breakdown.final * (1 - (fireAnalysis?.obstructionBlockChance ?? 0)));
  const sightBlocked = fireAnalysis?.sightBlocked ?? false;
  const refusals: readonly (readonly [boolean, string])[] = [
    [
      !canReachAcrossHeight(state, attacker.combatPos, target.combatPos, isRanged),
      `${attacker.name} 与 ${target.name} 高差过大，无法发动近战攻击。`,
    ],
    [sightBlocked, `👁 ${attacker.name} 无法射击 ${target.name}：视线被阻挡。`],
    [splitsShield && !shield, `${target.name} 没有可破坏的盾牌。`],
  ];
  const shortages: readonly (readonly [boolean, string])[] = [
    [attacker.currentAP < getAbilityApCost(attacker, ability), '行动点不足'],
    [remainingFatigue(attacker) < getAbilityFatigueCost(attacker, ability), '体力不足'],
  ];
  return {
    isInRange:
      isAttackAbility(ability) &&
      target.team !== attacker.team &&
      isActiveUnit(target) &&
      distance >= nearest &&
      distance <= farthest,
    refusal: refusals.find(([applies]) => applies)?.[1] ?? null,
    sightBlocked,
    chance,
    chanceText: splitsShield || chance >= 100 ? '必中' : `${chance}%`,
    color: splitsShield ? (shield?.shieldDestroyed ? '#f59e0b' : '#38bdf8') : chanceColor(chance),
    breakdown,
    fireAnalysis,
    shield,
    danger: dangerOf(state, attacker, target, ability),
    warnings: shortages.filter(([applies]) => applies).map(([, text]) => text),
  };
}

function dangerOf(state: CombatState, attacker: CombatUnit, target: CombatUnit, ability: Ability): string | null {
  if (specialAttacks[ability.id]?.needsLanding && !hasLanding(attacker, target, ability, state)) return '落点受阻，整招会落空';
  const woundedInstead = getHexLinkTarget(state, target);
  return woundedInstead ? `尾契护身：生命伤害将转移给 ${woundedInstead.name}` : null;
}

import type { Ability } from '../../data/abilities';
import { combatConstants } from '../../data/combatConstants';
import { combatTerrainTypes } from '../../data/terrainTypes';
import type { MoraleState } from '../../people/types';
import { applyShieldBlockReaction } from '../damage/applyDamage';
import type { DamageOptions } from '../damage/calculateDamage';
import { unitFootprintDistance } from '../rules/footprint';
import { checkFleeRecovery } from '../rules/flight';
import { cellAt, isBattlefieldEdgeHex } from '../rules/hex';
import {
  calculateHitChance,
  type HitChanceBreakdown,
  isRangedAttack,
  reachWeaponAdjacentPenalty,
  type TerrainHitModifiers,
} from '../rules/hitChance';
import { applySurroundMoraleChecks, applyTerror } from '../rules/morale';
import { getOverwhelmStackGain, hasPerk } from '../rules/perkEffects';
import { getShieldBlockReaction, isBlockedByShield } from '../rules/statuses';
import type { BattleRandom, CombatState, CombatUnit, Hex, TerrainGrid } from '../types';
import type { Battle } from './battle';
import type { ShakeStrength } from './events';
import { settleMorale, tellMoraleChecks } from './moraleFeedback';
import { remainingFatigue } from './units';

/* What the player's orders, the computer's turns and the panels share, so that an action is priced, rolled and told alike. */

// Kinds of abilities

export const isAttackAbility = (ability: Pick<Ability, 'id' | 'type'> | null | undefined): boolean =>
  ability?.type === 'ATTACK' || ability?.id === 'KNOCK_BACK';

export const isEnemyTargetedAbility = ({ targetType }: Pick<Ability, 'targetType'>): boolean => targetType === 'ENEMY';

/** Waiting has its own button, so lists of abilities leave it out. */
export const isWaitAbility = ({ id, name, icon, description }: Ability): boolean =>
  id === 'WAIT' || name === '等待' || icon === '⏳' || description.includes('推迟行动顺序');

/** The place in the bag that a swap ability draws from. */
export function weaponSwapSlot({ id }: Pick<Ability, 'id'>): number | null {
  const place = /^SWAP_WEAPONS_(\d+)$/.exec(id)?.[1];
  return place === undefined ? null : Number(place);
}

// The chance to hit

export function getTerrainAttackMods(from: Hex, to: Hex, grid: TerrainGrid | undefined): TerrainHitModifiers {
  const typeAt = (hex: Hex) => combatTerrainTypes.get(cellAt(grid, hex)?.type ?? '');
  const target = typeAt(to);
  return {
    atkMeleeAtkMod: typeAt(from)?.meleeAtkMod ?? 0,
    defRangedDefMod: target?.rangedDefMod ?? 0,
    defMeleeDefMod: target?.meleeDefMod ?? 0,
  };
}

/** How much higher one hex is than another, with the objects on them: the walls of a siege count. */
export const heightAdvantage = (from: Hex, to: Hex, grid: TerrainGrid | undefined): number =>
  (cellAt(grid, from)?.height ?? 0) - (cellAt(grid, to)?.height ?? 0);

/** The chance of every attack of the battle, and of every preview. */
export function getAttackHitBreakdown(
  attacker: CombatUnit,
  target: CombatUnit,
  state: CombatState,
  ability: Ability,
  extraHitMod = 0,
): HitChanceBreakdown {
  const [from, to, grid] = [attacker.combatPos, target.combatPos, state.terrainGrid];
  const clumsiness = reachWeaponAdjacentPenalty(attacker, ability, unitFootprintDistance(attacker, target));
  return calculateHitChance(
    attacker,
    target,
    state,
    heightAdvantage(from, to, grid),
    ability,
    clumsiness + extraHitMod,
    getTerrainAttackMods(from, to, grid),
  );
}

const abilityDamage: Readonly<Record<string, DamageOptions>> = {
  AIMED_SHOT: { damageMult: combatConstants.aimedShotDamageMult },
  ROCK_THROW: { damageMult: combatConstants.rockThrowDamageMult },
  JINGKE_EXECUTE: { forceHitLocation: 'HEAD' },
};

export const buildAttackOptions = ({ id }: Pick<Ability, 'id'>, rng: BattleRandom): DamageOptions => ({
  abilityId: id,
  rng,
  ...abilityDamage[id],
});

// Shortages

export const apShortageText = ({ name, apCost }: Pick<Ability, 'name' | 'apCost'>, unit: CombatUnit): string =>
  `行动点不足！${name} 需要 ${apCost} 点，当前仅 ${unit.currentAP} 点。`;

export const reportApShortage = (battle: Battle, ability: Pick<Ability, 'name' | 'apCost'>, unit: CombatUnit): void =>
  battle.log(apShortageText(ability, unit));

export function reportFatigueShortage(battle: Battle, label: string, needed: number, unit: CombatUnit): void {
  battle.log(`体力不足！${label} 需要 ${needed} 点，当前仅剩 ${remainingFatigue(unit)} 点。`);
  battle.tell({ type: 'shake', strength: 'light' });
}

// Morale

/** Morale checks of the enemies that the mover stands beside now. */
export function checkSurroundMorale(battle: Battle, moverId: string, fromHex: Hex): void {
  const frightened = applySurroundMoraleChecks(battle.now, moverId, fromHex, battle.random);
  battle.change(() => frightened);
}

/** A fleeing unit may recover at the start of its turn. Returns the morale with which the turn begins. */
export function resolveTurnStartMorale(battle: Battle, unitId: string): MoraleState {
  const unit = battle.unit(unitId)!;
  const isLeaving = unit.morale === 'FLEEING' && isBattlefieldEdgeHex(unit.combatPos, battle.now);
  if (isLeaving || unit.morale === 'CONFIDENT' || unit.morale === 'STEADY') return unit.morale;
  settleMorale(battle, [checkFleeRecovery(unit, battle.now, battle.random)]);
  return battle.unit(unitId)!.morale;
}

export interface MoraleAura {
  readonly radius: number;
  readonly minTargets: number;
  readonly successText: string;
  readonly failText?: string;
  readonly shake?: ShakeStrength;
}

/** All enemies within the radius check their morale. The cost is not given back when there are too few of them. */
export function applyMoraleAuraSkill(battle: Battle, caster: CombatUnit, aura: MoraleAura): void {
  const terror = applyTerror(caster, battle.now, aura.radius, aura.minTargets, battle.random);
  if (terror.targets.length === 0) {
    if (aura.failText) battle.log(aura.failText);
    return;
  }
  battle.change((state) => ({ ...state, units: terror.updatedUnits }));
  battle.log(aura.successText, 'skill');
  tellMoraleChecks(battle, [...terror.results, ...terror.chainResults]);
  battle.tell({ type: 'shake', strength: aura.shake ?? 'light' });
}

// What attacks leave behind, hit or miss

/** For perks that affect the target of an attack, hit or miss. */
export function markAttackTarget(battle: Battle, attacker: CombatUnit, targetId: string): void {
  if (hasPerk(attacker, 'bg_soldier_read')) {
    const target = battle.unit(targetId);
    const isClose = target && unitFootprintDistance(attacker, target) <= 1 && (attacker.equipment.mainHand?.range ?? 1) <= 1;
    const backgroundReadTargetId = isClose ? targetId : undefined;
    battle.changeUnit(attacker.id, (unit) => ({ ...unit, backgroundReadTargetId }));
  }
  const gain = getOverwhelmStackGain(attacker);
  if (gain > 0) {
    battle.changeUnit(targetId, (unit) => ({ ...unit, overwhelmStacks: (unit.overwhelmStacks ?? 0) + gain }));
  }
}

/** After a miss. True when a unique shield weakened the attacker; a common one only changes how the miss looks and sounds. */
export function tryShieldBlockReaction(
  battle: Battle,
  attacker: CombatUnit,
  target: CombatUnit,
  ability: Ability | undefined,
  breakdown: Pick<HitChanceBreakdown, 'final' | 'chanceWithoutShield' | 'shieldDef' | 'shieldWallDef'>,
  roll: number,
  logSuffix = '',
): boolean {
  const reaction = getShieldBlockReaction(attacker, target, ability, breakdown, roll);
  if (reaction) {
    applyShieldBlockReaction(battle, attacker, target, reaction, logSuffix);
    return true;
  }
  if (target.equipment.offHand?.type === 'SHIELD' && isBlockedByShield(breakdown, roll)) {
    battle.tell({ type: 'shieldImpact', target });
  }
  return false;
}

/** The stacks after a miss; 0 without the perk. */
export function addFastAdaptationStack(battle: Battle, unitId: string): number {
  const unit = battle.unit(unitId)!;
  if (!hasPerk(unit, 'fast_adaptation')) return 0;
  const fastAdaptationStacks = (unit.fastAdaptationStacks ?? 0) + 1;
  battle.changeUnit(unitId, (unit) => ({ ...unit, fastAdaptationStacks }));
  return fastAdaptationStacks;
}

export const resetFastAdaptationStacks = (battle: Battle, unitId: string): void =>
  battle.changeUnit(unitId, (unit) => (unit.fastAdaptationStacks ? { ...unit, fastAdaptationStacks: 0 } : unit));

export interface RiposteEligibility {
  readonly eligible: boolean;
  readonly reason?: string;
}

/** Only a melee attack from 1 hex away can be answered. A push counts as one, whatever weapon its unit holds. */
export function riposteEligibility(attacker: CombatUnit, ability?: Ability, distance?: number): RiposteEligibility {
  if (ability?.id !== 'KNOCK_BACK' && isRangedAttack(attacker, ability)) {
    return { eligible: false, reason: '远程攻击不会触发反击' };
  }
  if (distance !== undefined && distance !== 1) {
    return { eligible: false, reason: `本次攻击距离为 ${distance}，不属于贴身攻击` };
  }
  return { eligible: true };
}

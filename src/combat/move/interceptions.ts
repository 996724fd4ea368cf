/*
 * Rolls, shows and applies the blows that can cut a move short. Both exported entries,
 * interceptLeaving and interceptEntering, pick their strikers and hand runGauntlet two hooks: one
 * may overrule a rolled outcome, the other updates the striker. For each blow resolveInterception
 * decides the result first; only then is it logged, shown and turned into damage. The loop reads
 * the mover from the battle again before the next blow, so wounds carry over. The boolean returned
 * tells the caller whether the mover may go on; changing its position is left to that caller.
 */
import { combatConstants } from '../../data/combatConstants';
import { getDifficultyHitChanceModifier } from '../../data/difficulty';
import { getWeaponClass } from '../../data/items/labels';
import type { WeaponClass } from '../../data/items/types';
import { clamp } from '../../data/numbers';
import { uiConfig } from '../../data/uiConfig';
import type { MoraleState } from '../../people/types';
import { applyDamage, applyShieldBlockReaction } from '../damage/applyDamage';
import type { DamageResult } from '../damage/calculateDamage';
import { rollZocFreeAttackDamage } from '../damage/freeAttackDamage';
import type { Battle } from '../engine/battle';
import { type FloatingTextRequest, floatingText } from '../engine/events';
import { hitChanceDetailText, rollDetailText } from '../engine/texts';
import { isUnitInPlay } from '../engine/units';
import { formatArmorDamageText, formatDamageRollDetail, formatHpDamageText, formatStruckPart } from '../rules/attackTexts';
import { getSpearwallPersistEffect } from '../rules/equipmentEffects';
import { computeSurroundBonus, getIntactShield } from '../rules/hitChance';
import { type HitCheck, rollPercentHit } from '../rules/hitRoll';
import { getMoraleEffects } from '../rules/morale';
import { getNetDefenseFactor } from '../rules/nets';
import { buildShieldBlockReaction, type ShieldBlockReaction } from '../rules/statuses';
import { allowsMovement, consumesSpearwall, findZocFreeAttackers, isSpearwallActive } from '../rules/zoneOfControl';
import type { CombatState, CombatUnit, Hex } from '../types';

/* Free attacks on units that leave a hex held by an enemy, or walk into a spear wall. */

export interface InterceptHitChance {
  readonly final: number;
  readonly chanceWithoutShield: number;
  readonly shieldDef: number;
  readonly shieldWallDef: number;
}

/** Skill, defence, morale, shields and surrounding units count as in other attacks; terrain, height and abilities don't. */
export function getInterceptHitChance(interceptor: CombatUnit, mover: CombatUnit, state: CombatState): InterceptHitChance {
  // Each part is rounded down separately, so a netted mover's defence can come out lower than if
  // the sum were scaled once. A negative part is rounded away from zero.
  const hampered = (defense: number) => Math.floor(defense * getNetDefenseFactor(mover));
  const shield = getIntactShield(mover);
  const shieldDef = hampered(shield?.defenseBonus ?? 0);
  // A shield wall counts only while there is an intact shield behind it.
  const shieldWallDef = shield && mover.isShieldWall ? hampered(combatConstants.shieldWallDefenseBonus) : 0;
  const chance =
    interceptor.stats.meleeSkill -
    hampered(mover.stats.meleeDefense) +
    combatConstants.zocFreeAttackHitBonus +
    (interceptor.equipment.mainHand?.hitChanceMod ?? 0) +
    getMoraleEffects(interceptor.morale).hitChanceMod -
    hampered(getMoraleEffects(mover.morale).defenseMod) -
    shieldDef -
    shieldWallDef +
    computeSurroundBonus(interceptor, mover, state) +
    getDifficultyHitChanceModifier(state.difficulty, interceptor.team);
  const cap = (value: number) => clamp(value, combatConstants.minHitChance, combatConstants.maxHitChance);
  // Both chances are capped on their own, so near a limit they can lie closer together than
  // shieldDef plus shieldWallDef.
  return { final: cap(chance), chanceWithoutShield: cap(chance + shieldDef + shieldWallDef), shieldDef, shieldWallDef };
}

/**
 * Weapon classes without an entry, and bare hands, add nothing.
 */
const stoppingWeapons: Partial<Record<WeaponClass, number>> = {
  axe: 0.15,
  hammer: 0.15,
  mace: 0.15,
  flail: 0.15,
  spear: 0.1,
  polearm: 0.1,
};
/**
 * Morale states without an entry add nothing.
 */
const hesitation: Partial<Record<MoraleState, number>> = { WAVERING: 0.1, BREAKING: 0.2, FLEEING: 0.3 };

/** The chance that a blow stops the mover. `mover` still has the HP from before the blow. */
export function getInterceptBlockChance(interceptor: CombatUnit, mover: CombatUnit, hpDamage: number): number {
  const health = mover.hp / mover.maxHp;
  const weapon = getWeaponClass(interceptor.equipment.mainHand);
  // An axe that takes 12 of 60 HP from a mover with 40 HP adds 0.1 for the damage and 0.15 for the
  // weapon. 40 of 60 is above one half, so health adds nothing. The limits keep a stop possible
  // after a weak hit and uncertain after a heavy one.
  return clamp(
    combatConstants.zocBaseMovementBlockChance +
      (0.5 * hpDamage) / mover.maxHp +
      ((weapon && stoppingWeapons[weapon]) ?? 0) +
      (hesitation[mover.morale] ?? 0) +
      (health < 0.3 ? 0.15 : health < 0.5 ? 0.05 : 0),
    0.1,
    0.9,
  );
}

/**
 * The outcome of one blow. Both units are as they were before it, so their HP and armour must not
 * be written back.
 */
export interface InterceptionResult {
  readonly attacker: CombatUnit;
  readonly target: CombatUnit;
  readonly hit: boolean;
  readonly hitCheck: HitCheck;
  /**
   * Also true for a deadly blow, although no stop was rolled then.
   */
  readonly movementBlocked: boolean;
  /** 0 to 1; 0 when there was nothing to stop. */
  readonly blockChance: number;
  /**
   * Undefined after a miss or a kill, and then the log leaves out the stop roll.
   */
  readonly blockRoll?: number;
  /**
   * Present exactly when the blow hit; the log uses this to tell hits from misses.
   */
  readonly damageResult?: DamageResult;
  readonly shieldBlockReaction?: ShieldBlockReaction | null;
}

/**
 * Decides the blow by rolling to hit, then for damage, then for the stop. It leaves the log and
 * the units' wounds to runGauntlet, so that a judge can still change the result.
 */
function resolveInterception(battle: Battle, interceptor: CombatUnit, mover: CombatUnit): InterceptionResult {
  const breakdown = getInterceptHitChance(interceptor, mover, battle.now);
  const hitCheck = battle.rollHit(interceptor, mover, breakdown.final, 'zoc.hit');
  const result = { attacker: interceptor, target: mover, hit: hitCheck.isHit, hitCheck, movementBlocked: false, blockChance: 0 };
  if (!hitCheck.isHit) {
    // On a miss the defence roll and the shares of the shield go along, to find out whether the
    // shield caught the blow and sets off a reaction.
    return { ...result, shieldBlockReaction: buildShieldBlockReaction(mover, breakdown, hitCheck.defenseRoll) };
  }
  const damageResult = rollZocFreeAttackDamage(interceptor, mover, battle.random);
  // A dead mover needs no stop roll, so blockChance stays 0 and blockRoll undefined.
  if (damageResult.willKill) return { ...result, damageResult, movementBlocked: true };
  const blockChance = getInterceptBlockChance(interceptor, mover, damageResult.hpDamageDealt);
  // The roll works in whole percent: a chance of 0.658 is rolled as 66.
  const block = rollPercentHit(Math.round(blockChance * 100), () => battle.random('zoc.block'));
  return { ...result, damageResult, blockChance, blockRoll: block.roll, movementBlocked: block.isHit };
}

// How it reads

function formatInterceptionLog(result: InterceptionResult): string {
  const { attacker, target, hitCheck, damageResult, shieldBlockReaction: reaction } = result;
  const details = hitChanceDetailText(hitCheck);
  // A reaction comes only with a miss, so this text takes the place of the plain miss line below.
  if (reaction) {
    const { effect, status } = reaction;
    // A multiplier of 0.7 reads as 30%. Rounding also removes the floating-point remainder of 1 -
    // 0.7.
    const percent = Math.round((1 - status.damageMultiplier) * 100);
    return (
      `${target.name} 的${target.equipment.offHand?.name ?? '盾牌'}挡下了 ${attacker.name} 的截击，` +
      `【${effect.name}】使其陷入${status.name}，造成伤害降低${percent}%，持续至下回合结束。${details}`
    );
  }
  if (!damageResult) return `${attacker.name} 对 ${target.name} 发动截击，但未能命中！${details}`;
  const part = formatStruckPart(damageResult);
  // The armour text may begin with a comma, which would be out of place right after the struck
  // part. The next line adds one behind it, but only if there is an armour text.
  const armor = formatArmorDamageText(damageResult).replace(/^，/, '');
  const damage = `${part && `【${part}】`}${armor}${armor && '，'}${formatHpDamageText(damageResult)}`;
  const block = result.blockRoll === undefined ? '' : rollDetailText('截停', result.blockChance * 100, result.blockRoll);
  return `${attacker.name} 截击 ${target.name}，${damage}，${endingOf(result)}${details}${block}${formatDamageRollDetail(damageResult)}`;
}

function endingOf({ damageResult, movementBlocked }: InterceptionResult): string {
  // Must be asked first, because a kill has movementBlocked set as well.
  if (damageResult?.willKill) return '将其击杀！';
  return movementBlocked ? '阻止了其移动！' : '但未能阻止其移动。';
}

/** How the interceptions of one kind of move are told. */
export interface InterceptionStyle {
  /** Between one blow and the next. */
  readonly intervalMs: number;
  /** An extra delay between one sidestep and the next. */
  readonly dodgeIntervalMs?: number;
  /** Numbers, recoil and the blow itself; without it a hit only sounds. */
  readonly hits?: { readonly mark: string; readonly color: string };
  readonly killLine?: (name: string) => string;
}

/**
 * The impact is told for a hit of either style. Numbers, recoil and shot follow only if the style
 * has `hits` and the blow took armour or HP.
 */
function showHit(battle: Battle, result: InterceptionResult, textHex: Hex, style: InterceptionStyle): void {
  const { attacker, target, damageResult: damage } = result;
  if (!damage) return;
  battle.tell({ type: 'impact', target, result: damage });
  if (!style.hits || (damage.hpDamageDealt === 0 && damage.armorDamageDealt === 0)) return;
  const { mark, color } = style.hits;
  const texts: FloatingTextRequest[] = [];
  if (damage.armorDamageDealt > 0) {
    // Armour that breaks gets its own sign and colour; the number is still the durability lost.
    const [sign, armorColor] = damage.armorDestroyed ? ['🛡💥', '#f59e0b'] : ['🛡', '#38bdf8'];
    const look = { color: armorColor!, type: 'intercept', size: 'sm' } as const;
    texts.push(floatingText(`${mark}${sign}-${damage.armorDamageDealt}`, textHex, look));
  }
  if (damage.hpDamageDealt > 0) {
    texts.push(floatingText(`${mark}-${damage.hpDamageDealt}`, textHex, { color, type: 'intercept', size: 'md' }));
  }
  battle.tell(
    { type: 'texts', texts },
    { type: 'hit', unitId: target.id },
    { type: 'shot', from: attacker.combatPos, to: target.combatPos, color, attacker, target, result: damage },
    { type: 'shake', strength: 'light' },
  );
}

function showMiss(battle: Battle, { attacker, target }: InterceptionResult): void {
  // The miss appears over the hex where the mover still stands, also when it was walking into a
  // spear wall.
  const [from, to] = [attacker.combatPos, target.combatPos];
  const look = { color: '#94a3b8', type: 'miss', size: 'md' } as const;
  battle.tell(
    { type: 'miss', target },
    { type: 'dodge', unitId: target.id, from, to },
    { type: 'texts', texts: [floatingText(uiConfig.combatMissFloatingText, to, look)] },
    { type: 'shot', from, to, color: '#475569', attacker, target },
  );
}

// What it does

const byInitiative = (units: readonly CombatUnit[]): CombatUnit[] =>
  [...units].sort((a, b) => b.stats.initiative - a.stats.initiative);

interface Gauntlet {
  readonly textHex: Hex;
  readonly style: InterceptionStyle;
  readonly logPrefix: string;
  /**
   * Runs before anything is logged or applied, so the log and the loop both see the judged result.
   */
  readonly judge: (result: InterceptionResult) => InterceptionResult;
  /**
   * Called after hits and misses alike; it must decide for itself whether the striker has used up
   * anything.
   */
  readonly spend: (result: InterceptionResult) => void;
}

/** The interceptors strike one after another. True when the mover is neither stopped nor killed. */
function runGauntlet(battle: Battle, moverId: string, interceptors: readonly CombatUnit[], gauntlet: Gauntlet): boolean {
  const { style, textHex, logPrefix, judge, spend } = gauntlet;
  // Sorting works on a copy and is stable, so strikers of equal initiative keep the order they
  // were given in.
  for (const [place, interceptor] of byInitiative(interceptors).entries()) {
    // Read anew for each blow: the second must meet the HP and armour that the first one left.
    const mover = battle.unit(moverId)!;
    const result = judge(resolveInterception(battle, interceptor, mover));
    // The place sets the delay: with an interval of 300 the blows show at 0, 300 and 600 ms.
    battle.shownAfter(place * style.intervalMs, () => {
      battle.log(logPrefix + formatInterceptionLog(result), 'intercept');
      if (result.hit) showHit(battle, result, textHex, style);
      else if (result.shieldBlockReaction) {
        applyShieldBlockReaction(battle, interceptor, mover, result.shieldBlockReaction, '', false);
      } else battle.shownAfter(place * (style.dodgeIntervalMs ?? 0), () => showMiss(battle, result));
      spend(result);
      // Damage comes last, so that the line about the blow stands in the log before whatever
      // applyDamage tells.
      if (result.damageResult) strike(battle, result, result.damageResult, style);
    });
    // The second check catches a mover that went out of play without movementBlocked being set.
    // Strikers further down the list don't strike, and `spend` is not called for them.
    if (result.movementBlocked || !isUnitInPlay(battle.unit(moverId))) return false;
  }
  return true;
}

function strike(battle: Battle, { attacker, target }: InterceptionResult, damage: DamageResult, style: InterceptionStyle): void {
  applyDamage(battle, {
    targetId: target.id,
    damage: damage.hpDamageDealt,
    sourceId: attacker.id,
    result: damage,
    killLine: style.killLine?.(target.name),
  });
}

/** All enemies who hold the hex strike, each once a round; one who stops the mover may strike again. */
export function interceptLeaving(battle: Battle, mover: CombatUnit, style: InterceptionStyle): boolean {
  return runGauntlet(battle, mover.id, findZocFreeAttackers(mover.combatPos, mover, battle.now), {
    style,
    textHex: mover.combatPos,
    logPrefix: '',
    judge: (result) => result,
    spend: (result) => {
      // A striker whose result allows movement has spent its free attack. One that stopped the
      // mover keeps it.
      if (allowsMovement(result)) battle.changeUnit(result.attacker.id, (unit) => ({ ...unit, hasUsedFreeAttack: true }));
    },
  });
}

export const findSpearWalls = (threats: readonly CombatUnit[]): CombatUnit[] => threats.filter(isSpearwallActive);

/** A spear wall that hits stops the mover and remains. One that misses ends. */
export function interceptEntering(
  battle: Battle,
  mover: CombatUnit,
  spearWalls: readonly CombatUnit[],
  entered: Hex,
  style: InterceptionStyle,
): boolean {
  // The mover has not been placed on the entered hex yet, but the numbers of a hit float there.
  return runGauntlet(battle, mover.id, spearWalls, {
    style,
    textHex: entered,
    logPrefix: '🚧 ',
    // Overrules the stop roll: a hit stops the mover even when that roll had failed, and the log
    // gives the chance as 100%.
    judge: (result) => (result.hit ? { ...result, movementBlocked: true, blockChance: 1 } : result),
    spend: (result) => {
      const { attacker, hit } = result;
      if (consumesSpearwall(result)) {
        // The stance and the free attack go together, so a wall that is used up can't strike as an
        // ordinary guard right after.
        battle.changeUnit(attacker.id, (unit) => ({ ...unit, hasUsedFreeAttack: true, isHalberdWall: false }));
      } else if (!hit) {
        // Reached when the wall missed and yet was not used up. The name is read without a check,
        // so consumesSpearwall may spare a wall that missed only if getSpearwallPersistEffect
        // finds an effect.
        battle.log(`🚧 ${attacker.name} 的【${getSpearwallPersistEffect(attacker)!.name}】使矛墙保持架势。`, 'skill');
      }
    },
  });
}

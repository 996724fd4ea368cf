/*
 * Runs one attack from the order to the riposte in a fixed sequence: look for a reason to refuse,
 * pay, roll, then carry out a hit or a miss. No points are spent before the payment step, so a
 * refusal costs nothing. One Attack record passes through the steps with attacker and target as
 * they were at the start, while changes are written to the battle, so later steps can still read
 * the state before the blow. The special found for the ability adds to single steps or takes the
 * place of whole stages. A refusal goes back to the caller as data, and the caller decides whether
 * to show it.
 */
import { combatTerrainTypes } from '../../data/terrainTypes';
import type { Ability } from '../../data/abilities';
import { applyDamage } from '../damage/applyDamage';
import { calculateDamage, type DamageResult } from '../damage/calculateDamage';
import { applyPostHitEffects } from '../damage/postHit';
import type { Battle } from '../engine/battle';
import { floatingText } from '../engine/events';
import {
  addFastAdaptationStack,
  buildAttackOptions,
  getAttackHitBreakdown,
  isAttackAbility,
  markAttackTarget,
  reportApShortage,
  reportFatigueShortage,
  resetFastAdaptationStacks,
  tryShieldBlockReaction,
} from '../engine/services';
import { hitChanceDetailText } from '../engine/texts';
import { payFor, remainingFatigue } from '../engine/units';
import { abilityRange, getAbilityApCost, getAbilityFatigueCost } from '../rules/abilityCosts';
import { formatAttackLog, formatDamageRollDetail } from '../rules/attackTexts';
import { combatConstants } from '../../data/combatConstants';
import { crossbowLoadedAfterShot, hasCrossbow, isCrossbowLoaded } from '../rules/crossbow';
import { canReachAcrossHeight } from '../rules/hex';
import { canTargetWithAbility, isRangedAttack } from '../rules/hitChance';
import type { HitCheck } from '../rules/hitRoll';
import { analyzeLineOfFire, type LineOfFireReport } from '../rules/lineOfFire';
import { appliesHammerStagger, appliesMaceStun, causesBleed, stunUnitInList } from '../rules/statuses';
import { isCleaverChainAbility } from '../rules/sweeps';
import { getRangedEngagementBlock } from '../rules/zoneOfControl';
import type { CombatUnit, Hex } from '../types';
import { type Attack, type AttackPolicy, beginAttack, playerAttack } from './attack';
import { hitTexts, shotColors, tellBlocked, tellHit, tellMiss, tellShot } from './blows';
import { hasScattered, isShotCaught } from './deflect';
import { answerAttack } from './riposte';
import { type SpecialAttack, specialAttacks, type Stun } from './specials';
import { gainReach } from './sweeps';
import { adaptationText, missLine } from './texts';

/** Why an attack can't be made: `reason` is for the diagnostics, `tell` shows it to the player. */
export interface AttackRefusal {
  /**
   * Carries the figures behind the decision, such as "attack AP 3/4" for 3 points against a cost
   * of 4.
   */
  readonly reason: string;
  /**
   * Does nothing when the target is out of range, so such an order fails without a message.
   */
  readonly tell: () => void;
}

export interface AttackOutcome {
  /**
   * Also absent when a special's `refuses` stopped the attack, so a missing refusal does not prove
   * that points were paid.
   */
  readonly refusal?: AttackRefusal;
  /** A pause should follow, so that the player can see the blow. */
  readonly deservesPause: boolean;
}

/**
 * Shared result for attacks that end without a rolled hit or an ordinary miss: stopped by
 * `refuses`, replaced by a special, without a needed landing, caught or scattered on the way. A
 * missed leap ends with it too.
 */
const done: AttackOutcome = { deservesPause: false };
const doneWithPause: AttackOutcome = { deservesPause: true };

/** One whole attack: whether it is possible, its cost, the roll, its effects, and the target's riposte. */
export function resolveAttack(
  battle: Battle,
  attacker: CombatUnit,
  target: CombatUnit,
  ability: Ability,
  policy: AttackPolicy,
  chosenLanding: Hex | null = null,
): AttackOutcome {
  const plain = beginAttack(battle, attacker, target, ability, policy, chosenLanding);
  // Stays undefined for melee and for ranged attacks at distance 1. The later steps use that to
  // skip the sight check, the catching and the scattering, and to pick the melee tutorial.
  const fire = isShot(plain) ? analyzeLineOfFire(attacker, target, battle.view) : undefined;
  const refusal = findRefusal(plain, fire);
  if (refusal) return { refusal, deservesPause: false };
  const special = specialOf(plain);
  // The landing is settled before payment because a special may depend on it. Without a
  // `findLanding`, or when that finds nothing, the hex chosen by the caller is kept.
  const attack = { ...plain, landing: special.findLanding?.(plain) ?? chosenLanding };
  // Must stay above `pay`: `refuses` tells the player by itself, and the attempt then costs no
  // points.
  if (special.refuses?.(attack)) return done;

  pay(attack);
  battle.tell({ type: 'attackStart', attacker, ability });
  if (policy.hasTricks) {
    battle.tell({ type: 'tutorial', id: fire ? 'COMBAT_RANGED_ATTACK' : 'COMBAT_MELEE_ATTACK' });
    if (ability.id !== 'SPLIT_SHIELD') battle.tell({ type: 'tip', id: 'combat_first_attack' });
  }
  // A replaced attack is paid for and announced, but nothing below runs for it: no target mark, no
  // hit roll, no riposte. The replacement has to ask for a riposte itself, as splitShield does.
  if (special.replace) {
    special.replace(attack);
    return done;
  }
  markAttackTarget(battle, attacker, target.id);
  // This comes after payment, so a pull with nowhere to land still uses up its points.
  if (special.needsLanding && !attack.landing) {
    fallShort(attack);
    return done;
  }
  if (fire && isShotCaught(attack, fire)) return done;

  const breakdown = getAttackHitBreakdown(attacker, target, battle.view, ability);
  const check = battle.rollHit(attacker, target, breakdown.final, `${policy.label}.attack.hit`);
  if (check.isHit) {
    hit(attack, special, hitChanceDetailText(check));
    return doneWithPause;
  }
  // A scattered shot ends here, so `miss` is skipped together with its adaptation stack, shield
  // reaction and riposte.
  if (fire && hasScattered(attack, fire, breakdown.final, check)) return done;
  miss(attack, breakdown, check);
  return special.leap ? done : doneWithPause;
}

/** The player's order to attack. A refusal is shown to him at once. */
export function orderAttack(battle: Battle, attacker: CombatUnit, target: CombatUnit, ability: Ability, landing?: Hex): void {
  resolveAttack(battle, attacker, target, ability, playerAttack, landing).refusal?.tell();
}

const noSpecial: SpecialAttack = {};

/**
 * A trick used under a policy without tricks falls back to the empty special and resolves as a
 * plain attack. KNOCK_BACK, for instance, then deals damage instead of pushing, and HOOK_PULL
 * needs no landing.
 */
function specialOf({ ability, policy }: Attack): SpecialAttack {
  const special = specialAttacks[ability.id] ?? noSpecial;
  return special.isTrick && !policy.hasTricks ? noSpecial : special;
}

const isShot = ({ attacker, ability, distance }: Attack): boolean => distance > 1 && isRangedAttack(attacker, ability);

/**
 * Returns the first obstacle found, or null when the attack may go ahead. It changes nothing
 * itself; messages wait inside `tell`. The order of the checks decides which reason is given when
 * several apply: a target both out of range and too costly is reported as out of range.
 */
function findRefusal(attack: Attack, fire: LineOfFireReport | undefined): AttackRefusal | null {
  const { battle, attacker, target, ability, distance } = attack;
  const { view } = battle;
  const say = (reason: string, text: string): AttackRefusal => ({ reason, tell: () => battle.log(text) });

  if (!canTargetWithAbility(attacker, target, ability)) {
    return say('attack target not attackable', `只有伤害技能能够攻击${target.name}。`);
  }
  const engagement = getRangedEngagementBlock(attacker, ability, view);
  if (engagement) return say(engagement, `⚔️ ${attacker.name} 被敌方近战贴身：${engagement}。`);
  const [min, max] = abilityRange(attacker, ability);
  // Both ends are allowed. With a range of 2 to 6, distances 2 and 6 pass, while 1 gives "attack
  // range 1/2-6".
  if (distance < min || distance > max) {
    return { reason: `attack range ${distance}/${min}-${max}`, tell: () => undefined };
  }
  const ignoresHeight = isRangedAttack(attacker, ability);
  if (isAttackAbility(ability) && !canReachAcrossHeight(view, attacker.combatPos, target.combatPos, ignoresHeight)) {
    const text = `${attacker.name} 与 ${target.name} 高差过大，无法发动近战攻击。`;
    return say(`attack height blocked to ${target.name}`, text);
  }
  if (ability.id === 'SHOOT' && hasCrossbow(attacker) && !isCrossbowLoaded(attacker)) {
    return say('crossbow not loaded', `${attacker.name} 的弩尚未装填，无法射击。`);
  }
  if (fire?.sightBlocked) {
    // Only the first blocker is named, with a general word when there is none or its terrain has
    // no name.
    const obstacle = combatTerrainTypes.get(fire.sightBlockers[0]?.terrainType ?? '')?.name || '障碍';
    return {
      reason: `line of sight blocked to ${target.name}`,
      tell: () => {
        battle.log(`👁 ${attacker.name} 无法射击 ${target.name}：视线被${obstacle}阻挡。`);
        tellBlocked(battle, 'BLOCKED', target.combatPos);
      },
    };
  }
  const apCost = getAbilityApCost(attacker, ability);
  // Having exactly the cost is enough: 4 points pay for a cost of 4. The fatigue check below works
  // the same way.
  if (attacker.currentAP < apCost) {
    return {
      reason: `attack AP ${attacker.currentAP}/${apCost}`,
      // The ability is copied with the computed cost, so the message shows what this attacker
      // would really pay.
      tell: () => reportApShortage(battle, { ...ability, apCost }, attacker),
    };
  }
  const fatigueCost = getAbilityFatigueCost(attacker, ability);
  if (remainingFatigue(attacker) < fatigueCost) {
    return {
      reason: `attack fatigue ${remainingFatigue(attacker)}/${fatigueCost}`,
      tell: () => reportFatigueShortage(battle, ability.name, fatigueCost, attacker),
    };
  }
  return null;
}

/**
 * Works out the costs with the same functions and the same attacker record as findRefusal, so the
 * amount charged is the amount that was checked. Change the two together.
 */
function pay({ battle, attacker, ability }: Attack): void {
  const apCost = getAbilityApCost(attacker, ability);
  const fatigueCost = getAbilityFatigueCost(attacker, ability);
  battle.changeUnit(attacker.id, (unit) => {
    const paid = payFor(unit, apCost, fatigueCost);
    if (ability.id !== 'SHOOT') return paid;
    // Whether the weapon was loaded is read from the unit before payment. Only SHOOT touches this
    // flag; other abilities leave it alone.
    return { ...paid, crossbowLoaded: crossbowLoadedAfterShot(unit.equipment.mainHand, isCrossbowLoaded(unit)) };
  });
}

/** A pull fails as a whole when there is no free hex to drag the target to. */
function fallShort(attack: Attack): void {
  const { battle, attacker, target, ability } = attack;
  battle.tell({ type: 'miss', target, volume: 0.7 });
  tellBlocked(battle, 'BLOCKED', target.combatPos);
  tellShot(battle, attack, shotColors.missed);
  battle.log(`🪝 ${attacker.name} 对 ${target.name} 使出${ability.name}，但落点受阻，整招落空。`);
  // No hit was rolled, yet the target may still strike back as after any other failed blow.
  answerAttack(attack);
}

function miss(attack: Attack, breakdown: ReturnType<typeof getAttackHitBreakdown>, check: HitCheck): void {
  const { battle, attacker, target, ability } = attack;
  const details = hitChanceDetailText(check);
  // The stack is added after the roll, so it can't alter the miss that earned it. It is added on a
  // parry as well, though its text then stays out of the log.
  const learned = adaptationText(addFastAdaptationStack(battle, attacker.id));
  const isParried = tryShieldBlockReaction(battle, attacker, target, ability, breakdown, check.defenseRoll, details);
  if (!isParried) {
    tellMiss(battle, attack);
    battle.log(missLine(attack, target.name, details + learned, specialOf(attack).leap));
  }
  tellShot(battle, attack, isParried ? shotColors.parried : shotColors.missed);
  answerAttack(attack);
}

/**
 * Results settled once, before the battle changes, so that the floating texts and the log agree.
 * Bleeding needs only a living target rather than a structure; the other three also need the
 * target to survive the blow.
 */
interface Marks {
  readonly bleeds: boolean;
  readonly staggers: boolean;
  readonly isConcussed: boolean;
  readonly stun: Stun | null;
}

/**
 * Turns a successful roll into damage and side effects. The order matters: the damage is
 * calculated from the records at the start, survivors get their effects, the blow is shown and
 * logged, and only then does applyDamage settle the kill. Thus the kill line follows the line of
 * the blow. Afterwards come the hooks for a wound or a kill, then `finish`, and the riposte last.
 */
function hit(attack: Attack, special: SpecialAttack, details: string): void {
  const { battle, attacker, target, ability, policy } = attack;
  resetFastAdaptationStacks(battle, attacker.id);
  // Adaptation stacks are already reset here, so a hit that only pushes ends the streak too.
  // Nothing below runs, and the replacement answers the attack itself.
  if (special.replaceHit) return special.replaceHit(attack, details);

  // Options from the special come second and win over the general ones of the same name.
  const result = calculateDamage(attacker, target, {
    ...buildAttackOptions(ability, battle.random),
    ...special.damage?.(attack),
  });
  const isFlesh = !target.isCombatStructure;
  const survives = isFlesh && !result.willKill;
  const marks: Marks = {
    bleeds: isFlesh && causesBleed(ability, attacker, target, result.hpDamageDealt),
    staggers: survives && appliesHammerStagger(ability, attacker),
    isConcussed: survives && appliesMaceStun(ability, attacker),
    stun: survives ? (special.rollStun?.(attack) ?? null) : null,
  };
  battle.change((state) => applyPostHitEffects(state, ability, attacker, target, result));
  // Comes after the damage calculation, so a cleaver hit does not profit from the chain count it
  // adds itself. Structures build up nothing.
  if (isFlesh) gatherForce(attack);
  if (marks.stun?.isStunned) battle.change((state) => ({ ...state, units: stunUnitInList(state.units, target.id) }));
  if (survives) special.afterHit?.(attack, result);

  tellHit(battle, attack, result, policy.color, [...hitTexts(target.combatPos, result), ...markTexts(target, marks)]);
  logHit(attack, result, marks, details);
  const killLine = result.isStructureDamage ? '🏯 城门轰然倒塌，城内守军已经暴露！' : `💀 ${target.name} 阵亡！`;
  const damage = result.hpDamageDealt;
  const hasKilled = applyDamage(battle, { targetId: target.id, damage, sourceId: attacker.id, result, killLine });
  // Both conditions are needed: `survives` is a forecast and leaves out structures, while
  // `hasKilled` is what applyDamage reports.
  if (survives && !hasKilled) special.afterWound?.(attack, result);
  if (hasKilled && isFlesh) special.afterKill?.(attack);
  special.finish?.(attack);
  // The record still holds the old distance, so a push is added by hand: an attack made at 1 is
  // answered as one made at 2.
  answerAttack(special.hasPushedTarget?.(attack) ? { ...attack, distance: attack.distance + 1 } : attack);
}

/** With every hit, two-handed weapons may gain defence, and two-handed cleavers damage. */
function gatherForce(attack: Attack): void {
  const { battle, attacker, ability } = attack;
  gainReach(attack, 1);
  if (!isCleaverChainAbility(attacker, ability)) return;
  battle.changeUnit(attacker.id, (unit) => ({
    ...unit,
    twoHandedCleaverChainHits: (unit.twoHandedCleaverChainHits ?? 0) + 1,
  }));
}

const markTexts = ({ combatPos }: CombatUnit, { stun, bleeds, staggers }: Marks) => [
  ...(stun?.isStunned ? [floatingText('😵 击晕', combatPos, { color: '#a78bfa', type: 'morale', size: 'md' })] : []),
  ...(bleeds ? [floatingText('🩸 流血', combatPos, { color: '#dc2626', type: 'morale', size: 'sm' })] : []),
  ...(staggers ? [floatingText('💫 趔趄', combatPos, { color: '#f59e0b', type: 'morale', size: 'sm' })] : []),
];

function logHit(attack: Attack, result: DamageResult, { stun, bleeds, staggers, isConcussed }: Marks, details: string): void {
  const { battle, attacker, target, ability, weaponName, policy } = attack;
  // The details of a failed stun roll are logged as well; the separate stun message appears only
  // on success.
  const stunDetails = stun?.details ?? '';
  const line = formatAttackLog(attacker.name, target.name, weaponName, ability.name, result);
  battle.log(line + details + formatDamageRollDetail(result) + stunDetails, 'attack');
  // `target` is the record from before the blow, so this asks whether health was already low when
  // the strike began. Health exactly at the threshold does not count.
  const isExecution = target.hp < target.maxHp * combatConstants.jingkeExecuteLowHpThreshold && !result.isStructureDamage;
  if (policy.hasTricks && ability.id === 'JINGKE_EXECUTE' && isExecution) {
    battle.log('☠️ 见血封喉！荆轲匕的致命一击！', 'skill');
  }
  if (stun?.isStunned) {
    battle.log(`😵 ${target.name} 被${weaponName}击晕！${stunDetails}`, 'skill');
    if (target.qingqiuHexTargetId) battle.log(`🔗 ${target.name} 被击晕，尾契当即断裂！`, 'skill');
  }
  if (bleeds) battle.log(`🩸 ${target.name} 被${specialOf(attack).leap ? '撕' : '斩'}开伤口，开始流血！`, 'skill');
  if (staggers) battle.log(`💫 ${target.name} 被重锤打得趔趄，行动顺序推迟且下轮先手降低！`, 'skill');
  if (isConcussed) battle.log(`🔨 ${target.name} 受到震荡，累计疲劳 +${combatConstants.maceFatigueDamage}。`, 'skill');
  if (ability.id === 'DECAPITATE' && result.willKill && !target.isCombatStructure) {
    battle.log(`🗡️ ${attacker.name} 斩首了 ${target.name}！`, 'kill');
  }
}

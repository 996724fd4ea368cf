/*
 * Resolves blows that reach several units, in two ways. The weapon sweeps hand a list of targets,
 * with their own labels, damage options and log lines, to one shared loop that rolls to hit for
 * each target in turn; the beast sweep picks neighbours and splashes damage onto them with no hit
 * roll. Both ways end in `applyDamage`, so units are looked up again by id before each blow,
 * because an earlier one may have removed them. Shoves that follow a weapon sweep wait until its
 * blows are settled.
 */
import { combatConstants } from '../../data/combatConstants';
import { getCreatureConfig } from '../../data/creatures';
import { compareTexts } from '../../data/texts';
import { applyDamage } from '../damage/applyDamage';
import { calculateDamage, type DamageOptions } from '../damage/calculateDamage';
import { applyPostHitEffects } from '../damage/postHit';
import { floatingText } from '../engine/events';
import {
  addFastAdaptationStack,
  buildAttackOptions,
  getAttackHitBreakdown,
  markAttackTarget,
  resetFastAdaptationStacks,
  tryShieldBlockReaction,
} from '../engine/services';
import { hitChanceDetailText } from '../engine/texts';
import { applyStagger } from '../engine/turnOrder';
import { findFreeHexBehind, canLandOn, hexAwayFrom } from '../move/pushes';
import { formatAttackLog, formatDamageRollDetail } from '../rules/attackTexts';
import { isActiveUnit } from '../rules/footprint';
import { canReachAcrossHeight, hexDistance, sameHex } from '../rules/hex';
import { updateReachAdvantage } from '../rules/perkEffects';
import { appliesHammerStagger } from '../rules/statuses';
import { getSweepDamageMult, getSweepTargets, sweepArcHexes } from '../rules/sweeps';
import type { BattleRandom, CombatUnit } from '../types';
import type { Attack } from './attack';
import { hitTexts, shotColors, tellHit, tellMiss, tellShot } from './blows';
import { tryRiposte } from './riposte';
import { missLine } from './texts';

/* Attacks on several targets, with a roll for each. */

interface Sweep {
  /**
   * Order matters: the index in this list is the `place` passed to the functions below, and index
   * 0 is the one that can set `hasShakenFirst`.
   */
  readonly targets: readonly CombatUnit[];
  readonly hitLabel: (place: number) => string;
  /**
   * Called once for each target that was hit, just before its damage is worked out, so misses
   * build no options.
   */
  readonly damage: (place: number) => DamageOptions;
  /** Bleeding, staggering and the like. */
  readonly leavesMarks: boolean;
  readonly killLine: (name: string) => string;
}

/**
 * Combat structures are left out of both fields, although striking one does count as a hit for the
 * fast adaptation stacks.
 */
interface SweepCount {
  readonly hits: number;
  /** The one aimed at was struck and still stands. */
  readonly hasShakenFirst: boolean;
}

/** Adds the action and the target's place to the labels of draws, so that a recording shows which target they were for. */
const labelled =
  (random: BattleRandom, prefix: string, place: number): BattleRandom =>
  (label) =>
    random(`${prefix}.${place}.${label}`);

function carryOutSweep(attack: Attack, sweep: Sweep): SweepCount {
  const { battle, attacker } = attack;
  // For example, with three targets where the first is hit and survives, the second is missed and
  // the third is hit, this ends as `hits: 2, hasShakenFirst: true`.
  let count: SweepCount = { hits: 0, hasShakenFirst: false };
  let hasHit = false;
  // Only the id is taken from the list. The unit itself is read afresh, since blows and ripostes
  // earlier in the loop may have changed it.
  for (const [place, { id }] of sweep.targets.entries()) {
    const target = battle.standing(id);
    // The attacker may have died of a riposte.
    if (!battle.standing(attacker.id)) break;
    // A target that fell in the meantime is skipped without a roll, and the places of those after
    // it don't shift.
    if (!target) continue;
    if (!strikeInSweep(attack, sweep, target, place)) continue;
    // Set before the structure check, so a sweep that strikes nothing but a structure still resets
    // the stacks while reporting 0 hits.
    hasHit = true;
    if (target.isCombatStructure) continue;
    // Read after the blow: `target` is still the unit as it was before the damage.
    const survives = isActiveUnit(battle.unit(id)!);
    count = {
      hits: count.hits + 1,
      hasShakenFirst: count.hasShakenFirst || (place === 0 && survives),
    };
  }
  // Settled once for the whole sweep: one hit among several misses resets the stacks, and a sweep
  // without any hit adds a single stack, however many targets it missed.
  if (hasHit) resetFastAdaptationStacks(battle, attacker.id);
  else addFastAdaptationStack(battle, attacker.id);
  // Called with 0 as well, so that `updateReachAdvantage` also gets to decide what a fruitless
  // sweep means for the bonus.
  gainReach(attack, count.hits);
  return count;
}

/** True for a hit. */
function strikeInSweep(attack: Attack, sweep: Sweep, target: CombatUnit, place: number): boolean {
  const { battle, attacker, ability, policy } = attack;
  const shot = { attacker, target, ability };
  // Kept as a function because the riposte has to come last, after the texts and damage of this
  // blow. It is offered after a miss or block and after a hit that the target survives.
  const answer = () => tryRiposte(battle, target.id, attacker.id, ability, hexDistance(attacker.combatPos, target.combatPos));

  markAttackTarget(battle, attacker, target.id);
  const breakdown = getAttackHitBreakdown(attacker, target, battle.view, ability);
  const check = battle.rollHit(attacker, target, breakdown.final, sweep.hitLabel(place));
  const details = hitChanceDetailText(check);
  if (!check.isHit) {
    // When the shield reaction takes place it stands in for the usual miss text and log line; the
    // shot is shown and the riposte offered in both cases.
    if (!tryShieldBlockReaction(battle, attacker, target, ability, breakdown, check.defenseRoll, details)) {
      tellMiss(battle, shot);
      battle.log(missLine(attack, target.name, details));
    }
    tellShot(battle, shot, shotColors.missed);
    answer();
    return false;
  }

  // `attacker` is the unit as the attack holds it. Reading it again picks up what earlier blows of
  // the same sweep changed on it, such as the remembered hit location.
  const striker = battle.standing(attacker.id)!;
  const result = calculateDamage(striker, target, sweep.damage(place));
  // Decides just the floating text and the log line below. `willKill` keeps a target that is about
  // to die from being announced as staggering.
  const isStaggered =
    sweep.leavesMarks && !result.willKill && !target.isCombatStructure && appliesHammerStagger(ability, attacker);
  // Runs before `applyDamage`, so these effects see the target with the HP it had before the blow.
  if (sweep.leavesMarks) battle.change((state) => applyPostHitEffects(state, ability, attacker, target, result));
  const texts = hitTexts(target.combatPos, result);
  if (isStaggered) texts.push(floatingText('💫 趔趄', target.combatPos, { color: '#f59e0b', type: 'morale', size: 'sm' }));
  // The hit is told and logged ahead of `applyDamage`, which tells the death, so the log reads in
  // the order of events.
  tellHit(battle, shot, result, policy.color, texts);
  const line = formatAttackLog(attacker.name, target.name, attack.weaponName, ability.name, result);
  battle.log(line + details + formatDamageRollDetail(result), 'attack');
  if (isStaggered) battle.log(`💫 ${target.name} 被重锤震得趔趄，行动顺序推迟且下轮先手降低！`, 'skill');
  const killLine = sweep.killLine(target.name);
  const hasKilled = applyDamage(battle, {
    targetId: target.id,
    damage: result.hpDamageDealt,
    sourceId: attacker.id,
    result,
    killLine,
  });
  // The dead don't answer. A riposte may kill the attacker, which is why the loop looks for the
  // attacker before the next target.
  if (!hasKilled) answer();
  return true;
}

/** With the perk `reach_advantage`, hits raise the attacker's defence. */
export function gainReach({ battle, attacker }: Pick<Attack, 'battle' | 'attacker'>, hits: number): void {
  // An absent bonus counts as 0. If the bonus stays the same, the same object is handed back
  // instead of a copy.
  battle.changeUnit(attacker.id, (unit) => {
    const reachAdvantageBonus = updateReachAdvantage(unit, hits);
    return reachAdvantageBonus === (unit.reachAdvantageBonus ?? 0) ? unit : { ...unit, reachAdvantageBonus };
  });
}

/** The sweeps of two-handed axes, hammers and flails. */
export function sweepTwoHanded(attack: Attack): void {
  const { battle, attacker, target, ability, policy } = attack;
  const { view } = battle;
  // Hit rolls and damage draws share this prefix: for the second target they end in `.1.hit` and,
  // for example, `.1.damage.base`. Changing the format changes the labels seen by `battle.random`.
  const prefix = `${policy.label}.twoHandedSweep.${ability.id}`;
  const targets = getSweepTargets(attacker, target, ability, view.units).filter((victim) =>
    canReachAcrossHeight(view, attacker.combatPos, victim.combatPos),
  );
  // Without this return, an empty sweep would count as a miss and add a fast adaptation stack.
  if (targets.length === 0) return;
  const { hasShakenFirst } = carryOutSweep(attack, {
    targets,
    hitLabel: (place) => `${prefix}.${place}.hit`,
    damage: (place) => ({
      abilityId: ability.id,
      damageMult: getSweepDamageMult(ability, place),
      rng: labelled(battle.random, prefix, place),
    }),
    leavesMarks: true,
    killLine: (name) => `💀 ${name} 被${ability.name}击杀！`,
  });
  const shoves = ability.id === 'TWO_HANDED_HAMMER_SHATTER' && combatConstants.twoHandedHammerShatterPrimaryKnockback > 0;
  // The hex is sought in `battle.now`, after all blows have landed. With no free hex the target
  // stays where it is and nothing is logged.
  const landing = shoves && hasShakenFirst ? findFreeHexBehind(attacker.combatPos, target, battle.now) : null;
  if (!landing) return;
  // The shove also uses up the target's free attack.
  battle.changeUnit(target.id, (unit) => ({ ...unit, combatPos: landing, hasUsedFreeAttack: true }));
  battle.log(`🔨 ${attacker.name} 将 ${target.name} 震退一格！`, 'skill');
}

/** The sweep of one unique sword: full damage to everybody in an arc, without bleeding or staggering. */
export function sweepSwordArc(attack: Attack): void {
  const { battle, attacker, target, ability } = attack;
  const { view } = battle;
  const arc = sweepArcHexes(attacker.combatPos, target.combatPos);
  // The target is left out here because it is put in front below. Sorting by id fixes the order of
  // the others, and with it the order of the random draws.
  const others = view.units
    .filter(
      (unit) =>
        unit.id !== target.id &&
        unit.team !== attacker.team &&
        isActiveUnit(unit) &&
        arc.some((hex) => sameHex(hex, unit.combatPos)),
    )
    .sort((a, b) => compareTexts(a.id, b.id));
  carryOutSweep(attack, {
    targets: [target, ...others].filter((victim) => canReachAcrossHeight(view, attacker.combatPos, victim.combatPos)),
    // Unlike the two-handed sweep, all targets share one label here, so the draws are told apart
    // by their order alone.
    hitLabel: () => 'player.sweep.hit',
    damage: () => buildAttackOptions(ability, battle.random),
    leavesMarks: false,
    killLine: (name) => `💀 ${name} 阵亡！`,
  });
}

interface Splash {
  readonly damage: DamageOptions;
  /**
   * Stands in front of the number: a mark of 💥 and 7 damage show as `💥-7`.
   */
  readonly mark: string;
  readonly line: (name: string, damage: number) => string;
  readonly killLine: (name: string) => string;
  readonly isAudible?: boolean;
}

/** Somebody beside the target is struck along with it, without a roll. True when that killed. */
export function splashOnto({ battle, attacker }: Attack, victimId: string, splash: Splash): boolean {
  // The victim may have died since the caller chose it; then nothing is rolled or logged.
  const victim = battle.standing(victimId);
  if (!victim) return false;
  // The first blow may have changed whether the next hit goes to the head.
  const { headHunterActive } = battle.unit(attacker.id)!;
  // That flag alone is refreshed. Everything else about the attacker stays as the attack holds it.
  const result = calculateDamage({ ...attacker, headHunterActive }, victim, splash.damage);
  const damage = result.hpDamageDealt;
  if (splash.isAudible) battle.tell({ type: 'impact', target: victim, result });
  const look = { color: '#f97316', type: 'damage', size: 'sm' } as const;
  battle.tell(
    { type: 'texts', texts: [floatingText(`${splash.mark}-${damage}`, victim.combatPos, look)] },
    { type: 'hit', unitId: victim.id },
  );
  battle.log(splash.line(victim.name, damage), 'skill');
  const killLine = splash.killLine(victim.name);
  return applyDamage(battle, { targetId: victim.id, damage, sourceId: attacker.id, result, killLine });
}

/** A beast's sweep also strikes the enemies beside it who have the fewest HP. */
export function beastSweepAttack(attack: Attack): void {
  const { battle, attacker, target, ability, policy } = attack;
  const creature = getCreatureConfig(attacker);
  if (!creature || creature.sweepDamageMult <= 0) return;
  const prefix = `${policy.label}.beastSweep`;
  // Active enemies exactly one hex away, weakest first, with ties settled by id. With HP of 12, 5
  // and 5 and room for two, both units with 5 HP are struck.
  const victims = battle.view.units
    .filter(
      (unit) =>
        unit.id !== target.id &&
        unit.team !== attacker.team &&
        isActiveUnit(unit) &&
        hexDistance(unit.combatPos, attacker.combatPos) === 1 &&
        canReachAcrossHeight(battle.view, attacker.combatPos, unit.combatPos),
    )
    .sort((a, b) => a.hp - b.hp || compareTexts(a.id, b.id))
    .slice(0, creature.sweepMaxSecondaryTargets);
  for (const [place, victim] of victims.entries()) {
    splashOnto(attack, victim.id, {
      damage: {
        abilityId: ability.id,
        damageMult: creature.sweepDamageMult,
        rng: labelled(battle.random, prefix, place),
      },
      mark: '💥',
      line: (name, damage) => `🐻 ${attacker.name} 的裂地横扫波及 ${name}，造成 ${damage} 点伤害！`,
      killLine: (name) => `💀 ${name} 被横扫击杀！`,
      isAudible: true,
    });
  }
}

/** The target is thrown one hex straight back, and the attacker steps into the gap. */
export function knockBackIntoGap({ battle, attacker, target }: Attack): void {
  const behind = hexAwayFrom(attacker.combatPos, target.combatPos);
  // The push needs the two to be adjacent and the hex behind to be one the target can land on;
  // otherwise the target keeps its place.
  const isPushed = hexDistance(attacker.combatPos, target.combatPos) === 1 && canLandOn(battle.now, target, behind);
  // The stances are lost with or without a push. Spreading `false` adds no fields, so position and
  // free attack change only when pushed.
  battle.changeUnit(target.id, (unit) => ({
    ...unit,
    isShieldWall: false,
    isHalberdWall: false,
    ...(isPushed && { combatPos: behind, hasUsedFreeAttack: true }),
  }));
  // `target` still holds the position from before the push, which is the hex just left. The target
  // moves first, so the two don't share a hex in between.
  if (isPushed) battle.changeUnit(attacker.id, (unit) => ({ ...unit, combatPos: target.combatPos }));
  battle.change((state) => applyStagger(state, target.id));
  battle.log(
    isPushed
      ? `🪨 ${attacker.name} 将 ${target.name} 震退并压入阵线缺口！`
      : `🪨 ${attacker.name} 撼动 ${target.name}，其后方受阻但仍陷入趔趄。`,
    'skill',
  );
}

/*
 * Takes damage that has already been worked out, applies it to the units and then plays out what
 * follows. The loss may first be redirected over a link or softened by a rescue; then armour and
 * HP are lowered, injury or death is recorded, links are tidied, and morale, rewards and perks
 * come last. Units are snapshots: `struck` and `victim` show the state before the blow, `wounded`
 * the state right after it, and helpers read a unit again by id when they need its present state.
 * The order of the steps is therefore part of the behaviour.
 */
import { combatConstants } from '../../data/combatConstants';
import { getPerkEffectValue } from '../../data/perks';
import { uiConfig } from '../../data/uiConfig';
import { setEquipmentAdjustFatigue } from '../../people/mercenary';
import type { Battle } from '../engine/battle';
import type { BloodCause } from '../engine/blood';
import { floatingText, type LogKind } from '../engine/events';
import { settleMorale } from '../engine/moraleFeedback';
import { isUnitInPlay } from '../engine/units';
import { getDamageTag } from '../rules/damageRolls';
import { isActiveUnit, unitFootprintDistance } from '../rules/footprint';
import { clearOrphanQingqiuLinks, getHexLinkTarget } from '../rules/foxLinks';
import { getInjuryDescription, rollTemporaryInjury } from '../rules/injuries';
import {
  checkAllyDeathMorale,
  checkEnemyKilledMorale,
  checkHeavyDamageMorale,
  rollMoraleCheck,
  type MoraleCheckResult,
} from '../rules/morale';
import { applyNet, canBeNetted } from '../rules/nets';
import { checkNineLives, hasPerk, isFearsomeHit, rememberHitLocation } from '../rules/perkEffects';
import { applyShieldBlockStatus, type ShieldBlockReaction } from '../rules/statuses';
import type { CombatUnit } from '../types';
import type { DamageResult } from './calculateDamage';
import { rewardKill } from './killRewards';

/* Every loss of hit points in a battle comes through here, and with it everything that a wound or a death brings about. */

export interface Blow {
  /**
   * The unit that was hit. With a link, another one may lose the HP.
   */
  readonly targetId: string;
  /**
   * Loss of HP before any rescue. Wear on armour is not part of it and comes from `result`.
   */
  readonly damage: number;
  /**
   * Used for the killer's name on the dead, the morale of the killer and the reward. Without it a
   * death brings none of these.
   */
  readonly sourceId?: string;
  /** Absent for bleeding: no armour is struck, nothing new is injured. */
  readonly result?: DamageResult;
  readonly cause?: BloodCause;
  /** The log line for a death. It is told before the morale checks that follow the death. */
  readonly killLine?: string;
}

/** True when the struck unit died of it. Units that are dead or gone already are ignored. */
export function applyDamage(battle: Battle, blow: Blow): boolean {
  const struck = battle.unit(blow.targetId);
  if (!isUnitInPlay(struck)) return false;
  const source = battle.unit(blow.sourceId);
  const { result } = blow;
  // Remembered on the attacker, not on the target. Bleeding has no `result` and so leaves the
  // memory untouched.
  if (source && result && !struck.isCombatStructure) {
    battle.changeUnit(source.id, (unit) => rememberHitLocation(unit, result.hitLocation));
  }
  // The nine-tailed boss passes its damage on to the unit bound to it.
  const linked = blow.damage > 0 ? getHexLinkTarget(battle.now, struck) : null;
  // From here on the two differ when a link is at work: `struck` wears the armour that is damaged,
  // `victim` loses the HP.
  const victim = linked ?? struck;
  // Asked of the unit that really loses the HP, so with a link it is the bound unit's rescue that
  // counts.
  const rescue = checkNineLives(victim, blow.damage);
  const loss = rescue.adjustedDamage;

  const wearsThrough = wearArmor(battle, struck, blow.result);
  const blood = { attackerId: blow.sourceId, cause: blow.cause ?? 'impact' } as const;
  battle.changeUnit(victim.id, (unit) => wound(unit, loss, blow, rescue.triggered), blood);
  // Taken before injuries, morale and perks. Later steps may change the unit further, and this
  // copy won't show it.
  const wounded = battle.unit(victim.id)!;
  if (linked) tellTransfer(battle, struck, wounded, loss);
  if (rescue.triggered) battle.log(`🐈 ${victim.name} 命不该绝！致命伤害被化解，HP 保留 ${wounded.hp}！`, 'skill');

  // Injuries and the record of a fatal wound need a real hit on a living body: bleeding,
  // transferred damage and structures leave neither.
  const isFlesh = blow.result !== undefined && !linked && !victim.isCombatStructure;
  if (wounded.isDead) {
    if (isFlesh) rememberFatalBlow(battle, wounded, source, blow.result!);
    // The death of a linked victim has already been told by `tellTransfer`, with its own line.
    if (!linked && blow.killLine) tellDeath(battle, wounded, blow.killLine, blow.result?.isStructureDamage ? 'skill' : 'kill');
  } else {
    suppressRockRegeneration(battle, wounded, loss);
    if (isFlesh && source) injure(battle, source, wounded, loss, blow.result!);
  }
  // A death may leave links without a partner, so they are cleared before morale is checked. When
  // nothing was cleared the same array comes back and the state is kept as it is.
  battle.change((state) => {
    const units = clearOrphanQingqiuLinks(state.units);
    return units === state.units ? state : { ...state, units };
  });
  // Broken armour frightens only its wearer, so it doesn't count when the HP loss went to somebody
  // else.
  checkMoraleAfterBlow(battle, victim, source, { armorGaveWay: wearsThrough && !linked, isHit: blow.result !== undefined });
  // `wounded` is whoever lost the HP, while the follow-up itself is aimed at the unit that was
  // struck.
  if (blow.result && source && !wounded.isDead) followUpMeleeHit(battle, source, struck);
  grantEmergencyFootwork(battle, victim.id);
  // Answers for the struck unit alone: if the bound unit dies instead, this is false, and a sweep
  // will still offer the struck unit its riposte.
  return wounded.isDead === true && !linked;
}

function tellDeath(battle: Battle, fallen: CombatUnit, line: string, kind: LogKind = 'kill'): void {
  battle.tell({ type: 'death', hex: fallen.combatPos });
  battle.log(line, kind);
}

function wound(unit: CombatUnit, loss: number, blow: Blow, wasRescued: boolean): CombatUnit {
  // HP stops at 0: a loss of 8 from 5 HP gives 0 and death, not -3.
  const hp = Math.max(0, unit.hp - loss);
  // An earlier `killedBy` is kept.
  if (hp === 0) return { ...unit, hp, isDead: true, killedBy: unit.killedBy ?? blow.sourceId };
  // The rescue is marked as used and also clears all bleeding.
  return wasRescued ? { ...unit, hp, nineLivesUsed: true, bleedingEffects: [] } : { ...unit, hp };
}

/** Subtracts from the present durability: earlier blows of this command may have lowered it. True when the piece breaks. */
function wearArmor(battle: Battle, struck: CombatUnit, result: DamageResult | undefined): boolean {
  // Without a struck piece this falls to `armor`, but the check below then returns before the slot
  // is used.
  const slot = result?.armorType === 'HELMET' ? 'helmet' : 'armor';
  const piece = struck.equipment[slot];
  if (!result?.armorType || !piece || result.armorDamageDealt <= 0) return false;
  const durability = Math.max(0, piece.durability - result.armorDamageDealt);
  battle.changeUnit(struck.id, (unit) => ({
    ...unit,
    equipment: { ...unit.equipment, [slot]: { ...piece, durability } },
  }));
  // A piece at 6 that takes 6 breaks and gives true. One that was at 0 already gives false, so the
  // same break isn't counted twice.
  return piece.durability > 0 && durability === 0;
}

function tellTransfer(battle: Battle, fox: CombatUnit, victim: CombatUnit, loss: number): void {
  battle.log(`🔗 ${fox.name} 的尾契将 ${loss} 点生命伤害转移给 ${victim.name}！`, 'skill');
  const look = { color: '#c084fc', type: 'damage', size: 'md' } as const;
  battle.tell({ type: 'texts', texts: [floatingText(`🔗-${loss}`, victim.combatPos, look)] });
  if (victim.isDead) tellDeath(battle, victim, `💀 ${victim.name} 被尾契反噬而阵亡！`);
}

function rememberFatalBlow(battle: Battle, fallen: CombatUnit, source: CombatUnit | undefined, result: DamageResult): void {
  // Without a known source the wound is recorded as blunt.
  const damageTag = source ? getDamageTag(source, result.abilityId) : 'BLUNT';
  const fatalInjuryContext = { hitLocation: result.hitLocation, damageTag, abilityId: result.abilityId };
  battle.changeUnit(fallen.id, (unit) => ({ ...unit, fatalInjuryContext }));
}

function suppressRockRegeneration(battle: Battle, unit: CombatUnit, loss: number): void {
  const isHeavy = loss >= unit.maxHp * combatConstants.shankuiRegenBlockDamageRatio;
  if (!unit.aiConfig?.includes('BOSS_SHANKUI') || loss <= 0 || !isHeavy) return;
  // A longer block that is still running is not shortened: with 3 turns left and a new block of 2,
  // it stays at 3.
  battle.changeUnit(unit.id, (unit) => ({
    ...unit,
    regenBlockedTurns: Math.max(unit.regenBlockedTurns ?? 0, combatConstants.shankuiRegenBlockTurns),
  }));
  battle.log(`🧱 ${unit.name} 的岩质再生被压制！`, 'skill');
}

/**
 * The keys are the outcomes that `rollTemporaryInjury` reports, used to pick the wording of the
 * log line.
 */
const injuryOutcomes = { ADDED: '受到新伤', REFRESHED: '伤势复发', REPLACED: '重伤替换旧伤' } as const;

function injure(battle: Battle, source: CombatUnit, victim: CombatUnit, loss: number, result: DamageResult): void {
  // The roll gets the HP really lost, after any rescue, and draws under a label of its own.
  const injury = rollTemporaryInjury(source, victim, result.hitLocation, loss, {
    rng: () => battle.random('temporaryInjury'),
    abilityId: result.abilityId,
    day: battle.services.day,
    onPrevented: (effect) => battle.log(`🛡️ ${victim.name} 的【${effect.name}】阻止了头部临时伤势。`, 'skill'),
  });
  if (!injury) return;
  battle.changeUnit(victim.id, () => injury.unit);
  const prefix = hasPerk(source, 'crippling_strikes') ? `🦴 ${source.name} 的致残击：` : '🩸 ';
  const details = `${getInjuryDescription(injury.template.id)}，约 ${injury.instance.remainingRecoveryDays} 天`;
  battle.log(`${prefix}${victim.name}${injuryOutcomes[injury.outcome]}【${injury.template.name}】（${details}）`, 'skill');
}

interface Impression {
  readonly armorGaveWay: boolean;
  readonly isHit: boolean;
}

/** `victim` as it was before the blow. */
function checkMoraleAfterBlow(battle: Battle, victim: CombatUnit, source: CombatUnit | undefined, impression: Impression): void {
  // One state for all the checks below, so none of them sees the effects of another.
  const state = battle.now;
  const wounded = battle.unit(victim.id)!;
  if (!wounded.isDead) return settleMorale(battle, woundChecks(battle, victim, wounded, source, impression));
  // Read again because the blow may have changed the source. An absent source gives no killer, and
  // so no triumph.
  const killer = battle.unit(source?.id);
  // A stray arrow may kill a comrade: that raises no morale and earns no reward.
  const isTriumph = killer && killer.team !== victim.team && isActiveUnit(killer) && !victim.isCombatStructure;
  // The comrades of the fallen are checked before the killer, which fixes the order of the draws.
  // Null entries stand for checks that don't apply.
  settleMorale(battle, [
    ...checkAllyDeathMorale(wounded, state, battle.random),
    isTriumph ? checkEnemyKilledMorale(killer, state, battle.random) : null,
  ]);
  // Comes after the morale of the death has been settled, and under the same conditions as the
  // killer's morale check.
  if (isTriumph) rewardKill(battle, killer.id);
}

function woundChecks(
  { now: state, random }: Battle,
  { hp: hpBefore }: CombatUnit,
  wounded: CombatUnit,
  source: CombatUnit | undefined,
  { armorGaveWay, isHit }: Impression,
): (MoraleCheckResult | null)[] {
  // A fearsome hit replaces the two checks below instead of adding to them. The loss is taken from
  // HP before and after, so 30 down to 22 counts as 8.
  if (isHit && source && isFearsomeHit(source, hpBefore - wounded.hp)) {
    return wounded.isCombatStructure ? [] : [rollMoraleCheck(wounded, state, 'HEAVY_DAMAGE', random)];
  }
  // The second check is told of a loss of a single point: with 22 HP left it gets 23 as the HP
  // before. Broken armour can thus shake a unit that lost no HP.
  return [
    checkHeavyDamageMorale(wounded, hpBefore, state, random),
    armorGaveWay ? checkHeavyDamageMorale(wounded, wounded.hp + 1, state, random) : null,
  ];
}

/** Background perks of the attacker that follow a hit in melee. */
function followUpMeleeHit(battle: Battle, { id, combatPos }: CombatUnit, struck: CombatUnit): void {
  const source = battle.unit(id)!;
  const { mainHand, offHand } = source.equipment;
  // Measured from where the attacker stood when the blow was struck, with everything else up to
  // date. A bare hand, or a weapon without a stated range, counts as range 1.
  const isClose = unitFootprintDistance({ ...source, combatPos }, struck) <= 1 && (mainHand?.range ?? 1) <= 1;
  if (!isClose) return;
  if (hasPerk(source, 'bg_soldier_read')) {
    battle.changeUnit(id, (unit) => ({ ...unit, backgroundReadTargetId: struck.id }));
  }
  const { round } = battle.now;
  const target = battle.unit(struck.id)!;
  // The net has to be in the off hand and intact, with no two-handed weapon beside it, and the
  // perk works once a round. The target is read afresh because it may have changed since the blow.
  const canDrag =
    hasPerk(source, 'bg_hunt_drag') &&
    offHand?.type === 'NET' &&
    offHand.durability > 0 &&
    !mainHand?.twoHanded &&
    source.backgroundNetUsedRound !== round &&
    canBeNetted(target);
  if (!canDrag) return;
  // The net is used up. Taking it out through `setEquipmentAdjustFatigue` lets fatigue follow the
  // change of equipment, and the round is noted to bar a second use.
  battle.changeUnit(id, (unit) => ({
    ...setEquipmentAdjustFatigue(unit, { ...unit.equipment, offHand: null }),
    backgroundNetUsedRound: round,
  }));
  battle.changeUnit(struck.id, applyNet);
}

function grantEmergencyFootwork(battle: Battle, unitId: string): void {
  const unit = battle.unit(unitId)!;
  // Granted once: after the flag is set, later wounds change nothing. The dead get nothing either.
  if (!hasPerk(unit, 'bg_survive_escape') || unit.backgroundEmergencyTriggered || unit.isDead) return;
  // The limit itself is included. If the ratio were 0.25, a unit with 40 maximum HP would qualify
  // at 10 HP but not at 11.
  if (unit.hp > unit.maxHp * getPerkEffectValue('bg_survive_escape', 'dangerHpRatio')) return;
  battle.changeUnit(unitId, (unit) => ({ ...unit, backgroundEmergencyTriggered: true, backgroundEmergencyFootwork: true }));
}

/** A unique shield weakens the attacker whose blow it stopped. Interceptions have a log line of their own for it. */
export function applyShieldBlockReaction(
  battle: Battle,
  attacker: CombatUnit,
  holder: CombatUnit,
  reaction: ShieldBlockReaction,
  suffix = '',
  writesLog = true,
): void {
  const { effect, status } = reaction;
  // A multiplier of 0.7 gives 30. Rounding also drops the stray decimals that the subtraction
  // leaves.
  const percent = Math.round((1 - status.damageMultiplier) * 100);
  battle.changeUnit(attacker.id, (unit) => applyShieldBlockStatus(unit, reaction));
  battle.tell(
    { type: 'shieldImpact', target: holder, isAudible: true },
    { type: 'hit', unitId: holder.id },
    {
      type: 'texts',
      texts: [
        floatingText(uiConfig.combatMissFloatingText, holder.combatPos, { color: '#38bdf8', type: 'miss', size: 'md' }),
        floatingText(`${status.name} -${percent}%`, attacker.combatPos, { color: '#a78bfa', type: 'block', size: 'sm' }),
      ],
    },
  );
  // The weakening and the floating texts above happen in any case; just the log line is optional.
  if (!writesLog) return;
  const shieldName = holder.equipment.offHand?.name ?? '盾牌';
  battle.log(
    `🛡️ ${holder.name} 的${shieldName}格挡了 ${attacker.name} 的近战攻击，【${effect.name}】使其陷入${status.name}，` +
      `造成伤害降低${percent}%，持续至下回合结束。${suffix}`,
    'skill',
  );
}

import type { Ability } from '../../data/abilities';
import { orderAttack } from '../attack/resolveAttack';
import type { Battle, Command } from '../engine/battle';
import { acceptsOrders } from '../engine/commands';
import { playerVisibleHexes } from '../engine/fog';
import { isAttackAbility, isEnemyTargetedAbility, reportFatigueShortage } from '../engine/services';
import { activeUnit, remainingFatigue } from '../engine/units';
import { hexKey } from '../rules/hex';
import { getRangedEngagementBlock } from '../rules/zoneOfControl';
import type { CombatUnit, Hex } from '../types';
import { type CaptureHold, canThrowTo, chooseAnotherHex, heldEnemy, holdEnemy, seizeEnemy } from './capture';
import { findSkill } from './findSkill';
import { apShortage, beginUse, enactSkill, enemyAt, type Skill, type SkillUse } from './skill';

/** The player's active unit is told to use an ability: from the bar without a hex, from the board with one. */
export interface AbilityOrder {
  readonly ability: Ability;
  readonly hex?: Hex;
  /** The enemy that an earlier answer held for `XIANGYU_CAPTURE`. */
  readonly heldTargetId?: string;
}

/** What stays selected after an order. */
export interface AbilityAnswer {
  /** So that the next tap uses the ability again: after attacks and refusals, but not after a skill that was carried out. */
  readonly staysSelected: boolean;
  /** Waits for the hex to throw this enemy to. */
  readonly hold?: CaptureHold;
}

const stays: AbilityAnswer = { staysSelected: true };
const done: AbilityAnswer = { staysSelected: false };

export const isSelfAbility = ({ targetType, range }: Pick<Ability, 'targetType' | 'range'>): boolean =>
  targetType === 'SELF' && range[0] === 0 && range[1] === 0;

export const useAbility =
  (order: AbilityOrder): Command<AbilityAnswer> =>
  (battle) => {
    const { ability, hex } = order;
    const unit = activeUnit(battle.view);
    // A tap on the board never sets off what needs no target.
    if (!unit || !acceptsOrders(battle) || isSelfAbility(ability) === (hex !== undefined)) return stays;
    if (unit.morale === 'FLEEING') return refuse(battle, `${unit.name} 正在逃跑，无法行动！`, 'flee');
    if (ability.id === 'SPEARWALL' && unit.isHalberdWall) return lowerSpears(battle, unit);
    const use = beginUse(battle, unit, ability, hex ?? unit.combatPos);
    if (use.fatigueCost > remainingFatigue(unit)) {
      reportFatigueShortage(battle, ability.name, use.fatigueCost, unit);
      return stays;
    }
    const hindered = hindrance(use);
    if (hindered) return refuse(battle, hindered);
    if (unit.isHalberdWall) leaveSpearWall(use);
    if (hex && !playerVisibleHexes(battle.view).has(hexKey(hex))) return stays;
    if (ability.id === 'XIANGYU_CAPTURE') return capture(use, order.heldTargetId);
    const skill = findSkill(ability);
    if (skill) return carryOut(skill, use);
    return isEnemyTargetedAbility(ability) ? strike(use) : stays;
  };

/** Whether the active unit could use this skill there now. */
export const appliesTo =
  (ability: Ability, hex: Hex): Command<boolean> =>
  (battle) => {
    const unit = activeUnit(battle.view);
    return unit !== undefined && findSkill(ability)?.refusal(beginUse(battle, unit, ability, hex)) === null;
  };

function lowerSpears(battle: Battle, unit: CombatUnit): AbilityAnswer {
  battle.changeUnit(unit.id, (current) => ({ ...current, isHalberdWall: false }));
  battle.log(`🚧 ${unit.name} 取消了矛墙架势。`, 'skill');
  return done;
}

function refuse(battle: Battle, text: string, kind: 'info' | 'flee' = 'info'): AbilityAnswer {
  battle.log(text, kind);
  return stays;
}

/** What keeps a unit from using this ability, whatever it is aimed at. */
function hindrance({ battle, unit, ability }: SkillUse): string | null {
  const engagement = getRangedEngagementBlock(unit, ability, battle.view);
  if (engagement) return `⚔️ ${unit.name} 被敌方近战贴身：${engagement}。`;
  return unit.isHalberdWall && isAttackAbility(ability) ? `🚧 ${unit.name} 处于矛墙架势，无法主动攻击！` : null;
}

/** Any other ability ends the spear wall first. */
function leaveSpearWall({ battle, unit, ability }: SkillUse): void {
  battle.changeUnit(unit.id, (current) => ({ ...current, isHalberdWall: false }));
  battle.log(`🚧 ${unit.name} 取消矛墙，改为执行「${ability.name}」。`, 'skill');
}

function carryOut(skill: Skill, use: SkillUse): AbilityAnswer {
  const refusal = enactSkill(skill, use);
  if (refusal) use.battle.log(refusal);
  return refusal === null ? done : stays;
}

function strike(use: SkillUse, landing?: Hex, target = enemyAt(use)): AbilityAnswer {
  if (target) orderAttack(use.battle, use.unit, target, use.ability, landing);
  return stays;
}

function capture(use: SkillUse, heldTargetId: string | undefined): AbilityAnswer {
  const enemy = heldEnemy(use.battle.view, use.unit, heldTargetId);
  if (!enemy) return { ...stays, hold: seizeEnemy(use) };
  if (!canThrowTo(use, enemy)) return { ...stays, hold: chooseAnotherHex(enemy) };
  const shortage = apShortage(use);
  if (shortage === null) return strike(use, use.hex, enemy);
  return { ...refuse(use.battle, shortage), hold: holdEnemy(enemy) };
}

import { getAiBehaviorConfig } from '../../data/creatures';
import { getPerkEffectValue } from '../../data/perks';
import { applyMoraleAuraSkill } from '../engine/services';
import { hasCrossbow, isCrossbowLoaded } from '../rules/crossbow';
import { getRallyBoostSteps, getRallyConfig, raiseMorale, type RallyConfig } from '../rules/flight';
import { isActiveUnit } from '../rules/footprint';
import { hexDistance } from '../rules/hex';
import { getIntactShield } from '../rules/hitPerks';
import { hasPerk } from '../rules/perkEffects';
import type { CombatState, CombatUnit } from '../types';
import { apShortage, payAnd, type Skill, type SkillUse } from './skill';

/* Abilities without a target: stances, recovery, and those that affect all units nearby. */

/** An ability that changes only its own unit, with one line in the log and perhaps a sound. */
interface Feat {
  readonly objection?: (unit: CombatUnit, state: CombatState) => string | null;
  readonly change: (unit: CombatUnit, state: CombatState) => CombatUnit;
  readonly text: (name: string, use: SkillUse) => string;
  readonly sound?: string;
}

const feat = ({ objection, change, text, sound }: Feat): Skill => ({
  refusal: (use) => apShortage(use) ?? objection?.(use.unit, use.battle.view) ?? null,
  perform: (use) => {
    payAnd(use, (unit) => change(unit, use.battle.view));
    use.battle.log(text(use.unit.name, use), 'skill');
    if (sound) use.battle.tell({ type: 'sound', id: sound });
  },
});

const hasEnemyBeside = (unit: CombatUnit, { units }: CombatState): boolean =>
  units.some((other) => other.team !== unit.team && isActiveUnit(other) && hexDistance(other.combatPos, unit.combatPos) <= 1);

/** A perk borrowed by `BG_STUDY` can be used once. */
const giveBack = (unit: CombatUnit, perkId: string): CombatUnit =>
  unit.backgroundBorrowedPerkId === perkId ? { ...unit, backgroundBorrowedPerkId: undefined, backgroundStudyUsed: true } : unit;

function catchBreath(unit: CombatUnit, state: CombatState): CombatUnit {
  const isDeep = hasPerk(unit, 'bg_wild_breathe') && !hasEnemyBeside(unit, state);
  const share = 0.5 + (isDeep ? getPerkEffectValue('bg_wild_breathe', 'extraFatigueClearRatio') : 0);
  return giveBack({ ...unit, fatigue: unit.fatigue - Math.floor(unit.fatigue * share) }, 'recover');
}

const eatMeal = (unit: CombatUnit): CombatUnit => ({
  ...unit,
  preparedMeal: false,
  fatigue: Math.max(0, unit.fatigue - getPerkEffectValue('bg_supply_meal', 'fatigueClear')),
});

function rallyText(name: string, { abilityId, rallyEnhanced }: RallyConfig): string {
  if (abilityId === 'RALLY_SKILL') return `📢 ${name} 振军鼓舞！周围盟友士气提升！`;
  return rallyEnhanced
    ? `🚩 ${name} 挥旗振奋！振军让旗势传得更远，低士气盟友恢复更强！`
    : `🚩 ${name} 挥旗振奋！周围盟友士气提升！`;
}

function rallyAllies({ battle, unit }: SkillUse, config: RallyConfig): void {
  const hears = (other: CombatUnit) =>
    other.id !== unit.id &&
    other.team === unit.team &&
    isActiveUnit(other) &&
    other.morale !== 'CONFIDENT' &&
    hexDistance(other.combatPos, unit.combatPos) <= config.range;
  const lift = (other: CombatUnit) => ({
    ...other,
    morale: raiseMorale(other.morale, getRallyBoostSteps(config, other.morale)),
  });
  battle.change((state) => ({ ...state, units: state.units.map((other) => (hears(other) ? lift(other) : other)) }));
}

const rally = (sound: string): Skill => ({
  refusal: apShortage,
  perform: (use) => {
    const config = getRallyConfig(use.ability.id, use.unit)!;
    payAnd(use);
    rallyAllies(use, config);
    use.battle.log(rallyText(use.unit.name, config), 'skill');
    use.battle.tell({ type: 'sound', id: sound });
  },
});

const howl: Skill = {
  refusal: apShortage,
  perform: (use) => {
    const { battle, unit } = use;
    const { terrorRadius, terrorMinTargets, terrorCooldownTurns = 0 } = getAiBehaviorConfig(unit) ?? {};
    payAnd(use, (caster) => ({ ...caster, terrorCooldownTurns }));
    applyMoraleAuraSkill(battle, battle.unit(unit.id)!, {
      radius: terrorRadius || 3,
      minTargets: terrorMinTargets || 1,
      successText: `🐍 ${unit.name} 发出恐鸣，周围敌人心神动摇！`,
      failText: `🐍 ${unit.name} 发出恐鸣，但没有足够目标受到震慑。`,
    });
    battle.tell({ type: 'sound', id: 'skill_ghost_howl' });
  },
};

export const selfAbilities: Readonly<Record<string, Skill>> = {
  RELOAD: feat({
    objection: (unit) => {
      if (!hasCrossbow(unit)) return '需要装备弩才能装填。';
      return isCrossbowLoaded(unit) ? `${unit.name} 的弩已装填。` : null;
    },
    change: (unit) => ({ ...unit, crossbowLoaded: true }),
    text: (name, { isComputers }) => `🔄 ${name} ${isComputers ? '装填弩矢' : '完成装填'}。`,
    sound: 'skill_reload',
  }),
  SHIELDWALL: feat({
    objection: (unit) => {
      if (!getIntactShield(unit)) return '需要装备盾牌！';
      return unit.isShieldWall ? `${unit.name} 已处于盾墙状态。` : null;
    },
    change: (unit) => ({ ...unit, isShieldWall: true }),
    text: (name) => `🛡️ ${name} 架起盾墙！`,
    sound: 'state_shieldwall',
  }),
  SPEARWALL: feat({
    objection: (unit, state) => (hasEnemyBeside(unit, state) ? '附近有敌人，无法架起矛墙！' : null),
    change: (unit) => ({ ...unit, isHalberdWall: true }),
    text: (name) => `🚧 ${name} 架起矛墙！`,
    sound: 'state_spearwall',
  }),
  RIPOSTE: feat({
    objection: (unit) => (unit.isRiposte ? `${unit.name} 已处于反击姿态。` : null),
    change: (unit) => ({ ...unit, isRiposte: true }),
    text: (name) => `🔄 ${name} 进入反击姿态：受到近战攻击时将自动反击！`,
    sound: 'state_riposte',
  }),
  RECOVER_SKILL: feat({ change: catchBreath, text: (name) => `😤 ${name} 使用调息，恢复了体力！` }),
  ADRENALINE_SKILL: feat({
    change: (unit) => giveBack({ ...unit, adrenalineActive: true }, 'adrenaline'),
    text: (name) => `💉 ${name} 使用血勇，下回合将最先行动！`,
  }),
  INDOMITABLE_SKILL: feat({
    change: (unit) => ({ ...unit, isIndomitable: true }),
    text: (name) => `🗿 ${name} 使用不屈！受到的伤害将减半！`,
  }),
  BG_USE_MEAL: feat({
    objection: (unit) => (unit.preparedMeal ? null : ''),
    change: eatMeal,
    text: (name) => `${name} 食用战斗口粮。`,
  }),
  GHOST_HOWL: howl,
  RALLY_SKILL: rally('skill_rally'),
  BANNER_INSPIRE_SKILL: rally('skill_banner_inspire'),
};

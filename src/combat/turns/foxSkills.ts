/*
 * Provides two skills that a fox casts on an enemy: a charm, which the target may resist with a
 * roll, and a bond that links the target to the caster. Both share one `refusal` and differ there
 * only in where the range comes from. Ranges, durations and cooldowns are read from the caster's
 * behaviour config. `useSkill` looks in this table before it asks for a general skill.
 */
import { getAiBehaviorConfig } from '../../data/creatures';
import { spellRange } from '../ai/bossTrees/qingqiu';
import { floatingText } from '../engine/events';
import { charmUnit, linkHexTarget, rollCharmResistance } from '../rules/foxLinks';
import { hexDistance } from '../rules/hex';
import { getBannerAuraMoraleMod } from '../rules/morale';
import { apShortage, enemyAt, payAnd, type Skill, type SkillUse } from '../skills/skill';

/* The abilities that only the foxes of Qingqiu have: to charm a unit, and to bind one that takes their damage. */

const refusal =
  (rangeOf: (use: SkillUse) => number) =>
  (use: SkillUse): string | null => {
    const target = enemyAt(use);
    if (!target) return 'qingqiu target missing or allied';
    const range = rangeOf(use);
    // A distance equal to the range is still allowed: with range 4, distance 4 goes on to the AP
    // check and 5 is refused.
    return hexDistance(use.unit.combatPos, target.combatPos) > range ? `qingqiu range exceeds ${range}` : apShortage(use);
  };

/**
 * These skills need a caster with a behaviour config; without one, reading a range from the result
 * throws.
 */
const configOf = ({ unit }: SkillUse) => getAiBehaviorConfig(unit)!;

const charm: Skill = {
  refusal: refusal((use) => spellRange(configOf(use).charmRange, use.ability)),
  perform: (use) => {
    const { battle, unit } = use;
    const target = enemyAt(use)!;
    const { charmResolveDifficulty, charmDurationTurns, charmCooldownTurns } = configOf(use);
    const banner = getBannerAuraMoraleMod(target, battle.view);
    // A difficulty that is missing or 0 becomes 75.
    const resists = rollCharmResistance(target, banner, charmResolveDifficulty || 75, () =>
      battle.random('qingqiu.charm.resolve'),
    ).success;
    // The price and the cooldown fall due whether or not the target resists.
    payAnd(use, (fox) => ({ ...fox, qingqiuCharmCooldownTurns: charmCooldownTurns }));
    if (!resists) {
      // A duration that is missing or 0 becomes 2 turns.
      battle.change((state) => ({ ...state, units: charmUnit(state.units, unit.id, target.id, charmDurationTurns || 2) }));
    }
    // A single test picks the log line, the floating word and its look, so the three agree.
    const [line, word, look] = resists
      ? ([`🛡️ ${target.name} 以胆识抵住了${unit.name}的婴啼摄魂！`, '摄魂抵抗', { color: '#60a5fa', size: 'md' }] as const)
      : ([`🦊 ${target.name} 未能抵抗婴啼摄魂，暂时倒戈！`, '🦊 倒戈', { color: '#c084fc', size: 'lg' }] as const);
    battle.log(line, resists ? 'morale' : 'skill');
    battle.tell({ type: 'texts', texts: [floatingText(word, target.combatPos, { ...look, type: 'morale' })] });
  },
};

const bind: Skill = {
  refusal: refusal((use) => spellRange(configOf(use).hexRange, use.ability)),
  perform: (use) => {
    const { battle, unit } = use;
    const target = enemyAt(use)!;
    const { hexDurationTurns, hexCooldownTurns } = configOf(use);
    payAnd(use, (fox) => ({ ...fox, qingqiuHexCooldownTurns: hexCooldownTurns }));
    // `change` passes in the state as it is after the payment, so the new unit list keeps the
    // cooldown set just before.
    battle.change((state) => ({ ...state, units: linkHexTarget(state.units, unit.id, target.id, hexDurationTurns || 2) }));
    battle.log(`🔗 ${unit.name} 与 ${target.name} 缔结尾契；攻击九尾造成的生命伤害将转移给契约目标！`, 'skill');
    const look = { color: '#a855f7', type: 'morale', size: 'lg' } as const;
    battle.tell({ type: 'texts', texts: [floatingText('🔗 尾契', target.combatPos, look)] });
  },
};

export const foxSkills: Readonly<Record<string, Skill>> = { QINGQIU_CHARM: charm, QINGQIU_HEX: bind };

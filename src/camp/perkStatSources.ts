/*
 * Turns a member's learned perks into stat sources: numbers that enter the stat breakdown and an
 * entry of text that explains them. `fromPerks` walks the table `perkSources` and calls the
 * function of each perk the member has. Those functions take their figures from the combat rules
 * and the perk data instead of repeating them, and most wrap the result with `perk`. A source may
 * carry text without changes when its effect is situational or already counted elsewhere.
 */
import {
  getAnticipationBonus,
  getDodgeDefenseBonus,
  getEffectiveInitiative,
  getLoneWolfMult,
  getShieldExpertBonus,
} from '../combat/rules/hitPerks';
import { getBrawnyFatigueBonus, getFortifiedMindBonus } from '../combat/rules/perkEffects';
import { signedNumber } from '../data/numbers';
import { getPerkEffectValue, perksById } from '../data/perks';
import { percentText } from '../data/texts';
import type { Mercenary } from '../people/types';
import { describeChanges, type StatChanges, type StatSource, type StatSummaryEntry } from './statSources';

/* How the learned perks change a member's stats, and how the player is told. */

type PerkNote = Pick<StatSummaryEntry, 'details'> & Partial<Pick<StatSummaryEntry, 'timing'>>;

/**
 * `note` is spread last so that its own `timing` replaces the default one. Without `changes` the
 * perk is explained but moves no number. The id must exist in `perksById`; `shield_expert` yields
 * the entry id `perk-shield-expert`.
 */
function perk(perkId: string, note: PerkNote, changes: StatChanges = {}): StatSource {
  const { name } = perksById.get(perkId)!;
  const id = `perk-${perkId.replaceAll('_', '-')}`;
  return { label: name, changes, entry: { id, name, type: 'perk', timing: '战斗中生效', ...note } };
}

const conditional = (...details: string[]): PerkNote => ({ timing: '条件生效', details });

/** In the order in which they are shown. Each function is called only for members who have the perk. */
const perkSources: Readonly<Record<string, (member: Mercenary) => StatSource>> = {
  fortified_mind: (member) => {
    const resolve = getFortifiedMindBonus(member);
    const rate = percentText(getPerkEffectValue('fortified_mind', 'resolveMult'));
    return perk('fortified_mind', { details: [`胆识 ${signedNumber(resolve)}（按当前值的 ${rate} 结算）`] }, { resolve });
  },
  brawny: (member) => relief('brawny', member),
  // Both perks take their relief from the same bonus function, so a member with both would have it
  // counted twice. `brawny` takes precedence and this one yields an empty source.
  bg_labor_load: (member) => (member.perks.includes('brawny') ? {} : relief('bg_labor_load', member)),
  dodge: (member) => {
    const bonus = getDodgeDefenseBonus(member);
    const initiative = getEffectiveInitiative(member);
    // Without a bonus the entry still appears and names the initiative it depends on, but passes
    // no changes.
    if (bonus <= 0) return perk('dodge', { details: [`按当前有效先手转化近防/远防，当前有效先手 ${initiative}`] });
    const changes = { meleeDefense: bonus, rangedDefense: bonus };
    return perk('dodge', { details: [...describeChanges(changes), `基于当前有效先手 ${initiative}`] }, changes);
  },
  relentless: (member) => {
    // What initiative would be with the full fatigue penalty, never below 0. With initiative 100
    // and fatigue 30 this is 70; if the rules then return 85, the text reports +15 (70 → 85).
    const before = Math.max(0, member.stats.initiative - member.fatigue);
    const after = getEffectiveInitiative(member);
    const gain = `体力惩罚减半，当前有效先手 +${after - before}（${before} → ${after}）`;
    return perk('relentless', { details: [after > before ? gain : '有体力消耗时先手惩罚减半'] });
  },
  anticipation: (member) => {
    const rangedDefense = getAnticipationBonus(member);
    const rate = percentText(getPerkEffectValue('anticipation', 'rangedDefRatio'));
    // While the bonus is 0 the text gives the rate, which tells the player more than a +0 would.
    const note = rangedDefense > 0 ? `被远程攻击时，远程防御 +${rangedDefense}` : `被远程攻击时，按远程防御的 ${rate} 追加防御`;
    return perk('anticipation', conditional(note), { rangedDefense });
  },
  bullseye: () => {
    const blocked = percentText(getPerkEffectValue('bullseye', 'lineOfFireBlockChance'));
    const scatter = getPerkEffectValue('bullseye', 'scatterChanceMult');
    return perk('bullseye', { details: [`火线遮挡误射概率降至 ${blocked}`, `未命中后的散射概率 ×${scatter}`] });
  },
  shield_expert: (member) => {
    const bonus = getShieldExpertBonus(member);
    const rate = percentText(getPerkEffectValue('shield_expert', 'shieldDefMult'));
    if (bonus <= 0) return perk('shield_expert', conditional(`装备盾牌时，盾牌格挡额外提高 ${rate}`));
    const changes = { meleeDefense: bonus, rangedDefense: bonus };
    return perk('shield_expert', { details: [...describeChanges(changes), `基于当前盾牌格挡追加 ${rate}`] }, changes);
  },
  lone_wolf: () => {
    const range = getPerkEffectValue('lone_wolf', 'allyCheckRange');
    // The rule supplies a multiplier, so 1 is taken off to get the share that is added: 1.15 would
    // be told as 0.15 in percent.
    const note = `周围 ${range} 格内无盟友时，近战命中/远程命中/近战防御/远程防御 +${percentText(getLoneWolfMult() - 1)}`;
    return perk('lone_wolf', conditional(note));
  },
  reach_advantage: () =>
    perk('reach_advantage', conditional(`双手武器命中后，每层近战防御 +${getPerkEffectValue('reach_advantage', 'defPerHit')}`)),
  // Passes no changes because the extra health is already in the base stats; adding it here would
  // count it twice.
  colossus: () => perk('colossus', { timing: '已计入基础值', details: ['生命上限永久提高，已并入基础属性'] }),
};

/**
 * Gives an empty source, with no entry to show, when there is no fatigue to win back.
 */
function relief(perkId: string, member: Mercenary): StatSource {
  const fatigue = getBrawnyFatigueBonus(member);
  return fatigue > 0 ? perk(perkId, { details: [`抵消护甲负重，体力 ${signedNumber(fatigue)}`] }, { fatigue }) : {};
}

/**
 * The order comes from the table and not from the order of learning. Perks without a row are
 * skipped, while an empty source stays in the list, so readers must accept one without `entry`.
 */
export const fromPerks = (member: Mercenary): StatSource[] =>
  Object.entries(perkSources).flatMap(([perkId, sourceOf]) => (member.perks.includes(perkId) ? [sourceOf(member)] : []));

/*
 * Turns the combat state of a unit into entries that the HUD can show. Each reader in `readers`
 * looks at one kind of state and answers with a list, empty when the state doesn't apply;
 * `collectCombatStatuses` joins these lists in table order. `pawnDetailStatuses` starts from that
 * result, drops what the icon data excludes and sorts the rest by priority. Morale is built apart
 * from the table, by `moraleStatusEntry`. An entry's id is its link to the icon data, so the two
 * have to change together.
 */
import { getsOneHandedNoShieldBonus } from '../../combat/rules/damageRolls';
import { getDevourStageInfo } from '../../combat/rules/devour';
import { isCharmed } from '../../combat/rules/foxLinks';
import { getActiveInjuries } from '../../combat/rules/injuries';
import { moraleEmoji, moraleLabels } from '../../combat/rules/morale';
import { isNetted } from '../../combat/rules/nets';
import { getBleedPerTurn } from '../../combat/rules/statuses';
import type { CombatUnit } from '../../combat/types';
import { combatConstants } from '../../data/combatConstants';
import { isTaoyanUnit } from '../../data/creatures';
import { remembered } from '../../data/remember';
import { statusIconPaths, statusIcons } from '../../data/statusIcons';
import { uiConfig } from '../../data/uiConfig';
import type { MoraleState } from '../../people/types';

export type StatusTone = 'buff' | 'debuff' | 'utility';

/** One state of a unit, such as bleeding or a shield wall. */
export interface CombatStatusEntry {
  /**
   * Looked up in `statusIconPaths` and `statusIcons`. An id missing there is no error: the emoji
   * is used, the priority is 0 and the status is still shown on the pawn.
   */
  readonly id: string;
  /** An emoji, shown where there is no picture. */
  readonly icon: string;
  readonly label: string;
  readonly tone: StatusTone;
  /** Turns left, stacks or a percentage. */
  readonly badge?: string;
}

/**
 * Answers with a list, so that one reader can give no entry, one entry or, as for injuries,
 * several.
 */
type Reader = (unit: CombatUnit) => readonly CombatStatusEntry[];

/** Whether the status applies. A text means that it does, and is shown as its badge. */
type Test = (unit: CombatUnit) => string | boolean | undefined;

/**
 * Makes a reader for the common case of one fixed label and one test. The texts are given when the
 * table is built, the unit only when the statuses are read.
 */
const status =
  (id: string, icon: string, label: string, tone: StatusTone, test: Test): Reader =>
  (unit) => {
    const badge = test(unit);
    // An empty text is falsy as well, so it hides the status instead of showing a blank badge.
    if (!badge) return [];
    // Spreading `false` adds nothing: a test that answers `true` gives an entry with no `badge`
    // key at all.
    return [{ id, icon, label, tone, ...(typeof badge === 'string' && { badge }) }];
  };

/**
 * A missing count is taken as 0, and 0 or less gives false, which hides the status: 2 becomes
 * `2T`, undefined becomes false.
 */
const turns = (left = 0): string | false => left > 0 && `${left}T`;
const stacks = (count = 0): string | false => count > 0 && String(count);
/**
 * Rounding removes what floating point leaves behind: 1.1 - 1 is slightly more than 0.1, yet gives
 * 10.
 */
const asPercent = (fraction: number): number => Math.round(fraction * 100);

/**
 * The label and the badge both use this one value, so they can't contradict each other.
 */
const freeHandBonus = asPercent(combatConstants.oneHandedMeleeNoShieldDamageMult - 1);
const bannerShare = asPercent(combatConstants.moraleBannerAuraResolveRatio);

/**
 * The order here is the order of the collected list, and it also settles ties when the pawn's
 * statuses are sorted.
 */
const readers: readonly Reader[] = [
  status('shieldwall', '🛡️', '盾墙', 'buff', (unit) => unit.isShieldWall),
  status('spearwall', '🚧', '矛墙', 'buff', (unit) => unit.isHalberdWall),
  status('riposte', '🔄', '反击姿态', 'buff', (unit) => unit.isRiposte),
  status(
    'one_handed_no_shield',
    '⚔️',
    `无盾持握（单手近战伤害 +${freeHandBonus}%）`,
    'buff',
    (unit) => getsOneHandedNoShieldBonus(unit) && `+${freeHandBonus}%`,
  ),
  status('indomitable', '🗿', '不屈', 'buff', (unit) => unit.isIndomitable),
  status('adrenaline', '💉', '血勇（下回合先手）', 'buff', (unit) => unit.adrenalineActive),
  status('taunted', '🤬', '被挑衅（下次行动优先攻击挑衅者）', 'debuff', (unit) => Boolean(unit.tauntedById)),
  status('taunting', '🤬', '挑衅（旧版威胁标记）', 'buff', (unit) => !unit.tauntedById && unit.taunting),
  status('bannerman', '🚩', `旗手（光环：胆识×${bannerShare}%）`, 'buff', (unit) => unit.isBannerman),
  status('killing_frenzy', '🔥', '杀意（伤害提升）', 'buff', (unit) => turns(unit.killingFrenzyTurns)),
  status('overwhelm', '🕸️', '压制（每层全攻击力 -10%）', 'debuff', (unit) => stacks(unit.overwhelmStacks)),
  ({ shieldBlockDamageReduction: shaken }) => {
    if (!shaken || shaken.remainingTurns <= 0) return [];
    // The multiplier is the part of the damage that remains: 0.75 gives `-25%`. The label contains
    // the same text, so `statusWords` doesn't append the badge a second time.
    const loss = `-${asPercent(1 - shaken.damageMultiplier)}%`;
    const label = `${shaken.name}（造成伤害 ${loss}，持续至下回合结束）`;
    return [{ id: shaken.effectId, icon: '💫', label, tone: 'debuff', badge: loss }];
  },
  status('stunned', '😵', '击晕（下回合无法行动）', 'debuff', (unit) => turns(unit.stunnedTurns)),
  status(
    'qingqiu_charm',
    '🦊',
    '婴啼摄魂（暂时倒戈；可被击晕、挑衅或推开）',
    'debuff',
    (unit) => isCharmed(unit) && turns(unit.qingqiuCharmTurns),
  ),
  status('qingqiu_hex', '🔗', '尾契同伤（九尾受到的生命伤害转移至此）', 'debuff', (unit) => turns(unit.qingqiuHexTurns)),
  status('qingqiu_hex_guard', '🔗', '尾契护身（生命伤害将转移给契约目标）', 'buff', (unit) => Boolean(unit.qingqiuHexTargetId)),
  status('head_hunter', '🎯', '索首（下次必中头部）', 'buff', (unit) => unit.headHunterActive),
  status('fast_adaptation', '📈', '临机应变（命中率提升）', 'buff', (unit) => stacks(unit.fastAdaptationStacks)),
  status(
    'reach_advantage',
    '🧱',
    '兵势（近战防御加成）',
    'buff',
    ({ reachAdvantageBonus = 0 }) => reachAdvantageBonus > 0 && `+${reachAdvantageBonus}`,
  ),
  (unit) =>
    getActiveInjuries(unit).map(({ template: { id, name, description } }) => ({
      id,
      icon: '🩹',
      label: `${name}：${description}`,
      tone: 'debuff',
    })),
  status('grabbed', '🪢', '被擒', 'debuff', (unit) => turns(unit.grabbedTurns)),
  status('regen_blocked', '⛔', '再生受阻', 'debuff', (unit) => turns(unit.regenBlockedTurns)),
  (unit) => {
    if (!isTaoyanUnit(unit)) return [];
    const { stage, stageCount, name, damageMultiplier } = getDevourStageInfo(unit.gorgeStacks);
    const label = `噬尸蜕变·${name}（伤害 ×${damageMultiplier.toFixed(2)}）`;
    return [{ id: 'gorge', icon: '🍖', label, tone: 'buff', badge: `${stage}/${stageCount}` }];
  },
  status('qiongqi_vulnerable', '🪽', '落地虚弱', 'debuff', (unit) => turns(unit.qiongqiVulnerableTurns)),
  status('qiongqi_wing_momentum', '🪽', '凶翼余势', 'buff', (unit) => turns(unit.qiongqiWingMomentumTurns)),
  (unit) => {
    const loss = getBleedPerTurn(unit);
    // A list of effects isn't enough: at least one of them must have turns left.
    if (!unit.bleedingEffects?.some(({ remainingTurns }) => remainingTurns > 0)) return [];
    return [{ id: 'bleeding', icon: '🩸', label: `流血（行动开始时生命 -${loss}）`, tone: 'debuff', badge: `-${loss}` }];
  },
  status(
    'netted',
    '⛓️',
    '缠网（无法移动或换位，先手和近远防降低45%；可挣脱或由同伴解网）',
    'debuff',
    (unit) => !unit.isDead && !unit.hasEscaped && unit.hp > 0 && isNetted(unit),
  ),
  status('field_medical', '🩹', '伤势暂缓（本场战斗）', 'buff', (unit) => Boolean(unit.backgroundMedicalSuppressedInjuryId)),
  status('staggered', '💫', '趔趄（行动顺序推迟，先手降低）', 'debuff', (unit) => unit.staggeredUntilRound !== undefined && '慢'),
];

/** All states of a unit, in a fixed order. Morale isn't among them, since every unit has one. */
export const collectCombatStatuses = remembered((unit: CombatUnit): readonly CombatStatusEntry[] =>
  readers.flatMap((read) => read(unit)),
);

/**
 * As a full record, this stops compiling when a morale state is added without a tone.
 */
const moraleTones: Readonly<Record<MoraleState, StatusTone>> = {
  CONFIDENT: 'buff',
  STEADY: 'utility',
  WAVERING: 'debuff',
  BREAKING: 'debuff',
  FLEEING: 'debuff',
};

export const moraleStatusEntry = (morale: MoraleState): CombatStatusEntry => ({
  id: `morale_${morale.toLowerCase()}`,
  icon: moraleEmoji[morale],
  label: `士气：${moraleLabels[morale]}`,
  tone: moraleTones[morale],
});

/** The path of the picture where there is one, else the emoji: `HudIcon` shows both. */
export const statusIcon = ({ id, icon }: Pick<CombatStatusEntry, 'id' | 'icon'>): string => statusIconPaths.get(id) ?? icon;

/** The label of a status with its badge. */
export const statusWords = ({ label, badge = '' }: CombatStatusEntry): string =>
  label.includes(badge) ? label : `${label} ${badge}`;

/**
 * Higher numbers come first, and a status without one counts as 0. Priorities 0, 5, 0 are sorted
 * to 5, 0, 0, with the two zeros in their old order because the sort is stable.
 */
const priorityOf = ({ id }: CombatStatusEntry): number => statusIcons.get(id)?.detailPriority ?? 0;

/** What is worth showing on a pawn, the gravest first. */
export const pawnDetailStatuses = remembered((unit: CombatUnit): readonly CombatStatusEntry[] =>
  uiConfig.combatPawnStatusOverviewEnabled
    ? collectCombatStatuses(unit)
        .filter(({ id }) => statusIcons.get(id)?.showInPawnDetail ?? true)
        .sort((a, b) => priorityOf(b) - priorityOf(a))
    : [],
);

/*
 * Turns the ids, levels and figures of strongholds into the texts that the player reads. Fixed
 * wording sits in lookup tables, while names and effects of buildings and ranks are read from the
 * shared tables. Most building texts go through buildingLevelRows and take the lowest level as
 * their source. Where a building, bonus or format is unknown, the helpers fall back to the id, the
 * bare number or an empty text.
 */
import { stackCount } from '../../data/items/stacks';
import type { ItemInstance } from '../../data/items/types';
import { percentText } from '../../data/texts';
import { getBuildingLevel } from './bonuses';
import {
  findStrongholdRank,
  strongholdBuildings,
  strongholdPanelTabs,
  type StrongholdBuildingLevel,
  type StrongholdPanelTab,
  type StrongholdRankConfig,
} from './tables';
import type { RaidPhase, Stronghold, StrongholdAction, StrongholdStatus } from './types';

/* How strongholds and what they do are called, and how their figures are written. */

export const strongholdActionLabels: Readonly<Record<StrongholdAction, string>> = {
  FOUNDATION_DEFENSE: '立寨守卫',
  UPGRADE_DEFENSE: '扩建守卫',
  RAID_DEFENSE: '据点防卫',
  PATROL: '据点巡逻',
  CARAVAN: '据点商队',
  RAID_ASSAULT: '来袭敌军',
  GARRISON_GUARD: '据点守卫',
};

/**
 * The key type asks for an entry for each status, so a new status without a label fails the type
 * check.
 */
export const strongholdStatusLabels: Readonly<Record<StrongholdStatus, string>> = {
  CONTESTED: '待守住',
  ACTIVE: '稳定',
  UPGRADING: '扩建中',
  UNDER_SIEGE: '受袭',
  RELOCATING: '迁移中',
};

export const raidPhaseLabels: Readonly<Record<RaidPhase, string>> = {
  NONE: '安全',
  WARNING: '预警',
  MARCHING: '行军',
  RAIDING: '掠夺中',
  RAIDED: '遭劫',
};

export const terrainLabels: Readonly<Record<string, string>> = {
  PLAINS: '平原',
  FOREST: '森林',
  MOUNTAIN: '山地',
  SWAMP: '沼泽',
  CITY: '城邑',
  RUINS: '遗迹',
  SNOW: '雪原',
  DESERT: '荒漠',
  ROAD: '官道',
};

/**
 * The keys are plain strings, so a missing bonus is not caught by the type check;
 * formatStrongholdBonus then shows the id itself.
 */
export const strongholdBonusLabels: Readonly<Record<string, string>> = {
  DEFENSE_SCORE: '防卫评分',
  FOOD_MULT: '粮食消耗',
  REPAIR_MULT: '修甲效率',
  HEAL_BONUS: '伤员恢复',
  XP_MULT: '战斗经验',
  MOVE_MULT: '地图机动',
  INFLUENCE_MULT: '路线影响',
};

/**
 * NONE is left out on purpose of the lookup: without a raid hint, the hint for the status is
 * shown.
 */
const raidHints: Readonly<Partial<Record<RaidPhase, string>>> = {
  WARNING: '附近敌营正在集结。预警期间可先清除来源敌营，使本轮袭击取消。',
  MARCHING: '来袭敌军已经出发。守卫队和巡逻队会自动拦截，玩家也可直接截击。',
  RAIDING: '敌军正在掠夺，收入降至 50%；升级、迁移、商队和驻军调整暂时停用。',
  RAIDED: '据点遭劫，收入和建筑加成停用；仓储仍可正常取放，可付费或等待恢复。',
};

const statusHints: Readonly<Record<StrongholdStatus, string>> = {
  CONTESTED: '前哨尚未站稳，守住第一战后才会开放经营。',
  UNDER_SIEGE: '据点正在受袭，经营停滞，必须组织守卫战。',
  UPGRADING: '据点正在扩建，完成守卫战后才会升阶。',
  RELOCATING: '据点正在迁移，建筑加成、经营收入和据点设施暂时停用。',
  ACTIVE: '据点运转稳定，建筑效果和地图行动已经开放。',
};

/**
 * A raid takes precedence over the status, so an ACTIVE stronghold in phase RAIDING shows the
 * looting hint.
 */
export const strongholdStatusHint = (status: StrongholdStatus, raidPhase: RaidPhase = 'NONE'): string =>
  raidHints[raidPhase] ?? statusHints[status];

export const strongholdRankInfo = ({ rank }: Pick<Stronghold, 'rank'>): StrongholdRankConfig => findStrongholdRank(rank);
export const strongholdRankTitle = (rank: string): string => findStrongholdRank(rank).name;
export const strongholdRankName = ({ rank }: Pick<Stronghold, 'rank'>): string => strongholdRankTitle(rank);

export const strongholdTabInfo = (tabId: string): StrongholdPanelTab | undefined =>
  strongholdPanelTabs.find(({ id }) => id === tabId);

/**
 * The filter makes a new array, so sorting it leaves the shared table in its own order.
 */
export const buildingLevelRows = (buildingId: string): StrongholdBuildingLevel[] =>
  strongholdBuildings.filter((row) => row.buildingId === buildingId).sort((one, other) => one.level - other.level);

/**
 * The row with the lowest level names the building, whatever level has been built.
 */
export const buildingName = (buildingId: string): string => buildingLevelRows(buildingId)[0]?.name ?? buildingId;
export const buildingSummary = (buildingId: string): string => buildingLevelRows(buildingId)[0]?.summary ?? '';
export const buildingIcon = (buildingId: string): string => buildingLevelRows(buildingId)[0]?.icon ?? '';

export function buildingImpactText(buildingId: string): string {
  const [first] = buildingLevelRows(buildingId);
  // An empty impactText also gives way to the description, which ?? would not do.
  return first?.impactText || first?.description || '';
}

/**
 * The effects of the levels add up. If levels 1 and 2 are worth 5 and 10, a building at level 2
 * yields 15.
 */
export const buildingEffectTotal = (buildingId: string, level: number): number =>
  buildingLevelRows(buildingId)
    .filter((row) => row.level <= level)
    .reduce((sum, { effectValue }) => sum + effectValue, 0);

/**
 * A building that is listed with level 0 is not counted as built.
 */
export const builtBuildingCount = ({ buildingLevels }: Pick<Stronghold, 'buildingLevels'>): number =>
  Object.values(buildingLevels).filter((level) => level > 0).length;

export const councilHallLevel = (stronghold: Pick<Stronghold, 'buildingLevels'>): number =>
  getBuildingLevel(stronghold, 'COUNCIL_HALL');

/**
 * Zero gets a plus too; a negative number brings its own minus.
 */
const withSign = (value: number): string => `${value < 0 ? '' : '+'}${value}`;

const effectFormats: Readonly<Record<string, (value: number) => string>> = {
  percentPlus: (value) => `+${percentText(value)}`,
  // Expects a negative value: -0.15 is written as a reduction of 0.15, and a positive value as a
  // reduction of zero.
  percentReduction: (value) => `-${percentText(Math.abs(Math.min(0, value)))}`,
  flatPlus: (value) => `+${value}`,
};

/**
 * An unknown format leaves the number as it is, without a sign or percent.
 */
export const formatEffectValue = (value: number, format: string): string => effectFormats[format]?.(value) ?? `${value}`;

/** "防卫评分 +35", "粮食消耗 -15%" */
export function formatStrongholdBonus(effectType: string, value: number): string {
  const label = strongholdBonusLabels[effectType] ?? effectType;
  // This has to come before the general _MULT case, which would also match and put a plus in
  // front. The sign of the value doesn't matter here.
  if (effectType === 'FOOD_MULT') return `${label} -${percentText(Math.abs(value))}`;
  return `${label} ${effectType.endsWith('_MULT') ? `+${percentText(value)}` : withSign(value)}`;
}

/**
 * Null, undefined, NaN, infinity, zero and negative days all become a dash. Day 3.7 is shown as
 * day 3. The exclamation marks are needed because Number.isFinite doesn't narrow the type.
 */
export const formatDayLabel = (day: number | null | undefined): string =>
  Number.isFinite(day) && day! > 0 ? `第 ${Math.floor(day!)} 天` : '-';

export function itemLabelWithCount(item: ItemInstance): string {
  // A stack shows its count and leaves out the durability.
  if (stackCount(item) > 1) return `${item.name} x${stackCount(item)}`;
  const { name, durability = 0, maxDurability = 0 } = item;
  // A maximum of 0 or 1 is treated as an item without wear, so only its name is shown. Otherwise
  // 12 of 30 is written as 12/30.
  return maxDurability > 1 ? `${name} ${durability}/${maxDurability}` : name;
}

/*
 * Decides whether an ordinary camp has a champion among its guards, and turns a fighter into him
 * for the battle. The decision is made once a camp's tile is explored and is stored on the camp
 * with its day, which keeps it from being made again. The tables are read at that moment only: the
 * stored champion carries his treasure, perks and multipliers, so finding his slot and altering
 * the fighter need nothing else. A roll takes all its draws from one random source, so their order
 * is part of the result.
 */
import { instantiateUniqueDrop, pickUniqueItemRule, uniqueItemCandidates } from '../../crafting/uniqueItems';
import type { DifficultyId } from '../../data/difficulty';
import { randomPersonName } from '../../data/names';
import { clamp } from '../../data/numbers';
import { pickWithRng, stringSeededRandom, type RandomSource } from '../../data/random';
import { flag, integer, list, number, readTable, text } from '../../data/table/schema';
import type { Camp, WorldTile } from '../../world/types';
import type { CampChampion, CombatUnit } from '../types';
import { enemyCompositions, highestPopulatedTier, type EnemyCompositionUnit } from './compositions';
import { giveGear } from './enemyGear';
import { getEncounterTier, getEquipmentBudgetRule } from './enemyTiers';

/* An ordinary camp may have a champion: a guard with a name and a unique piece, which he drops. */

const champion = {
  maxDay: number(),
  chance: number(0, { min: 0, max: 1 }),
  hpMultiplier: number(1),
  hitMultiplier: number(1),
  defenseMultiplier: number(1),
  extraPerks: integer(0, { min: 0 }),
  maxPerCamp: integer(0, { min: 0 }),
  /** Late in the world the chance is that of a unique piece, where that is higher. */
  inheritLateUniqueChance: flag(),
};

/**
 * The order matters: getChampionRule takes the first row that reaches the day, so a late row in
 * front would hide the earlier ones.
 */
const campChampionRules = readTable('camp_champions', champion).sort((a, b) => a.maxDay - b.maxDay);
export type CampChampionRule = (typeof campChampionRules)[number];

const championCandidates = readTable('champion_names', { entityType: text(), candidateNames: list(), titles: list() }, [
  'entityType',
]);
const championPerkPools = new Map(
  readTable('champion_perks', { aiType: text(), perkIds: list() }).map(({ aiType, perkIds }) => [aiType, perkIds]),
);

/**
 * The last day of a row is included, and days past the table keep its last row. If rows ended on
 * days 40 and 90, day 40 would take the first, and days 41 and 200 the second.
 */
const getChampionRule = (day: number): CampChampionRule =>
  campChampionRules.find(({ maxDay }) => day <= maxDay) ?? campChampionRules.at(-1)!;

export function getChampionChance(day: number, difficulty: DifficultyId): number {
  const { chance, maxPerCamp, inheritLateUniqueChance } = getChampionRule(day);
  // A limit of 0 switches champions off, even where the chance of a unique piece would be
  // inherited.
  if (maxPerCamp === 0) return 0;
  return inheritLateUniqueChance ? Math.max(chance, getEquipmentBudgetRule(day).uniqueChanceByDifficulty[difficulty]) : chance;
}

/** The guards of a camp who could be champions: each kind once, and only those who can use a unique piece. */
function championGuards(entityType: string, day: number, names: readonly string[]): EnemyCompositionUnit[] {
  const tiers = enemyCompositions.get(entityType) ?? [];
  // The tier is held within those that have parties. A type without parties ends as an empty list,
  // and so without a champion.
  const tier = clamp(getEncounterTier(day).tier, 0, highestPopulatedTier(tiers));
  const guards = (tiers[tier] ?? []).filter(({ forcedOnly }) => !forcedOnly).flatMap(({ units }) => units);
  const isSameKind = (a: EnemyCompositionUnit, b: EnemyCompositionUnit) =>
    a.name === b.name && a.bg === b.bg && a.aiType === b.aiType;
  // findIndex gives the first guard of a kind, so five alike enter the draw once, not five times.
  // The check for candidates leaves out those for whom no unique piece could be found later.
  return guards.filter(
    (guard, index) =>
      guards.findIndex((other) => isSameKind(guard, other)) === index &&
      names.includes(guard.name) &&
      guard.unitType !== 'BEAST' &&
      uniqueItemCandidates('CHAMPION', guard.aiType).length > 0,
  );
}

/**
 * Draws without putting back, and passes over perks the guard already has. When the pool runs out
 * the list is shorter than count; an aiType without a pool gets no perks.
 */
function pickPerks({ aiType, perkIds }: EnemyCompositionUnit, count: number, rng: RandomSource): string[] {
  let pool = (championPerkPools.get(aiType) ?? []).filter((id) => !perkIds.includes(id));
  const picked: string[] = [];
  while (picked.length < count && pool.length > 0) {
    const perk = pickWithRng(pool, rng)!;
    pool = pool.filter((id) => id !== perk);
    picked.push(perk);
  }
  return picked;
}

function rollChampion({ id, entityType }: Camp, day: number, difficulty: DifficultyId, rng: RandomSource): CampChampion | null {
  // The row must exist, which mayHoldChampion has checked before refreshCampChampion gets here.
  const { candidateNames, titles } = championCandidates.find((row) => row.entityType === entityType)!;
  // The comparison is strict on the side of failure: with a chance of 0 even a draw of 0 gives
  // nobody.
  if (rng() >= getChampionChance(day, difficulty)) return null;
  const guards = championGuards(entityType, day, candidateNames);
  if (guards.length === 0) return null;
  const composition = pickWithRng(guards, rng)!;
  const treasure = pickUniqueItemRule('CHAMPION', rng, composition.aiType);
  if (!treasure) return null;
  const { template } = treasure;
  // These are copied into the champion, so he keeps the strength of the day he was decided on. A
  // camp seen on day 20 and fought on day 100 still has the multipliers of day 20.
  const { hpMultiplier, hitMultiplier, defenseMultiplier, extraPerks } = getChampionRule(day);
  const equipment = instantiateUniqueDrop(template, `champion-${id}-${template.id}`, rng);
  const title = pickWithRng(titles, rng);
  const extraPerkIds = pickPerks(composition, extraPerks, rng);
  return {
    name: `${title}·${randomPersonName(rng)}`,
    composition,
    equipment: { ...equipment, guaranteedEquipmentLoot: true },
    extraPerkIds,
    hpMultiplier,
    hitMultiplier,
    defenseMultiplier,
  };
}

/**
 * The day is set even when the roll gave nobody, so a camp without luck is not rolled again on the
 * next refresh.
 */
const mayHoldChampion = ({ isBoss, destroyed, faction, championDiscoveredDay, entityType }: Camp): boolean =>
  !isBoss &&
  !destroyed &&
  faction !== 'NEUTRAL' &&
  championDiscoveredDay === undefined &&
  championCandidates.some((row) => row.entityType === entityType);

/** Rolled once, when the band first sees the camp, from a seed of the camp's own. */
export function refreshCampChampion(
  camp: Camp,
  day: number,
  difficulty: DifficultyId,
  worldSeed: number,
  rng: RandomSource = stringSeededRandom(['camp-champion', worldSeed, camp.id, camp.x, camp.y].join('|')),
): Camp {
  // The same object comes back when nothing is decided; refreshExploredCampChampions relies on
  // this to notice changes.
  if (!mayHoldChampion(camp)) return camp;
  return { ...camp, championDiscoveredDay: Math.floor(day), champion: rollChampion(camp, day, difficulty, rng) };
}

export function refreshExploredCampChampions(
  camps: readonly Camp[],
  tiles: readonly WorldTile[],
  mapSize: number,
  day: number,
  difficulty: DifficultyId,
): readonly Camp[] {
  const worldSeed = tiles[0]?.worldGeneration?.seed ?? 0;
  // Tiles lie row by row, so (3, 2) on a map 4 wide is index 11. An index without a tile counts as
  // unexplored.
  const isExplored = ({ x, y }: Camp) => tiles[Math.round(y) * mapSize + Math.round(x)]?.explored === true;
  const refreshed = camps.map((camp) => (isExplored(camp) ? refreshCampChampion(camp, day, difficulty, worldSeed) : camp));
  // Handing back the given array when no camp changed lets a caller compare by reference.
  return refreshed.some((camp, index) => camp !== camps[index]) ? refreshed : camps;
}

/** The place in the party that the champion takes: of his own kind, else the most similar; −1 without one. */
export function findChampionSlot(units: readonly EnemyCompositionUnit[], { composition }: CampChampion): number {
  const { name, bg, aiType, unitType } = composition;
  const likeness: ((unit: EnemyCompositionUnit) => boolean)[] = [
    (unit) => unit.name === name && unit.bg === bg && unit.aiType === aiType,
    (unit) => unit.aiType === aiType && unit.unitType === unitType,
    (unit) => unit.unitType === unitType,
  ];
  // The tests run from strict to loose, and the first that found somebody wins: indexes of -1, 4
  // and 0 give 4. Slot 0 is a valid place, hence the comparison with 0 instead of a test for
  // truth.
  return likeness.map((isLike) => units.findIndex(isLike)).find((index) => index >= 0) ?? -1;
}

/**
 * Health and skills are computed from the unit as it came and written over the result of giveGear,
 * so the spread must stay first. He starts with full health, whatever he had: 40 of 101 with a
 * multiplier of 1.5 becomes 151 of 151. The Set keeps a perk from being listed twice.
 */
export function applyCampChampion(unit: CombatUnit, given: CampChampion): CombatUnit {
  const { stats } = unit;
  const maxHp = Math.floor(unit.maxHp * given.hpMultiplier);
  const hits = (value: number) => Math.floor(value * given.hitMultiplier);
  const defends = (value: number) => Math.floor(value * given.defenseMultiplier);
  return {
    ...giveGear(unit, given.equipment),
    name: given.name,
    isChampion: true,
    championEquipmentLoot: given.equipment,
    maxHp,
    hp: maxHp,
    stats: {
      ...stats,
      meleeSkill: hits(stats.meleeSkill),
      rangedSkill: hits(stats.rangedSkill),
      meleeDefense: defends(stats.meleeDefense),
      rangedDefense: defends(stats.rangedDefense),
    },
    perks: [...new Set([...unit.perks, ...given.extraPerkIds])],
  };
}

/*
 * Builds the lists of choices from the combat and data tables once, when the module loads. Entries
 * carry an id for picking and a label for showing. The enemy lists share one labelling function,
 * which reads the map of boss names, so that map has to be filled before the first list that needs
 * it. Battle presets pass one common filter before they are looked up or listed.
 */
import { compositionsOf, enemyCompositions } from '../combat/setup/compositions';
import { namedEnemiesByName } from '../combat/setup/namedEnemies';
import { roamingBossDefinitions } from '../combat/setup/roamingBosses';
import { bossCampDefinitions } from '../data/bossCamps';
import { weaponTemplates } from '../data/items/catalogue';
import type { ItemTemplate } from '../data/items/types';
import { gmBattlePresets } from '../data/presets';
import { combatTerrainTypes } from '../data/terrainTypes';
import { combatTerrainVisuals } from '../data/terrainVisuals';
import { entityTypeLabels } from './battles';
import { byRank, findGmCatalogueItem } from './showcase';
import { gmTrailerRouteSequences } from './trailers';

/* What the game master may choose from when he makes up a battle. */

export interface NamedChoice {
  readonly id: string;
  readonly label: string;
}

const byLabel = (a: NamedChoice, b: NamedChoice): number => a.label.localeCompare(b.label, 'zh-CN');

/**
 * The name decides only between weapons of equal rank, where `byRank` gives 0.
 */
const weaponOrder = (a: ItemTemplate, b: ItemTemplate): number => byRank(a, b) || a.name.localeCompare(b.name, 'zh-CN');

export const gmWeaponChoices: readonly NamedChoice[] = weaponTemplates
  .toSorted(weaponOrder)
  .map(({ id, name }) => ({ id, label: name }));

/**
 * Upper-casing comes before the set, so ids that differ only in case give one choice. An id
 * without an entry among the terrain types is dropped.
 */
export const gmTerrainChoices: readonly NamedChoice[] = [
  ...new Set(combatTerrainVisuals.filter(({ role }) => role === 'GROUND').map(({ id }) => id.toUpperCase())),
].flatMap((id) => {
  const type = combatTerrainTypes.get(id);
  return type ? [{ id, label: type.name || id }] : [];
});

/**
 * A boss without a name is shown by its composition key.
 */
const bossNames = new Map(roamingBossDefinitions.map(({ compositionKey, name }) => [compositionKey, name || compositionKey]));

/**
 * Tries the boss name first, then the general label of the type, then the first unit with a name
 * in its compositions, and last the bare key. `BANDIT` therefore reads 匪徒 even if its table has a
 * named unit, unless a boss uses that key.
 */
function gmEnemyTypeLabel(key: string): string {
  const boss = bossNames.get(key);
  if (boss) return `${boss}（Boss）`;
  const leader = compositionsOf(key)
    .flat()
    .flatMap(({ units }) => units)
    .find(({ name }) => name !== '');
  return entityTypeLabels[key] ?? (leader ? `${leader.name}编制` : key);
}

export const gmEnemyTypes: readonly NamedChoice[] = [...enemyCompositions.keys()]
  .map((id) => ({ id, label: gmEnemyTypeLabel(id) }))
  .sort(byLabel);

export interface EliteTarget extends NamedChoice {
  readonly name: string;
  readonly enemyType: string;
  readonly variantId: string;
  readonly tier: number;
}

/** Enemies that only contracts send out. */
export const gmEliteTargets: readonly EliteTarget[] = [...namedEnemiesByName.values()]
  .flatMap(({ name, enemyType, forcedVariantId: variantId }) => {
    const tiers = enemyCompositions.get(enemyType);
    if (!variantId || !tiers) return [];
    const written = tiers.findIndex((variants) => variants.some((variant) => variant.variantId === variantId));
    // A variant found in no tier gives -1 and falls back to tier 3, or to the last tier of a
    // shorter table: with two tiers that is 1.
    const tier = written >= 0 ? written : Math.min(3, tiers.length - 1);
    return [{ id: name, label: `${name}（${gmEnemyTypeLabel(enemyType)}·阶段 ${tier}）`, name, enemyType, variantId, tier }];
  })
  .sort((a, b) => a.name.localeCompare(b.name, 'zh-CN'));

export interface BossCampChoice extends NamedChoice {
  readonly bossName: string;
  readonly compositionKey: string;
  /**
   * Names joined for display; an item that the catalogue lacks appears by its id, and an empty
   * list as 无.
   */
  readonly loot: string;
}

export const gmBossCamps: readonly BossCampChoice[] = bossCampDefinitions
  .filter(({ bossCompositionKey }) => bossCompositionKey !== '')
  .map(({ id, name, bossName, bossCompositionKey, uniqueLootIds }) => ({
    id,
    label: `${name}（${bossName}）`,
    bossName,
    compositionKey: bossCompositionKey,
    loot: uniqueLootIds.map((item) => findGmCatalogueItem(item)?.name ?? item).join(' / ') || '无',
  }));

export const gmBossCompositions: readonly NamedChoice[] = [...bossNames].map(([id, label]) => ({ id, label }));

/**
 * `customBattle` would replace an enemy type without a table by bandits, so presets with such a
 * type are left out here, and `findBattlePreset` does not find them either.
 */
const fightable = gmBattlePresets.filter(({ enemyType }) => enemyCompositions.has(enemyType));
const filmed = new Set(gmTrailerRouteSequences.map(({ battlePresetId }) => battlePresetId));

export const findBattlePreset = (id: string) => fightable.find((preset) => preset.id === id);
export const qaPresets = fightable.filter(({ category }) => category === 'QA');
/** Without the battles of the three routes: those are started from the list of their trailers. */
export const trailerPresets = fightable.filter(({ category, id }) => category === 'TRAILER' && !filmed.has(id));

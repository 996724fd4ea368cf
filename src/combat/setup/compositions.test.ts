/*
 * Guards the table of enemy parties and the other tables that point into it by type, variant or
 * name. The parties are flattened once into two lists, one of variants with their type and tier
 * and one of single fighters, and several checks gather offenders from these and expect none.
 * Others hold bosses, champions, named enemies and recorded openings against the same parties, so
 * a change to a party can fail a test about something else. The last test covers how one variant
 * is picked.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { getCreatureConfig } from '../../data/creatures';
import { readTable, list, text } from '../../data/table/schema';
import { rawRows, tableText } from '../../data/table/tables';
import { composeEnemyTable } from '../../tools/enemyTable';
import { enemyCompositions, pickCompositionVariant, pickEnemyComposition, type EnemyComposition } from './compositions';
import { namedEnemiesByName } from './namedEnemies';
import { gmOpeningSlots } from './openings';
import { roamingBossDefinitions } from './roamingBosses';

/**
 * The tier is the index in the type's list, so it counts from 0. Tiers come in ascending order,
 * which the test of sizes needs.
 */
const parties = [...enemyCompositions].flatMap(([enemyType, tiers]) =>
  tiers.flatMap((variants, tier) => variants.map((variant) => ({ ...variant, enemyType, tier }))),
);
const fighters = parties.flatMap(({ units }) => units);

test('the table is what the lists in csv/src make of it (npm run foes -- --rebuild)', () => {
  // The path is relative, so the tests must be started from the root of the project.
  const read = (name: string) => readFileSync(`csv/src/${name}.csv`, 'utf8');
  const sources = { cast: read('enemy_cast'), parties: read('enemy_parties'), roamers: read('enemy_roamers') };
  // The texts are compared character by character. A change belongs in the source lists, followed
  // by a rebuild; one made only in the composed table fails here.
  expect(tableText('enemy_compositions')).toBe(composeEnemyTable(sources));
});

/**
 * The four numbers are the sizes in tiers 0 to 3. An empty place is a tier without the variant:
 * '///1' exists only in tier 3, '//7/9' from tier 2 on, and '2' only in tier 0.
 */
const steady = '4/6/8/10';
const small = '8/10/12/14';
const large = '9/11/13/15';

/** By tier; other tables (quests, raids, recorded openings) count on these. */
const sizes: Record<string, Record<string, string>> = {
  TRADER: { caravan_light: '3/4/6/8', caravan_heavy: '5/7/9/11' },
  ARMY: { nation_patrol: '6/8/10/12', default: steady },
  BANDIT: { default: steady, tutorial_two: '2', qa_taunt_surround: '///1', qa_pathfinding_detour: '///2' },
  BEAST: { default: '4/5/5/6', qingqiu_charm: '4/5/6/8', bear_hunt: '///1', trailer_beast_horde: '///18' },
  NOMAD: { default: '4/4/6/8' },
  CULT: { default: '4/5/7/9' },
  UNDEAD: { default: '4/5/7/9', ghost_mix: '4/5/7/9', ghost_mix_heavy: '//7/9' },
  BOSS_FORGE: { default: small },
  BOSS_SMITH: { default: large },
  BOSS_BAWANG: { default: large, trailer_bawang_crescent: '///18' },
  BOSS_MINE: { default: small },
  BOSS_JINGKE: { default: small },
  BOSS_ARCHER: { default: large },
  BOSS_LONGYA: { default: small },
  BOSS_XIPI: { default: small },
  BOSS_HUBEN: { default: large },
  BOSS_POJUN: { default: small, trailer_pojun_mass: '///20' },
  BOSS_SHANKUI: { default: '3/4/5/6' },
  BOSS_TAOYAN: { default: '5/7/9/11', trailer_taoyan_horde: '///16' },
  BOSS_QIONGQI: { default: '1/1/2/3' },
  BOSS_QINGQIU: { default: '4/6/7/10' },
  QIN_ARMY: { default: steady, trailer_qin_advance: '///18', trailer_lone_qin_death: '///6' },
  FEUDATORY_ARMY: { default: steady },
  LOCAL_FORCE: { default: steady },
  FINALE_QIN_BREAK: { default: steady },
  FINALE_QIN_FINAL: { default: steady, trailer_route_qin: '///18' },
  FINALE_FEUD_BREAK: { default: steady },
  FINALE_FEUD_FINAL: { default: steady, trailer_route_feudatory: '///18' },
  FINALE_SELF_BREAK: { default: steady },
  FINALE_SELF_FINAL: { default: steady, trailer_route_self: '///18' },
};

test('every party is as large as the rest of the game expects', () => {
  const found: Record<string, Record<string, string>> = {};
  for (const { enemyType, variantId, tier, units } of parties) {
    const ofType = (found[enemyType] ??= {});
    const known = ofType[variantId]?.split('/') ?? [];
    // Fills skipped tiers with empty places before adding the size. A variant first met in tier 3
    // with 1 fighter gets three of them and becomes '///1'; '4/6' followed by 8 in tier 2 needs
    // none and becomes '4/6/8'.
    ofType[variantId] = [...known, ...Array.from({ length: tier - known.length }, () => ''), units.length].join('/');
  }
  // Types and variants that sizes doesn't list are let through; the listed ones must match in
  // every tier.
  expect(found).toMatchObject(sizes);
});

test('only shield masters and one legend have perks', () => {
  const perked = fighters.filter(({ perkIds }) => perkIds.length > 0);
  // Joining the ids matches only those whose single perk is this one, so a master with a second
  // perk would land among the others.
  const masters = perked.filter(({ perkIds }) => perkIds.join() === 'shield_expert');
  // Without this, the next check would pass on an empty list.
  expect(masters.length).toBeGreaterThan(0);
  expect(masters.every(({ aiType }) => aiType === 'TANK')).toBe(true);
  // A set of names, because the same legend may stand in several parties.
  expect(new Set(perked.filter((fighter) => !masters.includes(fighter)).map(({ name }) => name))).toEqual(
    new Set(['西楚霸王·项羽残魂']),
  );
});

test('beasts have the stats of a creature, the undead an aiConfig, and humans neither', () => {
  // Keyed by unitType. A kind without an entry makes the test throw, so a new one needs its rule
  // here.
  const isWell: Record<string, (fighter: (typeof fighters)[number]) => boolean> = {
    BEAST: (fighter) => getCreatureConfig(fighter) !== null,
    UNDEAD: ({ aiConfig }) => aiConfig.length > 0,
    HUMANOID: ({ aiConfig }) => aiConfig.length === 0,
  };
  expect(fighters.filter((fighter) => !isWell[fighter.unitType]!(fighter))).toEqual([]);
});

test('a harder tier brings somebody new', () => {
  const stale = [...enemyCompositions].flatMap(([enemyType, tiers]) => {
    // Only the first variant of each tier is compared. A tier is stale when all its names were
    // already in the tier before; tier 0 has none before it and is passed over.
    const faces = tiers.map((variants) => variants[0]!.units.map(({ name }) => name));
    return faces.flatMap((names, tier) =>
      tier > 0 && names.every((name) => faces[tier - 1]!.includes(name)) ? [`${enemyType} ${tier}`] : [],
    );
  });
  // The parties of this monster only grow in number.
  expect(stale).toEqual(['BOSS_QIONGQI 1', 'BOSS_QIONGQI 2', 'BOSS_QIONGQI 3']);
});

test('leaders who are protected by name are in every party of theirs', () => {
  for (const { compositionKey, protectedNames } of readTable('boss_compositions', {
    compositionKey: text(),
    protectedNames: list(),
  })) {
    for (const variants of enemyCompositions.get(compositionKey)!) {
      const names = variants[0]!.units.map(({ name }) => name);
      // The protected names must be among the party's names, in any order and beside any others.
      expect(names).toEqual(expect.arrayContaining([...protectedNames]));
    }
  }
});

test('every guard who may be a champion exists from tier 1 on', () => {
  for (const { entityType, candidateNames } of readTable('champion_names', { entityType: text(), candidateNames: list() })) {
    // Tier 0 is left out. Over the later tiers together each candidate must turn up somewhere, and
    // then each of those tiers must have at least one, or championGuards would find nobody there.
    const later = enemyCompositions.get(entityType)!.slice(1);
    const names = later.flat().flatMap(({ units }) => units.map(({ name }) => name));
    expect(names).toEqual(expect.arrayContaining([...candidateNames]));
    for (const variants of later) {
      expect(variants.flatMap(({ units }) => units).some(({ name }) => candidateNames.includes(name))).toBe(true);
    }
  }
});

test('roaming leaders stand first in their party', () => {
  // The whole list is compared in order, so adding, dropping or moving a leader fails too.
  expect(roamingBossDefinitions.map(({ bossId, name, minDay, entityType }) => [bossId, name, minDay, entityType])).toEqual([
    ['BOSS_SHANKUI', '山魁', 18, 'BEAST'],
    ['BOSS_TAOYAN', '饕魇', 28, 'BEAST'],
    ['BOSS_QIONGQI', '穷奇', 35, 'BEAST'],
    ['FINALE_QIN_BREAK', '六国宿将', 1, 'FEUDATORY_ARMY'],
    ['FINALE_QIN_FINAL', '合纵联军主将', 1, 'FEUDATORY_ARMY'],
    ['FINALE_FEUD_BREAK', '秦军前营守将', 1, 'QIN_ARMY'],
    ['FINALE_FEUD_FINAL', '秦军东出主将', 1, 'QIN_ARMY'],
    ['FINALE_SELF_BREAK', '诸侯讨寨偏将', 1, 'FEUDATORY_ARMY'],
    ['FINALE_SELF_FINAL', '征讨大军主将', 1, 'QIN_ARMY'],
  ]);
});

test('the recorded openings have a place for everybody in their parties', () => {
  const openings: Record<string, string> = {
    BEAST_SURROUND: 'trailer_beast_horde',
    GHOST_CRESCENT: 'trailer_bawang_crescent',
    MASS_BATTLE: 'trailer_pojun_mass',
    TAOYAN_SURROUND: 'trailer_taoyan_horde',
    QIN_ADVANCE: 'trailer_qin_advance',
    ROUTE_QIN_BREAKTHROUGH: 'trailer_route_qin',
    ROUTE_FEUDATORY_HOLD: 'trailer_route_feudatory',
    ROUTE_SELF_DEFENSE: 'trailer_route_self',
    QA_TAUNT_SURROUND: 'qa_taunt_surround',
    QA_PATHFINDING_DETOUR: 'qa_pathfinding_detour',
    LONE_QIN_DEATH: 'trailer_lone_qin_death',
  };
  const places = (mode: string) =>
    gmOpeningSlots.filter(({ openingMode, team }) => openingMode === mode && team === 'ENEMY').length;
  // The first party with the id is enough, since each variant named above exists in one tier only.
  const people = (variantId: string) => parties.find((party) => party.variantId === variantId)!.units.length;
  // Keys and values of one object come in the same order, so the two lists of counts line up
  // opening by opening.
  expect(Object.keys(openings).map(places)).toEqual(Object.values(openings).map(people));
});

test('named enemies are of a kind that exists, in a variant that exists', () => {
  // A map keeps a repeated name once, so a duplicate row would make its keys fewer than the raw
  // rows.
  expect([...namedEnemiesByName.keys()]).toEqual(rawRows('named_enemies').map(({ name }) => name));
  // Without a forced variant the 'default' one must exist. An unknown type gives an empty list,
  // for which every() is true, so it is reported as well.
  const homeless = [...namedEnemiesByName.values()].filter(({ enemyType, forcedVariantId = 'default' }) =>
    (enemyCompositions.get(enemyType) ?? []).flat().every(({ variantId }) => variantId !== forcedVariantId),
  );
  expect(homeless).toEqual([]);
  expect(namedEnemiesByName.get('秦军前锋')).toMatchObject({ enemyType: 'QIN_ARMY', worldAIType: 'ARMY' });
  expect(namedEnemiesByName.get('山贼')).toMatchObject({ enemyType: 'BANDIT', worldAIType: 'BANDIT' });
});

test('variants are drawn by weight, or asked for by their id', () => {
  const dead = enemyCompositions.get('UNDEAD')![2]!;
  // The picked units are matched by reference, so the pick must return the variant's own array and
  // not a copy.
  const drawn = (roll: number) => dead.find(({ units }) => units === pickCompositionVariant(dead, () => roll))?.variantId;
  // weights 4, 2 and 1
  expect([0, 4 / 7, 0.58, 6 / 7, 0.86, 0.999].map(drawn)).toEqual([
    'default',
    'default',
    'ghost_mix',
    'ghost_mix',
    'ghost_mix_heavy',
    'ghost_mix_heavy',
  ]);
  // Passed as the random source, this fails the test as soon as anything draws from it.
  const neverDrawn = () => expect.unreachable('a single candidate costs no draw');
  const namesOf = (type: string, tier: number, forcedVariantId?: string) =>
    pickEnemyComposition(type, tier, { rng: neverDrawn, forcedVariantId }).map(({ name }) => name);
  expect(namesOf('BEAST', 3, 'bear_hunt')).toEqual(['北疆巨熊']);
  // A tier past the last falls back to the highest one.
  expect(namesOf('BEAST', 4)).toEqual(namesOf('BEAST', 3));
  // An unknown type falls back to the bandits, and an unknown variant id to the ordinary choice.
  expect(namesOf('QUEST_TARGET', 1, 'unheard_of')).toEqual(namesOf('BANDIT', 1));
  // When a list holds nothing but a forcedOnly variant, that one is used rather than nobody.
  const onlyForced: EnemyComposition[] = [{ variantId: 'only', variantWeight: 1, forcedOnly: true, units: fighters.slice(0, 1) }];
  expect(pickCompositionVariant(onlyForced, neverDrawn)).toHaveLength(1);
});

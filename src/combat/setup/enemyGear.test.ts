/*
 * Checks what enemies wear and carry, and who receives a unique piece. `dress` equips one enemy as
 * on a given day, taking limits and budget rule from the real tables, and `wardrobe` repeats this
 * over days, difficulties and seeds. The tests then state rules that must hold for each outfit or
 * for an average. Randomness comes from seeded or constant sources, so a failure can be repeated.
 */
import { describe, expect, test } from 'vitest';
import { difficultyIds, type DifficultyId } from '../../data/difficulty';
import { createGenerationContext } from '../../data/ids';
import { equipmentTemplatesById } from '../../data/items/catalogue';
import { getWeaponClass, weaponSuitsAiType } from '../../data/items/labels';
import { stringSeededRandom } from '../../data/random';
import { equipmentFatiguePenalty } from '../../people/mercenary';
import { foe, gear } from '../testBattle';
import { generateEnemyEquipment, type EnemyGear } from './enemyGear';
import { getEncounterTier, getEquipmentBudgetRule } from './enemyTiers';
import { grantEnemyUniqueItem } from './uniqueGear';

/**
 * The clock stands still as well, so that neither rolls nor ids depend on when the test runs.
 */
const contextOf = (seed: string) => createGenerationContext({ rng: stringSeededRandom(seed), now: () => 0 });

/**
 * Type, day, difficulty and number together form the seed, so each combination has its own rolls.
 * `minimums` is no part of it: the same enemy with and without minimums starts from the same seed.
 */
function dress(aiType: string, day: number, difficulty: DifficultyId, seed: number, minimums = {}): EnemyGear {
  const { valueLimit, equipmentTier } = getEncounterTier(day);
  const equipmentBudgetRule = getEquipmentBudgetRule(day);
  const context = contextOf(`${aiType}${day}${difficulty}${seed}`);
  return generateEnemyEquipment(aiType, valueLimit, equipmentTier, { context, difficulty, equipmentBudgetRule, ...minimums });
}

const days = [1, 50, 100, 160, 240, 300];
const seeds = Array.from({ length: 12 }, (_, seed) => seed);
/**
 * Six days times twelve seeds make 72 outfits for each difficulty.
 */
const wardrobe = (aiType: string, minimums?: object) =>
  days.flatMap((day) =>
    difficultyIds.flatMap((difficulty) => seeds.map((seed) => dress(aiType, day, difficulty, seed, minimums))),
  );

describe('everybody carries what he can use', () => {
  test.each(['ARCHER', 'BERSERKER', 'SKIRMISHER', 'TANK', 'ARMY', 'BANDIT'])('%s', (aiType) => {
    // These two must have exactly one weapon in the bag, and the other types none.
    const needsSidearm = aiType === 'ARCHER' || aiType === 'SKIRMISHER';
    const isWell = ({ mainHand, offHand, armor, helmet, bag }: EnemyGear) =>
      // `weaponSuitsAiType` is made for unique weapons. Common ones may have a longer range than it allows.
      weaponSuitsAiType(aiType, { ...mainHand, range: 1 }) &&
      (aiType !== 'TANK' || (offHand?.type === 'SHIELD' && !mainHand!.twoHanded)) &&
      bag.filter(Boolean).length === (needsSidearm ? 1 : 0) &&
      [mainHand, offHand, armor, helmet, ...bag].every((item) => item?.rarity !== 'UNIQUE');
    // Comparing the failures with an empty list, rather than testing a boolean, shows the
    // offending outfits in the report.
    expect(wardrobe(aiType).filter((worn) => !isWell(worn))).toEqual([]);
  });

  test('a monster gets no gear', () => {
    // There is no outfit for this type, so neither day nor difficulty matters.
    expect(dress('GHOST', 100, 'NORMAL', 1)).toEqual({
      mainHand: null,
      offHand: null,
      armor: null,
      helmet: null,
      bag: [null, null, null, null],
    });
  });
});

test('a minimum value guarantees armour and helmet', () => {
  // Both minimums are above 0, which rules out going without. A missing piece would fail the test
  // at `armor!` or `helmet!`.
  for (const { armor, helmet } of wardrobe('ARMY', { minimumArmorValue: 150, minimumHelmetValue: 120 })) {
    expect(armor!.value).toBeGreaterThanOrEqual(150);
    expect(helmet!.value).toBeGreaterThanOrEqual(120);
  }
});

test('enemies who can afford everything still carry different weapons', () => {
  const weapons = seeds.map((seed) => dress('BANDIT', 300, 'EXPERT', seed).mainHand!);
  // The twelve enemies must show at least four weapon classes between them, which fails if the
  // purse always leads to the same best weapon.
  expect(new Set(weapons.map(getWeaponClass)).size).toBeGreaterThanOrEqual(4);
  // The cheapest of the twelve must still be worth 0.7 × 3200 = 2240, so variety may not come from
  // poor weapons.
  expect(Math.min(...weapons.map(({ value }) => value))).toBeGreaterThanOrEqual(0.7 * 3200);
});

test('a larger budget buys better weapons', () => {
  const meanValue = (day: number, difficulty: DifficultyId) => {
    // Single rolls scatter widely, so the mean is taken over 24 enemies, with seeds 0 to 11 and
    // 100 to 111.
    const values = [...seeds, ...seeds.map((seed) => seed + 100)].map(
      (seed) => dress('ARMY', day, difficulty, seed).mainHand!.value,
    );
    return values.reduce((sum, value) => sum + value, 0) / values.length;
  };
  // The day is the same in both lines, and so is the value limit. Only the difficulty moves the
  // budget.
  expect(meanValue(150, 'HARD')).toBeGreaterThan(2000);
  expect(meanValue(150, 'EXPERT')).toBeGreaterThan(2600);
});

test('a second weapon is the best that a quarter of the budget buys', () => {
  const rule = getEquipmentBudgetRule(1);
  // Difficulty is left out and so counts as NORMAL. The seed is fixed, and the second weapon lies
  // in the first place of the bag.
  const poor = generateEnemyEquipment('ARCHER', 100, 0, { context: contextOf('poor'), equipmentBudgetRule: rule });
  // 80 at most: dagger and axe at 80 each, the axe by its id
  expect(poor.bag[0]).toMatchObject({ templateId: 'w_axe_1', value: 80 });
});

describe('a unique piece', () => {
  const rule = getEquipmentBudgetRule(199);
  // The wolf is there to be passed over despite his axe, as a beast. The other two differ only in
  // their swords.
  const units = [
    foe({ id: 'wolf', unitType: 'BEAST', aiType: 'BEAST', equipment: { mainHand: gear('w_axe_8') } }),
    foe({ id: 'poor', unitType: 'HUMANOID', aiType: 'ARMY', equipment: { mainHand: gear('w_sword_1') } }),
    foe({ id: 'rich', unitType: 'HUMANOID', aiType: 'ARMY', equipment: { mainHand: gear('w_sword_3') } }),
  ];

  test('goes to the best equipped enemy who can use it, and always drops', () => {
    // The same source with 0.07 grants nothing in the test below, so the two rolls lie on either
    // side of the EXPERT chance under this rule.
    const granted = grantEnemyUniqueItem(units, rule, 'EXPERT', createGenerationContext({ rng: () => 0.05 }));
    expect(granted.slice(0, 2)).toEqual(units.slice(0, 2));
    const items = Object.values(granted[2]!.equipment).filter((item) => item?.rarity === 'UNIQUE');
    expect(items).toMatchObject([{ guaranteedEquipmentLoot: true }]);
    const { equipment, maxFatigue } = granted[2]!;
    // `changeGear` keeps the sum of maximum fatigue and gear penalty constant. Comparing that sum
    // with the old maximum alone assumes that the first sword carries no penalty.
    expect(maxFatigue + equipmentFatiguePenalty(equipment)).toBe(units[2]!.maxFatigue);
    expect(rule.uniqueItemIds).toContain(items[0]!.templateId);
  });

  // A roll of 0 is the lowest there is, so the first case shows that a chance of 0 never succeeds.
  test.each<[string, DifficultyId, number]>([
    ['never appears on easier difficulties', 'NORMAL', 0],
    ['is rare', 'EXPERT', 0.07],
  ])('%s', (_, difficulty, roll) => {
    // `toBe` demands the very same array: without a grant nothing is copied.
    expect(grantEnemyUniqueItem(units, rule, difficulty, createGenerationContext({ rng: () => roll }))).toBe(units);
  });
});

test('every unique piece that foes may bear exists', () => {
  // Lists the ids without a template, so that a misspelt one in the table shows up by name.
  expect(getEquipmentBudgetRule(300).uniqueItemIds.filter((id) => !equipmentTemplatesById.has(id))).toEqual([]);
});

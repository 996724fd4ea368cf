/*
 * Pins tiers, limits and budgets of chosen days to the real table, so a change of its numbers has
 * to be repeated here.
 */
import { expect, test } from 'vitest';
import { getEncounterTier, getEquipmentBudgetRule } from './enemyTiers';

test('enemies grow from day to day within a bracket', () => {
  expect(getEncounterTier(1)).toEqual({ tier: 0, equipmentTier: 0, label: '初期', valueLimit: 400, statMult: 1 });
  expect(getEncounterTier(50)).toEqual({ tier: 1, equipmentTier: 1, label: '中期', valueLimit: 850, statMult: 1.2 });
  expect(getEncounterTier(120)).toMatchObject({ tier: 2, valueLimit: 4000, statMult: 1.65 });
  expect(getEncounterTier(400)).toEqual({ tier: 4, equipmentTier: 4, label: '极限', valueLimit: 6000, statMult: 2 });
});

test('in the last bracket gear grows too', () => {
  // Day 240 lies 41 days after day 199, out of 81 up to day 280. The expected values below are
  // written as start plus growth times this share.
  const progress = 41 / 81;
  const { tier, equipmentTier, valueLimit } = getEncounterTier(240);
  expect([tier, valueLimit]).toEqual([4, Math.floor(4500 + 1500 * progress)]);
  expect(equipmentTier).toBeCloseTo(3 + progress);
  const rule = getEquipmentBudgetRule(240);
  expect(rule.armorBudgetByDifficulty.EXPERT).toBe(Math.round(4800 + 2200 * progress));
  expect(rule.minSpendRatioByDifficulty.EXPERT).toBeCloseTo(0.45 + 0.25 * progress);
  expect(getEquipmentBudgetRule(130).uniqueChanceByDifficulty).toEqual({ EASY: 0, NORMAL: 0, HARD: 0.03, EXPERT: 0.06 });
});

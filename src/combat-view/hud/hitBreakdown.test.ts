/*
 * Checks how a chance to hit is explained: as rows, as notes about limits, and as a formula. The
 * first tests use breakdowns made by hand, so that one stage of the calculation can be varied at a
 * time. The last takes real results of `calculateHitChance` and requires that rows and formula
 * both add up to the sum before limits, which fails if a term is left out or has the wrong sign.
 */
import { expect, test } from 'vitest';
import { calculateHitChance, type HitChanceBreakdown } from '../../combat/rules/hitChance';
import { battleOf, fighter, foe, gear } from '../../combat/testBattle';
import { hitFormula } from './hexFacts';
import { hitBreakdownRows, hitNotes } from './hitBreakdown';

/**
 * These start at 0 because a row is a term times its multiplier: an undefined term would give NaN,
 * which passes the filter for zeros and would show up as a row.
 */
const terms = [
  'chanceWithoutShield',
  'postClampHitPenalty',
  'targetDefense',
  'dodgeDef',
  'uniqueDefBonus',
  'weaponMod',
  'moraleMod',
  'shieldDef',
  'shieldWallDef',
  'heightMod',
  'surroundBonus',
  'beastPackAuraBonus',
  'adaptationBonus',
  'backgroundBonus',
  'extraHitMod',
  'abilityHitPenalty',
  'abilityHitBonus',
  'uniqueHitBonus',
  'masteryHitPenalty',
  'difficultyMod',
  'terrainMod',
  'distancePenalty',
  'coverPenalty',
] as const;

/**
 * The four stages of the result start out equal, so no limit or guarantee appears to have applied.
 * `given` comes last and can move one stage: `chance(95, { rawFinal: 120 })` differs only before
 * the cap.
 */
const chance = (final: number, given: Partial<HitChanceBreakdown> = {}): HitChanceBreakdown => ({
  ...(Object.fromEntries(terms.map((term) => [term, 0])) as unknown as HitChanceBreakdown),
  baseSkill: 50,
  final,
  rawFinal: final,
  cappedFinal: final,
  guaranteedFinal: final,
  ...given,
});

const rows = (breakdown: HitChanceBreakdown) => hitBreakdownRows(breakdown).map(({ label, value }) => `${label} ${value}`);
const notes = (...given: Parameters<typeof hitNotes>) => hitNotes(...given).map(({ label, value }) => `${label} ${value}`);

// The rows follow the order of the label table, not that of the breakdown's fields.
test('what protects the target is subtracted, and terms of 0 are left out', () => {
  expect(rows(chance(50))).toEqual(['基础技能 50']);
  expect(rows(chance(40, { targetDefense: 12, difficultyMod: -3, surroundBonus: 5 }))).toEqual([
    '基础技能 50',
    '合围 5',
    '难度 -3',
    '目标防御 -12',
  ]);
});

test('a penalty that applies after the limits is in the notes, not in the sum', () => {
  const thrown = chance(60, {
    abilityHitPenalty: 25,
    postClampHitPenalty: 10,
    guaranteedFinal: 70,
    cappedFinal: 70,
    rawFinal: 70,
  });
  // Of the penalty of 25, 10 apply after the limits, so the sum holds 15 and the note takes 70 to
  // 60.
  expect(rows(thrown)).toContain('技能惩罚 -15');
  expect(notes(thrown)).toEqual(['技能修正 −10 → 60%']);
});

// In the third row 120 is capped to 95 and then raised to 100, which gives two notes. In the last,
// a block chance of 0.25 leaves 60 × 0.75 = 45.
test.each([
  [chance(95, { rawFinal: 120 }), 0, ['命中上限 95%']],
  [chance(5, { rawFinal: -20 }), 0, ['命中下限 5%']],
  [chance(100, { rawFinal: 120, cappedFinal: 95 }), 0, ['命中上限 95%', '目标必中 100%']],
  [chance(75, { rawFinal: 40, cappedFinal: 40 }), 0, ['武器保底 75%']],
  [chance(60), 0.25, ['火线遮挡 25% 60% → 45%']],
])('limits and guarantees are told in the order in which they applied (%#)', (breakdown, blockChance, expected) => {
  expect(notes(breakdown, blockChance)).toEqual(expected);
});

const guarded = foe({ combatPos: { q: 1, r: 0 }, isShieldWall: true, equipment: { offHand: gear('s_buckler') } });
/**
 * Stands next to `guarded`, on the side away from the attacker.
 */
const helper = fighter({ id: 'helper', combatPos: { q: 2, r: 0 } });
const archer = fighter({ equipment: { mainHand: gear('w_bow_1') }, morale: 'WAVERING' });

test.each([
  ['the feint perk', fighter({ perks: ['bg_trick_feint'] }), guarded, 'SLASH'],
  ['a sweep without mastery', fighter({ equipment: { mainHand: gear('w_sword_1') } }), guarded, 'TAIE_SWEEP'],
  ['a shove', fighter({ fastAdaptationStacks: 2 }), guarded, 'KNOCK_BACK'],
  ['a shot from afar', archer, foe({ combatPos: { q: 5, r: 0 } }), 'SHOOT'],
  ['a rock', fighter(), foe({ combatPos: { q: 3, r: 0 } }), 'ROCK_THROW'],
])('%s: both sums add up', (_, attacker, target, id) => {
  const terrain = { atkMeleeAtkMod: -5, defRangedDefMod: 8 };
  const breakdown = calculateHitChance(attacker, target, battleOf([attacker, target, helper]), -1, { id }, 3, terrain, 12);
  const add = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0);
  // Compared with `rawFinal`, not `final`, since limits, guarantees and late penalties aren't
  // terms of the sum.
  expect(add(hitBreakdownRows(breakdown).map(({ value }) => value))).toBe(breakdown.rawFinal);
  // 技能 50 - 防御 10 + 武器 -5
  const formula = hitFormula(breakdown).map((term) => Number(term.match(/-?\d+$/)![0]) * (term.startsWith('-') ? -1 : 1));
  // The number at the end of each term is read with its own sign, then negated if the term begins
  // with a minus: `+ 武器 -5` counts −5 and `- 防御 10` counts −10. The surround bonus is added here
  // because the formula leaves it out.
  expect(add(formula) + breakdown.surroundBonus).toBe(breakdown.rawFinal);
});

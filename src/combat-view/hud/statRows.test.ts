/*
 * Checks the values and the named sources of the attribute rows, including that changes apply in a
 * fixed order. The helper `row` puts the current value first, then the base, then the changes, so
 * positions in the expected arrays matter.
 */
import { expect, test } from 'vitest';
import { battleOf, fighter, foe, gear } from '../../combat/testBattle';
import type { CombatUnit } from '../../combat/types';
import { buildStatRows, type CombatStatKey } from './statRows';

const flat = { meleeAtkMod: 0, meleeDefMod: 0, rangedDefMod: 0 };

function row(unit: CombatUnit, key: CombatStatKey, terrain = flat) {
  const far = foe({ combatPos: { q: 9, r: 0 } });
  const { currentValue, sources } = buildStatRows(unit, battleOf([unit, far]), terrain).find((row) => row.key === key)!;
  return [currentValue, ...sources];
}

test('a net takes its share of the whole sum of defence', () => {
  const unit = fighter({ nettedTurns: 1, stats: { meleeDefense: 20 } });
  // The net cuts 20 to 11 and is listed as the difference, −9.
  expect(row(unit, 'meleeDefense')).toEqual([11, '入场属性 20', '缠网 -9']);
});

test('a shield adds to defence until it breaks, and more in a shield wall', () => {
  const shield = gear('s_buckler', { name: '木盾', defenseBonus: 10, rangedBonus: undefined });
  const unit = fighter({ isShieldWall: true, equipment: { offHand: shield } });
  expect(row(unit, 'meleeDefense')).toEqual([35, '入场属性 10', '木盾 +10', '盾墙 +15']);
  // Without a `rangedBonus` the shield's `defenseBonus` counts against shots too.
  expect(row(unit, 'rangedDefense')[2]).toBe('木盾 +10');
  // Two entries, value and base: a broken shield takes the bonus of the shield wall with it.
  expect(row({ ...unit, equipment: { ...unit.equipment, offHand: { ...shield, durability: 0 } } }, 'meleeDefense')).toHaveLength(
    2,
  );
});

test('the lone wolf perk and the terrain are named in the order of the sum; fatigue lowers initiative', () => {
  const unit = fighter({ perks: ['lone_wolf'], morale: 'CONFIDENT', stats: { meleeSkill: 55 } });
  // The skipped places are the base and the morale. 55 + 8 − 5 is 58, so a value above that shows
  // that morale added something.
  const [value, , lone, , ground] = row(unit, 'meleeSkill', { ...flat, meleeAtkMod: -5 });
  expect([lone, ground]).toEqual(['独胆 +8', '地形 -5']);
  expect(value).toBeGreaterThan(58);
  expect(row(unit, 'initiative')).toEqual([100, '入场属性 100']);
  expect(row({ ...unit, fatigue: 30 }, 'initiative')).toEqual([70, '入场属性 100', '疲劳/状态 -30']);
});

/*
 * Checks that visibleHexes falls back to explored land once no player unit can see.
 */
import { expect, it } from 'vitest';
import { updateExploredHexes } from '../combat/engine/fog';
import { battleOf, fighter, foe } from '../combat/testBattle';
import { visibleHexes } from './selection';

it('keeps the field of a lost battle visible', () => {
  const hero = fighter();
  // Exploring must happen while the hero lives, or the fallback would have nothing to show.
  const battle = updateExploredHexes(battleOf([hero, foe({ combatPos: { q: 1, r: 0 } })]));
  const lost = { ...battle, units: battle.units.map((unit) => (unit === hero ? { ...unit, isDead: true, hp: 0 } : unit)) };
  expect(visibleHexes(lost)).toContain('1,0');
});

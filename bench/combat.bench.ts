/*
 * Times hit chances for one fixed pair on a board with 28 others, the last argument alternating
 * between 0 and 1.
 */
import { calculateHitChance } from '../src/combat/rules/hitChance';
import { battleOf, fighter, foe, gear } from '../src/combat/testBattle';
import { figure } from './figures';

const armed = { mainHand: gear('w_sword_1'), offHand: gear('s_buckler') };
const attacker = fighter({ perks: ['dodge', 'backstabber', 'sword_mastery'], equipment: armed });
const target = foe({ perks: ['dodge', 'shield_expert'], equipment: armed, combatPos: { q: 1, r: 0 } });
/**
 * Fills q -3 to 3 in the rows r 2 to 5, sides alternating; place 9 stands at q -1, r 3.
 */
const crowd = Array.from({ length: 28 }, (_, place) =>
  (place % 2 ? fighter : foe)({ id: `${place}`, combatPos: { q: (place % 7) - 3, r: 2 + Math.floor(place / 7) } }),
);
const battle = battleOf([attacker, target, ...crowd]);

figure('100,000 hit chances between two swordsmen in a crowd', () => {
  for (let i = 0; i < 100_000; i++) calculateHitChance(attacker, target, battle, i & 1);
});

import { getEnemyXpValue } from '../combat/result/experience';
import { buildCombatState } from '../combat/setup/buildCombatState';
import { clamp } from '../data/numbers';
import { stringSeededRandom } from '../data/random';
import { defaultParty } from '../game/defaultParty';

export const everydayEnemies = ['BANDIT', 'BEAST', 'ARMY', 'NOMAD', 'CULT', 'UNDEAD', 'TRADER'];

export const bandSizeOn = (day: number): number => clamp(4 + Math.floor(day / 12), 4, 12);

/** The experience that each member gets from one ordinary fight on this day. */
function fightOn(day: number): number {
  const type = everydayEnemies[day % everydayEnemies.length]!;
  const enemy = { id: 'enemy', name: type, type, x: 0, y: 0 };
  const options = { rng: stringSeededRandom(`fight ${day}`), terrainTypeOverride: 'PLAINS' };
  const { combatState } = buildCombatState({ ...defaultParty, day }, [], [], enemy, options);
  return combatState.units.reduce((sum, unit) => sum + getEnemyXpValue(unit), 0) / bandSizeOn(day);
}

const learned = [0];

/** The experience of a member who has won one fight on every day up to this one: about the most that a player can reach. */
export function experienceBy(day: number): number {
  for (let next = learned.length; next <= day; next++) learned.push(learned[next - 1]! + fightOn(next));
  return Math.floor(learned[Math.floor(day)]!);
}

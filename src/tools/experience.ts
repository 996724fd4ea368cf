import { getEnemyXpValue } from '../combat/result/experience';
import { buildCombatState } from '../combat/setup/buildCombatState';
import { clamp } from '../data/numbers';
import { stringSeededRandom } from '../data/random';
import { defaultParty } from '../game/defaultParty';

export const everydayEnemies = ['BANDIT', 'BEAST', 'ARMY', 'NOMAD', 'CULT', 'UNDEAD', 'TRADER'];

export const bandSizeOn = (day: number): number => clamp(4 + Math.floor(day / 12), 4, 12);

/** What the enemies of one everyday fight are worth, shared by the band of that day. */
function fightOn(day: number): number {
  const type = everydayEnemies[day % everydayEnemies.length]!;
  const enemy = { id: 'enemy', name: type, type, x: 0, y: 0 };
  const options = { rng: stringSeededRandom(`fight ${day}`), terrainTypeOverride: 'PLAINS' };
  const { combatState } = buildCombatState({ ...defaultParty, day }, [], [], enemy, options);
  return combatState.units.reduce((sum, unit) => sum + getEnemyXpValue(unit), 0) / bandSizeOn(day);
}

const learned = [0];

/** The experience of somebody who has won a fight on every day up to this one: nobody learns much faster. */
export function experienceBy(day: number): number {
  for (let next = learned.length; next <= day; next++) learned.push(learned[next - 1]! + fightOn(next));
  return Math.floor(learned[Math.floor(day)]!);
}

import { readFileSync, writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { composeEnemyTable } from './enemyTable';

/**
 * Prints an enemy party: who comes, how strong, with what, and where he stands.
 *
 *     npm run foes -- --type BANDIT --day 40
 *     npm run foes -- --type BOSS_MINE --day 90 --difficulty EXPERT --seed 7
 *     npm run foes -- --type QIN_ARMY --day 150 --siege 2 --finale
 *     npm run foes -- --type UNDEAD --tier 2 --variant ghost_mix      just as the table has it
 *
 * After a change to the lists in csv/src/, `npm run foes -- --rebuild` writes csv/enemy_compositions.csv anew.
 */
const { values: given } = parseArgs({
  options: {
    rebuild: { type: 'boolean' },
    type: { type: 'string', default: 'BANDIT' },
    day: { type: 'string', default: '1' },
    difficulty: { type: 'string', default: 'NORMAL' },
    /** A contract's own difficulty, 1 to 3. */
    contract: { type: 'string' },
    /** The party as written, without any scaling. */
    tier: { type: 'string' },
    variant: { type: 'string' },
    /** The guards of an ordinary camp. */
    camp: { type: 'boolean' },
    siege: { type: 'string' },
    finale: { type: 'boolean' },
    seed: { type: 'string', default: '1' },
  },
});

export type FoeWishes = typeof given;

if (given.rebuild) {
  const read = (name: string) => readFileSync(`csv/src/${name}.csv`, 'utf8');
  const sources = { cast: read('enemy_cast'), parties: read('enemy_parties'), roamers: read('enemy_roamers') };
  writeFileSync('csv/enemy_compositions.csv', composeEnemyTable(sources));
} else {
  // Loaded late: the game's tables refuse to load with a fault in them, which is when the table has to be written anew.
  const { describeFoes } = await import('./describeFoes');
  console.log(describeFoes(given));
}

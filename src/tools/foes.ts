import { readFileSync, writeFileSync } from 'node:fs';
import { composeEnemyTable } from './enemyTable';

/** Prints an enemy party, or writes the table of all parties anew from its lists in `csv/src/`. */
if (process.argv.includes('--rebuild')) {
  const read = (name: string) => readFileSync(`csv/src/${name}.csv`, 'utf8');
  const sources = { cast: read('enemy_cast'), parties: read('enemy_parties'), roamers: read('enemy_roamers') };
  writeFileSync('csv/enemy_compositions.csv', composeEnemyTable(sources));
} else {
  // Loaded late: the game's tables refuse to load with a fault in them, which is when the table has to be written anew.
  await import('./describeFoes');
}

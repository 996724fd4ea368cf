import { parseArgs } from 'node:util';
import type { DifficultyId } from '../data/difficulty';
import { printManyBattles } from './manyBattles';
import { playBattle, setUpBattle } from './playBattle';

/**
 * Plays battles without a page.
 *
 *     npm run battle -- --enemy BANDIT --day 20 --seed 7      one battle, blow by blow
 *     npm run battle -- --enemy QIN_ARMY --day 90 --siege 2
 *     npm run battle -- --battles 1000                        many, of all kinds: how they end, and every rule broken
 */
const { values: given } = parseArgs({
  options: {
    enemy: { type: 'string' },
    day: { type: 'string', default: '20' },
    seed: { type: 'string', default: '1' },
    /** A terrain type: PLAINS, FOREST_SNOW … */
    land: { type: 'string' },
    difficulty: { type: 'string' },
    siege: { type: 'string' },
    camp: { type: 'boolean' },
    variant: { type: 'string' },
    /** How many the band has. */
    size: { type: 'string' },
    battles: { type: 'string' },
    /** What the minds think, beside what happens. */
    trace: { type: 'boolean' },
  },
});

const numberOf = (value: string | undefined): number | undefined => (value === undefined ? undefined : Number(value));

if (given.battles) await printManyBattles(Number(given.battles), given.seed, given.enemy);
else {
  const state = setUpBattle({
    ...given,
    enemy: given.enemy ?? 'BANDIT',
    day: Number(given.day),
    difficulty: given.difficulty as DifficultyId | undefined,
    siege: numberOf(given.siege),
    size: numberOf(given.size),
  });
  const { lines, end, breaches, rounds } = await playBattle(state, given.seed, {
    trace: given.trace ? (line) => console.log(`    ${line}`) : undefined,
    onEvents: given.trace ? (events) => events.forEach((event) => event.type === 'log' && console.log(event.text)) : undefined,
  });
  if (!given.trace) console.log(lines.join('\n'));
  const left = (units: readonly { readonly isDead?: boolean; readonly hasEscaped?: boolean }[] = []) =>
    `${units.filter(({ isDead }) => isDead).length} dead, ${units.filter(({ hasEscaped }) => hasEscaped).length} fled of ${units.length}`;
  console.log(`\n${end?.victory ? 'The band wins' : 'The band loses'} after ${rounds} rounds.`);
  console.log(`Band: ${left(end?.playerUnits)}. Enemy: ${left(end?.enemyUnits)}.`);
  for (const breach of breaches) console.log(`BROKEN RULE: ${breach}`);
}

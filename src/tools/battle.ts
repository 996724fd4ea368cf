/*
 * Runs battles from the command line and prints how they went. The options split in two: wishes
 * say which battle to set up, and PlayOptions say who gives the band's orders and what is traced.
 * With a number of battles, printManyBattles takes over; otherwise one battle is set up, played to
 * its end and summed up here.
 */
import { commandEndAll } from '../combat/engine/commands';
import { standaloneTerrainTypes } from '../combat/field/environment';
import { enemyCompositions } from '../combat/setup/compositions';
import { difficultyIds } from '../data/difficulty';
import { optionalChoice } from '../data/items/fields';
import { optionalNumber, optionalText, text } from '../data/table/schema';
import { printManyBattles } from './manyBattles';
import { readOptions } from './options';
import { playBattle, type PlayOptions, setUpBattle } from './playBattle';
import { recklessOrder } from './recklessBand';

const enemies = [...enemyCompositions.keys()];

/** Plays battles without a page. */
const given = readOptions(
  `
npm run battle -- --enemy BANDIT --day 20 --seed 7      one battle, blow by blow
npm run battle -- --enemy QIN_ARMY --day 90 --siege 2   before the gate of a city, of tier 1 to 3
npm run battle -- --battles 1000                        many: how they end, and every rule broken; options left out are drawn at random

--land FOREST       ${standaloneTerrainTypes.join(' ')}
--difficulty HARD   ${difficultyIds.join(' ')}
--camp              in the enemy's own camp
--variant NAME      one of the parties that csv/enemy_compositions.csv has for this enemy
--size 6            how many the band has
--idle              the band only ends its rounds; the enemy must come to it, and the ram break the gate
--reckless          the band does anything its orders allow, and must still get away in the end
--trace             what the minds think, beside what happens

Enemies: ${enemies.join(' ')}
`,
  {
    enemy: optionalChoice(enemies),
    day: optionalNumber(),
    seed: text('1'),
    land: optionalChoice(standaloneTerrainTypes),
    difficulty: optionalChoice(difficultyIds),
    siege: optionalNumber(),
    variant: optionalText(),
    size: optionalNumber(),
    battles: optionalNumber(),
  },
  ['camp', 'idle', 'reckless', 'trace'],
);

/**
 * What remains in wishes describes the battle itself: enemy, day, seed, land, difficulty, siege,
 * variant, size and camp.
 */
const { battles, idle, reckless, trace, ...wishes } = given;
/**
 * If both are given, reckless wins over idle. With neither, orders stays undefined and playBattle
 * has to choose them.
 */
const options: PlayOptions = {
  orders: reckless ? recklessOrder : idle ? commandEndAll : undefined,
  trace: trace ? (line) => console.log(`    ${line}`) : undefined,
  onEvents: trace ? (events) => events.forEach((event) => event.type === 'log' && console.log(event.text)) : undefined,
};

// A count of 0 is falsy, so it leads to the single battle, just as leaving the option out does.
if (battles) await printManyBattles(battles, wishes, options);
else {
  // The defaults for enemy and day belong to this branch alone. printManyBattles gets the wishes
  // without them, so that it can tell what was left out.
  const state = setUpBattle({ ...wishes, enemy: wishes.enemy ?? 'BANDIT', day: wishes.day ?? 20 });
  const { lines, end, breaches, rounds } = await playBattle(state, wishes.seed, options);
  // With a trace, onEvents has already printed the log as it happened, so the collected lines are
  // skipped.
  if (!trace) console.log(lines.join('\n'));
  // The empty default covers a battle without an end: both sides then read 0 dead, 0 fled of 0.
  const left = (units: readonly { readonly isDead?: boolean; readonly hasEscaped?: boolean }[] = []) =>
    `${units.filter(({ isDead }) => isDead).length} dead, ${units.filter(({ hasEscaped }) => hasEscaped).length} fled of ${units.length}`;
  // A missing end is reported as a loss, too.
  console.log(`\n${end?.victory ? 'The band wins' : 'The band loses'} after ${rounds} rounds.`);
  console.log(`Band: ${left(end?.playerUnits)}. Enemy: ${left(end?.enemyUnits)}.`);
  for (const breach of breaches) console.log(`BROKEN RULE: ${breach}`);
}

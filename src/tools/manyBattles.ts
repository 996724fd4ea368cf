/*
 * Plays a number of battles without a page and prints a table of how they went. For each battle,
 * printManyBattles fills in by seeded draws whatever the command left open, sets the battle up,
 * plays it and collects the rules it broke. A broken rule is printed at once, together with the
 * wishes that led to it. Once all battles are played they are grouped by enemy and kind of fight,
 * with a row of averages for each group and a last one for the whole.
 */
import { commandEndAll } from '../combat/engine/commands';
import { findUnit, isUnitInPlay } from '../combat/engine/units';
import { areSiegeEngineersDown } from '../combat/rules/siegeRam';
import { roamingBossesById } from '../combat/setup/roamingBosses';
import { bossCampDefinitions } from '../data/bossCamps';
import { difficultyIds } from '../data/difficulty';
import { pickWithRng, type RandomSource, stringSeededRandom } from '../data/random';
import { percentText } from '../data/texts';
import { everydayEnemies } from './experience';
import { type BattleReport, type BattleWishes, playBattle, type PlayOptions, setUpBattle } from './playBattle';

const legends = bossCampDefinitions.map(({ bossCompositionKey }) => bossCompositionKey);
const garrisons = ['QIN_ARMY', 'FEUDATORY_ARMY', 'LOCAL_FORCE'];
const lands = ['PLAINS', 'FOREST', 'MOUNTAIN', 'SWAMP', 'SNOW', 'DESERT'];

const pick = <T>(list: readonly T[], rng: RandomSource): T => pickWithRng(list, rng)!;

type Kind = Pick<BattleWishes, 'enemy' | 'camp' | 'siege'> & { readonly fromDay?: number };

/** Half of them everyday, the rest camps, monsters, legends and sieges. */
function drawKind(rng: RandomSource): Kind {
  // One draw chooses the kind, and each bound is the sum of the shares so far: 0.7 lies between
  // 0.65 and 0.8 and gives a roaming boss, from day 40 on.
  const kind = rng();
  if (kind < 0.5) return { enemy: pick(everydayEnemies, rng) };
  if (kind < 0.65) return { enemy: pick(everydayEnemies.slice(0, 6), rng), camp: true };
  if (kind < 0.8) return { enemy: pick([...roamingBossesById.keys()], rng), fromDay: 40 };
  if (kind < 0.9) return { enemy: pick(legends, rng), fromDay: 60 };
  return { enemy: pick(garrisons, rng), siege: 1 + Math.floor(rng() * 3), fromDay: 50 };
}

/** Draws at random whatever the command left open. */
function wish(seed: string, asked: Partial<BattleWishes>): BattleWishes {
  const rng = stringSeededRandom(seed);
  const [day, land, difficulty] = [1 + Math.floor(rng() * 150), pick(lands, rng), pick(difficultyIds, rng)];
  const isDrawn = asked.enemy === undefined && asked.siege === undefined;
  // A siege that was asked for sets the earliest day to 50. With only an enemy asked for, fromDay
  // comes out undefined and falls back to 1, and the garrison drawn here gives way to that enemy
  // in the last line.
  const { fromDay = 1, ...kind } = isDrawn ? drawKind(rng) : { enemy: pick(garrisons, rng), fromDay: asked.siege && 50 };
  // A drawn day is raised to the earliest one of its kind: day 12 with a legend becomes day 60. A
  // day that was asked for replaces the result and isn't raised.
  const drawn = { ...kind, day: Math.max(day, fromDay), land, difficulty };
  // Options left undefined have to go, or the spread below would put undefined over the drawn
  // values.
  const wanted = Object.entries(asked).filter(([, value]) => value !== undefined);
  return { ...drawn, ...Object.fromEntries(wanted), seed };
}

interface Played {
  readonly wishes: BattleWishes;
  readonly report: BattleReport;
  readonly isBroken: boolean;
}

const kindOf = ({ enemy, siege, camp }: BattleWishes): string => (siege ? `${enemy} siege` : camp ? `${enemy} camp` : enemy);

/**
 * An empty list gives 0 instead of a division by zero.
 */
const mean = (values: readonly number[]): number => values.reduce((sum, value) => sum + value, 0) / Math.max(1, values.length);
const percent = (share: number): string => percentText(share).padStart(5);

function describe(name: string, played: readonly Played[]): string {
  // Battles without an end still count for the rounds and the routs, but not for the victories and
  // losses.
  const ended = played.flatMap(({ report }) => (report.end ? [report.end] : []));
  // Each battle weighs the same, whatever its size: 2 of 10 lost in one and 5 of 5 in another make
  // 60 percent, not 7 of 15.
  const lost = (side: 'playerUnits' | 'enemyUnits', fate: 'isDead' | 'hasEscaped') =>
    percent(mean(ended.map((end) => end[side].filter((unit) => unit[fate]).length / Math.max(1, end[side].length))));
  return [
    name.padEnd(24),
    String(played.length).padStart(6),
    percent(mean(ended.map(({ victory }) => Number(victory)))),
    mean(played.map(({ report }) => report.rounds))
      .toFixed(1)
      .padStart(7),
    lost('playerUnits', 'isDead'),
    lost('playerUnits', 'hasEscaped'),
    lost('enemyUnits', 'isDead'),
    lost('enemyUnits', 'hasEscaped'),
    percent(mean(played.map(({ report }) => Number(report.hasRouted)))),
    `round ${Math.max(...played.map(({ report }) => report.firstBlow ?? Infinity))}`,
  ].join('  ');
}

const longestWait = 25;

/** Even if the band does nothing, the enemy has to come, and the ram has to go on while it and its crew last. */
function idleBreaches({ firstBlow = Infinity, final }: BattleReport): readonly string[] {
  // A missing first blow counts as Infinity, so it exceeds the longest wait however few rounds the
  // battle had.
  const { gateUnitId, ramUnitId } = final.siege ?? {};
  const couldBreach = isUnitInPlay(findUnit(final, gateUnitId)) && isUnitInPlay(findUnit(final, ramUnitId));
  return [
    ...(firstBlow > longestWait ? [`Nobody struck a blow in ${longestWait} rounds`] : []),
    ...(couldBreach && !areSiegeEngineersDown(final) ? ['The ram never broke the gate'] : []),
  ];
}

export async function printManyBattles(
  count: number,
  { seed, ...asked }: Partial<BattleWishes>,
  options: PlayOptions,
): Promise<void> {
  const startMs = performance.now();
  // Compares the function itself: another command that also does nothing wouldn't get the checks
  // for an idle band.
  const isIdle = options.orders === commandEndAll;
  const played: Played[] = [];
  for (let place = 0; place < count; place++) {
    // Seed 7 gives the battles 7-0, 7-1 and so on, each with draws of its own that don't depend on
    // the battles before it.
    const wishes = wish(`${seed}-${place}`, asked);
    const report = await playBattle(setUpBattle(wishes), wishes.seed, options);
    const breaches = new Set([...report.breaches, ...(isIdle ? idleBreaches(report) : [])]);
    played.push({ wishes, report, isBroken: breaches.size > 0 || !report.end });
    for (const breach of breaches) console.log(`BROKEN RULE ${JSON.stringify(wishes)}: ${breach}`);
  }
  const seconds = (performance.now() - startMs) / 1000;
  const names = [...new Set(played.map(({ wishes }) => kindOf(wishes)))].sort();
  console.log(
    '                        battles    won   rounds  our dead fled   their dead fled  routed  first blow, at the latest',
  );
  for (const name of names)
    console.log(
      describe(
        name,
        played.filter(({ wishes }) => kindOf(wishes) === name),
      ),
    );
  console.log(describe('all', played));
  const broken = played.filter(({ isBroken }) => isBroken).length;
  console.log(`\n${broken} of ${count} battles broke a rule. ${(count / seconds).toFixed(1)} battles a second.`);
}

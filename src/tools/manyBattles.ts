import { commandEndAll } from '../combat/engine/commands';
import { findUnit, isUnitInPlay } from '../combat/engine/units';
import { areSiegeEngineersDown } from '../combat/rules/siegeRam';
import { roamingBossesById } from '../combat/setup/roamingBosses';
import type { DifficultyId } from '../data/difficulty';
import { createSeededRandom, hashStringFnv1a, pickWithRng, type RandomSource } from '../data/random';
import { everydayEnemies } from './experience';
import { type BattleReport, type BattleWishes, playBattle, setUpBattle } from './playBattle';

const legends = [
  'BOSS_BAWANG',
  'BOSS_HUBEN',
  'BOSS_JINGKE',
  'BOSS_ARCHER',
  'BOSS_FORGE',
  'BOSS_SMITH',
  'BOSS_MINE',
  'BOSS_LONGYA',
  'BOSS_XIPI',
  'BOSS_POJUN',
];
const garrisons = ['QIN_ARMY', 'FEUDATORY_ARMY', 'LOCAL_FORCE'];
const lands = ['PLAINS', 'FOREST', 'MOUNTAIN', 'SWAMP', 'SNOW', 'DESERT'];
const difficulties: readonly DifficultyId[] = ['EASY', 'NORMAL', 'HARD', 'EXPERT'];

const pick = <T>(list: readonly T[], rng: RandomSource): T => pickWithRng(list, rng)!;

export interface ManyWishes {
  readonly seed: string;
  readonly enemy?: string;
  readonly siege?: number;
  /** The band only ends its rounds. */
  readonly idle?: boolean;
}

/** Half of them everyday, the rest camps, monsters, legends and sieges. */
function wish(seed: string, { enemy, siege }: ManyWishes): BattleWishes {
  const rng = createSeededRandom(hashStringFnv1a(seed));
  const common = { seed, day: 1 + Math.floor(rng() * 150), land: pick(lands, rng), difficulty: pick(difficulties, rng) };
  if (siege) return { ...common, enemy: enemy ?? pick(garrisons, rng), day: Math.max(common.day, 50), siege };
  if (enemy) return { ...common, enemy };
  const kind = rng();
  if (kind < 0.5) return { ...common, enemy: pick(everydayEnemies, rng) };
  if (kind < 0.65) return { ...common, enemy: pick(everydayEnemies.slice(0, 6), rng), camp: true };
  if (kind < 0.8) return { ...common, enemy: pick([...roamingBossesById.keys()], rng), day: Math.max(common.day, 40) };
  if (kind < 0.9) return { ...common, enemy: pick(legends, rng), day: Math.max(common.day, 60) };
  return { ...common, enemy: pick(garrisons, rng), day: Math.max(common.day, 50), siege: 1 + Math.floor(rng() * 3) };
}

interface Played {
  readonly wishes: BattleWishes;
  readonly report: BattleReport;
}

const kindOf = ({ enemy, siege, camp }: BattleWishes): string => (siege ? `${enemy} siege` : camp ? `${enemy} camp` : enemy);

const mean = (values: readonly number[]): number => values.reduce((sum, value) => sum + value, 0) / Math.max(1, values.length);
const percent = (share: number): string => `${Math.round(share * 100)}%`.padStart(5);

function describe(name: string, played: readonly Played[]): string {
  const ended = played.flatMap(({ report }) => (report.end ? [report.end] : []));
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

/** A band that does nothing itself may still count on it that the enemy comes, and that a ram which nobody has shot to pieces goes on. */
async function playIdly(wishes: BattleWishes): Promise<BattleReport> {
  const report = await playBattle(setUpBattle(wishes), wishes.seed, { orders: commandEndAll });
  const { firstBlow = Infinity, final } = report;
  const { gateUnitId, ramUnitId } = final.siege ?? {};
  const couldBreach = isUnitInPlay(findUnit(final, gateUnitId)) && isUnitInPlay(findUnit(final, ramUnitId));
  const breaches = [
    ...report.breaches,
    ...(firstBlow > longestWait ? [`Nobody struck a blow in ${longestWait} rounds`] : []),
    ...(couldBreach && !areSiegeEngineersDown(final) ? ['The ram never broke the gate'] : []),
  ];
  return { ...report, breaches };
}

export async function printManyBattles(count: number, asked: ManyWishes): Promise<void> {
  const startMs = performance.now();
  const played: Played[] = [];
  for (let place = 0; place < count; place++) {
    const wishes = wish(`${asked.seed}-${place}`, asked);
    const report = await (asked.idle ? playIdly(wishes) : playBattle(setUpBattle(wishes), wishes.seed));
    played.push({ wishes, report });
    for (const breach of new Set(report.breaches)) console.log(`BROKEN RULE ${JSON.stringify(wishes)}: ${breach}`);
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
  const broken = played.filter(({ report }) => report.breaches.length > 0 || !report.end).length;
  console.log(`\n${broken} of ${count} battles broke a rule. ${(count / seconds).toFixed(1)} battles a second.`);
}

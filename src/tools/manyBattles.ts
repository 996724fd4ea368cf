import { roamingBossesById } from '../combat/setup/roamingBosses';
import type { DifficultyId } from '../data/difficulty';
import { createSeededRandom, hashStringFnv1a, pickWithRng, type RandomSource } from '../data/random';
import { type BattleReport, type BattleWishes, playBattle, setUpBattle } from './playBattle';

const bands = ['BANDIT', 'BEAST', 'ARMY', 'NOMAD', 'CULT', 'UNDEAD', 'TRADER'];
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

/** Half of them everyday, the rest camps, monsters, legends and sieges. */
function wish(seed: string, enemy?: string): BattleWishes {
  const rng = createSeededRandom(hashStringFnv1a(seed));
  const common = { seed, day: 1 + Math.floor(rng() * 150), land: pick(lands, rng), difficulty: pick(difficulties, rng) };
  if (enemy) return { ...common, enemy };
  const kind = rng();
  if (kind < 0.5) return { ...common, enemy: pick(bands, rng) };
  if (kind < 0.65) return { ...common, enemy: pick(bands.slice(0, 6), rng), camp: true };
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
  ].join('  ');
}

export async function printManyBattles(count: number, seed: string, enemy?: string): Promise<void> {
  const startMs = performance.now();
  const played: Played[] = [];
  for (let place = 0; place < count; place++) {
    const wishes = wish(`${seed}-${place}`, enemy);
    const report = await playBattle(setUpBattle(wishes), wishes.seed);
    played.push({ wishes, report });
    for (const breach of new Set(report.breaches)) console.log(`BROKEN RULE ${JSON.stringify(wishes)}: ${breach}`);
  }
  const seconds = (performance.now() - startMs) / 1000;
  const names = [...new Set(played.map(({ wishes }) => kindOf(wishes)))].sort();
  console.log('                        battles    won   rounds  our dead fled   their dead fled  routed');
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

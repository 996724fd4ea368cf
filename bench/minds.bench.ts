import { decideAiAction } from '../src/combat/ai/decide';
import { isActiveUnit } from '../src/combat/rules/footprint';
import type { CombatState } from '../src/combat/types';
import { type BattleWishes, playBattle, setUpBattle } from '../src/tools/playBattle';
import { figure } from './figures';

/** A battle as it stands when the sides have closed in. */
async function inMidFight(wishes: BattleWishes, round: number): Promise<CombatState> {
  const states: CombatState[] = [];
  await playBattle(setUpBattle(wishes), wishes.seed, { onEvents: (_events, state) => states.push(state) });
  return states.find((state) => state.round === round) ?? states[Math.floor(states.length / 2)]!;
}

/** Everybody of the enemy's side decides as if it were his turn, each on a state that nobody has looked at yet. */
function everybodyDecides(battle: CombatState): number {
  const minds = battle.units.filter((unit) => unit.team === 'ENEMY' && isActiveUnit(unit) && !unit.isCombatStructure);
  const startMs = performance.now();
  for (const unit of minds) decideAiAction({ ...unit, currentAP: 9 }, { ...battle }, { rng: () => 0.5 });
  return (performance.now() - startMs) / minds.length;
}

const battles = {
  'An enemy decides, 4 against 6': await inMidFight({ enemy: 'BANDIT', day: 3, seed: '1', difficulty: 'HARD' }, 2),
  'An enemy decides, 12 against 15': await inMidFight({ enemy: 'ARMY', day: 60, seed: '2', difficulty: 'HARD' }, 3),
  'An enemy decides in a siege': await inMidFight({ enemy: 'QIN_ARMY', day: 100, seed: '3', siege: 3, difficulty: 'EXPERT' }, 4),
};
for (const [name, battle] of Object.entries(battles)) figure(name, () => everybodyDecides(battle), 40);

const skirmish = { enemy: 'BANDIT', day: 20, seed: '7' };
figure('A whole battle without a view', () => playBattle(setUpBattle(skirmish), skirmish.seed), 8);
if (process.argv.includes('--sizes')) for (const [name, { units }] of Object.entries(battles)) console.log(name, units.filter(isActiveUnit).length, units.length);

/*
 * Times single enemy decisions in three battles caught at a chosen moment, and one whole battle
 * played without a view. Each moment is found by playing a battle and collecting its states, then
 * reused by all rounds of its figure. timeDecisions returns its own milliseconds, which figure
 * takes as the time, so the search for the moment stays out of it.
 */
import { decideAiAction } from '../src/combat/ai/decide';
import { isActiveUnit } from '../src/combat/rules/footprint';
import { isSiegeGateShut } from '../src/combat/rules/siegeRam';
import type { CombatState } from '../src/combat/types';
import { type BattleWishes, playBattle, setUpBattle } from '../src/tools/playBattle';
import { figure } from './figures';

/** Plays a battle and returns its first state that will do, or one from its middle. */
async function findMoment(wishes: BattleWishes, willDo: (state: CombatState) => boolean): Promise<CombatState> {
  const states: CombatState[] = [];
  await playBattle(setUpBattle(wishes), wishes.seed, { onEvents: (_events, state) => states.push(state) });
  // A battle that never reaches the wanted moment still yields a state: of 9 collected, 9 >> 1 = 4
  // picks the fifth.
  return states.find(willDo) ?? states[states.length >> 1]!;
}

/** Milliseconds for one decision. Each enemy gets a copy of the state, since facts remembered for a state would save the others work. */
function timeDecisions(battle: CombatState): number {
  const minds = battle.units.filter((unit) => unit.team === 'ENEMY' && isActiveUnit(unit) && !unit.isCombatStructure);
  const startMs = performance.now();
  // The same 9 action points and a constant draw of 0.5 keep chance out of the comparison between
  // rounds.
  for (const unit of minds) decideAiAction({ ...unit, currentAP: 9 }, { ...battle }, { rng: () => 0.5 });
  return (performance.now() - startMs) / minds.length;
}

const isUnderWay = ({ round }: CombatState): boolean => round === 2;
const isBreached = (state: CombatState): boolean => !isSiegeGateShut(state);

const moments: Readonly<Record<string, () => Promise<CombatState>>> = {
  'An enemy decides, 8 in the field': () => findMoment({ enemy: 'BANDIT', day: 3, seed: '1', difficulty: 'HARD' }, isUnderWay),
  'An enemy decides, 20 in the field': () => findMoment({ enemy: 'BOSS_HUBEN', day: 90, seed: '2' }, isUnderWay),
  'An enemy decides, a siege with the gate down': () =>
    findMoment({ enemy: 'QIN_ARMY', day: 140, seed: '3', siege: 3, difficulty: 'EXPERT' }, isBreached),
};

for (const [name, find] of Object.entries(moments)) {
  // Filled in the untimed first run that measure makes, so the 40 rounds share one state.
  let moment: Promise<CombatState> | undefined;
  figure(name, async () => timeDecisions(await (moment ??= find())), 40);
}

const skirmish = { enemy: 'BANDIT', day: 20, seed: '7' };
figure('A whole battle without a view', () => playBattle(setUpBattle(skirmish), skirmish.seed));

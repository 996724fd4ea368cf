/*
 * Times the building of ten battles between a party of 20 and the guard of a boss camp; the seeds
 * 0 to 9 return in each round, so rounds are comparable.
 */
import { buildCombatState } from '../src/combat/setup/buildCombatState';
import { stringSeededRandom } from '../src/data/random';
import { makeMercenary, makeParty } from '../src/people/testPeople';
import { figure } from './figures';

const mercenaries = Array.from({ length: 20 }, (_, i) => makeMercenary({ id: `${i}`, formationIndex: i }));
const party = makeParty({ mercenaries, day: 300, difficulty: 'EXPERT' });
const camp = { id: 'camp', x: 0, y: 0, entityType: 'BANDIT', isBoss: true, bossCompositionKey: 'BOSS_HUBEN' };
/**
 * Its campId names the camp above, which ties this entity to the boss composition given there.
 */
const guard = { id: 'guard', name: '虎贲将军墓', type: 'BANDIT', x: 0, y: 0, campId: 'camp', isBossEntity: true, speed: 0 };

figure('Ten of the largest battles built', () => {
  for (let i = 0; i < 10; i++) {
    buildCombatState(party, [], [camp], guard, { rng: stringSeededRandom(`${i}`), terrainTypeOverride: 'PLAINS' });
  }
});

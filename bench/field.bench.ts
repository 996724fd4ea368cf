/*
 * Times battlefield generation in five environments and for sieges; both figures draw on one
 * rising seed, so no call repeats another's.
 */
import { buildStandaloneEnvironment } from '../src/combat/field/environment';
import { generateBattlefield } from '../src/combat/field/generateBattlefield';
import { figure } from './figures';

const lands = ['PLAINS', 'FOREST', 'MOUNTAIN', 'SWAMP', 'FOREST_SNOW'].map(buildStandaloneEnvironment);
let seed = 0;

figure('100 battlefields in five lands', () => {
  // Each land meets both kinds: i = 0 is PLAINS with ROAMING, i = 5 PLAINS with CAMP.
  for (let i = 0; i < 100; i++) {
    generateBattlefield({
      environment: lands[i % lands.length],
      encounterKind: i % 2 ? 'CAMP' : 'ROAMING',
      campEntityType: 'BANDIT',
      seed: ++seed,
    });
  }
});

figure('10 besieged cities', () => {
  for (let i = 0; i < 10; i++) generateBattlefield({ encounterKind: 'SIEGE', gridRange: 17, seed: ++seed });
});

/*
 * Times the making of 1,000 people; the random sequence restarts in each round, so rounds draw
 * alike.
 */
import { stringSeededRandom } from '../src/data/random';
import { generateMercenary } from '../src/people/generation';
import { figure } from './figures';

figure('Making 1,000 people', () => {
  const rng = stringSeededRandom('bench');
  for (let i = 0; i < 1000; i++) generateMercenary(`p${i}`, { rng });
});

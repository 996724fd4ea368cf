import { generateWorld } from '../src/world/gen/generateWorld';
import { figure } from './figures';

let seed = 0;

figure('A new world', () => generateWorld({ seed: seed++ }));

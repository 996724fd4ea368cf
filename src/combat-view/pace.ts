import type { Pace } from '../combat/engine/openBattle';

/** For battles that run in real time. */
export const realPace: Pace = {
  now: () => performance.now(),
  startedAt: performance.timeOrigin,
  wait: (ms) => new Promise((resolve) => setTimeout(resolve, ms)),
};

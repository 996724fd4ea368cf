import type { Pace } from '../combat/engine/openBattle';

/** A battle in the time of whoever watches it. */
export const realPace: Pace = {
  now: () => performance.now(),
  startedAt: performance.timeOrigin,
  wait: (ms) => new Promise((resolve) => setTimeout(resolve, ms)),
};

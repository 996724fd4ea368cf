import type { AiAction, AiContext } from '../context';

/** One thing that a unit might do, and how much it feels like doing it. */
export interface Proposal {
  readonly score: number;
  readonly action: AiAction;
}

/** Looks at the situation from one side only; null when it has nothing to propose. */
export type Behaviour = (context: AiContext) => Proposal | null;

const noise = 0.08;

/** People of one kind don't act in lockstep: each judges a little differently every time. */
export function judge(score: number, action: AiAction, { rng = Math.random }: AiContext): Proposal {
  return { score: score * (1 + (rng('ai.noise') - 0.5) * 2 * noise), action };
}

import type { AiAction, AiContext } from '../context';

/** An action that the unit could take, and how good it seems. */
export interface Proposal {
  readonly score: number;
  readonly action: AiAction;
}

/** Considers one kind of action; null when it has nothing to propose. */
export type Behaviour = (context: AiContext) => Proposal | null;

const noise = 0.08;

/** Changes the score at random by up to 8 %, so that units of one kind don't all act alike. */
export function judge(score: number, action: AiAction, { rng = Math.random }: AiContext): Proposal {
  return { score: score * (1 + (rng('ai.noise') - 0.5) * 2 * noise), action };
}

import type { AiAction } from '../ai/context';
import type { Command } from '../engine/battle';
import type { CombatUnit } from '../types';

/** The result of an action. */
export interface Outcome {
  /** Why it was impossible. Then nothing has happened, and nothing was paid. */
  readonly refusal?: string;
  /** A pause should follow, so that the player can see what happened. */
  readonly deservesPause?: boolean;
}

export const refuse = (refusal: string): Outcome => ({ refusal });

export type ActionOf<Type extends AiAction['type']> = Extract<AiAction, { readonly type: Type }>;

/** Carries out one kind of action. The unit is as the command finds it, but with the morale it had when its turn began. */
export type Deed<Type extends AiAction['type']> = (unit: CombatUnit, action: ActionOf<Type>) => Command<Outcome>;

import type { AiAction } from '../ai/context';
import type { Command } from '../engine/battle';
import type { CombatUnit } from '../types';

/** What came of something that a unit set out to do. */
export interface Outcome {
  /** Why it was impossible. Then nothing has happened, and nothing was paid. */
  readonly refusal?: string;
  /** The eye needs a moment to take it in. */
  readonly deservesPause?: boolean;
}

export const refuse = (refusal: string): Outcome => ({ refusal });

export type ActionOf<Type extends AiAction['type']> = Extract<AiAction, { readonly type: Type }>;

/** Carries out one kind of action. The unit is as the command finds it, with the nerves that it began its turn with. */
export type Deed<Type extends AiAction['type']> = (unit: CombatUnit, action: ActionOf<Type>) => Command<Outcome>;

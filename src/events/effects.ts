import type { RandomSource } from '../data/random';
import type { World } from '../world/sim/world';
import type { WorldEntity } from '../world/types';
import type { ResourceId } from '../ui/resources';
import { bandEffects } from './bandEffects';
import type { EventEffect, EventInstance } from './types';
import { worldEffects } from './worldEffects';

/* What a story changes, and how the player is told. */

export type EventSummaryLine =
  | string
  | {
      readonly resourceId: ResourceId;
      readonly amount: number;
      /** Before the resource's name. */
      readonly prefix?: string;
    };

export interface EventScene {
  readonly event: EventInstance;
  /** Who took the check. */
  readonly checkMemberId?: string;
  /** Where it happens, if in a city. */
  readonly cityId?: string | null;
  readonly rng: RandomSource;
}

export interface EffectOutcome {
  readonly world: World;
  readonly line: EventSummaryLine;
  readonly pendingCombat?: WorldEntity;
}

/** Null when nothing comes of it. */
export type EffectKind = (world: World, effect: EventEffect, scene: EventScene) => EffectOutcome | null;

/** Flags aren't changed here: `recordEventOutcome` does that at the end of the story. */
const eventEffects: Readonly<Record<string, EffectKind>> = { ...bandEffects, ...worldEffects };

export interface AppliedEffects {
  readonly world: World;
  readonly summary: readonly EventSummaryLine[];
  /** A fight that begins when the story is over; the last one counts. */
  readonly pendingCombat: WorldEntity | null;
}

/** One after the other: each sees what those before it have changed. */
export const applyEventEffects = (world: World, effects: readonly EventEffect[], scene: EventScene): AppliedEffects =>
  effects.reduce<AppliedEffects>(
    (now, effect) => {
      const outcome = eventEffects[effect.type]?.(now.world, effect, scene);
      if (!outcome) return now;
      const { world: next, line, pendingCombat = now.pendingCombat } = outcome;
      return { world: next, summary: [...now.summary, line], pendingCombat };
    },
    { world, summary: [], pendingCombat: null },
  );

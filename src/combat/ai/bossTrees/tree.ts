import type { AiBehaviorConfig } from '../../../data/creatures';
import { getIntactShield } from '../../rules/hitChance';
import type { CombatUnit, Hex } from '../../types';
import { type AiAction, type AiContext, wait } from '../context';
import { type ApproachOptions, findApproachPosition } from '../positions';
import { type BestAttack, findBestPursuitTarget, isArcher } from '../targets';

/** How a monster decides: it tries a fixed list of actions in order. */
export type BossTree = (context: AiContext, config: AiBehaviorConfig) => AiAction;

export const strike = (attack: BestAttack | null): AiAction | null =>
  attack && { type: 'ATTACK', targetUnitId: attack.target.id, ability: attack.ability };

export const goTo = (targetPos: Hex | null): AiAction | null => targetPos && { type: 'MOVE', targetPos };

/** Moves beside the hex, or nearer to it, even if the places there are bad. */
export const closeIn = (hex: Hex, context: AiContext): AiAction | null =>
  goTo(findApproachPosition(hex, 1, context, { allowFallbackAdvance: true }));

/** Moves to fighting distance, but only to a good place. */
export const approach = (hex: Hex, range: number, context: AiContext, options?: ApproachOptions): AiAction | null =>
  goTo(findApproachPosition(hex, range, context, options));

export function hunt(context: AiContext, bias?: (target: CombatUnit) => number): AiAction {
  const prey = findBestPursuitTarget(context, bias);
  return (prey && closeIn(prey.combatPos, context)) ?? wait;
}

export const isBacklineTarget = (target: CombatUnit): boolean =>
  isArcher(target) || target.stats.rangedSkill > target.stats.meleeSkill || !getIntactShield(target);

export const againstBackline =
  (bonus: number) =>
  (target: CombatUnit): number =>
    isBacklineTarget(target) ? bonus : 0;

import type { AiBehaviorConfig } from '../../../data/creatures';
import { getIntactShield } from '../../rules/hitChance';
import type { CombatUnit, Hex } from '../../types';
import { type AiAction, type AiContext, wait } from '../context';
import { type ApproachOptions, findApproachPosition } from '../positions';
import { type BestAttack, findBestPursuitTarget, isArcher } from '../targets';

/** A monster's own way: a list of things to try, in order, the same every time. */
export type BossTree = (context: AiContext, config: AiBehaviorConfig) => AiAction;

export const strike = (attack: BestAttack | null): AiAction | null =>
  attack && { type: 'ATTACK', targetUnitId: attack.target.id, ability: attack.ability };

export const goTo = (targetPos: Hex | null): AiAction | null => targetPos && { type: 'MOVE', targetPos };

/** Up to arm's length at any price. */
export const closeIn = (hex: Hex, context: AiContext): AiAction | null =>
  goTo(findApproachPosition(hex, 1, context, { allowFallbackAdvance: true }));

/** To fighting distance, but only where that is a good place to be. */
export const approach = (hex: Hex, range: number, context: AiContext, options?: ApproachOptions): AiAction | null =>
  goTo(findApproachPosition(hex, range, context, options));

export function hunt(context: AiContext, bias?: (target: CombatUnit) => number): AiAction {
  const prey = findBestPursuitTarget(context, bias);
  return (prey && closeIn(prey.combatPos, context)) ?? wait;
}

/** Those who are used to having somebody in front of them. */
export const isBacklineTarget = (target: CombatUnit): boolean =>
  isArcher(target) || target.stats.rangedSkill > target.stats.meleeSkill || !getIntactShield(target);

export const againstBackline =
  (bonus: number) =>
  (target: CombatUnit): number =>
    isBacklineTarget(target) ? bonus : 0;

import { remainingFatigue } from '../engine/units';
import { aiMoveStyle, carryOutMove, planMove } from '../move/move';
import { type Deed, refuse } from './deed';

/** Moves by the rules of the player's units: as far towards the hex as the ground and enemies allow. */
export const moveTo: Deed<'MOVE'> =
  (unit, { targetPos }) =>
  (battle) => {
    const plan = planMove(unit, targetPos, battle.view, { endsOnFreeHex: true });
    if (!plan) return refuse('no executable move path');
    const { apCost, fatigueCost } = plan.cost;
    if (apCost > unit.currentAP) return refuse(`move AP ${unit.currentAP}/${apCost}`);
    if (fatigueCost > remainingFatigue(unit)) return refuse(`move fatigue ${remainingFatigue(unit)}/${fatigueCost}`);
    return { deservesPause: carryOutMove(battle, plan, aiMoveStyle).isPeaceful };
  };

import { canReachAcrossHeight, distanceToBattlefieldEdge, hexDistance } from '../../rules/hex';
import type { Hex } from '../../types';
import { findBest } from '../best';
import type { AiContext } from '../context';
import { reachableHexes } from '../reach';
import { type Behaviour, judge } from './behaviour';

const arm = 2;

/** The enemies within 2 hexes. Those much higher or lower don't count, such as enemies below a wall. */
const findThreats = (hex: Hex, { state, enemies }: AiContext): readonly Hex[] =>
  enemies
    .map(({ combatPos }) => combatPos)
    .filter((threat) => hexDistance(threat, hex) <= arm && canReachAcrossHeight(state, threat, hex));

/** Ranged units go only to such hexes. From any other they would step back at once, and never get to shoot. */
export const isOutOfReach = (hex: Hex, context: AiContext): boolean => findThreats(hex, context).length === 0;

/** Moves away from enemies nearby. In an enemy's zone of control only a unit in distress is likely to do so. */
export const kite: Behaviour = (context) => {
  const { unit, inZoC, hpPercent, moraleIndex } = context;
  const threats = findThreats(unit.combatPos, context);
  if (threats.length === 0 || unit.currentAP < 2) return null;
  const targetPos = findKitePosition(threats, context);
  if (!targetPos) return null;
  const isDesperate = hpPercent < 0.3 || moraleIndex >= 3;
  const score = 70 * (1 + 0.3 * threats.length) * (inZoC ? (isDesperate ? 0.6 : 0.1) : 1) * (hpPercent < 0.3 ? 1.8 : 1);
  return judge(score, { type: 'MOVE', targetPos }, context);
};

function findKitePosition(threats: readonly Hex[], context: AiContext): Hex | null {
  const cornered = (hex: Hex) => Math.max(0, 3 - distanceToBattlefieldEdge(hex, context.state)) * 3;
  const best = findBest(reachableHexes(context).values(), ({ pos, cost }) => {
    const clearance = Math.min(...threats.map((threat) => hexDistance(threat, pos)));
    return 10 * clearance - cornered(pos) - cost;
  });
  return best?.choice.pos ?? null;
}

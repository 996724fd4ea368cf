import { getFleeDestination } from '../../rules/flight';
import { hexDistance } from '../../rules/hex';
import type { AiContext } from '../context';
import { type Behaviour, judge } from './behaviour';

const howHurt = ({ hpPercent }: AiContext): number => {
  if (hpPercent < 0.2) return 4;
  if (hpPercent < 0.35) return 2.5;
  return hpPercent < 0.5 ? 1.5 : 1;
};

/** From wavering to fleeing. */
const howAfraid = ({ moraleIndex }: AiContext): number => (moraleIndex >= 4 ? 3 : moraleIndex === 3 ? 2.5 : 1.5);

/** A wounded or outnumbered unit may flee before its morale forces it to, but never while it is steady. */
export const flee: Behaviour = (context) => {
  const { unit, state, enemies, allies, moraleIndex } = context;
  if (moraleIndex < 2) return null;
  const targetPos = getFleeDestination(unit, state);
  if (!targetPos) return null;
  const outnumbered = enemies.length > allies.length + 1 ? 1 + 0.2 * (enemies.length - allies.length) : 1;
  const isAlone = !allies.some(({ combatPos }) => hexDistance(combatPos, unit.combatPos) <= 3);
  const score = 20 * howHurt(context) * howAfraid(context) * outnumbered * (isAlone ? 1.5 : 1);
  return judge(score, { type: 'FLEE', targetPos }, context);
};

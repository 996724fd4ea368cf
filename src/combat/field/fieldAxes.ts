import type { CombatEnvironment } from '../types';

/**
 * Turns a direction on the map into one on the battlefield, with length 1. The band always starts in the west of the field,
 * whatever side it comes from on the map. Undefined for a direction of length 0.
 */
export function toFieldAxes(
  { approachX, approachY }: Pick<CombatEnvironment, 'approachX' | 'approachY'>,
  dx: number,
  dy: number,
): { readonly x: number; readonly y: number } | undefined {
  const length = Math.hypot(dx, dy);
  if (!(length > 0 && length < Infinity)) return undefined;
  const reach = Math.hypot(approachX, approachY);
  const [ax, ay] = reach > 0 ? [approachX / reach, approachY / reach] : [1, 0];
  return { x: (dx * ax + dy * ay) / length, y: (-dx * ay + dy * ax) / length };
}

/** A road without a direction of its own runs from west to east. */
export const getRelativeRoadDirection = (environment: CombatEnvironment): { readonly x: number; readonly y: number } =>
  toFieldAxes(environment, environment.roadDirectionX ?? 0, environment.roadDirectionY ?? 0) ?? { x: 1, y: 0 };

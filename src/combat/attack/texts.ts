import type { Attack } from './attack';

/** The bonus that the perk `fast_adaptation` gives after misses. */
export const adaptationText = (stacks: number): string => (stacks > 0 ? ` 🎯临机+${stacks}0%` : '');

export const missLine = (
  { attacker, weaponName, ability }: Attack,
  targetName: string,
  details: string,
  deed: string = ability.name,
): string => `${attacker.name}「${weaponName}」${deed} → ${targetName}，未命中！${details}`;

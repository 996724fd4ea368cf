import type { Attack } from './attack';

/** What a fighter who learns from his misses has learned by now. */
export const adaptationText = (stacks: number): string => (stacks > 0 ? ` 🎯临机+${stacks}0%` : '');

export const missLine = (
  { attacker, weaponName, ability }: Attack,
  targetName: string,
  details: string,
  deed: string = ability.name,
): string => `${attacker.name}「${weaponName}」${deed} → ${targetName}，未命中！${details}`;

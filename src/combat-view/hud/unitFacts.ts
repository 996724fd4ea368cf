import type { AiType, CombatUnit } from '../../combat/types';
import { backgroundsById } from '../../data/backgrounds';
import { type Perk, perksById } from '../../data/perks';
import { getShownRosterMark, type RosterMark } from '../../data/rosterMarks';

/** What panels say of a unit in a word. */

/** The player marks only his own. */
export const rosterMarkOf = (unit: CombatUnit): RosterMark | undefined =>
  unit.team === 'PLAYER' ? getShownRosterMark(unit) : undefined;

const enemyRoles: Partial<Record<AiType, string>> = {
  BEAST: '野兽',
  ARMY: '军士',
  ARCHER: '弓手',
  BERSERKER: '狂战',
  TANK: '盾兵',
  SKIRMISHER: '游斗',
  GHOST: '异兽',
};

export function unitRoleLabel({ team, aiType, backgroundId }: CombatUnit): string {
  if (team === 'ENEMY') return (aiType && enemyRoles[aiType]) ?? '贼寇';
  return backgroundsById.get(backgroundId)?.name ?? backgroundId;
}

export const unitPerkList = ({ perks }: Pick<CombatUnit, 'perks'>): Perk[] =>
  [...new Set(perks)].flatMap((id) => perksById.get(id) ?? []);

const share = (value: number, max: number): number => (max > 0 ? Math.min(1, Math.max(0, value / max)) : 0);

/** A bar of a panel: how full it is, and its numbers. */
export interface Gauge {
  readonly value: number;
  readonly max: number;
  readonly share: number;
}

export const gauge = (value = 0, max = 0): Gauge => ({ value, max, share: share(value, max) });

export const healthColor = (health: number): string => (health > 0.5 ? '#22c55e' : health > 0.25 ? '#eab308' : '#dc2626');

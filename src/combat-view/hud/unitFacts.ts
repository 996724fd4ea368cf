import type { AiType, CombatUnit } from '../../combat/types';
import { backgroundsById } from '../../data/backgrounds';
import { type Perk, perksById } from '../../data/perks';
import { getShownRosterMark, type RosterMark } from '../../data/rosterMarks';

/* Short facts about a unit, for several panels. */

/** The name without a post or title before it (城头弓手·乱民), for labels that are too small for both. */
export const ownName = ({ name }: CombatUnit): string => name.slice(name.lastIndexOf('·') + 1);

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

/** How an enemy fights, or the background of one of the player's units. Siege machines have neither. */
export function unitRoleLabel({ team, aiType, backgroundId, isCombatStructure }: CombatUnit): string {
  if (isCombatStructure) return '';
  if (team === 'ENEMY') return (aiType && enemyRoles[aiType]) ?? '贼寇';
  return backgroundsById.get(backgroundId)?.name ?? backgroundId;
}

/** The weapon's name, or 徒手 for empty hands. Gates and rams have no hands. */
export const unitWeaponName = ({ equipment, isCombatStructure }: CombatUnit): string | undefined =>
  equipment.mainHand?.name ?? (isCombatStructure ? undefined : '徒手');

export const unitPerkList = ({ perks }: Pick<CombatUnit, 'perks'>): Perk[] =>
  [...new Set(perks)].flatMap((id) => perksById.get(id) ?? []);

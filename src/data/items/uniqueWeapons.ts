import { remembered } from '../remember';
import { choice, readTable, text } from '../table/schema';
import type { ItemFacts } from './types';

/** What a unique weapon is known for. An active skill is an ability that the weapon grants. */
export interface UniqueWeaponSkill {
  readonly name: string;
  readonly type: 'active' | 'passive';
  readonly description: string;
}

export interface NamedItem extends Partial<Pick<ItemFacts, 'name'>> {
  readonly id?: string;
  readonly templateId?: string;
}

const skillType = choice<UniqueWeaponSkill['type']>(['active', 'passive'], 'passive');

export const uniqueWeaponSkills: ReadonlyMap<string, UniqueWeaponSkill> = new Map(
  readTable('unique_weapon_skills', { weaponId: text(), name: text(), type: skillType, description: text() }, [
    'weaponId',
    'name',
  ]).map(({ weaponId, ...skill }) => [weaponId, skill]),
);

const weaponIdBySkillName = new Map([...uniqueWeaponSkills].map(([id, skill]) => [skill.name, id]));

/** The ids of owned copies hold the weapon's id somewhere inside: "loot-w_unique_moye-…". */
function weaponIdIn(id: string | undefined): string | null {
  if (!id) return null;
  if (uniqueWeaponSkills.has(id)) return id;
  const inside = /w_unique_\w+/i.exec(id)?.[0];
  return inside !== undefined && uniqueWeaponSkills.has(inside) ? inside : null;
}

const weaponIdOf = remembered((item: NamedItem): string | null => {
  const byId = weaponIdIn(item.templateId) ?? weaponIdIn(item.id);
  return byId ?? (item.name === undefined ? null : (weaponIdBySkillName.get(item.name) ?? null));
});

/** The unique weapon an item (or an id) is a copy of. */
export function resolveUniqueWeaponId(item: NamedItem | string | null | undefined): string | null {
  if (!item) return null;
  return typeof item === 'string' ? weaponIdIn(item) : weaponIdOf(item);
}

export function getUniqueWeaponSkill(item: NamedItem | string | null | undefined): UniqueWeaponSkill | null {
  const id = resolveUniqueWeaponId(item);
  return id === null ? null : (uniqueWeaponSkills.get(id) ?? null);
}

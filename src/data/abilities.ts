import { packageFile } from './packageFiles';
import { choice, indexById, number, readTable, text } from './table/schema';

export type AbilityType = 'ATTACK' | 'SKILL' | 'UTILITY';
export type AbilityTarget = 'ENEMY' | 'SELF' | 'ALLY' | 'GROUND';

/** What a unit can do on its turn, before its weapon, perks and gear change the cost and the reach. */
export interface Ability {
  readonly id: string;
  readonly name: string;
  readonly description: string;
  readonly apCost: number;
  readonly fatCost: number;
  /** Nearest and farthest hex; 0 to 0 is the unit itself. */
  readonly range: readonly [number, number];
  readonly icon: string;
  readonly type: AbilityType;
  readonly targetType: AbilityTarget;
}

const rows = readTable('abilities', {
  id: text(),
  name: text(),
  description: text(),
  apCost: number(),
  fatCost: number(),
  rangeMin: number(),
  rangeMax: number(),
  icon: text(),
  type: choice<AbilityType>(['ATTACK', 'SKILL', 'UTILITY'], 'SKILL'),
  targetType: choice<AbilityTarget>(['ENEMY', 'SELF', 'ALLY', 'GROUND'], 'SELF'),
});

export const abilitiesById: ReadonlyMap<string, Ability> = indexById(
  rows.map(({ rangeMin, rangeMax, ...ability }): Ability => ({ ...ability, range: [rangeMin, rangeMax] })),
);

/** Changing gear must stay possible whatever the table holds. */
export const swapWeaponsAbility: Ability = abilitiesById.get('SWAP_WEAPONS') ?? {
  id: 'SWAP_WEAPONS',
  name: '切换',
  description: '切换背包中的武器/盾牌。拥有“利手”专精时每回合首次切换免费。',
  apCost: 4,
  fatCost: 15,
  range: [0, 0],
  icon: packageFile('/assets/icons/combat-abilities/swap-weapons.png'),
  type: 'UTILITY',
  targetType: 'SELF',
};

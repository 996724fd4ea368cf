import { getWeaponClass } from '../../data/items/labels';
import type { ItemInstance } from '../../data/items/types';
import type { CombatUnit } from '../types';
import { type Equipped, resolveUniqueWeaponId } from './equipmentEffects';

type Weapon = ItemInstance | null;

/** This unique crossbow never needs reloading. */
export const isSelfLoading = (weapon: Weapon): boolean => resolveUniqueWeaponId(weapon) === 'w_unique_liannu';

const isCrossbow = (weapon: Weapon): boolean => getWeaponClass(weapon) === 'crossbow';

export const hasCrossbow = ({ equipment }: Equipped): boolean => isCrossbow(equipment.mainHand);

/** Crossbows are loaded when a battle begins, so a missing flag means loaded. */
export const isCrossbowLoaded = ({ crossbowLoaded }: Pick<CombatUnit, 'crossbowLoaded'>): boolean => crossbowLoaded !== false;

export const crossbowLoadedAfterShot = (weapon: Weapon, loaded: boolean): boolean =>
  isCrossbow(weapon) ? isSelfLoading(weapon) : loaded;

export const crossbowLoadedAfterSwap = (weapon: Weapon, loaded: boolean): boolean => isSelfLoading(weapon) || loaded;

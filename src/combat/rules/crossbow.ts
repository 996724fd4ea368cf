import { getWeaponClass } from '../../data/items/labels';
import type { ItemInstance } from '../../data/items/types';
import type { CombatUnit } from '../types';
import { type Equipped, resolveUniqueWeaponId } from './equipmentEffects';

type Weapon = ItemInstance | null;

/** The one crossbow that spans itself. */
export const isSelfLoading = (weapon: Weapon): boolean => resolveUniqueWeaponId(weapon) === 'w_unique_liannu';

const isCrossbow = (weapon: Weapon): boolean => getWeaponClass(weapon) === 'crossbow';

export const hasCrossbow = ({ equipment }: Equipped): boolean => isCrossbow(equipment.mainHand);

/** Everybody comes to battle with a bolt on the string. */
export const isCrossbowLoaded = ({ crossbowLoaded }: Pick<CombatUnit, 'crossbowLoaded'>): boolean => crossbowLoaded !== false;

export const crossbowLoadedAfterShot = (weapon: Weapon, loaded: boolean): boolean =>
  isCrossbow(weapon) ? isSelfLoading(weapon) : loaded;

export const crossbowLoadedAfterSwap = (weapon: Weapon, loaded: boolean): boolean => isSelfLoading(weapon) || loaded;

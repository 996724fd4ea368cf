import './orders.css';
import type { CombatUnit } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import { ItemIcon } from '../../ui/items/ItemIcon';
import { itemIconPose } from '../../ui/items/itemPictures';
import { swapItem } from './abilityBar';
import { HudIcon } from './HudIcon';

interface Props {
  readonly unit: CombatUnit;
  readonly ability: Ability;
}

/** The round picture of an ability. For a weapon swap it is the item that would be taken in hand. */
export function AbilityPicture({ unit, ability }: Props) {
  const item = swapItem(unit, ability);
  return (
    <span className="medal" data-swap={item !== null} data-lies-across={item !== null && itemIconPose(item).turn !== 0}>
      {item ? <ItemIcon item={item} /> : <HudIcon icon={iconOrDefault(ability)} />}
    </span>
  );
}

export const iconOrDefault = ({ icon }: Pick<Ability, 'icon'>): string => icon || '✦';

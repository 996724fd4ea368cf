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

/** Its medal; what a swap would take in hand shows itself. */
export function AbilityPicture({ unit, ability }: Props) {
  const item = swapItem(unit, ability);
  return (
    <span className="medal" data-swap={item !== null} data-lies-across={item !== null && itemIconPose(item).turn !== 0}>
      {item ? <ItemIcon item={item} /> : <HudIcon icon={iconOrDefault(ability)} />}
    </span>
  );
}

export const iconOrDefault = ({ icon }: Pick<Ability, 'icon'>): string => icon || '✦';

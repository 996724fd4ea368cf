import { getUniqueItemEffect } from '../../combat/rules/equipmentEffects';
import type { ItemInstance } from '../../data/items/types';

/** The special effect of a unique item; nothing for all others. */
export function UniqueEffect({ item }: { readonly item: ItemInstance }) {
  const effect = item.rarity === 'UNIQUE' ? getUniqueItemEffect(item) : null;
  return (
    effect && (
      <p className="effect">
        <b className="bad">【{effect.name}】</b>
        {effect.description}
      </p>
    )
  );
}

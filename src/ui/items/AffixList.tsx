/*
 * Shows the affixes of an item as a list, with the main affix first and marked. The list hands its
 * compact setting down to the lines, and each line looks up its own name and has its value
 * formatted by the combat rules.
 */
import './items.css';
import { formatAffixValue } from '../../combat/rules/equipmentEffects';
import { affixesById } from '../../data/items/affixes';
import type { ItemAffix } from '../../data/items/types';

interface LineProps {
  readonly affix: ItemAffix;
  readonly 主词条?: boolean;
  readonly compact?: boolean;
}

/**
 * The name in the table wins over the one stored in the item; the stored name is for ids that the
 * table lacks.
 */
export function AffixLine({ affix, 主词条: isMain = false, compact = false }: LineProps) {
  return (
    <li className="affix" data-main={isMain} data-compact={compact}>
      <span>
        {isMain && '主词条·'}
        {affixesById.get(affix.id)?.name ?? affix.name}
      </span>
      <b className="num">{formatAffixValue(affix)}</b>
    </li>
  );
}

interface ListProps {
  readonly mainAffix?: ItemAffix | null;
  readonly affixes?: readonly ItemAffix[];
  readonly compact?: boolean;
}

export function AffixList({ mainAffix, affixes = [], compact = false }: ListProps) {
  // Without this an item with no affixes would leave an empty list element in the card.
  if (!mainAffix && affixes.length === 0) return null;
  return (
    <ul className="affixes">
      {mainAffix && <AffixLine affix={mainAffix} 主词条 compact={compact} />}
      {affixes.map((affix, index) => (
        <AffixLine key={`${affix.id} ${index}`} affix={affix} compact={compact} />
      ))}
    </ul>
  );
}

/*
 * Guides the player from picking an item in the stash to equipping it. The picked id lives in the
 * shared camp state and is looked up in the inventory on each change, while the layout decides
 * which way the text points.
 */
import { naturalSlotOf } from '../../../camp/equip';
import { itemDisplayName } from '../../../data/items/labels';
import { useGame } from '../../../game/useGame';
import { useCampLayout } from '../campLayout';
import { show, useCamp } from '../campState';
import { putOnWhereItFits } from '../gearDeeds';

/** Names the picked item and tells how to equip it, if anybody can wear it. */
export function HeldItem() {
  const heldItemId = useCamp((camp) => camp.heldItemId);
  const isSheetOpen = useCamp((camp) => camp.isSheetOpen);
  const slots = useCampLayout().form === 'stacked' ? '上方装备槽' : '左侧装备槽';
  const item = useGame(({ party }) => party.inventory.find(({ id }) => id === heldItemId));
  // An id whose item has left the inventory, or an item without a natural slot, shows nothing,
  // even though the id may still be set.
  if (!item || !naturalSlotOf(item)) return null;
  return (
    <p className="held" role="status">
      <span>
        已选中「{itemDisplayName(item)}」— {isSheetOpen ? `点击${slots}进行装备` : '展开信息后可点击装备槽'}
      </span>
      {!isSheetOpen && (
        <button type="button" className="btn" onClick={() => show({ isSheetOpen: true })}>
          展开信息
        </button>
      )}
      <button type="button" className="btn main" onClick={() => putOnWhereItFits(item)}>
        装备
      </button>
    </p>
  );
}

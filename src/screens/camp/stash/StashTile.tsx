/*
 * Draws one stash entry as a tile and turns presses and drags on it into deeds. Items from the
 * inventory can be picked, equipped, dragged or queued for repair, while gems only open their
 * details. The repair mode in the shared camp state switches what a press means: outside it the
 * item is picked and a second tap equips it, inside it the item joins or leaves the repair queue.
 * `repairStateOf` words the same distinction for the player.
 */
import type { StashEntry } from '../../../camp/stash';
import { toggleRepairQueue } from '../../../camp/rosterManagement';
import { itemDisplayName } from '../../../data/items/labels';
import { isDamaged, isRepairable } from '../../../data/items/repairs';
import type { ItemInstance } from '../../../data/items/types';
import { SocketDots, Wear } from '../../../ui/items/EquipmentSlotButton';
import { GemMaterialIcon, ItemIcon } from '../../../ui/items/ItemIcon';
import { onSecondTap } from '../../../ui/secondTap';
import { useCampLayout } from '../campLayout';
import { attempt, camp, show, useCamp } from '../campState';
import { lift, useIsCarried } from '../dragging';
import { packInBag, putOn, putOnWhereItFits } from '../gearDeeds';
import type { EquipmentSlot } from '../../../data/items/types';
import { showToast } from '../../../game/toast';
import { useGame } from '../../../game/useGame';

interface Props {
  readonly entry: StashEntry;
}

/**
 * Whatever doesn't come from `INVENTORY` is treated as a gem or gem material.
 */
export const StashTile = ({ entry }: Props) =>
  entry.source === 'INVENTORY' ? <ItemTile entry={entry} /> : <GemTile entry={entry} />;

/** The name at a tile's lower edge. The number stands in a corner, so that a long name can't push it out. */
const Foot = ({ entry: { item, quantity } }: Props) => (
  <>
    <span className="foot">
      <SocketDots item={item} />
      <span className="title name">{quantity > 1 ? item.name : itemDisplayName(item)}</span>
    </span>
    {quantity > 1 && <b className="count">x{quantity}</b>}
  </>
);

/** Gems and gem materials can only be looked at here, not picked. */
function GemTile({ entry }: Props) {
  const { item, gem } = entry;
  const isShown = useCamp(({ detail }) => detail?.id === item.id);
  // The detail carries the item itself as `standIn`, where an inventory item passes its id alone.
  // Opening it also drops the picked item and slot.
  return (
    <button
      type="button"
      className="slot"
      data-rarity={item.rarity ?? 'COMMON'}
      aria-current={isShown}
      title={gem ? item.description : '宝石材料，不占仓位'}
      onClick={() => show({ heldItemId: null, slot: null, detail: { id: item.id, standIn: item } })}
    >
      <GemMaterialIcon gemId={gem?.gemId} materialId={gem ? undefined : item.id} className="stone" />
      <Foot entry={entry} />
    </button>
  );
}

/**
 * All fields are optional: an empty object means an ordinary tile with no tag, hint or dimming.
 */
interface RepairState {
  readonly tag?: string;
  readonly hint?: string;
  readonly isIdle?: boolean;
}

/** Whether an item waits for its repair, which is always marked, or could be chosen for it, while `isRepairing`. */
function repairStateOf(item: ItemInstance, isQueued: boolean, isRepairing: boolean): RepairState {
  // Must come first, so that a queued item keeps its tag outside the repair mode. Only the hint
  // about cancelling depends on the mode, since a press cancels nothing outside it.
  if (isQueued) return { tag: '修理中', hint: isRepairing ? '已加入修理队列，点击取消' : undefined };
  if (!isRepairing) return {};
  if (isDamaged(item)) return { tag: '可修', hint: '点击加入修理队列' };
  // What is left can't be queued now: the item is either whole or beyond repair, and the hint
  // tells which.
  return { isIdle: true, hint: isRepairable(item) ? '未受损，无需修理' : '此物品不能修理' };
}

/**
 * Reads the state at the moment of the press through `camp()`, not from a render. The details open
 * in both modes.
 */
function press(item: ItemInstance): void {
  const { isRepairing, heldItemId } = camp();
  const detail = { id: item.id };
  // Pressing the picked item again puts it back. A chosen slot is cleared either way.
  if (!isRepairing) return show({ heldItemId: item.id === heldItemId ? null : item.id, slot: null, detail });
  show({ heldItemId: null, slot: null, detail });
  // The same call adds and removes, so a second press takes the item out of the queue.
  attempt((party) => toggleRepairQueue(party, item));
}

function drop(itemId: string, place: string | null): void {
  // A place is a kind and a name parted by a space: `bag 2` leads to `packInBag(2, itemId)`. A
  // drop outside any place comes as `null`, matches neither kind and does nothing.
  const [kind, name = ''] = place?.split(' ') ?? [];
  if (kind === 'slot') void putOn(name as EquipmentSlot, itemId);
  if (kind === 'bag') packInBag(Number(name), itemId);
}

function ItemTile({ entry }: Props) {
  const { item } = entry;
  const { isTouch } = useCampLayout();
  const isHeld = useCamp((camp) => camp.heldItemId === item.id);
  const isRepairing = useCamp((camp) => camp.isRepairing);
  // An id in the queue counts only while its item is damaged, so a mended item loses the tag even
  // if its id is still listed. A missing list counts as empty.
  const isQueued = useGame(({ party }) => party.inventoryRepairQueueItemIds?.includes(item.id) === true && isDamaged(item));
  const isCarried = useIsCarried(item.id);
  const { tag, hint, isIdle } = repairStateOf(item, isQueued, isRepairing);
  const load = { kind: 'ITEM', id: item.id, name: itemDisplayName(item) } as const;
  // `aria-pressed` follows the mode: queued while repairing, picked otherwise. The hover handlers
  // are left off for touch, where a finger doesn't hover.
  return (
    <button
      type="button"
      className="slot"
      data-rarity={item.rarity ?? 'COMMON'}
      data-idle={isIdle}
      data-carried={isCarried}
      aria-pressed={isRepairing ? isQueued : isHeld}
      title={hint}
      data-testid={`stash-${item.id}`}
      onClick={(event) => {
        // In the repair mode two quick taps must only toggle the queue, not equip. Elsewhere
        // `press` still runs on the second tap too.
        if (!isRepairing) onSecondTap(event, () => putOnWhereItFits(item));
        press(item);
        // fingers never see the tooltip
        if (isTouch && isIdle && hint) showToast(hint);
      }}
      onPointerDown={(event) => {
        // Dragging is off while repairing, so a press there can only toggle the queue.
        if (!isRepairing) lift(event, { load, inList: true, onDrop: (place) => drop(item.id, place) });
      }}
      onPointerEnter={isTouch ? undefined : () => show({ hovered: item })}
      onPointerLeave={isTouch ? undefined : () => show({ hovered: null })}
    >
      <ItemIcon item={item} />
      <Wear item={item} />
      {tag && <span className="tag">{tag}</span>}
      <Foot entry={entry} />
    </button>
  );
}

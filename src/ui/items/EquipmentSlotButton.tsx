/*
 * Draws a gear slot as a button that can be clicked, hovered and dropped on, together with the
 * small marks for wear and sockets. One state is chosen for styling, in the order locked, target,
 * selected, filled, empty, so a locked slot looks locked even if it is also a target. Locking also
 * wins over the content: the slot then shows the note about the two-handed weapon and not an item.
 */
import './items.css';
import type { DragEvent } from 'react';
import { isSocketableItem } from '../../crafting/gems';
import { itemDisplayName } from '../../data/items/labels';
import type { ItemInstance } from '../../data/items/types';
import { clamp } from '../../data/numbers';
import { rem } from '../rem';
import { ItemIcon } from './ItemIcon';

interface Props {
  readonly label: string;
  readonly item?: ItemInstance | null;
  /**
   * Gets the item when the pointer enters a filled slot, and null whenever it leaves, so that the
   * caller can clear what it showed.
   */
  readonly onHover?: (item: ItemInstance | null) => void;
  readonly onClick?: () => void;
  readonly onDrop?: (event: DragEvent) => void;
  /** The item that is being dragged or chosen fits here. */
  readonly isTarget?: boolean;
  readonly isSelected?: boolean;
  /** Taken up by the two-handed weapon in the other hand. */
  readonly locked?: boolean;
  readonly dense?: boolean;
  readonly compactFontScale?: number;
  readonly showSlotLabel?: boolean;
  readonly testId?: string;
}

/** A slot for gear, worn or in the bag. */
export function EquipmentSlotButton(props: Props) {
  const { label, item, onHover, onClick, onDrop, isTarget = false, isSelected = false, locked = false, testId } = props;
  const { dense = false, compactFontScale = 1, showSlotLabel = false } = props;
  // A slot without a click handler is disabled and reports no pressed state, just like a locked
  // one.
  const isInteractive = !locked && onClick !== undefined;
  // Browsers refuse a drop unless the dragover event is cancelled, so both drag handlers hang on
  // this one condition.
  const takesDrops = !locked && onDrop !== undefined;
  // The font scale counts in dense layouts alone, and never brings the width below 55: a scale of
  // 0.7 gives 49 and so 55, a scale of 1 gives 70.
  const maxWidth = dense ? Math.max(55, Math.round(70 * compactFontScale)) : 106;
  return (
    <button
      type="button"
      className="gear-slot"
      disabled={!isInteractive}
      aria-pressed={isInteractive ? isSelected : undefined}
      aria-label={`${label}：${item ? itemDisplayName(item) : locked ? '双手武器占用' : '空'}`}
      data-state={locked ? 'locked' : isTarget ? 'target' : isSelected ? 'selected' : item ? 'filled' : 'empty'}
      data-rarity={item?.rarity}
      data-dense={dense}
      data-testid={testId}
      style={{ maxWidth: rem(maxWidth) }}
      onClick={isInteractive ? onClick : undefined}
      onPointerEnter={() => item && onHover?.(item)}
      onPointerLeave={() => onHover?.(null)}
      onDragOver={takesDrops ? (event) => event.preventDefault() : undefined}
      onDrop={takesDrops ? onDrop : undefined}
    >
      {locked ? (
        <span className="empty">双手武器</span>
      ) : item ? (
        <Gear item={item} label={showSlotLabel ? label : undefined} />
      ) : (
        <span className="empty">— {label} —</span>
      )}
    </button>
  );
}

const Gear = ({ item, label }: { readonly item: ItemInstance; readonly label?: string }) => (
  <>
    <ItemIcon item={item} iconScaleMultiplier={1.3} />
    <Wear item={item} />
    {label && <small className="place">{label}</small>}
    <span className="foot">
      <SocketDots item={item} />
      <span className="title name">{itemDisplayName(item)}</span>
    </span>
  </>
);

/** How much durability is left; nothing for items without any. */
export function Wear({ item: { durability, maxDurability } }: { readonly item: ItemInstance }) {
  // Written as a negation so that a missing maximum is caught too: `undefined > 1` is false, but
  // so is `undefined <= 1`.
  if (!(maxDurability > 1) || durability === undefined) return null;
  // Rounded before it is graded, so the colour agrees with the number shown: 303 of 500 is 60.6,
  // shown as 61% and graded good.
  const percent = clamp(Math.round((durability / maxDurability) * 100), 0, 100);
  return (
    <small className="wear" data-wear={percent > 60 ? 'good' : percent > 30 ? 'worn' : 'bad'}>
      {percent}%
    </small>
  );
}

/** One dot for each socket, filled where a gem sits. */
export function SocketDots({ item }: { readonly item: ItemInstance }) {
  const count = isSocketableItem(item) ? (item.socketCount ?? 0) : 0;
  if (count <= 0) return null;
  // Gems are found by the index of their socket. The list may have gaps or be shorter than the
  // count; such sockets get an unfilled dot.
  const gems = item.socketedGems ?? [];
  return (
    <span className="sockets" role="img" aria-label={`宝石槽 ${gems.filter(Boolean).length}/${count}`}>
      {Array.from({ length: count }, (_, index) => (
        <i key={index} data-filled={Boolean(gems[index])} />
      ))}
    </span>
  );
}

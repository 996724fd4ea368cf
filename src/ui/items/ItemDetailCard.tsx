/*
 * Builds the full card of an item: title and grade, a line of facts, story, unique effect,
 * numbers, affixes and gem sockets, then the caller's actions and a hint. What can be done with
 * the card depends on the handlers it is given: without them there is no lock button and the
 * sockets are disabled. The card keeps no state of its own; locks and gems are read from the item
 * at every render, so a change shows once the caller passes the changed item.
 */
import './items.css';
import type { ReactNode } from 'react';
import { naturalSlotOf } from '../../camp/equip';
import { formatGemEffectValue, gemCapLabel, gemDisplayName, gemsById, isSocketableItem } from '../../crafting/gems';
import {
  getWeaponClassLabel,
  getWeaponTags,
  itemDisplayName,
  itemTypeLabel,
  rarityName,
  weaponClassLabel,
} from '../../data/items/labels';
import { isEquipmentItem, isItemLocked } from '../../data/items/locks';
import { itemRarity } from '../../data/items/rarity';
import type { GemInstance, ItemInstance } from '../../data/items/types';
import { isCaptiveItem } from '../../people/captives';
import { itemTotalValue } from '../../people/inventory';
import { AffixList } from './AffixList';
import { GemMaterialIcon } from './ItemIcon';
import { itemNumbers } from './itemNumbers';
import { UniqueEffect } from './UniqueEffect';

interface Props {
  readonly item?: ItemInstance | null;
  readonly dense?: boolean;
  readonly compactFontScale?: number;
  /**
   * The lock button appears if this is given and the item is equipment.
   */
  readonly onToggleLock?: (item: ItemInstance) => void;
  /** Stands under the details. */
  readonly actionSlot?: ReactNode;
  /** What a tap does here; false for no such line. */
  readonly interactionHint?: string | false;
  /**
   * `socketIndex` counts from 0, though the labels on the card count from 1.
   */
  readonly onGemSocketClick?: (item: ItemInstance, socketIndex: number) => void;
  /** Weapons are described as in market and loot lists: by a finer class, and with tags. */
  readonly isWare?: boolean;
  readonly testId?: string;
}

/** All details of an item. */
export function ItemDetailCard({ item, dense = false, compactFontScale = 1, testId, ...props }: Props) {
  // Has to come before the props are unpacked, because the default hint is worked out from the
  // item.
  if (!item) return null;
  // The default steps in for undefined alone. A caller's false is kept and hides the line, and
  // `hintFor` may itself answer false.
  const { onToggleLock, actionSlot, interactionHint = hintFor(item), onGemSocketClick, isWare } = props;
  return (
    <article
      className="item-detail"
      data-rarity={itemRarity(item)}
      data-dense={dense}
      data-testid={testId}
      style={dense ? { fontSize: `clamp(0.75rem, ${1.6 * compactFontScale}vw, 0.875rem)` } : undefined}
    >
      <header>
        <b className="name">{itemDisplayName(item)}</b>
        {onToggleLock && isEquipmentItem(item) && <LockButton item={item} onToggle={onToggleLock} />}
        <span className="grade end">{rarityName(item.rarity)}</span>
      </header>
      <p className="meta">{metaOf(item, isWare).join('·')}</p>
      {item.description && <p className="story">「{item.description}」</p>}
      <UniqueEffect item={item} />
      <ul className="numbers">
        {itemNumbers(item).map(({ label, value, tone }) => (
          <li key={label}>
            {label}
            <b data-tone={tone}>{value}</b>
          </li>
        ))}
      </ul>
      <AffixList mainAffix={item.mainAffix} affixes={item.affixes} compact={dense} />
      <GemSockets item={item} onClick={onGemSocketClick} />
      {actionSlot}
      {interactionHint !== false && <p className="use">{interactionHint}</p>}
    </article>
  );
}

/**
 * Captives are asked about first, as their hint is about recruiting and releasing, not about
 * wearing.
 */
function hintFor(item: ItemInstance): string | false {
  if (isCaptiveItem(item)) return '收编后会立即随行；释放不会获得奖励。';
  // Gives false for an item that belongs in no slot, and the card then leaves the hint out.
  return naturalSlotOf(item) !== undefined && '点一次装备看详情，再点同一槽位可穿卸';
}

/**
 * The parts of the line under the title, which the card joins with dots. A part that doesn't apply
 * is left out entirely, so no dots stand side by side.
 */
function metaOf(item: ItemInstance, isWare = false): string[] {
  // gems are shown as items whose `value` is the strength of their effect, not a price
  if (gemsById.has(item.templateId ?? '')) return ['宝石'];
  // Stays undefined for anything but a weapon, which drops the class from the line below.
  const weaponClass = item.type !== 'WEAPON' ? undefined : isWare ? getWeaponClassLabel(item) : weaponClassLabel(item);
  // The value is that of the whole stack. A weight of 0 is still listed, since just a missing one
  // is skipped.
  return [
    itemTypeLabel(item.type),
    ...(weaponClass ? [`类别 ${weaponClass}`] : []),
    ...(isWare ? getWeaponTags(item) : []),
    `价值 ${itemTotalValue(item)}`,
    ...(item.weight === undefined ? [] : [`负重 ${item.weight}`]),
  ];
}

function LockButton({ item, onToggle }: { readonly item: ItemInstance; readonly onToggle: (item: ItemInstance) => void }) {
  // Asked of the shared lock rule and not of a single field, because an unfinished reforging locks
  // an item as well.
  const locked = isItemLocked(item);
  return (
    <button
      type="button"
      className="lock"
      aria-pressed={locked}
      aria-label={locked ? '解除装备锁定' : '锁定装备'}
      title={locked ? '已锁定，点击解锁' : '点击锁定，防止出售和分解'}
      onClick={(event) => {
        // The card may stand inside something clickable. Without this, a click on the lock would
        // also count as a click on that.
        event.stopPropagation();
        onToggle(item);
      }}
    >
      <i className="i i-lock" />
      {locked ? '已锁' : '锁'}
    </button>
  );
}

interface SocketsProps {
  readonly item: ItemInstance;
  readonly onClick?: (item: ItemInstance, socketIndex: number) => void;
}

/**
 * Draws a button for each socket, filled or not. With a handler filled sockets can be pressed too,
 * but just the empty ones carry the invitation to set a gem.
 */
function GemSockets({ item, onClick }: SocketsProps) {
  const { socketCount = 0, socketedGems = [] } = item;
  // Both conditions are needed: a socket count on an item of a kind that takes no gems is ignored,
  // and so is a count of 0.
  if (!isSocketableItem(item) || socketCount <= 0) return null;
  return (
    <section className="gem-sockets well">
      <header>
        宝石槽
        <b className="num end">
          {socketedGems.filter(Boolean).length}/{socketCount}
        </b>
      </header>
      {Array.from({ length: socketCount }, (_, index) => {
        // May be null or lie beyond the end of the list; either way the socket is shown as empty.
        const gem = socketedGems[index];
        return (
          <button
            key={index}
            type="button"
            disabled={!onClick}
            aria-label={`镶嵌槽位 ${index + 1}`}
            title={gem ? `累计生效上限 ${gemCapLabel(gem.gemId)}` : undefined}
            onClick={() => onClick?.(item, index)}
          >
            {gem ? <SocketedGem gem={gem} /> : <span className="label">槽位 {index + 1} · 空</span>}
            {!gem && onClick && <span className="end">点击镶嵌</span>}
          </button>
        );
      })}
    </section>
  );
}

/**
 * The strength comes from this very gem, the words of the effect from the table of gems. For an id
 * that the table lacks the words are simply left out.
 */
const SocketedGem = ({ gem }: { readonly gem: GemInstance }) => (
  <>
    <GemMaterialIcon gemId={gem.gemId} />
    <b className="gem-name">{gemDisplayName(gem)}</b>
    <span className="gain">
      {gemsById.get(gem.gemId)?.description} {formatGemEffectValue(gem.gemId, gem.value)}
    </span>
  </>
);

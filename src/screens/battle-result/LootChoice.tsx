/*
 * Lets the player pick loot from a grid while a counter shows how full the stash is. The selection
 * comes from outside as `choice`, and cells address it by index; the only state here is the item
 * being looked at. A mouse moving over a cell or a tap on it reports that item for the detail
 * card, and the click that follows a press toggles the item.
 */
import { useState, type CSSProperties, type PointerEvent } from 'react';
import type { BattleResult } from '../../combat/result/types';
import { itemDisplayName } from '../../data/items/labels';
import type { ItemInstance, Rarity } from '../../data/items/types';
import { clamp } from '../../data/numbers';
import { ItemDetailCard } from '../../ui/items/ItemDetailCard';
import { ItemIcon } from '../../ui/items/ItemIcon';
import { itemIconScale } from '../../ui/items/itemPictures';
import { GemMaterials, Spoils } from './Spoils';
import type { LootSelection } from './useLootChoice';

interface Props {
  readonly loot: readonly ItemInstance[];
  readonly choice: LootSelection;
  readonly result: BattleResult;
  readonly onFinish: () => void;
}

/** The item whose details are shown: beside the mouse, or below the grid after a tap. */
interface Looked {
  readonly item: ItemInstance;
  /**
   * Position of the mouse in the window. Without it the card doesn't float.
   */
  readonly at?: { readonly x: number; readonly y: number };
}

export function LootChoice({ loot, choice, result, onFinish }: Props) {
  // When the pointer leaves the grid, details are cleared only if they have a position. Lifting a
  // finger also fires a leave event right after the tap, which would otherwise close the card just
  // opened.
  const [looked, setLooked] = useState<Looked | null>(null);
  const { used, capacity } = choice;
  // Can be exceeded as well as reached, hence not an equality. It only marks the counter; whether
  // an item can be taken is asked for each cell through `hasRoomFor`.
  const isFull = used >= capacity;
  // The floating card is placed by `besidePointer`. In a window 800 high, a mouse at x 100 and y
  // 600 gives left 116 and top 590, and the shift by its own height puts the card above that line.
  // At y 200 the card starts at 190 and extends downwards. Near the right edge, `min` holds it
  // 21rem from that side.
  return (
    <div className="loot">
      <header className="panel bar">
        <h1>缴获战利品</h1>
        <p className={isFull ? 'bad' : ''}>
          背包容量{' '}
          <b className="num">
            {used}/{capacity}
          </b>
          {isFull && <b className="full"> 背包已满</b>}
        </p>
        <Spoils result={result} />
        <span className="end keys">
          <button type="button" className="btn" onClick={choice.takeAll}>
            全部拾取
          </button>
          <button type="button" className="btn" onClick={choice.leaveAll}>
            全部丢弃
          </button>
        </span>
      </header>
      <GemMaterials counts={result.gemMaterialRewards} />
      <ul
        className="well scroll grid"
        data-few={loot.length <= fewThings}
        onPointerLeave={() => setLooked((now) => (now?.at ? null : now))}
      >
        {loot.map((item, index) => (
          <li key={item.id}>
            <LootCell
              item={item}
              isChosen={choice.isChosen(index)}
              isOpen={choice.isChosen(index) || choice.hasRoomFor(index)}
              onLook={setLooked}
              onToggle={() => choice.toggle(index)}
            />
          </li>
        ))}
      </ul>
      {looked && (
        <aside className="looked" data-floats={looked.at !== undefined} style={looked.at && besidePointer(looked.at)}>
          <ItemDetailCard item={looked.item} dense isWare interactionHint={false} />
        </aside>
      )}
      <button type="button" className="btn main finish" onClick={onFinish}>
        完 成
      </button>
    </div>
  );
}

/** Up to so many items are shown at double size. */
const fewThings = 8;

/** To the right of the pointer, and below it in the upper half of the screen, above it in the lower. */
const besidePointer = ({ x, y }: { readonly x: number; readonly y: number }): CSSProperties => ({
  left: `min(${x + 16}px, 100vw - 21rem)`,
  top: y - 10,
  transform: y > window.innerHeight / 2 ? 'translateY(-100%)' : undefined,
});

interface CellProps {
  readonly item: ItemInstance;
  readonly isChosen: boolean;
  /** Can be taken, or put back. */
  readonly isOpen: boolean;
  readonly onLook: (looked: Looked) => void;
  readonly onToggle: () => void;
}

function LootCell({ item, isChosen, isOpen, onLook, onToggle }: CellProps) {
  // Touch moves are ignored, so that dragging a finger to scroll doesn't open details on the way.
  const lookByMouse = ({ pointerType, clientX: x, clientY: y }: PointerEvent) => {
    if (pointerType === 'mouse') onLook({ item, at: { x, y } });
  };
  // A pen counts as touch here. The tap also causes a click, so it shows the details and toggles
  // the item at once.
  const lookByTouch = ({ pointerType }: PointerEvent) => {
    if (pointerType !== 'mouse') onLook({ item });
  };
  // Marked with `aria-disabled` instead of `disabled`, so that a cell without room still reacts to
  // the pointer and shows its details. A click on it does nothing, because `toggle` checks the
  // room itself.
  return (
    <button
      type="button"
      className="slot"
      data-rarity={lootTier(item)}
      aria-pressed={isChosen}
      aria-disabled={!isOpen}
      aria-label={itemDisplayName(item)}
      onPointerMove={lookByMouse}
      onPointerUp={lookByTouch}
      onClick={onToggle}
    >
      <ItemIcon item={item} iconScaleMultiplier={lootIconScale(item)} />
      {item.maxDurability > 1 && <Condition item={item} />}
      {(item.socketCount ?? 0) > 0 && <span className="sockets">◇ {item.socketCount}</span>}
      <span className="name">{itemDisplayName(item)}</span>
      {isChosen && <i className="i i-check" />}
    </button>
  );
}

/** Undoes the usual enlargement of gear, which would be cut off in these small cells. */
const lootIconScale = (item: ItemInstance): number => Math.min(1, 1 / Math.max(0.1, itemIconScale(item)));

function Condition({ item: { durability, maxDurability } }: { readonly item: ItemInstance }) {
  // Used only for items with a maximum above 1, so there is no division by zero. The limits belong
  // to the lower class: 60 percent is already a warning and 30 percent already bad.
  const percent = clamp(Math.round((durability / maxDurability) * 100), 0, 100);
  return <small className={`condition ${percent > 60 ? 'good' : percent > 30 ? 'warn' : 'bad'}`}>{percent}%</small>;
}

/**
 * Must stay in descending order, because the first tier whose value is reached wins. A value of
 * 1499 gives RARE, exactly 200 gives UNCOMMON, and less than that falls back to COMMON.
 */
const priceTiers: readonly (readonly [value: number, tier: Rarity])[] = [
  [1500, 'LEGENDARY'],
  [600, 'RARE'],
  [200, 'UNCOMMON'],
];

/** Rare items have the colour of their rarity, all others one by their value. */
function lootTier({ rarity, value }: ItemInstance): Rarity {
  // The two lowest rarities are passed over in favour of the value: a common item worth 700 is
  // shown as RARE, an uncommon one worth 50 as COMMON.
  if (rarity && rarity !== 'COMMON' && rarity !== 'UNCOMMON') return rarity;
  return priceTiers.find(([least]) => value >= least)?.[1] ?? 'COMMON';
}

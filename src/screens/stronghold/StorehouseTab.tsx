/*
 * Moves supplies and items between the band and the active stronghold's storehouse. Supplies have
 * a card for each kind and go in fixed steps; items have two lists, the band's and the
 * storehouse's, which share `Goods` and differ in the transfer that a click starts. The transfers
 * run inside `perform` on the game it passes in, together with a text that names what was moved.
 * The hooks then supply the new amounts to the cards and lists.
 */
import type { ItemInstance } from '../../data/items/types';
import { countInventorySlots, getInventoryCapacity } from '../../people/inventory';
import { ItemIcon } from '../../ui/items/ItemIcon';
import { ResourceAmount, ResourceIcon } from '../../ui/ResourceIcon';
import { WholeWords } from '../../ui/WholeWords';
import { itemLabelWithCount } from '../../world/stronghold/labels';
import {
  depositStrongholdItem,
  depositStrongholdSupply,
  getSupplyTransferStep,
  storedSupplyKeys,
  strongholdStorageCapacity,
  supplyLabels,
  withdrawStrongholdItem,
  withdrawStrongholdSupply,
  type SupplyName,
} from '../../world/stronghold/storage';
import { perform, useParty, useStronghold } from './strongholdState';

/**
 * The keys name the party's fields and the values name the stronghold's, so one supply name
 * reaches both amounts. `Object.keys` is typed as plain strings, hence the cast. The order of the
 * table is the order of the cards.
 */
const supplies = Object.keys(storedSupplyKeys) as SupplyName[];

export function StorehouseTab() {
  const party = useParty();
  const stronghold = useStronghold();
  const { id, storageInventory } = stronghold;
  // The used slots and the capacity as one text, which the storehouse list takes as it is and the
  // header spaces out: 12/40 becomes 12 / 40.
  const room = `${countInventorySlots(storageInventory)}/${strongholdStorageCapacity(stronghold)}`;
  return (
    <div className="rooms storehouse">
      <section className="panel room">
        <header className="head">
          <h2>据点仓库</h2>
          <span className="label end">仓位 {room.replace('/', ' / ')}</span>
        </header>
        <div className="scroll supplies">
          {supplies.map((supply) => (
            <Supply key={supply} supply={supply} />
          ))}
        </div>
      </section>
      <Goods
        title="战团行囊"
        room={`${countInventorySlots(party.inventory)}/${getInventoryCapacity(party)}`}
        items={party.inventory}
        hint="点击存入据点"
        nothing="行囊中没有可存入物品。"
        onMove={(item) => perform((game) => depositStrongholdItem(game.party, id, item.id), `已存入 ${item.name}`)}
      />
      <Goods
        title="据点存货"
        room={room}
        items={storageInventory}
        hint="点击取回行囊"
        nothing="据点仓库暂无物品。"
        onMove={(item) => perform((game) => withdrawStrongholdItem(game.party, id, item.id), `已取出 ${item.name}`)}
      />
    </div>
  );
}

function Supply({ supply }: { readonly supply: SupplyName }) {
  const party = useParty();
  const stronghold = useStronghold();
  const { id } = stronghold;
  // The same step is displayed, deposited and withdrawn, so the figure at the top of the card
  // holds for both buttons. The band's amount is rounded down for display, 34.7 to 34, while the
  // stored amount is shown as it stands.
  const step = getSupplyTransferStep(supply);
  return (
    <article className="well supply">
      <h3>
        <ResourceAmount id={supply} showLabel>
          {step}
        </ResourceAmount>
        <small className="label">每次转移</small>
      </h3>
      <dl>
        <div>
          <dt className="label">战团</dt>
          <dd>
            <ResourceIcon id={supply} decorative /> {Math.floor(party[supply])}
          </dd>
        </div>
        <div>
          <dt className="label">据点</dt>
          <dd>
            <ResourceIcon id={supply} decorative /> {stronghold[storedSupplyKeys[supply]]}
          </dd>
        </div>
      </dl>
      <button
        type="button"
        className="btn"
        onClick={() => perform((game) => depositStrongholdSupply(game.party, id, supply, step), `已存入${supplyLabels[supply]}`)}
      >
        存入
      </button>
      <button
        type="button"
        className="btn"
        onClick={() => perform((game) => withdrawStrongholdSupply(game.party, id, supply, step), `已取出${supplyLabels[supply]}`)}
      >
        取出
      </button>
    </article>
  );
}

interface GoodsProps {
  readonly title: string;
  /**
   * Text ready for display, since the band's capacity and the stronghold's come from different
   * functions.
   */
  readonly room: string;
  readonly items: readonly ItemInstance[];
  readonly hint: string;
  /**
   * Takes the place of the rows when `items` is empty.
   */
  readonly nothing: string;
  /**
   * Sets the direction of the transfer; the list itself doesn't know whether it deposits or
   * withdraws.
   */
  readonly onMove: (item: ItemInstance) => void;
}

/**
 * Each whole row is the button for its item. Rows are keyed by item id, so ids have to be unique
 * within one list.
 */
const Goods = ({ title, room, items, hint, nothing, onMove }: GoodsProps) => (
  <section className="panel room">
    <header className="head">
      <h2>{title}</h2>
      <span className="label end">{room}</span>
    </header>
    <div className="scroll list goods-list">
      {items.map((item) => (
        <button key={item.id} type="button" className="row" data-rarity={item.rarity} onClick={() => onMove(item)}>
          <span className="slot">
            <ItemIcon item={item} />
          </span>
          <span className="about">
            <span className="name">
              <WholeWords>{itemLabelWithCount(item)}</WholeWords>
            </span>
            <small>{hint}</small>
          </span>
        </button>
      ))}
      {items.length === 0 && <p className="label">{nothing}</p>}
    </div>
  </section>
);

/*
 * Lists the catalogue's items by kind and search word, and grants one to the party at a click. The
 * filtered array is the link between the two components: it stays the same object until the search
 * changes, and `Lines` redraws its rows only for a new array. The capacity text above the list
 * follows the party.
 */
import { useMemo, useState } from 'react';
import type { ItemTemplate } from '../../data/items/types';
import { useGame } from '../../game/useGame';
import { grantCatalogueItem } from '../../gm/partyTools';
import { gmCatalogueItems } from '../../gm/showcase';
import { countInventorySlots, getInventoryCapacity } from '../../people/inventory';
import { Select, TextField } from './fields';
import { changeParty } from './partyDeeds';

/**
 * Apart from 'ALL', which lets everything pass, each id is compared with an item's `type` and must
 * be spelled like it.
 */
const kinds = [
  { id: 'ALL', label: '全部' },
  { id: 'WEAPON', label: '武器' },
  { id: 'ARMOR', label: '护甲' },
  { id: 'HELMET', label: '头盔' },
  { id: 'SHIELD', label: '盾牌' },
  { id: 'CONSUMABLE', label: '消耗品' },
  { id: 'MATERIAL', label: '材料' },
  { id: 'BLUEPRINT', label: '图纸' },
];

export function ItemTab() {
  const [sought, setSought] = useState('');
  const [kind, setKind] = useState('ALL');
  const party = useGame((game) => game.party);
  const word = sought.trim();
  // Without this memo `filter` would return a new array on each change of the party, and the memo
  // in `Lines` would never hold.
  const items = useMemo(
    () =>
      gmCatalogueItems.filter(
        ({ type, name, id }) => (kind === 'ALL' || type === kind) && (name.includes(word) || id.includes(word)),
      ),
    [kind, word],
  );
  return (
    <div className="gm-items">
      <div className="fields">
        <TextField label="按名称或ID搜索" value={sought} onChange={setSought} />
        <Select label="种类" choices={kinds} value={kind} onChange={setKind} />
        <p>
          背包容量: {countInventorySlots(party.inventory)}/{getInventoryCapacity(party)}
        </p>
      </div>
      {items.length === 0 && <p className="label">没有匹配物品</p>}
      <Lines items={items} />
    </div>
  );
}

/** Hundreds of items, so they are rendered again only when the search changes. */
function Lines({ items }: { readonly items: readonly ItemTemplate[] }) {
  // The rows may be kept because they hold no party: the click handler gets it as an argument from
  // `changeParty`. A handler that used a party from outside would go on working with an old one.
  return useMemo(
    () => (
      <ul className="list">
        {items.map((item) => (
          <li key={`${item.type}-${item.id}`} className="row" data-rarity={item.rarity ?? 'COMMON'}>
            <span>
              <b className="name">{item.name}</b>
              <small className="label">
                {item.id} | {item.type} | 价值 {item.value}
              </small>
            </span>
            <button type="button" className="btn end" onClick={() => changeParty((party) => grantCatalogueItem(party, item))}>
              {item.type === 'BLUEPRINT' ? '解锁' : '获取'}
            </button>
          </li>
        ))}
      </ul>
    ),
    [items],
  );
}

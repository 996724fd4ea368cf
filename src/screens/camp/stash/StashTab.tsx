/*
 * Shows the stash with its tools, filters, tiles and repair queue. Entries flow one way: they are
 * listed from the party's inventories, narrowed by the chosen filter and handed to `Tiles`. The
 * filter, the repair mode and the picked item live in the shared camp state, so this tab and its
 * tiles stay in step. Where there is a drawer, the note on the picked item is left out here.
 */
import './stash.css';
import { useMemo } from 'react';
import { listStash, passesStashFilter, sortStash, stashFilterTabs, type StashEntry } from '../../../camp/stash';
import { getRepairQueue } from '../../../data/items/repairs';
import { showToast } from '../../../game/toast';
import { countInventorySlots, getInventoryCapacity } from '../../../people/inventory';
import { getRepairPoints } from '../../../world/sim/upkeep';
import type { Party } from '../../../world/types';
import { showInStrip } from '../../../ui/strips';
import { useHasDrawer } from '../campLayout';
import { attempt, handsFree, show, useCamp, useParty } from '../campState';
import { HeldItem } from './HeldItem';
import { StashTile } from './StashTile';
import { SupplyWagonUpgradeButton } from './SupplyWagonUpgradeButton';

/** Everything that the band carries and nobody wears. */
export function StashTab() {
  const party = useParty();
  const filter = useCamp((camp) => camp.stashFilter);
  const hasDrawer = useHasDrawer();
  const { inventory, gemInventory, gemMaterialCounts } = party;
  // The list depends on these three fields alone, so a change elsewhere in the party, or another
  // filter, doesn't build it again.
  const entries = useMemo(
    () => listStash({ inventory, gemInventory, gemMaterialCounts }),
    [inventory, gemInventory, gemMaterialCounts],
  );
  const shown = entries.filter((entry) => passesStashFilter(entry, filter));
  // An empty stash and a filter without matches get different texts, so the unfiltered list is
  // tested first. Free places are drawn under `ALL` only: under another filter the hidden items
  // would seem to be free room. Changing the filter also empties the hands, so no picked item
  // stays behind out of sight.
  return (
    <div className="stash scroll">
      <StashTools party={party} />
      <div className="chips" role="group" aria-label="筛选">
        {stashFilterTabs.map(({ key, label }) => (
          <button
            key={key}
            type="button"
            className="chip"
            aria-pressed={key === filter}
            ref={key === filter ? showInStrip : undefined}
            onClick={() => show({ ...handsFree, stashFilter: key })}
          >
            {label}
          </button>
        ))}
      </div>
      {entries.length === 0 ? (
        <p className="nothing">
          <b>仓库空空如也</b>
          在市集采购物资，或从战场缴获
        </p>
      ) : shown.length === 0 ? (
        <p className="nothing">
          <b>没有匹配物品</b>
        </p>
      ) : (
        <Tiles entries={shown} free={filter === 'ALL' ? freePlaces(party) : 0} />
      )}
      <RepairQueueNote party={party} />
      {!hasDrawer && <HeldItem />}
    </div>
  );
}

/**
 * With a capacity of 30, 27 used slots leave 3 free places, and 32 used slots give 0 and not -2.
 * Gems don't enter the count, which looks at `inventory` alone.
 */
const freePlaces = (party: Party): number => Math.max(0, getInventoryCapacity(party) - countInventorySlots(party.inventory));

function StashTools({ party }: { readonly party: Party }) {
  const isRepairing = useCamp((camp) => camp.isRepairing);
  // Switching the repair mode drops the picked item and slot, because a press on a tile means
  // something else in each mode. The sorting toast appears only if `attempt` succeeds.
  return (
    <header className="tools">
      <h3>
        仓库{' '}
        <b className="num">
          {countInventorySlots(party.inventory)}/{getInventoryCapacity(party)}
        </b>
      </h3>
      <SupplyWagonUpgradeButton />
      <button
        type="button"
        className="btn"
        aria-pressed={isRepairing}
        onClick={() => show({ isRepairing: !isRepairing, heldItemId: null, slot: null })}
      >
        修理装备
      </button>
      <button type="button" className="btn" onClick={() => attempt(sortStash) && showToast('物资已排列整齐')}>
        一键排列
      </button>
    </header>
  );
}

function Tiles({ entries, free }: { readonly entries: readonly StashEntry[]; readonly free: number }) {
  // Source and id alone might not tell two entries apart, so the index is part of the key. The
  // free places are mere decoration and hidden from screen readers.
  return (
    <ul className="tiles">
      {entries.map((entry) => (
        <li key={`${entry.source} ${entry.item.id} ${entry.index}`}>
          <StashTile entry={entry} />
        </li>
      ))}
      {Array.from({ length: free }, (_, place) => (
        <li key={place} className="slot" aria-hidden="true" />
      ))}
    </ul>
  );
}

function RepairQueueNote({ party }: { readonly party: Party }) {
  const count = getRepairQueue(party).length;
  // The comparison yields `false` for an empty queue, which React doesn't draw; a bare `count &&`
  // would print a 0.
  return (
    count > 0 && (
      <p className="label">
        修理队列中 {count} 件（每件消耗 3 修甲材料，恢复 {getRepairPoints(party)} 耐久）
      </p>
    )
  );
}

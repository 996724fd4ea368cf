/*
 * Breaks equipment down into materials, either one piece at a time or all of one rarity. Both ways
 * run through perform and report to keepResult, so the tab shows a single last result whichever
 * was used. The bulk way asks for confirmation each time, the single way only for UNIQUE items.
 * Lists, quotes and counts are worked out from the party on every render, so they follow the
 * inventory after each salvage.
 */
import { useState } from 'react';
import {
  getSalvageCandidates,
  getSalvageQuote,
  salvageAllOfRarity,
  salvageItem,
  type SalvageResult,
} from '../../../crafting/salvage';
import { socketedGemNames } from '../../../crafting/gems';
import { itemTypeLabel, rarityDisplayName } from '../../../data/items/labels';
import { isEquipmentItem } from '../../../data/items/locks';
import { rarityOptionsFor, type RarityRule } from '../../../data/items/rarity';
import type { ItemInstance } from '../../../data/items/types';
import { ConfirmDialog } from '../../../ui/ConfirmDialog';
import { perform, useParty } from '../cityState';
import { Box, ItemRow, MaterialName, Nothing, Outcome, Title, Yield } from './parts';

export function SalvageTab() {
  const party = useParty();
  // Keeps every piece of equipment in the inventory, including those that cannot be salvaged;
  // these stay in the list and their quote gives the reason.
  const items = party.inventory.filter(isEquipmentItem);
  const [chosenId, setChosenId] = useState<string | null>(null);
  const [result, setResult] = useState<SalvageResult | null>(null);
  // A salvaged item is gone from the inventory, so its stored id finds nothing and the first
  // remaining item takes its place.
  const chosen = items.find(({ id }) => id === chosenId) ?? items[0];
  // A failed salvage hands over null, which is ignored so that the last good result is not wiped.
  const keepResult = (done: SalvageResult | null) => done && setResult(done);
  return (
    <>
      <section className="panel pane stock">
        <BulkSalvage onDone={keepResult} />
        <div className="scroll list">
          {items.map((item) => (
            <Entry key={item.id} item={item} isChosen={item === chosen} onChoose={() => setChosenId(item.id)} />
          ))}
          {!chosen && <p className="nothing">暂无可分解装备</p>}
        </div>
      </section>
      {chosen ? <Piece item={chosen} result={result} onDone={keepResult} /> : <Nothing>请先选中装备</Nothing>}
    </>
  );
}

interface EntryProps {
  readonly item: ItemInstance;
  readonly isChosen: boolean;
  readonly onChoose: () => void;
}

function Entry({ item, isChosen, onChoose }: EntryProps) {
  // Each row asks for its own quote, so its label agrees with the button in Piece, which uses the
  // same call.
  const { canSalvage } = getSalvageQuote(useParty(), item.id);
  return (
    <ItemRow
      item={item}
      isChosen={isChosen}
      onChoose={onChoose}
      facts={
        <small className="label">
          {itemTypeLabel(item.type)} · {rarityDisplayName(item.rarity)}
          {item.isLocked && ' · 已锁定'}
        </small>
      }
    >
      <small className={canSalvage ? 'good' : 'label'}>{canSalvage ? '可分解' : '不可分解'}</small>
    </ItemRow>
  );
}

interface DoneProps {
  readonly onDone: (result: SalvageResult | null) => void;
}

/**
 * One button for each rarity open to salvage, with the number of matching pieces. A press only
 * opens the dialog; the work is done on confirming.
 */
function BulkSalvage({ onDone }: DoneProps) {
  const party = useParty();
  // The rarity waiting for confirmation. It also serves as the dialog's open state, null meaning
  // closed.
  const [pending, setPending] = useState<RarityRule | null>(null);
  // The counts, the disabled state and the gem warning share this one source, so they cannot
  // disagree within a render.
  const piecesOf = ({ rarity }: RarityRule) => getSalvageCandidates(party, rarity);
  const countOf = (tier: RarityRule) => piecesOf(tier).length;
  // Names the gems set in any of the pieces to be broken down, so that the dialog can warn of
  // their loss. Without such gems the sentence is left out.
  const gems = pending && socketedGemNames(piecesOf(pending));
  const salvage = () => {
    // The assertion holds because the dialog is open only while pending is set. Only the rarity is
    // passed on, so the pieces are picked from the party at the time of confirming.
    onDone(perform((now) => salvageAllOfRarity(now, pending!.rarity), '一键分解失败'));
    // Closes the dialog whether or not the salvage worked.
    setPending(null);
  };
  return (
    <>
      <div className="chips" role="group" aria-label="一键分解">
        <span className="label">一键分解</span>
        {rarityOptionsFor('SALVAGE').map((tier) => (
          <button
            key={tier.id}
            type="button"
            className="chip"
            data-rarity={tier.rarity}
            title={`一键分解${tier.label}装备`}
            disabled={countOf(tier) === 0}
            onClick={() => setPending(tier)}
          >
            {tier.label} {countOf(tier)}
          </button>
        ))}
      </div>
      <ConfirmDialog
        open={pending !== null}
        title="确认一键分解"
        message={`确认分解 ${pending?.label}装备 ${pending && countOf(pending)} 件？锁定装备会跳过。${gems ? `镶嵌的 ${gems} 会一并毁去。` : ''}`}
        confirmText="确认分解"
        onConfirm={salvage}
        onCancel={() => setPending(null)}
      />
    </>
  );
}

/**
 * A fixed amount is shown once: 2 and 2 give 2, while 1 and 3 give 1-3.
 */
const rangeOf = (min: number, max: number): string => (min === max ? `${min}` : `${min}-${max}`);

interface PieceProps extends DoneProps {
  readonly item: ItemInstance;
  /** Of the last salvage, even if another item is chosen by now. */
  readonly result: SalvageResult | null;
}

/**
 * Shows what one item may yield and the last result. That result is keyed by its first removed
 * item, so each salvage mounts a fresh one; this expects a result to have removed at least one
 * item.
 */
function Piece({ item, result, onDone }: PieceProps) {
  // The chances are fractions and are shown as rounded percentages, 0.25 as 25%. The reason
  // appears only when salvage is refused.
  const { canSalvage, reason, possibleMaterials } = getSalvageQuote(useParty(), item.id);
  const [isAsking, setIsAsking] = useState(false);
  // False for an item that cannot be salvaged, so the warning about lost gems appears only when
  // they could really be lost.
  const gems = canSalvage && socketedGemNames([item]);
  const { name, rarity, type, value, durability, maxDurability, forgedFromBlueprintId } = item;
  const facts = [itemTypeLabel(type), `价值 ${value}`, `耐久 ${durability}/${maxDurability}`];
  // Reached straight from the button for ordinary rarities and through the dialog for UNIQUE ones.
  // Closing the dialog first does nothing in the direct case, so both can share this.
  const salvage = () => {
    setIsAsking(false);
    // A failure passes null upwards, and the filter for it sits in SalvageTab.
    onDone(perform((party) => salvageItem(party, item.id), '分解失败'));
  };
  return (
    <section className="panel pane sheet work">
      <Title item={item}>{item.isLocked && <span className="stamp warn">已锁定</span>}</Title>
      <div className="scroll">
        <p className="label">{[...facts, ...(forgedFromBlueprintId ? ['锻造成品'] : [])].join(' · ')}</p>
        <Box title="可能获得">
          {possibleMaterials.map(({ ruleId, materialId, minQty, maxQty, chance }) => (
            <p key={ruleId} className="need">
              <MaterialName id={materialId} />
              <b className="num">
                x{rangeOf(minQty, maxQty)} · {Math.round(100 * chance)}%
              </b>
            </p>
          ))}
          {!canSalvage && <p className="warn">{reason}</p>}
        </Box>
        {result && (
          <Outcome key={result.removedItems[0]!.id} title={`本次获得 · 已分解 ${result.removedItems.length} 件`}>
            <Yield items={result.materialItems} />
          </Outcome>
        )}
      </div>
      <footer className="deed">
        {gems && <p className="warning">镶嵌的 {gems} 会一并毁去</p>}
        <button
          type="button"
          className="btn main"
          disabled={!canSalvage}
          onClick={() => (rarity === 'UNIQUE' ? setIsAsking(true) : salvage())}
        >
          {canSalvage ? '分 解' : '无法分解'}
        </button>
      </footer>
      <ConfirmDialog
        open={isAsking}
        title="确认分解红装"
        message={`确认分解「${name}」？分解后将获得1枚玄髓晶，且无法恢复。`}
        confirmText="确认分解"
        onConfirm={salvage}
        onCancel={() => setIsAsking(false)}
      />
    </section>
  );
}

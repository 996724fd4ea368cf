/*
 * Shows a button that unfolds one chip for each rarity tier, and a dialog that has to be confirmed
 * before any gear is sold. A chip only stores its tier as pending; the dialog stays open as long
 * as a tier is stored, and confirming it runs the sale. The parent hears of it through onSold only
 * when the sale went through.
 */
import { useState } from 'react';
import { listBulkSaleTiers, sellAllOfRarity, type BulkSaleTier } from '../../../city/trade';
import { socketedGemNames } from '../../../crafting/gems';
import { unlockedEquipmentOfRarity } from '../../../data/items/locks';
import { ConfirmDialog } from '../../../ui/ConfirmDialog';
import { perform, useCity, useParty } from '../cityState';

/** Sells all unlocked gear of a rarity at once. */
export function BulkSale({ onSold }: { readonly onSold: () => void }) {
  const party = useParty();
  const tiers = listBulkSaleTiers(party, useCity());
  const [isOpen, setIsOpen] = useState(false);
  const [pending, setPending] = useState<BulkSaleTier | null>(null);
  // Null while no tier is pending. An empty result leaves the sentence about gems out of the
  // dialog's message.
  const gems = pending && socketedGemNames(unlockedEquipmentOfRarity(party, pending.rarity));
  const sell = () => {
    // The dialog is open only while a tier is pending, so the `!` holds here. Only the rarity is
    // passed on: the count and gold in the message come from the tier stored at the click and do
    // not steer the sale.
    if (perform((party, city) => sellAllOfRarity(party, city, pending!.rarity), '一键卖出失败')) onSold();
    // Runs after a refused sale too, so the dialog closes either way.
    setPending(null);
  };
  return (
    <>
      <button
        type="button"
        className="btn bulk"
        aria-expanded={isOpen}
        title="按品质展开一键卖出，锁定装备会跳过"
        disabled={tiers.length === 0}
        onClick={() => setIsOpen(!isOpen)}
      >
        一键卖出 <b className="num">{tiers.reduce((sum, { count }) => sum + count, 0)}</b>
      </button>
      {isOpen && (
        <div className="chips tiers" role="group" aria-label="一键卖出">
          <small className="label">锁定装备会跳过</small>
          {tiers.map((tier) => (
            <button
              key={tier.id}
              type="button"
              className="chip"
              data-rarity={tier.rarity}
              disabled={tier.count === 0}
              title={`一键卖出${tier.label}装备，锁定装备会跳过`}
              onClick={() => setPending(tier)}
            >
              {tier.label} {tier.count}
            </button>
          ))}
        </div>
      )}
      <ConfirmDialog
        open={pending !== null}
        title="确认一键卖出"
        message={`确认卖出 ${pending?.label}装备 ${pending?.count} 件，预计获得 ${pending?.gold} 金？锁定装备会跳过。${gems ? `镶嵌的 ${gems} 会一并卖出。` : ''}`}
        confirmText="确认卖出"
        onConfirm={sell}
        onCancel={() => setPending(null)}
      />
    </>
  );
}
